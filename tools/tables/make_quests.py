"""Main targets, main quests and the daily activeness.

What a target or quest asks for is a word or two that the server tests:

    level 5          the castle has level 5             building 2 10    building 2 has level 10
    army 1009        this campaign army is beaten       heroes 3         so many heroes are in service
    hero 30          a hero has reached this level      strengthen 10    a piece of equipment has this level
    science 5        a science has this level           office 3         the player holds this office
    capital          he lives in his kingdom's capital  legion           he belongs to a legion
    arena 100        he stood at this rank or better    invest 1         he invested so often in a city
"""
from growth import silver
from make_campaign import maps
from tables import lines, table

# Where the "go" button of a row leads: kind and argument.
GO = {
    "hall": (0, 0), "barracks": (0, 2), "armoury": (0, 6), "academy": (0, 8), "granary": (0, 10), "workshop": (0, 19),
    "campaign": (1, 0), "tavern": (2, 0), "science": (3, 0), "world": (4, 0), "offices": (7, 0), "legion": (8, 0),
    "castle": (9, 0),  # only closes the window: the arena's button stands in the castle's bar
}

# The chain of main targets. The reward is told in levies of the castle level that the player has by then.
TARGETS = """
# id | on the icon | title | condition | at level | levies | go | what to do
101 | First blood     | First Blood            | army 1001      | 1   | 3  | campaign | Yellow Turbans camp before the gate. Beat their first band on the campaign map.
102 | Main hall Lv.3  | A Roof over Your Head  | level 3        | 2   | 3  | hall     | Raise the main hall to level 3. Every other building follows it.
103 | Win 3 battles   | The Road to Julu       | army 1003      | 3   | 3  | campaign | Follow the rebels along the road and beat three of their bands.
104 | Barracks Lv.3   | Men at Arms            | building 2 3   | 3   | 3  | barracks | Raise the barracks to level 3, so that more men answer the call.
105 | Equipment Lv.3  | A Sharper Edge         | strengthen 3   | 4   | 3  | armoury  | Let the smiths strengthen a piece of equipment to level 3.
106 | Free Julu       | The Siege of Julu      | army 1009      | 5   | 4  | campaign | A rider on a white horse fights alone at Julu. Break through to him.
107 | Two heroes      | The White Rider        | heroes 2       | 5   | 4  | tavern   | Take Gongsun Zan into your service. The tavern keeps a table for him.
108 | Main hall Lv.6  | Stone instead of Clay  | level 6        | 6   | 4  | hall     | Raise the main hall to level 6.
109 | Science Lv.2    | Study War              | science 2      | 6   | 4  | science  | Have your scholars raise any science to level 2.
110 | Hero Lv.8       | Sweat Saves Blood      | hero 8         | 7   | 4  | academy  | Train a hero until he reaches level 8.
111 | Zhang Jiao      | The End of the Prophet | army 1020      | 8   | 6  | campaign | Beat Zhang Jiao at Guangzong and end the rebellion.
112 | Three heroes    | The Old Physician      | heroes 3       | 9   | 4  | tavern   | Hua Tuo wants to follow the army. Take him into your service.
113 | Main hall Lv.10 | A City with a Name     | level 10       | 10  | 5  | hall     | Raise the main hall to level 10.
114 | Hua Xiong       | The Wine Is Still Warm | army 2010      | 13  | 5  | campaign | Dong Zhuo's captain Hua Xiong holds the first pass. Beat him.
115 | Granary Lv.5    | Bread before Steel     | building 10 5  | 14  | 5  | granary  | Raise the granary to level 5. Armies march on their stomachs.
116 | Barracks Lv.15  | Ten Thousand Spears    | building 2 15  | 15  | 5  | barracks | Raise the barracks to level 15.
117 | Arena rank 500  | Among Heroes           | arena 500      | 16  | 5  | castle   | Heroes measure their strength in the arena. Reach rank 500 there.
118 | Main hall Lv.20 | Lord of the Valley     | level 20       | 20  | 6  | hall     | Raise the main hall to level 20.
119 | Lu Bu at Hulao  | Three against One      | army 2029      | 21  | 8  | campaign | Break the gate of Hulao. Before it waits Lu Bu.
120 | The capital     | A Seat at Court        | capital        | 21  | 6  | world    | The kingdoms open their gates. Move your city to your kingdom's capital.
121 | Invest once     | Friend of the City     | invest 1       | 21  | 5  | world    | Invest silver in the capital and earn your first prestige.
122 | First office    | A Hat of Office        | office 1       | 21  | 5  | offices  | Rise to your first office. It pays a salary every day.
123 | Join a legion   | Under One Banner       | legion         | 22  | 6  | legion   | Alone you are a lord, together you are a power. Join a legion or found one.
124 | Jia Xu          | A Quiet Smile          | army 3019      | 30  | 8  | campaign | Beat Li Jue's army at Chang'an and the man who thinks for it.
125 | Main hall Lv.34 | Smoke over the Roofs   | level 34       | 33  | 7  | hall     | Raise the main hall to level 34. Then the workshop opens.
126 | Taishi Ci       | The Duel at Shenting   | army 4019      | 39  | 8  | campaign | Cross the river and beat Taishi Ci on the temple hill.
127 | Office Lv.8     | County Clerk           | office 8       | 40  | 7  | offices  | Rise to the eighth office.
128 | Lu Bu at Xiapi  | The Wolf in the Water  | army 5019      | 48  | 9  | campaign | Take Xiapi from Lu Bu, once and for all.
129 | Main hall Lv.50 | Halfway to Heaven      | level 50       | 50  | 8  | hall     | Raise the main hall to level 50.
130 | Guandu          | The Burning Granaries  | army 6019      | 57  | 9  | campaign | Beat Yuan Shao's army at Guandu.
131 | Equipment Lv.50 | Master of Steel        | strengthen 50  | 60  | 8  | armoury  | Strengthen a piece of equipment to level 50.
132 | Zhang He        | The North Is Yours     | army 7019      | 66  | 9  | campaign | Beat the last army of the house of Yuan.
133 | Gan Ning        | Bells in the Night     | army 8029      | 75  | 10 | campaign | Sink the pirate fleet of Gan Ning at Jiangling.
134 | Huang Zhong     | The Third Arrow        | army 9029      | 84  | 10 | campaign | Four towns south of the river wait behind one old archer.
135 | Ma Chao         | Horses from the West   | army 10029     | 93  | 10 | campaign | Hold your line against Ma Chao and throw him back over the pass.
136 | Main hall Lv.100| A Hundred Roofs        | level 100      | 100 | 10 | hall     | Raise the main hall to level 100.
137 | Hanzhong        | Five Pecks of Rice     | army 11029     | 102 | 10 | campaign | Climb to Hanzhong and beat the monks' last general.
138 | Meng Huo        | Seven Times Caught     | army 12039     | 112 | 12 | campaign | Catch Meng Huo for the seventh time and let him go.
139 | Zuo Ci          | The Wizard's Last Cup  | army 17029     | 150 | 20 | campaign | Follow the visions to the peak and finish the wizard's tale.
"""

# Quests of their own. 5 keeps its number: before the world is open its button leads to the campaign.
QUESTS = """
# id | title | condition | at level | levies | gold | go | what to do
1 | Four Walls and a Gate  | level 5         | 5  | 2 | 5  | hall     | Raise the main hall to level 5.
2 | A Call to Arms         | building 2 5    | 5  | 2 | 5  | barracks | Raise the barracks to level 5.
3 | The Smith's Apprentice | strengthen 5    | 6  | 2 | 5  | armoury  | Strengthen a piece of equipment to level 5.
4 | Ink before Iron        | science 3       | 8  | 2 | 5  | science  | Raise a science to level 3.
5 | The Road to Court      | capital         | 21 | 4 | 10 | world    | Win your way through Hulao Pass and move to the capital of your kingdom.
6 | Patron of the City     | invest 10       | 23 | 3 | 10 | world    | Invest ten times in a city.
7 | One Banner             | legion          | 22 | 3 | 10 | legion   | Belong to a legion.
8 | Among the Best         | arena 100       | 30 | 4 | 15 | castle   | Reach rank 100 in the arena.
"""

# Quests that come again with a greater number: the first quest's id, its condition and the steps as
# "number@castle level". A "*" stands for the number.
LADDERS = """
# id | title | condition | gold | go | what to do | steps
21  | A City of * Roofs       | level *         | 10 | hall     | Raise the main hall to level *.                   | 10@10 20@20 30@30 40@40 50@50 60@60 70@70 80@80 90@90 100@100 110@110 120@120 130@130 140@140 150@150
41  | * Drums in the Yard     | building 2 *    | 5  | barracks | Raise the barracks to level *.                    | 10@10 20@20 30@30 45@45 60@60 80@80 100@100 120@120 150@150
61  | * Hammers               | building 6 *    | 5  | armoury  | Raise the armoury to level *.                     | 10@10 20@20 30@30 45@45 60@60 80@80 100@100 120@120 150@150
81  | * Lamps in the Academy  | building 8 *    | 5  | academy  | Raise the academy to level *.                     | 10@10 20@20 30@30 45@45 60@60 80@80 100@100 120@120 150@150
101 | Grain for * Winters     | building 10 *   | 5  | granary  | Raise the granary to level *.                     | 15@15 30@30 50@50 75@75 100@100 150@150
121 | * Looms                 | building 19 *   | 5  | workshop | Raise the workshop to level *.                    | 35@35 50@50 75@75 100@100 150@150
141 | A Table for *           | heroes *        | 15 | tavern   | Have * heroes in your service.                    | 4@12 5@20 6@24 8@35 10@50 12@75 14@100 16@130
161 | Master of Level *       | hero *          | 10 | academy  | Train a hero to level *.                          | 15@12 30@25 50@45 70@65 90@85 110@105 130@125 150@150
181 | Steel of * Folds        | strengthen *    | 10 | armoury  | Strengthen a piece of equipment to level *.       | 10@10 20@20 40@40 60@60 80@80 100@100 120@120 150@150
201 | A Library of * Scrolls  | science *       | 10 | science  | Raise a science to level *.                       | 5@12 10@22 20@40 30@60 40@80 50@100 75@150
221 | The Seal of Rank *      | office *        | 20 | offices  | Rise to the office of rank *.                     | 3@22 5@25 10@35 15@45 20@55 25@70 30@85 35@100 40@115 45@130 50@150
"""
CAMPAIGN_QUESTS = 241  # and up: one quest a map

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
5  | 2  | 3  | Science   | Raise a science
"""

# The six chests: points, kind of gift and its base. Merit and prestige are taken once a castle level; the fourth
# gives silver: level x level / the first x the second + the third, some three levies at any level.
CHESTS = [(20, "jg", 10), (40, "jl", 5), (60, "ww", 4), (80, "sl", [1, 18, 1500]), (100, "jg", 30), (120, "gl", 20)]


def go(word):
    kind, argument = GO[word]
    return {"openType": kind, "openId": argument}


def targets():
    for id_, short, title, condition, level, levies, where, text in lines(TARGETS):
        reward = silver(int(level), int(levies))
        yield {
            "id": int(id_), "name": f"{short}  {reward} silver", "title": title, "description": text,
            "condition": condition, "rewardSilver": reward, **go(where),
        }


def quest(id_, title, condition, level, levies, gold, where, text, after=0):
    return {
        "id": id_, "name": title, "explain": text, "type": 0, "precondition": after, "description": text,
        "condition1": condition, "condition2": "", "rewardSilver": silver(level, levies), "rewardGlod": gold, **go(where),
    }


def quests():
    for id_, title, condition, level, levies, gold, where, text in lines(QUESTS):
        yield quest(int(id_), title, condition, int(level), int(levies), int(gold), where, text)
    for first, title, condition, gold, where, text, steps in lines(LADDERS):
        for place, step in enumerate(steps.split()):
            number, level = step.split("@")
            id_ = int(first) + place
            yield quest(id_, *(part.replace("*", number) for part in (title, condition)), int(level), 3,
                        int(gold), where, text.replace("*", number), after=id_ - 1 if place else 0)
    for map_, design in enumerate(maps()):
        final = 1020 if map_ == 0 else (map_ + 1) * 1000 + design["armies"] - 1
        yield quest(CAMPAIGN_QUESTS + map_, f"Campaign: {design['name']}", f"army {final}", design["levels"][1], 6, 20,
                    "campaign", f"Beat every army of the map \"{design['name']}\" up to its master.",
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
