// The campaign's road, as the beginner will tell of it: what each army was like when he came to it, and what
// would have helped him after a defeat. That is tried as the game tries it: the battle is fought again with
// what he can change at once.
#include "practice/battles.h"
#include "practice/heroes.h"
#include "rules/Messages.h"
#include "rules/ModelEquipmentDefine.h"
#include "rules/ModelScienceDefine.h"
#include "rules/battle/FightTrials.h"
#include "tests/players/beginner.h"

#include <algorithm>
#include <cmath>

using namespace practice;

namespace {

// Army ids are compared with this bound. For ids below it he listens to advice whatever his
// manner, and a plan that falls short doesn't set isTooStrong_; 3001 itself is already past it.
constexpr int kFirstOfTheThirdMap = 3001;

// Rounds to the nearest whole number, halves away from zero: 0.125 becomes 13, where a plain cast
// would give 12.
int percent(double chance) {
    return int(std::lround(100 * chance));
}

} // namespace

// Of two orders that would bring him something one doesn't come to his mind.
bool Beginner::isForgotten(RequestId request) const {
    constexpr RequestId kOrders[] = {messages.levy,         messages.raiseBuilding, messages.strengthen,
                                     messages.raiseScience, messages.train,         messages.drill,
                                     messages.educate};
    // An order is dropped only while its count in thoughts_ is even: at 2 he forgets it, at 3 he
    // remembers it. An order without an entry isn't forgotten, and neither is anything while
    // advice is still waiting in advised_, so a plan isn't broken off by his forgetfulness.
    const auto thoughts = thoughts_.find(request);
    return manner_ == Manner::HalfDiligent && advised_.empty() && std::ranges::count(kOrders, request) &&
           thoughts != thoughts_.end() && thoughts->second % 2 == 0;
}

// Who does all that pays soon knows by himself what the game would advise him.
bool Beginner::listensFor(int army) const {
    return manner_ == Manner::HalfDiligent || army < kFirstOfTheThirdMap;
}

void Beginner::remember(int map, const Json::Value& army, bool isWon) {
    const int id = army["id"].asInt(), minute = int(server_.now() - start_) / 60;
    // Only the last meeting is compared, so battles against the same army in a row share one
    // entry. If he comes back to an army after fighting another, a new entry begins with its own
    // count and its own first minute.
    if (road_.empty() || road_.back().army != id)
        road_.push_back({.map = map,
                         .army = id,
                         .name = army["nam"].asString(),
                         .isPeak = army["type"] != kOrdinary,
                         .minute = minute,
                         .level = level()});
    Meeting& meeting = road_.back();
    ++meeting.fights;
    // Both minutes are counted from start_ and cut down to whole ones: first met after 125 seconds
    // (2) and fought again after 400 (6), the meeting has lasted 4 minutes.
    meeting.minutes = minute - meeting.minute;
    meeting.isBeaten = isWon;
    const bool isAdvised = listensFor(id) && !isWon;
    // The fight, its time and its outcome are already noted here, so a report that can't be
    // fetched costs only the losses, his own army and the advice.
    if (client_.get(server_.url("/reports/br_temp/" + report_)) != 200) return;
    const Json::Value report = client_.json();
    meeting.lost += report["al"].asInt();
    if (meeting.fights == 1) meeting.own = report["aad"];
    // When measuring, a first battle is examined even if it was won, because its chances are
    // wanted for every army. Without measuring, only a defeat he listens after leads to advice.
    if (isAdvised || (isMeasured_ && (!isWon || meeting.fights == 1))) seekAdvice(report, meeting);
}

practice::Player Beginner::himself() {
    Json::Value known;
    // The parts he knows are gathered into one state, completed, and stored as player 1 of the
    // book, replacing what stood there. findIdeas writes its trial states into the same record, so
    // call this again to get his real state back.
    for (const auto& [name, part] : known_) known[name] = part;
    book_.document["players"]["1"] = complete(book_, known);
    return {book_, 1};
}

Json::Value Beginner::army() {
    practice::Player self = himself();
    fillTroops(self);
    return armyOf(self);
}

// As the game does it: what helps most, and while that isn't enough, what helps most besides.
Beginner::Plan Beginner::findPlan(FightDuel duel, Means means) {
    // A step must lift the score by at least 0.1 to be taken, and with all means the search ends
    // once the chance reaches 0.6. With Means::Places it goes on until nothing helps enough or
    // three steps are taken.
    constexpr double kWorthwhile = 0.1, kEnough = 0.6;
    constexpr size_t kMostSteps = 3;
    Plan plan;
    Json::Value state = himself().state;
    while (plan.steps.size() < kMostSteps) {
        FightTrials trials(book_.fightTables, duel, 0);
        // This has to come before the fights, since it adds the army of each idea to the trials.
        // Army 0 is the one he leads now, so the idea at index i is fought as army i + 1.
        const std::vector<Idea> ideas = findIdeas(state, plan.steps, trials, means);
        while (trials.fight()) {
        }
        const FightTrials::Record before = trials.getRecord(0);
        plan.chance = before.getChance();
        if (plan.steps.empty()) plan.words = std::to_string(percent(plan.chance));
        // With all means, an army that already wins more often than not is left as it is. For
        // Means::Places the search continues even then, since that plan measures what a better
        // arrangement is worth.
        if (ideas.empty() || (plan.steps.empty() && plan.chance > 0.5 && means == Means::All)) break;
        const size_t best = trials.getBest();
        const FightTrials::Record& after = trials.getRecord(best);
        // This also catches the case that army 0 itself is best: its score can't exceed itself by
        // 0.1, so the loop ends before ideas[best - 1] could reach below the first idea.
        if (after.won < before.won || after.getScore() < before.getScore() + kWorthwhile) break;
        plan.steps.push_back(ideas[best - 1]);
        // The next round starts from the improved army and the state that belongs to it; both must
        // move on together, or later ideas would be built on the old state but compared with the
        // new army. For example, a chance of 0.35 rises to 0.48 with the first step and to 0.62
        // with the second, which is enough, and the words show 35, 48 and 62.
        duel.armies[0] = trials.getArmy(best);
        state = plan.steps.back().state;
        plan.chance = after.getChance();
        plan.words += ", " + plan.steps.back().name + " " + std::to_string(percent(plan.chance));
        if (plan.chance >= kEnough && means == Means::All) break;
    }
    plan.army = duel.armies[0];
    return plan;
}

void Beginner::seekAdvice(const Json::Value& report, Meeting& meeting) {
    constexpr double kLikely = 0.55, kSure = 0.95;
    constexpr int kPause = 300; // without a plan he looks after his castle
    FightDuel duel;
    if (!duel.init(report, book_.fightTables)) return;
    // Each call fights on its own copy of the duel with only his army exchanged, so the different
    // armies are judged against the same foe and the duel stays as the report gave it.
    const auto fight = [&](const FightArmy& army) {
        FightDuel fresh = duel;
        fresh.armies[0] = army;
        FightTrials trials(book_.fightTables, fresh, 0);
        while (trials.fight()) {
        }
        return trials.getRecord(0);
    };
    const auto chanceOf = [&](const FightArmy& army) { return fight(army).getChance(); };
    if (meeting.fights == 1) {
        const FightTrials::Record record = fight(duel.armies[0]);
        // The three chances start out equal; the two searches below replace the later two only
        // when he is measured and the army is a peak or he wins less than 95 times in 100.
        meeting.chance = meeting.arranged = meeting.advised = record.getChance();
        // Without a single victory there is nothing left to look at, so the cost is taken as the
        // whole army, 1.
        meeting.cost = record.won ? 1 - record.getLeft(0.5) : 1;
        if (isMeasured_ && (meeting.isPeak || meeting.chance < kSure)) {
            meeting.arranged = chanceOf(findPlan(duel, Means::Places).army);
            meeting.advised = chanceOf(findPlan(duel).army);
        }
    }
    if (meeting.isBeaten) return;

    const Plan plan = findPlan(getNextTry(duel));
    // A plan that changes something must reach more than one that changes nothing: 0.52 is likely
    // without steps, as findPlan stops there, but "not enough" after a step.
    const bool isLikely = plan.steps.empty() ? plan.chance > 0.5 : plan.chance >= kLikely;
    meeting.advice.push_back(plan.words + (isLikely ? "" : ", not enough"));
    // A likely plan lets him try again at once; otherwise the army is put off for 300 seconds.
    refused_["army"] = server_.now() + (isLikely ? 0 : kPause);
    isTooStrong_ = !isLikely && meeting.army >= kFirstOfTheThirdMap; // before, he grows from hour to hour
    advised_.clear();
    if (!listensFor(meeting.army)) return;
    // followAdvice takes orders from the back, so each step goes in reversed at the front. Steps
    // with the orders a1, a2 and then b1 leave b1, a2, a1 behind, and are carried out as a1, a2,
    // b1.
    for (const Idea& step : plan.steps) // those that lead to no victory yet make him stronger, too
        advised_.insert(advised_.begin(), step.orders.rbegin(), step.orders.rend());
}

// What he could change at once in that state, each with the army that he would lead then.
std::vector<Beginner::Idea> Beginner::findIdeas(const Json::Value& now, const std::vector<Idea>& done,
                                                FightTrials& trials, Means means) {
    std::vector<Idea> ideas;
    const int feared = trials.getArmy(0).fear.building;
    // What earlier steps of the plan will cost is taken off, since none of it has been spent yet:
    // with 10000 silver and a step of 6000 already chosen, 4000 are left for the next.
    const auto left = [&](const std::string& good) {
        int amount = own(good.c_str());
        for (const Idea& idea : done) amount -= idea.good == good ? idea.price : 0;
        return amount;
    };
    // Applies one change to a fresh copy of his state, turns the result into an army and enters it
    // in the trials. Army and idea are added together or not at all, because findPlan finds the
    // idea by the army's index.
    const auto add = [&](Idea idea, const auto& change) {
        const auto kindOf = [](const Idea& one) { // whoever comes new also takes a place
            // A chain that ends with lining up counts as recruiting, even for a hero from home
            // whose place needs lessons first. A single line-up stays one, and so does a change of
            // formation, whose last order is chooseFormation.
            return one.orders.size() > 1 && one.orders.back().first == messages.lineUp
                       ? messages.recruitHero
                       : one.orders.front().first;
        };
        const RequestId request = kindOf(idea);
        const auto isLike = [&](const Idea& other) { return kindOf(other) == request; };
        // Each kind of order is used once in a plan, except line-ups, which may follow each other.
        // Means::Places admits nothing but line-ups.
        if (request != messages.lineUp && (means == Means::Places || std::ranges::any_of(done, isLike)))
            return;
        // The record is set back for each idea, or the changes of the one before would still be in
        // it.
        book_.document["players"]["1"] = now;
        practice::Player self(book_, 1);
        change(self);
        settleHeroes(self);
        // Taken before the soldiers are filled up, so that the million below helps only this trial
        // army and isn't carried into the next step of the plan.
        idea.state = self.state;
        self.info[kSoldiers] = 1'000'000; // he comes back with full ranks, as he came
        fillTroops(self);
        FightArmy army;
        army.init(armyOf(self), book_.fightTables);
        army.fear = {feared, 0, trials.getArmy(0).fear.foes};
        army.raise(feared, self.building(feared));
        trials.add(army);
        ideas.push_back(std::move(idea));
    };
    // Other places, and other heroes in them.
    const int used = now["formation"]["df"].asInt(), shape = ModelFormationDefine::REFERENCE_SCIENCE_ID[used];
    const Json::Value& places = now["formation"]["fl"][used];
    const auto lineUp = [&](const Json::Value& changed) {
        return [&, changed](practice::Player& self) { self.state["formation"]["fl"][used] = changed; };
    };
    const int science = now["science"]["scl"][shape].asInt();
    const auto nameOf = [&](const Json::Value& hero) { return row("gen", hero.asInt())["name"].asString(); };
    for (Json::ArrayIndex from = 0; from < places.size(); ++from) {
        for (Json::ArrayIndex to = 0; to < places.size(); ++to) {
            // There must be a hero to move, and the goal must be open. Two occupied places are
            // exchanged only with from below to, so heroes at 0 and 1 are swapped once and not
            // again as 1 and 0, while an empty goal may lie on either side.
            if (from == to || places[from].asInt() < 0 || (places[to].asInt() >= 0 && to < from) ||
                !ModelFormationDefine::isOpen(used, int(to), science))
                continue;
            Json::Value changed = places;
            changed[from] = places[to];
            changed[to] = places[from];
            add({nameOf(places[from]) + " to place " + std::to_string(to),
                 {{messages.lineUp, list(used, changed)}}},
                lineUp(changed));
        }
    }
    // The same heroes in another formation that has room for them.
    for (int other = 0; other < ModelFormationDefine::COUNT; ++other) {
        const int lesson = ModelFormationDefine::REFERENCE_SCIENCE_ID[other];
        if (other == used || level() < row("sc", lesson)["comeOutLevel"].asInt()) continue;
        std::vector<int> line;
        for (const Json::Value& hero : places) {
            if (hero.asInt() >= 0) line.push_back(hero.asInt());
        }
        Json::Value changed = places;
        // The heroes fill the open places in the order they stand now, and closed or spare places
        // get -1. If five heroes meet four open places, one remains in the line and the formation
        // is passed over below.
        for (int place = 0; place < ModelFormationDefine::PLACES; ++place) {
            const bool isOpen =
                ModelFormationDefine::isOpen(other, place, now["science"]["scl"][lesson].asInt());
            changed[place] = isOpen && !line.empty() ? line.front() : -1;
            if (changed[place].asInt() >= 0) line.erase(line.begin());
        }
        if (!line.empty()) continue;
        add({row("sc", lesson)["name"].asString(),
             {{messages.lineUp, list(other, changed)}, {messages.chooseFormation, list(other)}}},
            [other, changed](practice::Player& self) {
                self.state["formation"]["fl"][other] = changed;
                self.state["formation"]["df"] = other;
            });
    }
    const Json::Value& heroes = now["general"];
    const auto free = [&] {
        Json::ArrayIndex place = 0;
        while (place < places.size() &&
               (places[place].asInt() >= 0 || !ModelFormationDefine::isOpen(used, int(place), science)))
            ++place;
        return place;
    }();
    // A place that isn't open yet takes some lessons, and those a higher academy.
    std::vector<std::pair<RequestId, std::string>> way;
    int study = 0, walls = 0, lessons = 0, academy = 0;
    Json::ArrayIndex next = free;
    if (free == places.size() && isOpen(messages.raiseScience) && building(buildings::Academy)) {
        const Json::Value& lesson = row("sc", shape);
        const int kind = lesson["requireLevelMultiplicand"].asInt();
        // Of the places still closed, the one with the lowest opening level is chosen. At science
        // 3, with places opening at 5 and 8, lessons becomes 5 and the loop below adds two
        // lessons, from 3 to 4 and from 4 to 5.
        for (Json::ArrayIndex place = 0; place < places.size(); ++place) {
            const int from = ModelFormationDefine::GRID_OPEN_LEVEL[used][place];
            if (from > science && (next == places.size() || from < lessons)) next = place, lessons = from;
        }
        for (int level = science; level < lessons; ++level) {
            study += ModelScienceDefine::getUpgradeNeedJunGong(kind, lesson["upgradeCostJunGongBase"].asInt(),
                                                               level);
            academy = ModelScienceDefine::getUpgradeNeedJjcLevel(kind, level);
            way.emplace_back(messages.raiseScience, list(shape));
        }
        for (int level = building(buildings::Academy); level < academy; ++level) {
            walls += priceOfStep(buildings::Academy, level);
            // Put in front, so the academy is raised before the lessons that depend on it. Its
            // silver is summed in walls and the merit for the lessons in study.
            way.emplace(way.begin(), messages.raiseBuilding, list(int(buildings::Academy)));
        }
        // Setting next to the end marks the way as out of reach, by merit or because the academy
        // would outgrow the hall; callHero then offers nobody.
        if (study > left(kMerit) || academy > building(buildings::Hall)) next = places.size();
    }
    const auto callHero = [&](int id, int cost, bool isNew) {
        if (next == places.size() || walls + cost > left(kSilver)) return;
        Json::Value changed = places;
        changed[next] = id;
        Idea idea{row("gen", id)["name"].asString() + (isNew ? " from the tavern" : " from home"), way,
                  study ? kMerit : kSilver, study ? study : cost};
        // Here the orders hold only the way to the place. The recruiting comes after it and the
        // line-up last, since a new hero can stand in line only once he is there and his place is
        // open.
        if (study) idea.name += " after " + std::to_string(way.size()) + " steps";
        if (isNew) idea.orders.emplace_back(messages.recruitHero, list(id));
        idea.orders.emplace_back(messages.lineUp, list(used, changed));
        add(idea, [&](practice::Player& self) {
            if (isNew) self.state["general"]["agl"].append(newHero(book_, id));
            Json::Value& level = self.state["science"]["scl"][shape];
            // With a place already free, lessons is 0 and the level stays as it was.
            level = std::max(level.asInt(), lessons);
            lineUp(changed)(self);
        });
    };
    for (const Json::Value& hero : heroes["agl"]) {
        if (std::ranges::count(places, hero["rid"]) == 0) callHero(hero["rid"].asInt(), 0, false);
    }
    for (const Json::Value& offered : heroes["crl"]) {
        const int id = offered.asInt(), cost = row("gen", id)["recruitCost"].asInt();
        if (isOpen(messages.recruitHero) && hero(id).isNull() && heroes["agl"].size() < heroes["gm"].asUInt())
            callHero(id, cost, true);
    }

    // What silver and merit buy at once.
    const auto raise = [&](const char* what, const std::vector<Wish>& wishes, RequestId request,
                           const char* good, const auto& step) {
        for (const Wish& wish : wishes) {
            if (wish.request != request || wish.price > left(good)) continue;
            // Two thirds of what he could pay for, between 1 and 5 times: 10000 silver at 1500
            // each pays for 6, so 4 are planned; 2000 pays for 1, which the division turns into 0
            // and the lower bound back into 1. The inner max keeps a price of 0 from dividing by
            // zero.
            const int times = std::max(1, std::min(5, left(good) / std::max(1, wish.price) * 2 / 3));
            add({what + (" " + std::to_string(times) + " x ") + wish.name,
                 std::vector<std::pair<RequestId, std::string>>(size_t(times), {request, wish.arguments}),
                 good, times * wish.price},
                [&](practice::Player& self) {
                    for (int i = 0; i < times; ++i) step(self, json::parse(wish.arguments)[0].asInt());
                });
        }
    };
    std::vector<Wish> silver, merit;
    wishForBuildings(silver);
    // Must run before wishForGear, as it drops every wish in the list that isn't for the barracks.
    std::erase_if(silver, [&](const Wish& wish) { return wish.arguments != list(int(buildings::Barracks)); });
    wishForGear(silver);
    wishForLessons(merit);
    raise("builders", silver, messages.raiseBuilding, kSilver, [](practice::Player& self, int id) {
        Json::Value& level = (*self.findBuilding(id))["lv"];
        // No building rises above the hall, so repeated steps in one idea stop there.
        level = std::min(level.asInt() + 1, self.building(buildings::Hall));
    });
    raise("smiths", silver, messages.strengthen, kSilver, [](practice::Player& self, int id) {
        for (Json::Value& item : self.state["equip"]["el"]) {
            if (item["id"] == id)
                item["lv"] = std::min(item["lv"].asInt() + 1, self.building(buildings::Armoury) + 2);
        }
    });
    raise("scholars", merit, messages.raiseScience, kMerit, [](practice::Player& self, int id) {
        self.state["science"]["scl"][id] = self.state["science"]["scl"][id].asInt() + 1;
    });
    const auto drill = [](practice::Player& self, int id) { teach(*self.findHero(id), drillOf(self)); };
    raise("drills", merit, messages.drill, kMerit, drill);

    // All who are in training, in turn.
    Idea all{"drills for all", {}, kMerit, 0};
    for (const Wish& wish : merit) {
        // A drill that doesn't fit is skipped and the later ones are still tried: with 1000 merit
        // and prices of 400, 700 and 500, the first and the third are taken.
        if (wish.request != messages.drill || all.price + wish.price > left(kMerit)) continue;
        all.orders.emplace_back(wish.request, wish.arguments);
        all.price += wish.price;
    }
    // A single drill was already offered by raise, so only two or more make a new idea.
    if (all.orders.size() > 1)
        add(all, [&](practice::Player& self) {
            for (const auto& order : all.orders) drill(self, json::parse(order.second)[0].asInt());
        });
    return ideas;
}

int Beginner::followAdvice() {
    if (advised_.empty()) return 0;
    const auto [request, arguments] = advised_.back();
    if (request == messages.strengthen) { // the smiths' luck has changed meanwhile
        Json::Value now = json::parse(arguments);
        // The second argument was written when the plan was made, so it is replaced with the value
        // that holds now; the piece itself stays the same.
        now[1] = part("equip")["mv"];
        does(request, writeJson(now));
    } else {
        does(request, arguments);
    }
    // The order leaves the list whether or not it was accepted, so a refused one can't hold up the
    // rest.
    advised_.pop_back();
    return 10;
}

Beginner::Uses Beginner::uses() {
    std::vector<Wish> silver, merit;
    wishForBuildings(silver);
    wishForGear(silver, false);
    wishForLessons(merit);
    const auto isAnyPaid = [this](const std::vector<Wish>& wishes, const char* good) {
        return std::ranges::any_of(wishes, [&](const Wish& wish) { return wish.price <= own(good); });
    };
    const Json::Value& armies = row("wm", std::min(16, own("gs") / 1000))["armyDatas"];
    const auto isAhead = [&](const Json::Value& army) {
        // Legion armies are passed over, and those already beaten, so the first that remains is
        // the one that stands next in his way.
        return army["type"] != kLegion && !beaten_[own("gs") / 1000].contains(army["id"].asInt());
    };
    const auto next = std::ranges::find_if(armies, isAhead);
    // The check against the end must stand before dares, which reads the army found.
    return {isAnyPaid(silver, kSilver), isAnyPaid(merit, kMerit),
            own(kOrders) && !isResting(cooldowns::Campaign) && isFull() && next != armies.end() &&
                dares((*next)["id"].asInt())};
}

std::string Beginner::choices() {
    std::vector<Wish> silver, merit;
    wishForBuildings(silver);
    wishForGear(silver);
    wishForLessons(merit);
    std::string text;
    const auto say = [&](const std::string& what) { text += (text.empty() ? "" : ", ") + what; };
    const auto offer = [&](const std::vector<Wish>& wishes, RequestId request, const char* good,
                           const char* what) {
        // Only wishes he can pay for one by one are counted; together they may cost more than he
        // has.
        const auto count = std::ranges::count_if(
            wishes, [&](const Wish& wish) { return wish.request == request && wish.price <= own(good); });
        if (count) say(what + (" " + std::to_string(count)));
    };
    if (part("tax")["rt"].asInt() > 0 && !isResting(cooldowns::Levy)) say("levy");
    offer(silver, messages.raiseBuilding, kSilver, "build");
    offer(silver, messages.strengthen, kSilver, "smiths");
    offer(merit, messages.raiseScience, kMerit, "study");
    offer(merit, messages.drill, kMerit, "drill");
    offer(merit, messages.educate, kMerit, "educate");
    if (building(buildings::Academy) && int(part("train")["tl"].size()) < part("train")["pn"].asInt())
        say("train");
    if (own(kOrders) && !isResting(cooldowns::Campaign)) say("fight");
    for (const Json::Value& cooldown : part("cd")["cl"]) {
        const cooldowns::Id id(cooldown["id"].asInt());
        constexpr const char* kNames[] = {"levy",      "drill",    "builders",     "smiths",
                                          "merchants", "campaign", "conscription", "shop"};
        // Kinds beyond the eight names are left out, as they would read past the table. The 59
        // rounds up to whole minutes: 61 seconds of rest are shown as 2.
        if (isResting(id) && id.getKind() < int(std::size(kNames)))
            say(std::string("[") + kNames[id.getKind()] + " rest " +
                std::to_string((cooldown["ft"].asInt64() - server_.now() + 59) / 60) + "]");
    }
    return text;
}
