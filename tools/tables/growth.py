"""The yardstick of the castle's economy, shared by all tables that name a price or a reward.

Silver is told in levies: what one levy brings at a castle of that level. A player levies some twenty to
fifty times a day, so "three levies" reads the same at level 5 and at level 150.
"""
MAX_LEVEL = 150


def levy(level):
    """Silver of one levy at a castle of this level."""
    return 400 + 60 * level + 2 * level * level


def neat(value, figures=3):
    """The value rounded to its first figures, so that players read 12300 and not 12347."""
    value = int(round(value))
    spare = len(str(abs(value))) - figures
    return value if spare <= 0 else int(round(value / 10 ** spare)) * 10 ** spare


def silver(level, levies):
    return neat(levy(level) * levies)
