"""Troops, skills and the battle's animations."""
from tables import lines, rows, table

# How the troops on the field are drawn. Frames are numbered from 0: strike, struck, wait.
FIGURES = {
    # id: (strike, struck, wait, seconds a strike frame, what is seen)
    1: (6, 2, 4, 0.045, "swordsman with a round shield"),
    2: (6, 2, 4, 0.045, "spearman, long spear"),
    3: (7, 2, 4, 0.045, "armoured lancer on a horse (tall)"),
    4: (7, 2, 4, 0.045, "archer who draws and looses"),
    5: (6, 2, 4, 0.05, "guard behind a tower shield, short blade"),
    6: (7, 2, 4, 0.045, "archer on a horse (tall)"),
    7: (6, 2, 4, 0.05, "strategist in a robe, feather fan"),
    8: (6, 2, 4, 0.05, "physician or minister with a staff and a gourd"),
    9: (6, 2, 4, 0.05, "drummer beating a great war drum"),
    10: (7, 2, 4, 0.05, "war elephant with a tower (tall)"),
    11: (6, 2, 4, 0.045, "bare-armed axeman"),
    12: (8, 2, 4, 0.05, "catapult with its crew"),
    13: (6, 2, 4, 0.05, "lady with ribbons of silk"),
    # famous captains
    14: (7, 2, 4, 0.045, "Lu Bu in gold on his red horse"),
    15: (6, 2, 4, 0.045, "Hua Xiong in leopard fur, with a great glaive"),
    16: (6, 2, 4, 0.05, "Zhang Jiao in yellow, with a staff that shines"),
    17: (7, 2, 4, 0.045, "rider in silver on a white horse"),
    18: (7, 2, 4, 0.045, "Guan Yu in green, with his glaive"),
    19: (6, 2, 4, 0.045, "Zhang Fei in black, with his long spear"),
    # strategists of one element
    20: (6, 2, 4, 0.05, "storm caller, a rod with a bolt of lightning"),
    21: (6, 2, 4, 0.05, "fire setter, a torch"),
    22: (6, 2, 4, 0.05, "river warden, an oar from which water flows"),
}

# The field fits strength to numbers: blow = (half the lead in attack + 50) ^ (strike - toughness). Whoever hits
# several troops at once strikes softer. guard is toughness against blows, wits that against stratagems.
# kind: 0 fights and gains morale, 2 uses the stratagem of the column act.
# class: 1 foot, 2 horse, 3 archers and scholars, 4 engines. edge: 1 beats foot and holds horse a little,
# 2 holds horse well, 3 hits everyone hard, 4 holds horse a little more gently.
SOLDIERS = """
# id | name | class | kind | act | area | edge | figure | strike | guard | wits | dodge | block | critical | counter | description
0  | Militia          | 1 | 0 | 0  | 0 | 0 | 1  | 1.02 | 0.02 | 0.02 | 0.01 | 0.01 | 0.01 | 0.03 | Farmers in arms. They strike one foe.
1  | Swordsmen        | 1 | 0 | 0  | 0 | 1 | 1  | 1.13 | 0.05 | 0.03 | 0.02 | 0.02 | 0.04 | 0.08 | Steady foot, at their best against other foot.
2  | Spearmen         | 1 | 0 | 0  | 2 | 2 | 2  | 1.05 | 0.06 | 0.03 | 0.01 | 0.03 | 0.02 | 0.05 | They pierce a whole row and stop horsemen.
3  | Lancers          | 2 | 0 | 0  | 0 | 3 | 3  | 1.08 | 0.04 | 0.02 | 0.02 | 0.01 | 0.06 | 0.05 | Heavy horse. One foe takes the full charge.
4  | Archers          | 3 | 0 | 0  | 5 | 0 | 4  | 1.14 | 0.01 | 0.03 | 0.03 | 0.01 | 0.05 | 0.02 | They shoot over the front at the last man of a row.
5  | Shield Guards    | 1 | 0 | 0  | 0 | 1 | 5  | 1.08 | 0.10 | 0.06 | 0.01 | 0.06 | 0.01 | 0.10 | A wall of shields, hard to break and quick to answer.
6  | Horse Archers    | 2 | 0 | 0  | 5 | 4 | 6  | 1.12 | 0.02 | 0.02 | 0.05 | 0.01 | 0.04 | 0.03 | Fast bows, hard to hit, that reach the last of a row.
7  | Axemen           | 1 | 0 | 0  | 1 | 4 | 11 | 1.07 | 0.03 | 0.01 | 0.02 | 0.01 | 0.05 | 0.05 | They mow down a whole line of foes.
8  | War Elephants    | 2 | 0 | 0  | 1 | 3 | 10 | 1.08 | 0.08 | 0.00 | 0.00 | 0.02 | 0.03 | 0.06 | Beasts of the south that trample a whole line.
9  | Catapults        | 4 | 2 | 5  | 3 | 0 | 12 | 1.20 | 0.02 | 0.04 | 0.00 | 0.01 | 0.02 | 0.00 | Stones fall on a foe and on all beside or behind it.
10 | Storm Callers    | 3 | 2 | 1  | 0 | 0 | 20 | 1.17 | 0.00 | 0.08 | 0.02 | 0.01 | 0.02 | 0.00 | Lightning hurts one foe and leaves it in chaos.
11 | Thunder Masters  | 3 | 2 | 2  | 3 | 0 | 20 | 1.22 | 0.01 | 0.10 | 0.02 | 0.01 | 0.02 | 0.00 | Lightning leaps from foe to foe and leaves chaos.
12 | Fire Setters     | 3 | 2 | 3  | 1 | 0 | 21 | 1.18 | 0.00 | 0.08 | 0.02 | 0.01 | 0.02 | 0.00 | Fire runs along a whole line of foes.
13 | Fire Masters     | 3 | 2 | 4  | 4 | 0 | 21 | 1.13 | 0.01 | 0.10 | 0.02 | 0.01 | 0.02 | 0.00 | A sea of flames for the whole army of the foe.
14 | Dancers          | 3 | 2 | 6  | 7 | 0 | 13 | 1.00 | 0.01 | 0.06 | 0.05 | 0.01 | 0.02 | 0.00 | Their dance gives one friendly troop full morale.
15 | Drummers         | 3 | 2 | 7  | 9 | 0 | 9  | 1.00 | 0.04 | 0.06 | 0.01 | 0.02 | 0.02 | 0.00 | Drums raise the morale of the army and shake the foe.
16 | Physicians       | 3 | 2 | 8  | 6 | 0 | 8  | 1.00 | 0.01 | 0.06 | 0.02 | 0.01 | 0.02 | 0.00 | They bring the wounded of every troop back.
17 | Great Physicians | 3 | 2 | 9  | 6 | 0 | 8  | 1.00 | 0.02 | 0.08 | 0.02 | 0.01 | 0.02 | 0.00 | Masters of the needle who keep an army standing.
18 | River Wardens    | 3 | 2 | 10 | 2 | 0 | 22 | 1.19 | 0.00 | 0.08 | 0.02 | 0.01 | 0.02 | 0.00 | Floods sweep through a whole row.
19 | Flood Masters    | 3 | 2 | 11 | 4 | 0 | 22 | 1.18 | 0.01 | 0.10 | 0.02 | 0.01 | 0.02 | 0.00 | The river itself falls upon the whole army of the foe.
20 | Mystics          | 3 | 2 | 12 | 4 | 0 | 7  | 1.00 | 0.02 | 0.12 | 0.04 | 0.01 | 0.02 | 0.00 | Illusions that may throw every foe into chaos.
"""

# Pictures of the skills. The number also says how a skill flies and lands.
MODELS = {
    # id: (frames at the target, x, y from the middle of a troop, what is seen)
    0: (7, 0, 0, "rocks fall and burst; flight 15 frames (fly_sk0_0..14)"),
    1: (6, 0, 0, "one bright sword cut"),
    2: (1, 0, 0, "war cry; never seen at the target, one plain frame"),
    3: (6, 0, 0, "spear thrust with a streak of light"),
    4: (8, 0, 0, "whirlwind of dust and blades"),
    5: (8, 0, 0, "a wave of water breaks"),
    7: (6, 0, 0, "crescent of light cuts; flight 4 frames (fly_sk7_0..3)"),
    10: (12, 0, 25, "thunderbolts strike, about 1.2 s"),
    12: (9, 0, 10, "green dragon coils and bites; above the caster b_sk12_0..5, the dragon's shadow"),
    13: (7, 0, 0, "burst of flames; flight 6 frames (fly_sk13_0..5), a bird of fire"),
    14: (6, 0, 0, "thrown axe hits, sparks; flight 1 frame (fly_sk14_0), the axe"),
    19: (6, 0, 0, "arrows hail down; flight 4 frames (fly_sk19_0..3), a flight of arrows"),
    21: (1, 0, 0, "drums and banners; never seen at the target, one plain frame"),
}

EFFECTS = {
    "chaos 25": 1, "chaos 80": 2, "chaos": 4, "again 60": 8, "again": 16, "dense": 32, "guard": 64,
    "plus blow": 128, "rally": 256, "roar": 512, "cow": 1024, "steal": 2048, "keep": 4096, "wrath": 8192,
    "reckless": 16384, "cheer": 65536,
}

# area: 0 the target, 1 its line, 2 its row, 3 it and its neighbours, 4 the whole army, 6 and 9 the own army.
# The power falls with the number of foes a skill reaches.
SKILLS = """
# id | name | picture | area | power | effects | seconds a frame | description
0  | Charge            | 1  | 0 | 1.6  |                 | 0.07 | A plain and honest rush at one foe.
1  | Cleaving Blow     | 1  | 0 | 2.3  |                 | 0.07 | One mighty cut through most armour.
2  | Piercing Spear    | 3  | 2 | 1.3  |                 | 0.07 | The spear runs through a whole row.
3  | Crescent Blade    | 7  | 1 | 1.35 |                 | 0.07 | A wide cut reaches the whole line.
4  | Rain of Arrows    | 19 | 1 | 1.3  |                 | 0.07 | A volley falls on a whole line.
5  | Shield Wall       | 1  | 0 | 1.5  | guard           | 0.07 | After the blow the shields close and halve all damage for a turn.
6  | Hundred Paces     | 19 | 2 | 1.55 |                 | 0.07 | An arrow for every man of a row, from a hundred paces.
7  | Hurled Axe        | 14 | 0 | 2.4  | chaos 25        | 0.07 | A thrown axe splits one foe and may leave it in chaos.
8  | Whirlwind         | 4  | 3 | 1.4  |                 | 0.07 | Blades turn through a foe and all beside or behind it.
9  | Iron Hooves       | 3  | 2 | 1.2  | again 60        | 0.07 | The riders break a row and often turn for a second charge.
10 | Tiger's Rage      | 1  | 0 | 2.3  | wrath           | 0.07 | The fewer men stand, the harder they strike.
11 | Silken Bells      | 7  | 0 | 2.1  | steal           | 0.07 | A raid by night that steals the foe's morale.
12 | An Eye for an Eye | 1  | 0 | 2.2  | rally           | 0.07 | As many men rise again as the foe loses.
13 | White Riders      | 19 | 2 | 1.2  |                 | 0.07 | Bowmen on white horses shoot a row to pieces.
14 | Flying Knives     | 14 | 1 | 1.5  | chaos 25        | 0.07 | Knives from the south, too quick to see, for a whole line.
15 | Stampede          | 4  | 1 | 1.6  | chaos 25        | 0.08 | The herd tramples a line and may leave it in chaos.
16 | Green Dragon      | 12 | 2 | 1.7  | keep            | 0.08 | The crescent halberd fells a row, and its master's morale stays full.
17 | Lone Rider        | 3  | 2 | 1.5  | again 60        | 0.07 | One rider goes through a whole row, and often back again.
18 | Thunder Roar      | 10 | 4 | 0.75 | roar            | 0.10 | A voice like thunder hurts every foe and takes its morale.
19 | Night Raid        | 4  | 4 | 0.75 | cow             | 0.08 | Eight hundred against a camp: every foe is hurt and loses all morale.
20 | Young Conqueror   | 13 | 1 | 1.7  | plus blow       | 0.07 | Skill and strength together fall on a whole line.
21 | Peerless Halberd  | 12 | 4 | 0.6  | wrath           | 0.08 | No army stands before him, least of all when he is cornered.
22 | Last Stand        | 4  | 3 | 2.5  | reckless        | 0.07 | He strikes all round and does not count his own wounds.
23 | Borrowed Boats    | 7  | 1 | 1.5  | chaos 25        | 0.07 | White-robed crews land where nobody looks and strike a line.
24 | Body of Iron      | 1  | 0 | 2.5  | dense           | 0.07 | Twelve wounds, and he stands: blows barely scratch him for a turn.
25 | Breaking the Camp | 3  | 2 | 1.15 | guard           | 0.07 | Seven hundred who never failed to break a camp run down a row.
26 | Rockfall          | 0  | 3 | 1.2  |                 | 0.07 | Stratagem: stones crush a foe and all beside or behind it.
27 | Call of Thunder   | 10 | 0 | 1.6  | chaos 80        | 0.10 | Stratagem: lightning hurts one foe and may leave it in chaos.
28 | Wrath of Heaven   | 10 | 3 | 1.3  | chaos 80        | 0.10 | Stratagem: lightning leaps from foe to foe and may leave chaos.
29 | Fire Attack       | 13 | 1 | 1.2  |                 | 0.07 | Stratagem: fire runs along a whole line.
30 | Burning Fleet     | 13 | 4 | 1.0  |                 | 0.08 | Stratagem: the whole army of the foe stands in flames.
31 | War Dance         | 21 | 9 | 1.0  | cheer           | 0.10 | Stratagem: one friendly troop gains full morale.
32 | War Drums         | 21 | 9 | 1.0  | cheer           | 0.10 | Stratagem: the army gains morale, the foe loses heart.
33 | Healing Hands     | 21 | 6 | 1.0  | cheer           | 0.10 | Stratagem: wounded men of every troop return to the line.
34 | Book of the Bag   | 21 | 6 | 1.0  | cheer           | 0.10 | Stratagem: a great physician raises the wounded of every troop.
35 | River Surge       | 5  | 2 | 1.3  |                 | 0.07 | Stratagem: a flood sweeps through a whole row.
36 | Drowned Armies    | 5  | 4 | 1.0  |                 | 0.08 | Stratagem: the river falls upon the whole army of the foe.
37 | Veil of Mist      | 2  | 4 | 0.5  | chaos 25        | 0.10 | Stratagem: every foe may lose its way and fall into chaos.
"""

# Where a captain's men stand, from his own place in the sheet's pixels, y up. The first ones fall first: where the blows
# land.
SWORDS = [42, -8, 40, 28, -44, -10, -62, 16, 6, 42, -38, 40]
HEDGE = [40, -12, 46, 12, 52, 36, -42, -12, -36, 14, -30, 38]  # two ranks of spears
WALL = [38, -14, 45, 10, 52, 34, -44, -8, -38, 24]             # of shields, before him
BOWS = [-44, -12, 8, 40, -36, 14, -84, -2, -28, 38, -72, 24]
SQUADRON = [-48, -12, 44, 36, -84, 16, -24, 40]                # a wedge, with him at its head
MOB = [46, -12, 30, 30, -48, -12, -10, 44, -70, 20, -42, 36]
PUPILS = [-46, -8, 40, 28, -72, 18, -26, 36]
GUARDS = [62, -12, -70, -12, 72, 14, -84, 12]                  # of a beast
MEN = {1: SWORDS, 2: HEDGE, 3: SQUADRON, 4: BOWS, 5: WALL, 6: SQUADRON, 7: PUPILS, 8: PUPILS, 9: PUPILS,
       10: GUARDS, 11: MOB, 12: [], 13: PUPILS,
       14: SQUADRON, 15: SWORDS, 16: SWORDS, 17: SQUADRON, 18: SQUADRON, 19: HEDGE, 20: PUPILS, 21: PUPILS, 22: PUPILS}

# Whom armies of the campaign dress in their own garb. All others look alike everywhere.
GARBED = (1, 2, 3, 4, 5, 6, 7, 8, 9, 11, 20, 21, 22)

# How they charge, in the sheet's pixels: how high they leap, how far they go on through their foes, seconds until the last
# man follows, what lies where they fell, and which mark their blow leaves for a moment (tools/art/recipes/effects-blows.mjs;
# without one a plain flash). Famous captains charge like their arm. High is where the signs over them
# stand, from the ground: over plumes, towers, and the light on a prophet's staff.
CHARGES = """
# figure  | leap | through | late | leaves | mark   | rides | high
1 15      | 14   | 30      | 0.12 | sword  | cut    | 0     | 101
2 19      | 0    | 60      | 0.03 | spear  | thrust | 0     | 101
3 17 18   | 0    | 230     | 0.10 | spear  | hooves | 1     | 126
14        | 0    | 230     | 0.10 | spear  | hooves | 1     | 136
4         | 0    | 0       | 0.08 | bow    | hail   | 0     | 101
5         | 0    | 50      | 0.02 | shield | push   | 0     | 101
6         | 0    | 90      | 0.10 | bow    | hail   | 1     | 126
7 13 20 21 22 | 14 | 0     | 0.10 |        | gust   | 0     | 101
8 9       | 14   | 0       | 0.10 |        |        | 0     | 101
16        | 14   | 0       | 0.10 |        |        | 0     | 126
10        | 0    | 120     | 0.06 | spear  | hooves | 0     | 136
11        | 120  | 20      | 0.09 | axe    | sweep  | 0     | 101
12        | 0    | 0       | 0.00 |        |        | 0     | 101
"""

# Signs over a troop: frames, x, y, what is seen.
STATUSES = {
    0: (8, 0, 60, "chaos: stars and swirls over the head"),
    1: (8, 0, 10, "full morale: a golden glow rises"),
    2: (6, 0, 10, "dense: a shell of bronze plates"),
    3: (6, 0, 10, "guard: a translucent shield"),
}

# Below the result of a battle, also one that he has won: each is true for everybody who has come so far. By the kind
# of battle and his stage; a new one begins at the levels 1, 10, 21, 35, 41, 61, 81 and 101. "gaps" are for whoever
# came without some of his men, "stars" for whoever could have won more of them.
TIPS = """
# battles            | from stage | tip
warpath, pvp, res    | 1          | The Armoury makes gear better, for silver.
warpath, pvp, res    | 1          | Foes strike the first of a row, and shoot at the last.
warpath, pvp, res    | 1          | Spearmen stop horsemen, swordsmen beat other foot.
gaps                 | 1          | Fill your ranks before a hard battle.
stars                | 1          | Who brings more men home wins more stars.
warpath, pvp, res    | 2          | Heroes go on training while you are away.
warpath              | 2          | An army's records show who has beaten it, and how.
pvp, res             | 2          | Lords of a lower level have weaker armies.
warpath, pvp, res    | 3          | Sciences help every hero. The Academy teaches them for merit.
"""

HIT_FRAMES = 6  # the flash of a hit, the same for every troop


def soldiers():
    for (id_, name, class_, kind, act, area, edge, figure, strike, guard, wits,
         dodge, block, critical, counter, description) in lines(SOLDIERS):
        yield {
            "id": int(id_), "name": name, "description": description,
            "soldierAnimId": int(figure),
            "actionEffectAnimId": 1 if int(act) not in (6, 7, 8, 9) else -1,
            "actionEffectRangeType": int(area), "actionEffectType": int(act),
            "soldierFormatType": 0, "soldierClass": int(class_), "soldierType": int(kind),
            "actDamageIndicial": float(strike), "physicalDamageIndicial": float(guard),
            "stratagemDamageIndicial": float(wits),
            "dodgeRate": float(dodge), "blockRate": float(block),
            "criticalRate": float(critical), "counterattackRate": float(counter),
            "damageIncreaseType": int(edge), "damageReduceType": 0,
        }


def skills():
    for id_, name, model, area, power, effects, speed, description in lines(SKILLS):
        bits = sum(EFFECTS[effect.strip()] for effect in effects.split(",") if effect.strip())
        yield {
            "id": int(id_), "modelid": int(model), "name": name, "description": description,
            "damageCoefficient": float(power), "extraEffect": bits, "effectRangeType": int(area),
            "actFrames": list(range(MODELS[int(model)][0])), "speed": float(speed),
        }


def main():
    rows("battle", "soldier_%d.json", list(soldiers()))
    rows("battle", "sk_%d.json", list(skills()))
    rows("battle", "sk_model_%d.json", [
        {"id": id_, "offsetx": x, "offsety": y, "isCopy": 0, "isMove": 0}
        for id_, (_, x, y, _) in MODELS.items()])
    charges = {int(id_): charge for ids, *charge in lines(CHARGES) for id_ in ids.split()}
    for id_, (strike, struck, wait, speed, _) in FIGURES.items():
        leap, through, late, leaves, mark, rides, high = charges[id_]
        table("battle", f"sa_{id_}.json", {
            "frameH": 160, "fmoX": 0, "fmoY": 0, "speed": speed,
            "actFrames": list(range(strike)), "bhFrames": list(range(struck)), "waFrames": list(range(wait)),
            "juFrames": list(range(wait, wait + 4)), "faFrames": list(range(struck, struck + 2)),
            "men": MEN[id_], "leap": int(leap), "through": int(through), "late": float(late), "leaves": leaves, "mark": mark,
            "rides": rides == "1", "high": int(high), "garbed": id_ in GARBED})
    for id_, (frames, x, y, _) in STATUSES.items():
        table("battle", f"tsa_{id_}.json", {"frameH": 120, "moX": x, "moY": y, "frameSeq": list(range(frames))})
    tips = {kind: [[] for _ in range(9)] for kind in ("warpath", "pvp", "res", "gaps", "stars")}
    for kinds, first, tip in lines(TIPS):
        for kind in kinds.split(", "):
            for stage in tips[kind][int(first):]:
                stage.append(tip)
    table("battle", "duelTips.json", tips)
    table("battle", "ae_1.json", {
        "frameH": 120, "moX": 60, "moY": 60, "dfFrameId": 0, "frameSeq": list(range(HIT_FRAMES))})


if __name__ == "__main__":
    main()
