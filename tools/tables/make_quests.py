"""Main targets, main quests and the daily activeness.

What a target or quest asks for is a word or two that the server tests (practice/messages/quests.cpp):

    level 5          the castle has level 5             building 2 10    building 2 has level 10
    army 1009        this campaign army is beaten       heroes 3         so many heroes are in service
    hero 30          a hero has reached this level      strengthen 10    a piece of equipment has this level
    science 5        a science has this level           office 3         the player holds this office
    capital          he lives in a city of his kingdom  legion           he belongs to a legion
    arena 100        he stood at this rank or better    step 2000        the campaign has come so far
    invest 10        he invested so often in a city: any deed counts like that, by the words there

Who does what at which level, the sensible beginner tells: bench/beginner_days lists for each target and quest when he
had it and what it was worth to him then.
"""
from growth import silver
from make_campaign import maps
from tables import lines, table

# Where the "go" button of a row leads: kind and argument.
GO = {
    "hall": (0, 0), "barracks": (0, 2), "armoury": (0, 6), "academy": (0, 8), "granary": (0, 10), "workshop": (0, 19),
    "campaign": (1, 0), "tavern": (2, 0), "science": (3, 0), "world": (4, 0), "invest": (5, 0), "capital": (6, 0),
    "offices": (7, 0), "legion": (8, 0), "arena": (9, 0),
}

# The chain of main targets. The reward is told in levies at the castle level that the player has by then.
TARGETS = """
# id | on the icon | title | condition | at level | levies | go | what to do
101 | First blood      | First Blood              | army 1001     | 2   | 3   | campaign | Yellow Turbans camp before the gate. Beat their first band on the campaign map.
102 | Main hall Lv.3   | A Roof over Your Head    | level 3       | 3   | 1.5 | hall     | Raise the main hall to level 3. Every other building follows it.
103 | Win 3 battles    | The Road to Julu         | army 1003     | 5   | 1.5 | campaign | Follow the rebels along the road and beat three of their bands.
104 | Barracks Lv.3    | Men at Arms              | building 2 3  | 6   | 1.5 | barracks | Raise the barracks to level 3, so that more men answer the call.
105 | Equipment Lv.2   | A Sharper Edge           | strengthen 2  | 6   | 1.5 | armoury  | Let the smiths strengthen a piece of equipment. They have been idle since the fire.
106 | Free Julu        | The Siege of Julu        | army 1009     | 9   | 3   | campaign | A rider on a white horse fights alone at Julu. Break through to him.
107 | Two heroes       | The White Rider          | heroes 2      | 9   | 1.5 | tavern   | Take Gongsun Zan into your service. The tavern keeps a table for him.
108 | Science Lv.2     | Study War                | science 2     | 9   | 1.5 | science  | Have your scholars raise any science to level 2.
109 | Main hall Lv.9   | Stone instead of Clay    | level 9       | 9   | 1.5 | hall     | Raise the main hall to level 9.
110 | Zhang Jiao       | The End of the Prophet   | army 1020     | 9   | 4   | campaign | Beat Zhang Jiao at Guangzong and end the rebellion.
111 | Three heroes     | The Old Physician        | heroes 3      | 10  | 1.5 | tavern   | Hua Tuo wants to follow the army. Take him into your service.
112 | Main hall Lv.12  | A City with a Name       | level 12      | 12  | 1.5 | hall     | Raise the main hall to level 12. Then the granary opens its gates.
113 | Hero Lv.5        | Sweat Saves Blood        | hero 5        | 13  | 1.5 | academy  | Train a hero until he reaches level 5. He may complain, he may not stop.
114 | Trade food       | Bread before Steel       | trade 1       | 13  | 1.5 | granary  | Buy or sell food in the granary. The arrow knows which of the two is wise today.
115 | Hua Xiong        | The Wine Is Still Warm   | army 2010     | 13  | 3   | campaign | Dong Zhuo's captain Hua Xiong bars the pass of Hulao. Beat him before the cup is cold.
116 | Arena rank 450   | Among Heroes             | arena 450     | 14  | 1.5 | arena    | Heroes measure their strength in the arena. Reach rank 450 there.
117 | Gao Shun         | The Camp That Never Fell | army 2020     | 15  | 3   | campaign | Gao Shun has never lost a camp. Take his at Mengjin.
118 | Main hall Lv.18  | Lord of the Valley       | level 18      | 18  | 1.5 | hall     | Raise the main hall to level 18.
119 | Lu Bu at Luoyang | Three against One        | army 2029     | 19  | 5   | campaign | Lu Bu waits before Luoyang, alone against everybody. Prove that it isn't enough.
120 | The capital      | A Seat at Court          | capital       | 20  | 2   | capital  | The kingdoms open their gates. Move your castle to your kingdom's capital.
121 | Invest once      | Friend of the City       | invest 1      | 21  | 2   | invest   | Invest silver in your city and earn your first prestige.
122 | First office     | A Hat of Office          | office 1      | 22  | 2   | offices  | Rise to your first office. It pays a salary every day.
123 | A merchant       | The Best Horses          | employ 1      | 22  | 2   | armoury  | Employ a merchant at the armoury. He knows who sells, and why so cheaply.
124 | Attack a lord    | A Visit Next Door        | attack 1      | 23  | 2   | world    | Attack the castle of a lord from another kingdom. Bring sacks for his silver.
125 | Join a legion    | Under One Banner         | legion        | 24  | 3   | legion   | Alone you are a lord, together you are a power. Join a legion or found one.
126 | Xu Huang         | An Axe at the Gate       | army 3010     | 25  | 4   | campaign | Xu Huang guards Xinfeng with an axe as tall as he is. Beat him.
127 | Office Lv.5      | District Constable       | office 5      | 27  | 2   | offices  | Rise to the fifth office. From then on a silver mine may be yours.
128 | Hero Lv.20       | A Captain of His Own     | hero 20       | 28  | 2   | academy  | Train a hero to level 20. Then give him somebody to shout at.
129 | Jia Xu           | A Quiet Smile            | army 3019     | 30  | 6   | campaign | Beat Li Jue's army at Chang'an and the man who thinks for it.
130 | Main hall Lv.34  | Smoke over the Roofs     | level 34      | 34  | 3   | hall     | Raise the main hall to level 34. Then the workshop opens.
131 | Sell wares       | Silk, Tea and Rouge      | wares 1       | 34  | 3   | workshop | Produce something in the workshop and sell it. The capital buys what is in fashion.
132 | Office Lv.10     | County Assistant         | office 10     | 38  | 3   | offices  | Rise to the tenth office.
133 | Zhou Tai         | Twelve Scars             | army 4010     | 37  | 4   | campaign | Zhou Tai shows every guest his scars. Beat him at Moling and spare him the thirteenth.
134 | Taishi Ci        | The Duel at Shenting     | army 4019     | 41  | 6   | campaign | Cross the river and beat Taishi Ci on the temple hill.
135 | Arena rank 200   | The Upper Benches        | arena 200     | 42  | 3   | arena    | Reach rank 200 in the arena. From there one can see who fights.
136 | Science Lv.40    | A Hundred Small Things   | science 40    | 44  | 3   | science  | Raise a science to level 40. Wars are won by whoever has thought of the bandages.
137 | Main hall Lv.50  | Halfway to Heaven        | level 50      | 50  | 4   | hall     | Raise the main hall to level 50.
138 | Chen Gong        | The Man Who Left         | army 5010     | 46  | 5   | campaign | Chen Gong has left one lord already. Beat the army of his second.
139 | Office Lv.15     | Commandery Scribe        | office 15     | 52  | 4   | offices  | Rise to the fifteenth office.
140 | Hero Lv.40       | A Camp of Veterans       | hero 40       | 54  | 4   | academy  | Train a hero to level 40.
141 | Lu Bu at Xiapi   | The Wolf in the Water    | army 5019     | 51  | 8   | campaign | Take Xiapi from Lu Bu, once and for all.
142 | Main hall Lv.60  | A View of the River      | level 60      | 60  | 4   | hall     | Raise the main hall to level 60.
143 | Ten heroes       | Ten at the Table         | heroes 10     | 58  | 4   | tavern   | Have ten heroes in your service. Seat them well apart.
144 | Yan Liang        | First at Yanjin          | army 6010     | 55  | 6   | campaign | Yan Liang asks who dares. Answer him at Yanjin.
145 | Equipment Lv.50  | Master of Steel          | strengthen 50 | 57  | 5   | armoury  | Strengthen a piece of equipment to level 50.
146 | Guandu           | The Burning Granaries    | army 6019     | 59  | 9   | campaign | Beat Yuan Shao's army at Guandu.
147 | The Ram Crews    | A Knock at the Door      | army 7010     | 63  | 8   | campaign | The ram crews of Wu'an knock only once. Be there first.
148 | Zhang He         | The North Is Yours       | army 7019     | 67  | 9   | campaign | Beat the last army of the house of Yuan.
149 | Huang Gai        | The Old Admiral          | army 8010     | 71  | 9   | campaign | Huang Gai is older than his ships and harder to sink. Beat him at Fankou.
150 | Gan Ning         | Bells in the Night       | army 8029     | 76  | 10  | campaign | Sink the pirate fleet of Gan Ning at Mianyang.
151 | Wei Yan          | A Gate from Within       | army 9010     | 80  | 9   | campaign | Wei Yan would open the gate of Guiyang for a better lord. Show him one.
152 | Huang Zhong      | The Third Arrow          | army 9029     | 85  | 10  | campaign | Four towns south of the river wait behind one old archer.
153 | Pang De          | A Coffin on the Road     | army 10020    | 91  | 9   | campaign | Pang De brings his own coffin to battle. Send him home with it, empty.
154 | Ma Chao          | Horses from the West     | army 10029    | 94  | 10  | campaign | Hold your line against Ma Chao and throw him back over the pass.
155 | Main hall Lv.100 | A Hundred Roofs          | level 100     | 100 | 10  | hall     | Raise the main hall to level 100.
156 | Hanzhong         | Five Pecks of Rice       | army 11029    | 103 | 10  | campaign | Climb to Hanzhong and beat the monks' last general.
157 | Zhurong          | Flying Knives            | army 12010    | 106 | 9   | campaign | Lady Zhurong throws knives and seldom asks first. Beat her in the southern jungle.
158 | Meng Huo         | Seven Times Caught       | army 12039    | 113 | 12  | campaign | Catch Meng Huo for the seventh time and let him go.
159 | Zhao Yun         | One Rider, One Child     | army 13029    | 121 | 12  | campaign | The first vision shows Changban. Stop the rider whom nobody has stopped.
160 | Zhou Yu          | An East Wind             | army 14029    | 129 | 12  | campaign | At the Red Cliffs all wait for the wind. Don't.
161 | Zhang Liao       | Eight Hundred Men        | army 15029    | 136 | 12  | campaign | Zhang Liao needs eight hundred men against an army. Bring more than an army.
162 | Sima Yi          | The Empty Chair          | army 16029    | 144 | 14  | campaign | Sima Yi can wait longer than you. Give him a reason to hurry.
163 | Zuo Ci           | The Wizard's Last Cup    | army 17029    | 150 | 20  | campaign | Follow the visions to the peak and finish the wizard's tale.
"""

# Quests of their own. Each appears when its first condition is fulfilled.
QUESTS = """
# id | title | appears | condition | at level | levies | gold | go | what to do
1  | Four Walls and a Gate  | level 1   | level 5      | 5  | 1.3 | 5 | hall     | Raise the main hall to level 5.
2  | A Call to Arms         | level 2   | building 2 5 | 7  | 1.3 | 3 | barracks | Raise the barracks to level 5.
3  | The Smith's Apprentice | step 250  | strengthen 5 | 12 | 1.3 | 3 | armoury  | Strengthen a piece of equipment to level 5.
4  | Ink before Iron        | step 400  | science 3    | 10 | 1.3 | 3 | science  | Raise a science to level 3.
5  | The Road to Court      | step 1000 | capital      | 20 | 1.8 | 5 | world    | Win your way to Luoyang and move to the capital of your kingdom.
6  | Patron of the City     | capital   | invest 10    | 26 | 1.3 | 3 | invest   | Invest ten times in your city.
7  | Stone by Stone         | legion    | donate 3     | 30 | 1.5 | 5 | legion   | Donate to your legion three times. A wall forgets nobody who paid for it.
8  | Among the Best         | level 50  | arena 100    | 60 | 2   | 8 | arena    | Reach rank 100 in the arena.
9  | Manners for Heroes     | level 15  | educate 5    | 26 | 1.2 | 3 | academy  | Educate your heroes five times. Keep what suits them, forget the rest.
10 | Many Hands             | step 1000 | army 1021    | 10 | 1.5 | 3 | campaign | The host of Guangzong is too large for one lord. Gather a team and beat it.
11 | Unwelcome Guest        | capital   | attack 20    | 26 | 1.3 | 3 | world    | Attack twenty lords of the other kingdoms.
"""

# Quests that come again with a greater number: the first quest's id, its condition and the steps as
# "number@castle level". A "*" stands for the number. Each appears when its time comes near.
LADDERS = """
# id | title | condition | gold | go | what to do | steps
21  | A City of * Roofs      | level *       | 3 | hall     | Raise the main hall to level *.             | 10@10 20@20 30@30 40@40 50@50 60@60 70@70 80@80 90@90 100@100 110@110 120@120 130@130 140@140 150@150
41  | * Drums in the Yard    | building 2 *  | 2 | barracks | Raise the barracks to level *.              | 10@13 20@23 30@36 45@53 60@66 80@85 100@104 120@123 150@150
61  | * Hammers              | building 6 *  | 2 | armoury  | Raise the armoury to level *.               | 10@14 20@26 30@37 45@55 60@68 80@87 100@106 120@124 150@150
81  | * Lamps in the Academy | building 8 *  | 2 | academy  | Raise the academy to level *.               | 10@13 20@22 30@32 45@51 60@65 80@84 100@103 120@122 150@150
101 | Grain for * Winters    | building 10 * | 2 | granary  | Raise the granary to level *.               | 15@30 30@52 50@70 75@90 100@110 150@150
121 | * Looms                | building 19 * | 2 | workshop | Raise the workshop to level *.              | 35@40 50@60 75@84 100@108 150@150
141 | A Table for *          | heroes *      | 3 | tavern   | Have * heroes in your service.              | 4@9 5@18 6@22 8@56 10@60 12@75 14@100 16@130
161 | Master of Level *      | hero *        | 3 | academy  | Train a hero to level *.                    | 15@19 30@40 50@65 70@80 90@94 110@114 130@134 150@150
181 | Steel of * Folds       | strengthen *  | 3 | armoury  | Strengthen a piece of equipment to level *. | 10@18 20@30 40@55 60@62 80@86 100@105 120@124 150@150
201 | A Library of * Scrolls | science *     | 3 | science  | Raise a science to level *.                 | 5@14 10@17 20@25 30@40 40@45 50@60 75@90
221 | The Seal of Rank *     | office *      | 4 | offices  | Rise to the office of rank *.               | 3@24 5@27 10@37 15@52 20@60 25@70 30@88 35@102 40@117 45@132 50@150
"""
CAMPAIGN_QUESTS = 241  # and up: one quest a map
GATES = 9, 20, 30, 40, 60, 80, 100  # levels at which the main hall waits for the campaign

# The daily activeness. A row's number is also the page that its link opens: keep the order. Whoever sees the chests can
# open all six: what a castle of level 1 can do brings enough, and nobody needs a legion for it.
ACTIVENESS = """
# from level | times | points | link | task
1  | 5  | 4  | Levy      | Levy silver from your city
5  | 1  | 5  | Levy      | Levy by force
1  | 10 | 3  | Campaign  | Win a campaign battle
1  | 5  | 4  | Strengthen| Strengthen equipment
15 | 3  | 3  | Educate   | Educate a hero
11 | 2  | 4  | Farms     | Occupy a farm
12 | 2  | 3  | Market    | Trade food
1  | 3  | 6  | Barracks  | Conscript soldiers
20 | 2  | 4  | Merchants | Employ a merchant
13 | 5  | 2  | Arena     | Fight in the arena
21 | 3  | 3  | World map | Invest in a city
21 | 2  | 4  | Mine      | Occupy a silver mine
21 | 1  | 5  | Offices   | Draw your salary
21 | 2  | 5  | World map | Attack a rival lord
34 | 5  | 1  | Workshop  | Produce a ware
34 | 1  | 4  | Workshop  | Sell your wares
40 | 3  | 5  | Quests    | Finish a daily quest
1  | 3  | 12 | Gifts     | Open an online gift
21 | 1  | 5  | Legion    | Donate to your legion
21 | 1  | 5  | Legion    | Fight beside your legion
10 | 2  | 3  | Science   | Raise a science
"""

# The six chests: points, kind of gift and its base. Merit and prestige are taken once a castle level; the fourth
# gives silver: level x level / the first x the second + the third, some three levies at any level.
CHESTS = [(20, "jg", 10), (40, "jl", 5), (60, "ww", 4), (80, "sl", [1, 18, 1500]), (100, "jg", 30), (120, "gl", 20)]


def go(word):
    kind, argument = GO[word]
    return {"openType": kind, "openId": argument}


def pay(level, levies):
    """Silver. Folk houses, clerks and the legion's art make a player's levies richer than the yardstick's."""
    return silver(level, levies * (1 + level / 40))


def targets():
    for id_, short, title, condition, level, levies, where, text in lines(TARGETS):
        reward = pay(int(level), float(levies))
        yield {
            "id": int(id_), "name": f"{short}  {reward} silver", "title": title, "description": text,
            "condition": condition, "rewardSilver": reward, **go(where),
        }


def quest(id_, title, appears, condition, level, levies, gold, where, text, after=0):
    return {
        "id": id_, "name": title, "explain": text, "type": 0, "precondition": after, "description": text,
        "condition1": condition, "condition2": appears, "rewardSilver": pay(level, levies), "rewardGlod": gold,
        **go(where),
    }


def quests():
    for id_, title, appears, condition, level, levies, gold, where, text in lines(QUESTS):
        yield quest(int(id_), title, appears, condition, int(level), float(levies), int(gold), where, text)
    for first, title, condition, gold, where, text, steps in lines(LADDERS):
        for place, step in enumerate(steps.split()):
            number, level = step.split("@")
            id_, level = int(first) + place, int(level)
            appears = max([level * 5 // 6] + [gate + 1 for gate in GATES if gate < int(number)])
            yield quest(id_, title.replace("*", number), f"level {appears}", condition.replace("*", number), level,
                        1.2, int(gold), where, text.replace("*", number), after=id_ - 1 if place else 0)
    for map_, design in enumerate(maps()):
        final = 1020 if map_ == 0 else (map_ + 1) * 1000 + design["armies"] - 1
        yield quest(CAMPAIGN_QUESTS + map_, f"Campaign: {design['name']}", f"step {1000 * map_}", f"army {final}",
                    design["levels"][1], 2 if map_ < 2 else 3, 10, "campaign",
                    f"Beat every army of the map \"{design['name']}\" up to its master.",
                    after=CAMPAIGN_QUESTS + map_ - 1 if map_ else 0)


def activeness():
    for level, times, points, link, task in lines(ACTIVENESS):
        yield {
            "condition": task, "requireLevel": int(level), "maxComplete": int(times), "perActive": int(points),
            "totalActive": int(times) * int(points), "description": task, "linkName": link,
        }


def main():
    chain = list(targets())
    table("quests", "main_target.json", chain)
    table("quests", "main_target_index.json", [target["id"] for target in chain])
    table("quests", "mainQuest.json", list(quests()))
    table("quests", "active.json", list(activeness()))
    table("quests", "activeReward.json", [
        {"requireActive": points, "rewardType": kind, "rewardValue": base} for points, kind, base in CHESTS])


if __name__ == "__main__":
    main()
