"""What the tables of heroes, battle, rewards and players hold. The command `check` reads it."""

TABLES = """
gen_%d.json      | id:int name:text description:text headId:int soldierId:@soldier soldierAnimId:@sa arms:text growth:int recruitCost:int initalSoliderNum:int leadership:int courage:int intelligence:int skillId:@sk HeroType:text Lever:int taller?:int
sc_%d.json       | id:int name:text description:text comeOutLevel:int maxLevel:int upgradeCostJunGongBase:int requireLevelMultiplicand:int type:int
experience.json  | [int]

soldier_%d.json  | id:int name:text description:text soldierAnimId:@sa actionEffectAnimId:int actionEffectRangeType:int actionEffectType:int soldierFormatType:int soldierClass:int soldierType:int actDamageIndicial:number physicalDamageIndicial:number stratagemDamageIndicial:number dodgeRate:number blockRate:number criticalRate:number counterattackRate:number damageIncreaseType:number damageReduceType:int
sk_%d.json       | id:int modelid:@sk_model name:text description:text damageCoefficient:number extraEffect:int effectRangeType:int actFrames:[int] speed:number
sk_model_%d.json | id:int offsetx:int offsety:int isCopy:int isMove:int
sa_%d.json       | frameH:number fmoX:number fmoY:number speed:number actFrames:[int] bhFrames:[int] waFrames:[int] juFrames:[int] faFrames:[int] men:[int] leap:int through:int late:number leaves:text mark:text garbed:flag rides:flag high:int
tsa_%d.json      | frameH:number moX:number moY:number frameSeq:[int]
duelTips.json    | warpath:[[text]] pvp:[[text]] res:[[text]] gaps:[[text]] stars:[[text]]
ae_%d.json       | frameH:number moX:number moY:number dfFrameId:int frameSeq:[int]

vipconv.json       | [int]
charge_gift.json   | [] sl:int gl:int ww:int jg:int jl:int eq:[[int]]
item               | id:@eq num:int
gift.json          | [] cardName:text sl:int gl:int ww:int jg:int jl:int number:int items:[item]
LoginReward.json   | [] Id:int Gem:int Gold:int Food:int Honer:int Bugle:int Medals:int
RechargeReward.json | [] Price:int Gem:int Gold:int Food:int Honer:int Bugle:int Meadls:int Equip:@eq?
activity           | id:int title:text titleSub:text description:text time:text reward:text place?:text
bright_active.json | activeDatas:[activity]
onlineReward.json  | [] type:text time:int number:[int]
lottery.json       | [] ID:int Slot1:int Slot2:int Slot3:int Gold:int Silver:int Jungong:int Weiwang:int Junling:int EquID1:@eq? Odds:int
lotteryreward.json | [] ID:int Num:int Gold:int Silver:int Jungong:int Weiwang:int Junling:int EquID:@eq?
arena_reward.json  | [] sil:int weiwang:int gold:int
gold.json          | [int]

initPlayerInfo.json | ct:int pi:int nn:text fl:text lv:int olv:int cid:int ln:text lp:int lg:int rk:int lt:int hi:@gen lw:text kid:int en:int pc:int at:int bat:int gl:int sl:int rg:int slm:int fd:int fdm:int sn:int snm:int jg:int ww:int jl:int zl:int tl:int kl:int gjl:int jlcd:int icdl:int mcd:int ids:flag gs:int lastUpdate:int legionId:int np:int tjbn:int
initEquipment.json  | stc:int mv:int el:[any] cd:int cl:flag mt:flag
face.json           | [[text]]
filter.json         | [text]
name_sensitive.json | [text]
lg_sc.json          | [] id:int name:text gain?:text description:text comeoutLevel:int levelUpPar:int
lg_up_par.json      | [int]
"""


def family(tables, prefix):
    """The rows of a table that has one file a row, by id."""
    rows = {}
    for name, row in tables.items():
        number = name.removeprefix(prefix + "_").removesuffix(".json")
        if name.startswith(prefix + "_") and number.isdigit():
            rows[int(number)] = row
    return rows


def rises(values):
    return all(low <= high for low, high in zip(values, values[1:]))


def rules(tables):
    heroes, goods, skills = (family(tables, prefix) for prefix in ("gen", "eq", "sk"))

    texts = tables.get("langBundle.json")
    groups = {texts.get(f"RecuitViewList_{group}Hero_Type") for group in ("Skill", "Physical", "Spell")} if texts else set()
    for id_, hero in heroes.items():
        if texts and (hero["HeroType"] in groups) != (hero["HeroType"] != "Support"):
            yield f"gen_{id_}: the tavern has no group {hero['HeroType']!r}"
        figure = tables[f"soldier_{hero['soldierId']}.json"]["soldierAnimId"]
        own = {13: 8, 14: 3, 15: 1, 16: 20, 17: 3, 18: 3, 19: 2}  # of ladies and famous captains, who still show their arm
        if hero["soldierAnimId"] != figure and own.get(hero["soldierAnimId"]) != figure:
            yield f"gen_{id_}: the figure is not that of the troop"
    for id_, skill in skills.items():
        if not skill["actFrames"]:
            yield f"sk_{id_} has no frames"
        if all(hero["skillId"] != id_ for hero in heroes.values()):
            yield f"sk_{id_}: no hero knows it"
    # Ids that the game itself knows: the hit of every troop, the tutorial, gifts and daily quests.
    for prefix, ids in {"soldier": (0,), "gen": (14, 26), "eq": (1, 13, 1001, 1011, *range(4001, 4021)),
                        "sc": range(31), "mc": (0, 1, 2, 3, 10, 11, 12, 13), "tsa": range(4), "ae": (1,)}.items():
        for id_ in set(ids) - family(tables, prefix).keys():
            yield f"{prefix}_{id_}.json is missing"

    if not rises(tables["experience.json"]) or len(tables["experience.json"]) < 150:
        yield "experience.json must rise up to level 150"
    if len(tables["vipconv.json"]) != 10 or not rises(tables["vipconv.json"]):
        yield "vipconv.json must hold ten rising sums"
    if len(tables["charge_gift.json"]) != 11:
        yield "charge_gift.json must hold a gift for VIP 0 to 10"
    for vip, gift in enumerate(tables["charge_gift.json"]):
        for item in gift["eq"]:
            if item[0] not in goods:
                yield f"charge_gift.json: VIP {vip} gets an unknown item {item[0]}"
    if [day["Id"] for day in tables["LoginReward.json"]] != list(range(1, 8)):
        yield "LoginReward.json must hold the days 1 to 7"
    activities = [activity["id"] for activity in tables["bright_active.json"]["activeDatas"]]
    if activities.index(3) != 2 or len(activities) != len(set(activities)):
        yield "bright_active.json: the days of login must stand third, and each activity once"
    if len(tables["arena_reward.json"]) < 300:
        yield "arena_reward.json must reach rank 300"
    if len(tables["lg_up_par.json"]) < 101:
        yield "lg_up_par.json must reach level 100"
    if len(tables["face.json"]) < 30:
        yield "face.json must hold the thirty faces of the picker"
    if any(not word or "*" in word for word in tables["filter.json"]):
        yield "filter.json: an empty word or one with * would be masked for ever"
    if any(len(chest["number"]) != 5 for chest in tables["onlineReward.json"]):
        yield "onlineReward.json: a chest needs an amount for each of the five level brackets"
    if any(row[slot] not in range(1, 9) for row in tables["lottery.json"] for slot in ("Slot1", "Slot2", "Slot3")):
        yield "lottery.json: the reels have the pictures 1 to 8"
    twos, threes = ([rule["ID"] for rule in tables["lotteryreward.json"] if rule["Num"] == alike] for alike in (2, 3))
    if twos != threes:
        yield "lotteryreward.json: the rules page pairs two and three alike by position"
