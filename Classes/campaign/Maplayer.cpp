/*
 * Keeps the present map and its neighbours as pages side by side, and slides the whole layer to
 * turn to another. A turn sets target_, moves the layer and ends in arrive(), which makes the
 * target the present map, puts the layer back at zero and lays out the pages round it. Taps,
 * touches and turns that break into a slide call arrive() first, so that map_ is settled before a
 * new target is chosen. The tag of a page tells which map it shows.
 */
#include "Classes/campaign/Maplayer.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/actions/action.h"
#include "engine/input/touches.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"

using namespace engine;

namespace {

constexpr int kPages = 100; // tags

float pageWidth() {
    return adapterGetVisibleSize().width;
}

} // namespace

bool Maplayer::init(int map, const Callback& chosen) {
    if (!Layer::init()) return false;
    map_ = target_ = map;
    chosen_ = chosen;
    updateMaps();
    setTouchEnabled(true);
    notify_.addObserver(messages.campaignMap, this, &Maplayer::receiveMap,      //
                        messages.mapEntered, this, &Maplayer::updateModel,      //
                        messages.mapsChanged, this, &Maplayer::updateModel,     //
                        messages.campaignChanged, this, &Maplayer::updateModel, //
                        LocalMessage::BattleLeft, this, &Maplayer::updateModel, //
                        LocalMessage::TurnToMap, this, &Maplayer::receiveTurn,  //
                        LocalMessage::Tutor, this, &Maplayer::cmd_handder);
    notify_.attention(".playerInfo.gs", this, &Maplayer::updateModel); // may open the next map
    return true;
}

// --- the pages

MapPage* Maplayer::pageOf(int map) const {
    return getChildByTag<MapPage>(kPages + map);
}

// The present map at once; its neighbours, whose pictures are as large, before he can turn to them. Pages
// that stay keep their armies and their place.
void Maplayer::updateMaps() {
    constexpr float kMoment = 0.2f;
    // A copy, since removeChild() changes the list that the loop would run over.
    const std::vector<Ref<Node>> pages = getChildren();
    for (const Ref<Node>& page : pages) {
        if (std::abs(page->getTag() - kPages - map_) > 1) removeChild(page);
    }
    addPages(0);
    updateModel();
    scheduleOnce({this, &Maplayer::addPages, 1}, kMoment);
    SFGameSimulator::sendLocal(LocalMessage::ShowMap, map_);
}

// Adds the pages that are missing, then places all of them by their distance from map_: with map 3
// present and a width of 640, map 2 stands 640 to the left of the origin and map 4 as far to the
// right. Their height stays as it was scrolled.
void Maplayer::addPages(int around) {
    for (int map = std::max(0, map_ - around); map <= std::min(ModelWarpath::kLastMap, map_ + around);
         ++map) {
        if (!pageOf(map)) addChild(MapPage::create(map), 0, kPages + map);
    }
    for (const Ref<Node>& page : getChildren())
        page->setPosition(adapterGetdScnVisibleOrigin().x +
                              pageWidth() * float(page->getTag() - kPages - map_),
                          page->getPosition().y);
}

// The cast holds because this layer has no children but MapPages; anything else to be laid over
// the maps needs another parent.
void Maplayer::updateModel() {
    for (const Ref<Node>& page : getChildren()) static_cast<MapPage*>(page.get())->updateTroolList();
}

void Maplayer::receiveMap(SFActionEvent* event) {
    if (MapPage* const page = pageOf(json::as<ModelWarpath::Id>(event->getArgument(0))))
        page->updateTroolList();
}

// --- from map to map

void Maplayer::moveToLeft(bool next) {
    arrive(); // whoever taps again doesn't wait for the slide
    slideTo(next ? map_ + 1 : map_ - 1);
}

void Maplayer::turnTo(int map) {
    // The first call ends a slide that is under way; the second takes over the new target at once,
    // without one.
    arrive();
    target_ = std::clamp(map, 0, ModelWarpath::getFurthestMap());
    if (target_ != map_) Flourish::end();
    arrive();
}

void Maplayer::receiveTurn(SFActionEvent* event) {
    front_ = json::integer(event->getArgument(0));
    constexpr float kGlance = 0.1f;
    if (event->getArgument(1).asBool())
        schedule({this, &Maplayer::goOn}, kGlance);
    else
        turnTo(front_);
}

void Maplayer::goOn() {
    // Asked again at each glance until nothing holds him back. The next map is slid to; any other
    // is turned to at once.
    const bool isBusy = isHeld_ || touches().getUppermostWindow();
    if (isBusy || pageOf(map_)->isNewsOfPeaceDue() || Flourish::isShown()) return;
    unschedule({this, &Maplayer::goOn});
    if (front_ != map_ + 1) return turnTo(front_);
    slideTo(front_);
    isLed_ = true;
}

void Maplayer::slideTo(int map) {
    constexpr float kSeconds = 0.5f;
    const bool isClosed = map > ModelWarpath::getFurthestMap();
    if (isClosed && map <= ModelWarpath::kLastMap) FlyWordView::showFlyWord("WarpathView_NotBeatArmy");
    // A map that doesn't exist or isn't open yet is replaced by the present one, so the layer
    // glides back to zero from where a finger has dragged it. From map 2 to 3, at a width of 640,
    // it moves to -640.
    target_ = map < 0 || isClosed ? map_ : map;
    if (target_ != map_) Flourish::end(); // it speaks of this one
    addPages(1);
    runAction(act::sequence(act::easeOut(act::moveTo(kSeconds, {pageWidth() * float(map_ - target_), 0}), 3),
                            act::call({this, &Maplayer::arrive})));
}

void Maplayer::arrive() {
    stopAllActions();
    setPosition(0, 0);
    isLed_ = false;
    // exchange() gives the map that was present before: if it is the target he has stayed, and
    // neither the pages nor the stored setting change.
    if (std::exchange(map_, target_) == target_) return;
    unschedule({this, &Maplayer::goOn}); // he has gone by himself
    updateMaps();
    settings().setInt(gameWorld()->getModelPlayerInfo()->settingKey("WARPATH_MAP_ID"), map_);
}

// --- fingers

void Maplayer::registerWithTouchDispatcher() {
    // The buttons over it come later and so are asked before.
    touches().add(this, TouchPriority::Buttons, true);
}

// Whoever taps an army before he is led away from it, or meanwhile, stays with it.
bool Maplayer::ccTouchBegan(Touch* touch) {
    if (std::exchange(isHeld_, true)) return false;
    way_ = Nowhere;
    if (isLed_) {
        // The layer goes back first, so that the finger is measured against the map as it stood
        // before the slide. With the target set back as well, arrive() stays here.
        setPosition(0, 0);
        if (pageOf(map_)->armyAt(touch->getLocation())) target_ = map_;
    }
    arrive();
    return true;
}

void Maplayer::ccTouchMoved(Touch* touch) {
    const Point way = touch->getLocation() - touch->getStartLocation();
    const Point step = touch->getLocation() - touch->getPreviousLocation();
    if (way_ == Nowhere) {
        if (std::abs(way.x) <= kTapReach && std::abs(way.y) <= kTapReach) return;
        way_ = std::abs(way.x) > std::abs(way.y) ? Sideways : UpAndDown;
        // The neighbours may not be there yet, as updateMaps() leaves them for a moment later.
        addPages(1);
    }
    if (way_ == UpAndDown) {
        MapPage* const page = pageOf(map_);
        return page->scrollTo(page->getPosition().y + step.y);
    }
    const float farthest = pageWidth(); // the first and the last map have a neighbour on one side only
    setPosition(std::clamp(getPosition().x + step.x, map_ < ModelWarpath::kLastMap ? -farthest : 0,
                           map_ > 0 ? farthest : 0),
                0);
}

void Maplayer::ccTouchEnded(Touch* touch) {
    constexpr float kFarEnough = 160;
    isHeld_ = false;
    if (way_ == Nowhere) {
        Node* const army = pageOf(map_)->armyAt(touch->getLocation());
        if (!army) return;
        unschedule({this, &Maplayer::goOn});
        chosen_(army);
    } else if (way_ == Sideways) {
        // The whole way of the finger counts: 200 to the left turns to the next map, while after
        // 100 the present one slides back.
        const float way = touch->getLocation().x - touch->getStartLocation().x;
        slideTo(way < -kFarEnough ? map_ + 1 : way > kFarEnough ? map_ - 1 : map_);
    }
}

void Maplayer::ccTouchCancelled(Touch*) {
    isHeld_ = false;
    if (way_ == Sideways) slideTo(map_);
}

// --- the tutorial

void Maplayer::cmd_handder(SFActionEvent* event) {
    if (json::integer(event->getArgument(0)) != TutorOrder::WhereIs || !isRunning()) return;
    // Map 0 is the present one after this and so has its page, which pageOf(0) needs below.
    turnTo(0);
    const size_t place = size_t(json::integer(event->getArgument(1)));
    ui::tellPlace(pageOf(0)->showArmy(
        gameWorld()->getModelWarpath()->getWarpathRaw(0).getArmyRawListItem(place).getId()));
}
