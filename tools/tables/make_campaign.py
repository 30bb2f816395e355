"""The campaign: seventeen maps of enemy armies, from the Yellow Turbans to the Wizard's Peak, and their rewards.

From the twelfth map on the wizard Zuo Ci shows battles of days to come. So a lord of any kingdom may meet the
heroes of his own kingdom there as foes.
"""
import collections
import pathlib

from campaign_armies import (
    ACADEMY, BOSSES, COMMANDERS, COMPANIES, COUNTS, ESCORTS, FEARS, FIRST_MAP_ELITES, FIRST_WITH_FEARS, FRONT, GUARDS,
    HABITS, MAPS, MEN, PICKED, RIDDLES, TRICKS, TROOPS, names
)
from growth import neat, silver
from make_battle import SOLDIERS
from make_equipment import EQUIPMENT
from make_heroes import CAPTAINS, HEROES
from make_rewards import merit
from tables import lines, rows, table

# Added to a hero's number: who fights like him there, and is nobody whom one knows.
CAPTAIN, REBEL = 100, 200

# Heroes by their names; whom each captain is like, as a hero is like himself; and the soldiers whom they lead.
HERO_IDS = {row[1]: int(row[0]) for row in lines(HEROES)}
LIKE = {id_: id_ for id_ in HERO_IDS.values()} | {int(row[0]): int(row[1]) for row in lines(CAPTAINS)}
SOLDIER_NAMES = {int(row[0]): row[1] for row in lines(SOLDIERS)}
ARMS = {leader: next(SOLDIER_NAMES[int(row[5])] for row in lines(HEROES) if int(row[0]) == hero)
        for leader, hero in LIKE.items()}

ORDINARY, ELITE, COMMANDER, LEGION = range(4)
MOST_TROOPS, LEAST_TROOPS = 9, 4
# The visions at the end of the road have seen every battle to come: from a level on, percent by which they strike harder.
# A lord's heroes grow faster there than his castle, and the road is to last him through his third month.
FORESIGHT = ((133, 0), (143, 150), (150, 400))
# The road's last armies have more men than campaign_men.txt says: so many times more at its end.
LAST_MAP, SUMMIT, MOST_MEN = 16, 1.6, 999_000
MERIT = {ORDINARY: 1, ELITE: 1.5, COMMANDER: 2, LEGION: 20}
# Of that merit on the first maps, the second of which has few armies; stars that are new there add most of the rest. While
# there is more of it than a lord can spend, whoever studies all day is thrice as strong as he who forgets half of it, and no
# army can be a danger to both.
FIRST_EVENING, FIRST_HOSTS = (0.3, 0.45, 0.7), (0.5, 0.5)
FIRST_BOX = 3  # the box behind Zhang Jiao pays its merit so many times, all others eight times, for the same reason
FIRST_SILVER = 4  # its levies, of ten: for one of the heroes who would join then, and not for all that else he could begin
EVEN_FIGHT = 5  # a battle against an army of one's own level pays its merit five times; a host always once
DROP_RATE = {ELITE: 0.15, COMMANDER: 0.35, LEGION: 0.25}

FOOT = 38, 66  # where a marker, 76 pixels wide and high, touches the road


def maps():
    """The maps as the other tables need them: name, first and last level, its armies' numbers."""
    found, first = [], 1
    for last, armies, name, *_ in lines(MAPS):
        map_ = len(found)
        ids = ([army for army in COMPANIES if army // 1000 == map_ + 1]
               or [1000 * (map_ + 1) + i for i in range(1, int(armies) + 1)])
        found.append({"name": name, "levels": (first, int(last)), "armies": ids})
        first = int(last) + 1
    return found


def road_points(map_):
    """The road of a map: each point, and whether an army stands there."""
    for where, line in lines(pathlib.Path(__file__).with_name("campaign_roads.txt").read_text()):
        if int(where) == map_:
            for point in line.split():
                x, y = point.strip("()").split(",")
                yield (int(x), int(y)), point[0] != "("


def places(map_):
    """Where the armies of a map stand on its road."""
    for (x, y), is_army in road_points(map_):
        if is_army:
            yield {"posX": x - FOOT[0], "posY": y - FOOT[1]}


def paces(map_):
    """The road as it is drawn, in steps: x, y, x, y... Whoever travels there in peace follows it."""
    ends = [point for point, _ in road_points(map_)]
    steps = []
    for a, b, c, d in zip([ends[0], *ends], ends, ends[1:], [*ends[2:], ends[-1]]):
        for t in (0, 1 / 3, 2 / 3):
            steps += [round((2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t ** 2 + (3 * q - p - 3 * r + s) * t ** 3) / 2)
                      for p, q, r, s in zip(a, b, c, d)]
    return [*steps, *ends[-1]]


def spoils(level, slot):
    """The best ordinary piece of that slot that his heroes can wear by then, or soon: what they have is no prize."""
    level += 5
    pieces = [(int(row[3]), int(row[0])) for row in lines(EQUIPMENT) if int(row[0]) <= 36 and int(row[1]) == slot]
    return max(piece for piece in pieces if piece[0] <= level)[1]


def treasure(level, slot):
    """The same from the rare sets that legions and whole campaigns give."""
    pieces = [(int(row[3]), int(row[0])) for row in lines(EQUIPMENT)
              if 1007 <= int(row[0]) <= 1024 and int(row[1]) == slot]
    return max((piece for piece in pieces if piece[0] <= level), default=min(pieces))[1]


def between(steps, level):
    for (start, low), (end, high) in zip(steps, steps[1:]):
        if level <= end:
            return low + (high - low) * max(0, level - start) / (end - start)
    return steps[-1][1]


def troops(level, kind):
    """How many full troops an army has at that level: the further the way, the more. There are whole ones, so they strike
    harder or softer, and their men are counted apart."""
    # Between the gates of the world and a hero's first rebirth a lord's army is weaker than his castle is high.
    patience = 0.008 * max(0, level - 20) * max(0, 60 - level)
    force = (level * (0.1 + 0.015 * level) if level < 20 else 8 + 0.7 * (level - 20)) - patience
    return (force * (1 if kind == ORDINARY else 1.15) / 0.7) ** 0.5


def known(level):
    """The heroes whose like can be met at that level: the greatest come one by one."""
    doubles = {int(like) for id_, like, *_ in lines(CAPTAINS) if int(id_) == CAPTAIN + int(like)}
    return [int(row[0]) for row in lines(HEROES) if int(row[0]) in doubles
            and level >= 25 * (int(row[3]) - 2) + (int(row[0]) % 15 if row[3] == "5" else 0)]


def company(troop, count, level, turn, leader=None):
    """The captains of an army, the first ones in front. No two of them are the same man, nor look like one."""
    stars = {int(row[0]): int(row[3]) for row in lines(HEROES)}
    people = [(int(id_), int(like), face) for id_, like, _, face in lines(CAPTAINS) if int(id_) < REBEL]
    main, others = next((names(row[0]), names(row[1])) for row in lines(TROOPS) if troop in (*names(row[2]), *names(row[0])))
    chosen, faces = [leader] if leader else [], set()

    def choose(kinds, until):
        modest = [captain for captain in people if ARMS[captain[0]] in kinds]
        modest.sort(key=lambda captain: captain[1] not in known(level) and stars[captain[1]])
        enough = max(until + 2, sum(captain[1] in known(level) for captain in modest))
        modest = modest[:enough]
        for i in range(len(modest)):
            id_, _, face = modest[(turn + i) % len(modest)]
            if len(chosen) < until and face not in faces and id_ not in chosen:
                chosen.append(id_)
                faces.add(face)

    choose(main, count - max(1, count // 3))
    for i in range(3 * len(others)):
        choose([others[(turn + i) % len(others)]], min(count, len(chosen) + 1))
    return chosen[0], sorted(chosen, key=lambda id_: (FRONT + tuple(SOLDIER_NAMES.values())).index(ARMS[id_]))


def feared(troop, kind):
    """The building that these fear, whether they are called after their soldiers or otherwise."""
    arms = next(names(row[0])[0] for row in lines(TROOPS) if troop in (*names(row[0]), *names(row[2])))
    return ACADEMY if kind == COMMANDER else next(building for building, kinds in FEARS.items() if arms in kinds)


def pick(sentences, heard):
    """The one that has been heard least often on the road, the first one of those."""
    best = min(sentences, key=lambda sentence: heard[sentence])
    heard[best] += 1
    return best


def report(map_, place, kind, soldiers, men, heard):
    """The scout's words on an army: how many, and what they do. soldiers: of its captains, the main ones first."""
    if kind == ELITE:
        tricks = dict(lines(TRICKS))
        beside = [tricks[who] for who in soldiers if who in tricks and who != soldiers[0]]
        other = f", others {beside[-1]}" if beside else ""
        who = f"{pick(PICKED.strip().splitlines(), heard)} Most bring {tricks[soldiers[0]]}{other}."
    else:
        habits = [text for who, text in lines(HABITS) if who == soldiers[0]]
        who = f"{pick(COUNTS.strip().splitlines(), heard)} {pick(habits, heard)}"
    return who.format(men=f"{men:,}")


def armies(map_, design, heard):
    faces = {int(row[0]): int(row[3]) for row in lines(CAPTAINS)}
    kin = {names(row[0])[0]: names(row[0]) for row in lines(TROOPS)}
    commanders = {int(place): (leader, words) for where, place, leader, words in lines(COMMANDERS) if int(where) == map_}
    ids, (sites, kinds) = design["armies"], design["names"]
    count = len(ids)
    first, last = design["levels"]
    before = [(map_ + 1) * 1000] * 2  # the last two armies on the road
    met = collections.Counter()

    for place, (id_, spot) in enumerate(zip(ids, places(map_), strict=True), 1):
        number = id_ % 1000 if map_ else place  # by which commanders, picked men and their spoils are known
        road = (place - 1) / (count - 2)  # a newcomer has few heroes for half of it
        level = round(first + (last - first) * (road ** 1.5 if map_ == 0 else road))
        site = sites[(place - 1) * len(sites) // count]
        troop = kinds[(place - 1) % len(kinds)]
        name, kind, leader = f"{troop} of {site}", ORDINARY, None
        own = (COMPANIES | RIDDLES | BOSSES).get(id_)
        if place == count:
            kind, level, name = LEGION, last + 2, f"Host of {site}"
            # He may serve the player by then, and somebody in his likeness leads on.
            leader = HERO_IDS[commanders[max(commanders)][0]] + (CAPTAIN if map_ else REBEL)
        elif number in commanders:
            kind, name = COMMANDER, commanders[number][0]
            leader = HERO_IDS[name]
            if any(ARMS[leader] in names(row[0]) for row in lines(TROOPS)):  # else he is their guest
                troop = ARMS[leader]
        elif place in FIRST_MAP_ELITES if map_ == 0 else number % 5 == 0:
            kind = ELITE
        if kind == LEGION:
            captains, strike = [leader], 100
        else:
            usual = troops(level, kind)
            size = max(LEAST_TROOPS, min(MOST_TROOPS, round(usual)))
            if own:
                strike, captains = own["strike"], own["captains"]
                leader = leader or captains[0]
                name = f'{own["name"]} of {site}' if kind != COMMANDER else name
            else:
                leader, captains = company(troop, size, level, (place - 1) // len(kinds) + map_, leader)
                if id_ in ESCORTS:
                    captains = ESCORTS[id_]
                    leader = captains[0]
                strike = min(100, round(100 * usual / len(captains)))
                strike = round(strike * (1 + between(FORESIGHT, level) / 100))
        if kind in (ORDINARY, ELITE):  # "2nd Lancers of Pengcheng"
            met[name] += 1
            name = ("", "2nd ", "3rd ")[met[name] - 1] + name
        men = neat(MEN.get(id_, 300))
        if map_ == LAST_MAP and kind != LEGION:
            men = min(MOST_MEN, neat(men * (1 + SUMMIT * road)))
        if kind == LEGION:
            words = "This host is too large for one lord. Create a team."
        elif kind == COMMANDER:
            words = f"{commanders[number][1]} {men:,} men."
        elif own:
            words = own["words"].format(men=f"{men:,}")
        else:
            main = [names(row[0])[0] for row in lines(TROOPS) if troop in names(row[2])]
            beside = [who for who in (ARMS[captain] for captain in captains) if main and who not in kin[main[0]]]
            words = report(map_, place, kind, main + beside, men, heard)
        guard = {"guard": GUARDS[id_]} if id_ in GUARDS else {}
        fears = {"fears": feared(troop, kind)} if map_ >= FIRST_WITH_FEARS and (kind == COMMANDER or kind != LEGION and not own) else {}
        slot = FIRST_MAP_ELITES[place] if map_ == 0 and kind == ELITE else (number + map_) % 6
        drop = 0 if kind == ORDINARY else (treasure if kind == LEGION else spoils)(level, slot)
        yield {
            "id": id_, **spot, "leaderGeneralRawId": leader if kind == LEGION else LIKE[leader], "headId": faces.get(leader, leader), "words": words, "nam": name, "lev": level,
            "captains": captains, "men": men, "strike": strike, **guard, **fears, "type": kind, "rewardJunGong": round(merit(level) / EVEN_FIGHT * MERIT[kind] * dict(enumerate(FIRST_HOSTS if kind == LEGION else FIRST_EVENING)).get(map_, 1)),
            "dropItemId": drop, "dropRate": DROP_RATE.get(kind, 0.0),
            "visiableKeyArmyId": before[0], "attackableKeyArmyId": before[1],
        }
        before = [before[1], id_]


def campaign():
    every, heard = maps(), collections.Counter()
    for map_, (design, row) in enumerate(zip(every, lines(MAPS))):
        design["names"] = [names(text) for text in row[3:5]]
        road = list(armies(map_, design, heard))
        after = [map_ + 1] if map_ + 1 < len(every) else []
        yield {
            "id": map_, "mapId": map_, "name": design["name"], "armyDatas": road, "road": paces(map_),
            "rewardItemId": treasure(design["levels"][1], map_ % 6), "completeKeyArmyId": road[-2]["id"],
            "preMapId": map_ - 1, "preMapName": every[map_ - 1]["name"] if map_ else "",
            "followMapIds": after, "followMapNames": [every[next_]["name"] for next_ in after],
        }


# How full the ranks of each map's host are, in percent: a full team of lords of the host's own level wins six of ten
# raids. The first two are met on the world's first days, by newcomers among others. `world_days` of bench/ counts them.
RANKS = (140, 60, 60, 52, 40, 58, 49, 60, 31, 32, 50, 46, 27, 50, 28, 27, 45)


def crowd(host, army):
    """Who leads one of a host's armies: anybody who has come so far. Steps lead through all of them, so that no army has
    only the best."""
    count, possible = min(MOST_TROOPS, round(troops(host["lev"], LEGION))), known(host["lev"])
    like = REBEL if host["id"] // 1000 == 1 else CAPTAIN
    step = max(3, len(possible) // count)
    return [host["leaderGeneralRawId"]] + [possible[(host["id"] + army + step * i) % len(possible)] + like for i in range(1, min(5, count))]


def raids(campaign_maps):
    """Legion armies, which several players fight together."""
    for row in campaign_maps:
        host, map_ = row["armyDatas"][-1], row["id"]
        lords = min(10, 5 + map_ // 2)
        yield {
            "id": host["id"], "continuousWinMaxNum": 3, "teamMemberMaxNum": lords,
            "armyNum": 2 * lords, "captains": [crowd(host, army) for army in range(2 * lords)], "ranks": RANKS[map_], "joinLimitType": 0,
            "dropEquipmentRawIds": [host["dropItemId"]], "dropRates": [host["dropRate"]],
        }


def clearance(campaign_maps):
    """The box at the end of a map. Its row number is the map's."""
    for row, design in zip(campaign_maps, maps()):
        map_, level = row["id"], design["levels"][1]
        yield {
            "id": map_, "gold": 20 + 10 * map_, "silver": silver(level, 10 if map_ else FIRST_SILVER), "meadls": neat(merit(level) * (8 if map_ else FIRST_BOX)),
            "weiwang": neat(50 + 10 * level), "food": neat(15 * level + (2 * level ** 2 if map_ > 1 else 0)), "bugle": 5 + map_ // 2,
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
