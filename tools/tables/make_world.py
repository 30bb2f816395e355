"""The world map: where lords settle, what legions besiege, and the silver mines of the autumn battle."""
from growth import silver
from tables import lines, rows, table

# Places are pixels on the world's picture (2048 x 1360), counted from its bottom left corner.
# kind: 0 town, 1 political, 2 economic, 3 military, 4 cultural, 5 trade centre.
# "up to" is the highest level that may settle there, "after" the campaign map that opens the gates.
# "land" is what its lords' castles stand on, scene_local_<land>.webp; the plains where it is empty.
CITIES = """
# id | name | place | kind | up to | after | land | description
1   | Zhuo Village | 1330 1265 | 0 | 15  | 0  |           | Three strangers once drank brotherhood under the peach trees here. Every new lord begins in Zhuo.
2   | Pingyuan     | 1590 980  | 0 | 25  | 0  |           | A small county town that asks no questions. A good place to gather men before the kingdoms call.
101 | Xuchang      | 1270 770  | 0 | 30  | 1  |           | Capital of Wei. The emperor lives here as a guest who cannot leave.
102 | Chenliu      | 1410 885  | 0 | 40  | 2  |           | Rich fields and richer families, who paid for the first army of Wei.
103 | Runan        | 1340 625  | 0 | 50  | 3  |           | Half of the great names of the age were born between these rivers.
104 | Puyang       | 1430 1030 | 0 | 60  | 4  |           | A town that burned twice in one war and rose both times.
105 | Nanpi        | 1575 1150 | 0 | 80  | 5  | shore     | Salt, hemp and the last road before the northern sea.
106 | Jinyang      | 1090 1190 | 0 | 100 | 6  | snow      | Behind its walls the steppe begins. Every child here can ride.
107 | Ye           | 1260 1085 | 1 | 120 | 7  |           | Political centre of Wei. Poets feast on the Bronze Bird Terrace and ministers count their allies.
108 | Linzi        | 1730 1030 | 2 | 120 | 7  | shore     | Economic centre of Wei. So many people that their sleeves make a roof.
109 | Chang'an     | 760 890   | 3 | 120 | 7  | steppe    | Military centre of Wei. Whoever holds the old capital holds the gates of the west.
110 | Luoyang      | 1050 880  | 4 | 120 | 7  |           | Cultural centre of Wei. The classics stand here carved in stone.
111 | Langya       | 1740 880  | 5 | 120 | 7  | shore     | Trade centre of Wei. Ships leave for islands that no map shows.
112 | Xiangping    | 1900 1240 | 0 | 150 | 13 | snow      | The last fortress of the north-east. Only great lords hold a border this long.
201 | Chengdu      | 360 420   | 0 | 30  | 1  | mountains | Capital of Shu, the brocade city. Mountains are its walls.
202 | Mianzhu      | 420 565   | 0 | 40  | 2  | mountains | The last gate before the capital. Its bamboo makes the best arrows.
203 | Zitong       | 565 505   | 0 | 50  | 3  | mountains | A quiet valley on the road that wooden oxen built.
204 | Jiangzhou    | 560 350   | 0 | 60  | 4  | mountains | Two rivers meet under the cliffs, and every boat must pay.
205 | Baidi        | 745 470   | 0 | 80  | 5  | mountains | White Emperor City looks down into the gorges. A king gave his son away here.
206 | Jiange       | 430 725   | 0 | 100 | 6  | mountains | One man at the Sword Gate stops ten thousand.
207 | Hanzhong     | 765 735   | 1 | 120 | 7  | mountains | Political centre of Shu. The name of Han began here, and here it was raised again.
208 | Jiangyang    | 420 265   | 2 | 120 | 7  | south     | Economic centre of Shu. Salt wells burn day and night.
209 | Tianshui     | 565 880   | 3 | 120 | 7  | steppe    | Military centre of Shu. From here armies march north, spring after spring.
210 | Zhuti        | 225 290   | 4 | 120 | 7  | south     | Cultural centre of Shu. The south learned to write here, and the north to sing.
211 | Yizhou       | 400 115   | 5 | 120 | 7  | south     | Trade centre of Shu. Jade, tea and elephants come over the southern road.
212 | Yongchang    | 90 154    | 0 | 150 | 13 | south     | Beyond the last mountains of the south-west. Only great lords find the way.
301 | Jianye       | 1640 640  | 0 | 30  | 1  | shore     | Capital of Wu. A tiger crouches and a dragon coils around its harbour.
302 | Wu           | 1790 590  | 0 | 40  | 2  | shore     | The family seat of the Suns, between lakes full of fish.
303 | Kuaiji       | 1800 430  | 0 | 50  | 3  | shore     | Hills of bamboo and green ware. A young conqueror once took it in a season.
304 | Chaisang     | 1400 475  | 0 | 60  | 4  | shore     | The fleet of Wu drills on the lake beside the town.
305 | Lujiang      | 1480 640  | 0 | 80  | 5  |           | Two famous sisters lived here, and two famous men came courting.
306 | Changsha     | 1130 330  | 0 | 100 | 6  | south     | Oranges, rain, and old generals who refuse to rest.
307 | Wuchang      | 1240 480  | 1 | 120 | 7  | shore     | Political centre of Wu. A king of Wu called himself emperor here.
308 | Poyang       | 1500 330  | 2 | 120 | 7  | shore     | Economic centre of Wu. Rice ripens twice a year around the great lake.
309 | Jiangling    | 960 480   | 3 | 120 | 7  |           | Military centre of Wu. Three kingdoms have bled for these walls.
310 | Yuzhang      | 1340 320  | 4 | 120 | 7  | south     | Cultural centre of Wu. Scholars who fled the wars opened a hundred schools.
311 | Panyu        | 1230 110  | 5 | 120 | 7  | south     | Trade centre of Wu. Pearls, spices and stories from the southern sea.
312 | Jiaozhi      | 870 110   | 0 | 150 | 13 | south     | Where the south ends and the jungle begins. Only great lords hold it.
"""

# Neutral cities for legions. The garrison is the force of that campaign map, and a legion's chief must have
# beaten it before. The silver is told in levies of the level at which that map ends.
SIEGE_CITIES = """
# id | name | place | map | levies | look
0 | Wancheng       | 905 640  | 2  | 6 | square town with a burned gate
1 | Niuzhu Ford    | 1640 480 | 3  | 6 | river fort with piers and boats
2 | Xiapi          | 1570 810 | 4  | 7 | walled town with water all round
3 | Guandu         | 1230 935 | 5  | 7 | earth walls, wooden towers, granary carts
4 | Liyang         | 1090 1035| 6  | 8 | river fort with a floating bridge
5 | Xiakou         | 1100 480 | 7  | 8 | harbour with chained warships
6 | Lingling       | 970 300  | 8  | 9 | hill town among pointed green rocks
7 | Tong Pass      | 905 890  | 9  | 9 | gate tower between two cliffs
8 | Yangping Pass  | 270 640  | 10 | 10| stone gate over a mountain stream
9 | Sanjiang       | 245 130  | 11 | 12| bamboo fortress with elephant skulls
"""

# Roads from place to place. They are painted on the map, and whoever moves his castle rides along them.
ROADS = """
Chang'an | Tong Pass | Luoyang | Xuchang | Runan | Lujiang | Jianye | Wu | Kuaiji
Luoyang | Liyang | Ye | Jinyang
Ye | Puyang | Linzi | Langya
Puyang | Chenliu | Xuchang
Chang'an | Hanzhong | Jiange | Mianzhu | Chengdu | Jiangzhou | Baidi | Jiangling | Xiakou | Wuchang | Chaisang | Jianye
Hanzhong | Tianshui | Chang'an
Chengdu | Jiangyang | Yizhou | Yongchang
Jiangling | Changsha | Panyu | Jiaozhi
Changsha | Yuzhang | Poyang | Kuaiji
Yuzhang | Chaisang
Ye | Nanpi | Xiangping
Zhuo Village | Nanpi
Jiangyang | Zhuti
Mianzhu | Zitong | Baidi
Runan | Wancheng | Jiangling
Chenliu | Pingyuan | Puyang
Pingyuan | Langya
Langya | Xiapi | Lujiang
"""

# The mines of the autumn battle lie on a honeycomb. The camps of the three kingdoms are 0 (top), 27 and 30 (below);
# the richest vein is in the middle.
MINES = [
    (710, 10), (600, 70), (845, 70), (515, 120), (715, 120), (955, 120), (420, 165), (610, 165), (820, 165),
    (1040, 165), (515, 215), (715, 215), (955, 215), (420, 265), (610, 265), (845, 265), (1040, 265), (515, 315),
    (715, 315), (955, 315), (420, 365), (610, 365), (840, 380), (1040, 365), (515, 415), (715, 415), (930, 425),
    (420, 465), (610, 465), (845, 465), (1040, 465), (515, 515), (715, 515), (955, 515), (600, 565), (845, 565),
    (710, 615),
]
CAMPS = (0, 27, 30)
MOTHER_LODE = 18
# Neighbours from the top clockwise, in the map's pixels (y grows downwards), and how far a mine may stray from there.
SIDES = ((0, -100), (105, -50), (105, 50), (0, 100), (-105, 50), (-105, -50))
REACH = 45


def place(text):
    x, y = (int(part) for part in text.split())
    return {"posX": x // 2, "posY": y // 2}


def cities():
    for id_, name, where, kind, up_to, after, land, description in lines(CITIES):
        yield {
            "id": int(id_), "name": name, "description": description, "type": int(kind),
            "visiblePreWarpathMapRawId": max(0, int(after) - 1), "operablePreWarpathMapRawId": int(after),
            "levelLimit": int(up_to), "pvpSoldierLostRate": 0.1 if int(id_) < 100 else 0.3, **place(where),
            "land": land,
        }


def siege_cities(maps):
    for id_, name, where, map_, levies, _ in lines(SIEGE_CITIES):
        garrison = maps[int(map_)]
        yield {
            "id": int(id_), "name": name, **place(where), "output": silver(garrison["levels"][1], int(levies)),
            "needGameStep": (int(map_) + 1) * 1000, "npcCropsId": int(map_), "npcCropsName": garrison["name"],
        }


def roads():
    """Each as x, y, x, y... in half pixels, as the places."""
    places = {name: where for text in (CITIES, SIEGE_CITIES) for _, name, where, *_ in lines(text)}
    return [[int(part) // 2 for name in names for part in places[name].split()] for names in lines(ROADS)]


def mines():
    def neighbour(spot, side):
        x, y = MINES[spot][0] + side[0], MINES[spot][1] + side[1]
        far = {other: max(abs(x - ox), abs(y - oy)) for other, (ox, oy) in enumerate(MINES) if other != spot}
        nearest = min(far, key=far.get)
        return nearest if far[nearest] <= REACH else -1

    around = [[neighbour(spot, side) for side in SIDES] for spot in range(len(MINES))]
    steps = {MOTHER_LODE: 0}  # from the middle outwards
    queue = [MOTHER_LODE]
    for spot in queue:
        for other in around[spot]:
            if other >= 0 and other not in steps:
                steps[other] = steps[spot] + 1
                queue.append(other)
    for spot, others in enumerate(around):
        yield {"id": spot, "level": 0 if spot in CAMPS else max(1, 5 - steps[spot]), "relationship": others}


def main():
    from make_campaign import maps
    rows("world", "ct_%d.json", list(cities()))
    table("world", "seige.json", list(siege_cities(maps())))
    table("world", "worldRoads.json", roads())
    table("world", "mineFightInfo.json", list(mines()))


if __name__ == "__main__":
    main()
