"""The castle: its buildings and what they cost, offices, cooldowns, the workshop and the levy's incidents."""
from growth import MAX_LEVEL, hall_levies, levy, neat, silver
from make_heroes import HEROES
from tables import lines, rows, table

# Where a building stands in the towns of Wei, Shu and Wu: pixels of the town's picture (1280 x 800), counted from
# its bottom left corner. The walking figures of the town know these places: keep the plots where they are.
# price and time are parts of what the main hall pays.
BUILDINGS = """
# id | name | picture | price | time | first level | Wei | Shu | Wu | description
0  | Main Hall      | 27 | 100 | 60 | 1 | 690 500  | 720 470  | 650 400  | The heart of your city. Its level is your own, and no other building can rise above it.
2  | Barracks       | 1  | 70  | 40 | 1 | 300 420  | 280 305  | 170 410  | Here farmers become soldiers. Each level makes all your troops fight better, and more men follow a free call to arms.
6  | Armoury        | 3  | 60  | 40 | 1 | 480 380  | 500 370  | 450 290  | Keeps your equipment. The smiths strengthen it, and merchants look for more.
7  | Folk Houses    | 4  | 50  | 30 | 1 | 948 300  | 860 560  | 880 300  | Where your people live. More houses make every levy richer.
8  | Academy        | 7  | 80  | 50 | 1 | 1000 490 | 1005 430 | 435 475  | Heroes train here, and scholars study the art of war and new formations.
10 | Granary        | 5  | 60  | 40 | 1 | 780 250  | 650 250  | 700 190  | Stores your food. Traders wait at its gate to buy and sell.
11 | Counting House | 6  | 60  | 40 | 1 | 560 580  | 560 600  | 800 480  | Clerks who lose no coin. They raise the silver of every levy.
15 | Treasury       | 2  | 50  | 30 | 1 | 830 560  | 880 330  | 560 560  | Thick walls and a thicker door. It holds the silver that you save.
19 | Workshop       | 8  | 60  | 40 | 1 | 1130 300 | 480 510  | 290 210  | Makes silk, porcelain, tea and rouge, and sells them when the price is good.
20 | Farm           | 25 | 0   | 0  | 0 | 350 180  | 960 260  | 910 170  | Fields outside the walls. Whoever holds them brings in the harvest.
21 | Silver Mine    | 26 | 0   | 0  | 0 | 170 600  | 260 550  | 956 500  | A vein of silver in the hills that many lords want.
"""

# The offices from the commoner (0) up, and what each grants besides its hero: f one more farm, m one more
# silver mine, h one more hero in service. Which heroes serve the holder of an office stands with the heroes.
OFFICES = """
Commoner                |
Village Elder           | h
Post Warden             | f
Village Constable       | m
District Scribe         | h
District Constable      |
Granary Keeper          |
Gate Captain            |
County Clerk            | f
County Commandant       | h
County Assistant        |
County Magistrate       |
Market Inspector        | m
Master of Records       |
Retainer of the Prefect | h
Commandery Scribe       |
Commandery Captain      | f
Horse Captain           |
Commandery Assistant    | h
Commandery Prefect      |
Grand Prefect           | m
Camp Major              |
Standard Bearer Major   |
Army Supervisor         | h
Colonel of Footmen      |
Colonel of Archers      | f
Colonel of Horsemen     |
Colonel of the Guards   |
Lieutenant General      | m
General of the Left     | h
General of the Right    |
General of the Rear     |
General of the Van      | f
Tiger General           |
General of Swift Horse  | h
Inspector of a Province | m
Governor of a Province  |
Palace Gentleman        |
Palace Attendant        |
Minister of the Guards  | h
Minister of Coachmen    | f
Minister of Justice     |
Minister of Ceremonies  | m
Minister of Finance     |
Minister of the Masses  | h
Minister of Works       |
Grand Commandant        | f
Grand Tutor             | m
Great General           | h
Chancellor              | f
Regent of the Realm     | m
"""

# They join on the campaign long before a lord has their offices: nobody promises him whom he has.
JOIN_BEFORE = {"Zhou Cang", "Hua Xiong", "Zhang Jiao", "Gao Shun", "Jia Xu", "Lu Bu"}

GRANTS = {"f": "one more farm", "m": "one more silver mine", "h": "one more hero in service"}

# type: seconds a deed adds, seconds at which the queue locks, seconds that one gold clears. Short rests that come often
# leave something to do at any time; what an hour allows is the same.
COOLDOWNS = {
    0: (149, 600, 50),       # levy: five in a row, also within one second
    1: (145, 900, 120),      # hard training: seven
    2: (0, 7200, 120),       # building queue: the building's own time is added
    3: (50, 600, 50),        # strengthening
    4: (120, 900, 60),       # merchants
    5: (60, 1200, 30),       # campaign
    6: (1200, 1200, 600),    # free conscription
    7: (60, 600, 60),        # purchases
    8: (3600, 172800, 600),  # hero training
}

# What can happen during a levy. A choice is a text and its effects: p people's loyalty, s silver, w prestige,
# g gold, t levies left today, c minutes of the levy's cooldown. A "*" takes the amount once a castle level.
# Both answers are good for somebody: ten of loyalty, which the next levies feel, are worth about half a levy, and so is
# 50 silver a level. What has a price brings as much more.
INCIDENTS = """
1  | 1  | A Lost Purse         | A farmer brings a purse of silver that your clerk dropped on the road.                          | Let him keep it.             | p 10         | Take it back with thanks.    | s* 50
2  | 1  | The Broken Bridge    | The bridge to the eastern fields has fallen. The carts with the taxes must go round.            | Pay for a new bridge.        | s* -60, p 20 | Take a toll at the ford.     | s* 40
3  | 1  | A Travelling Singer  | A singer offers a song about your last victory for a warm meal.                                 | Feed her and listen.         | w 25         | Let her sing in the market.  | p 8
4  | 3  | Hungry Strangers     | Families from the war lands stand before the gate and ask for rice.                             | Buy rice for them.           | s* -50, p 18 | Let them rent your fields.   | s* 40
5  | 5  | The Clever Clerk     | A young clerk shows how much silver the old lists forgot.                                       | Promote him on the spot.     | w* 4         | Collect the silver at once.  | s* 60
6  | 5  | A Fox at the Altar   | A white fox sleeps on the altar of the ancestors. The priests call it a sign.                   | Hold a feast.                | s* -50, p 18 | Read the sign to the people. | w* 4
7  | 8  | Short Weights        | A merchant is caught with false weights.                                                        | Fine him.                    | s* 60        | Shame him in the market.     | p 12
8  | 10 | Horse Thieves        | Riders drove off the horses of a village by night.                                              | Chase them yourself.         | w* 5, c 5    | Pay for new horses.          | s* -50, p 20
9  | 12 | A Rich Harvest       | The barns are full, and the farmers are in a good mood.                                         | Levy a little more.          | s* 100, p -8 | Drink with them.             | p 12
10 | 12 | The Old Well         | Workers find a chest at the bottom of a dry well.                                               | Open it in the square.       | g 2          | Bring it to the treasury.    | s* 60
11 | 15 | A Quarrel of Villages | Two villages fight over a brook. Both send their elders to you.                                 | Share the water.             | p 12         | Sell the right to it.        | s* 100, p -8
12 | 18 | The Tax Collector    | Your collector has grown fat while the villages grew thin.                                      | Throw him out.               | p 12         | Take half of what he took.   | s* 100, p -8
13 | 20 | Envoys of the Court  | Envoys of the court pass through and expect a welcome.                                          | Give them a banquet.         | s* -50, w* 8 | Sell them fresh horses.      | s* 60
14 | 20 | The Flooded Road     | The river has taken the road. No cart will reach the city today.                                | Send men with boats.         | s* 80, c 5   | Pay for a new one.           | s* -50, p 20
15 | 25 | A Master Smith       | A smith of great name looks for a quiet town.                                                   | Build him a forge.           | s* -50, p 20 | Ask for a gift of steel.     | g 2
16 | 25 | Plague Rumours       | Word of a sickness empties the market.                                                          | Pay physicians.              | s* -60, p 22 | Sell herbs at the gate.      | s* 50
17 | 30 | The Gambler          | A stranger wagers three gold that he can drink your captain under the table.                    | Take the bet.                | g 3          | Forbid the game.             | w* 4
18 | 30 | Silk for the North   | A caravan asks for soldiers on the road to the north.                                           | Send a company.              | s* 90        | Send a letter of passage.    | w* 5
19 | 35 | The Widow's Field    | A captain has taken the field of a widow.                                                       | Give it back in public.      | p 12         | Let him pay rent for it.     | s* 70
20 | 40 | A Second Count       | The elders offer to count all households again, if you come in person.                          | Ride out.                    | s* 100, c 10 | Trust the old count.         | p 10
21 | 45 | Coins of Lead        | False coins run through the market.                                                             | Take them out of use.        | s* -60, p 22 | Hunt the forgers.            | w* 5
22 | 50 | The Astrologer       | An astrologer saw your star rise last night.                                                    | Tell everybody.              | w* 6         | Pay him to look again.       | g 3, s* -40
23 | 60 | The Great Canal      | Engineers want to join your city to the great canal.                                            | Dig.                         | s* -90, p 25 | Let the merchants pay.       | s* 60
24 | 80 | A Letter from a Rival | A rival lord offers silver for a quiet border.                                                  | Take the silver.             | s* 120, w* -2 | Read the letter to the army. | w* 6
"""
EFFECTS = {"p": 0, "s": 1, "w": 2, "g": 3, "t": 4, "c": 5}


def buildings():
    for id_, name, picture, price, time, first, wei, shu, wu, description in lines(BUILDINGS):
        row = {
            "id": int(id_), "name": name, "description": description,
            "levelMax": MAX_LEVEL if int(price) else 0, "visibleMax": MAX_LEVEL if int(price) else 0,
            "upgradeCostSilverBase": int(price), "upgradeCostTimeBase": int(time), "baseLevel": int(first),
        }
        for kingdom, place in enumerate((wei, shu, wu)):
            x, y = (int(part) for part in place.split())
            row[f"posX{kingdom}"], row[f"posY{kingdom}"] = x // 2, y // 2
        if row["id"] == 21:  # the mine alone also has a place that belongs to no kingdom
            row["posX"], row["posY"] = row["posX2"], row["posY2"]
        row["imgId"] = int(picture)
        yield row


def building_time(level):
    """The main hall takes from one minute at the start to an hour at the end. From level 20 on it hardly grows: silver
    decides how much a lord builds in an evening, and his builders find the time for it."""
    steep = min(level, 20) - 1
    return 1 + 0.032 * steep ** 2 + 0.35 * max(0, level - 20)


def upgrade_factors():
    levels = range(1, MAX_LEVEL + 1)
    return {
        "upgrade_silver_par": [max(1, neat(levy(level) * hall_levies(level) / 100)) for level in levels],
        "upgrade_time_par": [neat(building_time(level)) for level in levels],
    }


# What a building's level brings: up to each level, so much a level and so much besides.
LINES = {
    "free_soldiers": [[0, 0, 0], [15, 150, 600], [41, 160, 440], [61, 170, 60], [81, 180, -160],
                      [100, 210, -2000], [MAX_LEVEL, 240, -4000]],  # of a free call, by the barracks' level
    # By the academy's level; the merit is reckoned from the main hall's.
    "training_merit": [[15, 2.5, 0], [41, 5, -40], [61, 6.5, -100], [81, 8.5, -225], [MAX_LEVEL, 9.5, -310]],
    "training_experience": [[0, 0, 60], [15, 60, 0], [41, 100, -500], [61, 120, -1200], [81, 140, -2380], [MAX_LEVEL, 160, -4000]],
}


def salary(level):
    """Rising to one of the first ten offices brings three salaries, and clearly less than the prestige for it costs in
    gifts to a city: it pays from day to day. Later ones keep pace with a lord's levies."""
    return silver(20 + 2.6 * level, (2 + 0.08 * level + 0.012 * level ** 2) * min(1, 0.15 + 0.85 * (level / 20) ** 4))


def offices():
    serving = {}  # office: its hero for Wei, Shu and Wu; a free hero serves all three
    for row in lines(HEROES):
        id_, name, kingdom, office = int(row[0]), row[1], row[2], int(row[10])
        if name in JOIN_BEFORE:
            continue
        trio = serving.setdefault(office, [None] * 3)
        for side in range(3) if kingdom == "-" else [int(kingdom)]:
            trio[side] = (id_, name)

    farms, mines, heroes = 1, 0, 7
    for level, (name, grants) in enumerate(lines(OFFICES)):
        farms, mines, heroes = farms + ("f" in grants), mines + ("m" in grants), heroes + ("h" in grants)
        trio = serving.get(level, []) if level else []
        gifts = ["a new hero in the tavern: addCanRecruitGeneralName"] if trio else []
        gifts += [text for mark, text in GRANTS.items() if mark in grants]
        if mines == 1:
            gifts = ["your first silver mine" if gift == GRANTS["m"] else gift for gift in gifts]
        yield {
            "level": level, "name": name, "description": ", ".join(gifts),
            "requireWeiWang": neat(120 * level + 30 * level ** 2 + 3 * level ** 3
                                   + 3000 * max(0, level - 40) ** 2) if level else 0,  # the last ones take his third month
            "salary": salary(level) if level else 0,
            "canOccupyFarmlandNum": farms, "canOccupySilverMineNum": mines, "canRecruitGeneralNum": heroes,
            "addCanRecruitGeneralRawId": [id_ for id_, _ in trio],
            "addCanRecruitGeneralName": [name for _, name in trio],
        }


def incidents():
    def effects(text):
        pairs = [part.split() for part in text.split(",")]
        return ([EFFECTS[kind[0]] + (1000 if kind.endswith("*") else 0) for kind, _ in pairs],
                [int(amount) for _, amount in pairs])

    for id_, level, name, description, first, first_effects, second, second_effects in lines(INCIDENTS):
        types1, amounts1 = effects(first_effects)
        types2, amounts2 = effects(second_effects)
        yield {
            "id": int(id_), "comeoutLevel": int(level), "name": name, "description": description,
            "choiceDes1": first, "effectTyptList1": types1, "effectParameter1": amounts1,
            "choiceDes2": second, "effectTyptList2": types2, "effectParameter2": amounts2,
        }


def main():
    rows("castle", "build_%d.json", list(buildings()))
    table("castle", "buildPar.json",
          {"levy": [levy(level) for level in range(1, MAX_LEVEL + 1)], **upgrade_factors(), **LINES})
    # A new city; the academy opens during the campaign, the rest at its own castle level.
    table("castle", "initMainCastle.json", {"tn": 0, "bl": [{"rid": rid, "lv": 1} for rid in (0, 2, 6)]})
    table("castle", "cd.json", [
        {"type": type_, "baseCostTime": cost, "lockTime": lock, "clearCdTimePerGold": per_gold, "tirednessPar": 1.0}
        for type_, (cost, lock, per_gold) in COOLDOWNS.items()])
    table("castle", "office.json", list(offices()))
    rows("castle", "ti_%d.json", list(incidents()))
    # Each good sold teaches the workshop; a ware of level L needs this much before level L + 1.
    table("castle", "workshop_experience.json",
          [neat(10 + 4 * level + 0.3 * level * level) for level in range(MAX_LEVEL + 1)])
    table("castle", "baseValue.json", {
        # the bets on the throne and, while the server is young, their smaller purse
        "king_win_reward": 200000, "king_lose_reward": 50000,
        "newbie_king_win_reward": 80000, "newbie_king_lose_reward": 20000,
        # an hour's yield of the best field and the best mine near a great city
        "farmlandOutputBase": 600, "silverOutputBase": 4000,
        "choose_country_param": 0.05, "arena_reward_ww": 100,  # for each duel that one wins: as two gifts at level 25
    })


if __name__ == "__main__":
    main()
