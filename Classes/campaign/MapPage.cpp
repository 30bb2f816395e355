#include "Classes/campaign/MapPage.h"

#include "Classes/campaign/MapLand.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TownLight.h"
#include "engine/input/touches.h"
#include "engine/system/files.h"
#include "engine/system/settings.h"
#include "rules/CampaignRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr float kWidth = 960; // of all pictures
constexpr int kSnowy = 2;     // the map that lies in deep snow
constexpr float kHeader = 44; // so much of the bar above them hides what lies below it everywhere

const ModelWarpathMapRaw& rowOf(int map) {
    return gameWorld()->getModelWarpath()->getWarpathRaw(map);
}

float topOfScreen() {
    return adapterGetdScnVisibleOrigin().y + adapterGetVisibleSize().height;
}

// The land in peace, under the banners of the player's kingdom.
void raiseBanners(Sprite* land, int map) {
    const std::string banners = formatString("map_banners_%d.webp", map);
    if (!files().exists(banners)) return; // nobody has any there
    const Cloth ours = Cloth(gameWorld()->getModelPlayerInfo()->getKindomId());
    add(land, Sprite::createWithFrame(dyed(banners, ours)), {.from = Centre});
}

// Whether he has seen the war there, but not yet its end.
std::string warKey(int map) {
    return gameWorld()->getModelPlayerInfo()->settingKey(formatString("WAR_%d_", map));
}

} // namespace

bool MapPage::init(int map) {
    if (!Sprite::init()) return false;
    map_ = map;
    for (const char* sheet : {"nextArmy.plist", "now.plist"}) frames().loadSheet(sheet);
    const Size screen = adapterGetVisibleSize();
    isAtPeace_ = isWon();
    setPicture(formatString(isAtPeace_ ? "map_won_%d.webp" : "map_%d.webp", map));
    setColor(map == kSnowy ? townlight::overSnow() : townlight::overLand());
    setAnchor(0, 1);
    setScale(screen.width / kWidth);
    // An upright phone sees beyond the map, the cloth on which it lies.
    if (getContentSize().height * getScale() < screen.height) {
        add(this, picture("map_bg.webp"), {.anchor = UpLeft});
        add(this, panel("hr_line.png", {kWidth, 6}), {.anchor = MiddleLeft});
    }
    fields_ = add(this, Node::create(), {.z = 1});
    armies_ = add(this, Node::create(), {.z = 2});
    if (isAtPeace_) showPeace();
    scrollTo(0);
    updateTroolList();
    return true;
}

Point MapPage::placeOf(const ModelWarpathArmyRaw& army) const {
    return {float(army.getPosX()), getContentSize().height - float(army.getPosY())};
}

// An army's name and stars, below its mark.
Rect MapPage::wordsOf(const ModelWarpathArmyRaw& army) const {
    constexpr Size kWords{76, 36};
    constexpr float kMark = 76;
    return {placeOf(army) - Point{0, kMark + kWords.height + 2}, kWords};
}

// --- from war to peace

// Whatever host may still roam there: that one waits for many lords.
bool MapPage::isWon() const {
    const ModelWarpath* campaign = gameWorld()->getModelWarpath();
    if (map_ < campaign->getFurthestMap()) return true;
    return campaign->isMapExist(map_) &&
           std::ranges::all_of(rowOf(map_).getArmyRawList(), [&](const auto& army) {
               return army.getType() == campaign::kLegion ||
                      campaign->getMapById(map_).isDefeated(army.getId());
           });
}

bool MapPage::isInSight() const {
    return std::abs(toWorld({0, 0}).x - adapterGetdScnVisibleOrigin().x) < 1;
}

bool MapPage::isNewsOfPeaceDue() const {
    return isWon() && settings().getBool(warKey(map_));
}

// Not while a battle or a window covers it.
bool MapPage::isWatched() const {
    return isShown() && !touches().getUppermostWindow();
}

void MapPage::awaitHim() {
    if (!isWatched()) return;
    unschedule({this, &MapPage::awaitHim});
    updateTroolList();
}

// Round those whom he beats it begins when he looks. Who has beaten the last one of them finds it everywhere:
// somebody may speak of it as soon as he is back.
void MapPage::bringPeace() {
    constexpr float kDawn = 1.2f, kGlance = 0.1f;
    if (isAtPeace_) return;
    std::vector<bool> beaten;
    if (!isWon()) {
        const ModelWarpathMap& map = gameWorld()->getModelWarpath()->getMapById(map_);
        for (const auto& army : rowOf(map_).getArmyRawList()) beaten.push_back(map.isDefeated(army.getId()));
        if (beaten == beaten_ || std::ranges::count(beaten, true) == 0) return;
        if (isTold_ && !isWatched()) return schedule({this, &MapPage::awaitHim}, kGlance);
    }
    endDawn();
    isAtPeace_ = isWon();
    beaten_ = beaten;
    dawn_ = isAtPeace_ ? picture(formatString("map_won_%d.webp", map_))
                       : Sprite::create(landAfter(map_, beaten_));
    add(this, dawn_.get(), {.from = Centre})->setColor(getColor());
    if (isAtPeace_) raiseBanners(dawn_.get(), map_);
    if (!isTold_ || !isWatched()) return endDawn();
    dawn_->setCascadeOpacity(true);
    dawn_->setOpacity(0);
    dawn_->runAction(act::sequence(act::fadeIn(kDawn), act::call({this, &MapPage::endDawn})));
}

void MapPage::endDawn() {
    if (!dawn_) return;
    setFrame(Frame::create(dawn_->getTexture()));
    std::exchange(dawn_, nullptr)->removeFromParent();
    showPeace();
}

// Whoever travels comes as far as the last army that is beaten.
void MapPage::showPeace() {
    if (isAtPeace_) raiseBanners(this, map_);
    const std::vector<int>& steps = rowOf(map_).getRoad();
    std::vector<Point> road;
    for (size_t i = 0; i + 1 < steps.size(); i += 2)
        road.push_back({float(steps[i]), getContentSize().height - float(steps[i + 1])});
    if (!isAtPeace_ && !road.empty()) {
        constexpr Point kFoot{38, -66}; // of its mark
        const auto beyond = std::find(beaten_.rbegin(), beaten_.rend(), true).base();
        const size_t last = size_t(beyond - beaten_.begin()) - 1;
        const Point end = placeOf(rowOf(map_).getArmyRawListItem(last)) + kFoot;
        const auto nearest =
            std::ranges::min_element(road, {}, [=](Point step) { return (step - end).length(); });
        road.erase(nearest + 1, road.end());
    }
    std::vector<Rect> words;
    for (const auto& army : rowOf(map_).getArmyRawList()) words.push_back(wordsOf(army));
    if (people_)
        people_->lengthen({road, words});
    else if (road.size() > 1)
        people_ = add(this, MapPeople::create({road, words}), {.z = 1});
}

void MapPage::tellOfPeace() {
    const bool isCalled = touches().getUppermostWindow() || !isInSight();
    if (std::exchange(wasCalled_, isCalled) || isCalled) return; // the chest comes right after a farewell
    unschedule({this, &MapPage::tellOfPeace});
    settings().setBool(warKey(map_), false);
    AudioManager::shared()->playEffect(sound::kLevelUp);
    Flourish::show(
        {.picture = "",
         .title = text("MapPage_Peace"),
         .words = {text("MapPage_NoMoreFire", text(formatString("GameStepDefine_Force%d", map_ + 1))),
                   text("MapPage_PeopleReturn")},
         .high = 140});
}

// --- the armies

void MapPage::updateTroolList() {
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    if (isNewsOfPeaceDue()) {
        constexpr float kGlance = 0.5f; // a window may follow another one
        schedule({this, &MapPage::tellOfPeace}, kGlance);
    }
    if (isWon() || campaign->isMapExist(map_)) bringPeace();
    if (!campaign->isMapExist(map_)) {
        if (map_ <= campaign->getFurthestMap()) campaign->wantMap(map_);
        return;
    }
    if (!isWon()) settings().setBool(warKey(map_), true);
    const ModelWarpathMap& map = campaign->getMapById(map_);
    const auto& armies = rowOf(map_).getArmyRawList();
    if (chance_) chance_->removeFromParent(false); // it goes on
    armies_->removeAllChildren();
    fields_->removeAllChildren();
    for (size_t place = 0; place < armies.size(); ++place) {
        if (const ModelWarpathDefeated* beaten = map.getDefeatedArmy().find(armies.at(place).getId()))
            addArmy(place, MapMark::Beaten, beaten->getStar());
    }
    isTold_ = true;

    const size_t next = map.getNextPlace();
    if (next >= armies.size()) return showChance(0);
    addArmy(next, MapMark::Next);
    showChance(map.getNextFoe());
    const int last = next > 0 ? armies.at(next - 1).getId() : campaign::getStepBefore(map_);
    if (next + 1 < armies.size() && armies.at(next + 1).getVisiableKeyArmyId() <= last)
        addArmy(next + 1, MapMark::Beyond);
    if (std::exchange(next_, armies.at(next).getId()) != next_) showArmy(next_);
}

void MapPage::addArmy(size_t place, MapMark state, int stars) {
    const ModelWarpathArmyRaw& army = rowOf(map_).getArmyRawListItem(place);
    const Node* const mark = add(armies_, createMapMark(map_, place, state, stars),
                                 {.at = placeOf(army), .anchor = UpLeft, .tag = army.getId()});
    if (state == MapMark::Next)
        townlight::kindle(armies_, mark->getBoundingBox().centre() - Point{16, 8}, 240);
    if (state == MapMark::Beaten) addFarm(place);
}

// Where an army has stood his flag flies over a plot of land. He sees how it comes. Neighbours differ, and
// not everywhere somebody tills it: in snow only wood and hay wait there.
void MapPage::addFarm(size_t place) {
    constexpr float kRise = 0.5f, kStroke = 0.12f;
    constexpr int kStrokes = 8, kTilled = 3;
    const ModelWarpathArmyRaw& army = rowOf(map_).getArmyRawListItem(place);
    const bool isNews = isTold_ && !isAtPeace_ && !farms_.contains(army.getId());
    if (isNews && !isWatched()) return;
    farms_.insert(army.getId());
    const Cloth ours = Cloth(gameWorld()->getModelPlayerInfo()->getKindomId());
    const Point middle = placeOf(army) + Point{38, -46};
    constexpr const char* kPlots[][2] = {{"post_beaten.png", "post_beaten_reaped.png"},
                                         {"post_beaten_wood.png", "post_beaten_hay.png"}};
    const char* const plot = kPlots[map_ == kSnowy][place % 2];
    Sprite* const farm = add(fields_, Sprite::createWithFrame(dyed(plot, ours)), {.at = middle});
    if (map_ != kSnowy && place % kTilled == 0) {
        Animation* const strokes = Animation::create(kStroke);
        for (size_t i = 0; i < kStrokes; ++i) // nobody hoes in step with another
            strokes->add(formatString("farmer_%d.png", int((place + i) % kStrokes) + 1));
        // in one layer: all of them are drawn in one go
        add(fields_, picture("farmer_1.png"), {.at = middle + Point{36, -14}, .z = 1})
            ->runAction(act::loop(strokes));
    }
    if (!isNews) return;
    farm->setScale(1, 0);
    farm->runAction(act::easeOut(act::scaleTo(kRise, 1, 1), 2));
}

// What is known of them stays when the map is told anew. 0: nobody waits there whom one lord can beat.
void MapPage::showChance(int army) {
    if (!chance_ || chance_->getArmy() != army) chance_ = army ? ArmyChance::create(army) : nullptr;
    if (!chance_) return;
    Node* const marker = armies_->getChildByTag(army);
    marker->setZOrder(1); // the next one may stand close below
    add(marker, chance_.get(), {.at = {0, -32}, .from = DownCentre, .z = 2});
}

// Whoever taps a name or stars means the army above them, though the next one may stand nearer. Elsewhere it
// is the nearest one within reach.
Node* MapPage::armyAt(Point place) const {
    constexpr float kReach = 64;
    constexpr Size kWords{100, 46}; // below its mark
    const Point here = toLocal(place);
    const auto way = [&](const Ref<Node>& army) {
        if (army->getTag() <= 0) return 2 * kReach; // their fires are no armies
        const Rect mark = army->getBoundingBox();
        const Rect words{{mark.centre().x - kWords.width / 2, mark.bottom() - kWords.height}, kWords};
        return mark.contains(here) || words.contains(here) ? 0 : (mark.centre() - here).length();
    };
    const auto nearest = std::ranges::min_element(armies_->getChildren(), {}, way);
    return nearest != armies_->getChildren().end() && way(*nearest) <= kReach ? nearest->get() : nullptr;
}

// --- where it stands

void MapPage::scrollTo(float top) {
    const float lowest = topOfScreen() - kHeader;
    const float highest = adapterGetdScnVisibleOrigin().y + getContentSize().height * getScale();
    setPosition(getPosition().x, std::clamp(top, lowest, std::max(lowest, highest)));
}

Node* MapPage::showArmy(int id) {
    constexpr float kEdge = 120; // the bars above and below, and the army's name
    Node* const army = armies_->getChildByTag(id);
    if (!army) return nullptr;
    const float place = army->getBoundingBox().centre().y * getScale(); // above the lower edge
    const float height = getContentSize().height * getScale();
    const float bottom = adapterGetdScnVisibleOrigin().y, seen = getPosition().y - height + place;
    if (seen < bottom + kEdge || seen > topOfScreen() - kEdge)
        scrollTo(bottom + adapterGetVisibleSize().height / 2 + height - place);
    return army;
}
