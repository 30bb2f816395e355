"""The tutorial: how Lady Lin of the academy leads a newcomer from the burning town to his seat at court.

The overlay takes every tap, so a step says itself what the tapped button would have done ("does"). Windows that
announce themselves start the next step ("starts"); where no window does, "then" names it.
"""
import pathlib
import re

from tables import lines, table

RAISED, DONE = ({name: int(number) for name, number in re.findall(r"^ +(\w+) = (-?\d+),", part, re.M)} for part in
                (pathlib.Path(__file__).parents[2] / "Classes/runtime/Lessons.h").read_text().split("enum Action"))

# What starts a lesson, and where it may be said: on a screen, in the window where it happened, or anywhere.
# "chain": only the step before it.
EVENTS = {"chain": (99999, "")} | {name: (RAISED[event], screen) for name, event, screen in lines("""
# name           | raised as        | said on
castle           | CastleShown      | castleScene
campaign         | CampaignShown    | battleScene
first story      | FirstStoryTold   | battleScene
watched          | RiderWatched     | battleScene
white rider      | RiderMet         | battleScene
physician        | PhysicianMet     | battleScene
world            | WorldShown       | worldScene
moved            | Moved            | window
invested         | Invested         |
army             | ArmyOpened       | window
hall panel       | HallOpened       | window
academy panel    | AcademyOpened    | window
training         | TrainingOpened   | window
trained          | Trained          | window
hero's equipment | GearOpened       | window
formation        | FormationOpened  | window
mounted          | Mounted          | window
recruited        | Recruited        | window
placed           | Placed           | window
may move         | MayMove          | window
levy             | LevyOpened       | window
food market      | FoodMarketOpened | window
education        | EducationOpened  | window
workshop         | WorkshopOpened   | window
merchants        | MerchantsOpened  | window
arena            | ArenaOpened      | window
smiths           | SmithsOpened     | window
first mine       | MineGranted      | window
farms            | FarmsShown       | resView
gift 27          | Gift27           |
gift 64          | Gift64           |
gift 102         | Gift102          |
gift 104         | Gift104          |
gift 210         | Gift210          |
""")} | {f"level {level}": (event, "") for level, event in (
    (6, 31), (8, 7), (11, 8), (12, 13), (13, 21), (15, 9), (20, 25), (21, 10), (22, 27), (24, 32), (34, 11), (40, -2))}

# What a step does, and the name of that in the game.
ACTIONS = {words: DONE[action] for words, action in lines("""
stop alarm          | StopAlarm
open castle         | LeaveCampaign
open campaign       | ShowCampaign
open world          | ShowWorld
close window        | CloseWindow
open next army      | OpenNextArmy
attack              | AttackArmy
open hall           | OpenHall
upgrade hall        | RaiseHall
open academy        | OpenAcademy
hero's equipment    | OpenGearOfHero
put on armour       | PutOnArmour
take spear          | TakeSpear
strengthen tab      | OpenSmiths
strengthen          | StrengthenPiece
main targets        | OpenTargets
claim               | ClaimTarget
training            | OpenTraining
train               | Train
conscription        | OpenConscription
tavern              | OpenTavern
physical heroes     | ShowSecondRecruits
support heroes      | ShowFourthRecruits
recruit Gongsun Zan | RecruitRider
recruit Hua Tuo     | RecruitPhysician
formation           | OpenFormation
place Gongsun Zan   | PlaceRider
choose Hua Tuo      | PlacePhysician
make room           | OpenPlace
science             | OpenSciences
raise science       | RaiseFirstScience
go home to rise     | GoHomeToRise
raise academy       | RaiseAcademy
arena               | OpenArena
offices             | OpenOffices
mine                | ShowMines
farms               | ShowFarms
legion              | OpenLegion
war events          | OpenActivities
watch him           | PlayBattle
open capital        | OpenCapital
move                | Migrate
open invest         | InvestInCapital
""")}

# What moves. Its place is asked of the screen, or that of a button with this name.
TARGETS = {"hall": 8, "first army": 8, "second army": 9, "capital": 8, "academy": 3, "farm": 6}
MOVING = {"hero button": "heroes", "arena button": "arena", "legion button": "legion", "events button": "events",
          "spear": "piece"}

# Buttons that stand still: their names on the screens, and the radius of the ring in pixels.
BUTTONS = {
    "campaign button": ("campaign", 50), "world button": ("world", 50),
    "back button": ("back", 45), "close button": ("close", 45),
    "army: attack": ("attack", 70), "army: formation": ("formation", 70), "panel: upgrade": ("shengji", 70),
    "academy: science": ("keji", 70), "hall: promotion": ("shengguan", 70),
    "equipment: strengthen": ("strengthen", 60), "targets: claim": ("claim", 60),
    "training: start": ("train", 70), "science: first": ("science 0", 60),
    "tavern: Gongsun Zan": ("recruit 14", 60), "tavern: Hua Tuo": ("recruit 26", 60),
    "city: move": ("move", 80), "invest: confirm": ("invest", 80),
}

# Where they stand: x, y in points (half pixels) from the lower left corner of the 960 x 640 window, and the anchor
# of the window (0 top left to 8 bottom right). Measured on the screens by bench/tutorial_places.
FILE = pathlib.Path(__file__).with_name("tutorial_places.txt")
MEASURED = {name: tuple(map(int, place)) for name, *place in lines(FILE.read_text())}

# kind: lin speaks (left), lord speaks (right), show = bubble with an arrow, tap = a finger, arrow = a finger that
# lets the tap through. A place asked of a screen stands like one that is still. "from" is the campaign's game step;
# a second number is the one from which on the step has nothing more to say. Without it, that is when the next map of
# the campaign is won: by then nobody needs to be told, and a gift comes without words.
STEPS = """
# id | kind | starts | from | place | does | then | gift | text
200001 | lin   | castle           | 0-100    |                       |                           | 200002 |     | I am Lin of the Academy, my lord. I wish we had met on a quieter day.
200002 | lin   | chain            | 0        |                       |                           | 200003 |     | Yellow Turbans have set your town on fire. They are camping at the gate to watch.
200003 | lord  | chain            | 0        |                       |                           | 200004 |     | Then let us return the visit. Open the gate.
200004 | tap   | chain            | 0        | campaign button       | stop alarm, open campaign |        |     |
200010 | lin   | first story      | 0-100    |                       |                           | 200011 |     | Every shield on this map is an army. You cannot ride round them, only through.
200011 | tap   | chain            | 0        | first army            | open next army            |        |     |
200012 | tap   | army             | 0-100    | army: attack          | attack                    |        |     |
200020 | lin   | campaign         | 100-200  |                       |                           | 200021 |     | You lead two heroes, and against the next band it matters who stands where. Look before you ride.
200021 | tap   | chain            | 100      | second army           | open next army            |        |     |
200022 | tap   | army             | 100-200  | army: formation       | formation                 |        |     |
200023 | lin   | formation        | 100-200  |                       |                           |        |     | Drag one hero onto the other, and they change places. The ring tells how it will end before anybody bleeds.
200030 | lin   | campaign         | 200-250  |                       |                           | 200031 |     | Enough for one day. At home the people are clearing the ruins, and they would like to see their lord.
200031 | tap   | chain            | 200      | back button           | open castle               |        |     |
200040 | lin   | castle           | 200-300  |                       |                           | 200041 |     | Begin with the Main Hall. Guests look at the roof before they look at the lord.
200041 | tap   | chain            | 200-300  | hall                  | open hall                 |        |     |
200042 | show  | hall panel       | 200-300  | panel: upgrade        | upgrade hall              | 200043 |     | Silver turns into roof tiles
200043 | lin   | chain            | 200-300  |                       | close window              |        | 27  | The roof is up again! The elders have kept something for you.
200050 | lin   | gift 27          | 200      |                       |                           | 200051 |     | New armour. It protects best when a hero wears it.
200051 | tap   | chain            | 200      | hero button           | hero's equipment          |        |     |
200052 | lin   | hero's equipment | 200      |                       | put on armour             |        |     | Your hero will not dress himself: drag each piece onto its place. Watch: I will do this one.
200053 | lin   | mounted          | 200      |                       |                           | 200056 |     | It fits! There is his spear: one tap, and I hand it over. Without me it takes two taps, or a drag.
200056 | tap   | chain            | 200      | spear                 | take spear                | 200055 |     |
200055 | lin   | chain            | 200      |                       | close window              | 200054 |     | That looks like a hero. Back to the road, my lord, before the rebels dig in.
200054 | tap   | chain            | 200      | campaign button       | open campaign             |        |     |
200060 | lin   | campaign         | 250-260  |                       | strengthen tab            | 200061 |     | The next captain is no farmer. Let the smiths strengthen your equipment first.
200061 | show  | chain            | 250      | equipment: strengthen | strengthen                | 200093 |     | It costs silver and saves soldiers
200064 | lin   | campaign         | 260-300  |                       |                           |        | 64  | One band after another beaten! Your kingdom has heard of it and sends a gift.
200065 | lin   | gift 64          | 260-2000 |                       | conscription              |        |     | Silver buys much, but it does not march. Your ranks are thin, and here you call up new soldiers.
200062 | lin   | campaign         | 300-400  |                       | watch him                 |        |     | Do you see the dust over Julu? Somebody is fighting there, and he is alone.
200063 | lin   | watched          | 300-400  |                       |                           |        |     | Five bands in one breath! But here come the next, and even white horses get tired. Ride to him, my lord.
200067 | lin   | campaign         | 300      |                       | main targets              | 200068 |     | You will forget half of what I say. So here are your targets, in order, and each one pays silver.
200068 | show  | chain            | 300      | targets: claim        | claim                     | 200069 |     | This one is yours already
200069 | lin   | chain            | 300      |                       | close window              |        |     | When in doubt, look here. The list always knows what comes next.
200070 | lin   | white rider      | 400      |                       | tavern, physical heroes   | 200071 |     | White riders, and they are looking for a lord! To the tavern, before somebody else buys them a drink.
200071 | show  | chain            | 400      | tavern: Gongsun Zan   | recruit Gongsun Zan       |        |     | He is worth every coin
200072 | lin   | recruited        | 400      |                       | close window, formation   |        |     | A hero needs a place in the formation, or he will watch the battle from the tavern.
200073 | lin   | formation        | 400      | picture 1             | place Gongsun Zan         |        |     | He goes from the list onto a free place. Archers shoot over their friends, so they may stand behind them.
200074 | lin   | placed           | 400      |                       |                           | 200093 |     | Three heroes strike harder than two. And from now on they can outvote you.
200080 | lin   | castle           | 400      |                       |                           | 200081 |     | The Academy is open. I have missed the smell of ink.
200081 | tap   | chain            | 400      | academy               | open academy              |        |     |
200082 | tap   | academy panel    | 400      | academy: science      | close window, science     | 200083 |     |
200083 | show  | chain            | 400      | science: first        | raise science             | 200084 |     | Paid with merit, not silver
200084 | lin   | chain            | 400      |                       |                           |        |     | Merit comes from your battles. What the scholars make of it serves every hero you have.
200085 | lin   | campaign         | 550      |                       | training                  |        |     | No hero learns anything in a battle: he is busy. He learns from teachers, if somebody sends him. Let us see who is free.
200086 | show  | training         | 550      | training: start       | train                     |        |     | The first hour is free
200087 | lin   | trained          | 550      |                       |                           |        |     | He trains and still fights for you. In a hurry? A drill costs merit and works at once. The higher your Academy, the more it is worth.
200088 | lin   | campaign         | 550      |                       |                           | 200089 |     | Your heroes could learn a lot, but none of them rises above your Main Hall. Let us go home and raise it first.
200089 | tap   | chain            | 550      | back button           | go home to rise           |        |     |
200098 | lin   | castle           | 550      |                       |                           | 200099 |     | The drill masters are asking for more books. Each level of the Academy makes their drills worth more, for the same merit.
200099 | tap   | chain            | 550      | academy               | open academy              | 200101 |     |
200101 | show  | chain            | 550      | panel: upgrade        | raise academy             |        |     | Silver today, merit saved for ever
200090 | lin   | physician        | 1000     |                       | tavern, support heroes    | 200091 |     | Old Hua Tuo has healed both sides, and neither has paid him. Be the first, my lord.
200091 | show  | chain            | 1000     | tavern: Hua Tuo       | recruit Hua Tuo           |        |     | Cheaper than a new army
200092 | lin   | recruited        | 1000     |                       | close window, formation   |        |     | A physician brings wounded soldiers back into the line. Where he is safe depends on who comes.
200094 | lin   | recruited        | 1000     |                       | close window, make room |          |     | No place is free for our physician. Try him in somebody else's, or open a fourth one under Science, for merit. Main Hall 12 brings it for nothing.
200095 | lin   | formation        | 1000     |                       | choose Hua Tuo            |        |     | Drag his portrait onto the free place. If that is in front, let a stronger man change places with him.
200093 | arrow |                  | 0        | close button          |                           |        |     |
200096 | lin   | castle           | 1000     |                       |                           |        | 102 | The rebellion is over! Whoever wore yellow yesterday brings you flowers today.
200097 | lin   | gift 102         | 1000     |                       |                           | 200102 |     | Enjoy it, but keep your boots on. Spearmen guard the road to the capital. From Main Hall 12 on four heroes stand in your line, whatever you have studied.
200102 | arrow |                  | 0        | campaign button       |                           |        |     |
200110 | lin   | castle           | 2000     |                       |                           |        | 104 | Luoyang is free, and all the land speaks of you! Your kingdom sends a gift and an invitation.
200111 | lin   | gift 104         | 2000     | picture 4             |                           | 200112 |     | You are expected at court. Move your castle to your kingdom's capital and be seen.
200112 | tap   | chain            | 2000     | world button          | open world                |        |     |
200113 | tap   | world            | 2000     | capital               | open capital              |        |     |
200114 | show  | may move         | 2000     | city: move            | move                      |        |     | Take the castle along
200120 | lin   | moved            | 2000     |                       | open invest               | 200121 |     | This is home now. Invest silver in it: the city thrives, and you gain prestige.
200121 | arrow |                  | 0        | invest: confirm       |                           |        |     |
200122 | lin   | invested         | 2000     |                       |                           |        |     | From level 21 on prestige opens the door to offices, which bring a salary and greater heroes. The emblem beside your name leads there.
200125 | lin   | level 21         | 0        |                       | close window, offices     | 200124 |     | The court knows your name, my lord, and has an office to give away. Come, before somebody else sits down.
200124 | lin   | chain            | 0        |                       |                           |        |     | Here your prestige is weighed, not spent. Look in whenever you have earned some.
200123 | show  | level 22         | 0        | hall: promotion       | close window, offices     |        |     | The door to your office
200130 | lin   | castle           | 3010     | picture 3             |                           |        | 210 | At eight in the evening legions ride against the free cities. A lord should not go there on foot!
200131 | lin   | gift 210         | 3010     |                       |                           |        |     | A horse from Ferghana. Be kind to it, it is better bred than we are.
200201 | lin   | level 6          | 0        |                       |                           |        |     | The people have built Folk Houses and a Counting House. They grow with your Main Hall, and so does every levy.
200202 | lin   | level 8          | 0        |                       |                           |        |     | You have a Treasury now. It grows with your Main Hall, too. While it is full, nobody levies: spend some silver first.
200203 | lin   | level 11         | 0        | picture 2             |                           | 200213 |     | Farms have opened outside the walls. Hold one, and it feeds your soldiers.
200213 | tap   | chain            | 0        | farm                  | farms                     |        |     |
200204 | lin   | level 12         | 0        |                       |                           |        |     | The Granary trades food now. Buy when it is cheap and sell when it is dear. It is harder than it sounds.
200205 | show  | level 13         | 0        | arena button          | arena                     |        |     | The arena is open
200206 | lin   | level 15         | 0        |                       |                           |        |     | The neighbours have begun to count your silver. Your default formation guards the castle, so keep it strong.
200207 | lin   | level 20         | 0        |                       |                           |        |     | Merchants ask for you at the Armoury. They know where the good horses are.
200212 | lin   | first mine       | 0        |                       | close window, mine        |        |     | With this office you may hold a silver mine. Bandits dig in ours, and they have never paid rent.
200211 | show  | level 21         | 0        | legion button         | legion                    |        |     | Legions are open
200208 | show  | level 24         | 0        | events button         | war events                |        |     | Wars with a timetable
200209 | lin   | level 34         | 0        |                       |                           |        |     | The Workshop is ready. Its silk, porcelain, tea and rouge are worth a small war.
200210 | lin   | level 40         | 0        |                       |                           |        |     | There are daily tasks for you now. They bring merit and fine equipment.
200301 | lin   | levy             | 0        |                       |                           |        |     | Press Levy all, and your people pay silver until they want about ten minutes of rest.
200302 | lin   | food market      | 0        |                       |                           |        |     | Merchants look at the price. Rich merchants look at where it is going.
200303 | lin   | education        | 0        |                       |                           |        |     | Education rolls a hero's attributes anew. Keep the result only when you like it.
200304 | lin   | workshop         | 0        |                       |                           |        |     | Tap a ware to make it, preferably the one in demand. Then wait for a good price and sell everything.
200305 | lin   | merchants        | 0        |                       |                           |        |     | Employ a merchant, and he brings a piece of equipment. With luck he brings a better merchant, too.
200306 | lin   | arena            | 0        |                       |                           |        |     | Beat whoever stands above you, and his rank is yours. Ranks are paid in winter, at ten in the evening.
200307 | lin   | smiths           | 300-20000 |                      |                           |        |     | Strengthening with silver can fail, but the piece stays whole. From VIP 3 on gold makes it certain.
200308 | lin   | farms            | 0        |                       |                           |        |     | Drive out whoever holds a farm, and it feeds your soldiers for a day. You may not hold many, so choose a rich one.
200900 | lin   |                  | 0-1000   |                       |                           | 200901 |     | Rebels still hold the road, my lord. Tap Campaign to meet the next of them.
200901 | arrow |                  | 0-1000   | campaign button       |                           |        |     |
"""

# Who closes the game between two lessons hears the next one, or the last one anew, when he is back: once in each
# run, on this screen, when he has finished the lesson "after", has put it aside or can do without. It leads to steps
# that windows begin, and comes as long as the last of them is unfinished; without any, until the game step at which it
# ends.
AGAIN = """
# lesson | on | after | leads to
200010 | campaign | 200004 |
200012 | army     |        |
200020 | campaign |        |
200022 | army     |        | 200023
200030 | campaign |        | 200042
200040 | castle   |        | 200042 200043
200050 | castle   | 200043 | 200052
200062 | campaign |        | 200063
200065 | campaign |        | 200065
200070 | castle   |        | 200072
200072 | castle   | 200071 | 200073
200080 | castle   |        | 200082 200083 200084
200085 | campaign |        | 200086
200090 | castle   |        | 200092
200092 | castle   | 200091 | 200095
200111 | castle   | 200110 | 200113 200114
200113 | world    |        | 200114
200120 | world    | 200114 | 200122
200203 | castle   |        | 200308
200204 | castle   |        | 200302
200205 | castle   |        | 200306
200207 | castle   |        | 200305
200209 | castle   |        | 200304
200900 | castle   | 200003 | 200900
"""
RETURNS = {int(id_): (EVENTS[on][0], int(after or 0), [int(step) for step in way.split()])
           for id_, on, after, way in lines(AGAIN)}

# Steps that tell of success: the server's answers for which they wait.
ANSWERS = {200043: 11003, 200055: 10804, 200069: 12501, 200084: 10820}

# What the gifts hold. Equipment: ids; everything else: an amount.
GIFTS = """
# progress | kind | holds
27  | 0 | 1001
64  | 1 | 5000
102 | 4 | 50
104 | 3 | 200
210 | 0 | 1007
"""

MAP = 1000  # game steps
KINDS = {"lin": 1, "lord": 1, "show": 2, "tap": 3, "arrow": 4}

BELOW, LEFT, ABOVE, RIGHT = range(4)
# Where the usual side would hide what one reads first.
ASIDE = {"panel: upgrade": BELOW, "equipment: strengthen": LEFT, "targets: claim": BELOW, "science: first": BELOW}


def arrow_side(kind, where):
    """Bubbles stand above low places and otherwise towards the middle; fingers point as they are drawn."""
    if kind != "show":
        return BELOW
    if where in ASIDE:
        return ASIDE[where]
    x, y, *_ = MEASURED.get(BUTTONS.get(where, ("",))[0], (0, 0))
    return ABOVE if y < 160 else LEFT if x > 240 else RIGHT


def steps():
    for id_, kind, starts, from_, where, does, then, gift, text in lines(STEPS):
        from_, _, until = from_.partition("-")
        until = int(until or 0) or (int(from_) and (int(from_) // MAP + 1) * MAP)
        event, screen = EVENTS[starts] if starts else (0, "")
        level = int(starts.removeprefix("level ")) if starts.startswith("level") else 0
        again, after, way = RETURNS.get(int(id_), (EVENTS["castle"][0] if level else 0, 0, []))
        name = MOVING.get(where, "")
        target = 0 if name else TARGETS.get(where, -1)
        picture = int(where.split()[1]) if where.startswith("picture") else -1
        button, radius = BUTTONS.get(where, ("", 55 if target >= 0 else 0))
        x, y, anchor = MEASURED.get(button, (240, 160, 4))
        yield {
            "ID": int(id_), "type": KINDS[kind], "TriggerEventId": event, "Screen": screen,
            "GameStep": int(from_), "Until": until, "AgainEventId": again, "After": after, "Level": level,
            "LeadsTo": way, "Reply": ANSWERS.get(int(id_), 0), "FollowGuidId": int(then or -1), "BrotherId": 0,
            "Function": [ACTIONS[action.strip()] for action in does.split(",") if action.strip()],
            "Novice": int(gift or 0), "Content": text, "Special": target,
            "Title": name or (button if button in MEASURED else ""), "pid": picture,
            **{f"Arrow{axis}{kingdom}": value for kingdom in (1, 2, 3) for axis, value in (("X", x), ("Y", y))},
            "Alignment": anchor, "Radius": radius, "Arrows": arrow_side(kind, where), "Isleft": int(kind == "lin"),
        }


def gifts():
    for progress, kind, holds in lines(GIFTS):
        yield {"Progress": int(progress), "GuideRewardData": [
            {"rewardType": int(kind), "arg": [int(part) for part in holds.split()]}]}


def main():
    table("tutorial", "guide_ios.json", {"guideData": list(steps())})
    table("tutorial", "guide_reward.json", list(gifts()))


if __name__ == "__main__":
    main()
