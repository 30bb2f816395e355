"""The armies of the campaign: where they stand, who leads them, how many there are, and what the scout says about them.

make_campaign.py lays them out on the maps' roads.
"""
import pathlib

from tables import lines


def names(text):
    return [name.strip() for name in text.split(",")]


# The marches of a map: its last level, its armies (the last one is a legion, for several players at once),
# the force, where and as what its armies stand, and the land for the painter.
MAPS = """
# level | armies | force | places | troops | look
10  | 13 | Yellow Turbans      | Zhuo, Julu, Guangzong                     | each has a company of its own             | ripe millet fields, burning villages, yellow flags on hills
17  | 20 | Dong Zhuo           | Sishui, Hulao, Xingyang, Mengjin, Luoyang | each has a company of its own             | mountain pass with a huge gate, the burning capital behind it
30  | 20 | Li Jue              | Mei Castle, Xinfeng, Chang'an             | Looters, Horse Archers, Halberds, Guards  | snow on yellow earth cliffs, a looted palace
39  | 20 | Liu Yao             | Niuzhu, Moling, Shenting                  | Boatmen, Marsh Bows, Spears, Shields      | wide river with reeds, ferries and a temple on a hill
48  | 20 | Lu Bu               | Xiaopei, Pengcheng, Xiapi                 | Lancers, Iron Wolves, Archers, Camp Crew  | flooded plain round a walled town, willows in water
57  | 20 | Yuan Shao           | Baima, Yanjin, Guandu                     | Crossbows, Shield Walls, Lancers, Miners  | two camps with watchtowers, trenches and burning granaries
66  | 20 | Yuan Shang          | Liyang, Wu'an, Ye                         | Rear Guards, Ram Crews, Lancers, Archers  | northern city with high towers, a dammed river in autumn
75  | 30 | Huang Zu            | Xiakou, Fankou, Jiangling, Mianyang       | Bell Pirates, Chain Ships, Marines, Bows  | great river with chained warships and cliffs
84  | 30 | Han Xuan            | Changsha, Guiyang, Lingling, Wuling       | Old Guards, Long Bows, Hill Men, Riders   | orange groves, green hills, four walled towns in rain
93  | 30 | Western Riders      | Tong Pass, Weinan, Anding, Wuwei          | Qiang Lancers, Wolf Riders, Bows, Guards  | yellow river bend, sand walls frozen with ice, horse herds
102 | 30 | Zhang Lu            | Yangping, Nanzheng, Bazhong, Micang       | Rice Monks, Spirit Guards, Spears, Slings | misty peaks, plank roads on cliffs, small temples
112 | 40 | Meng Huo            | Lu River, Red Peak, Sanjiang, Silver Pit  | Poison Darts, Rattan Shields, Beasts, Axes| jungle, waterfalls, bamboo forts, elephants
120 | 30 | Vision of Changban  | Dangyang, Changban, Han Ford              | Ghost Spears, Mist Riders, Echoes, Shades | stone bridge in blue mist, dust clouds, floating lanterns
128 | 30 | Vision of Red Cliffs| Wulin, Red Cliffs, Huarong                | Fire Ships, Ember Bows, Marines, Shades   | night river aflame, red rocks, paper lanterns in the sky
135 | 30 | Vision of Hefei     | Xiaoyao Ford, Hefei, Ruxu                 | Ghost Lancers, Iron Echoes, Bows, Shades  | broken bridge, moonlit walls, blue banners without bearers
143 | 30 | Vision of Wuzhang   | Qishan, Jieting, Wuzhang                  | Wooden Oxen, Star Bows, Mirrors, Shades   | autumn plain under a falling star, seven lamps, two huge camps
150 | 30 | The Wizard's Peak   | Cloud Stairs, Crane Gate, Mirror Lake     | Paper Soldiers, Stone Tigers, Cranes, Foxes | floating rocks, cranes, peach trees in the clouds, a golden gate
"""

# What armies are called says who fights in them: most captains lead such soldiers, a few stand beside them.
TROOPS = """
# soldiers                       | beside them                | names
Swordsmen                        | Spearmen, Physicians       | Boatmen, Looters, Marines, Paper Soldiers
Spearmen                         | Swordsmen, Archers         | Spears, Ghost Spears
Lancers                          | Horse Archers, Swordsmen   | Lancers, Riders, Qiang Lancers, Ghost Lancers
Archers                          | Shield Guards, Physicians  | Marsh Bows, Archers, Crossbows, Bows, Long Bows, Poison Darts, Ember Bows, Star Bows
Shield Guards                    | Archers, Physicians        | Guards, Shields, Shield Walls, Rear Guards, Old Guards, Rattan Shields, Iron Echoes, Stone Tigers
Horse Archers                    | Lancers, Drummers          | Horse Archers, Iron Wolves, Wolf Riders, Mist Riders, Cranes
Axemen                           | Swordsmen, Drummers        | Halberds, Miners, Bell Pirates, Hill Men, Axes
War Elephants                    | Axemen, Archers            | Beasts
Catapults                        | Shield Guards, Swordsmen   | Camp Crew, Ram Crews, Slings, Wooden Oxen
Storm Callers, Thunder Masters   | Shield Guards, Spearmen    | Spirit Guards, Mirrors
Fire Setters, Fire Masters       | Swordsmen, Shield Guards   | Fire Ships
River Wardens, Flood Masters     | Shield Guards, Swordsmen   | Chain Ships
Physicians, Great Physicians     | Spearmen, Swordsmen        | Rice Monks, Echoes
Mystics                          | Archers, Swordsmen         | Shades, Foxes
"""

# Which building of a lord they fear, by its number in make_castle.py. Commanders fear the Academy, whomever they lead, and
# riddles nothing: there his line-up decides.
BARRACKS, ARMOURY, ACADEMY = 2, 6, 8
FEARS = {BARRACKS: ("Archers", "Horse Archers", "Catapults", "Storm Callers", "Fire Setters", "River Wardens"),
         ARMOURY: ("Shield Guards", "Lancers", "War Elephants", "Physicians", "Mystics"),
         ACADEMY: ("Swordsmen", "Spearmen", "Axemen")}
FIRST_WITH_FEARS = 2  # the map before which the world opens

# Who can bear blows stands in front.
FRONT = ("Shield Guards", "War Elephants", "Spearmen", "Swordsmen", "Axemen", "Lancers", "Horse Archers")

# Commanders with a flag of their own. The last one of a map is its master.
COMMANDERS = """
# map | place | leader | words
0  | 12 | Zhang Jiao     | The prophet himself calls lightning in the middle. A lady on the upper wing heals them all.
1  | 10 | Hua Xiong      | Somebody has poured you a cup of hot wine, my lord. His men are few, and each strikes like two.
1  | 20 | Gao Shun       | The black camp has never been broken. A lance and a bow above, a sword below, and Gao Shun behind a river.
1  | 29 | Lu Bu          | Two plumes, a red horse, and men who strike like two. Whoever of us stands close to a friend shares his fate.
2  | 10 | Xu Huang       | This axe captain serves the wrong lord and knows it. His axe takes a whole line of ours.
2  | 19 | Jia Xu         | It is quiet, and Jia Xu is smiling. His mist costs us turns, and his four captains strike like eight.
3  | 10 | Zhou Tai       | He has more scars than we have arrows. Tire him out before you come close.
3  | 19 | Taishi Ci      | Taishi Ci waits alone on the temple hill and asks for a duel. He will not miss twice.
4  | 10 | Chen Gong      | The adviser has set engines on the wall, and he can aim.
4  | 15 | Gao Shun       | He drinks nothing, fears nothing and holds the bridge.
4  | 19 | Lu Bu          | The river stands in the town, and the wolf has nowhere to ride.
5  | 10 | Yan Liang      | A golden canopy on the hill. Under it sits a man who never looks behind him.
5  | 19 | Wen Chou       | He is angry, my lord. Please do not calm him down.
6  | 19 | Zhang He       | Zhang He reads the ground like a book. Let us tear out a page.
7  | 10 | Huang Gai      | The old man complains of his lord, very loudly, and he smells of oil. I do not trust a word.
7  | 20 | Ling Tong      | Their captain is twenty years old. Do not smile at him.
7  | 29 | Gan Ning       | Pirates, my lord. Count your purses first and your men afterwards.
8  | 10 | Wei Yan        | He offers us the city gate. First he wants to see whether we deserve it.
8  | 29 | Huang Zhong    | Sixty winters, and none of our young men can bend his bow. Keep your head down.
9  | 10 | Ma Dai         | The quiet cousin guards the ford. Look twice at every shadow.
9  | 20 | Pang De        | He has brought his own coffin. Let us not keep him waiting.
9  | 29 | Ma Chao        | White fur, a lion helmet, and the whole west behind him.
10 | 15 | Cheng Yu       | Stones from above, water from below. The stones are worse.
10 | 29 | Pang De        | Another lord, the same coffin. This time the mountain is on his side.
11 | 10 | Zhurong        | She throws five knives at once, my lord. Please duck.
11 | 20 | Meng Huo       | We have caught him once. He says that he slipped.
11 | 30 | Meng Huo       | We have caught him four times. He blames the weather.
11 | 39 | Meng Huo       | The seventh time, my lord. He has brought the elephants, and he is smiling already.
12 | 15 | Zhang Fei      | A vision, they say. But his voice shakes the real stones.
12 | 29 | Zhao Yun       | A rider in silver, a child at his breast. Half of our captains want leave.
13 | 15 | Huang Gai      | Boats full of oil under white sails. The wind is turning.
13 | 29 | Zhou Yu        | He plays the zither while the river burns. When he stops, we must be ashore.
14 | 15 | Dian Wei       | One man in a gate, and no way round him. The dead lean on his halberds.
14 | 29 | Zhang Liao     | They say he won with eight hundred. I am worried.
15 | 15 | Zhuge Liang    | The gate is open, he sits above it and plays. I would rather see an army.
15 | 29 | Sima Yi        | He has waited a lifetime and will wait another day. We cannot.
16 | 10 | Diaochan       | Nobody has ever struck her, my lord. Everybody stopped to look.
16 | 20 | Lu Bu          | A shadow of the wolf, and the shadow is as strong as he was.
16 | 29 | Zuo Ci         | It was all a tale told over wine. Now the wizard wants to know how it ends.
"""

# What the scout says: how many there are, what they do, and who fares best against them.
COUNTS = """
I counted {men} men.
{men} men, by their boots.
{men} men, and one goat.
Our spy sold them {men} bowls of soup.
I lay in a ditch and counted {men} men.
{men} men, my lord. Few of them smile.
The farmers feed {men} men there, and not gladly.
{men} men. I counted twice, since they waved.
{men} men. Their captain says it is more.
{men} men, if nobody sat behind a tree.
{men} men, and their cook has a cold.
I counted {men} men and divided by nothing.
{men} men sleep there. I counted the snores.
{men} men. The flags would do for more.
{men} men queued for rice. I was next in the queue.
{men} men, and one of them owes me money.
{men} men. I counted the legs and halved them.
They have dug latrines for {men} men.
{men} men, and every third one is singing.
{men} men, says their cook. He'd know.
{men} men, my lord, not counting the two who saw me.
{men} men by daylight. By night they sound like more.
{men} men. Their washing line is longer than ours.
{men} men, and their dog did not like me.
I sold them straw sandals: {men} pairs.
{men} men. One waved, so it may be a friendly army.
{men} men, and nobody guards the chickens.
{men} men, and all of them awake. A pity.
From a tree I saw {men} men. From the next one, too.
{men} men. They have painted a few more on a wall.
{men} men, and their tents stand in a straight line.
{men} men. Half of them are tired of the other half.
{men} men stood there for the roll call. I answered twice.
{men} men, and the smoke of too few kitchens.
"""

# By the soldiers who are in most of an army's troops.
HABITS = """
Swordsmen      | Plain swords: one foe at a time, and thoroughly.
Swordsmen      | Swordsmen. They know one trick, and it works.
Swordsmen      | Their swords are at their best against men on foot.
Swordsmen      | Honest swords, and each picks the nearest of us.
Swordsmen      | Swords for whoever stands first, and then for the next.
Swordsmen      | Each of them wants one of ours, the first he meets.
Spearmen       | Their spears run through a whole row, front to back.
Spearmen       | Spears. Whoever hides behind a friend is hit with him.
Spearmen       | Long spears, and a row of us is never too long for them.
Spearmen       | Spearmen. They stop horses and pierce all who queue up.
Spearmen       | Spears again. They like us best when we stand one behind the other.
Spearmen       | One thrust, three of ours: their spears are as long as our rows.
Spearmen       | A forest of spears. Horses think twice, and rows get shorter.
Spearmen       | Their spears ask who else is in the queue.
Lancers        | Horsemen. One of us takes the full charge.
Lancers        | Lancers. They begin far away and end in our midst.
Lancers        | Heavy horse: each charge has one victim.
Lancers        | They ride well, and they ride straight at the nearest.
Lancers        | Lances. Whoever meets them first needs broad shoulders.
Lancers        | The ground shakes, and then one of us is not there any more.
Lancers        | Black horses, black armour, one target at a time.
Lancers        | They charge whom they see first. Choose who that is.
Archers        | Bowmen: they shoot at the last man of each row.
Archers        | Their arrows fly over the front and find who hides.
Archers        | Archers. Whoever stands last in a row is their first.
Archers        | Bows. The rear is no safe place today.
Archers        | Arrows, and all of them for those who feel safe.
Archers        | They aim over our shields. The last in a row pays for the first.
Archers        | Long bows. I would not send a friend to the rear.
Archers        | It will rain, my lord, and only at the back.
Shield Guards  | Shields: slow to fall and quick to strike back.
Shield Guards  | A wall of shields. It answers when it is knocked at.
Shield Guards  | Shield guards. They are in no hurry to fall.
Shield Guards  | They stand behind big shields and hit back.
Shield Guards  | Each blow on those shields comes back with interest.
Shield Guards  | Shields, man beside man. Stratagems do not knock, they enter.
Shield Guards  | They have brought their own wall. It bites.
Shield Guards  | Guards with doors in their hands. Bring patience.
Horse Archers  | Mounted bows: hard to hit, and they hit the last of a row.
Horse Archers  | They ride and shoot, over our front at whoever is last.
Horse Archers  | Riders with bows. Nobody behind our front is safe.
Horse Archers  | Fast bows. They dodge, and they look for our rear.
Horse Archers  | They shoot over our heroes and at our cooks. Who stands last?
Horse Archers  | Small horses, long bows, and our last men in mind.
Axemen         | Axes: one swing for all of us who stand one above the other.
Axemen         | Axemen, who mow down a whole line at once.
Axemen         | Their axes are wide, and so is the damage.
Axemen         | Whoever stands beside a friend shares his axe.
Axemen         | One swing clears a line from top to bottom. Stand in depth.
Axemen         | They were woodcutters, and to them a line of ours is a fence.
Axemen         | Their axes reach left and right. Whoever stands apart keeps his head.
Axemen         | Wide swings, my lord. Elbow room costs lives today.
War Elephants  | Elephants. They trample all who stand one above the other.
War Elephants  | Grey, slow and wide: a whole line goes under at once.
War Elephants  | Beasts with towers. They do not look where they step.
War Elephants  | They walk along our line as if it were a road.
War Elephants  | Elephants, afraid of mice and of nothing else. A whole line is one step.
War Elephants  | Those who stand one above the other will share one footprint.
War Elephants  | They cannot turn, but they are broad, and so is the damage.
Catapults      | Stones fall on one of us, and on whoever is beside or behind him.
Catapults      | Catapults. A friend right beside or behind us shares each stone.
Catapults      | Their stones are badly aimed, and hit the men beside and behind, too.
Catapults      | Engines. One stone, several widows.
Catapults      | They throw rocks, and a rock does not ask who stands next to whom.
Catapults      | Rocks roll, my lord: to the man beside us, and to the one behind.
Storm Callers  | They call lightning. Whoever is hit loses his turn.
Storm Callers  | Thunder out of nowhere, and our men stand confused.
Storm Callers  | Lightning, my lord. It hurts, and then it puzzles.
Storm Callers  | Their lightning picks one man, and he forgets his turn.
Storm Callers  | Clouds, drums and a flash: one of us will miss his blow.
Storm Callers  | They point at one of us, and he stands there smoking and thinking.
Fire Setters   | Fire runs along a whole line of ours.
Fire Setters   | They smell of oil. All who stand one above the other will burn.
Fire Setters   | Torches, oil, and the wind is theirs.
Fire Setters   | They throw torches, and the fire walks from shield to shield.
Fire Setters   | Oil jars, my lord. Whoever stands beside a friend burns with him.
River Wardens  | Water sweeps through a whole row, front to back.
River Wardens  | They open the dams, and a row of ours goes swimming.
River Wardens  | Floods, my lord. A long row drowns together.
River Wardens  | They have moved a river, and now it wants to run along our rows.
River Wardens  | Whoever stands behind a friend will get his wet boots, too.
River Wardens  | They let the water do it. It takes a row from front to back.
Physicians     | They heal all of their own. Hit hard and soon.
Physicians     | Healers. A wounded man is back before the tea is cold.
Physicians     | Whoever falls there gets up again. Do not take long.
Physicians     | Needles and herbs keep them standing. Haste helps.
Physicians     | They bandage faster than we strike. Strike harder.
Physicians     | Nobody there stays wounded for long. Let us not take all day.
Mystics        | Mist and mirrors: our men may lose their way and a turn.
Mystics        | They hardly strike. They confuse, and others strike.
Mystics        | Half of what I saw was not there. The rest was armed.
Mystics        | Illusions. Some of us will stand and wonder.
Mystics        | Fog in a bottle, my lord. Whoever breathes it misses his turn.
Mystics        | They wave their sleeves, and we forget what we came for.
"""

# Picked men have somebody else with them. What each of the two does:
PICKED = """
{men} picked men. They drill before sunrise.
{men} veterans. They will not run.
{men} picked men. Nobody talks there.
{men} veterans. They let me count them.
{men} picked men. They even polish their soles.
{men} picked men, and not a patch on their banners.
{men} veterans, unbeaten and proud of it.
{men} picked men. Even their goat stands straight.
"""
TRICKS = """
Swordsmen     | swords for whoever stands first
Spearmen      | spears that go through a row
Lancers       | a charge of heavy horse
Archers       | arrows for the last man of a row
Shield Guards | a wall of shields that strikes back
Horse Archers | riders who shoot at our last men
Axemen        | axes that mow down a line
Drummers      | a drum that calls their skills
Physicians    | a physician for the fallen
War Elephants | elephants that trample a line
Catapults     | stones for neighbours beside and behind
Storm Callers | lightning that costs a turn
Fire Setters  | fire along a whole line
River Wardens | water through a whole row
Mystics       | mist in which our men get lost
"""

# On the first two maps each army has a company of its own, unlike the one before. Its words are facts about it, true for
# whoever comes: what to do depends on his own heroes, and the scout tries it with them. There the order of one's heroes decides
# more than their strength, and most strike softly: with few hard blows luck would decide. But what a lord buys against blows
# takes off as much of soft ones. So whoever shall be a peak for him, too, has lightning, which passes all that by, or healers,
# or strikes with 55 or more. How they are for two beginners tells bench/beginner_road. These roads skip numbers: lords have
# beaten others there, in longer days.
#
# A newcomer has one hero for one battle. Then Zhou Cang comes over to him, and Gongsun Zan behind the Raiders. The Choir is his
# first riddle: as the two stand by themselves it beats them, and once they have changed places hardly anybody falls. To the
# Preachers it matters besides that the sword stands behind the shield. From there on each army asks for another order than the
# one before, and its words tell what it does to whom. The Hunters only take more men for the wrong one; the Stones punish it:
# whoever stands there as he stood before loses, however careful he was, and with the same heroes in other places wins. So do
# the Raiders and Zhang Jiao. The Woodcutters ask for another formation: their spear takes a row of ours and their fire a line, and
# in the Goose Line everybody stands alone. The Zealots beat whoever stays in it, since a third of it strikes at their drum.
# Between such two one army is easy: whoever plays fast would have no soldiers left for Zhang Jiao.
# What makes them so is that few of their captains do harm, and that healers and drums keep these going.
#
# On the second map every second army is a riddle, and the answer changes: whoever has found it mostly loses against the next one
# as he stands then, and with the same heroes in other places he wins. So it is with Dam, Washermen, Night Riders, Elephants, Kite
# Flyers and Household, and with the commanders, who cost more. Who has only four heroes for Hermits or Gatekeepers does better in
# another formation. Those between them are beaten by everybody, however he stands.
#
# With few captains who strike hard luck decides more. bench/battle_luck tells how far it does.
def companies(text):
    return {int(army): {"men": int(men), "strike": int(strike), "captains": [int(captain) for captain in names(captains)],
                        "name": name, "words": words}
            for army, men, strike, captains, name, words in lines(text)}


COMPANIES = companies("""
# army | men | strike, percent | captains, those in front first | name | what the scout says; {men} for their number
1001 | 210  | 0   | 211, 201, 248, 203           | Rabble       | {men} farmers with yellow scarves. One good hero is enough, my lord.
1002 | 430  | 260 | 248, 240, 204                | Choir        | {men} men, and they sing. One strikes hard, at whoever stands first. The others keep him going.
1003 | 170  | 25  | 213, 250, 203                | Hen Thieves  | {men} men who came for the hens. One of them has a horse, and it is ours.
1004 | 460  | 260 | 208, 240, 205, 210           | Preachers    | {men} men with torches and axes. One blow hits all of us who stand one above the other.
1007 | 310  | 260 | 240, 221, 251                | Hunters      | {men} men. A bow above and a long spear below, both for people who hide behind a friend.
1008 | 930  | 260 | 207, 240, 204, 202           | Stones       | {men} men, and a catapult that used to be a barn. Break through the middle: on the wings they drum and bandage.
1009 | 410  | 320 | 204, 221, 251, 240, 205      | Raiders      | {men} robbers. A bow above for the last man of a row, a long spear below for all of it.
1014 | 790  | 260 | 251, 240, 208                | Woodcutters  | {men} men. The long spear in the middle takes a whole row, the torch below it all who stand one above the other.
1015 | 390  | 300 | 240, 205, 208, 250           | Horse Thieves| {men} men. A lancer behind the drum, fire below. Above nobody but an old healer.
1016 | 886  | 340 | 208, 249, 240, 205           | Zealots      | {men} picked men. Lightning above, a torch in the middle. Below there is nothing but a drum.
1019 | 230  | 220 | 207, 205, 221, 251           | Leftovers    | {men} men are left: a catapult before a long spear, a bow below, a healer above.
1020 | 450  | 220 | 49, 206, 240, 221, 212       | |
1021 | 0    | 0   | 49                           | |
2001 | 400  | 50  | 161, 162, 163, 131           | Spears       | {men} men with spears, and they stand like a wedge. Somebody over there has read a book.
2002 | 2200 | 120 | 119, 109, 104, 126           | Dam          | {men} men at a dam. From above they flood a whole row of ours. Whoever is tough against stratagems stands it best.
2004 | 480  | 100 | 174, 180, 189, 161, 153      | Hermits      | {men} hermits, who cannot bear neighbours. Their engines hit whoever has one beside or behind him.
2005 | 330  | 70  | 130, 104, 191, 188           | Healers      | {men} picked men. A lady on the upper wing mends whatever we break.
2007 | 600  | 140 | 188, 174, 106, 126, 107      | Washermen    | {men} men at their washing. They pour the river over a whole row of ours. The rider above shoots at our last man.
2008 | 830  | 32  | 136, 127, 186                | Giant        | {men} men and one giant. The physician beside him carries a very large needle.
2010 | 410  | 240 | 48, 114, 108                 | |
2012 | 520  | 100 | 188, 148, 109, 180, 169, 189 | Gatekeepers  | {men} men at three gates. The river behind them takes a whole row, an engine hits neighbours.
2014 | 1600 | 60  | 173, 150, 104                | Night Riders | {men} men and one lantern. By its light a rider shoots at whoever stands last. Below somebody heals.
2015 | 500  | 40  | 106, 168, 105, 173           | Black Tents  | {men} picked men. Two healers in front. The rider behind them does the harm.
2016 | 560  | 140 | 104, 155, 153                | Elephants    | {men} men and an elephant. It tramples all who stand one above the other.
2018 | 640  | 100 | 107, 191, 162                | Quarrymen    | {men} men. Their engine aims at crowds. I found it in the mist, with my forehead.
2020 | 460  | 120 | 189, 111, 102, 52, 170       | |
2022 | 1020 | 47  | 174, 170, 139, 171, 114      | Horse Bows   | {men} men, and only the drummer is on foot. They shoot over our front.
2023 | 520  | 140 | 149, 150, 180, 104           | Kite Flyers  | {men} men with kites, by which they fetch lightning. A lance above, an engine below, and somebody heals.
2025 | 850  | 60  | 189, 108, 111, 109, 175      | Guards       | {men} picked men. From the middle the river takes a row, from above fire and an axe a line.
2026 | 640  | 39  | 129, 171, 139, 157, 161, 148 | Mirrors      | {men} men. Two swords, a spear, a bow and a drum are real. The rest is done with mirrors.
2028 | 323  | 120 | 115, 172, 106, 151, 186, 153 | Household    | {men} men. A long spear in the middle takes a whole row. The rider above shoots at our last man.
2029 | 300  | 220 | 151, 60, 181, 103            | |
2030 | 0    | 0   | 60                           | |
""")

# Later on the castle, sciences and gear decide, and most armies fall to whoever has spent enough on them. So that a lord goes on
# thinking, three or four on each map are riddles, and on the third one more: as he stood before he loses. Against some of them the
# same heroes win in better places, against others only in another formation, or with somebody else among them. bench/riddles has
# found them, against lords who had come so far.
RIDDLES = companies("""
# army | men | strike, percent | captains, those in front first | name | what the scout says; {men} for their number
3003 | 2450  | 60  | 107, 114, 189, 169, 163      | Ice Cutters   | {men} men who cut ice. The river below takes a row of ours, the rider above shoots at our last man.
3004 | 300   | 220 | 161, 181, 101, 150, 110, 186 | Brick Makers  | {men} men who make bricks, each as strong as two of ours. Their engine throws them at neighbours.
3006 | 560   | 200 | 101, 106, 115, 150           | Butchers      | {men} butchers, each as strong as two of ours. A sword and a lance wait for whoever stands first.
3008 | 450  | 200 | 113, 106, 114, 187           | Well Diggers  | {men} men who dig wells, each as strong as two. Their water takes a whole row, a rider shoots at our last man.
3013 | 2900  | 60  | 104, 182, 173                | Innkeepers    | {men} men who keep an inn, and a lady who mends the guests. An engine above hits neighbours.
3016 | 430   | 200 | 186, 110, 169, 112, 104      | Winter Guests | {men} men who came for the winter, each as strong as two. Their axes take a whole line of ours.
4003 | 1450  | 140 | 181, 184, 172, 187           | Raftsmen      | {men} men with an engine on a raft. Fire takes a line of ours, the flood a row.
4008 | 5200  | 100 | 153, 169, 151, 174           | Wedding       | {men} men on their way to a wedding. An engine goes first, and a rider aims at our last man.
4013 | 4100  | 220 | 118, 112, 107, 187           | Fair          | {men} men at a fair. Behind the dancer the river waits for a row of ours. The axe above takes a line.
4017 | 3299  | 220 | 182, 183, 104, 181, 111      | Engineers     | {men} men only, but each blow is a hard one. Who falls first decides this.
5003 | 5700  | 140 | 109, 150, 102, 188, 106, 113 | Ford Keepers  | {men} men who keep a ford, and open it twice: the flood takes a whole row of ours. A lance and a sword stand on the wings, and a lady behind them heals.
5007 | 5600  | 220 | 172, 184, 186, 101, 151      | Ferrymen      | {men} men, and each blow of theirs is a hard one. The torch on the upper wing burns a line of ours and their spear goes through a row, while a rider shoots at whoever stands last.
5012 | 11400 | 140 | 187, 184, 101, 172           | Market Guards | {men} men who guard a market. The flood comes along a row of ours and the fire along a line. A rider shoots at the last of us, and the sword is for the first.
5017 | 13000 | 140 | 113, 117, 151, 187, 163      | Rainmakers    | {men} men who make rain. It comes down behind a big shield and takes a whole row of ours, and so do their two spears. One dances for more.
6004 | 19900 | 100 | 132, 110, 105, 184           | Night Watch   | {men} men, and all of them awake. A sword waits in front, an axe and a torch are for a whole line of ours, and a healer keeps them from falling asleep.
6008 | 17500 | 100 | 162, 188, 167, 109, 110      | Guest House   | {men} guests who do not like queues. Two floods and a spear go through a row of ours, and a bow shoots at its last man. Only their axe goes across.
6013 | 36600 | 100 | 134, 114, 130, 153           | Millers       | {men} millers. The engine grinds neighbours beside and behind, and the torch a whole line. A rider shoots at whoever stands last, and a lance is for the first.
6017 | 28402 | 140 | 101, 185, 189, 186           | Rice Guards   | {men} men round the last rice. Fire takes a line of ours, the flood a row, and a sword whoever comes first. One heals, so that they last as long as the rice.
7003 | 29250 | 100 | 170, 119, 134, 103, 149, 113 | Lantern Feast | {men} men at a feast of lanterns. One dances on the upper wing, and the lanterns on the lower one burn a whole line. Lightning costs a turn, and a rider shoots at whoever hides.
7011 | 17400 | 220 | 114, 184, 163, 131           | Wolf Hunters  | {men} men with two long spears, which go through a whole row of ours. Fire runs along a line, and a rider shoots at whoever hides.
7017 | 48000 | 100 | 179, 172, 175, 125           | Menagerie     | {men} men and an elephant. It walks along our line with an axe beside it, and two bows look past it for whoever stands last.
8003 | 42000 | 60  | 168, 103, 130, 151           | Lamp Boats    | {men} men in boats full of lamps, so I saw them well: a big shield in front, a sword and a lance on the wings, and behind them a spear that goes through a whole row.
8008 | 22100 | 180 | 172, 101, 153, 121, 108      | Shipwrights   | {men} men who build ships. Two bows look for whoever stands last, an engine for neighbours beside and behind, and a torch for a whole line. What is left over meets a sword.
8018 | 58500 | 180 | 134, 189, 174, 191           | Pilots        | {men} men who know where the river runs: through a whole row of ours. The torch in front takes a line, a rider shoots at the last of us, and the fog is theirs, too.
8024 | 43400 | 140 | 111, 192, 155, 189, 171      | Toll Men      | {men} men who take a toll: the elephant on the lower wing from a line of us, the flood from a row. The receipt is lost in the fog.
9003 | 39200 | 140 | 188, 184, 120, 193           | Omen Readers  | {men} men who read omens, and help them come true. The river takes a row of ours, fire a line, and a bow the last man. The fourth one makes fog, so that nobody sees it coming.
9008 | 43073 | 180 | 131, 193, 136, 177           | Stone Cutters | {men} men who cut stones with an axe and move them with an elephant. Both go for a whole line of ours, the spear in front for a row, and somebody raises dust.
9013 | 36032 | 220 | 161, 191, 156, 106           | Bridge Crew   | {men} men and half a bridge. On it stand an elephant, which tramples a line of us, and a spear that goes through a row. One makes fog, and one heals.
9018 | 45150 | 180 | 114, 181, 110, 169, 141      | Fireworks     | {men} men, a drum, and a noise for everybody: stones for neighbours beside and behind, an axe for a line, arrows for whoever stands last.
9024 | 47300 | 140 | 185, 147, 161, 131, 103, 141 | Players       | {men} players. One drums, two play with fire, and two long spears go through a whole row of ours. They call it the third act.
10003| 103600 | 60  | 184, 144, 152, 136, 162, 156 | Caravan Guards | {men} men round a caravan. They strike softly and stay long, and they have packed everything: torch, lance, shield, axe, spear and elephant.
10013| 47000 | 140 | 161, 139, 155, 189, 144      | Salt Carriers | {men} men who carry salt and grudges. The elephant on the lower wing tramples a line of us, a spear and a flood take a row, and a drum tells them when.
10018| 53000 | 140 | 183, 154, 111, 142           | Charcoal Men  | {men} men who burn charcoal, and today there is a storm in it. Whoever is hit by it loses his turn, and then three lancers know whom to charge.
11003| 32500 | 220 | 113, 135, 185, 119           | Torch Dancers | {men} men with two fires: one burns a line of ours, and the other one all of us. A big shield stands before them, and somebody dances behind it.
11009| 71000 | 180 | 180, 114, 101, 168           | Slingers      | {men} men behind an engine, whose stones hit neighbours beside and behind. A rider shoots at whoever stands last, and a sword and a big shield wait for the others.
11018| 62000 | 220 | 125, 115, 164, 106, 171, 131 | Bell Monks    | {men} monks round a bell. Three bows shoot at whoever stands last in his row, a spear goes through all of it, and a lady heals whoever misses the bell.
12007| 67700 | 140 | 143, 167, 187, 126           | River Spirits | {men} men who let the river out of its bed, and it takes a whole row. A lance stands in front, a bow on the upper wing, and a great physician behind them.
12017| 57000 | 180 | 180, 166, 121, 143, 160      | Poisoners     | {men} men with poison on everything: on the stones for neighbours beside and behind, on two bows for the last of a row, and on two lances for the first.
12024| 57400 | 140 | 174, 178, 142, 190           | Drivers       | {men} men and an elephant. It comes down the upper wing and tramples a whole line, with two riders beside it. Somebody behind them makes fog.
13008| 184000 | 180 | 133, 163, 188, 149           | Bridge Storm  | {men} men in a storm that never ends. Two of them call lightning, which costs a turn. A spear and a flood go through a whole row of ours.
14019| 118000 | 60  | 122, 185, 118, 141, 111      | Moon Boats    | {men} men in boats, under a moon that is not ours. Fire takes a line of us, a bow the last man of a row, and a lance whom it meets first. One drums, and one dances.
15008| 77989 | 220 | 151, 185, 165, 154           | Bridge Guards | {men} men on a bridge that is not there. A spear goes through a row of ours and fire along a line. A bow finds the last of us, and a lance the first.
15022| 217164 | 100 | 167, 180, 159, 172           | Night Sentries | {men} sentries. Two bows are for whoever stands last, stones for neighbours beside and behind, and thunder leaps from one of us to the next.
16008| 215650 | 220 | 174, 184, 119, 186           | Lamp Keepers  | {men} men who keep seven lamps burning, and now and then a line of ours. A rider shoots at our last man. One dances, and one heals.
16018| 460000 | 140 | 115, 153, 128, 186           | Straw Oxen    | {men} men and an ox of straw that throws stones at neighbours beside and behind. A shield stands in front, a sword on the lower wing, a healer behind them.
17007| 367000 | 220 | 131, 104, 115, 122, 145, 180 | Paper Theatre | {men} men of paper, and one heals them with glue. Their spear goes through a row of ours, the stones are for neighbours beside and behind, and thunder leaps from one of us to the next.
17017| 283000 | 140 | 147, 188, 162, 115, 153      | Lake Monks    | {men} monks. The lake rises against a row of ours when they ask, and their first one sets fire to us all. The young ones throw stones at neighbours beside and behind.
""")

# Commanders: each of their captains strikes, and they themselves so hard, and with so many men around them, that their own skill
# is felt (Jia Xu only makes mist, and Diaochan dances). Whoever stands as always loses. What helps differs here, too.
BOSSES = """
# army | men | strike, percent | times a captain's men guard him | captains, those in front first
3010  | 700    | 140 | 4 | 153, 161, 183, 101, 172, 10
3019  | 560    | 220 | 1 | 184, 112, 109, 111, 57
4010  | 2200   | 180 | 3 | 108, 172, 102, 151, 38, 184
4019  | 6600   | 100 | 3 | 115, 25, 108, 111
5010  | 8597   | 140 | 2 | 174, 112, 168, 153, 53, 110
5015  | 13600  | 140 | 2 | 107, 101, 52, 184, 115
5019  | 15900  | 100 | 1 | 148, 174, 182, 60
6010  | 12442  | 140 | 3 | 162, 50, 128, 153, 134
6019  | 32270  | 100 | 1 | 51, 188, 153, 165, 152
7019  | 19700  | 220 | 1 | 178, 129, 180, 184, 23
8010  | 34960  | 140 | 1 | 16, 109, 163, 180, 182
8020  | 48320  | 180 | 3 | 107, 163, 189, 29, 165
8029  | 35020  | 180 | 3 | 188, 185, 124, 165, 181, 12
9010  | 60970  | 100 | 2 | 136, 164, 135, 168, 28
9029  | 90270  | 140 | 2 | 170, 163, 120, 176, 21
10010 | 60930  | 140 | 2 | 188, 148, 179, 11, 182, 121
10020 | 56870  | 180 | 3 | 162, 166, 116, 181, 54, 184
10029 | 66800  | 140 | 3 | 171, 153, 174, 24
11015 | 87624  | 180 | 3 | 153, 187, 7, 184, 174, 113
11029 | 74680  | 140 | 2 | 169, 166, 108, 54, 173
12010 | 112000 | 100 | 1 | 179, 154, 56, 101, 182
12020 | 119500 | 60  | 3 | 109, 155, 115, 180, 55, 169
12030 | 40500  | 140 | 1 | 159, 55, 149, 142
12039 | 59090  | 140 | 3 | 145, 181, 55, 111, 153
13015 | 80100  | 140 | 1 | 179, 170, 31, 176
13029 | 46450  | 180 | 3 | 107, 43, 153, 180, 136
14015 | 157700 | 60  | 1 | 180, 165, 16, 107
14029 | 74100  | 180 | 2 | 178, 156, 47, 115, 144
15015 | 53700  | 220 | 3 | 120, 160, 127, 36, 133
15029 | 103800 | 140 | 2 | 166, 145, 42, 162, 122
16015 | 225000 | 140 | 1 | 180, 46, 113, 182, 156
16029 | 300000 | 220 | 1 | 110, 45, 134, 156
17010 | 520000 | 180 | 2 | 178, 128, 58, 113, 176
17020 | 297300 | 300 | 1 | 178, 60, 153, 113, 183
17029 | 220000 | 600 | 1 | 168, 59, 164, 136, 107, 173
"""
BOSSES = {int(army): {"men": int(men), "strike": int(strike), "guard": int(guard), "captains": [int(captain) for captain in names(captains)]}
          for army, men, strike, guard, captains in lines(BOSSES)}
# Where picked men stand on the first map, and the slot of what they leave behind: a horse, a coat, a cloak. None of the heroes
# whom a lord has there reads books.
FIRST_MAP_ELITES = {4: 2, 7: 1, 10: 3}
GUARDS = {1020: 4, 2010: 3, 2020: 3} | {army: boss["guard"] for army, boss in BOSSES.items()}  # so that a commander outlasts his captains

# How many men all others on the road have. bench/road_men proposes such numbers; what players have met on the whole road weighs more.
MEN = ({int(army): int(men) for army, men in lines(pathlib.Path(__file__).with_name("campaign_men.txt").read_text())}
       | {army: company["men"] for army, company in (COMPANIES | RIDDLES | BOSSES).items()})

# Who leads some of the first armies behind Lu Bu, those in front first. With healers among them they are a task for a lord who
# has done all that pays, and no wall for one who has done half of it.
ESCORTS = {3001: [101, 148, 128, 102], 3002: [174, 154, 186, 114, 172],
           3009: [162, 128, 101, 186, 102]}
