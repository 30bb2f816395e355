"""What the game gives and sells: gifts, online chests, lottery, arena, market, and the refining of equipment."""
from growth import gift, neat, silver
from make_equipment import EQUIPMENT
from tables import lines, table

# Gold that a player must have bought for VIP 1 to 10.
VIP = (100, 500, 1000, 2000, 5000, 10000, 20000, 50000, 100000, 200000)

# The bag of each VIP level: gold (at least a tenth of what the level takes), levies of silver (told at the level in
# the second column), merit, prestige, equipment. Its page in the game shows no orders, so it holds none. VIP 0 has none.
VIP_GIFTS = """
# VIP | level | gold | levies | merit | prestige | equipment
0  | 1   | 0     | 0  | 0     | 0     |
1  | 20  | 50    | 5  | 500   | 100   | 1007
2  | 30  | 100   | 6  | 1000  | 200   | 1008
3  | 40  | 200   | 7  | 2000  | 400   | 1010
4  | 50  | 300   | 8  | 3000  | 800   | 1012
5  | 60  | 500   | 10 | 5000  | 1500  | 25
6  | 70  | 800   | 12 | 8000  | 3000  | 27
7  | 80  | 1500  | 14 | 12000 | 5000  | 1016
8  | 90  | 3000  | 16 | 20000 | 8000  | 1014
9  | 100 | 5000  | 18 | 30000 | 12000 | 31
10 | 120 | 10000 | 20 | 50000 | 20000 | 33 36
"""

# Cards behind gift codes: silver is told in levies at the level in the second column. The operator and the server
# name a card by its place, from 0, so new cards go to the end.
CARDS = """
# card | level | levies | gold | prestige | merit | orders | items, each "id x count"
Welcome Card    | 5  | 4 | 20  | 0   | 0    | 5  | 1006x1
Friendship Card | 15 | 4 | 20  | 20  | 100  | 5  | 5001x1 5002x1
Harvest Card    | 20 | 5 | 0   | 0   | 0    | 10 | 5101x1 5102x1
Mid-Autumn Card | 30 | 4 | 30  | 100 | 300  | 10 | 5203x1
New Year Card   | 30 | 5 | 88  | 100 | 500  | 18 | 5202x1
Champion's Card | 40 | 5 | 100 | 500 | 1000 | 20 | 5204x1
Apology Card    | 20 | 4 | 20  | 0   | 0    | 10 |
"""

# The first seven days on which a player logs in. Silver is told in levies and merit in good campaign battles, both at
# the level that a beginner has reached when he comes on that day.
LOGIN_DAYS = """
# level | gold | levies | battles | orders | food | prestige
5  | 10 | 2 | 0 | 0  | 0    | 0
13 | 10 | 2 | 0 | 0  | 1500 | 0
18 | 15 | 2 | 3 | 0  | 0    | 0
24 | 15 | 2 | 0 | 8  | 0    | 0
30 | 20 | 2 | 0 | 0  | 4000 | 0
35 | 20 | 2 | 3 | 0  | 0    | 0
40 | 40 | 2 | 0 | 15 | 0    | 500
"""

# What comes with gold that has been recharged, in all since the player began. There is room for four rewards.
RECHARGES = """
# gold recharged | level | gold | levies | orders | equipment
500   | 20 | 30   | 4  | 10 |
1000  | 25 | 60   | 5  | 0  | 4005
3000  | 30 | 150  | 6  | 15 | 1009
8000  | 45 | 400  | 7  | 20 | 22
20000 | 60 | 1000 | 8  | 0  | 4019
50000 | 90 | 2500 | 10 | 0  | 35
"""

# The window of activities, in its order: what is bought comes last. The ids 1 to 4 and 7 have pages of their own; the
# others tell what goes on and when, so they follow rules/Calendar.h. The place is one of shop/BrightActiveRightCell.cpp,
# which counts down to it and leads there. Daily login has a window for itself, and is the third one.
ACTIVITIES = """
# id | line | heading | description | time | reward | place
8 | Elite Hosts     | Twice the merit on the campaign | Elite hosts take the field. No lord beats them alone: create a team or join one. | Every day from 13:00 to 14:00 and from 20:00 to 23:00 | Each battle brings twice the merit, and equipment twice as often. | hosts
5 | Arena           | Prizes for every place | From level 13 on you can challenge the lords above you. Whoever wins takes the other's place. | On the fourth day of each game year, in winter, at 22:00 | Gold, silver and prestige for every place, the first ones most of all. Collect them in the arena. | arena
3 | Daily Login     | Seven days, seven rewards |||
6 | Sieges          | A city for your legion | The leader of a legion of level 10 signs up from 12:00 to 19:59. In the evening its members gather to storm the city. | Every evening from 20:00, but never in winter | Merit for all who fight. The legion that holds a city levies its silver every day. | sieges
9 | Food Market     | Buy low, sell high | The price of food changes every half hour. From level 12 on your Granary buys and sells it. | Day and night; at 05:00 you may trade anew | Food costs between half a piece of silver and two. An arrow tells where the price goes next. | market
7 | Gift Code       | A gift for a code | The notices of this server sometimes hold a gift code of eight letters and digits. Each kind of gift is given to you once. ||
4 | Recharges       | Rewards for recharged gold |||
2 | First Recharge  | A gift for your first recharge | Your first recharge, however small, brings all of this on top. It comes by itself, together with the gold. ||
1 | Founder's Offer | 50% more gold in the four smallest packages |||
"""

# The chests for staying online: kind, minutes of waiting, worth. Silver is told in levies, merit in good campaign
# battles; gold and orders are the amounts up to level 20, 40, 60, 80 and above.
CHESTS = """
sl | 5  | 1
jg | 8  | 1
sl | 15 | 2
jl | 20 | 2 3 3 4 5
gl | 25 | 5 5 8 8 10
jg | 35 | 2
sl | 45 | 3
gl | 60 | 5 10 12 15 20
"""
BRACKETS = (10, 30, 50, 70, 100)  # a typical level of each bracket

# The reels' pictures, what two and three of them pay, and in how many of a thousand draws. Four hundred win.
# A draw for 10 gold is worth 9.5 of them at level 21 and 7.0 at level 60: goods and gear by their price in the
# market, an order as a tenth of what one more costs, silver by the first five levies by force of a day, merit by
# the orders that a good campaign battle takes, and 10 prestige as one gold, 30 of them at level 60.
REELS = """
# picture | kind | two | draws | three | draws
1 | Gold    | 10    | 130 | 100    | 5
2 | Silver  | 10000 | 35  | 100000 | 3
3 | EquID   | 5003  | 30  | 1010   | 2
4 | Gold    | 88    | 8   | 888    | 1
5 | Junling | 3     | 70  | 30     | 3
6 | Jungong | 500   | 40  | 5000   | 3
7 | EquID   | 5202  | 25  | 1007   | 2
8 | Weiwang | 100   | 40  | 1000   | 3
"""
PRIZES = ("Gold", "Silver", "Jungong", "Weiwang", "Junling", "EquID")

# The last places of the arena that have each of its rewards.
ARENA_STEPS = (1, 2, 3, 4, 5, 6, 8, 10, 13, 16, 20, 25, 30, 40, 50, 60, 75, 90, 110, 130, 150, 175, 200, 225, 250, 275, 300)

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
    "yellow.json": (0, 3000, 20, [20, 50, 100]),
    "red.json": (1, 5000, 20, [50, 100, 200]),
    "purple.json": (2, 8000, 20, [100, 200, 400]),
}


def merit(level):
    """Merit of a good campaign battle at this level."""
    return 8 + 3.2 * level + 0.12 * level ** 2


def vip_gifts():
    for vip, level, gold, levies, merits, prestige, equipment in lines(VIP_GIFTS):
        yield {"sl": gift(int(level), int(levies)), "gl": int(gold), "ww": int(prestige), "jg": int(merits),
               "jl": 0, "eq": [[int(id_), 1] for id_ in equipment.split()]}


def cards():
    for name, level, levies, gold, prestige, merits, orders, items in lines(CARDS):
        pairs = [item.split("x") for item in items.split()]
        yield {"cardName": name, "sl": silver(int(level), int(levies)), "gl": int(gold), "ww": int(prestige),
               "jg": int(merits), "jl": int(orders), "number": 0,
               "items": [{"id": int(id_), "num": int(num)} for id_, num in pairs]}


# The documents of the activities have names of their own: "Gem" is gold, "Gold" is silver, "Honer" prestige, "Bugle"
# orders, and merit is "Medals" in one of them and "Meadls" in the other.

def login_days():
    for day, row in enumerate(lines(LOGIN_DAYS), 1):
        level, gold, levies, battles, orders, food, prestige = map(int, row)
        yield {"Id": day, "Gem": gold, "Gold": silver(level, levies), "Food": food, "Honer": prestige,
               "Bugle": orders, "Medals": neat(merit(level) * battles, 2)}


def recharges():
    for price, level, gold, levies, orders, equipment in lines(RECHARGES):
        yield {"Price": int(price), "Gem": int(gold), "Gold": gift(int(level), int(levies)), "Food": 0, "Honer": 0,
               "Bugle": int(orders), "Meadls": 0, "Equip": int(equipment or 0)}


def activities():
    for id_, title, heading, description, time, reward, *place in lines(ACTIVITIES):
        yield {"id": int(id_), "title": title, "titleSub": heading, "description": description, "time": time,
               "reward": reward} | ({"place": place[0]} if place else {})


def chests():
    """Above level 20 the first three chests pay their number once for every level of the player."""
    for place, (kind, minutes, worth) in enumerate(lines(CHESTS)):
        amounts = [int(part) for part in worth.split()]
        if kind in ("sl", "jg"):
            amounts = [neat((gift(level, amounts[0]) if kind == "sl" and bracket else
                             silver(level, amounts[0]) if kind == "sl" else merit(level) * amounts[0])
                            / (level if place < 3 and bracket else 1), 2)
                       for bracket, level in enumerate(BRACKETS)]
        yield {"type": kind, "time": int(minutes), "number": amounts}


def prize(kind, amount, item="EquID"):
    """What a row of the lottery pays: one thing, or nothing."""
    return {item if name == "EquID" else name: int(amount) if name == kind else 0 for name in PRIZES}


def lottery():
    """Every way in which the reels can stop: three alike, two alike in each order, and some that pay nothing.
    "Odds" are draws of three thousand."""
    def after(picture, steps):
        return (picture + steps - 1) % 8 + 1

    pictures = [(int(picture), *row) for picture, *row in lines(REELS)]
    stops = [((picture,) * 3, 3 * int(odds), kind, three) for picture, kind, _, _, three, odds in pictures]
    for picture, kind, two, odds, *_ in pictures:
        for place in range(3):
            slots = [picture] * 3
            slots[place] = after(picture, place + 1)
            stops.append((slots, int(odds), kind, two))
    blanks = [(picture, after(picture, second), after(picture, third))
              for second, third in ((2, 4), (3, 1), (6, 3)) for picture in range(1, 9)]
    rest = 3000 - sum(odds for _, odds, *_ in stops)
    assert rest % len(blanks) == 0, f"{rest} draws of 3000 win nothing, for {len(blanks)} outcomes"
    stops += [(slots, rest // len(blanks), None, 0) for slots in blanks]
    for id_, (slots, odds, kind, amount) in enumerate(stops, 1):
        yield {"ID": id_, "Slot1": slots[0], "Slot2": slots[1], "Slot3": slots[2],
               **prize(kind, amount, "EquID1"), "Odds": odds}


def lottery_rules():
    for alike, column in ((2, 2), (3, 4)):
        for row in lines(REELS):
            yield {"ID": int(row[0]), "Num": alike, **prize(row[1], row[column])}


def arena():
    """The first takes the lion's share, the three-hundredth still something. In between many places have the same, so
    that each step to the next better ones is felt. The server's age multiplies it."""
    first = 1
    for last in ARENA_STEPS:
        rank = (first + last) / 2
        climb = 1 - rank / 450
        for _ in range(first, last + 1):
            yield {"sil": neat(400000 / rank ** 0.45 * climb, 2), "weiwang": neat(6000 / rank ** 0.45 * climb, 2),
                   "gold": neat(200 / rank ** 0.5 * climb, 2)}
        first = last + 1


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
    table("rewards", "LoginReward.json", list(login_days()))
    table("rewards", "RechargeReward.json", list(recharges()))
    table("rewards", "bright_active.json", {"activeDatas": list(activities())})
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
