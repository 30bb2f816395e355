"""What a player has before the server speaks, and what players say to each other: legion, chat."""
from growth import neat
from tables import lines, table

# The record until the server's arrives: nothing owned, no kingdom chosen (-1).
PLAYER_NUMBERS = """ct pi olv cid lp lg rk lt en pc at bat gl sl rg slm fd fdm sn snm jg ww jl zl tl kl gjl jlcd
    icdl mcd gs lastUpdate legionId np tjbn"""

# One row an art of the legion. The fifth (place 4) makes all others cheaper, the first is the legion's level.
LEGION = """
# name | from | price | what a level brings, in a few words | description
Legion Hall      | 1  | 20 | room for one more member     | The level of the legion. No other art can rise above it, and every level takes in one more member.
Tax Office       | 1  | 10 | +1% silver from levies       | Each level: +1% silver from every levy of every member.
Shared Fields    | 2  | 10 | +1% yield of farms           | Each level: +1% yield of every member's farms.
Shared Mines     | 3  | 10 | +1% yield of silver mines    | Each level: +1% yield of every member's silver mines.
Master Builders  | 5  | 14 | arts cost 0.5% less          | Each level: every art of the legion asks for 0.5% less silver.
Drill Masters    | 8  | 12 | +1% experience from training | Each level: +1% experience from training for every member.
Banner of Steel  | 10 | 16 | +0.2% damage in sieges       | Each level: +0.2% damage in the legion's sieges, and against hosts in teams of its own.
Wall of Shields  | 12 | 16 | 0.2% less damage in sieges   | Each level: 0.2% less damage taken in the legion's sieges, and against hosts in teams of its own.
Field Hospital   | 15 | 14 | 0.3% of the fallen return    | Each level: 0.3% of the fallen return after battles of the legion.
Chronicle of War | 20 | 14 | +1% merit from hosts         | Each level: +1% merit from hosts for every member.
"""

# Emoticons in the order of the picker.
FACES = """smile laugh grin wink love kiss cool shy surprised sad cry angry furious sleepy sick dizzy scared think
    sweat silent tongue evil cheers thumb fist salute rose heart fire crown""".split()

# Words that chat masks and names may not hold; none that hides in a decent name. Longer words stand before the
# shorter ones inside them.
RUDE = """motherfucker fucking fucker fuck bullshit shitty shithead bitch cunt asshole arsehole dickhead wanker whore slut
    nigger nigga faggot""".split()

# Nobody may pass for the staff or for the game itself.
STAFF = "admin moderator gamemaster support system official tarroquin".split()


def spellings(words):
    """Both searches compare letter by letter, so each word stands in its usual spellings."""
    return [spelling for word in words for spelling in (word, word.capitalize(), word.upper())]


def player():
    record = {key: 0 for key in PLAYER_NUMBERS.split()}
    record.update({"nn": "", "fl": "", "ln": "", "lw": "", "lv": 1, "hi": 1, "kid": -1, "ids": False})
    return record


def legion():
    for id_, (name, listed, price, gain, description) in enumerate(lines(LEGION)):
        yield {"id": id_, "name": name, "gain": gain, "description": description, "comeoutLevel": int(listed),
               "levelUpPar": int(price)}


def main():
    table("player", "initPlayerInfo.json", player())
    table("player", "initEquipment.json", {"stc": 0, "mv": 0, "el": [], "cd": 0, "cl": False, "mt": True})
    table("player", "face.json", [[f"[{face}]", f"face_{number:02}"] for number, face in enumerate(FACES, 1)])
    table("player", "filter.json", spellings(RUDE))
    table("player", "name_sensitive.json", spellings(RUDE + STAFF) + ["GM"])
    table("player", "lg_sc.json", list(legion()))
    # A member may give 200 silver a level and day: thirty of them raise an art in half a day at first and
    # in some three days near level 100.
    table("player", "lg_up_par.json", [neat(1500 + 700 * level + 8 * level ** 2) for level in range(101)])


if __name__ == "__main__":
    main()
