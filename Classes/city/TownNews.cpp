#include "Classes/city/TownNews.h"

#include "Classes/city/TownLooks.h"
#include "Classes/city/TownYard.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/input/touches.h"
#include "engine/system/settings.h"
#include "rules/OpeningRules.h"

using namespace engine;
using namespace ui;

namespace {

using enum buildings::Building;

constexpr float kWay = 0.5f;        // seconds, to what is new and back
constexpr int kTown = 1, kCity = 2; // bits of the ground; those of the houses follow
constexpr int kHouses[] = {Academy, FarmLand, Granary, SilverMine, Workshop};
constexpr int bitOf(size_t house) {
    return 4 << house;
}

ModelMainCastle* castle() {
    return gameWorld()->getModelMainCastle();
}

std::string settingKey() {
    return gameWorld()->getModelPlayerInfo()->settingKey("TOWN_SEEN_");
}

bool isThere(int building, int hall) {
    if (building == FarmLand) return hall >= opening::kFields;
    if (building == SilverMine) return hall >= opening::kMines;
    return castle()->isBuildingExist(building);
}

int getGained() {
    const int hall = castle()->getBuilding(Hall).getLv(), stage = townlooks::getStage(hall);
    int gained = (stage > 0 ? kTown : 0) | (stage > 1 ? kCity : 0);
    for (size_t i = 0; i < std::size(kHouses); ++i) gained |= isThere(kHouses[i], hall) ? bitOf(i) : 0;
    return gained;
}

std::string inWords(int news) {
    std::string names;
    for (size_t i = 0; i < std::size(kHouses); ++i) {
        if (news & bitOf(i))
            names += (names.empty() ? "" : ", ") + castle()->getBuildingRaw(kHouses[i]).getName();
    }
    const std::string ground = news & kCity   ? text("TownNews_City")
                               : news & kTown ? text("TownNews_Town")
                                              : "";
    if (names.empty()) return ground;
    return (ground.empty() ? text("TownNews_New") : ground) + ": " + names;
}

void raiseHouse(Node* house) {
    townyard::raise(house, house->getContentSize().width, 40);
}

// A finger may wait for minutes beside the map: no new house can stay hidden so long.
bool isMapFree() {
    return !attention::isTaught() && !touches().getUppermostWindow() && !touches().isCurtainDown();
}

} // namespace

bool TownNews::init(const Parts& parts, const Callback& showGround) {
    if (!Layer::init()) return false;
    parts_ = parts;
    showGround_ = showGround;
    setTouchEnabled(true);
    attention::setOnLesson(false); // one of the game before; the tutorial tells it anew
    scheduleUpdate();
    return true;
}

// Whoever comes to this device for the first time knows his town, and whoever has raised a house knows that
// one: a window elsewhere may have led him there.
void TownNews::hear() {
    if (castle()->isNew() || !castle()->isBuildingExist(Hall)) return; // not from the server yet
    gained_ = getGained();
    if (shown_) return; // it is told with the rest
    seen_ = settings().getInt(settingKey(), -1);
    if (seen_ < 0) settings().setInt(settingKey(), seen_ = gained_);
    hideNews(false);
    for (size_t i = 0; i < std::size(kHouses); ++i) {
        if (castle()->getBuilding(kHouses[i]).getLv() > 1) seen_ |= bitOf(i);
    }
    hideNews(true);
}

int TownNews::getStage() const {
    const int seen = gained_ & seen_;
    return seen & kCity ? 2 : seen & kTown ? 1 : 0;
}

void TownNews::rebuild(Sprite* house) {
    rebuilt_.emplace_back(house);
}

void TownNews::grow(Sprite* thing) {
    thing->setVisible(false);
    grown_.emplace_back(thing);
}

void TownNews::hideNews(bool hides) {
    for (size_t i = 0; i < std::size(kHouses); ++i) {
        if (!(getNews() & bitOf(i))) continue;
        for (Node* const part : parts_(kHouses[i])) part->setVisible(!hides);
    }
}

void TownNews::update(float dt) {
    constexpr float kSettled = 0.4f; // a lesson comes first
    unseen_ -= dt;
    if (!shown_ && !getNews() && rebuilt_.empty() && grown_.empty()) return;
    const bool isFree = isMapFree();
    if (shown_ && !isFree) interrupt();
    free_ = isFree && !touches().isTouched() ? free_ + dt : 0;
    if (!isFree) return;
    for (const auto& house : std::exchange(rebuilt_, {})) {
        if (house) raiseHouse(house);
    }
    showNextThing(dt);
    if (!shown_ && getNews() && free_ >= kSettled) begin();
}

// One after the other, and many faster.
void TownNews::showNextThing(float dt) {
    constexpr float kPause = 0.25f, kAll = 1.5f;
    if ((pause_ -= dt) > 0 || grown_.empty()) return;
    pause_ = std::min(kPause, kAll / float(grown_.size()));
    if (grown_.front()) townyard::celebrate(grown_.front());
    grown_.erase(grown_.begin());
}

// --- the moment

// Once told it isn't told again in another run of the game, whatever comes between.
void TownNews::begin() {
    constexpr float kStay = 1.7f, kEdge = 90, kBar = 150; // nearer to them a house is hardly seen
    shown_ = getNews();
    attention::isOnTown = true;
    settings().setInt(settingKey(), gained_);
    home_ = map()->getPosition();
    const Size seen = adapterGetVisibleSize();
    const Rect room(adapterGetdScnVisibleOrigin() + Point{kEdge, kBar},
                    {seen.width - 2 * kEdge, seen.height - kEdge - kBar});
    std::vector<Point> places;
    for (size_t i = 0; i < std::size(kHouses); ++i) {
        if (shown_ & bitOf(i)) places.push_back(castle()->getPosition(kHouses[i]) * 2);
    }
    Point middle;
    for (const Point place : places) middle = middle + place * (1 / float(places.size()));
    const bool isSeen =
        std::ranges::all_of(places, [&](Point place) { return room.contains(map()->toWorld(place)); });
    if (!isSeen) moveMap(map()->boundLayerPos(room.centre() - middle * map()->getScale()));
    runAction(act::sequence(act::wait(isSeen ? 0 : kWay), act::call({this, &TownNews::raise}),
                            act::wait(kStay), act::call({this, &TownNews::goBack}), act::wait(kWay + 0.1f),
                            act::call({this, &TownNews::end})));
}

void TownNews::showAtOnce() {
    hideNews(false);
    settings().setInt(settingKey(), seen_ = gained_);
    showGround_(this);
}

void TownNews::raise() {
    const int news = getNews();
    showAtOnce();
    for (size_t i = 0; i < std::size(kHouses); ++i) {
        if (news & bitOf(i)) raiseHouse(parts_(kHouses[i]).front());
    }
    Flourish::show({.picture = "", .title = inWords(news), .words = {}});
}

void TownNews::moveMap(Point to) {
    constexpr float kGlance = 0.3f; // until he has seen what lies there
    cameFrom_ = map()->getPosition();
    unseen_ = kWay + kGlance;
    map()->runAction(act::easeOut(act::moveTo(kWay, to), 2));
}

void TownNews::goBack() {
    if (map()->getPosition() != home_) moveMap(home_);
}

void TownNews::stop() {
    shown_ = 0;
    attention::isOnTown = false;
    stopAllActions();
    map()->stopAllActions();
}

void TownNews::end() {
    if (!shown_) return;
    stop();
    if (getNews()) raise(); // he has tapped on the way there
}

// Something lies over the map now. What has not risen yet waits until he is back.
void TownNews::interrupt() {
    stop();
    map()->setPosition(home_);
}

// --- whoever is in a hurry

void TownNews::registerWithTouchDispatcher() {
    touches().addListener(this, TouchPriority::Sparkles);
}

// He means the house that stood under his finger before the map began to move.
bool TownNews::ccTouchBegan(Touch*) {
    if (shown_ && unseen_ > 0) map()->setPosition(cameFrom_);
    end();
    return false;
}

void TownNews::onExit() {
    attention::isOnTown = false;
    Layer::onExit();
}
