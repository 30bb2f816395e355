/*
 * Shows a city's castles page by page on a ground that can be pulled sideways, and handles what
 * follows from a tap on one of them. Castles are drawn in handleLocalPageUpdate alone, from the
 * lords in ModelLocal, whenever castlesOfCity is announced; leafing and changes of formation
 * merely ask for that message. page_ is the page last asked for and shownPage_ the one last drawn,
 * and their difference tells a turned page from a refreshed one. A tap stores the lord in
 * selected_, which the attack, its repetition and the question about gaps all rely on later.
 */
#include "Classes/world/LocalMapView.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/RecruitQuestion.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scout.h"
#include "Classes/ui/TipMgr.h"
#include "Classes/ui/TownLight.h"
#include "Classes/world/Landmarks.h"
#include "Classes/world/LocalMapCityForm.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "rules/RealmRules.h"
#include "rules/battle/FightDuel.h"

#include <set>

using namespace engine;
using namespace ui;

namespace {

// Where castles stand, counted from the upper left corner, and what stands before what.
constexpr struct {
    // Counted to the right and downwards, in the ground's own units. A lord's grid number is the
    // index into this table, so the order of its 16 entries must stay as it is.
    float x, y;
    // Grows with y, so that a castle further down covers the one behind it: y 214 has 0, y 325 has
    // 2 and y 486 has 5.
    int z;
} kPlaces[] = {{430, 325, 2}, {652, 325, 2}, {546, 383, 3}, {537, 269, 1}, {428, 429, 4}, {321, 265, 1},
               {769, 381, 3}, {545, 486, 5}, {314, 377, 3}, {206, 319, 2}, {427, 214, 0}, {654, 224, 0},
               {311, 484, 5}, {206, 429, 4}, {655, 434, 4}, {767, 280, 1}};
// Added to each place, as the table's corner is not that of the picture.
constexpr Point kCorner{65, 50};

// Nobody needs to read this constant; its making registers the answer when the program starts, so
// that others can open the map through the hook without knowing this class.
const auto answered =
    hooks::LocalMapView::open.answer([](int city, int page) { LocalMapView::open(city, page); });

// May be empty; initGround has a picture for that case.
const std::string& landOf(int city) {
    return gameWorld()->getModelWorld()->getCityRaw(city).getLand();
}

// What lies round his castle: always the same for a lord.
std::string estateOf(const LocalPlayerInfo& lord) {
    constexpr int kEstates = 5;
    const bool isInSnow = landOf(lord.getCurrentCityRawId()) == "snow";
    // Lord 12 gets number 2, since 12 % 5 is 2: estate_2.png, or estate_snow_2.png on snow. A
    // negative id counts as 0, because its remainder could be negative and would name no picture.
    return formatString(isInSnow ? "estate_snow_%d.png" : "estate_%d.png",
                        std::max(0, lord.getPlayerId()) % kEstates);
}

} // namespace

// --- a castle

Node* LocalCityCell::createPlate(const LocalPlayerInfo& lord) {
    // Name and level are made apart from the castle, because the map puts them into a layer above
    // all castles. The level is white where victories are negative, has the colour of a finished
    // quest where the lord is beneath the player's level, and otherwise tells the chances.
    constexpr float kWidth = 110, kMargin = 8, kHeight = 22; // his neighbours stand near
    const char* const colour = lord.getVictories() < 0 ? "color_white"
                               : realm::isWorthy(lord.getLevel(), player()->getLevel())
                                   ? chancesColour(lord.getVictories())
                                   : "color_questcomplete1";
    Label* const name = label(lord.getNickName(), {.font = "font2", .size = "size2"});
    name->setColor(renownOf(lord.getEnmity()).colour);
    Label* const level = label(text("CityPanelView_Level") + convertToString(lord.getLevel()),
                               {.font = "font2", .size = "size2", .colour = colour});
    Node* const plate = Node::create();
    float y = 0;
    // The name stands at 0 and the level above it at 20, so that the ribbons of 22 overlap by 2.
    // The ribbon is measured after the fitting: words brought down to a width of 110 get one of
    // 126.
    for (Label* const words : {name, level}) {
        fitWidth(words, kWidth);
        const float width = words->getContentSize().width * words->getScale() + 2 * kMargin;
        add(plate, {{panel("name_ribbon.png", {width, kHeight}), {.at = {0, y}, .anchor = Centre}},
                    {words, {.at = {0, y}, .anchor = Centre}}});
        y += kHeight - 2;
    }
    return plate;
}

bool LocalCityCell::init(const LocalPlayerInfo& lord) {
    // Just the id is kept. Whoever needs the lord later looks him up in the model and so gets his
    // newest state.
    lord_ = lord.getPlayerId();
    constexpr Colour kFaded{150, 150, 150};
    const bool isOwn = lord_ == player()->getPlayerId();
    if (isOwn) add(this, picture("round_main_city.png"), {.at = {4, 8}})->setScale(1.3f);
    Sprite* const town = add(this, picture(castlePicture(lord)));
    // Greyed by the same two tests that give the level on the plate its colour for the weak, so
    // both agree.
    if (lord.getVictories() >= 0 && !realm::isWorthy(lord.getLevel(), player()->getLevel()))
        town->setColor(kFaded);
    townlight::kindle(this, {0, 0}, 150);
    add(this, banner(lord.getKindomId(), isOwn), {.at = {-5, 13}, .z = 1})->setScale(0.72f);
    // Kept in a field, since the player's own sign can change while the map is open.
    flag_ = add(this, label(lord.getFlag(), {.size = "size16px", .outline = "Stroke1", .outlineWidth = 1}),
                {.at = {-5, 15}, .z = 2});
    if (isOwn) add(this, arrow(), {.at = {4, 92}, .z = 1}); // over the highest roof

    // The mark is for possible foes: a player without a kingdom sees none, nor does one see it on
    // his own side. The time is compared when the castle is made, so a mark whose time runs out
    // stays until the page is drawn anew.
    const int own = player()->getKindomId();
    const bool isProtected = own >= 0 && lord.getKindomId() != own &&
                             gameWorld()->getModelGameInfo()->getCurrentServerTime() < lord.getProtectCd();
    if (isProtected) add(this, picture("local_procted.png"), {.z = 3});
    return true;
}

// --- the map

void LocalMapView::open(int city, int page, int sought) {
    // The map opens without castles; they come when the page asked for here is announced.
    gameWorld()->getModelLocal()->requestLocalCity(city, page);
    scenes()->getCurrentScene()->addChild(localMapWithCityId(city, page, sought), 2);
}

bool LocalMapView::init(int city, int page, int sought) {
    if (!CCWinForm::init()) return false;
    city_ = city;
    // Both are equal at the start, so the first filling is recognised as a new page by there being
    // no castles yet.
    page_ = shownPage_ = page;
    sought_ = sought;
    setModal(TouchPriority::Buttons);
    // Observers are in place before the guards are asked for below, so that no reply is missed. A
    // new formation changes the chances, which is why both of its messages ask for the castles
    // again.
    notify_.addObserver(messages.castlesOfCity, this, &LocalMapView::handleLocalPageUpdate, //
                        messages.player, this, &LocalMapView::updateSelfCellItem,           //
                        messages.changeBanner, this, &LocalMapView::showFlyWord,            //
                        messages.changeGreeting, this, &LocalMapView::showFlyWord,          //
                        messages.attackCastle, this, &LocalMapView::responseAttack,         //
                        messages.guards, this, &LocalMapView::getWeiShiResp,                //
                        messages.guardsChanged, this, &LocalMapView::getWeiShiResp,         //
                        messages.formationChanged, this, &LocalMapView::askForChances,      //
                        messages.chooseFormation, this, &LocalMapView::askForChances);
    // Both hooks lead to one method; the bound flag says whether to open the castle first or to
    // send the attack directly.
    hooks::ModelFormation::attackAgain.observe({this, &LocalMapView::attackAgain, false});
    hooks::ModelFormation::attackAtOnce.observe({this, &LocalMapView::attackAgain, true});
    SFGameSimulator::shared()->sendActionRequest(messages.guards);
    initGround();
    initPages();
    return true;
}

// Larger than the screen, so that no name falls off its lower edge.
void LocalMapView::initGround() {
    const Size screen = adapterGetVisibleSize();
    const Point corner = adapterGetdScnVisibleOrigin();
    const std::string& land = landOf(city_);
    // Land "snow" gives scene_local_snow.webp, an empty one scene_local_bg.webp.
    ground_ = add(this, picture(formatString("scene_local_%s.webp", land.empty() ? "bg" : land.c_str())),
                  {.at = {corner.x + screen.width / 2, corner.y}, .anchor = DownCentre});
    ground_->setColor(townlight::overLand());
    const Size own = ground_->getContentSize();
    // The largest of three: at least 1.15, and enough to cover the screen both ways. A picture of
    // 1000 by 600 on a screen of 1100 by 750 has 1.1 and 1.25, so 1.25 is taken. pull relies on
    // the ground never being narrower than the screen.
    ground_->setScale(std::max(1.15f, std::max(screen.width / own.width, screen.height / own.height)));
    // Added before any castle, so that the estates lie beneath even those of z 0.
    estates_ = add(ground_.get(), Node::create());
    names_ = add(ground_.get(), Node::create(), {.z = 10}); // no castle in front covers one
    add(this,
        button({"btn_back.webp", "btn_back2.webp"},
               {static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm}),
        {.at = {corner.x + screen.width, corner.y}, .anchor = DownRight});
}

// The city's name and the buttons to leaf, where no castle stands.
void LocalMapView::initPages() {
    const Size screen = adapterGetVisibleSize();
    const Point corner = adapterGetdScnVisibleOrigin();
    const float middle = corner.x + screen.width / 2, top = corner.y + screen.height, row = top - 100;
    const bool isLong = screen.width > 1300; // castles stand as high as the row, which parts round the name
    // On a long screen the buttons stand level with the name, 254 to each side of the middle. On
    // others they share the row of the page number, which is moved 40 to the right: they stand at
    // -110 and +190 from the middle.
    const float number = isLong ? middle : middle + 40, step = isLong ? 254 : 150;
    add(this, picture("local_top.png"), {.at = {middle, top - 40}});
    add(this, label(gameWorld()->getModelWorld()->getCityRaw(city_).getName(), {.size = "size3"}),
        {.at = {middle, top - 40}});
    const auto turn = [&](float x, const char* caption, const Callback& callback) {
        SFMenuItemImage* const item =
            add(this, button(kRedButton, caption, callback), {.at = {x, isLong ? top - 40 : row}});
        item->setScale(0.8f);
        item->setPressedFast(true); // who leafs looks for one page
    };
    turn(number - step, "ResourceView_LastZone", {this, &LocalMapView::prePage});
    turn(number + step, "ResourceView_NextZone", {this, &LocalMapView::nextPage});
    add(this, panel("res_page.png", {140, 40}), {.at = {number, row}});
    number_ = add(this, label("", {.size = "size2"}), {.at = {number, row}});
}

// At the left edge it covers neither castles nor what the chat says.
void LocalMapView::showLegend() {
    constexpr float kBelowGuards = 152;
    constexpr int kLoud = 10; // from here on a name has a colour
    // Made anew with each drawing of the page, as its lines depend on the lords who are on it.
    if (legend_) legend_->removeFromParent();
    const auto& lords = gameWorld()->getModelLocal()->getPlayerVector();
    std::vector<Node*> lines;
    // Without a single lord whose victories are known, no level has a colour to explain.
    if (std::ranges::any_of(lords, [](const auto& lord) { return lord.getVictories() >= 0; })) {
        lines = chancesLegend();
        lines.push_back(legendLine("LocalMapVIew_TooWeak", "color_questcomplete1"));
    }
    // Views are enough here: they point to the words of renownOf and are needed just within this
    // call.
    std::set<std::string_view> names;
    for (const LocalPlayerInfo& lord : lords) {
        const auto [word, colour] = renownOf(lord.getEnmity());
        // The insertion comes last, so that quiet or wordless names do not enter the set. With
        // enmities of 5, 12 and 15, where the last two share a word, the first is skipped and the
        // others give one line.
        if (lord.getEnmity() < kLoud || !*word || !names.insert(word).second) continue;
        // The size is 1 right after the first word has gone in, so the heading stands once, before
        // all names.
        if (names.size() == 1) lines.push_back(legendLine("LocalMapVIew_Names"));
        lines.push_back(legendLine(word));
        lines.back()->setColor(colour);
    }
    if (lines.empty()) return;
    const Point corner = adapterGetdScnVisibleOrigin();
    legend_ = add(this, legend(lines),
                  {.at = {corner.x + 2, corner.y + adapterGetVisibleSize().height - kBelowGuards}, .z = 1});
}

void LocalMapView::reqeustPage(int page) {
    if (page == page_) return;
    // Pages count from 0: of three the last is 2, though the player reads 3.
    if (page < 0 || page >= gameWorld()->getModelLocal()->getPageNum())
        return FlyWordView::showFlyWord("LocalMapVIew_TargetNoExist");
    // page_ moves on only if the request was taken; shownPage_ follows when the castles are drawn.
    if (castlesOfPage_.ask({this, &LocalMapView::stay}, messages.castlesOfCity, city_, page)) page_ = page;
}

void LocalMapView::handleLocalPageUpdate() {
    const ModelLocal* local = gameWorld()->getModelLocal();
    // The model holds one city at a time, and the news may concern another than the one shown
    // here.
    if (local->getCityId() != city_) return;
    // Must be found out before the castles are cleared, or each refresh would look like a new page
    // and move the ground.
    const bool isTurned = castles_.empty() || page_ != shownPage_; // else it stays where he has pulled it
    // Castles hang on the ground itself, beside the two layers, so they are removed one by one;
    // clearing the whole ground would take the layers along.
    for (const Ref<LocalCityCell>& castle : castles_) castle->removeFromParent();
    castles_.clear();
    names_->removeAllChildren();
    estates_->removeAllChildren();
    for (const LocalPlayerInfo& lord : local->getPlayerVector()) {
        const int place = lord.getLocateGrid();
        if (castles_.size() >= std::size(kPlaces)) break;
        // A lord without a valid place is left out, as his number is used as an index next.
        if (place < 0 || place >= int(std::size(kPlaces))) continue;
        LocalCityCell* castle = LocalCityCell::cityCellWithInfo(lord);
        const auto& [x, y, z] = kPlaces[place];
        // Turns the table's downward y into the ground's upward one. Place 0 with 430 and 325
        // comes to x 495, and to y 375 below the upper edge.
        const Point at{x + kCorner.x, ground_->getContentSize().height - y - kCorner.y};
        add(ground_.get(), castle, {.at = at, .tag = 30 + place, .z = z});
        add(estates_.get(), picture(estateOf(lord)), {.at = at});
        add(names_.get(), LocalCityCell::createPlate(lord), {.at = at - Point{0, 36}}); // on the front wall
        castles_.emplace_back(castle);
        if (lord.getKindomId() != player()->getKindomId()) giveName(castle, "foe");
        // The arrow marks the sought lord only while he can be attacked; afterwards he is drawn
        // like the others.
        const bool isSought = lord.getPlayerId() == sought_ && lord.canBeAttacked();
        if (isSought) // below his neighbour's name
            giveName(add(names_.get(), arrow(), {.at = at + Point{0, 28}}), "prey");
        // On a new page the ground is pulled to show the player's own castle or the sought one. A
        // refresh skips this.
        if (!isTurned || (!isSought && lord.getPlayerId() != player()->getPlayerId())) continue;
        constexpr Size kCastle{160, 0}; // with its name
        // The castle's place and width in screen measure: 160 at a scale of 1.15 are 184. The
        // height is zero because only the sideways way is used.
        const Rect own(castle->toWorld({-kCastle.width / 2, 0}), kCastle * ground_->getScale());
        pull(wayInto(own, {adapterGetdScnVisibleOrigin(), adapterGetVisibleSize()}).x);
    }
    showLegend();
    shownPage_ = page_;
    number_->setString(convertToString(page_ + 1));
}

void LocalMapView::updateSelfCellItem() {
    // Changes the sign in place instead of drawing the page anew; nothing happens if the player's
    // castle is not on this page.
    for (const Ref<LocalCityCell>& castle : castles_) {
        if (castle->getPlayerId() == player()->getPlayerId()) castle->updateFlag(player()->getFlag());
    }
}

// --- a castle is tapped

bool LocalMapView::ccTouchBegan(Touch*) {
    // Claims each touch that begins, or its moves and its end would not be reported here.
    return true;
}

void LocalMapView::ccTouchMoved(Touch* touch) {
    if (touch->isDragged()) pull(touch->getLocation().x - touch->getPreviousLocation().x);
}

// Upright, castles stand beyond both edges.
void LocalMapView::pull(float way) {
    // What the ground has beyond the screen, half on each side. With a ground of 1500 on a screen
    // from 0 to 1200 it is 300, so its middle may go from 450 to 750; at 450 its right edge lies
    // exactly on 1200. The scale from initGround keeps this from being negative, which the clamp
    // needs.
    const float spare = ground_->getContentSize().width * ground_->getScale() - adapterGetVisibleSize().width;
    const float middle = adapterGetScreenCenter().x;
    const Point at = ground_->getPosition();
    ground_->setPosition(std::clamp(at.x + way, middle - spare / 2, middle + spare / 2), at.y);
}

void LocalMapView::ccTouchEnded(Touch* touch) {
    constexpr float kReach =
        60; // from the castle's middle to its name; of two in reach the nearer one is meant
    if (touch->isDragged()) return;
    // Measured in the ground's units, so the reach grows with its scale: 60 at 1.15 are 69 on the
    // screen.
    const Point place = ground_->toLocal(touch);
    const auto way = [&](const Ref<LocalCityCell>& castle) {
        return (castle->getPosition() - place).length();
    };
    const auto nearest = std::ranges::min_element(castles_, {}, way);
    // An empty page has no nearest castle, so this is tested before the distance.
    if (nearest != castles_.end() && way(*nearest) <= kReach)
        openCity(gameWorld()->getModelLocal()->getPlayerVector().get((*nearest)->getPlayerId()));
}

void LocalMapView::openCity(const LocalPlayerInfo& lord) {
    // Stays set after the window has closed, because answers to the attack arrive later.
    selected_ = lord.getPlayerId();
    closeCity();
    form_ = LocalMapCityForm::localCityForm(lord);
    addChild(form_, 10);
}

// Acts only if the lord last chosen is still in the model's list, the map is running and the
// battle was lost to him: the name of the second army must be his. A battle lost to somebody else
// on another map thus starts nothing here. Even the attack at once is a careful one, so gaps in
// the army are still asked about.
void LocalMapView::attackAgain(bool isAtOnce) {
    const std::string& name = gameWorld()->getModelFormation()->getLost()->armies[1].name;
    const LocalPlayerInfo* const lord = gameWorld()->getModelLocal()->getPlayerVector().find(selected_);
    if (lord && isRunning() && lord->getNickName() == name) isAtOnce ? requestAttack(true) : openCity(*lord);
}

// form_ holds either a castle's window or the question about gaps, so this closes whichever is
// open.
void LocalMapView::closeCity() {
    if (form_) form_->removeFromParent();
}

void LocalMapView::showFlyWord(SFActionEvent* event) {
    // One handler for banner and greeting; the message id tells them apart. The castle's window
    // closes after a refusal as well, and the question inside it goes too.
    const bool isBanner = event->getSourceMsgId() == messages.changeBanner;
    if (event->getStatus() == 0)
        FlyWordView::showFlyWord(isBanner ? "LocalMapVIew_ModBannerSuccess" : "LocalMapVIew_ModMsgSuccess");
    else
        FlyWordView::showFlyWord("TipMgr_IllegalOpt");
    closeCity();
}

// --- an attack

void LocalMapView::askForChances() {
    // Asks for the same page again without making the player wait. As the page is not a turned
    // one, the ground stays where he has pulled it.
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.castlesOfCity, city_, page_);
}

void LocalMapView::responseAttack(SFActionEvent* event) {
    using enum answers::AttackCastle;
    // An answer of another shape is logged and dropped before it is read as a number.
    if (!event->getArgument(0).isInt())
        return log("responseAttack: %s", event->getArguments().toStyledString());
    const auto answer = event->getAnswer(messages.attackCastle);
    if (answer == Done)
        return askForChances(); // the battle comes by itself; who has lost it is protected now
    // The army has gaps: the question takes the window's place, and agreeing to it sends the
    // attack again for the same lord, this time without the wish to be asked.
    if (answer == HasGaps) {
        closeCity();
        form_ = RecruitQuestion::create({this, &LocalMapView::requestAttack, false});
        return addChild(form_, 10);
    }
    // The other answers are refusals and are told as a tip; for want of orders the player is also
    // offered some.
    FlyWordView::showFlyWord(TipMgr::getTip(messages.attackCastle, event->getStatus()));
    if (answer == NoOrders) offerOrders();
}

void LocalMapView::requestAttack(bool isCareful) {
    // A negative id means that no castle has been chosen.
    if (selected_ >= 0)
        SFGameSimulator::shared()->sendActionRequest(messages.attackCastle, selected_, isCareful);
}

// --- the guards

void LocalMapView::getWeiShiResp(SFActionEvent* event) {
    constexpr Size kBox{260, 140};
    // A failed answer leaves the box as it is, or absent if none has come before.
    if (event->getStatus() != 0) return;
    // The box is built with the first good answer; later ones change just the numbers.
    if (!guards_) {
        const Point corner = adapterGetdScnVisibleOrigin();
        guards_ =
            add(this, Node::create(),
                {.at = {corner.x + 2, corner.y + adapterGetVisibleSize().height - 4 - kBox.height}, .z = 1});
        guards_->setContentSize(kBox);
        add(guards_.get(), panel("seige_box.png", kBox), {.anchor = DownLeft});
        add(guards_.get(), label("KindomFight_SanGuoWeiShi", {.font = "font1", .colour = "color4"}),
            {.at = {130, 120}});
        // The rows go down by 30: the first at 90, the second at 60.
        for (size_t i = 0; i < std::size(counts_); ++i)
            counts_[i] = add(guards_.get(), label(""), startingAt(20, 90 - 30 * float(i)));
        // Hangs outside the right edge of the box, so that it can still be tapped when the box has
        // slid away.
        handle_ = add(guards_.get(), button({"warn_in.png"}, {this, &LocalMapView::onHide}),
                      {.at = {kBox.width, kBox.height / 2}, .anchor = MiddleLeft});
    }
    // The place in the list is the kingdom's number, which also gives the name.
    for (size_t i = 0; i < std::size(counts_); ++i)
        counts_[i]->setString(formatString("%s: %d", TarroShare::getKingdomName(int(i)),
                                           json::integer(json::element(event->getArgument(1), i))));
}

void LocalMapView::onHide() {
    areGuardsShown_ = !areGuardsShown_;
    const float shown = adapterGetdScnVisibleOrigin().x + 2;
    // Ends a slide that is still under way, or two would move the box at once. Both goals are
    // fixed places, so turning back halfway does no harm. With the screen's corner at 0 the box
    // goes between 2 and -258, where its right edge, and with it the handle, still stands at 2.
    guards_->stopAllActions();
    guards_->runAction(act::moveTo(
        0.2f, {areGuardsShown_ ? shown : shown - guards_->getContentSize().width, guards_->getPosition().y}));
    // Each state of the button gets a picture of its own, as one node cannot hang in two places.
    for (void (MenuItemImage::*set)(Node*) : {&MenuItemImage::setNormal, &MenuItemImage::setSelected})
        (handle_->*set)(picture(areGuardsShown_ ? "warn_in.png" : "warn_out.png"));
}
