// The sensible beginner orders only what has a button. Here a grown lord goes each of his ways by taps, in
// the game itself, and its last tap must reach the server: so no order stays possible after its button has
// gone.
#include "Classes/models/ModelTeam.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/ViewNotify.h"
#include "practice/messages.h"
#include "practice/world.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "tests/message_names.h"
#include "tests/players/beginner_ways.h"
#include "tests/players/traveller.h"
#include "tests/steps.h"

#include <set>

using namespace engine;

namespace {

// Hears which orders the server answers.
class Ear : public Object {
public:
    // Listens for the replies, not the orders, so an order counts only once its answer has come
    // back to the game.
    bool init() {
        for (const Way& way : ways()) notify_.addObserver(practice::replyTo(way.order), this, &Ear::hear);
        for (const RequestId order : askedByTheGame())
            notify_.addObserver(practice::replyTo(order), this, &Ear::hear);
        return true;
    }
    // Being a set, it takes repeated replies as one. The Walker empties it before each way.
    std::set<ReplyId> heard;

private:
    void hear(SFActionEvent* event) { heard.insert(event->getSourceMsgId()); }
    ViewNotify notify_;
};

// Gives a reference into the document, so what is changed through it is changed in the lord
// himself.
Json::Value& heroOf(Json::Value& lord) {
    return lord["general"]["agl"][0];
}

// Accepting and refusing both start from this state. For educate the last three numbers are -1
// instead, as nothing is waiting for a decision there.
void teach(Json::Value& lord) { // he decides about it
    heroOf(lord)["aa"] = json::parse("[1, 1, 1, 2, 2, 2]");
}

// What must be so for an order, besides what he has anyway.
constexpr struct {
    RequestId order;
    // Runs within prepare(), on the server's document. Its changes stay for the ways that follow:
    // applyToLegion sets legionId to 0, so donate names legion 3 itself rather than relying on the
    // start.
    void (*cause)(Json::Value& lord);
} kCauses[] = {
    {messages.settleIncident, [](Json::Value& lord) { lord["tax"]["ii"] = 1; }},
    {messages.educate, [](Json::Value& lord) { heroOf(lord)["aa"] = json::parse("[1, 1, 1, -1, -1, -1]"); }},
    {messages.takeEducation, teach},
    {messages.refuseEducation, teach},
    {messages.drill,
     [](Json::Value& lord) {
         // Puts the first hero into the first lesson. Its times are reckoned from the lord's own
         // "seen", with "ft" a day after it.
         Json::Value& lesson = lord["train"]["tl"][0];
         lesson["gi"] = heroOf(lord)["rid"];
         lesson["tt"] = 0;
         lesson["last"] = lord["seen"];
         lesson["ft"] = Json::Int64(lord["seen"].asInt64() + practice::kDay);
     }},
    {messages.claimDailyQuest,
     [](Json::Value& lord) { lord["dailyQuest"]["ai"] = 0, lord["dailyQuest"]["cl"][0]["ft"] = 50; }},
    {messages.openDayChest,
     [](Json::Value& lord) { lord["deeds"]["today"] = json::parse("[50, 50, 50, 50, 50, 50]"); }},
    {messages.sellWares, [](Json::Value& lord) { lord["workShop"]["wl"][0]["rn"] = 3; }},
    {messages.inherit,
     [](Json::Value& lord) { lord["general"]["agl"][1]["glv"] = 10; }}, // whom a higher one can help
    {messages.applyToLegion, [](Json::Value& lord) { lord["playerInfo"]["legionId"] = 0; }},
    {messages.donate, [](Json::Value& lord) { lord["playerInfo"]["legionId"] = 3; }},
};

// Ways that depend on luck or open by themselves. Other tests go them.
constexpr RequestId kElsewhere[] = {
    messages.earnLessonGift,
    messages.openLessonGift, // the tutorial's gifts: quests_gifts.cpp
    messages.claimBet,       // a prince's reward: campaign_throne.cpp
    messages.attackMine,     // an attack in the mines: kingdomwar_mines.cpp
    messages.claimCheer,     // no fighter's, as he is one: kingdomwar_live.cpp
};

// One grown lord who walks many ways in a row. The constructor gives him what most of them need;
// prepare() adds what a single way asks for.
class Walker : public Traveller {
public:
    Walker() : Traveller(kShapes[0], 60) {
        constexpr int kDays = events::kThrone.days;
        practice::World tables({});
        // One day more than the jump below. If kDays were 7, this would lie 8 days ahead, and one
        // day would still be left after the jump.
        const int64_t later = server.now() + (kDays + 1) * practice::kDay;
        server.edit([&](Json::Value& document) {
            Json::Value& lord = *document["players"].begin();
            // Merging lays these values over the lord that is already there and leaves his other
            // fields as they are.
            practice::merge(lord, json::parse(R"({
                "playerInfo": {"gs": 5000, "cid": 103, "legionId": 3, "gl": 5000, "sl": 3000000, "fd": 50000, "jg": 20000,
                               "ww": 5000, "jl": 100, "np": 0},
                "castle": {"bl": [{"rid": 0, "lv": 60}, {"rid": 2, "lv": 59}, {"rid": 6, "lv": 59},
                                  {"rid": 8, "lv": 59}, {"rid": 10, "lv": 59}, {"rid": 19, "lv": 59}]},
                "general": {"gm": 8, "crl": [11, 12]},
                "cd": {"cl": [{"id": 0, "lc": true}]},
                "goods": {"5201": 3},
                "mainQuest": {"al": [{"id": 1, "ic": 1}]},
                "mainTarget": {"ts": 1},
                "arena": {"lr": 5, "igr": 0},
                "login": {"days": 3, "claimed": 0},
                "gifts": {"items": [{"id": 1, "type": 1, "txt": "A gift", "gift": {"sl": 5}}], "last": 1}})"));
            // Set apart from the text above because the time is known only at run time.
            lord["cd"]["cl"][0]["ft"] = Json::Int64(later);
            for (int map = 0; map < 5; ++map) {
                Json::Value& road = lord["campaign"][map];
                road["mid"] = map;
                for (const Json::Value& army : tables.table("wm_" + std::to_string(map))["armyDatas"]) {
                    // Legion armies are left out; the others on maps 0 to 4 are entered as beaten,
                    // with 3 in "sl".
                    if (army["type"] == campaign::kLegion) continue;
                    Json::Value& beaten = road["dai"].append({});
                    beaten["id"] = army["id"];
                    beaten["sl"] = 3;
                }
            }
            for (const int row : {1, 2, 3}) { // one of each to wear, and one in the store house
                for (const int copy : {10, 20}) {
                    Json::Value item = json::parse(R"({"pn": 0, "egn": "", "rf": [], "lv": 1, "ddl": 0})");
                    item["rid"] = row;
                    // Copy 10 of row 3 becomes 10003 and copy 20 becomes 20003, so dividing by
                    // 1000 tells below which copy an item is.
                    item["id"] = 1000 * copy + row;
                    lord["equip"]["el"].append(item);
                }
            }
            Json::Value& hero = lord["general"]["agl"][0];
            for (const Json::Value& item : lord["equip"]["el"]) {
                if (item["id"].asInt() / 1000 != 10) continue;
                // The type of an item, from its table, is the place where the hero wears it. Items
                // of copy 20 have been skipped and stay in store.
                hero["ee"][tables.table("eq_" + item["rid"].asString())["type"].asInt()] = item["id"];
            }
            for (Json::Value& each : lord["general"]["agl"]) each["glv"] = 60;
            lord["science"]["scl"][0] = 1;
            // Above the highest id given here, 20003, so that items numbered from it cannot clash
            // with these.
            lord["nextItem"] = 30000;
            document["realm"]["war"]["kings"][0] =
                json::parse(R"({"id": 1, "na": "Sun", "hi": 5, "ki": 2, "ti": "Huangwu", "sy": 1})");
        });
        // The order matters: first the document is edited, then the days pass, and then the player
        // comes back to find it all. The Ear is made last.
        server.jump(double(kDays * practice::kDay));
        comeBack();
        ear_ = make<Ear>();
    }

    // Whoever is at home in the castle, and goes the whole way, is answered.
    void go(const Way& way, bool isAgain = false) {
        SCOPED_TRACE(nameOf(way.order) + ": " + way.taps);
        prepare(way);
        // Only after prepare(), which may send orders of its own; their replies must not count for
        // this way.
        ear_->heard.clear();
        const std::vector<std::string> steps = way.getSteps();
        for (const std::string& step : steps) {
            // Compares addresses, not words, so a step that occurs twice in a way is not taken for
            // the last too early.
            const bool isLast = &step == &steps.back();
            if (!patiently([&] { return findStep(host.stage, step); })) {
                // The second try starts from prepare() again, which goes home and leaves any
                // battle. isAgain keeps it at one repetition.
                if (!isAgain) return go(way, true); // a battle may have come to him on the way
                ADD_FAILURE() << "nobody sees \"" << step << "\"";
                save("way_" + nameOf(way.order));
                return;
            }
            rest();
            pass(0.5f); // what has just changed ignores a finger
            // Set just before the last tap, so that the steps before it are served as usual. A
            // refusal is a reply too, and the Ear hears it.
            if (isLast) server.fail(way.order, practice::Fault::Failing); // it is enough that he is asked
            touch(step);
        }
        rest();
        // Some attacks ask once more before the order goes out; without this press it would never
        // be sent.
        if (host.stage.sees("Attack all the same?")) press("WarpathArmyView_Attack");
        const bool isHeard = patiently([&] { return ear_->heard.contains(practice::replyTo(way.order)); });
        EXPECT_TRUE(isHeard) << "the server has not been asked";
        if (!isHeard) save("way_" + nameOf(way.order));
        // Otherwise the order would go on failing for later ways. The early returns above come
        // before the fault is set and have nothing to undo.
        server.fail(way.order, practice::Fault::None);
    }

private:
    void prepare(const Way& way) {
        constexpr RequestId kOfFighters[] = {messages.joinWar, messages.volunteer, messages.boostWar};
        const bool isFighter = std::ranges::count(kOfFighters, way.order) > 0;
        // exchange() stores the new state and hands back the old one, so an order goes out only
        // when he changes sides, not before each way.
        if (std::exchange(isFighter_, isFighter) != isFighter) {
            // Signing up waits for noon in summer; leaving needs no such wait.
            if (isFighter) wait(calendar::Summer, 12);
            SFGameSimulator::shared()->sendActionRequest(
                isFighter ? messages.signUpForWar : messages.leaveWar, 0);
            rest();
        }
        const std::span<const calendar::Hours> hours = way.opening.hours;
        // No hours means that the way is open at any time. Otherwise the first span decides, even
        // if there are more.
        if (!hours.empty() && !hours.front().hold(getGameHour())) {
            const int begin = hours.front().begin + 1;
            // The seasons are bits, and the lowest one set is taken: 0b0100 gives season 2. A
            // begin of 1200 minutes becomes 1201, which is 20:01, a minute inside the opening.
            wait(calendar::Season(std::countr_zero(unsigned(hours.front().seasons))), begin / 60, begin % 60);
        }
        const auto known =
            std::ranges::find(kCauses, way.order, [](const auto& cause) { return cause.order; });
        server.edit([&](Json::Value& document) {
            if (known != std::end(kCauses)) known->cause(*document["players"].begin());
            // Orders from 2800 to 2899 need a siege. Owner 3 is the legion that the lord belongs
            // to from the start, and 5 is another one that attacks it.
            if (int(way.order) / 100 != 28) return;
            Json::Value& sieges = document["realm"]["sieges"]; // only his legion's city is stormed tonight
            for (Json::Value& siege : sieges) siege["tonight"]["by"] = Json::arrayValue;
            sieges["0"]["ol"] = 3;
            sieges["0"]["tonight"]["by"][0] = 5;
        });
        if (const ModelTeam* const team = gameWorld()->getModelTeam(); !team->getMemberList().empty()) {
            SFGameSimulator::shared()->sendActionRequest(messages.disbandTeam, team->getTeamId());
            rest(); // else he would lead it to the next host
        }
        if (ui::named("more builders")) host.stage.back(); // else that panel takes the next tap
        goHome(*this);
        leaveBattles();
    }
    void leaveBattles() { // that came to him meanwhile
        const auto isThere = [&](const char* button) { return host.stage.sees(text(button)); };
        const char* const kSkips[] = {"FightView_Result", "MultiFightView_Result"};
        const auto isFighting = [&] { return std::ranges::any_of(kSkips, isThere); };
        // One round for each battle: skip to its result, go back, and give the next one 2 s to
        // show itself. The limit of nine keeps the test from hanging if they never stop.
        for (int i = 0; i < 9 && (isFighting() || isThere("FightView_Btn_Back")); ++i) {
            for (const char* const skip : kSkips) {
                if (isThere(skip)) skipUntil(skip, [&] { return isThere("FightView_Btn_Back"); });
            }
            press("FightView_Btn_Back");
            pass(2);
        }
    }
    void touch(const std::string& step) {
        // Things that take two taps on the same spot instead of one.
        constexpr const char* kCarried[] = {"piece", "worn piece", "hero in the line"};
        const Node* const thing = findStep(host.stage, step);
        // The box is copied before the first tap, since that tap may end the node it belongs to.
        const Rect box = thing->getWorldBox();
        if (step == "lever") return pull(host.stage, thing);
        // The button does nothing useful without a code, so one is written into the field first.
        // The offset turns the place on the screen into the one that write() expects.
        if (step == "PrizeView_Recieve")
            write(box.centre() + Point{0, 90} - adapterGetLeftBottomOffset(), "peach888"); // above it
        const int taps = std::ranges::count(kCarried, step) ? 2 : 1;
        for (int i = 0; i < taps; ++i) host.stage.tap(box.centre());
    }

    Ref<Ear> ear_;
    // Remembers what was last ordered; the server is not asked. It has to begin as false, because
    // a new lord has not signed up.
    bool isFighter_ = false; // in the war
};

// Each test walks the ways that begin so.
const struct Journey {
    // Becomes part of the test's name, so it may hold only letters, digits and underscores.
    const char* name;
    std::vector<std::string_view> beginnings;

    bool has(const Way& way) const {
        // The first step alone decides. The beginning "house" takes any way whose first step
        // starts with that word, whatever follows it.
        const std::string first = way.getSteps().front();
        return std::ranges::any_of(beginnings, [&](auto beginning) { return first.starts_with(beginning); });
    }
} kJourneys[] = {
    {"ThroughTheCastle", {"house", "cooldowns", "more orders"}},
    {"ToHeroes", {"heroes", "tavern", "gear"}},
    {"ToBattles", {"campaign", "world"}},
    {"ToGifts",
     {"gift", "quests", "chest", "BrightActiveView", "EveryDayRewardList", "ChouJiangView", "shop"}},
    {"ToOtherLords", {"arena", "legion"}},
    {"ToGreatEvenings", {"events"}},
};

class Ways : public testing::TestWithParam<Journey> {};

} // namespace

TEST_P(Ways, lead) {
    // One lord for the whole journey, so each way starts from what the ones before it have left.
    Walker player;
    for (const Way& way : ways()) {
        if (GetParam().has(way) && !std::ranges::count(kElsewhere, way.order)) player.go(way);
    }
}

// With no prefix the tests are called Ways.lead/ThroughTheCastle and so on, which makes a single
// journey easy to pick.
INSTANTIATE_TEST_SUITE_P(, Ways, testing::ValuesIn(kJourneys),
                         [](const auto& journey) { return std::string(journey.param.name); });

// A count of 0 means a way that no journey would walk, and 2 one that is walked twice. Whoever
// adds a way with a new first step has to add its beginning to kJourneys. The ways in kElsewhere
// are counted here too.
TEST(AllWays, belongToOneJourney) {
    for (const Way& way : ways())
        EXPECT_EQ(std::ranges::count_if(kJourneys, [&](const Journey& one) { return one.has(way); }), 1)
            << nameOf(way.order) << ": " << way.taps;
}
