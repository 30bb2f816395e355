"""The campaign: seventeen maps of enemy armies, from the Yellow Turbans to the Wizard's Peak, and their rewards.

From the twelfth map on the wizard Zuo Ci shows battles of days to come. So a lord of any kingdom may meet the
heroes of his own kingdom there as foes.
"""
import pathlib

from growth import neat, silver
from make_equipment import EQUIPMENT
from make_heroes import CAPTAINS, HEROES
from make_rewards import merit
from tables import lines, rows, table

# The marches of a map: its last level, its armies (the last one is a legion, for several players at once),
# the force, where and as what its armies stand, who leads them, and the land for the painter.
MAPS = """
# level | armies | force | places | troops | leaders | look
10  | 13 | Yellow Turbans      | Zhuo, Julu, Guangzong                     | Rabble, Zealots, Raiders, Preachers       | Zhou Cang                               | ripe millet fields, burning villages, yellow flags on hills
17  | 30 | Dong Zhuo           | Sishui, Hulao, Xingyang, Mengjin, Luoyang | Sentries, Bowmen, Black Riders, Guards    | Hua Xiong, Zhang Liao, Gao Shun         | mountain pass with a huge gate, the burning capital behind it
30  | 20 | Li Jue              | Mei Castle, Xinfeng, Chang'an             | Looters, Horse Archers, Halberds, Guards  | Xu Huang, Pang De, Jia Xu               | snow on yellow earth cliffs, a looted palace
39  | 20 | Liu Yao             | Niuzhu, Moling, Shenting                  | Boatmen, Marsh Bows, Spears, Shields      | Han Dang, Ling Tong                     | wide river with reeds, ferries and a temple on a hill
48  | 20 | Lu Bu               | Xiaopei, Pengcheng, Xiapi                 | Lancers, Iron Wolves, Archers, Camp Crew  | Gao Shun, Chen Gong, Zhang Liao         | flooded plain round a walled town, willows in water
57  | 20 | Yuan Shao           | Baima, Yanjin, Guandu                     | Crossbows, Shield Walls, Lancers, Miners  | Yan Liang, Wen Chou, Zhang He           | two camps with watchtowers, trenches and burning granaries
66  | 20 | Yuan Shang          | Liyang, Wu'an, Ye                         | Rear Guards, Ram Crews, Lancers, Archers  | Zhang He, Wen Chou                      | northern city with high towers, a dammed river in autumn
75  | 30 | Huang Zu            | Xiakou, Fankou, Jiangling, Mianyang       | Bell Pirates, Chain Ships, Marines, Bows  | Gan Ning, Huang Gai, Ling Tong          | great river with chained warships and cliffs
84  | 30 | Han Xuan            | Changsha, Guiyang, Lingling, Wuling       | Old Guards, Long Bows, Hill Men, Riders   | Wei Yan, Huang Zhong, Zhou Cang         | orange groves, green hills, four walled towns in rain
93  | 30 | Western Riders      | Tong Pass, Weinan, Anding, Wuwei          | Qiang Lancers, Wolf Riders, Bows, Guards  | Ma Dai, Pang De                         | yellow river bend, sand walls frozen with ice, horse herds
102 | 30 | Zhang Lu            | Yangping, Nanzheng, Bazhong, Micang       | Rice Monks, Spirit Guards, Spears, Slings | Pang De, Cheng Yu, Zhang Jiao           | misty peaks, plank roads on cliffs, small temples
112 | 40 | Meng Huo            | Lu River, Red Peak, Sanjiang, Silver Pit  | Poison Darts, Rattan Shields, Beasts, Axes| Zhurong, Meng Huo                       | jungle, waterfalls, bamboo forts, elephants
120 | 30 | Vision of Changban  | Dangyang, Changban, Han Ford              | Ghost Spears, Mist Riders, Echoes, Shades | Liao Hua, Zhou Cang, Huang Zhong        | stone bridge in blue mist, dust clouds, floating lanterns
128 | 30 | Vision of Red Cliffs| Wulin, Red Cliffs, Huarong                | Fire Ships, Ember Bows, Marines, Shades   | Huang Gai, Gan Ning, Lu Meng            | night river aflame, red rocks, paper lanterns in the sky
135 | 30 | Vision of Hefei     | Xiaoyao Ford, Hefei, Ruxu                 | Ghost Lancers, Iron Echoes, Bows, Shades  | Yue Jin, Cao Ren, Xu Chu                | broken bridge, moonlit walls, blue banners without bearers
143 | 30 | Vision of Wuzhang   | Qishan, Jieting, Wuzhang                  | Wooden Oxen, Star Bows, Mirrors, Shades   | Wei Yan, Zhang He, Guo Jia              | autumn plain under a falling star, seven lamps, two huge camps
150 | 30 | The Wizard's Peak   | Cloud Stairs, Crane Gate, Mirror Lake     | Paper Soldiers, Stone Tigers, Cranes, Foxes | Zuo Ci, Diaochan, Jia Xu              | floating rocks, cranes, peach trees in the clouds, a golden gate
"""

# Commanders with a flag of their own. The last one of a map is its master.
COMMANDERS = """
# map | place | leader | words
0  | 12 | Zhang Jiao     | The prophet himself, my lord. He calls the storm, but his men are farmers. Break their line and they run.
1  | 10 | Hua Xiong      | Somebody has poured you a cup of hot wine, my lord. Be back before it is cold.
1  | 20 | Gao Shun       | The black camp has never been broken. Do not strike its shields, strike behind them.
1  | 29 | Lu Bu          | Two plumes, a red horse, and nobody left beside him. Do not send one man. Send everybody.
2  | 10 | Xu Huang       | This axe captain serves the wrong lord and knows it. Fight him with respect.
2  | 19 | Jia Xu         | It is quiet, and Jia Xu is smiling. Whatever he wants us to do, let us do something else.
3  | 10 | Zhou Tai       | He has more scars than we have arrows. Tire him out before you come close.
3  | 19 | Taishi Ci      | Taishi Ci waits alone on the temple hill and asks for a duel. He will not miss twice.
4  | 10 | Chen Gong      | The adviser has set engines on the wall. Riders can reach them before they load again.
4  | 15 | Gao Shun       | He drinks nothing, fears nothing and holds the bridge. We need every spear.
4  | 19 | Lu Bu          | The river stands in the town, and the wolf stands on the tower. Today he has nowhere to ride.
5  | 10 | Yan Liang      | A golden canopy on the hill. Under it sits a man who never looks behind him.
5  | 19 | Wen Chou       | He is angry, and angry men leave their flank open. Please do not calm him down.
6  | 19 | Zhang He       | Zhang He reads the ground like a book. Let us tear out a page.
7  | 10 | Huang Gai      | The old man complains of his lord in a very loud voice. I do not trust a word.
7  | 20 | Ling Tong      | Three hundred men hold the landing, and their captain is twenty years old. Do not smile at him.
7  | 29 | Gan Ning       | Pirates, my lord. Count your purses first and your men afterwards.
8  | 10 | Wei Yan        | He offers us the city gate. First he wants to see whether we deserve it.
8  | 29 | Huang Zhong    | Sixty winters, and none of our young men can bend his bow. Keep your head down.
9  | 10 | Ma Dai         | The quiet cousin guards the ford. Look twice at every shadow.
9  | 20 | Pang De        | He has brought his own coffin. Let us not keep him waiting.
9  | 29 | Ma Chao        | White fur, a lion helmet, and the whole west behind him. Hold the line until the horses tire.
10 | 15 | Cheng Yu       | Stones from above, monks from below. The stones are worse.
10 | 29 | Pang De        | Another lord, the same coffin. This time the mountain is on his side.
11 | 10 | Zhurong        | She throws five knives at once, my lord. Please stand behind a shield.
11 | 20 | Meng Huo       | We have caught him once. He says that he slipped.
11 | 30 | Meng Huo       | We have caught him four times. He blames the weather.
11 | 39 | Meng Huo       | The seventh time, my lord. He has brought the elephants, and he is smiling already.
12 | 15 | Zhang Fei      | A vision, they say. But the voice on that bridge shakes the real stones.
12 | 29 | Zhao Yun       | A rider in silver with a child at his breast. Half of our captains have asked for leave.
13 | 15 | Huang Gai      | Boats full of oil under white sails. The wind is turning.
13 | 29 | Zhou Yu        | He plays the zither while the river burns. When he stops, we must be ashore.
14 | 15 | Dian Wei       | One man in a gate, and no way round him. The dead lean on his halberds.
14 | 29 | Zhang Liao     | Eight hundred against a hundred thousand. We are the hundred thousand, and I am worried.
15 | 15 | Zhuge Liang    | The gate is open, he sits above it and plays. I would rather see an army.
15 | 29 | Sima Yi        | He has waited a lifetime and will wait another day. We cannot.
16 | 10 | Diaochan       | Nobody has ever struck her, my lord. Everybody stopped to look.
16 | 20 | Lu Bu          | A shadow of the wolf, and the shadow is as strong as he was.
16 | 29 | Zuo Ci         | All these battles were a tale told over a cup of wine. Now the wizard wants to know how it ends.
"""

# What the adviser says about the others: the first lines belong to ordinary armies, those with "!" to elites.
REPORTS = """
They have no scouts out. We could be among them before their rice is cooked.
Their first row is strong and the second is tired. Break through once, and it is over.
I counted their fires twice. Half of them burn for nobody.
They hold the higher ground, so let us arrive with the sun behind us.
Their captain quarrels with his quartermaster. Hungry men do not stand long.
Watch the trees on the left. Birds do not fly up for nothing.
They have dug a ditch and are proud of it. We have brought planks.
Their fires are low and their songs are sad. This will be a short morning.
A deserter says that they expect us tomorrow. Let us be early.
They have put their best men on the right. Let us call on the left.
Their drummer is very young or very drunk. Either will do.
There is one road in, and they watch it. There is also a goat path.
They sing about home, my lord. Let us give them a reason to go there.
Their horses have not eaten today. Ours have.
Somebody over there has shot at our scout and apologised.
The wind blows from us to them. Let them taste the dust.
They have more flags than men. I count the boots, not the flags.
A river on one side, a marsh on the other. They have locked themselves in.
They changed their camp at night and lost half of their tents. And some of the men.
Their bows are wet from the rain. Ours slept under the cart.
Two captains share this camp, and each obeys only himself.
They wait for help that left this morning, the other way.
They stand in neat rows, as in a drawing. Drawings fall over easily.
Their ladders are new, their shoes are not. They have come a long way.
The farmers say they take the hens and leave the money. They are not all bad, but they are in the way.
I would give them an hour to go home. They look like men who need two.
Their sentries face the mountains. Nobody has told them about us.
They have a good captain and bad spears. Let us hurry, before it is the other way round.
The smoke over there is their kitchen, not their signal. I can smell it.
They have built a wall of carts. It is a good wall, but it has wheels.
An old mill, a small hill, a nervous army. We have had worse mornings.
!These are picked men. Strengthen your weapons before you meet them.
!Their banners have no patches and their blades no rust. Take this one seriously.
!Veterans, my lord. They will not run, so we must push.
!They have won six fights in a row. Somebody has to tell them that it ends.
!They drill before sunrise, and they enjoy it. Place your strongest in front.
!Nobody in this camp talks, and nobody looks away. These are soldiers.
!They let our scout count them, and then they waved. That worries me.
"""

# On the first map the road skips numbers: these thirteen armies lead a newcomer through the rebellion.
FIRST_MAP = (1001, 1002, 1003, 1004, 1007, 1008, 1009, 1014, 1015, 1016, 1019, 1020, 1021)
FIRST_MAP_ELITES = (4, 7, 10)

# How full the ranks of an army on the road are, in percent of what is usual at its level: some companions are worth more
# than others. Measured by bench/road_ranks, after every change to heroes, skills or the road; those of a newcomer's first
# evening by bench/beginner_road.
ROAD_RANKS = {int(army): int(ranks) for file in ("beginner_ranks.txt", "road_ranks.txt")
              for army, ranks in lines(pathlib.Path(__file__).with_name(file).read_text())}

# Where lords grow slowly for some days, armies are thinner: from level | percent of their ranks, with a smooth way between.
PACE = ((1, 100), (52, 100), (56, 88), (60, 74), (65, 74), (70, 104), (76, 114), (83, 117), (88, 102), (100, 93),
        (104, 84), (109, 80), (113, 91), (150, 98))

# Added to a hero's number: who fights like him there, and is nobody whom one knows. The first four lead the Yellow Turbans.
CAPTAIN, REBEL, FIRST_REBEL = 100, 200, 211

ORDINARY, ELITE, COMMANDER, LEGION = range(4)
MERIT = {ORDINARY: 1, ELITE: 1.5, COMMANDER: 2, LEGION: 20}
EVEN_FIGHT = 5  # a battle against an army of one's own level pays its merit five times; a host always once
DROP_RATE = {ELITE: 0.15, COMMANDER: 0.35, LEGION: 0.25}

FOOT = 38, 66  # where a marker, 76 pixels wide and high, touches the road


def names(text):
    return [name.strip() for name in text.split(",")]


def maps():
    """The maps as the other tables need them: name, first and last level, number of armies."""
    found, first = [], 1
    for last, armies, name, *_ in lines(MAPS):
        found.append({"name": name, "levels": (first, int(last)), "armies": int(armies)})
        first = int(last) + 1
    return found


def places(map_):
    """Where the armies of a map stand on its road."""
    for where, points in lines(pathlib.Path(__file__).with_name("campaign_roads.txt").read_text()):
        if int(where) == map_:
            for x, y in (point.split(",") for point in points.split() if point[0] != "("):
                yield {"posX": int(x) - FOOT[0], "posY": int(y) - FOOT[1]}


def spoils(level, slot):
    """The best ordinary piece of that slot whose wearer need not be above the level."""
    pieces = [(int(row[3]), int(row[0])) for row in lines(EQUIPMENT) if int(row[0]) <= 36 and int(row[1]) == slot]
    return max(piece for piece in pieces if piece[0] <= max(level, 1))[1]


def treasure(level, slot):
    """The same from the rare sets that legions and whole campaigns give."""
    pieces = [(int(row[3]), int(row[0])) for row in lines(EQUIPMENT)
              if 1007 <= int(row[0]) <= 1024 and int(row[1]) == slot]
    return max((piece for piece in pieces if piece[0] <= level), default=min(pieces))[1]


def pace(level):
    for (start, low), (end, high) in zip(PACE, PACE[1:]):
        if level <= end:
            return (low + (high - low) * max(0, level - start) / (end - start)) / 100
    return 1


def armies(map_, design):
    heroes = {row[1]: int(row[0]) for row in lines(HEROES)}
    faces = {int(row[0]): int(row[3]) for row in lines(CAPTAINS)}
    commanders = {int(place): (leader, words) for where, place, leader, words in lines(COMMANDERS) if int(where) == map_}
    reports = [line for line in REPORTS.strip().splitlines() if line[0] != "!"]
    warnings = [line[1:] for line in REPORTS.strip().splitlines() if line[0] == "!"]
    count, force, sites, troops, leaders = design["armies"], design["name"], *design["names"]
    first, last = design["levels"]
    before = [(map_ + 1) * 1000] * 2  # the last two armies on the road

    for place, spot in enumerate(places(map_), 1):
        road = (place - 1) / (count - 2)  # a newcomer's first hero fights alone for half of it
        level = round(first + (last - first) * (road ** 1.5 if map_ == 0 else road))
        site = sites[(place - 1) * len(sites) // count]
        leader = leaders[(place - 1) % len(leaders)]
        name, words = f"{troops[(place - 1) % len(troops)]} of {site}", reports[(place * 3 + map_ * 13) % len(reports)]
        kind, captain = ORDINARY, heroes[leader] + CAPTAIN if map_ else FIRST_REBEL + (place - 1) % len(troops)
        if place == count:
            kind, level, name = LEGION, last + 2, f"Host of {site}"
            words = "This host is too large for one lord. Call your friends, my lord, and create a team."
            leader = commanders[count - 1][0]
        elif place in commanders:
            kind, (leader, words) = COMMANDER, commanders[place]
            name = leader
        elif place in FIRST_MAP_ELITES if map_ == 0 else place % 5 == 0:
            kind, words = ELITE, warnings[(place // 5 + map_) % len(warnings)]
        if kind in (COMMANDER, LEGION):
            captain = heroes[leader]
        id_ = FIRST_MAP[place - 1] if map_ == 0 else (map_ + 1) * 1000 + place
        drop = 0 if kind == ORDINARY else (treasure if kind == LEGION else spoils)(level, (place + map_) % 6)
        yield {
            "id": id_, **spot, "leaderGeneralRawId": heroes[leader], "headId": faces.get(captain, captain), "words": words, "nam": name, "lev": level,
            "captain": captain, "captains": CAPTAIN if map_ else REBEL, "ranks": round(ROAD_RANKS.get(id_, 100) * pace(level)), "type": kind, "rewardJunGong": round(merit(level) / EVEN_FIGHT * MERIT[kind]),
            "dropItemId": drop, "dropRate": DROP_RATE.get(kind, 0.0),
            "visiableKeyArmyId": before[0], "attackableKeyArmyId": before[1],
        }
        before = [before[1], id_]


def campaign():
    every = maps()
    for map_, (design, row) in enumerate(zip(every, lines(MAPS))):
        design["names"] = [names(text) for text in row[3:6]]
        road = list(armies(map_, design))
        after = [map_ + 1] if map_ + 1 < len(every) else []
        yield {
            "id": map_, "mapId": map_, "name": design["name"], "armyDatas": road,
            "rewardItemId": treasure(design["levels"][1], map_ % 6), "completeKeyArmyId": road[-2]["id"],
            "preMapId": map_ - 1, "preMapName": every[map_ - 1]["name"] if map_ else "",
            "followMapIds": after, "followMapNames": [every[next_]["name"] for next_ in after],
        }


# How full the ranks of each map's host are, in percent: a full team of lords of the host's own level wins six of ten
# raids. The first two are met on the world's first days, by newcomers among others. `world_days` of bench/ counts them.
RANKS = (175, 33, 67, 58, 33, 73, 62, 76, 42, 42, 67, 50, 37, 59, 35, 34, 57)


def raids(campaign_maps):
    """Legion armies, which several players fight together."""
    for row in campaign_maps:
        host, map_ = row["armyDatas"][-1], row["id"]
        lords = min(10, 5 + map_ // 2)
        yield {
            "id": host["id"], "continuousWinMaxNum": 3, "teamMemberMaxNum": lords,
            "armyNum": 2 * lords, "ranks": RANKS[map_], "joinLimitType": 0,
            "dropEquipmentRawIds": [host["dropItemId"]], "dropRates": [host["dropRate"]],
        }


def clearance(campaign_maps):
    """The box at the end of a map. Its row number is the map's."""
    for row, design in zip(campaign_maps, maps()):
        map_, level = row["id"], design["levels"][1]
        yield {
            "id": map_, "gold": 20 + 10 * map_, "silver": silver(level, 10), "meadls": neat(merit(level) * 8),
            "weiwang": neat(50 + 10 * level), "food": neat(15 * level + 2 * level ** 2), "bugle": 5 + map_ // 2,
            "equip": row["rewardItemId"],
        }


def main():
    campaign_maps = list(campaign())
    rows("campaign", "wm_%d.json", campaign_maps)
    rows("campaign", "tm_%d.json", list(raids(campaign_maps)))
    table("campaign", "clearance.json", list(clearance(campaign_maps)))
    table("campaign", "initWarpath.json", {"pdl": [{"mid": 0, "dai": []}]})


if __name__ == "__main__":
    main()
