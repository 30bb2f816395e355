"""What the tables of equipment hold, and what gear may cost of a lord's income. The command `check` reads it."""
from growth import MAX_LEVEL, hall_levies, strengthening
from schema_people import family

TABLES = """
eq_%d.json    | id:int name:text description:text color:int type:int requireLevel:int initialAttributeValue:int sellPrice:int buyPrice:int farm:int mine:int attack?:int defence?:int truce?:int hours?:int numberLimit?:int chest?:chest
chest         | levies:int food:int merit:int prestige:int orders:int gear:[found]
found         | percent:int ids:[@eq]
mc_%d.json    | id:int name:text description:text cost:int canComeMerchantId:[@mc] canComeMerchantRate:[number] canGetEquipmentRawIds:[@eq] canGetEquipmentRates:[number] isPermanent:flag
itemlist.json | [] equimentRawId:@eq comeOutLevel:int numberLimit:int discountfactor:number
band          | lower:[number] upper:[number]
yellow.json   | value:[band] gold:int silver:int add:[int]
red.json      | value:[band] gold:int silver:int add:[int]
purple.json   | value:[band] gold:int silver:int add:[int]
"""

# What one more level of one hero's whole set may cost, in days of his lord's income. Below, gear is free; above,
# it outruns those who lead five heroes and build a castle besides.
DEAREST, CHEAPEST = 0.45, 0.12

# The prices that the refining dialog names: silver, and gold for a direct one.
REFINING = {"yellow.json": (3000, 20), "red.json": (5000, 20), "purple.json": (8000, 20)}


def spoils(tables, level):
    """Silver for what a battle leaves behind on average: the best that an army of this level and below offers."""
    armies = [army for row in family(tables, "wm").values() for army in row["armyDatas"] if army["dropItemId"]]
    return max((army["dropRate"] * tables[f"eq_{army['dropItemId']}.json"]["sellPrice"]
                for army in armies if army["type"] != 3 and army["lev"] <= level), default=0)


def income(tables, level):
    """A day of a lord whose buildings are as high as his castle: fifty levies, his salary, and spoils. What sciences,
    a legion, mines and raids bring comes on top of that."""
    richer = 1 + 2 * level / 100  # folk houses and counting house, see practice/messages/time.cpp
    levies = 50 * tables["buildPar.json"]["levy"][level - 1] * richer * 0.9  # the people are fairly loyal
    office = tables["office.json"][max(0, int((level - 20) / 2.6))]
    battles = 24  # half of them: a military order comes back every half hour
    return levies + office["salary"] + battles * spoils(tables, level)


def rules(tables):
    goods = family(tables, "eq")
    for id_, row in goods.items():
        if "," in row["name"]:
            yield f"eq_{id_}: the reward lists split names at commas"
        if row["type"] not in (0, 1, 2, 3, 4, 5, 11, 12, 13) or row["color"] not in range(6):
            yield f"eq_{id_}: no such kind or quality"

        deeds = [row.get(name, 0) for name in ("attack", "defence", "truce", "farm", "mine")]
        if row["type"] in (11, 12) and (row["hours"] <= 0 or max(deeds) <= 0 or min(deeds) < 0):
            yield f"eq_{id_}: it does nothing"
        if row["type"] == 13 and (row["numberLimit"] <= 0 or sum(gear["percent"] for gear in row["chest"]["gear"]) > 100):
            yield f"eq_{id_}: no such chest"

    for level in range(10, MAX_LEVEL + 1):
        quality = max(goods[id_]["color"] for id_ in range(1, 37) if goods[id_]["requireLevel"] <= level)
        days = sum(strengthening(quality, slot, level) for slot in range(6)) / income(tables, level)
        if not CHEAPEST <= days <= DEAREST:
            yield f"level {level}: one more level of a hero's set takes {days:.2f} days of income"

    # All else that is told in levies keeps step as long as the castle does.
    parameters = tables["buildPar.json"]
    for level, (levy, price) in enumerate(zip(parameters["levy"], parameters["upgrade_silver_par"]), 1):
        if abs(100 * price / levy / hall_levies(level) - 1) > 0.15:
            yield f"buildPar.json: the main hall asks {100 * price / levy:.1f} levies at level {level}"

    for id_, row in family(tables, "mc").items():
        if abs(sum(row["canComeMerchantRate"]) - 1) > 0.01 or abs(sum(row["canGetEquipmentRates"]) - 1) > 0.01:
            yield f"mc_{id_}: the chances don't add up to one"
        if row["isPermanent"] != (id_ in (0, 10)):
            yield f"mc_{id_}: only the first merchant of each kind is always there"
        worth = sum(goods[ware]["sellPrice"] * rate
                    for ware, rate in zip(row["canGetEquipmentRawIds"], row["canGetEquipmentRates"]))
        if worth > row["cost"] / 2:
            yield f"mc_{id_}: his wares sell for {worth:.0f} silver, and he takes only {row['cost']}"

    for name, prices in REFINING.items():
        if (tables[name]["silver"], tables[name]["gold"]) != prices:
            yield f"{name}: the refining dialog names other prices"
        if len(tables[name]["value"]) != 11 or any(len(band["lower"]) != 5 or len(band["upper"]) != 5
                                                   for band in tables[name]["value"]):
            yield f"{name} needs five bands for each of the eleven attributes"
