/*
 * Keeps the state of the mine map, turns it into flags, marks and rings, and turns taps into
 * requests. What changes owners, alliance, token or mode ends in showAroundTarget, which redraws
 * the spots from field_, current_, mode_ and target_. A tap runs from tapOnCityItem to clickSpot,
 * where getDeed chooses the message; the token itself moves only when the screen around calls
 * initPlayerId or updatePlayerId. A spot's id is its index in kPlaces, spots_ and field_.spots
 * alike, so these must keep the same order.
 */
#include "Classes/kingdomwar/MineFightLayer.h"

#include "Classes/kingdomwar/MineFightInfoView.h"
#include "Classes/kingdomwar/MineFightPlayerView.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelMineFightRewardRank.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Named.h"
#include "engine/actions/action.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

// The upper left corners of the spots, from that of a map of 1280 x 720.
constexpr Point kPlaces[] = {
    {710, 10},   {600, 70},   {845, 70},  {515, 120}, {715, 120}, {955, 120}, {420, 165},  {610, 165},
    {820, 165},  {1040, 165}, {515, 215}, {715, 215}, {955, 215}, {420, 265}, {610, 265},  {845, 265},
    {1040, 265}, {515, 315},  {715, 315}, {955, 315}, {420, 365}, {610, 365}, {840, 380},  {1040, 365},
    {515, 415},  {715, 415},  {930, 425}, {420, 465}, {610, 465}, {845, 465}, {1040, 465}, {515, 515},
    {715, 515},  {955, 515},  {600, 565}, {845, 565}, {710, 615}};
constexpr Size kMap{1280, 720}, kSpot{136, 108};
constexpr float kClosest = 1.25f;
// Added to a spot's id to make its tag: spot 3 has tag 23.
constexpr int kSpots = 20; // tags

int ownKingdom() {
    return gameWorld()->getModelPlayerInfo()->getKindomId();
}

// Spots 27 and 30 have pictures of their own, whatever their level. For the others level 0 gives
// minefight_info_00.png and level 4 gives minefight_info_4.png, so the zero in the name keeps
// level 1 apart from spot 27.
std::string pictureOf(int id, int level) {
    switch (id) {
    case 27: return "minefight_info_01.png";
    case 30: return "minefight_info_02.png";
    default: return formatString(level ? "minefight_info_%d.png" : "minefight_info_0%d.png", level);
    }
}

} // namespace

bool MineFightLayer::init() {
    // The limit is 0.8 * 1280 = 1024. Above it the map is 1139 wide, else 1024; its height stays
    // 720 in both cases.
    const bool isWide = adapterGetVisibleSize().width > 0.8f * kMap.width; // than the narrow map
    const float across = isWide ? 0.89f : 0.8f, down = isWide ? 0.9f : 0.96f;
    const Size map{std::floor(kMap.width * across), kMap.height};
    if (!DraggedMap::init(map, kClosest)) return false;
    frames().loadSheet("mineFightResource.plist");
    Sprite* const ground = add(this, picture("minefight_bg.webp"), {.anchor = DownLeft, .z = -3});
    // Only the width is stretched, because the map keeps its full height.
    ground->setScaleX(map.width / kMap.width);

    // Spots shrink by the same factors as their places: 121 x 97 on the wide map, 108 x 103 on the
    // narrow one.
    const Size size{std::floor(kSpot.width * across), std::floor(kSpot.height * down)};
    for (const ModelMineFightRaw& row : ModelMineFightRawMgr::shared()->getRawList()) {
        const size_t id = spots_.size();
        // Rows beyond the 37 known places are left out. A row's position in the list becomes its
        // id, which the server's lists of owners also go by.
        if (id >= std::size(kPlaces)) break;
        field_.spots.push_back({row.getLevel(), row.getRelationship()});
        auto* const spot =
            MineFightInfoView::nodeWithBg(pictureOf(int(id), row.getLevel()), size, row.getLevel());
        const Point place{std::floor(kPlaces[id].x * across), std::floor(kPlaces[id].y * down)};
        // kPlaces counts down from the top, the map up from the bottom, so y is turned over and
        // the spot's height taken off. On the narrow map spot 0 has place (568, 9) and stands at
        // (568, 720 - 9 - 103 = 608).
        spot->standOn(this, {place.x, map.height - place.y - size.height});
        spot->setTag(kSpots + int(id));
        giveName(spot, formatString("spot %d", int(id)));
        spots_.push_back(spot);
    }
    player_ = add(this, MineFightPlayerView::node({this, &MineFightLayer::rested}), {.z = 1});
    player_->setVisible(false);
    setPosition(
        boundLayerPos({0, -map.height})); // all camps in sight, and mountains below the screen's panel
    // Comes after the token is made, because showAroundTarget reads player_. The Answers hear of a
    // message first, so by this redraw the request no longer counts as awaited and the other marks
    // can return.
    notify_.addObserver({messages.moveToMine, messages.disturbMine, messages.attackMine}, this,
                        &MineFightLayer::showAroundTarget);
    return true;
}

// --- what the server tells

void MineFightLayer::updateStatus(const Json::Value& owners) {
    const std::vector<int> list = json::list<int>(owners);
    // A short list changes only the spots it reaches. Numbers that are no kingdom become kNobody,
    // since the owner later serves as an index for the flag's picture.
    for (size_t id = 0; id < std::min(list.size(), spots_.size()); ++id)
        field_.spots[id].owner = list[id] >= 0 && list[id] < mines::kKingdoms ? list[id] : mines::kNobody;
    showAroundTarget();
}

void MineFightLayer::updateAlliance(const Json::Value& flags) {
    for (size_t kingdom = 0; kingdom < mines::kKingdoms; ++kingdom)
        field_.alliance[kingdom] = json::integer(flags, kingdom) == 1;
    showAroundTarget();
}

// The end is kept for canMove, which compares it with the clock at each call; the token gets the
// seconds left and counts them down by itself.
void MineFightLayer::updateMoveCD(int64_t end) {
    moveCdEnd_ = end;
    player_->updateMoveCD(getSecondsUntil(end));
    showAroundTarget();
}

// An id that fits no spot, such as -1, takes the sign from all of them.
void MineFightLayer::showDouble(int id) {
    for (size_t i = 0; i < spots_.size(); ++i) spots_[i]->showDouble(int(i) == id);
}

// The counts follow the order of the current spot's neighbours, not the ids: with neighbours 3 and
// 8, the counts 5 and 12 put 5 on spot 3 and 12 on spot 8. Old numbers go first, so they vanish
// even when the token stands nowhere.
void MineFightLayer::showNumberFromDetect(const Json::Value& counts) {
    hiddenNumberFromDetect();
    if (!field_.has(current_)) return;
    const std::vector<int>& neighbours = field_.spots[size_t(current_)].neighbours;
    for (size_t side = 0; side < neighbours.size(); ++side) {
        const Json::Value& people = json::element(counts, side);
        if (field_.hasSilver(neighbours[side]) && people.isNumeric())
            spots_[size_t(neighbours[side])]->showNumber(json::integer(people));
    }
}

void MineFightLayer::hiddenNumberFromDetect() {
    for (MineFightInfoView* const spot : spots_) spot->hiddenNumber();
}

// The marks are dimmed while the token rests, so its end needs a redraw.
void MineFightLayer::rested(Node* clock) {
    clock->setVisible(false);
    showAroundTarget();
}

bool MineFightLayer::canMine() const {
    return getSecondsUntil(mineCdEnd_) == 0;
}

bool MineFightLayer::canMove() const {
    return getSecondsUntil(moveCdEnd_) == 0;
}

// --- the token

Point MineFightLayer::placeOfToken() const {
    // Uses current_ as an index without a check; callers make sure first that it names a spot.
    const size_t id = size_t(current_);
    return spots_[id]->getPosition() + Point{38, field_.spots[id].level == 4 ? 20.0f : 30.0f};
}

// Looks for the first camp, a spot of level 0, that the player's kingdom holds. The owners must be
// known by then, so updateStatus comes first. Without a camp, token and current_ stay as they
// were.
int MineFightLayer::initPlayerId() {
    for (size_t id = 0; id < spots_.size(); ++id) {
        const mines::Spot& spot = field_.spots[id];
        if (spot.level != 0 || spot.owner == mines::kNobody || spot.owner != ownKingdom()) continue;
        current_ = int(id);
        // A ride still under way would otherwise carry the token off again.
        player_->stopAllActions();
        player_->setPosition(placeOfToken());
        player_->setVisible(true);
        showAroundTarget();
        return current_;
    }
    return -1;
}

void MineFightLayer::updatePlayerId(int id) {
    constexpr float kRide = 0.6f;
    if (!field_.has(id)) return;
    // Set before the ride begins, so marks and rings already belong to the new place while the
    // token is on its way.
    current_ = id;
    int& owner = field_.spots[size_t(id)].owner;
    // Takes the spot on the map at once, without waiting for the next list of owners; a spot of
    // his own or an ally's kingdom keeps its owner.
    if (owner == mines::kNobody || field_.isEnemy(ownKingdom(), id)) owner = ownKingdom();
    player_->setVisible(true);
    player_->stopAllActions();
    player_->runAction(act::moveTo(kRide, placeOfToken()));
    showAroundTarget();
}

void MineFightLayer::requestFocusFromPlayerView() {
    if (field_.has(current_)) lookAt(placeOfToken());
}

bool MineFightLayer::showTokenFromId(int mode) {
    const bool isOfUse = mode != mines::Disturb || field_.countEnemies(ownKingdom(), current_) > 0;
    if (!field_.has(current_) || !isOfUse) return false;
    mode_ = mines::Deed(mode);
    showAroundTarget();
    return true;
}

// Gives the key of a text, "" for mines::Nothing. The mode is a plain index here and has to be
// from 0 to 3.
const char* MineFightLayer::getOrder(int mode) {
    constexpr const char* kOrders[] = {"", "MineFight_AttackMine", "MineFight_MoveMine",
                                       "MineFight_DisturbMine"};
    return kOrders[mode];
}

void MineFightLayer::hiddenTokenFromId(int mode) {
    // A button that goes off late must not clear a token chosen after it.
    if (mode_ != mode) return;
    mode_ = mines::Nothing;
    showAroundTarget();
}

// --- what can be seen

mines::Deed MineFightLayer::getDeed(int id) const {
    return field_.getDeed(ownKingdom(), current_, id, mode_);
}

void MineFightLayer::showAroundTarget() {
    for (int id = 0; id < int(spots_.size()); ++id) {
        const mines::Spot& spot = field_.spots[size_t(id)];
        // While an answer is awaited only the spot that was tapped keeps its mark; the others lose
        // theirs, as taps do nothing then.
        const mines::Deed deed = isAwaited() && id != target_ ? mines::Nothing : getDeed(id);
        const bool isHome = spot.level == 0 && spot.owner == ownKingdom();
        MineFightInfoView* const view = spots_[size_t(id)];
        view->setKindomId(spot.owner);
        view->updateStatus(field_.has(current_) ? field_.getDanger(id) : mines::Safe, id == current_);
        view->showMark(deed, !player_->isResting());
        // The order matters: the token's own place wins over a camp of his kingdom, and such a
        // camp over what a tap would do. Raid and Disturb share the last ring.
        view->showRing(id == current_                  ? "round_main_city.png"
                       : isHome || deed == mines::Move ? "round_same_city.png"
                       : deed != mines::Nothing        ? "round_other_city.png"
                                                       : "");
    }
}

// --- taps

void MineFightLayer::tapOnCityItem(Point place) {
    // The boxes of neighbouring spots overlap, so a tap may lie in several. The one whose centre
    // is closest gets it: at 20 and 35 from two centres, the first.
    int nearest = -1;
    float least = 0;
    for (int id = 0; id < int(spots_.size()); ++id) {
        const Rect box = spots_[size_t(id)]->getBoundingBox();
        const float way = (box.centre() - place).length();
        if (!box.contains(place) || (nearest >= 0 && way >= least)) continue;
        nearest = id;
        least = way;
    }
    if (field_.hasSilver(nearest) && !isAwaited()) clickSpot(nearest);
}

void MineFightLayer::clickSpot(int id) {
    const Callback unanswered(this, &MineFightLayer::showAroundTarget);
    const bool hasToken = mode_ != mines::Nothing;
    // A token lets him act in spite of the cooldown; without one the tap ends here until the time
    // is up.
    if (!hasToken && !canMove()) return FlyWordView::showFlyWord("MineFight_ActionCoolingdown");
    switch (getDeed(id)) {
    case mines::Nothing: return refuse(id);
    case mines::Disturb: disturbed_.ask(unanswered, messages.disturbMine, id); break;
    case mines::Move:
        if (hasToken)
            moved_.ask(unanswered, messages.moveToMine, id, true);
        else
            moved_.askOn(unanswered, messages.moveToMine, id);
        break;
    case mines::Raid:
        if (hasToken)
            attacked_.askOn(unanswered, messages.attackMine, id, true);
        else
            attacked_.askOn(unanswered, messages.attackMine, id);
    }
    // Has to be set before the redraw, which spares only target_ while the request is out;
    // otherwise the mark of the previous target would stay.
    target_ = id;
    showAroundTarget();
    spots_[size_t(id)]->hop();
}

// The marks tell what he can do instead.
void MineFightLayer::refuse(int id) {
    // With the Disturb token a neighbouring spot can only be refused for want of an enemy there,
    // and he is told so. In other cases with a token he reads its order again; without one the
    // marks just hop.
    const bool isFriend = mode_ == mines::Disturb && field_.isNeighbour(current_, id);
    if (mode_ != mines::Nothing)
        FlyWordView::showFlyWord(isFriend ? "MineFight_DisturbEnemyOnly" : getOrder(mode_));
    for (MineFightInfoView* const spot : spots_) spot->hop();
}
