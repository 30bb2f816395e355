/*
 * The town is kept as plain children of the dragged map, each found again by a tag made of a base
 * for its kind and the number of its building. The castle model leads: its messages pass through
 * buildingUpdate to showLook, and after the houses the news, ground, light, building sites and
 * marks are brought into line. A tap goes the other way, from a place on the map to a panel or,
 * where nothing stands, to a word about what will. The last part answers the tutorial and other
 * screens by the same tags.
 */
#include "Classes/city/CityView.h"

#include "Classes/city/CityPanelView.h"
#include "Classes/city/CityPeople.h"
#include "Classes/city/TownLooks.h"
#include "Classes/city/TownYard.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/LivingPicture.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/TownLight.h"
#include "Classes/ui/Words.h"
#include "engine/system/settings.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

#include <algorithm>
#include <cmath>
#include <functional>

using namespace engine;
using namespace ui;
using townyard::getFoot;

namespace {

using enum buildings::Building;
// buildingUpdate makes no house for these and tellWhatComes passes over them, so they have neither
// node nor empty place on the map.
constexpr int kWithoutPlace[] = {FolkHouses, CountingHouse, Treasury};       // reached by other ways
constexpr int kLater[] = {Academy, Granary, Workshop, FarmLand, SilverMine}; // until then somebody builds

// What stands above what, and the tags of what there is one of for each building: a hundred for each kind.
enum Layers { kGround = 100, kHouse = 102, kHouseBeforeWater = 104, kPlate, kLevel, kEffect = 200 };
// A building's number is added to the base, so it has to stay below a hundred or two kinds would
// meet. The small tags belong to children of a house or of a tab and not of the map, which is why
// kWindows and kArrow can both be 1. The ground uses kGround, its layer, as its tag too.
enum Tags {
    kWindows = 1, // of each house
    kArrow = 1,   // at each level
    kGift = 2,    // likewise
    kHouses = 300,
    kLevels = 400,
    kLands = 600,
    kTabs = 700,
    kPlates = 800,
    kSites = 900,
    kFlames = 1000,
    kUpgrades = 1100
};

ModelMainCastle* castle() {
    return gameWorld()->getModelMainCastle();
}

int kingdom() {
    return gameWorld()->getModelPlayerInfo()->getKindomId();
}

bool isLand(int building) {
    return building == FarmLand || building == SilverMine;
}

// Lands have a base of their own, counted from FarmLand, so the farm's tag is 600. Code that may
// meet a land has to ask here and not add the number to kHouses.
int houseOf(int building) { // its tag
    return isLand(building) ? kLands + building - FarmLand : kHouses + building;
}

// The model counts in units twice as large as the map's: 150 there is 300 here.
Point placeOf(int building) { // on the map
    return castle()->getPosition(building) * 2;
}

CityPanelView* openPanel(int building) {
    CityPanelView* panel = CityPanelView::CityFormWithWorldCityId(building);
    ActiveOption::openOver(panel, SceneOrder::OverWindows);
    return panel;
}

// The plain ground, the snow and the lamps are all chosen by the same kingdom, city, stage and
// hall level, so the lamps that showSeason paints over a ground belong to the same town.
std::string pictureOfTown(const townlooks::Ground& ground, int stage) {
    return townlooks::getGround(ground, kingdom(), gameWorld()->getModelPlayerInfo()->getCityId(), stage,
                                castle()->getBuilding(Hall).getLv());
}

std::string groundOfSeason(int stage) {
    // The season counts only once isModify says so, and until then the town has its ground without
    // snow.
    const ModelGameInfo* const calendar = gameWorld()->getModelGameInfo();
    const bool isSnowy = calendar->isModify() && calendar->getGameSeason() == calendar::Winter;
    return pictureOfTown(isSnowy ? townlooks::kSnow : townlooks::kGround, stage);
}

// Tells who counts players that a building has got far: once for each player and server.
void reportMilestone(int building, int level) {
    // The hall at 5, 10, 20 and so on to 120 is progress, and at 6 and 7 a first step. The academy
    // counts at 6 alone, and no other building does. So the hall at 10 gives the name CITY_LV_10,
    // while the academy at 10 ends at the return below.
    const bool isHall = building == Hall;
    const bool isProgress = isHall && (level == 5 || (level >= 10 && level <= 120 && level % 10 == 0));
    const bool isFirstStep = level == 6 ? isHall || building == Academy : isHall && level == 7;
    if (!isProgress && !isFirstStep) return;

    const std::string name = formatString(isHall ? "CITY_LV_%d" : "Research_LV_%d", level);
    // buildingUpdate comes here at each refresh of the castle, not just when a level changes, so
    // this question is what keeps a milestone from being told again. It is asked after the levels
    // are sorted out, so that names are taken up for real milestones only.
    if (!gameWorld()->getModelPlayerInfo()->isFirst(name)) return;
    if (isProgress) return AdMgr::flurryLogEvt("PROGRESS", "CITY_LEVEL", name);
    AdMgr::flurryLogEvent(formatString(isHall ? "CityHallLv%d" : "ResearchLv%d", level));
}

} // namespace

bool CityView::init() {
    // The news come before the ground, because their stage helps to choose its picture, and the
    // size of that picture is the size of the map that DraggedMap::init needs.
    news_ = TownNews::create(std::bind_front(&CityView::getParts, this), {this, &CityView::showNews});
    news_->hear();
    Sprite* const ground = picture(groundOfSeason(news_->getStage()));
    if (!DraggedMap::init(ground->getContentSize())) return false;
    for (const char* sheet : {"upgrade.plist", "fire.plist", "circle.plist", "cityAction.plist", "now.plist"})
        frames().loadSheet(sheet);
    for (const char* person : {"Orc_shouwei_1.png", "Orc_xunluo_U_1.png"})
        frames().get(person); // with all others: a frame is too short for their pictures when they come
    add(this, ground, {.anchor = DownLeft, .tag = kGround, .z = kGround});
    lookAt(getFirstView());
    addChild(news_);
    const bool isGrown = gameWorld()->getModelPlayerInfo()->getLevel() > 1; // else his houses are all low
    if (castle()->isNew() && isGrown)
        showSeason(); // they come with the server's answer, as high as they are
    else
        castleModelUpdate();
    showLastFires();
    scheduleOnce({this, &CityView::initCar}, 0.6f);
    // The light changes with the hour without any message, so the clock is looked at each minute.
    // showSeason returns early when nothing differs.
    schedule({this, &CityView::showSeason}, 60);
    schedule({this, &CityView::markWhatCanRise}, 10); // builders' rests end without a word

    notify_.addObserver(messages.hour, this, &CityView::showSeason,                  //
                        messages.castle, this, &CityView::castleModelUpdate,         //
                        messages.buildingChanged, this, &CityView::updateBuilding,   //
                        messages.cooldowns, this, &CityView::markWhatCanRise,        //
                        messages.cooldownChanged, this, &CityView::markWhatCanRise,  //
                        LocalMessage::OpenLevyHall, this, &CityView::openCityHall,   //
                        LocalMessage::OpenBuilding, this, &CityView::openBuliding,   //
                        LocalMessage::Tutor, this, &CityView::cmd_handder,           //
                        LocalMessage::ShowFires, this, &CityView::showGuideFire,     //
                        LocalMessage::RemoveFires, this, &CityView::removeGuideFire, //
                        LocalMessage::BuildingRaised, this, &CityView::showUpdateBuildSprite);
    // These two go to hearOfGifts and not straight to markGifts, because their coming is what
    // allows gifts to be marked at all.
    notify_.addObserver({messages.taxes, messages.conscription}, this, &CityView::hearOfGifts);
    notify_.attention(".playerInfo.sl", this, &CityView::markWhatCanRise, //
                      ".playerInfo.sn", this, &CityView::markGifts,       //
                      ".playerInfo.cid", this, &CityView::showSeason,     //
                      ".playerInfo.gs", this, &CityView::markWhatCanRise);
    attention::lessonChanged.observe({this, &CityView::markGifts});
    return true;
}

// The middle of the town, but so high that the hall's name stands below the buttons, and until there is a
// mine in the east so far west that the barracks' name is seen. Upright less than half of it is seen: there
// the hall stands at the right edge, or a newcomer would miss his barracks.
Point CityView::getFirstView() const {
    // All is reckoned for the point at the middle of the screen. kHallName goes sideways and
    // kOverHall upwards from the hall's place, kBarracks to the left from that of the barracks.
    constexpr float kHallName = 70;  // half of it, with some air
    constexpr float kOverHall = 283; // its highest roof and its name, the buttons and the bar
    constexpr float kBarracks = 105; // half their name, beside the card that opens there
    Point middle = Rect({}, getContentSize()).centre();
    // Half of what the screen shows, in units of the map: at scale 0.5 a screen 1000 wide shows
    // 2000 of the map, and this is 1000. The middle less this is the left edge of the view, the
    // middle plus this the right one.
    const Size seen = adapterGetVisibleSize() * (0.5f / getScale());
    // True when at least half of the map's width is seen. With the barracks at x 400 and half a
    // view of 500 the middle may be 795 at most, which puts the left edge at 295, just 105 before
    // them.
    if (seen.width >= middle.x / 2 && gameWorld()->getModelPlayerInfo()->getLevel() < opening::kMines)
        middle.x = std::min(middle.x, placeOf(Barracks).x - kBarracks + seen.width);
    // On a narrow screen the right edge falls 70 beyond the hall's place. In height the middle of
    // the map is kept unless the upper edge would then be less than 283 above the hall's place.
    return {seen.width < middle.x / 2 ? placeOf(Hall).x + kHallName - seen.width : middle.x,
            std::max(middle.y, placeOf(Hall).y + kOverHall - seen.height)};
}

void CityView::showSeason() {
    const townlight::Light light = townlight::getLight();
    const std::string picture = groundOfSeason(news_->getStage());
    // Stage, season and the hall's level are all part of how the picture is chosen, so a change in
    // any that alters the town gets past this. Whoever puts up a new ground sprite must clear
    // groundPicture_ first, as showNews does, or the sprite would stay empty.
    if (picture == groundPicture_ && light == light_) return;
    groundPicture_ = picture;
    light_ = light;
    auto* const ground = getChildByTag<Sprite>(kGround);
    // With lamps lit, light and lamps are painted together into one texture. By day, or when no
    // such texture comes back, the plain picture is used.
    Texture* const dusk =
        light.lamps ? townlight::paint(picture, pictureOfTown(townlooks::kLamps, news_->getStage()), light)
                    : nullptr;
    if (dusk)
        ground->setFrame(Frame::create(dusk));
    else
        ground->setPicture(picture);
    // The painted texture has the light in it already, so it gets the default colour. Tinting it
    // again would darken it twice.
    ground->setColor(dusk ? Colour() : light.day);
    showLight();
}

// The old ground fades away over the new one.
void CityView::showNews() {
    Node* const old = getChildByTag(kGround);
    // The old ground gives up its tag, or showSeason would find it instead of the new one. One
    // layer higher it lies over the new ground at 100 and still under the houses at 102 while it
    // fades.
    old->setTag(kNoTag);
    old->setZOrder(kGround + 1);
    old->runAction(act::sequence(act::fadeOut(1), act::removeSelf()));
    add(this, Sprite::create(), {.anchor = DownLeft, .tag = kGround, .z = kGround});
    // The new sprite has no picture yet, and an unchanged name would make showSeason return before
    // giving it one.
    groundPicture_.clear();
    showSeason();
    showSites();
}

// On all that stands on the ground.
void CityView::showLight() {
    const auto shineOn = [this](Node* thing) {
        // The light differs from west to east and is asked for by the share of the map's width: a
        // thing at 500 on a map 2000 wide gets the light at 0.25. Things that are not there are
        // passed over.
        if (thing) thing->setColor(light_.at(thing->getPosition().x / getContentSize().width));
    };
    for (const ModelBuild& building : castle()->getBuildingList()) {
        auto* const house = getChildByTag<Sprite>(kHouses + building.getRid());
        Node* const windows = house ? house->getChildByTag(kWindows) : nullptr;
        // showLook gives windows only to a house whose picture has a height, so one without a
        // picture is left alone here.
        if (!windows) continue;
        shineOn(house);
        windows->setVisible(light_.lamps > 0);
        windows->setOpacity(light_.lamps);
        // The things in the yard take the colour the house was given just above, so this has to
        // follow shineOn.
        townyard::shineOn(house, house->getColor(), light_.lamps);
    }
    // Sites and lands have no windows, so the tint is all they need.
    for (const int id : kLater) shineOn(getChildByTag(kSites + id));
    for (const int land : {FarmLand, SilverMine}) shineOn(getChildByTag(kLands + land - FarmLand));
}

// The people get this view as their map and are its child as well, so they move along when it is
// dragged.
void CityView::initCar() {
    addChild(CityPeople::create(this));
}

// --- the buildings

void CityView::castleModelUpdate() {
    // The houses come first, because light, sites and marks look for nodes that buildingUpdate
    // makes. The sites follow the news, since they depend on whether a house can be seen.
    for (const ModelBuild& building : castle()->getBuildingList()) buildingUpdate(building);
    news_->hear();
    showSeason();
    showSites();
    markWhatCanRise();
    // init also calls this before the view is on the stage, and no reward is brought back then.
    if (isRunning()) hooks::GuideReward::bringBack(); // what he has built may have earned one
}

void CityView::updateBuilding(SFActionEvent* event) {
    const int id = json::integer(event->getArgument(0));
    // Unlike castleModelUpdate this touches one building and says that it has risen, which lets
    // showLook animate the change. A number the castle does not have changes no house, but the
    // rest is still refreshed.
    if (castle()->isBuildingExist(id)) buildingUpdate(castle()->getBuilding(id), true);
    news_->hear();
    showSeason();
    showSites();
    markWhatCanRise();
}

void CityView::buildingUpdate(const ModelBuild& building, bool hasRisen) {
    const int id = building.getRid();
    if (isLand(id) || std::ranges::count(kWithoutPlace, id)) return;
    if (id == Hall) {
        // The lands are shown by the level of the hall and not by an entry of their own.
        // initResland does nothing for a land that is there, so asking at each update is harmless.
        if (building.getLv() >= opening::kFields) initResland(FarmLand);
        if (building.getLv() >= opening::kMines) initResland(SilverMine);
    }
    // House, tab, name and level are made together, so the level stands for all four: if it is
    // there, only its text and the look are renewed.
    auto* level = getChildByTag<Label>(kLevels + id);
    if (!level) {
        // The sprite starts without a picture. Its height of 0 later tells showLook that the house
        // is new to the view and has not grown before his eyes.
        giveName(add(this, Sprite::create(),
                     {.tag = kHouses + id, .z = kingdom() == 1 ? kHouseBeforeWater : kHouse}),
                 formatString("house %d", id));
        add(this, picture("build_level.png"), {.tag = kTabs + id, .z = kPlate});
        add(this, Sign::create(formatString("build_%d.png", id)), {.tag = kPlates + id, .z = kPlate});
        level = add(this, label("", {.font = "font5", .size = "size16px", .colour = "gold"}),
                    {.tag = kLevels + id, .z = kLevel});
    }
    level->setString(text("CityView_XXLevel", building.getLv()));
    showLook(building, hasRisen);
    // showLook has just put in fresh windows and yard things, which have neither tint nor
    // lamplight until this runs.
    showLight();
    reportMilestone(id, building.getLv());
}

// Beside their levels.
void CityView::markWhatCanRise() {
    // The arrow itself keeps the state: it is added or taken away only when its presence differs
    // from canRise, so the timer can call this often without touching the nodes.
    for (const ModelBuild& building : castle()->getBuildingList()) {
        Node* const tab = getChildByTag(kTabs + building.getRid());
        if (!tab) continue;
        const bool isMarked = tab->getChildByTag(kArrow);
        if (isMarked == canRise(building)) continue;
        if (isMarked)
            tab->removeChildByTag(kArrow);
        else
            add(tab, picture("arrow_up_news.png"),
                {.at = {4, 0}, .from = MiddleRight, .anchor = Centre, .tag = kArrow});
    }
    markGifts();
}

void CityView::hearOfGifts() {
    // Until the first word on taxes or conscription markGifts does nothing, though markWhatCanRise
    // calls it from the start. So no mark is put up from numbers that have not yet come.
    areGiftsKnown_ = true;
    markGifts();
}

// At whose door something waits that costs him nothing.
void CityView::markGifts() {
    if (!areGiftsKnown_) return;
    // The levy waits at the hall, free men at the barracks. Their mark sits at the left of the tab
    // and the arrow at the right, so both can show at once.
    for (const auto& [building, isThere] :
         {std::pair(int(Hall), getLevyDue() > 0), {int(Barracks), countFreeMen() > 0}}) {
        Node* const tab = getChildByTag(kTabs + building);
        // When a lesson begins or ends lessonChanged calls markGifts again, so the marks go for
        // that time and come back after it.
        const bool isMarked = isThere && !attention::isOnLesson; // that speaks of something else
        if (!tab || bool(tab->getChildByTag(kGift)) == isMarked) continue;
        if (isMarked)
            add(tab, picture("mai_num_bg1.png"),
                {.at = {-4, 2}, .from = MiddleLeft, .anchor = Centre, .tag = kGift});
        else
            tab->removeChildByTag(kGift);
    }
}

// A house as it is at its level, with its name over the roof.
void CityView::showLook(const ModelBuild& building, bool hasRisen) {
    const int id = building.getRid(), look = townlooks::getLook(building.getLv());
    auto* const house = getChildByTag<Sprite>(kHouses + id);
    if (!house) return; // a number that no building has
    const Point place = placeOf(id);
    // Has to be read before setPicture replaces the old picture, as isNews and the test for a
    // rebuild compare against it.
    const float before = house->getContentSize().height;
    house->setPicture(townlooks::getPicture(
        formatString("city_iv_build%d_%d.png", building.getBuildRaw().getImgId(), kingdom()), look));
    const float height = house->getContentSize().height;
    // The windows belong to one look, so they are taken away and made anew each time. Left in
    // place, they would pile up under the same tag.
    house->removeChildByTag(kWindows);
    if (height > 0)
        add(house, picture(formatString("city_iv_light%d_%d.png", building.getBuildRaw().getImgId(), look)),
            {.from = Centre, .tag = kWindows});
    // Puts the foot of the house, not the edge of its picture, on its place. With a foot of 40 and
    // a height of 200 the anchor is 0.2. A missing picture has height 0, which must not be divided
    // by.
    if (height > 0) house->setAnchor(0.5f, getFoot(id) / height);
    house->setPosition(place);
    // Nothing is animated for a first showing, for a plain refresh or while the view is off the
    // stage. The scaffold work of rebuild is asked for only if the height has changed, while new
    // things in the yard grow in any case.
    const bool isNews = hasRisen && isRunning() && before != 0;
    if (isNews && before != height) news_->rebuild(house);
    for (Sprite* const thing : townyard::dress(house, id, building.getLv())) {
        if (isNews) news_->grow(thing);
    }
    // The upper edge of the picture: with height 200 and foot 40 it lies 160 above the place. Tab
    // and level sit 2 below it, the name 19 above, so they climb with a taller house.
    const Point roof = place + Point{0, height - getFoot(id)};
    for (int tag : {kTabs, kLevels}) getChildByTag(tag + id)->setPosition(roof + Point{0, -2});
    getChildByTag(kPlates + id)->setPosition(roof + Point{0, 19});
}

void CityView::initResland(int land) {
    const int tag = kLands + land - FarmLand;
    if (getChildByTag(tag)) return;
    // The pictures of the lands are numbered 5 above their buildings.
    const std::string house = formatString("city_iv_build%d_%d.png", land + 5, kingdom());
    giveName(add(this, picture(house), {.at = placeOf(land), .tag = tag, .z = kHouse}),
             formatString("house %d", land));
    // Tints the land at once. Names are left untinted by showLight, so the sign can follow after
    // it.
    showLight();
    add(this, Sign::create(formatString("build_%d.png", land)),
        {.at = placeOf(land) + Point{0, 50}, .tag = kPlates + land, .z = kPlate});
}

void CityView::showSites() {
    constexpr int kLooks = 2;
    for (const int id : kLater) {
        const Node* const house = getChildByTag(houseOf(id));
        // A house that is there but hidden still counts as to come, so its site stays until it is
        // seen.
        if (house && house->isVisible()) {
            removeChildByTag(kSites + id);
        } else if (!getChildByTag(kSites + id)) {
            const Point middle = isLand(id) ? Point{34, -4} : Point(); // fields and a mine take more room
            // Halving the number first gives neighbours the same picture: 4 and 5 get 0, 6 and 7
            // get 1.
            add(this, picture(formatString("building_site_%d.png", id / 2 % kLooks)),
                {.at = placeOf(id) + middle, .tag = kSites + id, .z = kHouse})
                ->setScale(isLand(id) ? 1.3f : 1);
        }
    }
    showLight();
}

std::vector<Node*> CityView::getParts(int building) const {
    std::vector<Node*> parts;
    // What does not exist is left out, so a land gives just its house and its name. The order,
    // house first, is kept.
    for (const int tag : {houseOf(building), kTabs + building, kPlates + building, kLevels + building}) {
        if (Node* const part = getChildByTag(tag)) parts.push_back(part);
    }
    return parts;
}

void CityView::tapOnCityItem(Point place) {
    const auto isAt = [&](int tag) {
        const Node* const thing = getChildByTag(tag);
        return thing && thing->isVisible() && thing->getBoundingBox().contains(place);
    };
    const auto isOnName = [&](int building) { return isAt(kPlates + building) || isAt(kTabs + building); };
    // The lands are asked before the buildings, and the first hit ends the search. Only a tap that
    // finds nothing comes to tellWhatComes.
    if (isAt(houseOf(FarmLand)) || isOnName(FarmLand)) return ActiveOption::openFarmView();
    if (isAt(houseOf(SilverMine)) || isOnName(SilverMine)) return ActiveOption::openSilverView();
    for (const ModelBuild& building : castle()->getBuildingList()) {
        const Node* house = getChildByTag(kHouses + building.getRid());
        if (!house) continue;
        // Measured from the house's place on the ground, because its anchor is at the foot and not
        // in the middle of the picture.
        const Point way = place - house->getPosition();
        constexpr float kRoof = 45; // half the width of what stands out above
        const bool isOnRoof = way.y > 0 && std::abs(way.x) < kRoof && house->getBoundingBox().contains(place);
        // A hit is a tap within the foot's circle, on the roof or on the name. With a foot of 40 a
        // tap 30 aside and 60 up is outside the circle but on the roof, if the picture reaches so
        // high. One 60 aside and 60 up misses both, so the empty corners of a picture do not catch
        // taps meant for a neighbour.
        if (way.length() >= getFoot(building.getRid()) && !isOnRoof && !isOnName(building.getRid())) continue;
        if (!house->isVisible()) news_->showAtOnce(); // he has been faster
        openPanel(building.getRid());
        return;
    }
    tellWhatComes(place);
}

// Where nothing stands yet.
void CityView::tellWhatComes(Point place) {
    constexpr float kReach = 70;
    const auto isHere = [&](int id) {
        // A hidden house counts as there, as only the node is asked for. The name is then read
        // from the raw data, since a building still to come need not be in his list.
        const bool isThere = getChildByTag(houseOf(id));
        const bool hasPlace = !std::ranges::count(kWithoutPlace, id);
        return !isThere && hasPlace && (place - placeOf(id)).length() < kReach;
    };
    const auto tell = [&](int id, int level) {
        if (!isHere(id)) return;
        const std::string& name = castle()->getBuildingRaw(id).getName();
        FlyWordView::showFlyWord(text("CityView_BuildingComes", name, level));
    };
    if (isHere(Academy)) FlyWordView::showFlyWord("CityView_AcademyComes");
    // Each entry pairs the level of the hall with the building it brings. tell checks the place
    // itself, so all can be tried in turn.
    for (const auto& [hall, id] : opening::kGrounds) tell(id, hall);
    tell(FarmLand, opening::kFields);
    tell(SilverMine, opening::kMines);
}

// --- for others

void CityView::openBuliding(SFActionEvent* event) {
    openPanel(json::integer(event->getArgument(0)));
    pointing::pointAt("shengji");
}

void CityView::openCityHall(SFActionEvent* event) {
    constexpr int kLastWithoutLevy = 11;
    const int id = json::integer(event->getArgument(0));
    Node* levy = openPanel(id)->getContainer()->getChildByTag(CityPanelView::kLevyTag);
    // Only the hall's levy is touched, and it shows from level 12 of the player on. A panel
    // without a levy is left as it is.
    if (id == Hall && levy)
        levy->setVisible(gameWorld()->getModelPlayerInfo()->getLevel() > kLastWithoutLevy);
}

// The tutorial asks where a building is, and gets its answer by the same message.
void CityView::cmd_handder(SFActionEvent* event) {
    constexpr float kBars = 130, kTargetCard = 280; // over the map's edges, the card on its right
    const int id = json::integer(event->getArgument(1));
    if (json::integer(event->getArgument(0)) != TutorOrder::WhereIs || !isRunning()) return;
    Node* const house = getChildByTag(isLand(id) ? kLands + id - FarmLand : kHouses + id);
    if (!house) return;
    // The house is brought out before its box is measured and its place told.
    if (house->isHidden()) news_->showAtOnce();
    const Size seen = adapterGetVisibleSize();
    // The part of the screen where the house may end up: on one 1000 by 640 it begins at 130, 130
    // and is 590 wide and 380 high.
    const Rect room(adapterGetdScnVisibleOrigin() + Point{kBars, kBars},
                    {seen.width - kBars - kTargetCard, seen.height - 2 * kBars});
    // The map moves by the way that brings the house into the room, but boundLayerPos has the last
    // word. tellPlace comes after it, so the answer is for where the house now is.
    setPosition(boundLayerPos(getPosition() + wayInto(house->getWorldBox(), room)));
    tellPlace(house);
}

void CityView::showGuideFire() {
    for (const int building : {Hall, Barracks, Armoury}) {
        removeChildByTag(kFlames + building); // asked for twice, they still burn once
        const Node* const house = getChildByTag(houseOf(building));
        if (!house) continue;
        // The blaze is as large as the house's picture and begins at the same corner. It is not a
        // child of the house, so it does not follow later changes of it.
        const Rect box = house->getBoundingBox();
        add(this, Blaze::create(box.size),
            {.at = box.origin, .anchor = DownLeft, .tag = kFlames + building, .z = kHouseBeforeWater});
    }
}

void CityView::removeGuideFire() {
    for (const int building : {Hall, Barracks, Armoury}) {
        if (auto* const fire = getChildByTag<Blaze>(kFlames + building)) fire->goOut();
    }
}

// The rebels who have set them are beaten: when he comes home from there he sees them go out, once.
void CityView::showLastFires() {
    constexpr int kBeaten = 200; // the game's step
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const std::string isSeen = player->settingKey("FIRES_OUT_");
    // This holds at step 200 alone, and the setting's key is the player's own, so another player
    // on the same device sees his fires too.
    if (player->getGameStep() != kBeaten || settings().getBool(isSeen)) return;
    settings().setBool(isSeen, true);
    showGuideFire();
    removeGuideFire();
}

void CityView::showUpdateBuildSprite(SFActionEvent* event) {
    const int id = json::integer(event->getArgument(0)), tag = kUpgrades + id;
    if (!getChildByTag(kHouses + id)) return;
    // A second rise during the shine starts it afresh instead of laying one over the other.
    removeChildByTag(tag);
    Sprite* light =
        add(this, picture("upgrade_1.png"),
            {.at = placeOf(id) + (id == Hall ? Point{-8, -16} : Point{}), .tag = tag, .z = kEffect});
    light->setAnchor(0.5f, 0.25f); // its ring lies around the house
    if (id == Hall) light->setScale(1.3f);
    // Thirty pictures at 24 a second last 1.25 seconds, so three rounds take 3.75 before the light
    // removes itself.
    Animation* shine = Animation::create("upgrade_%d.png", 1, 30, 1.0f / 24);
    light->runAction(act::sequence(act::repeat(act::animate(shine), 3), act::removeSelf()));
}
