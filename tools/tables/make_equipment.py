"""Equipment, the goods of the market, and the merchants who sell horses and cloaks."""
from growth import gear_numbers, neat, silver
from tables import lines, rows, table

# What a level of strengthening adds, by quality and slot (weapon, armour, horse, cloak, book, tally): the yardstick for
# the value at the first level.
GROWTH = gear_numbers("GROWTH")

# 1 to 36 are the ordinary sets: six of a quality, in the order of the slots.
# 1001 to 1024 are sets that are won or given; 4001 to 4020 are the honours of the daily quests.
EQUIPMENT = """
# id | slot | quality | level | name | look | description
1    | 0 | 0 | 1   | Iron Sword            | plain straight sword                          | Every smith can make one, and every recruit can lose one.
2    | 1 | 0 | 1   | Leather Coat          | brown leather coat with studs                 | Stops thorns and the weaker sort of arrow.
3    | 2 | 0 | 1   | Farm Horse            | shaggy brown horse                            | It would rather plough.
4    | 3 | 0 | 1   | Hemp Cloak            | grey hemp cloak                               | Keeps out the wind, not the rain.
5    | 4 | 0 | 1   | Drill Manual          | thin bamboo scroll                            | Left, right, and how to tell them apart.
6    | 5 | 0 | 1   | Wooden Tally          | half of a wooden tiger                        | Whoever holds the other half may send you to the front.
7    | 0 | 1 | 10  | Ring-Pommel Blade     | single-edged blade with a ring pommel         | The sword of the old Han guards.
8    | 1 | 1 | 10  | Lamellar Vest         | vest of laced iron plates                     | Four hundred plates, laced by hand.
9    | 2 | 1 | 10  | Steppe Pony           | small dun horse with a short mane             | Small, stubborn and never tired.
10   | 3 | 1 | 10  | Scout's Cloak         | dark green hooded cloak                       | Made for those who wish not to be seen.
11   | 4 | 1 | 10  | Six Secret Teachings  | blue bound scroll                             | What an old fisherman told a king.
12   | 5 | 1 | 10  | Bronze Tally          | half of a bronze tiger                        | Calls up a company.
13   | 0 | 2 | 25  | Hundred-Fold Sabre    | sabre with wave patterns in the steel         | Folded a hundred times, broken never.
14   | 1 | 2 | 25  | Fish-Scale Armour     | shining scale armour                          | The scales turn a blade as water turns a stone.
15   | 2 | 2 | 25  | Yellow Charger        | golden horse with a black mane                | It leaps a ravine before its rider can object.
16   | 3 | 2 | 25  | Wolfskin Mantle       | grey wolf pelt on the shoulders               | The wolf was not asked.
17   | 4 | 2 | 25  | Three Strategies      | green bound scroll                            | A sandal lost, a book won.
18   | 5 | 2 | 25  | Silver Tally          | half of a silver tiger                        | Calls up a regiment.
19   | 0 | 3 | 45  | Serpent Spear         | long spear with a wavy blade                  | Eighteen feet, and its owner has a loud voice.
20   | 1 | 3 | 45  | Bright-Mirror Plate   | breastplate with two polished discs           | The foe sees his own face first.
21   | 2 | 3 | 45  | Shadow Runner         | black horse with a white star                 | It took two arrows and ran on.
22   | 3 | 3 | 45  | Crane-Feather Cloak   | white cloak of crane feathers                 | It makes the cold kneel and the ladies turn.
23   | 4 | 3 | 45  | Spring and Autumn     | yellow bound book                             | Best read by candle, in full armour.
24   | 5 | 3 | 45  | Golden Tally          | half of a golden tiger                        | Calls up an army.
25   | 0 | 4 | 70  | Twin Dragon Swords    | pair of swords with dragon hilts              | Forged from one ingot, and never far apart.
26   | 1 | 4 | 70  | Beast-Head Mail       | red armour with a lion's head buckle          | The buckle has bitten more than one thief.
27   | 2 | 4 | 70  | White Dragon Colt     | white horse with a silver mane                | By day it runs a thousand miles, at night it shines.
28   | 3 | 4 | 70  | Hundred Flowers Robe  | red war robe with gold blossoms               | Made for feasts and best worn in battle.
29   | 4 | 4 | 70  | Art of War            | red bound book with a seal                    | To win without a battle is best. Turn the page for the rest.
30   | 5 | 4 | 70  | Jade Tally            | half of a green jade tiger                    | Calls up a province.
31   | 0 | 5 | 100 | Green Dragon Halberd  | crescent halberd with a dragon                | Eighty-two pounds of moonlight.
32   | 1 | 5 | 100 | Tang-Beast Armour     | purple and gold plate with a beast's face     | Only one man ever filled it.
33   | 2 | 5 | 100 | Red Hare              | blood-red horse with flying hooves            | Among horses it is first. It knows.
34   | 3 | 5 | 100 | Phoenix Mantle        | purple cloak with a golden phoenix            | It warms like a fire and has never burned.
35   | 4 | 5 | 100 | New Book of Mengde    | purple book with golden corners               | Its author burned it. Somebody had copied it.
36   | 5 | 5 | 100 | Heirloom Seal         | jade seal with five dragons and a gold corner | Who holds it holds the mandate, for a while.
1001 | 1 | 1 | 1   | Recruit's Armour      | new blue-trimmed leather armour               | It has never seen a battle. That is about to change.
1006 | 0 | 1 | 1   | Recruit's Spear       | spear with a blue tassel                      | Point it at the other side.
1007 | 2 | 3 | 8   | Ferghana Steed        | tall bay horse that sweats red                | Wars were fought for such horses, and on them.
1008 | 3 | 3 | 8   | Sable Cloak           | brown sable cloak with a gold clasp           | The north pays its taxes in fur.
1009 | 4 | 3 | 8   | Qimen Almanac         | yellow scroll with eight trigrams             | Eight gates. Seven of them are a mistake.
1010 | 0 | 3 | 8   | Seven-Star Blade      | short blade set with seven gems               | It once came as a gift and left in a hurry.
1011 | 5 | 3 | 8   | General's Tally       | half of a gilt tiger on a red cushion         | The court thanks you for your trust.
1012 | 1 | 3 | 8   | Black Lustre Armour   | armour of black lacquered iron                | It drinks the light.
1013 | 0 | 4 | 90  | Trust-in-Heaven Sword | long straight sword with a jade guard         | One of two. It cuts iron like mud.
1014 | 1 | 4 | 90  | Black Tortoise Mail   | dark armour with a tortoise shell             | Slow to put on, slower to pierce.
1015 | 2 | 4 | 90  | Flying Lightning      | grey horse with a white flash                 | It gave its life for its master, and its foals live.
1016 | 3 | 4 | 90  | Silk Cloak of Shu     | crimson brocade cloak                         | The looms of the west are worth three cities.
1017 | 4 | 4 | 90  | Thirty-Six Stratagems | red book with a silken cord                   | The last one is running away. It is the best.
1018 | 5 | 4 | 90  | Tally of the Marches  | half of a red lacquered tiger                 | It has called men home from four borders.
1019 | 0 | 5 | 130 | Sky Piercer           | halberd with a side crescent and red tassel   | He hit a halberd's tip with an arrow to stop a war. This one.
1020 | 1 | 5 | 130 | Armour of the Nine    | purple armour with nine golden dragons        | For the ninth rank of heaven, and one size fits nobody.
1021 | 2 | 5 | 130 | Hex Mark              | black horse with white tears below the eyes   | It brings bad luck, they said. It leapt a river.
1022 | 3 | 5 | 130 | Starlight Mantle      | purple cloak sewn with stars                  | On clear nights it tells the weather.
1023 | 4 | 5 | 130 | Book of the Dragon    | purple scroll, a sleeping dragon on the cover | Twenty-four chapters, left to the one who would understand.
1024 | 5 | 5 | 130 | Mandate Tally         | half of an amethyst tiger                     | All under heaven, present and correct.
4001 | 0 | 1 | 10  | Veteran's Sword       | worn sword with a red ribbon                  | An honour for a day's work well done.
4002 | 0 | 3 | 30  | Sword of Merit        | golden-hilted sword with a laurel knot        | The name of its owner is cut into the blade.
4003 | 2 | 1 | 10  | Veteran's Horse       | scarred grey horse                            | It knows the way home.
4004 | 3 | 3 | 30  | Cloak of Merit        | yellow cloak with embroidered clouds          | Wear it at court and nobody asks for your name.
4005 | 0 | 2 | 20  | Captain's Sabre       | green-tasselled sabre                         | For those who go first.
4006 | 1 | 1 | 10  | Veteran's Armour      | patched armour with a red ribbon              | Every patch is a lesson.
4007 | 3 | 1 | 10  | Veteran's Cloak       | faded red cloak                               | Washed by a hundred rains.
4008 | 4 | 1 | 10  | Veteran's Diary       | stained notebook                              | What the manuals leave out.
4009 | 5 | 1 | 10  | Veteran's Tally       | half of a worn copper tiger                   | The old men come when it calls.
4010 | 1 | 2 | 20  | Captain's Armour      | armour with green lacing                      | The dents are on the front.
4011 | 2 | 2 | 20  | Captain's Horse       | black-maned bay with a green saddle           | It has never been overtaken by its own men.
4012 | 3 | 2 | 20  | Captain's Cloak       | green cloak with a bronze pin                 | Easy to follow in the dust.
4013 | 4 | 2 | 20  | Captain's Maps        | rolled maps with a green seal                 | Every ford is marked, and most of the marshes.
4014 | 5 | 3 | 30  | Tally of Merit        | half of a gold-rimmed tiger                   | Given before the assembled court.
4015 | 2 | 3 | 40  | Horse of Merit        | golden horse with a wreath                    | Led to your gate by the chamberlain himself.
4016 | 1 | 3 | 40  | Armour of Merit       | gold-rimmed breastplate                       | It was made to be seen from afar.
4017 | 0 | 4 | 60  | Sword of Honour       | red-scabbarded sword with pearls              | Its bearer may keep it on before the throne.
4018 | 2 | 4 | 60  | Horse of Honour       | white horse with red harness                  | Its bearer may ride through the palace gate.
4019 | 4 | 4 | 60  | Memorial of Honour    | red tablet with golden writing                | The emperor has read it twice.
4020 | 5 | 5 | 80  | Nine Bestowments      | purple chest with a tiger of many jewels      | After this, there is only the throne.
"""

# Goods that work for some hours: more damage that the lord's troops do, less that they take, and what his farms and
# mines yield besides, all in per cent. A fifth more and a fifth less would decide each battle by themselves. A truce keeps everybody away from his castle. 11 helps in battle, 12 in the
# fields. Whoever only gets gold from the game has some 70 a day, and could have a levy for 5 of them: a mine
# brings some levies a day, a field as much food as half a levy is worth.
GOODS = """
# id | kind | quality | gold | hours | attack | defence | farm | mine | truce | name | look
5001 | 11 | 1 | 5  | 1  | 5  | 0  | 0   | 0   | 0 | War Banner          | small red war flag
5002 | 11 | 1 | 5  | 1  | 0  | 5  | 0   | 0   | 0 | Tower Shields       | two crossed tower shields
5003 | 11 | 2 | 12 | 1  | 10 | 0  | 0   | 0   | 0 | Rice Wine           | sealed wine jar
5004 | 11 | 2 | 12 | 1  | 0  | 10 | 0   | 0   | 0 | Stone Wall Charm    | paper charm with a red seal
5005 | 11 | 3 | 25 | 2  | 10 | 10 | 0   | 0   | 0 | Oath of the Garden  | three cups under a peach branch
5006 | 11 | 3 | 10 | 8  | 0  | 0  | 0   | 0   | 1 | White Flag of Truce | white flag on a bamboo pole
5101 | 12 | 1 | 5  | 24 | 0  | 0  | 50  | 0   | 0 | Iron Plough         | plough with an iron share
5102 | 12 | 1 | 5  | 24 | 0  | 0  | 0   | 50  | 0 | Miner's Lamp        | small bronze oil lamp
5103 | 12 | 3 | 10 | 24 | 0  | 0  | 100 | 0   | 0 | Chain Pump          | wooden water wheel with buckets
5104 | 12 | 3 | 10 | 24 | 0  | 0  | 0   | 100 | 0 | Vein Compass        | spoon compass on a bronze plate
5105 | 12 | 4 | 45 | 72 | 0  | 0  | 100 | 100 | 0 | Year of Plenty      | sheaf of grain and silver ingots
"""

# Chests hold what suits the lord who opens them: silver in levies, food in sixths of what his barracks could eat, merit
# in days of a hero's training, prestige in gifts to a city, orders, and gear: "quality x per cent" pairs. The market has
# only some a day for each lord, or whoever has much gold would need no castle.
CHESTS = """
# id | quality | gold | a day | levies | food | merit | prestige | orders | gear | name | look
5201 | 0 | 10  | 5 | 2  | 1 | 0  | 0  | 0  |           | Wooden Chest       | plain wooden chest
5202 | 1 | 30  | 2 | 5  | 2 | 2  | 0  | 0  | 2x20      | Bronze Chest       | chest with bronze bands
5203 | 2 | 60  | 2 | 0  | 0 | 5  | 5  | 3  | 2x50      | Jade Chest         | green chest with a jade lock
5204 | 3 | 120 | 1 | 12 | 4 | 4  | 3  | 5  | 3x100     | Golden Chest       | golden chest with clouds
5205 | 4 | 260 | 1 | 15 | 7 | 8  | 8  | 10 | 4x25 3x75 | Chest of the Court | red lacquered chest with a seal
5206 | 5 | 600 | 1 | 30 | 7 | 20 | 15 | 20 | 5x10 4x90 | Dragon Chest       | purple chest with a coiled dragon
"""

# Who sells what: "id x weight" pairs. The first merchant of a kind is always there; the others come and go.
# A deal costs some levies of the lord whom the merchant has in mind.
# Each merchant leaves out the worst of the one before him, so that his price is worth it.
MERCHANTS = """
# id | name | level, levies | next | wares | look | description
0  | Horse Dealer        | 10 2   | 0x70 1x30       | 3x60 9x30 15x10                    | old farmer with a pony on a rope          | Plain horses for plain money.
1  | Steppe Trader       | 30 3   | 0x60 1x20 2x20  | 9x45 15x40 1007x15                 | nomad in furs with two horses             | He knows every horse by its mother.
2  | Ferghana Caravaneer | 60 6   | 0x60 1x25 3x15  | 15x45 21x30 1007x20 27x5           | western merchant with turban and bay horse | Long roads, long legs, long prices.
3  | Keeper of the Stud  | 100 12 | 0x80 1x20       | 21x50 1007x25 27x20 33x5           | court official with a white stallion      | He sells what the emperor no longer rides.
10 | Weaver              | 10 2   | 10x70 11x30     | 4x60 10x30 16x10                   | woman with a loom and grey cloth          | Warm cloaks, honest seams.
11 | Fur Trader          | 30 3   | 10x60 11x20 12x20 | 10x45 16x40 1008x15              | hunter with pelts over his arm            | He asks the wolves, and they refuse.
12 | Silk Merchant       | 60 6   | 10x60 11x25 13x15 | 16x45 22x30 1008x20 28x5         | elegant lady with rolls of silk           | A thread from the far end of the world.
13 | Court Tailor        | 100 12 | 10x80 11x20     | 22x50 1008x25 28x20 34x5           | thin man with golden scissors             | Three needles, two apprentices, one emperor.
"""


def pairs(text):
    """ "3x60 9x30" as the two lists the merchants' rows hold: ids, and chances that add up to one."""
    ids, weights = zip(*(map(int, pair.split("x")) for pair in text.split()))
    return list(ids), [round(weight / sum(weights), 4) for weight in weights]


def merchants():
    for id_, name, price, next_, wares, look, description in lines(MERCHANTS):
        next_ids, next_rates = pairs(next_)
        ware_ids, ware_rates = pairs(wares)
        yield {"id": int(id_), "name": name, "description": description, "cost": silver(*map(int, price.split())),
               "canComeMerchantId": next_ids, "canComeMerchantRate": next_rates,
               "canGetEquipmentRawIds": ware_ids, "canGetEquipmentRates": ware_rates,
               "isPermanent": int(id_) in (0, 10)}


SELL = (60, 250, 900, 4000, 16000, 60000)  # silver for a piece of a quality at level 1
BUY = (5, 15, 40, 70, 200, 600)            # gold in the market: a chest that holds such a piece isn't much dearer


def wearer(level):
    """The level of a hero who can wear it. Above level 70 rebirths hold heroes back, and the best gear waits for them."""
    return round(level if level <= 70 else 70 + (level - 70) * 2 / 3)


def equipment():
    for id_, slot, quality, level, name, look, description in lines(EQUIPMENT):
        slot, quality, level = int(slot), int(quality), int(level)
        yield {"id": int(id_), "name": name, "description": description, "color": quality, "type": slot,
               "requireLevel": wearer(level),
               "initialAttributeValue": round(GROWTH[quality][slot] * (3 + level / 5)),
               "sellPrice": neat(SELL[quality] * (1 + level / 50), 2),
               "buyPrice": round(BUY[quality] * (1 + level / 100) / 5) * 5, "farm": 0, "mine": 0}


QUALITIES = ("white", "blue", "green", "yellow", "red", "purple")
HOURS = {1: "an hour", 2: "two hours", 8: "eight hours", 24: "a day", 72: "three days"}


def more(percent):
    return "twice as much" if percent == 100 else f"{percent}% more"


def effect(hours, attack, defence, farm, mine, truce):
    """What it does, in words for the player."""
    deeds = [f"strike {attack}% harder"] * (attack > 0) + [f"take {defence}% less damage"] * (defence > 0)
    places = ["farms"] * (farm > 0) + ["silver mines"] * (mine > 0)
    what = ("Your troops " + " and ".join(deeds) if deeds else
            f"Your {' and '.join(places)} yield {more(farm or mine)}" if places else
            "Nobody attacks your castle" if truce else "")
    return f"{what} for {HOURS[hours]}." + " Attacking one yourself ends it." * truce


def contents(levies, food, merit, prestige, orders, gear, a_day):
    """What a chest holds, in words for the player."""
    parts = (["food"] * (food > 0) + ["merit"] * (merit > 0) + ["prestige"] * (prestige > 0)
             + [f"{orders} orders"] * (orders > 0) + [f"the silver of {levies} levies"] * (levies > 0))
    text = (", and " if len(parts) > 2 else " and ").join([", ".join(parts[:-1]), parts[-1]])
    if gear:
        *others, (quality, percent) = gear
        is_sure = sum(rate for _, rate in gear) == 100
        text += "; " + "".join(f"{QUALITIES[other]} ({rate}%) or " for other, rate in others)
        text += f"{QUALITIES[quality]} gear" if is_sure else f"maybe {QUALITIES[quality]} gear ({percent}%)"
    return text[0].upper() + text[1:] + (f". Up to {a_day} a day." if a_day > 1 else ". One a day.")


def good(id_, kind, quality, gold, name, description, **does):
    return {"id": int(id_), "name": name, "description": description, "color": int(quality), "type": int(kind),
            "requireLevel": 1, "initialAttributeValue": 0, "sellPrice": 0, "buyPrice": int(gold),
            "farm": 0, "mine": 0, **does}


def goods():
    for id_, kind, quality, gold, *numbers, name, _ in lines(GOODS):
        hours, attack, defence, farm, mine, truce = map(int, numbers)
        yield good(id_, kind, quality, gold, name, effect(hours, attack, defence, farm, mine, truce), farm=farm, mine=mine,
                   attack=attack, defence=defence, truce=truce, hours=hours)
    for id_, quality, gold, a_day, *numbers, gear, name, _ in lines(CHESTS):
        numbers = [*map(int, numbers)]
        found = [tuple(map(int, pair.split("x"))) for pair in gear.split()]
        yield good(id_, 13, quality, gold, name, contents(*numbers, found, int(a_day)), numberLimit=int(a_day),
                   chest={**dict(zip(("levies", "food", "merit", "prestige", "orders"), numbers)),
                          "gear": [{"percent": percent, "ids": pieces(quality)} for quality, percent in found]})


def pieces(quality):
    """Of a quality, those that can be won or given; the honours of the daily quests have to be earned."""
    return [int(row[0]) for row in lines(EQUIPMENT) if int(row[2]) == quality and int(row[0]) < 4000]


def main():
    rows("equipment", "eq_%d.json", [*equipment(), *goods()])
    rows("equipment", "mc_%d.json", list(merchants()))


if __name__ == "__main__":
    main()
