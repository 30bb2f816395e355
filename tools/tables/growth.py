"""The yardstick of the game's economy, shared by all tables that name a price or a reward.

Silver is told in levies: what one levy brings at a castle of that level. A player levies some twenty to
fifty times a day, so "three levies" reads the same at level 5 and at level 150. The practice server takes the
levy from buildPar.json.
"""
import functools
import json
import pathlib

MAX_LEVEL = 150
RULES = pathlib.Path(__file__).resolve().parents[2] / "rules"


def levy(level):
    """Silver of one levy at a castle of this level. From level 20 on there is gear to pay besides the castle."""
    return 400 + 60 * level + 2 * level ** 2 + 6 * max(0, level - 20) ** 2


def hall_levies(level):
    """What the main hall asks for its next level: one levy at the start, 37 at level 100 and 320 at the end.

    Levels 3 to 7 cost twice as much as their place in that line: a newcomer comes with a full purse, and shall have to
    choose between a better house and another hero. Levels 12 to 21 give it back: his first evening ends where it did.
    From level 5 on houses grow beside it for which nobody pays, and make levies richer. So all others become dearer.
    At levels 18 to 24 something new opens each time, and nobody is to rush past it with the silver that Lu Bu leaves
    behind: they ask for more, which their quests give back, and which is gone again by level 28. The events of his
    first evening still want level 24 of him.
    From level 100 on each costs about a day: a lord builds until his third month is over.
    """
    return ((1 + 0.26 * (level - 1)) * (1 + max(0, min(1, (level - 1) / 2, (11 - level) / 6)))
            * (1 + 0.37 * min(1, max(0, level - 5) / 15))
            * (1 + 0.2 * max(0, min(1, (level - 16) / 2, (28 - level) / 4)))
            * (1 - 0.14 * max(0, min(1, (level - 11) / 3, (22 - level) / 3)))
            * (1 + 5 * (max(0, level - 100) / 50) ** 2))


def neat(value, figures=3):
    """The value rounded to its first figures, so that players read 12300 and not 12347."""
    value = int(round(value))
    spare = len(str(abs(value))) - figures
    return value if spare <= 0 else int(round(value / 10 ** spare)) * 10 ** spare


def silver(level, levies):
    return neat(levy(level) * levies)


def gift(level, levies):
    """Silver for somebody who is given it: houses and sciences make his levies richer than the hall alone does."""
    return neat(levy(level) * (1 + level / 45) * levies)


@functools.cache
def coded(file, name):
    """A table of numbers that the game's own code has."""
    numbers = (RULES / file).read_text(encoding="utf-8").split(f" {name}[", 1)[1].split("= {", 1)[1].split("};", 1)[0]
    return json.loads("[" + numbers.strip().rstrip(",").replace("{", "[").replace("}", "]") + "]")


def gear_numbers(name):
    """Numbers by quality and slot."""
    return coded("ModelEquipmentDefine.h", name)


def strengthening(quality, slot, level):
    """Silver for one more level of a piece: ModelEquipmentDefine::getPrice."""
    steps = ((level // 100) * (level / 100) ** 3 * level + level * (level // 90) + level * (level // 40)
             + level // 30 * 30 + level // 25 * 5 + level // 10 * 2 + level)
    return int(steps) * gear_numbers("UPGRADE_BASE_COST")[quality][slot]
