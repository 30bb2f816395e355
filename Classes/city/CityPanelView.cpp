/*
 * Shows one building in a panel: its picture and level, the gain and price of the next one, and
 * the buttons for what is done there. The building's id picks its rows from two tables. init
 * builds the panel, and afterwards messages and changed values call updateBuildLab() or
 * showCost(), which read the models again. Each request for a level goes through sendUpgrade();
 * for an offer of several a routine calls it one time after the other. While that routine is busy,
 * single upgrades are ignored and the celebration waits for its end.
 */
#include "Classes/city/CityPanelView.h"

#include "Classes/city/Builders.h"
#include "Classes/city/ConscriptionView.h"
#include "Classes/city/Growth.h"
#include "Classes/city/TownLooks.h"
#include "Classes/city/TownYard.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Purse.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Repeat.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/TownLight.h"
#include "Classes/ui/WayQuestion.h"
#include "Classes/ui/WhyNot.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"

#include <algorithm>
#include <utility>

using namespace engine;
using namespace ui;

namespace {

using enum buildings::Building;

// The initialiser runs by itself and makes four of the buildings known as screens by name. Because
// of the &&, an add that fails leaves out those after it.
const bool registered =
    screens::add("HallView", [] { return CityPanelView::CityFormWithWorldCityId(Hall); }) &&
    screens::add("BrrackView", [] { return CityPanelView::CityFormWithWorldCityId(Barracks); }) &&
    screens::add("AcademyView", [] { return CityPanelView::CityFormWithWorldCityId(Academy); }) &&
    screens::add("ArmouryView", [] { return CityPanelView::CityFormWithWorldCityId(Armoury); });

struct Panel {
    int building;
    const char* picture; // in each kingdom, see TownLooks.h
    const char* place;   // whose lacquer it has, see Scenery.h
    int guide;           // the tutorial's event when it opens
    float size = 1;      // of that picture, in parts of the town's
};
constexpr Panel kPanels[] = {
    {Hall, "city_iv_build27_small_%d.png", "place_levy.webp", lesson::HallOpened, 0.78f},
    {Barracks, "city_iv_build1_small_%d.png", "place_training.webp", 0, 0.96f},
    {Armoury, "city_iv_build3_%d.png", "place_smith.webp", lesson::ArmouryOpened},
    {FolkHouses, "city_iv_build4_%d.png", "place_levy.webp", lesson::FolkHousesOpened},
    {Academy, "city_iv_build7_%d.png", "place_science.webp", lesson::AcademyOpened},
    {Granary, "city_iv_build5_small_%d.png", "place_food.webp", lesson::GranaryOpened, 0.96f},
    {CountingHouse, "city_iv_build6_%d.png", "place_levy.webp", lesson::CountingHouseOpened},
    {Treasury, "city_iv_build2_%d.png", "place_store.webp", lesson::TreasuryOpened},
    {Workshop, "city_iv_build8_%d.png", "place_workshop.webp", lesson::WorkshopPanelOpened},
};

// --- what can be done in them, each on a screen of its own

void recruit() {
    ActiveOption::openOver("ConscriptionView", SceneOrder::OverWindows);
}

void openArmoury(const hooks::Hook<void()>& way) {
    way();
    hooks::EnhanceView::seletIndex(hooks::EnhanceView::Strengthen);
}

struct Service {
    int building;
    const char* picture; // "button_<picture>_n.webp" and "_t"
    void (*open)();
    // Strictly above: 21 shows the button from level 22 on, and the default 0 from level 1.
    int aboveLevel = 0; // of the player
    int guide = 0;      // the tutorial's event when its button is there
};
// A row's index gives its button's tag, so a row put in between shifts the tags of those below it;
// the first, which opens the tax view, has kLevyTag itself. Within one building the order of the
// rows is the order from left to right.
constexpr Service kServices[] = {
    {Hall, "zhengshou", ActiveOption::openTaxView},
    {Hall, "shengguan", ActiveOption::openOfficialView, 21, lesson::OfficesOffered},
    {Barracks, "zhengbing", recruit},
    {Armoury, "cku", [] { openArmoury(hooks::EnhanceView::switchViewStore); }},
    {Armoury, "qianghua", [] { openArmoury(hooks::EnhanceView::switchViewStrengthen); }},
    {Armoury, "weipai", [] { openArmoury(hooks::EnhanceView::switchViewAppoint); }, opening::kMerchants - 1,
     lesson::MerchantsOffered},
    {Academy, "xunlian", [] { ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training"); }},
    {Academy, "keji", [] { hooks::ArmyView::switchTableViewScience(); }},
    {Academy, "buzheng", [] { hooks::ArmyView::switchTableViewFormation(); }},
    {Granary, "liangshi", ActiveOption::openFoodMarketView},
    {Workshop, "shengchan", ActiveOption::openWorkShopView},
};

SFMenuItemImage* pictureButton(const char* name, const Callback& callback) {
    const std::string normal = formatString("button_%s_n.webp", name),
                      pressed = formatString("button_%s_t.webp", name);
    SFMenuItemImage* const item = button({normal.c_str(), pressed.c_str()}, callback);
    // The button is named after its picture. upgradeFar() uses the name of the upgrade button, so
    // the two have to agree.
    giveName(item, name);
    return item;
}

Place serviceAt(int index) {
    // Index 0 stands at x 107, 1 at 271 and 2 at 435.
    return {.at = {107 + 164 * float(index), 56}};
}

// Where the building stands in the town, with its yard and the day's light on it.
constexpr Size kView{262, 192};
constexpr float getNearness(int building) {
    return building == Hall ? 0.72f : 0.92f;
}
constexpr float kBand = 28;  // of the view's lower edge, with the building's level
constexpr float kPlace = 88; // the middle of a house over the view's lower edge

constexpr Size kBoard{400, 60}, kBoardBesideOffer{252, 60}; // what the next level takes

Node* showPlace(int building, int kingdom) {
    constexpr float kEdge = 3;
    constexpr Point kSomewhere{300, 470}; // for those without a place
    ModelMainCastle* const castle = gameWorld()->getModelMainCastle();
    const int hall = castle->isBuildingExist(Hall) ? castle->getBuilding(Hall).getLv() : 0;
    Node* const view = Node::create();
    add(view, ui::panel("bg1.webp", {kView.width + 2 * kEdge, kView.height + 2 * kEdge}));
    Texture* const town = textures().load(townlooks::getGround(townlooks::kGround, kingdom,
                                                               gameWorld()->getModelPlayerInfo()->getCityId(),
                                                               townlooks::getStage(hall), hall));
    // Without the ground's picture the empty frame is returned, and init still sets the house into
    // it.
    if (!town) return view;
    // The position is doubled to match the measure of the ground's picture. One of 0, 0 counts as
    // no place at all.
    const Point own = castle->getPosition(building) * 2, place = own == Point() ? kSomewhere : own;
    const float near = getNearness(building);
    // The smaller the scale, the more ground is cut out: for the hall 262 / 0.72, about 364 points
    // of width, which the scale then brings back to 262.
    const Size whole = town->getSize(), seen = kView * (1 / near);
    // The cut is centred on the building across. Down the picture y is turned over, as the town
    // counts it from below; the building's point comes to lie 88 points above the view's lower
    // edge, which for the hall is 122 in the picture. The clamps hold the cut inside the picture,
    // which therefore must not be smaller than the cut: std::clamp needs its lower bound not to
    // exceed the upper.
    const Point corner{
        std::clamp(place.x - seen.width / 2, 0.0f, whole.width - seen.width),
        std::clamp(whole.height - place.y + kPlace / near - seen.height, 0.0f, whole.height - seen.height)};
    Sprite* const ground = Sprite::create();
    ground->setFrame(Frame::create(town, {corner, seen}));
    ground->setScale(near);
    ground->setColor(townlight::getLight().day);
    add(view, ground);
    return view;
}

void guide(int event) {
    // 0 stands for no event, as in both tables.
    if (event) hooks::GuideMgr::triggerGuideEvent(event);
}

} // namespace

// --- what it shows

bool CityPanelView::init(int buildingId) {
    if (!DialogueBaseView::init()) return false;
    buildingId_ = buildingId;
    const Panel* const known = std::ranges::find(kPanels, buildingId, &Panel::building);
    // A building that is not in the table gets a row made up here: no picture, no event, and the
    // size 1.
    const Panel panel = known == std::end(kPanels) ? Panel{buildingId, "", "", 0} : *known;
    const ModelBuildRaw& row = gameWorld()->getModelMainCastle()->getBuildingRaw(buildingId);
    const int kingdom = gameWorld()->getModelPlayerInfo()->getKindomId();

    add(getContainer(), Scenery::create(panel.place));
    getForm()->setTitle(row.getName());
    getForm()->showMarkLayer(true); // also over the window that has led here
    add(getContainer(), Purse::create(Purse::Beside), {.at = {300, -26}, .from = UpLeft});
    condition_ = label("", {.size = "size2", .align = Align::Centre, .vertical = VerticalAlign::Middle});
    board_ = ui::panel("bg1.webp", kBoard);
    add(board_, condition_, {.anchor = Centre});
    // Where nothing else is to be done, all stands lower.
    const bool isQuiet = std::ranges::find(kServices, buildingId, &Service::building) == std::end(kServices);
    // With a row of services below, the board stands at 150 and the view at 288; without one they
    // come down to 110 and 248. The services keep their own height.
    const float low = isQuiet ? 110 : 150, high = low + 138;
    picture_ = formatString(panel.picture, kingdom);
    building_ = add(getContainer(), showPlace(buildingId, kingdom), {{171, high}});
    // The foot is given in the town's measure, so it is brought to the view's scale before it is
    // taken off the house's place.
    const float near = getNearness(buildingId), foot = kPlace - townyard::getFoot(buildingId) * near;
    Node* const stage = add(building_, Node::create(), {.at = {-kView.width / 2, -kView.height / 2}});
    stage->setContentSize(kView);
    // The stage is exactly as large as the view and clips, so that neither the house nor its yard
    // reaches over the frame.
    stage->setClipping(true);
    house_ = add(stage, Sprite::create(), {.at = {kView.width / 2, foot}, .anchor = DownCentre});
    // Divided by the picture's own size, so that it fits the ground: the hall's picture, 0.78 of
    // the town's, is drawn at 0.72 / 0.78, about 0.92.
    house_->setScale(near / panel.size);
    house_->setColor(townlight::getLight().day);
    size_ = panel.size;
    level_ = label("", {.size = "size3", .colour = "gold", .outline = "color_black"});
    gain_ = label("", {.size = "size1", .colour = "green", .box = {300, 0}});
    price_ = label("", {.size = "size1", .colour = "gold", .box = {300, 0}});
    upkeep_ = label("", {.size = "size1", .colour = "gold", .box = {250, 0}});
    add(getContainer(), label(row.getDescription(), {.size = "size2", .box = {300, 0}}),
        {.at = {319, high + 96}, .anchor = UpLeft});
    add(getContainer(), {
                            {ColourLayer::create({12, 8, 6}, 170, {kView.width, kBand}),
                             {171 - kView.width / 2, high - kView.height / 2}},
                            {level_, {{171, high - (kView.height - kBand) / 2}, DownLeft, Centre}},
                            {column({gain_, price_}, 4), {.at = {469, high - 45}, .anchor = Centre}},
                            {board_, {.at = {40, low}, .anchor = MiddleLeft}},
                            {upkeep_, {.at = {482, serviceAt(0).at.y}, .anchor = Centre}},
                        });
    upgrade_ = add(getContainer(), pictureButton("shengji", {this, &CityPanelView::upgrade}), {{538, low}});
    far_ = add(getContainer(), button(kRedButton, "", {this, &CityPanelView::upgradeFar}), {{382, low}});
    giveName(far_, "raise far");
    far_->setVisible(false);
    // Has to be there before updateBuildLab() below, which leads to offerRise() and so asks
    // whether it is busy.
    routine_ = Routine::create({messages.raiseBuilding});
    addChild(routine_.get());
    showServices();
    // Also before updateBuildLab(), which fills the labels made here when the building is the
    // barracks.
    if (buildingId == Barracks) initFormWithBarrack();
    updateBuildLab();

    notify_.addObserver(messages.buildingChanged, this, &CityPanelView::updateBuildLab);
    notify_.addObserver(messages.raiseBuilding, this, &CityPanelView::upgradeBuild);
    notify_.addObserver(messages.cooldowns, this, &CityPanelView::showCost);
    notify_.addObserver(messages.cooldownChanged, this, &CityPanelView::showCost);
    notify_.attention(".playerInfo.lv", this, &CityPanelView::showServices);
    notify_.attention(".playerInfo.gs", this, &CityPanelView::showCost);
    notify_.attention(".playerInfo.sl", this, &CityPanelView::showCost);
    attention::lessonChanged.observe({this, &CityPanelView::makeRoomForLesson});
    notify_.addObserver(LocalMessage::ClosePanel, this, &CityPanelView::closeCCWinForm);
    notify_.addObserver(LocalMessage::Tutor, this, &CityPanelView::cmd_handder);
    // Goes out last, when the buttons that a lesson may need are in place.
    guide(panel.guide);
    AudioManager::shared()->playEffect(sound::kClick);
    return true;
}

// Some come while the hall rises.
void CityPanelView::showServices() {
    int count = 0;
    for (const Service& service : kServices) {
        if (service.building != buildingId_) continue;
        // Such a service is passed over for now. The change of the player's level calls this
        // method again, and then its button is made.
        if (gameWorld()->getModelPlayerInfo()->getLevel() <= service.aboveLevel) continue;
        const int tag = kLevyTag + int(&service - kServices);
        // Counted for buttons that are already there as well, so that a new one gets the next
        // place and those skipped leave no gap.
        const Place place = serviceAt(count++);
        // Found by its tag, a button is neither made twice nor announced to the tutorial again.
        if (Node* const known = getContainer()->getChildByTag(tag)) {
            known->setVisible(true);
            continue;
        }
        SFMenuItemImage* item =
            pictureButton(service.picture, {this, &CityPanelView::openService, service.open});
        item->setTag(tag);
        add(getContainer(), item, place);
        guide(service.guide);
    }
}

// The barracks have a single service in the table, so the free call takes the second place beside
// it. When the clock runs out it calls updateConscription(), which brings the number of soldiers
// back in its stead.
void CityPanelView::initFormWithBarrack() {
    call_ = pictureButton("yibing", {this, &CityPanelView::callFree});
    call_->setDisabled(picture("button_yibing_d.webp"));
    calls_ = label("", {.size = "size2"});
    next_ = label("CityPanelView_RecuritSoldiers", {.size = "size2"});
    clock_ = CountDownNode::countDownNode(0, {.size = "size2", .colour = "red_1"},
                                          {this, &CityPanelView::updateConscription});
    add(getContainer(), {
                            {call_, serviceAt(1)},
                            {calls_, startingAt(350, 74)},
                            {line({next_, clock_}, 10), {{350, 38}}},
                        });
    notify_.addObserver(messages.conscription, this, &CityPanelView::updateConscription);
    notify_.addObserver(messages.conscriptFreely, this, &CityPanelView::receive_freeConscription_resp);
}

void CityPanelView::updateBuildLab() {
    constexpr int kFirstFormation = 10;
    const ModelBuild* building = gameWorld()->getModelMainCastle()->getBuildingList().find(buildingId_);
    // A building that is missing from the list leaves the panel as it is.
    if (!building) return;
    house_->setPicture(townlooks::getPicture(picture_, townlooks::getLook(building->getLv())));
    for (Sprite* const thing : townyard::dress(house_, buildingId_, building->getLv(), size_)) {
        // 0 means that no level has been shown yet, so opening the panel celebrates nothing.
        if (shownLevel_) townyard::celebrate(thing);
    }
    townyard::shineOn(house_, house_->getColor(), 0);
    setStringAndBlink(level_, text("CityView_XXLevel", building->getLv()));
    // Exchanged only now, as the loop above still needs the old value. Here it is the hall alone
    // that celebrates a risen level, and not while the routine is busy: its end tells of all the
    // levels together.
    const int before = std::exchange(shownLevel_, building->getLv());
    if (before && building->getLv() > before && buildingId_ == Hall && !routine_->isBusy())
        celebrate(before, building->getLv());
    const ModelBuildRaw& row = gameWorld()->getModelMainCastle()->getBuildingRaw(buildingId_);
    const bool canRise = building->getLv() < row.getLevelMax();
    // Set before showCost(), which takes the visible button as the sign that the building can
    // still rise.
    upgrade_->setVisible(canRise);
    showNext(canRise ? building->getLv() + 1 : 0);
    showCost();
    // Tested as an equality on each redraw, so it also goes out when the panel is opened at this
    // level.
    if (buildingId_ == Academy && building->getLv() == kFirstFormation) guide(lesson::AcademyGrown);
    if (buildingId_ == Barracks) updateConscription();
}

// Nothing for level 0.
void CityPanelView::showNext(int level) {
    constexpr float kWide = 300, kHigh = 92, kAbovePrice = 69, kPrice = 46;
    // The gain is that of one step, from the level below to this one. For level 0 the three texts
    // are empty.
    const std::string gain = level ? growth::tell(buildingId_, level - 1, level) : "",
                      price = level ? growth::tellPrice(buildingId_, level) : "";
    // The gain has 92 points of height to itself, but 69 when a price stands below it.
    setWords(gain_, gain.empty() ? gain : text("Growth_Next", gain),
             {kWide, price.empty() ? kHigh : kAbovePrice});
    setWords(price_, price, {kWide, kPrice});
    upkeep_->setString(level ? growth::tellUpkeep(buildingId_, level) : "");
}

void CityPanelView::closeCCWinForm() {
    Flourish::end(); // where Lady Lin speaks next
    DialogueBaseView::closeCCWinForm();
}

// Several levels in a row are one moment, below the panel: what he pays and what he owns can be seen all the
// time. What he has had time to read isn't told again. In a lesson Lady Lin speaks there, and tells the rest.
void CityPanelView::celebrate(int before, int level) {
    constexpr float kBelow = -273;
    constexpr double kToRead = 2; // seconds
    // A short burst and the new level are enough here, and the summing up below is left alone:
    // neither toldAt_ nor newsFrom_ changes.
    if (attention::isTaught()) {
        Flourish::burst(building_, {});
        return Flourish::tellGain(building_, {}, text("Growth_Level", level));
    }
    // For other buildings the opening stays empty, and its level 0 leaves out the last line of the
    // words.
    const growth::Opening next = buildingId_ == Hall ? growth::findOpening(level) : growth::Opening();
    const double now = clock::monotonic();
    // The time is renewed with each rise, so the gap counts from the last one. A rise from 4 to 5
    // and, a second later, from 5 to 6 keeps newsFrom_ at 4, and the words tell of two levels
    // together. After more than 2 seconds the sum begins anew.
    if (now - std::exchange(toldAt_, now) > kToRead) newsFrom_ = before;
    const std::string gain = growth::tell(buildingId_, newsFrom_, level);
    const int levels = level - newsFrom_;
    Flourish::show({.picture = townlooks::getPicture(picture_, townlooks::getLook(level)),
                    .title = text("Growth_Level", level),
                    .words = {gain.empty() ? ""
                              : levels > 1 ? text("Growth_Sum", levels, gain)
                                           : text("Growth_Now", gain),
                              next.level ? text("Growth_Later", next.level, next.what) : ""},
                    .high = kBelow});
}

// Several levels by one tap. A lesson speaks of one; whoever has only been sent here may want them all.
void CityPanelView::offerRise() {
    constexpr int kFew = 2;
    constexpr float kEdge = 10;
    // While the routine runs the button only turns pale and keeps its words. The offer is worked
    // out again when the routine's end calls showCost().
    setPale(far_, routine_->isBusy());
    if (routine_->isBusy()) return;
    const int level = gameWorld()->getModelMainCastle()->getBuilding(buildingId_).getLv();
    const builders::Rise rise = builders::findRise(buildingId_);
    // From level 7 a rise to 9 is offered; one to 8 is left to the plain button.
    const bool isOffered = !attention::isTaught() && rise.level >= level + kFew;
    // The && keeps aim_ unchanged where nothing is offered. It holds the level last written on the
    // button, and upgradeFar() goes no higher.
    if (isOffered && rise.level != std::exchange(aim_, rise.level))
        touches().surprise(far_); // he agrees only to what he has read
    if (isOffered) far_->setItemString(text("CityPanelView_RiseTo", rise.level, rise.silver));
    far_->setVisible(isOffered);
    const Size board = isOffered ? kBoardBesideOffer : kBoard;
    board_->setContentSize(board);
    // The words get 232 points beside the offer and 380 without it, and are centred anew because
    // the board has changed its size.
    condition_->setBox({board.width - 2 * kEdge, board.height});
    condition_->setPosition(board.width / 2, board.height / 2);
}

void CityPanelView::showCost() {
    const ModelBuild* const building = gameWorld()->getModelMainCastle()->getBuildingList().find(buildingId_);
    if (!building) return;
    offerRise();
    // Captures the id instead of the panel or the building, and reads the level from the model at
    // each call, so the order carries no level that has grown old.
    const auto getLevel = [id = buildingId_] {
        return gameWorld()->getModelMainCastle()->getBuilding(id).getLv();
    };
    // Not looked for at the highest level, where the button is hidden.
    const std::string obstacle = upgrade_->isVisible() ? findObstacle(building->getLv()) : "";
    // Resting builders give an empty order. Otherwise it carries the price, the level and the aim,
    // and says whether an obstacle bars the way; lack of silver is no part of that flag.
    repeat(upgrade_, CDInfoUtil::isResting(ModelCD::Build)
                         ? Order()
                         : Order{.reply = messages.raiseBuilding,
                                 .about = buildingId_,
                                 .price = {Reward::Silver, building->getCostSilver()},
                                 .level = getLevel,
                                 .aim = findBuildingAim(buildingId_),
                                 .isRefused = !obstacle.empty()});
    // The price counts for the colour and the pale button, not for the words: a level that is too
    // dear still shows what it costs, in red.
    const bool isPossible = obstacle.empty() && !isDear();
    condition_->setColor(SFFontManager::shared()->getFontColor(isPossible ? "yellow_2" : "red_1"));
    setPale(upgrade_, !isPossible);
    // These returns are a ranking: the highest level comes before an obstacle, and an obstacle
    // before the price.
    if (!upgrade_->isVisible()) return condition_->setString(text("CityPanelView_Highest"));
    if (!obstacle.empty()) return condition_->setString(obstacle);
    // A rest of 0 means that somebody can still build after this work, and then the price stands
    // alone. Otherwise the minutes of waiting are told with it.
    const int silver = building->getCostSilver(), rest = builders::getRestAfter(building->getCostTime());
    condition_->setString(rest ? text("CityPanelView_UpdateCondition", silver, CDInfoUtil::inMinutes(rest))
                               : text("CityPanelView_Price", silver));
}

bool CityPanelView::isDear() const {
    // Silver that just equals the price is enough.
    return gameWorld()->getModelMainCastle()->getBuilding(buildingId_).getCostSilver() >
           gameWorld()->getModelPlayerInfo()->getSilver();
}

// What he has to do elsewhere before it can rise, or how long he has to wait.
std::string CityPanelView::findObstacle(int level) const {
    // An empty text means that nothing stands in the way. The player's level is the limit: at
    // level 12 a building of 11 may rise, one of 12 may not. The hall is held back by this only
    // while a tip is due. The builders' rest comes last, so it is told when waiting is all that is
    // needed.
    const ModelPlayerInfo* const lord = gameWorld()->getModelPlayerInfo();
    if (level >= lord->getLevel() && BuildUpgradeTopTip::isDue())
        return BuildUpgradeTopTip::tipByLevel(lord->getLevel());
    if (buildingId_ != Hall && level >= lord->getLevel()) return text("CityPanelView_LevelTip");
    if (!CDInfoUtil::isResting(ModelCD::Build)) return "";
    // No work is added, so a resting queue counts with the seconds it has left, and the shortest
    // rest is told.
    return text("CityPanelView_BuildersRest", CDInfoUtil::inMinutes(builders::getRestAfter(0)));
}

int CityPanelView::conscriptionRemainTime() {
    // This is a number of soldiers, not a time: the words beside the clock and the result of a
    // free call both use it so.
    return gameWorld()->getModelMainCastle()->onLine("free_soldiers", Barracks);
}

void CityPanelView::updateConscription() {
    const ModelConscription* conscription = gameWorld()->getModelConscription();
    // While the model is new the row keeps its words; the conscription message calls this method
    // again.
    if (conscription->isNew()) return;
    const int calls = conscription->getfreeConscriptionTimes();
    const bool isOver = gameWorld()->getModelGameInfo()->getCurrentServerTime() >=
                        conscription->getfreeConscriptionCdFinishTime();
    // Having no calls left outranks the cooldown as the reason. An empty one means that he may
    // call.
    sayWhyNot(call_, calls < 1 ? "CityPanelView_RecruitingNumOut" : isOver ? "" : "CityPanelView_CDCooling");
    calls_->setString(calls > 0 ? text("CityPanelView_RemainTimes") + convertToString(calls)
                                : text("CityPanelView_TimesExhausted "));

    const int rest = CDInfoUtil::getRest(ModelCD::Conscription);
    // The clock shows while there is another call to wait for. Without calls, or with the rest
    // over, the words tell the number of soldiers instead.
    const bool isWaiting = calls > 0 && rest > 0;
    next_->setString(isWaiting ? text("CityPanelView_NextRecurit")
                               : text("CityPanelView_MayRecurtNum", conscriptionRemainTime()));
    next_->setColor(SFFontManager::shared()->getFontColor(isWaiting ? "red_1" : "yellow_2"));
    clock_->setVisible(isWaiting);
    if (isWaiting) clock_->setSecond(rest);
}

// --- what the player does

void CityPanelView::openService(void (*open)()) {
    closeCCWinForm(); // first: nothing leads back to it
    open();
}

void CityPanelView::upgrade() {
    // A tap between the requests of a far rise would add a level to those he agreed to.
    if (routine_->isBusy()) return;
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    // For the hall the player's level is compared, not the building's own.
    const bool endsPeace = buildingId_ == Hall && level == realm::kLastInPeace;
    // The question is asked only where the rise can succeed as far as the panel knows. With too
    // little silver or an obstacle the request goes out at once, and the server's refusal is told
    // by upgradeBuild().
    if (!endsPeace || isDear() || !findObstacle(level).empty()) return sendUpgrade(); // or hears why not
    DialogueView::ask(this, "CityPanelView_level16SureUpdate", &CityPanelView::sendUpgrade);
}

void CityPanelView::sendUpgrade() {
    // Nothing is changed beforehand: the answer comes to upgradeBuild(), and the new level to
    // updateBuildLab().
    SFGameSimulator::shared()->sendActionRequest(messages.raiseBuilding, buildingId_);
}

void CityPanelView::upgradeFar() {
    if (routine_->isBusy()) return;
    pointing::stopAt("shengji");
    const auto getLevel = [id = buildingId_] {
        return gameWorld()->getModelMainCastle()->getBuilding(id).getLv();
    };
    // He pays for no more levels than he has read of, also when each is told only after the answer.
    routine_->begin(
        [=, this, aim = aim_, left = aim_ - getLevel()]() mutable {
            // Two brakes: the level reached and the count of requests. From 5 to 8, left starts at
            // 3; after three requests the fourth call sends nothing, even if the news of the last
            // level is still under way. The lambda is mutable to keep this count between its
            // calls, and false tells the routine to stop.
            if (getLevel() >= aim || left-- < 1) return false;
            sendUpgrade();
            return true;
        },
        [=, this, before = getLevel()] {
            // First, since the offer stood still while the routine was busy.
            showCost();
            // before was taken when the routine began. If no level has been gained there is
            // nothing to celebrate; otherwise one animation and one message stand for all of them.
            if (getLevel() == before) return;
            buildUpgradeAnimation();
            celebrate(before, getLevel());
        });
    // Shows the busy state at once: offerRise() turns the button pale.
    showCost();
}

void CityPanelView::makeRoomForLesson() {
    // A lesson that begins ends a far rise under way. showCost() then hides the offer, or brings
    // it back when the lesson is over.
    if (attention::isTaught()) routine_->end();
    showCost();
}

void CityPanelView::sendClearBuildCd(int queue) {
    gameWorld()->getModelCD()->requestClearCD(queue);
}

void CityPanelView::callFree() {
    SFGameSimulator::shared()->sendActionRequest(messages.conscriptFreely);
}

void CityPanelView::cmd_handder(SFActionEvent* event) {
    // Any building's panel obeys this order, not just the hall's; other orders are passed over
    // here.
    if (json::integer(event->getArgument(0)) == TutorOrder::OpenLevy) openService(ActiveOption::openTaxView);
}

// --- what the server answers

void CityPanelView::upgradeBuild(SFActionEvent* event) {
    using enum answers::RaiseBuilding;
    switch (event->getAnswer(messages.raiseBuilding)) {
    case Done:
        // In a far rise the animation is left to the routine's end, or it would start again with
        // each answer.
        if (!routine_->isBusy()) buildUpgradeAnimation();
        SFGameSimulator::sendLocal(LocalMessage::AskForQuests); // the function bar looks after the quests
        SFGameSimulator::sendLocal(LocalMessage::BuildingRaised, buildingId_); // the map celebrates
        break;
    case NoSilver:
        return FlyWordView::showFlyWord(buildingId_ == Hall ? "CityPanelView_CoinShortageHere"
                                                            : "CityPanelView_CoinShortage");
    case BuildingTooLow: return offerHall(this, "CityPanelView_LevelTip");
    case Cooling: return offerToClearQueue();
    case NotOpen:
        // The same tip that findObstacle() puts on the board, so that refuse() can recognise it
        // there.
        return refuse(BuildUpgradeTopTip::isDue()
                          ? BuildUpgradeTopTip::tipByLevel(gameWorld()->getModelPlayerInfo()->getLevel())
                          : text("CityPanelView_NotYet"));
    default: return FlyWordView::showFlyWord("Common_IllegalOperate");
    }
}

// What stands there already nods; nothing lies over it to say it once more.
void CityPanelView::refuse(const std::string& why) {
    // The reason is compared with the words on the board. If they differ it flies over the panel;
    // if they agree the board's words swell for 0.1 seconds and shrink back in 0.15. A nod still
    // under way is stopped first, so quick taps don't pile up, and the last one ends at the normal
    // size.
    if (condition_->getString() != why) return FlyWordView::showFlyWord(why);
    condition_->stopAllActions();
    condition_->runAction(act::sequence(act::scaleTo(0.1f, 1.1f), act::scaleTo(0.15f, 1)));
}

void CityPanelView::buildUpgradeAnimation() {
    AudioManager::shared()->playEffect(sound::kLevelUp);
    // Nine frames of 0.15 seconds, 1.35 in all. Then the sprite removes itself, so that several
    // rises leave nothing behind on the view.
    Animation* frames = Animation::create("building_upgrade%d.png", 1, 9, 0.15f);
    Sprite* builders = add(building_, picture("building_upgrade1.png"));
    builders->runAction(act::sequence(act::animate(frames), act::removeSelf()));
}

void CityPanelView::offerToClearQueue() {
    // Of the locked queues the one that is done soonest is chosen.
    const CDinfo* first = nullptr;
    for (const Ref<CDinfo>& queue : gameWorld()->getModelCD()->getCdListByType(ModelCD::Build)) {
        if (!queue->getRealLockedFlag()) continue;
        if (!first || queue->getFinishTime() < first->getFinishTime()) first = queue.get();
    }
    // A lock may have run out by the time the answer is here. Then the first build queue stands
    // in, so that the question still has an id.
    const int queueId = first ? first->getID() : CDConfigs::getCdId(ModelCD::Build, 0);
    // Price and time in the question are those of this moment; 3725 seconds read 01:02:05. A yes
    // sends the queue's id alone.
    const int seconds = CDInfoUtil::getCDTimeInSecondById(queueId);
    DialogueView* question = DialogueView::create();
    question->addThreeMessage(
        text("CityPanelView_clearCDTip", CDInfoUtil::getClearCDPrice(ModelCD::Build, seconds)),
        formatString("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60),
        "CityPanelView_clearCDTip1");
    question->setAnswer(this, &CityPanelView::sendClearBuildCd, queueId);
    question->addButtons();
    addChild(question, 10);
}

void CityPanelView::receive_freeConscription_resp(SFActionEvent* event) {
    const auto answer = event->getAnswer(messages.conscriptFreely);
    // Taken from the castle, not from the answer, and used both for the result's window and for
    // the score that flies above it. The answer's second argument goes to the window as it is.
    const int soldiers = conscriptionRemainTime();
    if (answer != answers::ConscriptFreely::Done) return refuseFreeCall(answer);
    ConscriptionResult::initLayer(0, json::integer(event->getArgument(1)), soldiers);
    FlyWordView::playScoreAnimation({{Reward::Soldiers, soldiers}}, ConscriptionResult::above());
    // Called at once, so that the calls left and the clock are read from the models again without
    // waiting for another message.
    updateConscription();
}
