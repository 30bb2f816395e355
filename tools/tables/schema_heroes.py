"""What heroes may cost and how fast they grow, so that every level brings something to decide. The command `check`
reads it."""
from growth import MAX_LEVEL, coded
from make_rewards import merit
from schema_people import family

TABLES = ""

# A player's first evening: what he begins with, and the levies of its first half hour.
FIRST_SILVER, FIRST_LEVIES = 3000, 10

# What one more level may take, the first and the last one: hours of training for a hero, and good battles for the
# six sciences that serve in every battle. Some forty battles are a day's work.
HOURS, BATTLES = (1, 40), (3, 110)
BATTLE_SCIENCES = (0, 2, 4, 6, 7, 11)


def on_line(line, level):
    """As the game reads a line of buildPar.json: up to a level, so much for each and so much besides."""
    part = next(part for part in line if level <= part[0])
    return part[1] * level + part[2]


def rises_within(name, values, least, most):
    if not least <= values[0] <= 3 * least or not most / 2 <= values[-1] <= most:
        yield f"{name}: {values[0]:.1f} for the first level, {values[-1]:.1f} for the last one"
    for level in range(10, len(values), 10):
        if values[level] < values[level - 10]:
            yield f"{name}: level {level + 1} is cheaper than level {level - 9}"


def rules(tables):
    heroes, sciences = family(tables, "gen"), family(tables, "sc")
    parameters, offices = tables["buildPar.json"], tables["office.json"]

    first = heroes[14]["recruitCost"] + heroes[26]["recruitCost"]
    if not FIRST_SILVER / 2 <= first <= FIRST_SILVER + FIRST_LEVIES / 2 * parameters["levy"][0]:
        yield f"Gongsun Zan and Hua Tuo together cost {first} silver: too little to think about, or too much to pay"
    prices = [max(heroes[id_]["recruitCost"] for id_ in office["addCanRecruitGeneralRawId"])
              for office in offices if office["addCanRecruitGeneralRawId"]]
    if prices != sorted(prices):
        yield "office.json: the heroes of a higher office are cheaper"
    if prices[-1] > 60 * parameters["levy"][-1]:
        yield "office.json: no treasury holds the silver for the last hero"

    needs = tables["experience.json"]
    hours = [needs[level] / on_line(parameters["training_experience"], level) for level in range(1, MAX_LEVEL)]
    yield from rises_within("experience.json: hours of training", hours, *HOURS)
    yield from rises_within("sc_%d.json: battles for the sciences", [
        sum(sciences[id_]["upgradeCostJunGongBase"] for id_ in BATTLE_SCIENCES) * factor / merit(level)
        for level, factor in enumerate(coded("ModelScienceDefine.cpp", "kSlow"), 1)], *BATTLES)
