"""What the game gives and sells: gifts, online chests, lottery, arena, market, and the refining of equipment."""
from growth import levy, neat, silver
from make_equipment import EQUIPMENT
from tables import lines, table

# Gold that a player must have bought for VIP 1 to 10.
VIP = (100, 500, 1000, 2000, 5000, 10000, 20000, 50000, 100000, 200000)

# The gift of each VIP level: gold, levies of silver (told at the level in the second column), merit, prestige,
# orders, equipment. VIP 0 has none.
VIP_GIFTS = """
# VIP | level | gold | levies | merit | prestige | orders | equipment
0  | 1   | 0    | 0  | 0     | 0     | 0   |
1  | 20  | 50   | 5  | 500   | 100   | 5   | 1007
2  | 30  | 100  | 6  | 1000  | 200   | 10  | 1008
3  | 40  | 200  | 7  | 2000  | 400   | 15  | 1010
4  | 50  | 300  | 8  | 3000  | 800   | 20  | 1012
5  | 60  | 500  | 10 | 5000  | 1500  | 30  | 25
6  | 70  | 800  | 12 | 8000  | 3000  | 40  | 27
7  | 80  | 1200 | 14 | 12000 | 5000  | 50  | 1013
8  | 90  | 2000 | 16 | 20000 | 8000  | 60  | 1014
9  | 100 | 3000 | 18 | 30000 | 12000 | 80  | 31
10 | 120 | 5000 | 20 | 50000 | 20000 | 100 | 33 36
"""

# Cards behind gift codes. The server names a card by its place, so new cards go to the end.
CARDS = """
# card | silver | gold | prestige | merit | orders | items, each "id x count"
Welcome Card       | 5000   | 50  | 0    | 0    | 5  | 1006x1
Friendship Card    | 10000  | 30  | 20   | 200  | 5  | 5001x2 5002x2
Harvest Card       | 20000  | 0   | 0    | 0    | 10 | 5101x2 5102x2
Mid-Autumn Card    | 30000  | 88  | 100  | 500  | 10 | 5203x1
New Year Card      | 88888  | 188 | 200  | 888  | 18 | 5204x1
Champion's Card    | 200000 | 500 | 2000 | 5000 | 30 | 5205x1 1013x1
Apology Card       | 20000  | 50  | 0    | 0    | 10 |
"""

# The chests for staying online: kind, minutes of waiting, worth. Silver is told in levies, merit in good campaign
# battles; gold and orders are the amounts up to level 20, 40, 60, 80 and above.
CHESTS = """
sl | 5   | 1
jg | 8   | 1
sl | 15  | 2
jl | 30  | 2 3 3 4 5
sl | 45  | 4
gl | 60  | 5 5 8 8 10
jg | 60  | 4
gl | 90  | 10 10 12 15 20
"""
BRACKETS = (10, 30, 50, 70, 100)  # a typical level of each bracket

# The reels' pictures and what two and three of them pay.
REELS = """
# picture | kind | two | three
1 | Gold    | 10    | 100
2 | Silver  | 20000 | 250000
3 | Jungong | 500   | 6000
4 | Weiwang | 100   | 1500
5 | Junling | 3     | 30
6 | EquID   | 4005  | 1013
7 | EquID   | 4011  | 1015
8 | Gold    | 88    | 888
"""
PRIZES = ("Gold", "Silver", "Jungong", "Weiwang", "Junling", "EquID")

# What refining can give at best, for yellow, red and purple pieces. Rates are parts of ten thousand.
REFINES = """
# attribute | yellow | red | purple
0  | 120 | 200  | 320
1  | 84  | 140  | 224
2  | 300 | 500  | 800
3  | 216 | 360  | 576
4  | 144 | 240  | 384
5  | 120 | 200  | 320
6  | 240 | 400  | 640
7  | 300 | 500  | 800
8  | 300 | 500  | 800
9  | 300 | 500  | 800
10 | 300 | 500  | 800
"""
REFINING = {
    # file: (column, silver, gold, opening the first, second and third attribute); the refining dialog names the
    # silver and the gold in its own words, so they stay as they are
    "yellow.json": (0, 3000, 20, [20, 100, 300]),
    "red.json": (1, 5000, 20, [50, 200, 600]),
    "purple.json": (2, 8000, 20, [100, 400, 1200]),
}


def merit(level):
    """Merit of a good campaign battle at this level."""
    return 8 + 3.2 * level + 0.12 * level ** 2


def vip_gifts():
    for vip, level, gold, levies, merits, prestige, orders, equipment in lines(VIP_GIFTS):
        yield {"sl": silver(int(level), int(levies)), "gl": int(gold), "ww": int(prestige), "jg": int(merits),
               "jl": int(orders), "eq": [[int(id_), 1] for id_ in equipment.split()]}


def cards():
    for name, coins, gold, prestige, merits, orders, items in lines(CARDS):
        pairs = [item.split("x") for item in items.split()]
        yield {"cardName": name, "sl": int(coins), "gl": int(gold), "ww": int(prestige), "jg": int(merits),
               "jl": int(orders), "number": 0, "items": [{"id": int(id_), "num": int(num)} for id_, num in pairs]}


def chests():
    """Above level 20 the first three chests pay their number once for every level of the player."""
    for place, (kind, minutes, worth) in enumerate(lines(CHESTS)):
        amounts = [int(part) for part in worth.split()]
        if kind in ("sl", "jg"):
            measure = levy if kind == "sl" else merit
            amounts = [neat(measure(level) * amounts[0] / (level if place < 3 and bracket else 1), 2)
                       for bracket, level in enumerate(BRACKETS)]
        yield {"type": kind, "time": int(minutes), "number": amounts}


def lottery():
    """Every way in which the reels can stop: three alike, two alike in each order, and some that pay nothing."""
    prizes = {int(picture): (kind, int(two), int(three)) for picture, kind, two, three in lines(REELS)}
    stops = [((picture,) * 3, 2) for picture in prizes]
    for picture in prizes:
        other = picture % 8 + 1
        stops += [((picture, picture, other), 1), ((picture, other, picture), 1), ((other, picture, picture), 1)]
    for picture in prizes:
        stops.append(((picture, (picture + 2) % 8 + 1, (picture + 4) % 8 + 1), 0))
    for id_, (slots, pays) in enumerate(stops, 1):
        winner = max(slots, key=slots.count)
        kind, amount = prizes[winner][0], prizes[winner][pays] if pays else 0
        row = {"ID": id_, "Slot1": slots[0], "Slot2": slots[1], "Slot3": slots[2]}
        row.update({prize + ("1" if prize == "EquID" else ""): amount if prize == kind else 0 for prize in PRIZES})
        yield row


def lottery_rules():
    for column, alike in ((0, 2), (1, 3)):
        for picture, kind, *amounts in lines(REELS):
            yield {"ID": int(picture), "Num": alike,
                   **{prize: int(amounts[column]) if prize == kind else 0 for prize in PRIZES}}


def arena():
    """The first takes the lion's share, the three-hundredth still something. The server's age multiplies it."""
    for rank in range(1, 301):
        yield {"sil": neat(400000 / rank ** 0.45, 2), "weiwang": neat(6000 / rank ** 0.45, 2),
               "gold": neat(200 / rank ** 0.5, 2)}


def market():
    """The ordinary sets up to red are for sale ten levels before one can wear them; horses and cloaks belong to
    the merchants, purple pieces have to be won."""
    for id_, slot, quality, level, *_ in lines(EQUIPMENT):
        if int(id_) < 1000 and slot not in ("2", "3") and quality != "5":
            yield {"equimentRawId": int(id_), "comeOutLevel": max(1, int(level) - 10),
                   "numberLimit": 5 if int(quality) < 3 else 1, "discountfactor": 1}


def refining(column, coins, gold, opening):
    """Five bands for each attribute; each begins where the one below ends."""
    value = []
    for attribute, *best in lines(REFINES):
        top = int(best[column])
        edges = [0, *(top * part // 100 for part in (30, 55, 75, 90, 100))]
        lower, upper = [edge + 1 for edge in edges[:-1]], edges[1:]
        if int(attribute) > 6:
            lower, upper = [edge / 10000 for edge in lower], [edge / 10000 for edge in upper]
        value.append({"lower": lower, "upper": upper})
    return {"value": value, "gold": gold, "silver": coins, "add": opening}


def main():
    table("rewards", "vipconv.json", list(VIP))
    table("rewards", "charge_gift.json", list(vip_gifts()))
    table("rewards", "gift.json", list(cards()))
    table("rewards", "onlineReward.json", list(chests()))
    table("rewards", "lottery.json", list(lottery()))
    table("rewards", "lotteryreward.json", list(lottery_rules()))
    table("rewards", "arena_reward.json", list(arena()))
    table("equipment", "itemlist.json", list(market()))
    for name, design in REFINING.items():
        table("equipment", name, refining(*design))
    # The workshop's next production, after so many that were paid today.
    table("rewards", "gold.json", list(range(2, 100, 2)))


if __name__ == "__main__":
    main()
