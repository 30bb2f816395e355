/*
 * Checks that the game neither grows nor gets stuck when it is played for long, in three ways:
 * days lived in the castle, rounds through its windows with the buttons pressed, and taps at
 * random. The first two take a count() before and after, and compare() puts into words what has
 * grown beyond its allowance. Troubles met on the way go through complain() into trouble_, which
 * is added to that verdict. An empty string means that nothing was found.
 */
#include "tests/players/resident.h"

#include "Classes/advice/KnownChoices.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/SFForm.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "engine/application.h"
#include "engine/input/touches.h"
#include "engine/system/notices.h"
#include "practice/world.h"
#include "rules/Messages.h"
#include "tests/players/monkey.h"

#include <algorithm>
#include <climits>
#include <malloc.h>

using namespace engine;

namespace {

// What other players, the services and the calendar send without being asked.
constexpr struct {
    ReplyId message;
    // JSON text, parsed anew each time strike() pushes it.
    const char* msg;
} kNews[] = {
    {messages.newMail, "[1]"},                                                  // a mail
    {messages.dailyQuests, R"([{"ai": 1, "cl": [{"lv": 1, "ft": 1}]}])"},       // the day's quest is done
    {messages.legionApplicants, R"([0, 0, 0, 1, [{"ai": 4, "na": "Guan"}]])"},  // who would join the legion
    {messages.quests, R"([{"al": [{"id": 1, "ic": 1}, {"id": 2, "ic": 0}]}])"}, // quests
    {messages.target, R"([0, {"id": 101, "ts": 1}])"},                          // the target is reached
    {messages.vipBagWaits, "[]"},                                               // a gift of the shop
    {messages.effects, R"([[{"id": 1, "time": 3600}]])"},                       // an item works for a while
};

// Counts the node itself too, so a lone node gives 1. It must not be null.
int countNodes(const Node* node) {
    int count = 1;
    for (const Ref<Node>& child : node->getChildren()) count += countNodes(child);
    return count;
}

// What the game has on its heap. The server lives here too, and remembers more each day; but its threads have
// heaps of their own, which are listed after the first one.
int countKilobytes() {
    char* text = nullptr;
    size_t size = 0;
    FILE* const list = open_memstream(&text, &size);
    malloc_info(0, list);
    // The text and its size are valid only once the stream is flushed or closed.
    std::fclose(list);
    const std::string_view all(text, size);
    const std::string heap(all.substr(0, all.find("</heap>")));
    std::free(text);
    const auto bytes = [&heap](const char* kind) {
        constexpr std::string_view kSize = "size=\"";
        // Finds the first size after the given kind. A kind that isn't listed gives 0, since a
        // search from npos finds nothing.
        const size_t place = heap.find(kSize, heap.find(kind));
        return place == heap.npos ? 0 : std::atoll(heap.c_str() + place + kSize.size());
    };
    // Large blocks are mapped on their own, outside the heap that malloc_info lists, and have to
    // be added.
    const int64_t large = int64_t(mallinfo2().hblkhd);
    // What the heap holds, less its free pieces: 8192 KB held, 192 fast and 1000 other free ones,
    // and 500 mapped make 7500.
    return int((bytes("system type=\"current\"") - bytes("total type=\"fast\"") -
                bytes("total type=\"rest\"") + large) /
               1024);
}

} // namespace

Resident::Resident() : Traveller(kShapes[0], 60) {
    server.edit([](Json::Value& document) {
        Json::Value& lord = *document["players"].begin();
        practice::merge(lord, json::parse(R"({
            "playerInfo": {"gs": 12000, "legionId": 3, "gl": 5000, "sl": 2000000, "fd": 500000, "sn": 200000,
                           "jg": 20000, "ww": 5000, "jl": 200},
            "legion": {"si": {"lo": 0}},
            "goods": {"5001": 3, "5002": 3, "5003": 3, "5005": 3, "5101": 3, "5201": 3}})"));
        // Replaces whatever buildings he had, so that these nine are the whole list.
        Json::Value& buildings = lord["castle"]["bl"] = Json::arrayValue;
        for (const int id : {0, 2, 6, 7, 8, 10, 11, 15, 19}) {
            Json::Value building;
            building["rid"] = id;
            building["lv"] = 60;
            buildings.append(building);
        }
        Json::Value& items = lord["equip"]["el"];
        for (const int row : {1, 2, 3, 4, 5, 6, 7, 13, 20, 26, 5001}) {
            Json::Value item = json::parse(R"({"pn": 0, "egn": "", "rf": [], "lv": 10, "ddl": 0})");
            item["rid"] = row;
            // The ids run up to 10000 + 5001 = 15001, and nextItem below is set beyond them.
            item["id"] = 10000 + row;
            items.append(item);
        }
        lord["nextItem"] = 20000;
    });
    wait(calendar::Spring, 12);
    ActiveOption::openCastleView();
    pass(3);
}

void Resident::live(float days, float speed) {
    // Seconds of the game in a frame, at sixty frames to a second. A speed of 600 makes it 10
    // seconds, and an hour takes 360 frames.
    const float frame = speed / 60;
    for (const double end = hours_ + 24 * double(days); hours_ < end;) {
        if (isBusy()) rest(); // the wire is no faster than ever
        const int hour = int(hours_);
        host.stage.frame(frame);
        hours_ += double(frame) / 3600;
        // Strikes once when the whole hour changes. A frame longer than an hour, from a speed
        // above 216000, would pass over some hours.
        if (int(hours_) != hour) strike(int(hours_));
    }
}

void Resident::strike(int hour) {
    // Differs from the hour before, so the bar can show it only after it has heard of the change:
    // 1013 at hour 13, and 1000 again at midnight.
    const int goods = 1000 + hour % 24;
    for (const auto& [message, msg] : kNews) server.push(message, json::parse(msg));
    edit([goods](Json::Value& lord) {
        for (const char* good : {"gl", "sl", "fd", "sn", "jg", "ww"}) lord["playerInfo"][good] = goods;
    });
    if (!patiently([&] { return host.stage.sees(formatString("%'d", goods)); }))
        complain("the bar is late", hour);
    // In a day each of the three visits comes four times, at different hours: the castle is left
    // at 0, 6, 12 and 18, the events are seen at 1, 7, 13 and 19, the hall at 3, 9, 15 and 21.
    if (hour % 6 == 0) travel();
    if (hour % 6 == 3) visitHall(hour);
    if (hour % 6 == 1) visitEvents();
    if (isBusy()) complain("busy", hour);
    if (!complaint().empty()) complain(complaint(), hour);
}

void Resident::complain(const std::string& what, int hour) {
    // Keeps the first trouble; later ones are dropped, as they may well follow from it.
    if (trouble_.empty()) trouble_ = formatString("%s after %d hours", what, hour);
}

void Resident::travel() {
    // Goes through an empty scene, so that the castle is entered from elsewhere and not from
    // itself.
    SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true);
    pass(0.5f);
    ActiveOption::openCastleView();
    pass(2);
    rest();
}

void Resident::visitHall(int hour) {
    constexpr int kHall = 300;
    constexpr Point kLevy{267, 148};
    rest();
    host.stage.tap(host.stage.find(kHall));
    tapAt(kLevy);
    if (!sees("TaxView_Levy")) complain("no way to the levy", hour);
    rest();
    host.stage.back();
}

void Resident::visitEvents() {
    // Each window is closed before the next one opens, so that none is left to be counted as
    // growth.
    for (const char* const window : {"LargeActivityPage", "KindomFightKingView", "KindomFightPanelView"}) {
        rest();
        ActiveOption::openOver(window);
        rest();
        host.stage.back();
    }
}

// The smallest numbers of many frames are taken, since passing things such as effects come and go.
// The order matters: the same hour of day first, then quiet, then empty caches, and the heap last.
Resident::Household Resident::count() {
    const auto tidyUp = [] { // what is kept at hand, within limits, doesn't count
        frames().removeSpare(0);
        textures().removeUnused();
        // Sets the limit to zero and hands the result straight back as the new limit, so zero
        // lasts only for a moment.
        Image::keepLoaded(Image::keepLoaded(0));
        KnownBattles::shared()->destory();
        KnownChoices::shared()->destory();
    };
    wait(12, 0); // at dusk the ground is painted anew, which takes a picture more
    rest();
    tidyUp();
    fonts().clearPages();
    Household least{INT_MAX, INT_MAX, 0, 0};
    for (int second = 0; second < 100; ++second) {
        host.stage.frame(1);
        // Objects and nodes each keep their own minimum, which may come from different frames.
        least.objects = std::min(least.objects, Object::countAlive());
        least.nodes = std::min(least.nodes, countNodes(director().getScene()));
    }
    // Observers are looked up by name, here the numbers from -1000 to 13999 written as text; one
    // under another name isn't counted.
    for (int id = -1000; id < 14000; ++id) least.observers += notices().count(convertToString(id));
    tidyUp();             // the town may have changed its picture meanwhile
    host.stage.picture(); // the renderer gives memory back when it draws
    least.kilobytes = countKilobytes();
    return least;
}

std::string Resident::compare(const Household& before, const Household& after, int allowed, int kilobytes) {
    std::string grown;
    const auto look = [&](const char* what, int then, int now, int room) {
        std::printf("%s: %d, later %d\n", what, then, now);
        // Shrinking is no trouble, and growth counts only beyond the room: with 3 allowed, 100 may
        // become 103, but 104 is reported.
        if (now > then + room) grown += formatString("%s: %d, then %d. ", what, then, now);
    };
    look("objects", before.objects, after.objects, allowed);
    look("nodes", before.nodes, after.nodes, allowed);
    look("observers", before.observers, after.observers, 0);
    look("KB", before.kilobytes, after.kilobytes, kilobytes);
    return grown;
}

std::string Resident::spendAYear(float speed) {
    constexpr int kDays = 4, kNoise = 256; // KB: what is drawn has a list that doubles when it is full
    const Household before = count();
    live(kDays, speed);
    // The allowance is 3 for four days, so whatever stays behind once a day makes 4 and is
    // reported. Observers have no allowance at all.
    return compare(before, count(), kDays - 1, kNoise) + trouble_; // one a day is too much
}

// --- all that there is to see

// A button as a player knows it: what it stands in, what it says, and where.
std::string Resident::pathOf(const MenuItem& button) const {
    const auto* const item = dynamic_cast<const SFMenuItemImage*>(&button);
    const Point place = button.getWorldBox().centre();
    std::string path;
    std::string_view last;
    for (const Node* node = button.getParent(); node; node = node->getParent()) {
        const std::string_view name = typeid(*node).name();
        // Mangled names of types in the engine's namespace begin with N6engine and are left out,
        // as they tell little about the place. A type that directly follows itself is named once.
        if (!name.starts_with("N6engine") && name != last) path += " " + std::string(name);
        last = name;
    }
    // Places are rounded to steps of 8, so that a button that moves slightly within a step keeps
    // its name: 264 to 271 all give 33.
    return formatString("%s %d %d,%d%s",
                        item && item->getCaption() ? item->getCaption()->getString().c_str() : "",
                        button.getTag(), int(place.x) / 8, int(place.y) / 8, path.c_str());
}

namespace {

// The first text that runs over the frame of its window. Lists cut theirs.
std::string findTooLong(const Node& node, const SFForm* window) {
    constexpr float kFrame = 8;
    // Passes over the whole branch, children included.
    if (node.isHidden() || node.isClipping()) return "";
    // A form inside another becomes the measure for itself and what lies below it. Text outside of
    // any form isn't measured.
    if (const auto* const form = dynamic_cast<const SFForm*>(&node)) window = form;
    const auto* const text = dynamic_cast<const TextNode*>(&node);
    if (window && text && !text->getString().empty()) {
        const Rect words = node.getWorldBox(), frame = window->getContainer()->getWorldBox();
        // Only the sides are looked at, not top and bottom. In a frame from 100 to 500 the words
        // must stay between 108 and 492.
        if (words.left() < frame.left() + kFrame || words.right() > frame.right() - kFrame)
            return text->getString();
    }
    for (const Ref<Node>& child : node.getChildren()) {
        const std::string found = findTooLong(*child, window);
        if (!found.empty()) return found;
    }
    return "";
}

} // namespace

void Resident::pressAll(const char* place) {
    constexpr int kMostPresses = 500, kMostBacks = 12;
    int presses = 0;
    // Each turn does one thing: press a new button, else leave a battle, else go back, else stop.
    // The limit on backs is for those in a row, as a press sets it to 0 again.
    for (int backs = 0; presses < kMostPresses && backs < kMostBacks;) {
        rest();
        // Asked for anew each turn, because a tap may have destroyed the buttons of the last one.
        const std::vector<const MenuItem*> known = buttons();
        const auto next = std::ranges::find_if(known, [this](const MenuItem* button) {
            return !leavesAt(button->getWorldBox().centre()) && !pressed_.contains(pathOf(*button));
        });
        if (next != known.end()) {
            backs = 0;
            ++presses;
            // Noted before the tap, which may take the button away along with its window.
            pressed_.insert(pathOf(**next));
            host.stage.tap((*next)->getWorldBox().centre());
            pass(0.5f);
        } else if (host.stage.tap(text("FightView_Result")) || host.stage.tap(text("FightView_Btn_Back"))) {
            // A battle has no new button left, so it is left by its own words before any going
            // back is tried.
            pass(2);
        } else if (touches().getUppermostWindow()) {
            ++backs;
            host.stage.back();
            pass(0.5f);
        } else {
            break;
        }
        if (!complaint().empty()) complain(place + (": " + complaint()), int(hours_));
        const auto seekTooLong = [this] { return findTooLong(*host.stage.getScene(), nullptr); };
        // A window that slides in may stand outside its frame for a moment, so a text counts only
        // if it is still too long a second later.
        if (!seekTooLong().empty()) pass(1); // it may only be on its way in
        const std::string tooLong = seekTooLong();
        if (!tooLong.empty()) complain(formatString("%s: too long: %s", place, tooLong), int(hours_));
    }
    // Reached when there was nothing left to do or a limit ran out; a window that is still open is
    // a trouble in either case.
    if (const Node* const window = touches().getUppermostWindow())
        complain(formatString("%s: nothing closes %s", place, typeid(*window).name()), int(hours_));
}

namespace {

constexpr int kSieged = 0;

// The building is a template argument because Place::open is a plain function pointer that takes
// none.
template <int kBuilding>
void openBuilding() {
    SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, kBuilding);
}

using Building = buildings::Building;
struct Place {
    const char* name;
    void (*open)();
    calendar::Season season = calendar::Spring;
    int hour = 0, minute = 0; // 0: whenever he comes there
};
// The order counts: the sign-up at noon in spring comes before the siege at 20:05, and the later
// seasons follow in turn.
constexpr Place kPlaces[] = {
    {"castle", [] {}, calendar::Spring, 14, 30},
    {"hall", openBuilding<Building::Hall>},
    {"barracks", openBuilding<Building::Barracks>},
    {"armoury", openBuilding<Building::Armoury>},
    {"folk", openBuilding<Building::FolkHouses>},
    {"academy", openBuilding<Building::Academy>},
    {"granary", openBuilding<Building::Granary>},
    {"counting", openBuilding<Building::CountingHouse>},
    {"treasury", openBuilding<Building::Treasury>},
    {"workshop", openBuilding<Building::Workshop>},
    {"recruit", [] { hooks::ArmyView::switchTableViewRecruit(); }},
    {"formation", [] { hooks::ArmyView::switchTableViewFormation(); }},
    {"heroes", [] { ActiveOption::openOver("HeroNewView"); }},
    {"events", [] { ActiveOption::openOver("LargeActivityPage"); }},
    {"settings", [] { ActiveOption::openOver("QuestionTab"); }},
    {"shop", ActiveOption::openShop},
    {"vip", [] { ActiveOption::openOver("VipShopView"); }},
    {"legion", ActiveOption::openLegion},
    {"arena", ActiveOption::openArenaView},
    {"inherit", ActiveOption::openInherit},
    {"lottery", [] { ActiveOption::openOver("ChouJiangView"); }},
    {"bright", [] { ActiveOption::openOver("BrightActiveView"); }},
    {"everyday", [] { ActiveOption::openOver("EveryDayRewardList"); }},
    {"chat", [] { ActiveOption::openOver("ChatRoomView"); }},
    {"mail", [] { ActiveOption::openOver("MailViewTab"); }},
    {"campaign", ActiveOption::openBattleView},
    {"world", ActiveOption::openWorldView},
    {"local",
     [] {
         ActiveOption::openWorldView();
         hooks::LocalMapView::open(102, 0);
     }},
    {"farm", ActiveOption::openFarmView},
    {"silver", ActiveOption::openSilverView},
    {"sign-up",
     [] {
         ActiveOption::openWorldView();
         SFGameSimulator::shared()->sendActionRequest(messages.signUpForSiege, kSieged, true);
     },
     calendar::Spring, 12, 0}, // before others take the places
    {"siege",
     [] {
         ActiveOption::openWorldView();
         SFGameSimulator::shared()->sendActionRequest(messages.joinSiege, kSieged);
         hooks::SeigeTeamView::open(kSieged);
     },
     calendar::Spring, 20, 5},
    {"war hub", [] { ActiveOption::openOver("LargeActivityPage"); }, calendar::Summer, 12, 0},
    {"war", [] { ActiveOption::openOver("KindomFightPanelView"); }, calendar::Summer, 21, 5},
    {"mines", [] { SFGameSimulator::shared()->getSceneMgr()->open("mineFightView", "MineFightView"); },
     calendar::Autumn, 21, 5},
    {"arena day", ActiveOption::openArenaView, calendar::Winter, 21, 0},
};

} // namespace

void Resident::seeEverything() {
    // Taken once, at the first round. Later rounds put the same player back, so that they begin
    // alike and their counts can be compared.
    if (before_.isNull()) before_ = *server.document()["players"].begin();
    server.edit([this](Json::Value& document) {
        *document["players"].begin() = before_;
        // The siege belongs to the realm and not to the player, so putting him back doesn't undo
        // it.
        document["realm"]["sieges"][std::to_string(kSieged)]["ol"] = 0;
    });
    pass(1);
    // Forgotten at the start of a round but not between places: a button met again under the same
    // path isn't pressed twice.
    pressed_.clear();
    for (const Place& place : kPlaces) {
        if (place.hour) wait(place.season, place.hour, place.minute);
        place.open();
        pass(2);
        pressAll(place.name);
        ActiveOption::openCastleView();
        pass(2);
    }
}

std::string Resident::seeEverythingAgain(int rounds) {
    constexpr int kNoise = 64; // KB a round
    // Two rounds go uncounted, so that what is loaded once and then kept is there before the first
    // count.
    seeEverything();
    seeEverything();
    const Household before = count();
    for (int i = 0; i < rounds; ++i) seeEverything();
    // The room for memory grows with the rounds, 192 KB for three, but the 8 objects and nodes are
    // for all rounds together.
    return compare(before, count(), 8, kNoise * rounds) + trouble_;
}

// --- taps at random

std::string Resident::monkeyAbout(int taps, uint32_t seed) {
    constexpr int kAPlace = 50, kACall = 40, kABreak = 300; // taps, more or less
    Monkey monkey(*this, seed);
    // Ends early once the monkey is stuck, and its words for that are the result; they are empty
    // when it never was.
    for (int i = 0; i < taps && monkey.getStuck().empty(); ++i) {
        // True at 0 as well, so the first tap already has a place chosen by luck. The castle isn't
        // opened in between, so a place may open over whatever the last taps left.
        if (i % kAPlace == 0) {
            const Place& place = kPlaces[monkey.luck(int(std::size(kPlaces)))];
            if (place.hour) wait(place.season, place.hour, place.minute);
            place.open();
        }
        monkey.act();
        if (monkey.luck(kACall) == 0) {
            // About once in forty taps the application goes to the background for less than thirty
            // seconds, as with a phone call.
            SFGameSimulator::shared()->enterBackground();
            pass(float(monkey.luck(30)));
            SFGameSimulator::shared()->enterForeground();
        }
        if (monkey.luck(kABreak) == 0) {
            // The connection breaks in the middle of whatever the taps began, and he has to get
            // back into his castle before they go on.
            loseConnection();
            comeBack();
        }
    }
    return monkey.getStuck();
}
