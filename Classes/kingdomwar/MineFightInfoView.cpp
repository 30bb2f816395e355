/*
 * Draws one spot of the map from values that its owner passes in, and decides nothing about the
 * battle itself. init makes the parts, of which the ring and the mine picture stay without a
 * parent, held by their Refs, until standOn puts them on the map beside the view. After that the
 * setters each redraw one part.
 */
#include "Classes/kingdomwar/MineFightInfoView.h"

#include "engine/actions/action.h"

using namespace engine;
using namespace ui;

namespace {

// Indexed by mines::Deed, so the order has to follow that enum. The empty entry is for
// mines::Nothing, at which showMark hides the mark instead of loading a picture.
constexpr const char* kMarks[] = {"", "minefight_raid.png", "minefight_move.png", "city_arrow1.png"};
constexpr const char* kFlags[] = {"minefight_wei_flag.png", "minefight_wu_flag.png",
                                  "minefight_shu_flag.png"}; // by kingdoms
// Indexed by mines::Danger, as is kDangers; both have to grow together.
constexpr const char* kAlarms[] = {"", "!", "!!", "!!!"};
constexpr const char* kDangers[] = {"", "MineFight_Surrounded", "MineFight_Embattled",
                                    "MineFight_AmbushFromAllSides"};
constexpr Point kFlagPlaces[] = {{0, -25}, {32, -20}, {30, -22}, {22, -22}, {13, -30}, {5, -30}}; // by level

constexpr Style kStatus{.font = "font2", .size = "size17px", .colour = "color2", .outline = "color12"},
    kAlarm{.font = "font3", .size = "size20px", .colour = "gold_1", .outline = "color12"},
    kPeople{.font = "font2", .size = "size17px", .colour = "white_1", .outline = "color12"};

constexpr float kRingScale = 0.86f; // round the ground of one spot

} // namespace

bool MineFightInfoView::init(const std::string& image, Size size, int level) {
    setContentSize(size);
    mine_ = picture(image);
    // Each axis has its own factor, so the picture fills the spot exactly: one 272 wide in a spot
    // of 136 gets 0.5.
    mine_->setScale(size.width / mine_->getContentSize().width, size.height / mine_->getContentSize().height);
    ring_ = picture("round_main_city.png");
    ring_->setScale(kRingScale);
    // A level outside 0 to 5 takes the nearest entry, so level 7 hangs its flag where level 5
    // does.
    flag_ = add(this, picture(kFlags[0]),
                {.at = kFlagPlaces[std::clamp(level, 0, 5)], .from = UpLeft, .anchor = UpLeft});
    // A child of the flag: it goes where the flag goes, and disappears with it while nobody holds
    // the spot.
    alarm_ = add(flag_, label("", kAlarm), {.at = {0, -12}, .from = UpCentre, .anchor = Centre});
    double_ =
        add(this, picture("minefight_double.png"), {.at = {0, 18}, .from = DownRight, .anchor = DownRight});
    mark_ = add(this, picture(kMarks[mines::Move]), {.at = {13, 4}, .from = Centre});
    status_ = add(this, label("", kStatus), {.at = {0, -10}, .from = UpCentre, .anchor = UpCentre});
    people_ = add(this, label("", kPeople), {.at = {0, 14}, .from = DownCentre, .anchor = DownCentre});
    for (Node* const hidden : {ring_.get(), flag_, double_, mark_}) hidden->setVisible(false);
    return true;
}

// The three are siblings on the map, so their z counts across spots: one spot's ring cannot cover
// the mine of its neighbour.
void MineFightInfoView::standOn(Node* map, Point corner) {
    const Size size = getContentSize();
    add(map, ring_.get(), {.at = corner + Point{size.width / 2, 34}, .z = -2});
    add(map, mine_.get(), {.at = corner + Point{size.width / 2, size.height / 2}, .z = -1});
    add(map, this, {.at = corner});
}

// Any owner but kNobody is used as an index into kFlags; MineFightLayer::updateStatus keeps odd
// numbers from the server out.
void MineFightInfoView::setKindomId(int owner) {
    flag_->setVisible(owner != mines::kNobody);
    if (flag_->isVisible()) flag_->setPicture(kFlags[owner]);
}

void MineFightInfoView::updateStatus(mines::Danger danger, bool isOwn) {
    alarm_->setString(kAlarms[danger]);
    status_->setString(isOwn ? Text(kDangers[danger]).shown : "");
}

void MineFightInfoView::showMark(mines::Deed deed, bool isReady) {
    mark_->setVisible(deed != mines::Nothing);
    if (mark_->isVisible()) mark_->setPicture(kMarks[deed]);
    mark_->setOpacity(isReady ? 255 : 150);
}

void MineFightInfoView::showRing(const char* image) {
    ring_->setVisible(*image);
    if (ring_->isVisible()) ring_->setPicture(image);
}

// Stopping and resetting first lets a hop that interrupts another start from the normal size, and
// not grow from a half-finished one.
void MineFightInfoView::hop() {
    mark_->stopAllActions();
    mark_->setScale(1);
    mark_->runAction(act::sequence(act::scaleTo(0.12f, 1.4f), act::scaleTo(0.12f, 1)));
}

void MineFightInfoView::showNumber(int people) {
    people_->setString(text("MineFight_People", convertToString(people)));
}
