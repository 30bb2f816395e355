"""What the tables of the castle, the world, the campaign, the tasks and the stories hold. The command `check` reads it."""

import re

TABLES = """
config.json      | QD_Key:text QD_Name:text QD_Code1:text QD_Code2:text QD_Use_Logo:flag QD_Use_Tarro_Logo:flag IS_DEBUG:flag IS_LOG:flag PRO_Name:text Version:text Partition_Key:text Login_Type:text Login_Domain:text Login_Setting_Url:text Backup_Login_Setting_Url:text Log_Start_Url:text Pravicy:text More_game:text Community:text RateItNow:text Channel_Password:text Voice_App_Key:text
debugOption.json | isQuickFight:flag isShowTestView:flag isTestReconnect:flag
version.json     | version:text
zone.json        | any

build_%d.json            | id:int name:text description:text levelMax:int visibleMax:int upgradeCostSilverBase:int upgradeCostTimeBase:int baseLevel:int posX0:int posY0:int posX1:int posY1:int posX2:int posY2:int posX?:int posY?:int imgId:int
buildPar.json            | levy:[int] upgrade_silver_par:[int] upgrade_time_par:[int] free_soldiers:[[number]] training_merit:[[number]] training_experience:[[number]]
built                    | rid:@build lv:int
initMainCastle.json      | tn:int bl:[built]
cd.json                  | [] type:int baseCostTime:int lockTime:int clearCdTimePerGold:int tirednessPar:number
office.json              | [] level:int name:text description:text requireWeiWang:int salary:int canOccupyFarmlandNum:int canOccupySilverMineNum:int canRecruitGeneralNum:int addCanRecruitGeneralRawId:[@gen] addCanRecruitGeneralName:[text]
ti_%d.json               | id:int comeoutLevel:int name:text description:text choiceDes1:text effectTyptList1:[int] effectParameter1:[int] choiceDes2:text effectTyptList2:[int] effectParameter2:[int]
workshop_experience.json | [int]
baseValue.json           | king_win_reward:int king_lose_reward:int newbie_king_win_reward:int newbie_king_lose_reward:int farmlandOutputBase:int silverOutputBase:int choose_country_param:number arena_reward_ww:int
playerInfoView.json      | data:[any] image:[any]

ct_%d.json         | id:int name:text description:text type:int visiblePreWarpathMapRawId:@wm operablePreWarpathMapRawId:@wm levelLimit:int pvpSoldierLostRate:number posX:int posY:int land:text
seige.json         | [] id:int name:text posX:int posY:int output:int needGameStep:int npcCropsId:@wm npcCropsName:text
worldRoads.json    | [[int]]
mineFightInfo.json | [] id:int level:int relationship:[int]

army              | id:int posX:int posY:int leaderGeneralRawId:@gen headId:int words:text nam:text lev:int captains:[@gen] men:int strike:int guard?:int fears?:int type:int rewardJunGong:int dropItemId:@eq? dropRate:number visiableKeyArmyId:int attackableKeyArmyId:int
wm_%d.json        | id:int mapId:int name:text armyDatas:[army] road:[int] rewardItemId:@eq completeKeyArmyId:int preMapId:int preMapName:text followMapIds:[@wm] followMapNames:[text]
tm_%d.json        | id:int continuousWinMaxNum:int teamMemberMaxNum:int armyNum:int captains:[[@gen]] ranks:int joinLimitType:int dropEquipmentRawIds:[@eq] dropRates:[number]
clearance.json    | [] id:@wm gold:int silver:int meadls:int weiwang:int food:int bugle:int equip:@eq?
initWarpath.json  | pdl:[any]

main_target.json       | [] id:int name:text title:text description:text condition:text rewardSilver:int openType:int openId:int
main_target_index.json | [int]
mainQuest.json         | [] id:int name:text explain:text type:int precondition:int description:text condition1:text condition2:text rewardSilver:int rewardGlod:int openType:int openId:int
active.json            | [] condition:text requireLevel:int maxComplete:int perActive:int totalActive:int description:text linkName:text deed:text sign:text
activeReward.json      | [] requireActive:int rewardType:text rewardValue:any

step              | ID:int type:int TriggerEventId:int Screen:text GameStep:int Until:int AgainEventId:int After:int Level:int LeadsTo:[int] Reply:int FollowGuidId:int BrotherId:int Function:[int] Novice:int Content:text Special:int Title:text pid:int ArrowX1:int ArrowY1:int ArrowX2:int ArrowY2:int ArrowX3:int ArrowY3:int Alignment:int Radius:int Arrows:int Isleft:int
guide_ios.json    | guideData:[step]
gift              | rewardType:int arg:[int]
guide_reward.json | [] Progress:int GuideRewardData:[gift]

plot.json       | any
historyTxt.json | any
story.json      | any
greetings.json  | any
test_zh.json    | any
topic           | id:int theme:text context:[text]
help_book.json  | id:int systemname:text tip:text helpDates:[topic]
"""

MAPS = 17
RUNS = {1: 20, 7: 30, 11: 40, 12: 30}  # armies of a map from this map on


def rules(tables):
    # Players read the one, servers are told the other.
    if tables["config.json"]["Version"].replace(".", "") != tables["version.json"]["version"]:
        yield "config.json and version.json: not the same version"
    # Upgrades are counted in 32 bits.
    dearest = max(row["upgradeCostSilverBase"] for name, row in tables.items() if name.startswith("build_"))
    if dearest * max(tables["buildPar.json"]["upgrade_silver_par"]) >= 2 ** 31:
        yield "buildPar.json: the last upgrade costs more than a number can hold"
    for name in ("upgrade_silver_par", "upgrade_time_par"):
        factors = tables["buildPar.json"][name]
        if len(factors) != 150 or factors != sorted(factors):
            yield f"buildPar.json: {name} does not rise over 150 levels"
    for name in ("free_soldiers", "training_merit", "training_experience"):
        lines = tables["buildPar.json"][name]
        values = [next((each * level + more for last, each, more in lines if level <= last), 0) for level in range(1, 151)]
        if values[0] <= 0 or values != sorted(values):
            yield f"buildPar.json: {name} does not rise over 150 levels"

    offices = tables["office.json"]
    if [row["level"] for row in offices] != list(range(51)):
        yield "office.json: the offices are not 0 to 50"
    for row in offices:
        if ("addCanRecruitGeneralName" in row["description"]) != (len(row["addCanRecruitGeneralName"]) == 3):
            yield f"office.json: office {row['level']} promises a hero whom it does not name"

    for name, row in tables.items():
        if name.startswith("ti_") and any(len(row[f"effectTyptList{side}"]) != len(row[f"effectParameter{side}"])
                                          for side in (1, 2)):
            yield f"{name}: effects and amounts do not pair up"

    # The screens count on these numbers: the last army but one ends a map, and the tutorial knows the first map's ids.
    size = 13
    for map_ in range(MAPS):
        size = RUNS.get(map_, size)
        row = tables[f"wm_{map_}.json"]
        armies, host = row["armyDatas"], row["armyDatas"][-1]
        if len(armies) != size or row["completeKeyArmyId"] != armies[-2]["id"]:
            yield f"wm_{map_}.json: not {size} armies, or the wrong one ends the map"
        if [army["id"] for army in armies if army["type"] == 3] != [host["id"]] or f"tm_{host['id']}.json" not in tables:
            yield f"wm_{map_}.json: the last army, and only that, is a legion with a raid"
        ids = [army["id"] for army in armies]
        if ids != sorted(set(ids)) or (map_ > 1 and ids != [(map_ + 1) * 1000 + place for place in range(1, size + 1)]):
            yield f"wm_{map_}.json: the armies are not numbered in order"
        for place, army in enumerate(armies):  # a marker with its name and its stars needs that room, beside the screen's arrows
            if not 36 <= army["posX"] <= 848:
                yield f"wm_{map_}.json: the army {army['id']} stands under an arrow"
            for other in armies[:place]:
                if abs(army["posX"] - other["posX"]) < 100 and abs(army["posY"] - other["posY"]) < 114:
                    yield f"wm_{map_}.json: the armies {other['id']} and {army['id']} touch each other"

    mines = tables["mineFightInfo.json"]
    if [mine["id"] for mine in mines] != list(range(37)):
        yield "mineFightInfo.json: the spots are not 0 to 36"
    for mine in mines:
        for other in mine["relationship"]:
            if other >= 0 and mine["id"] not in mines[other]["relationship"]:
                yield f"mineFightInfo.json: {mine['id']} borders on {other}, but not the other way round"

    chain = tables["main_target_index.json"]
    if chain != sorted(chain) or set(chain) != {row["id"] for row in tables["main_target.json"]}:
        yield "main_target_index.json: not all targets in rising order"
    for row in tables["main_target.json"]:
        if row["name"].count("  ") != 1:
            yield f"main_target.json: the name of {row['id']} has no two blanks between deed and reward"
    if len(tables["active.json"]) != 21 or len(tables["activeReward.json"]) != 6:
        yield "active.json needs 21 tasks and activeReward.json 6 chests"

    steps = {step["ID"]: step for step in tables["guide_ios.json"]["guideData"]}
    gifts = {row["Progress"] for row in tables["guide_reward.json"]}
    followed = {step["FollowGuidId"] for step in steps.values()}
    for id_, step in steps.items():
        if step["FollowGuidId"] != -1 and step["FollowGuidId"] not in steps:
            yield f"guide_ios.json: {id_} leads to no step"
        if step["TriggerEventId"] in (0, 99999) and not step["AgainEventId"] and id_ not in followed:
            yield f"guide_ios.json: nothing leads to {id_}"
        for other in (step["After"], *step["LeadsTo"]):
            if other and other not in steps:
                yield f"guide_ios.json: {id_} knows a step {other} that doesn't exist"
        if step["Novice"] and step["Novice"] not in gifts:
            yield f"guide_ios.json: the gift of {id_} is empty"

    if any(not tables["plot.json"].get(str(page)) for page in range(1, 5)):
        yield "plot.json: a page has no line"
    if any(not tables["historyTxt.json"].get(str(map_ + 1)) for map_ in range(MAPS)):
        yield "historyTxt.json: a map has no history"
    book = [topic["id"] for topic in tables["help_book.json"]["helpDates"]]
    if book != list(range(1001, 1031)):
        yield "help_book.json: the topics do not stand where their buttons look for them"
    if any(not tables["greetings.json"].get(str(hero)) for hero in range(1, 61)):
        yield "greetings.json: a hero joins without a word"
    for key, spoken in tables["story.json"].items():
        for line in spoken:
            side, hero, words = re.sub(r" look:(angry|amused|sad) ", " ", line).split(" ", 2)
            if side not in ("left", "right") or not words.startswith("say:") or (
                    hero != "hero:-1" and f"gen_{hero[5:]}.json" not in tables) or (hero == "hero:-1" and side == "right"):
                yield f"story.json: {key} holds a line that cannot be shown: {line}"

    for name, row in tables.items():
        if not name.startswith("tm_"):
            continue
        if row["armyNum"] // row["continuousWinMaxNum"] + 1 > row["teamMemberMaxNum"]:
            yield f"{name}: no team can hold the lords whom this host takes"
