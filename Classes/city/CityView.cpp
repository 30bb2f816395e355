#include "Classes/city/CityView.h"

#include "Classes/city/CityPanelView.h"
#include "Classes/city/CityPeople.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/TouchPriority.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

using enum ModelMainCastle::Building;
constexpr int kWithoutPlace[] = {FolkHouses, CountingHouse, Treasury}; // reached by other ways
constexpr int kFarmFrom = 11, kMineFrom = 21;                          // levels of the hall

// What stands above what, and the tags of what there is one of for each building.
enum Layers { kGround = 100, kHouse = 102, kHouseBeforeWater = 104, kPlate, kLevel, kEffect = 200 };
enum Tags { kHouses = 300, kLevels = 400, kLands = 600, kFlames = 1116, kUpgrades = 1117 };

ModelMainCastle* castle() {
    return gameWorld()->getModelMainCastle();
}

int kingdom() {
    return gameWorld()->getModelPlayerInfo()->getKindomId();
}

bool isLand(int building) {
    return building == FarmLand || building == SilverMine;
}

Point placeOf(int building) { // on the map
    return castle()->getPosition(building) * 2;
}

CityPanelView* openPanel(int building) {
    constexpr int kOverBars = 135, kPanel = 500;
    CityPanelView* panel = CityPanelView::CityFormWithWorldCityId(building);
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(panel, kOverBars, kPanel);
    return panel;
}

Sprite* flame() {
    Sprite* flame = picture("fire_1.png");
    flame->runAction(act::forever(act::animate(Animation::create("fire_%d.png", 1, 14, 1.0f / 24))));
    return flame;
}

// Tells who counts players that a building has got far: once for each player and server.
void reportMilestone(int building, int level) {
    const bool isHall = building == Hall;
    const bool isProgress = isHall && (level == 5 || (level >= 10 && level <= 120 && level % 10 == 0));
    const bool isFirstStep = level == 6 ? isHall || building == Academy : isHall && level == 7;
    if (!isProgress && !isFirstStep) return;

    const std::string name = formatString(isHall ? "CITY_LV_%d" : "Research_LV_%d", level);
    const std::string reported =
        formatString("%s%d_%d", name, gameWorld()->getModelPlayerInfo()->getPlayerId(),
                     ServerConfigInfo::serverData.get_id());
    if (settings().getBool(reported)) return;
    settings().setBool(reported, true);
    settings().flush();
    if (isProgress) return AdMgr::flurryLogEvt("PROGRESS", "CITY_LEVEL", name);
    AdMgr::flurryLogEvent(formatString(isHall ? "CityHallLv%d" : "ResearchLv%d", level));
}

} // namespace

bool CityView::init() {
    if (!Layer::init()) return false;
    for (const char* sheet : {"upgrade.plist", "fire.plist", "circle.plist", "cityAction.plist", "now.plist"})
        frames().loadSheet(sheet); // the people's too: a frame is too short for it when they come

    Node* ground = add(this, picture(formatString("city_background_%d.jpg", kingdom())),
                       {.anchor = DownLeft, .tag = kGround, .z = kGround});
    // On a screen higher than the map all of the town is larger.
    map_ = ground->getContentSize();
    const Size visible = adapterGetVisibleSize();
    const float scale = std::max({1.0f, visible.width / map_.width, visible.height / map_.height});
    setAnchor(0, 0);
    setScale(scale);
    map_ = map_ * scale;
    const Size screen = adapterGetScreenSize();
    moveTo({(screen.width - map_.width) / 2, (screen.height - map_.height) / 2});
    castleModelUpdate();
    scheduleOnce({this, &CityView::initCar}, 0.6f);

    notify_.addObserver(11000, this, &CityView::castleModelUpdate,                   //
                        11001, this, &CityView::updateBuilding,                      //
                        LocalMessage::OpenLevyHall, this, &CityView::openCityHall,   //
                        LocalMessage::OpenBuilding, this, &CityView::openBuliding,   //
                        LocalMessage::Tutor, this, &CityView::cmd_handder,           //
                        LocalMessage::ShowFires, this, &CityView::showGuideFire,     //
                        LocalMessage::RemoveFires, this, &CityView::removeGuideFire, //
                        LocalMessage::BuildingRaised, this, &CityView::showUpdateBuildSprite);
    setTouchEnabled(true);
    return true;
}

void CityView::initCar() {
    addChild(CityPeople::create(this));
}

// --- the buildings

void CityView::castleModelUpdate() {
    for (const ModelBuild& building : castle()->getBuildingList()) buildingUpdate(building);
}

void CityView::updateBuilding(SFActionEvent* event) {
    const int id = json::integer(event->getArgument(0));
    if (castle()->isBuildingExist(id)) buildingUpdate(castle()->getBuilding(id));
}

void CityView::buildingUpdate(const ModelBuild& building) {
    const int id = building.getRid();
    if (isLand(id) || std::ranges::count(kWithoutPlace, id)) return;
    if (id == Hall) {
        if (building.getLv() >= kFarmFrom) initResland(FarmLand);
        if (building.getLv() >= kMineFrom) initResland(SilverMine);
    }
    auto* level = getChildByTag<Label>(kLevels + id);
    if (!level) {
        const Point place = placeOf(id);
        const int image = building.getBuildRaw().getImgId();
        add(this, picture(formatString("city_iv_build%d_%d.png", image, kingdom())),
            {.at = place, .tag = kHouses + id, .z = kingdom() == 1 ? kHouseBeforeWater : kHouse});
        add(this, picture(formatString("build_%d.png", id)), {.at = place + Point{0, 58}, .z = kPlate});
        level = add(
            this, label("", {.font = "font5", .colour = "gold", .outline = "color_black", .outlineWidth = 2}),
            {.at = place + Point{0, 32}, .tag = kLevels + id, .z = kLevel});
    }
    level->setString(text("CityView_XXLevel", building.getLv()));
    reportMilestone(id, building.getLv());
}

void CityView::initResland(int land) {
    const int tag = kLands + land - FarmLand;
    if (getChildByTag(tag)) return;
    const std::string house = formatString("city_iv_build%d_%d.png", land + 5, kingdom());
    add(this, button({house.c_str()}, {this, &CityView::resButtonCall}),
        {.at = placeOf(land), .tag = tag, .z = kHouse});
    add(this, picture(formatString("build_%d.png", land)), {.at = placeOf(land) + Point{0, 58}, .z = kHouse});
}

void CityView::resButtonCall(SFMenuItemImage* land) {
    land->getTag() == kLands ? ActiveOption::openFarmView() : ActiveOption::openSilverView();
}

// --- touches

void CityView::registerWithTouchDispatcher() {
    touches().add(this, TouchPriority::TownMap, true);
}

bool CityView::ccTouchBegan(Touch*) { // one finger at a time
    if (touching_) return false;
    touching_ = true;
    moved_ = false;
    return true;
}

void CityView::ccTouchMoved(Touch* touch) {
    constexpr float kTremble = 10; // of a finger that taps
    const Point way = touch->getLocation() - touch->getStartLocation();
    moved_ = moved_ || std::abs(way.x) > kTremble || std::abs(way.y) > kTremble;
    if (moved_) moveTo(getPosition() + touch->getLocation() - touch->getPreviousLocation());
}

void CityView::ccTouchEnded(Touch* touch) {
    touching_ = false;
    if (!moved_) tapOnCityItem(toLocal(touch));
}

void CityView::moveTo(Point position) {
    const Size screen = adapterGetScreenSize();
    const Point corner = adapterGetdScnVisibleOrigin();
    const auto within = [](float place, float screen, float map, float corner) {
        return std::min(std::max(place, screen - map - corner), corner);
    };
    setPosition(within(position.x, screen.width, map_.width, corner.x),
                within(position.y, screen.height, map_.height, corner.y));
}

void CityView::tapOnCityItem(Point place) {
    for (const ModelBuild& building : castle()->getBuildingList()) {
        const Node* house = getChildByTag(kHouses + building.getRid());
        if (!house) continue;
        const Rect box = house->getBoundingBox();
        if ((place - box.centre()).length() >= box.size.height / 2) continue;
        openPanel(building.getRid());
        return;
    }
}

// --- for others

void CityView::openBuliding(SFActionEvent* event) {
    openPanel(json::integer(event->getArgument(0)));
}

void CityView::openCityHall(SFActionEvent* event) {
    constexpr int kLastWithoutLevy = 11;
    const int id = json::integer(event->getArgument(0));
    Node* levy = openPanel(id)->getContainer()->getChildByTag(CityPanelView::kLevyTag);
    if (id == Hall && levy)
        levy->setVisible(gameWorld()->getModelPlayerInfo()->getLevel() > kLastWithoutLevy);
}

// The tutorial asks where a building is, and gets its answer by the same message.
void CityView::cmd_handder(SFActionEvent* event) {
    constexpr float kBars = 130; // over the map's edges
    const int id = json::integer(event->getArgument(1));
    if (json::integer(event->getArgument(0)) != TutorOrder::WhereIs || !isRunning()) return;
    Node* const house = getChildByTag(isLand(id) ? kLands + id - FarmLand : kHouses + id);
    if (!house) return;
    const Size seen = adapterGetVisibleSize();
    moveTo(getPosition() +
           wayInto(house->getWorldBox(), {adapterGetdScnVisibleOrigin() + Point{kBars, kBars},
                                          {seen.width - 2 * kBars, seen.height - 2 * kBars}}));
    tellPlace(house);
}

void CityView::showGuideFire() {
    constexpr struct {
        int building;
        Point offset[3]; // in each kingdom
    } kFires[] = {
        {Hall, {{-32, -24}, {-40, -52}, {-72, -56}}},
        {Barracks, {{-32, 24}, {-12, 20}, {}}},
        {Armoury, {{}, {-16, 8}, {}}},
    };
    removeGuideFire(); // asked for twice, they still go at once
    for (const auto& [building, offset] : kFires) {
        const size_t map = kingdom() == 0 || kingdom() == 1 ? size_t(kingdom()) : 2;
        add(this, flame(), {.at = placeOf(building) + offset[map], .tag = kFlames + building, .z = kEffect});
    }
}

void CityView::removeGuideFire() {
    for (int building : {Hall, Barracks, Armoury}) removeChildByTag(kFlames + building);
}

void CityView::showUpdateBuildSprite(SFActionEvent* event) {
    const int id = json::integer(event->getArgument(0)), tag = kUpgrades + id;
    if (!getChildByTag(kHouses + id)) return;
    removeChildByTag(tag);
    Sprite* light =
        add(this, picture("upgrade_1.png"),
            {.at = placeOf(id) + (id == Hall ? Point{-8, -16} : Point{}), .tag = tag, .z = kEffect});
    light->setAnchor(0.5f, 0.25f); // its ring lies around the house
    if (id == Hall) light->setScale(1.3f);
    Animation* shine = Animation::create("upgrade_%d.png", 1, 30, 1.0f / 24);
    light->runAction(act::sequence(act::repeat(act::animate(shine), 3), act::removeSelf()));
}
