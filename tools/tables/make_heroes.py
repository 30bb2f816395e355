"""The sixty heroes, the captains of their foes, their levels and their sciences."""
from growth import neat, silver
from make_battle import SOLDIERS
from tables import lines, rows, table

# Kingdoms: 0 Wei, 1 Shu, 2 Wu, - serves whoever calls. The office is the rank from which the hero may be
# recruited; 0 means from the beginning. One hero of each kingdom stands on the same step.
HEROES = """
# id | name | kingdom | stars | type | troop | skill | leadership | courage | intelligence | office | look | description
1  | Yue Jin       | 0 | 2 | Might    | 1  | 0  | 62 | 66 | 48 | 0  | short stout swordsman, blue scale armour           | Small of build and first over every wall.
2  | Liao Hua      | 1 | 2 | Might    | 1  | 0  | 62 | 65 | 50 | 0  | weathered veteran with a headscarf, sword          | Once an outlaw, then the longest-serving man of Shu.
3  | Han Dang      | 2 | 2 | Might    | 1  | 0  | 63 | 65 | 47 | 0  | grey-templed officer, curved blade, red cloak      | He followed three lords of one house and outlived two.
4  | Cai Yan       | 0 | 2 | Support  | 16 | 33 | 40 | 30 | 72 | 1  | lady poet with a zither, pale blue robe            | Her songs of exile brought tears to two peoples.
5  | Mi Zhu        | 1 | 2 | Support  | 16 | 33 | 42 | 32 | 68 | 1  | rich merchant with a kind round face, green silk   | He gave a fortune for a lord who had lost everything.
6  | Xiao Qiao     | 2 | 2 | Support  | 16 | 33 | 38 | 34 | 70 | 1  | young lady with a fan, red and white dress         | The younger of two famous sisters of the south.
7  | Cheng Yu      | 0 | 3 | Strategy | 9  | 26 | 60 | 48 | 76 | 3  | tall bearded planner beside a catapult             | A giant of a scholar who trusts in walls and stones.
8  | Fa Zheng      | 1 | 3 | Strategy | 12 | 29 | 56 | 42 | 80 | 3  | sharp-eyed adviser with a thin moustache           | He repays every meal and every slight.
9  | Zhang Zhao    | 2 | 3 | Strategy | 18 | 35 | 52 | 36 | 79 | 3  | stern old minister, high cap, red robe             | Even his own lord feared his frankness.
10 | Xu Huang      | 0 | 3 | Skill    | 7  | 7  | 74 | 78 | 60 | 5  | axe captain with white headcloth                   | His camp was so orderly that foes rode round it.
11 | Ma Dai        | 1 | 3 | Skill    | 3  | 9  | 70 | 75 | 52 | 5  | young western rider in furs, lance                 | The quiet cousin whose blade came at the right hour.
12 | Gan Ning      | 2 | 3 | Skill    | 7  | 11 | 71 | 80 | 58 | 5  | river pirate with bells and feathers, bare chest   | If you hear his bells at night, run.
13 | Cao Ren       | 0 | 3 | Might    | 5  | 5  | 78 | 72 | 55 | 8  | broad guard captain with tower shield              | He held cities that others had already mourned.
14 | Gongsun Zan   | - | 3 | Might    | 6  | 13 | 72 | 74 | 56 | 0  | northern rider in white on a white horse, bow      | All his riders sit on white horses, and the steppe keeps clear.
15 | Zhou Cang     | 1 | 3 | Might    | 5  | 5  | 66 | 76 | 40 | 8  | dark-skinned giant who carries a great blade       | He runs as fast as his master's horse.
16 | Huang Gai     | 2 | 3 | Might    | 5  | 5  | 73 | 75 | 62 | 8  | old soldier with scars and iron whips              | He took fifty strokes to win one battle.
17 | Xun Yu        | 0 | 3 | Support  | 14 | 31 | 58 | 36 | 88 | 11 | refined minister with an incense pouch             | A room still smelled of incense days after his visit.
18 | Huang Yueying | 1 | 3 | Support  | 14 | 31 | 54 | 40 | 87 | 11 | lady inventor with tools and a wooden ox           | Wooden oxen leave her workshop on their own feet.
19 | Lu Su         | 2 | 3 | Support  | 14 | 31 | 66 | 46 | 85 | 11 | gentle envoy with a scroll, broad hat              | He gave away half his grain and gained a friend for life.
20 | Xiahou Yuan   | 0 | 4 | Might    | 4  | 6  | 80 | 84 | 54 | 14 | archer general, blue cloak in the wind             | Three days, five hundred miles: he arrives before the news.
21 | Huang Zhong   | 1 | 4 | Might    | 4  | 6  | 82 | 88 | 58 | 14 | white-bearded archer with a huge bow               | Sixty winters have only steadied his hand.
22 | Sun Shangxiang| 2 | 4 | Might    | 4  | 6  | 76 | 83 | 66 | 14 | lady archer in red with short hair ornaments       | Her maids carry swords, and so does she.
23 | Zhang He      | 0 | 4 | Skill    | 2  | 2  | 84 | 82 | 70 | 17 | elegant spearman with long plume                   | He reads the ground as others read a book.
24 | Ma Chao       | 1 | 4 | Skill    | 3  | 9  | 83 | 91 | 50 | 17 | splendid lancer with lion helmet, white fur        | A warlord cut off his own beard to escape him.
25 | Taishi Ci     | 2 | 4 | Skill    | 4  | 4  | 81 | 88 | 64 | 17 | long-armed bowman with two short halberds          | His arrow nailed a mocker's hand to the beam.
26 | Hua Tuo       | - | 3 | Support  | 17 | 34 | 44 | 34 | 84 | 0  | old physician with a gourd and white beard         | He heals beggars and generals with the same hands.
27 | Xu Chu        | 0 | 4 | Might    | 7  | 10 | 74 | 92 | 36 | 20 | huge bare-chested guard with a mace                | He fought without armour because it was in the way.
28 | Wei Yan       | 1 | 4 | Might    | 1  | 1  | 82 | 87 | 62 | 20 | red-faced swordsman with a wild look               | Proud, restless, and always right about the shorter road.
29 | Ling Tong     | 2 | 4 | Might    | 1  | 8  | 78 | 86 | 56 | 20 | young duellist with a nunchaku and red sash        | Three hundred men covered a retreat; he came home alone.
30 | Xiahou Dun    | 0 | 4 | Skill    | 3  | 12 | 85 | 89 | 58 | 24 | one-eyed general with eye patch and spear          | He lost an eye in battle and not one step of ground.
31 | Zhang Fei     | 1 | 4 | Skill    | 2  | 18 | 80 | 95 | 38 | 24 | wild black-bearded spearman, round eyes            | One shout on one bridge, and an army turned round.
32 | Lu Meng       | 2 | 4 | Skill    | 1  | 23 | 88 | 82 | 86 | 24 | officer with a book and sword, white travel cloak  | Look away for three days, and he has learned a new art.
33 | Guo Jia       | 0 | 4 | Strategy | 11 | 28 | 62 | 32 | 95 | 28 | pale young strategist with a wine cup              | Ten reasons why his lord would win, and all came true.
34 | Pang Tong     | 1 | 4 | Strategy | 12 | 29 | 68 | 36 | 94 | 28 | homely scholar with straw hat, the young phoenix   | Nobody liked his face. Everybody feared his plans.
35 | Lu Xun        | 2 | 4 | Strategy | 13 | 30 | 86 | 58 | 93 | 28 | youthful commander with a torch and scrolls        | He waited a summer and burned seven hundred miles of camps.
36 | Dian Wei      | 0 | 5 | Might    | 7  | 22 | 76 | 97 | 40 | 32 | giant with two heavy halberds, tiger skin          | He held a gate alone until nobody dared to look at him.
37 | Guan Yu       | 1 | 5 | Skill    | 3  | 16 | 95 | 97 | 75 | 32 | red-faced hero with a long beard, crescent halberd | The wine was still warm when he came back.
38 | Zhou Tai      | 2 | 5 | Might    | 5  | 24 | 80 | 93 | 48 | 32 | scarred bodyguard with a long sword                | Every scar has its story, and his lord knows them all.
39 | Cao Cao       | 0 | 5 | Support  | 15 | 32 | 98 | 74 | 93 | 36 | warlord with a thin beard, black and blue armour   | Poet, statesman, rebel: he would rather do wrong than suffer it.
40 | Liu Bei       | 1 | 5 | Support  | 15 | 32 | 90 | 76 | 80 | 36 | kind lord with long ears and twin swords           | He wove straw sandals and founded a kingdom.
41 | Sun Quan      | 2 | 5 | Support  | 15 | 32 | 89 | 72 | 85 | 36 | young king with green eyes and purple beard        | He inherited a realm at eighteen and kept it for fifty years.
42 | Zhang Liao    | 0 | 5 | Skill    | 3  | 19 | 94 | 93 | 78 | 41 | stern cavalry general, blue plume, hooked halberd  | Children in the south fall silent at his name.
43 | Zhao Yun      | 1 | 5 | Skill    | 3  | 17 | 92 | 97 | 77 | 41 | silver-armoured rider with a white horse           | With a child at his breast he rode through a hundred thousand.
44 | Sun Ce        | 2 | 5 | Skill    | 3  | 20 | 93 | 94 | 70 | 41 | laughing young warlord, tiger helmet               | He conquered the lands below the river before he was twenty-five.
45 | Sima Yi       | 0 | 5 | Strategy | 11 | 28 | 97 | 62 | 97 | 46 | patient strategist with wolf eyes, black robe      | He looks back like a wolf and waits like a stone.
46 | Zhuge Liang   | 1 | 5 | Strategy | 19 | 36 | 96 | 45 | 100| 46 | strategist with crane-feather fan and silk cap     | The sleeping dragon, awake.
47 | Zhou Yu       | 2 | 5 | Strategy | 13 | 30 | 95 | 71 | 96 | 46 | handsome admiral with a zither and sword           | A wrong note never escapes him, nor does an eastern wind.
48 | Hua Xiong     | - | 2 | Might    | 1  | 1  | 66 | 76 | 36 | 2  | towering gate captain, leopard fur                 | He guarded the pass until the wine was poured.
49 | Zhang Jiao    | - | 3 | Strategy | 10 | 27 | 72 | 34 | 82 | 4  | prophet in yellow with a staff                     | The blue sky is dead, he said, and half a land put on yellow.
50 | Yan Liang     | - | 3 | Skill    | 3  | 3  | 73 | 83 | 38 | 7  | proud lancer under a golden canopy                 | First sword of the north, too proud to look round.
51 | Wen Chou      | - | 3 | Might    | 2  | 2  | 72 | 82 | 34 | 9  | grim spearman with a wolf's head shoulder          | He rode to avenge a brother in arms.
52 | Gao Shun      | - | 4 | Might    | 5  | 25 | 86 | 84 | 54 | 15 | silent officer in flawless black armour            | He drank no wine, took no gifts and broke every camp.
53 | Chen Gong     | - | 3 | Strategy | 9  | 26 | 68 | 48 | 84 | 12 | upright adviser with a travel bundle               | He left one lord for his heart and another never heard him.
54 | Pang De       | - | 4 | Skill    | 3  | 9  | 80 | 90 | 56 | 26 | rider who carries his own coffin                   | He brought his own coffin and meant it.
55 | Meng Huo      | - | 4 | Might    | 8  | 15 | 79 | 88 | 40 | 22 | king of the southern tribes, feathers and gold     | Seven times caught, seven times freed, then a friend.
56 | Zhurong       | - | 4 | Skill    | 8  | 14 | 74 | 87 | 42 | 18 | tribal lady with throwing knives and a red mane    | She never missed a man, except the one she married.
57 | Jia Xu        | - | 4 | Strategy | 20 | 37 | 70 | 38 | 96 | 30 | old hooded schemer with a faint smile              | He served five lords, and none of his plans ever failed.
58 | Diaochan      | - | 5 | Support  | 14 | 31 | 50 | 52 | 90 | 34 | dancer before the moon, long sleeves               | The moon hid behind a cloud when she looked up.
59 | Zuo Ci        | - | 5 | Strategy | 11 | 28 | 60 | 50 | 98 | 43 | one-eyed wizard with a crane and a peach           | Arrest him, and seven hundred of him laugh at you.
60 | Lu Bu         | - | 5 | Skill    | 3  | 21 | 90 | 100| 32 | 50 | warlord with two long pheasant plumes, red horse   | Among men he is first; among horses, his.
61 | Guan Ping     | 1 | 3 | Might    | 5  | 5  | 74 | 76 | 56 | 8  | young swordsman in green, his father's seal        | He keeps his father's seal, and his father's temper in check.
"""

# Who leads the troops of armies on the road, where no hero is known to march: each fights like the hero of his
# row, under a name and with a face of his own (tools/art/tables/heroes.mjs). A hundred is added to the hero's
# number, among the Yellow Turbans two hundred, where no such number is taken.
CAPTAINS = """
# id | like | name | face
101 | 1  | Niu Fu      | 97
102 | 2  | Fan Chou    | 85
103 | 3  | Hu Zhen     | 96
104 | 4  | Lady Zou    | 94
105 | 5  | Li Ru       | 93
106 | 6  | Lady Fan    | 94
107 | 7  | Xu You      | 100
108 | 8  | Feng Ji     | 93
109 | 9  | Shen Pei    | 100
110 | 10 | Guo Si      | 90
111 | 11 | Cheng Yi    | 90
112 | 12 | Su Fei      | 97
113 | 13 | Xu Rong     | 90
114 | 14 | Zou Dan     | 95
115 | 15 | Zhang Kai   | 89
116 | 16 | Chen Heng   | 95
117 | 17 | Xin Ping    | 106
118 | 18 | Lady Wu     | 94
119 | 19 | Liu Fu      | 92
120 | 20 | Han Meng    | 87
121 | 21 | Xing Rong   | 91
122 | 22 | Zhang Nan   | 87
123 | 23 | Gao Lan     | 89
124 | 24 | Yang Feng   | 96
125 | 25 | Yu Mi       | 96
126 | 26 | Ji Ping     | 106
127 | 27 | Wu Anguo    | 98
128 | 28 | Zhao Fan    | 88
129 | 29 | Fan Neng    | 88
130 | 30 | Song Xian   | 85
131 | 31 | Wei Xu      | 85
132 | 32 | Hou Cheng   | 96
133 | 33 | Guo Tu      | 92
134 | 34 | Tian Feng   | 93
135 | 35 | Ju Shou     | 100
136 | 36 | Pan Feng    | 108
137 | 37 | Yu She      | 88
138 | 38 | Zhang Ying  | 89
139 | 39 | Yuan Xi     | 107
140 | 40 | Liu Du      | 92
141 | 41 | Jin Xuan    | 93
142 | 42 | Cheng Lian  | 89
143 | 43 | Hao Meng    | 87
144 | 44 | Cao Xing    | 88
145 | 45 | Li Su       | 93
146 | 46 | Yang Song   | 107
147 | 47 | Yan Pu      | 92
148 | 48 | Li Meng     | 98
149 | 49 | Yang Ren    | 107
150 | 50 | Jiao Chu    | 86
151 | 51 | Ma Yan      | 87
152 | 52 | Lu Kuang    | 91
153 | 53 | Lu Xiang    | 107
154 | 54 | Liang Xing  | 86
155 | 55 | Jinhuan     | 99
156 | 56 | Dongtu      | 99
157 | 57 | Han Song    | 106
158 | 58 | Lady Cai    | 94
159 | 59 | Yu Ji       | 106
160 | 60 | Zhang Xiu   | 95
161 | 51 | Lei Bo      | 95
162 | 23 | Chen Lan    | 86
163 | 51 | Ji Ling     | 97
164 | 20 | Zhang Xun   | 86
165 | 21 | Qiao Rui    | 95
166 | 22 | Liang Gang  | 90
167 | 25 | Yue Jiu     | 97
168 | 13 | Chunyu Qiong| 98
169 | 16 | Han Juzi    | 88
170 | 14 | Ta Dun      | 86
171 | 14 | Lou Ban     | 97
172 | 14 | Su Puyan    | 90
173 | 14 | Yang Qiu    | 89
174 | 14 | Cheng Yin   | 85
175 | 10 | Hu Cai      | 91
176 | 27 | Li Yue      | 96
177 | 55 | Wutugu      | 91
178 | 56 | Mulu        | 86
179 | 55 | Duosi       | 88
180 | 7  | Lu Weihuang | 92
181 | 53 | Sui Yuan    | 98
182 | 7  | Zhao Rui    | 106
183 | 49 | Wei Zhong   | 100
184 | 8  | Xun Chen    | 106
185 | 34 | Guo Yuan    | 107
186 | 5  | Fan A       | 100
187 | 9  | Huan Jie    | 92
188 | 9  | Liu Xian    | 93
189 | 9  | Deng Long   | 106
190 | 57 | Ge Xuan     | 92
191 | 57 | Lu Sheng    | 107
192 | 57 | Dong Feng   | 100
193 | 57 | Lady Cang   | 94
201 | 1  | Bo Cai      | 101
202 | 2  | Sun Zhong   | 102
203 | 3  | Han Zhong   | 104
204 | 4  | Lady Tang   | 103
205 | 5  | Zhang Bao   | 84
206 | 6  | Lady Yun    | 103
207 | 7  | Liu Pi      | 81
208 | 8  | Huang Shao  | 83
210 | 10 | Zhang Yan   | 105
211 | 15 | Du Yuan     | 81
212 | 15 | Pei Yuan    | 82
213 | 15 | Zhang Man   | 83
214 | 15 | Tang Zhou   | 84
221 | 21 | Gao Sheng   | 104
240 | 40 | Huang Long  | 101
248 | 48 | Guan Hai    | 105
249 | 49 | Zhang Liang | 107
250 | 50 | Zhao Hong   | 81
251 | 51 | Deng Mao    | 82
"""

SOLDIERS_AT_FIRST = {2: 300, 3: 330, 4: 370, 5: 420}  # by stars
SOLDIERS_A_LEVEL = {2: 18, 3: 21, 4: 24, 5: 28}

# Scholars lead fewer men, shield guards more.
TROOP_SIZE = {5: 1.10, 1: 1.05, 2: 1.05, 4: 0.95, 6: 0.95, 9: 0.85}
SCHOLAR_SIZE = 0.90

# Some captains are too famous to look like others; everybody else is drawn as his troop is.
OWN_FIGURES = {60: 14, 48: 15, 49: 16, 24: 17, 43: 17, 37: 18, 31: 19}


# Who is beaten on the road long before a lord has their office, and the castle's level on the third evening after that. Then
# they are within his reach, and no earlier: the road reckons with lords who do without them.
BEATEN_EARLY = {60: 35, 57: 41, 38: 45}


# Who is called a giant stands in battle head and shoulders above his men: so much taller, per cent.
GIANTS = {7: 18, 36: 42, 136: 42}


def recruit_cost(id_, office, stars):
    """Two levies for the first hero, a good day's work or two for the last. A lord of an office has about
    three times its level."""
    usual = silver(3 * office + 1, stars * (1 + office / 5))
    return min(usual, silver(BEATEN_EARLY[id_], 20 * stars)) if id_ in BEATEN_EARLY else usual


def heroes():
    troops = {int(row[0]): row for row in lines(SOLDIERS)}
    for (id_, name, kingdom, stars, type_, troop, skill, leadership, courage, intelligence,
         office, look, description) in lines(HEROES):
        stars, troop = int(stars), int(troop)
        size = TROOP_SIZE.get(troop, SCHOLAR_SIZE if troop >= 10 else 1.0)
        yield {
            "id": int(id_), "name": name, "description": description, "headId": int(id_),
            "soldierId": troop, "soldierAnimId": OWN_FIGURES.get(int(id_), int(troops[troop][7])),
            "arms": troops[troop][1],
            "growth": round(SOLDIERS_A_LEVEL[stars] * size), "recruitCost": recruit_cost(int(id_), int(office), stars),
            "initalSoliderNum": round(SOLDIERS_AT_FIRST[stars] * size / 10) * 10,
            "leadership": int(leadership), "courage": int(courage), "intelligence": int(intelligence),
            "skillId": int(skill), "HeroType": type_, "Lever": stars,
        }


def captains(heroes):
    like = {row["id"]: row for row in heroes}
    figures = {int(row[0]): int(row[7]) for row in lines(SOLDIERS)}
    for id_, hero, name, face in lines(CAPTAINS):
        yield like[int(hero)] | {"id": int(id_), "name": name, "headId": int(face),
                                 "soldierAnimId": figures[like[int(hero)]["soldierId"]],
                                 "description": f"Leads {like[int(hero)]['arms']} for whoever pays."}


# Tab: 0 combat, 1 support, 2 formation. Listed from a level of the academy, formations from one of the castle.
# For whom a formation is good, bench/formations has counted: it fears those whom the others beat more often. A new lord knows the
# first levels of the two that come first: the Plum Blossom is good where the Goose Line isn't.
# What those of battle cost follows from what they are worth: bench/sciences measures it. More soldiers cost food besides.
# Pace 0: a level costs little and asks for one more academy level; pace 1 and 2: dearer, two and five levels.
SCIENCES = """
# id | name | tab | from | pace | merit | levels | look | description
0  | Sharp Blades       | 0 | 1  | 0 | 10 | 150 | whetstone and sword                | Each level: +10 normal attack for all heroes.
1  | Diamond            | 2 | 1  | 0 | 20 | 10  | cross of five squares              | The safe choice: fair against everybody. One more hero at levels 2, 5 and 10.
2  | Mustering          | 0 | 2  | 0 | 10 | 150 | banner over many helmets           | Each level: +10 soldiers for every hero.
3  | Goose Line         | 2 | 3  | 0 | 15 | 10  | slanting line of five squares      | Usually beats archers and shields. With five heroes it fears stones. One more hero at levels 2, 5 and 10.
4  | Sudden Strike      | 0 | 5  | 0 | 20 | 150 | fist with a spark                  | Each level: +25 skill attack for all heroes.
5  | Hammer             | 2 | 20 | 1 | 40 | 10  | three squares and a handle         | Usually beats lancers, fears stones, floods and axes. One more hero at levels 2, 5 and 10.
6  | Hard Leather       | 0 | 1  | 0 | 9  | 150 | laced armour                       | Each level: +7 normal defence for all heroes.
7  | Steady Ranks       | 0 | 8  | 0 | 12 | 150 | row of shields                     | Each level: +18 skill defence for all heroes.
8  | Long Snake         | 2 | 30 | 1 | 50 | 10  | winding line of five squares       | Usually beats spears and swords, fears stones. One more hero at levels 2, 5 and 10.
9  | Deep Plans         | 0 | 10 | 0 | 8  | 150 | feather fan over a map             | Each level: +12 stratagem attack for all heroes.
10 | Arrowhead          | 2 | 40 | 1 | 60 | 10  | wedge of five squares              | Usually beats axes, spears and stones, with no great weakness. One more hero at levels 2, 5 and 10.
11 | Clear Minds        | 0 | 12 | 0 | 6  | 150 | calm eye in a triangle of bamboo   | Each level: +10 stratagem defence for all heroes.
12 | Thunderbolt        | 2 | 50 | 1 | 70 | 10  | jagged line of five squares        | Usually beats spears and swords, fears stones, thunder and axes. One more hero at levels 2, 5 and 10.
13 | Standing Army      | 0 | 30 | 1 | 30 | 75  | barracks with a flag               | Each level: +20 soldiers for every hero.
14 | Plum Blossom       | 2 | 12 | 1 | 40 | 10  | five petals                        | Usually beats stones, thunder and axes, with no great weakness. One more hero at levels 2, 5 and 10.
15 | Crane Wing         | 2 | 70 | 1 | 90 | 10  | open wings of squares              | Usually beats elephants, fire and axes, with no great weakness. One more hero at levels 2, 5 and 10.
16 | Irrigation         | 1 | 3  | 1 | 12 | 75  | canal between green fields         | Each level: +1% yield of farms.
17 | Deep Shafts        | 1 | 6  | 1 | 12 | 75  | mine gate with a pick              | Each level: +1% yield of silver mines.
18 | Fair Taxes         | 1 | 9  | 1 | 14 | 75  | scales with coins                  | Each level: +1% silver from every levy.
19 | Dry Rations        | 1 | 12 | 1 | 14 | 75  | bag of rice with a ladle           | Each level: the same food feeds 2% more recruits.
20 | Granaries          | 1 | 15 | 1 | 16 | 75  | round granary                      | Each level: +2% room for food.
21 | Strongrooms        | 1 | 18 | 1 | 16 | 75  | iron door with a lock              | Each level: +2% room for silver.
22 | Tempered Steel     | 0 | 60 | 0 | 22 | 150 | glowing blade on an anvil          | Each level: another +10 normal attack for all heroes.
23 | Iron Scales        | 0 | 62 | 0 | 20 | 150 | iron scale armour                  | Each level: another +7 normal defence for all heroes.
24 | Killing Blow       | 0 | 65 | 0 | 42 | 150 | crossed halberds with a flash      | Each level: another +25 skill attack for all heroes.
25 | Unshaken           | 0 | 68 | 0 | 26 | 150 | tower shield on a rock             | Each level: another +18 skill defence for all heroes.
26 | Hidden Meaning     | 0 | 70 | 0 | 18 | 150 | eight trigrams                     | Each level: another +12 stratagem attack for all heroes.
27 | Cool Heads         | 0 | 72 | 0 | 13 | 150 | helmet in falling snow             | Each level: another +10 stratagem defence for all heroes.
28 | Drill Ground       | 1 | 22 | 2 | 30 | 30  | straw dummy with a sword           | Each level: +1% experience from training.
29 | Field Surgeons     | 1 | 26 | 2 | 30 | 30  | bandage and herbs                  | Each level: 1% of the fallen return after a battle.
30 | War Chronicle      | 1 | 35 | 2 | 40 | 30  | open chronicle with a brush        | Each level: +1% merit from campaigns.
"""


def sciences():
    for id_, name, tab, listed, pace, merit, levels, look, description in lines(SCIENCES):
        yield {"id": int(id_), "name": name, "description": description, "comeOutLevel": int(listed),
               "maxLevel": int(levels), "upgradeCostJunGongBase": int(merit),
               "requireLevelMultiplicand": int(pace), "type": int(tab)}


def ease(level):
    """Between the first maps and a hero's first rebirth a castle grows by five levels a day, and he keeps up with it."""
    return 1 - 0.35 * max(0, min((level - 12) / 20, (60 - level) / 8, 1))


def experience():
    """What a hero of a level needs for the next one. A training yields 60 a level of the academy at first and
    up to 160 later, so a level takes one training in the beginning and a day of them near the end. Whoever is
    beyond his first rebirth has learned twenty levels twice, so from there on the need rises more slowly."""
    def need(level):
        return level * (60 + 3.2 * level + 0.28 * level ** 2)

    reborn = 50
    first = 60  # what the free hour brings
    return [0, first] + [neat(need(level) if level <= reborn else need(reborn) * (level / reborn) ** 2.15)
                         for level in range(2, 151)]


def main():
    known = list(heroes())
    everybody = known + list(captains(known))
    rows("heroes", "gen_%d.json", [row | ({"taller": GIANTS[row["id"]]} if row["id"] in GIANTS else {}) for row in everybody])
    rows("heroes", "sc_%d.json", list(sciences()))
    table("heroes", "experience.json", experience())


if __name__ == "__main__":
    main()
