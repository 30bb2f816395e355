/*
 * Shows the world map and carries the player from a tap to a form, and from the server's answer
 * back to the map. The window lays bands of text over the map layer; the layer keeps the towns,
 * the form it opened last and the ride of the castle. Entering asks for the state of the world,
 * and reflashCities() builds the towns anew from the models when it arrives. A move goes through
 * followCastle(), mostly a ride, and arrive(); during the ride home_ is 0 and an open form is
 * hidden. city_ remembers which city the form to invest is for.
 */
#include "Classes/world/WorldView.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Evening.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FamilySigns.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/TownLight.h"
#include "Classes/ui/Words.h"
#include "Classes/world/CastleRide.h"
#include "Classes/world/Landmarks.h"
#include "Classes/world/SeigeCityForm.h"
#include "Classes/world/WorldCityForm.h"
#include "rules/Messages.h"
#include "rules/RealmRules.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(WorldView);

namespace {

// A town's tag is its base plus its id, and its ribbon in names_ has kNames more: city 7 is 307,
// its ribbon 10307. Siege ids must stay below 200, since addCity() tells the two kinds apart by
// kCities.
enum Tags { kSieges = 100, kCities = 300, kNames = 10000 };
constexpr float kClosest = 1.25f;
constexpr Style kName{
    .font = "font2", .size = "size11", .colour = "white_1", .outline = "Stroke1", .outlineWidth = 1};

const ModelCityRaw& rowOf(int city) {
    return gameWorld()->getModelWorld()->getCityRaw(city);
}

// A template, because city rows and siege rows are different types with the same two getters.
Point placeOf(const auto& row) { // tables count in half pixels
    return {2.0f * float(row.getPosX()), 2.0f * float(row.getPosY())};
}

// In the node's own coordinates, before its scale, as its children need it.
Point middleOf(const Node* node) {
    return {node->getContentSize().width / 2, node->getContentSize().height / 2};
}

int capital() {
    return realm::capitalOf(player()->getKindomId());
}

// The player could settle there now.
bool isWelcome(const ModelCity& city) {
    // Without a kingdom he is welcome in any open city, otherwise in those his kingdom holds.
    // Level and rest aren't asked here; checkMigrate() does that.
    const int kingdom = player()->getKindomId();
    return city.getoperable() == kOpenCity && (kingdom < 0 || city.getoccupyingKingdomId() == kingdom);
}

// He would do better there than where he is: he has outgrown his neighbours, and these are the next ones.
// Beyond them all would be too strong for him.
bool isNewOpenCity(const ModelCity& city) {
    // With home limit 20 and level 21, welcome cities of limits 30 and 40 give an arrow to 30
    // alone, since 30 lies between home and 40. Cities that share the lowest limit are all marked.
    // At level 20 he hasn't outgrown home, and nothing is.
    const int home = rowOf(player()->getCityId()).getLevelLimit(), limit = city.getCityRaw().getLevelLimit();
    if (!isWelcome(city) || limit <= home || player()->getLevel() <= home) return false;
    return std::ranges::none_of(gameWorld()->getModelWorld()->getVisibleCityList(), [=](const auto& other) {
        const int between = other.getCityRaw().getLevelLimit();
        return isWelcome(other) && between > home && between < limit && between >= player()->getLevel();
    });
}

// The ring round the player's own city and those for lords of the same level.
const char* initWorldCityRound(const ModelCity& city, int home) {
    // Home is handed in and not read from the player, because it is 0 while the castle rides; his
    // new city then gets the ring of its level like others. Null means no ring.
    if (city.getRid() == home) return "round_main_city.png";
    if (city.getCityRaw().getLevelLimit() != rowOf(player()->getCityId()).getLevelLimit()) return nullptr;
    return city.getoccupyingKingdomId() == player()->getKindomId() ? "round_same_city.png"
                                                                   : "round_other_city.png";
}

} // namespace

// --- the window

bool WorldView::init() {
    if (!CCWinForm::init()) return false;
    addChild(WorldMapLayer::create());
    addChild(BackCastleUserControl::backCastleUserControl());
    if (player()->getLevel() > realm::kLastInPeace) {
        // The lower right corner of the visible screen, so the button's offsets lead left and up
        // from it.
        const Point corner = adapterGetdScnVisibleOrigin() + Point{adapterGetVisibleSize().width, 0};
        giveName(add(this, button(kRedButton, "WorldView_Raid", {this, &WorldView::findFoe}),
                     {corner + Point{-88, 126}}), // above the way back; in the other corner lies Sanjiang
                 "raid");
    }
    showLegend();
    // Kingdom and home decide the order of the flags, the rivals' level and the arrow, so a change
    // of either builds the legend anew.
    notify_.attention(".playerInfo.cid", this, &WorldView::showLegend, //
                      ".playerInfo.kid", this, &WorldView::showLegend);
    notify_.addObserver(messages.world, this, &WorldView::showLegend); // where he could move to
    notify_.addObserver(messages.siege, this, &WorldView::showSiege);
    askAboutEvening();
    schedule({this, &WorldView::askAboutSiege}, 60);
    return true;
}

// Words wider than the screen less 60 are shrunk, and the panel is measured after that with the
// scale counted in, as the content size ignores it. On a screen of 960, words of 1000 shrink to
// 900 and get a band of 932. The distance below is taken from the top edge.
Node* WorldView::addBand(Node* words, float below) {
    const Point corner = adapterGetdScnVisibleOrigin();
    const Size screen = adapterGetVisibleSize();
    fitWidth(words, screen.width - 60);
    Node* const band =
        add(this, panel("res_page.png", {words->getContentSize().width * words->getScale() + 32, 34}),
            {.at = corner + Point{screen.width / 2, screen.height - below}});
    add(band, words, {.from = Centre, .anchor = Centre});
    return band;
}

// What his own legion does tonight stays there while he looks at other cities.
void WorldView::showSiege() {
    // The model speaks of one city at a time. Words replace the band and its city. No words for
    // the city remembered mean that the band goes. No words for another city leave it alone, since
    // that answer belongs to a city he is only looking at.
    const std::string words = tellSiege();
    const int city = gameWorld()->getModelSeigeCity()->getRawId();
    if (words.empty() && city != besieged_) return;
    besieged_ = city;
    if (siege_) siege_->removeFromParent();
    siege_ = words.empty() ? nullptr : addBand(label(words, {.colour = "gold"}), 116); // the news run above
}

void WorldView::askAboutSiege() {
    // Without a band there is nothing to keep up to date, so the timer sends no request.
    if (siege_) SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.siege, besieged_);
}

void WorldView::findFoe() {
    ActiveOption::openOver("FoeSeeker");
}

// Whose flags these are; the player's own kingdom stands first. Below runs the news, at the foot the chat.
// The ring tells cities for the same lords as his own.
void WorldView::showLegend() {
    if (legend_) legend_->removeFromParent();
    const int own = player()->getKindomId();
    std::vector<int> kingdoms = {0, 1, 2};
    // Stable, so the others keep their order: for a lord of kingdom 1 it becomes 1, 0, 2. Without
    // a kingdom nothing matches and 0, 1, 2 stays.
    std::ranges::stable_partition(kingdoms, [=](int kingdom) { return kingdom == own; });
    std::vector<Node*> things;
    for (const int kingdom : kingdoms) {
        const std::string name = LegionInfo::kindomName(kingdom);
        things.push_back(banner(kingdom, false));
        things.push_back(label(kingdom == own ? text("WorldView_Yours", name) : name));
    }
    things.push_back(banner(-1, false));
    things.push_back(label("WorldView_Warlords"));
    // So far the list holds flags and labels, and the cast picks out the flags. It must run before
    // the pictures below are added, as ring and arrow have scales of their own.
    for (Node* const flag : things) {
        if (dynamic_cast<Sprite*>(flag)) flag->setScale(0.6f);
    }
    things.push_back(cityFlag(-1, "A")); // theirs bear the first letter of the legion's name
    things.back()->setScale(0.6f);
    things.push_back(label("WorldView_Legions"));
    things.push_back(picture("round_other_city.png"));
    things.back()->setScale(0.24f);
    things.push_back(label(text("WorldView_Rivals", rowOf(player()->getCityId()).getLevelLimit())));
    // The same test puts the arrows on the map, so the legend explains them just when one of these
    // cities has one.
    if (std::ranges::any_of(gameWorld()->getModelWorld()->getVisibleCityList(), isNewOpenCity)) {
        things.push_back(picture("city_arrow1.png"));
        things.back()->setScale(0.5f);
        things.push_back(label("WorldView_Next"));
    }
    legend_ = addBand(line(things, 8), 20);
}

// --- the map

bool WorldMapLayer::init() {
    // The picture is loaded before the base is set up, because its size is the size of the map.
    Sprite* const ground = picture("world_bg.webp");
    if (!DraggedMap::init(ground->getContentSize(), kClosest)) return false;
    add(this, ground, {.anchor = DownLeft})->setColor(townlight::overLand());
    names_ = add(this, Node::create(), {.z = 1}); // no flag of another city covers one
    notify_.addObserver(messages.world, this, &WorldMapLayer::reflashCities,             //
                        messages.cityChanged, this, &WorldMapLayer::reflashCities,       //
                        messages.moveCastle, this, &WorldMapLayer::receiveMigrate,       //
                        messages.invest, this, &WorldMapLayer::receiveInvest,            //
                        messages.joinKingdom, this, &WorldMapLayer::receiveSelectKindom, //
                        LocalMessage::HideWayBack, this, &WorldMapLayer::showOrHideChat, //
                        LocalMessage::InvestAtHome, this, &WorldMapLayer::investAtHome,  //
                        LocalMessage::ShowCapital, this, &WorldMapLayer::showCapital,    //
                        LocalMessage::Tutor, this, &WorldMapLayer::cmd_handder);
    // A new city may mean a ride, so it goes to followCastle(); a new kingdom changes flags and
    // rings alone and needs just a redraw.
    notify_.attention(".playerInfo.cid", this, &WorldMapLayer::followCastle, //
                      ".playerInfo.kid", this, &WorldMapLayer::reflashCities);

    // Set before the first redraw, which uses it to find the town that gets the banner and the
    // home ring.
    home_ = player()->getCityId();
    reflashCities();
    lookAt(placeOf(rowOf(player()->getCityId())));
    showMineFightEnter();
    showKindomFightEnter();
    return true;
}

void WorldMapLayer::onEnter() {
    // Asked each time the map comes on. Until the answer calls reflashCities(), the towns drawn
    // from the last known state stay.
    SFGameSimulator::shared()->sendActionRequest(messages.world);
    Layer::onEnter();
}

// The banner is dropped first, and the city of home_ makes a new one; during a ride no city does,
// and banner_ stays null. placeBanner() must come last, as it needs the ribbons of all cities and
// sieges.
void WorldMapLayer::reflashCities() {
    if (banner_) banner_->removeFromParent();
    banner_ = nullptr;
    for (const ModelCity& city : gameWorld()->getModelWorld()->getVisibleCityList())
        createOrModifyWorldCitySpriteWithData(city);
    for (const ModelSeigeCityRaw& city : ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawList())
        creatOrModeifySeigeCitySpriteWithData(city);
    placeBanner();
}

// In place of the one that stood there: as large as its picture, with its name below.
Node* WorldMapLayer::addCity(int tag, const auto& row, const std::string& image) {
    // Town and ribbon hang on different parents, so both have to be removed, or every redraw would
    // leave an old one behind.
    removeChildByTag(tag);
    names_->removeChildByTag(kNames + tag);
    Sprite* town = picture(image);
    const Size size = town->getContentSize();
    Node* node = add(this, Node::create(), {.at = placeOf(row), .tag = tag});
    giveName(node, tag < kCities ? formatString("siege %d", tag - kSieges)
                                 : formatString("city %d", tag - kCities));
    // The node takes the size of the picture, because taps and the banner go by its bounding box
    // and the callers place rings and flags by its size.
    node->setContentSize(size);
    node->setAnchor(0.5f, 0.5f);
    add(node, town, {.at = middleOf(node)});
    townlight::kindle(node, middleOf(node) - Point{0, 14}, 1.7f * size.width);
    constexpr float kFoot = 12; // of air below a town
    Label* const name = label(row.getName(), kName);
    const Size words = name->getContentSize();
    Node* const ribbon = panel("name_ribbon.png", {words.width + 26, words.height + 4});
    add(ribbon, name, {.from = Centre, .anchor = Centre});
    // The ribbon's top edge lies 12 above the picture's foot: under a picture 120 high it begins
    // 48 below the middle.
    add(names_, ribbon,
        {.at = placeOf(row) - Point{0, size.height / 2 - kFoot}, .anchor = UpCentre, .tag = kNames + tag})
        ->setScale(nameScale());
    return node;
}

float WorldMapLayer::nameScale() const {
    constexpr float kSmallest = 0.7f; // on the screen: smaller ones can't be read, larger ones don't fit
    // The map's own scale applies on top of this one. At 0.5 the names get 1.4 and appear at 0.7;
    // from 0.7 upwards they keep 1 and grow with the map.
    return std::max(1.0f, kSmallest / getScale());
}

void WorldMapLayer::setScale(float x, float y) {
    DraggedMap::setScale(x, y);
    // The names don't exist until the base's init has passed, and the scale may be set before
    // that.
    if (!names_) return;
    for (const Ref<Node>& name : names_->getChildren()) name->setScale(nameScale());
    // The ribbons have changed size against the map, so the free place over the town has to be
    // sought again.
    placeBanner();
}

// The player's own, as high over his city as the names of others leave it room.
void WorldMapLayer::placeBanner() {
    constexpr float kMast = 24, kLowest = 72, kStep = 4; // below the roofs
    // A banner exists only if the town of home_ was drawn, so the lookup by tag below finds it.
    // Whoever changes home_ must therefore call reflashCities() right after.
    if (!banner_) return;
    std::vector<Rect> names;
    for (const Ref<Node>& name : names_->getChildren()) names.push_back(name->getBoundingBox());
    const Rect town = getChildByTag(kCities + home_)->getBoundingBox();
    // Tries 24, 28 and so on down to 72, 13 places in all, and stops at the first where no name
    // hides the banner. If none is free it stays at the lowest.
    for (float down = kMast; down <= kLowest; down += kStep) {
        banner_->setPosition(town.centre().x, town.top() - down);
        if (hiddenBy(banner_->getBoundingBox(), names) == 0) return;
    }
}

void WorldMapLayer::createOrModifyWorldCitySpriteWithData(const ModelCity& city) {
    const int kingdom = city.getoccupyingKingdomId();
    const bool isClosed = city.getoperable() == kClosedCity;
    Node* node =
        addCity(kCities + city.getRid(), city.getCityRaw(), townPicture(city.getRid(), kingdom, isClosed));
    const Point middle = middleOf(node), top = middle + Point{0, node->getContentSize().height / 2};
    if (const char* const name = initWorldCityRound(city, home_)) {
        constexpr float kTown = 110; // that fits into a ring as it is drawn
        Sprite* const ring = add(node, picture(name), {.at = middle + Point{-2, -16}, .z = -1});
        // The ring follows the picture's width: a town 165 wide gets it at 1.5. With z -1 it lies
        // behind the town.
        ring->setScale(node->getContentSize().width / kTown);
    }
    // One mark for each town: home has the banner, the city sought an arrow, other open ones a
    // flag if their kingdom has a sign. Home comes first, so the arrow of the city sought goes
    // once he lives there. The return keeps that city from getting a second arrow below.
    if (city.getRid() == home_)
        giveName(banner_ = add(this, homeBanner(), {.z = 1}), "banner"); // no name covers it
    else if (city.getRid() == sought_) // in place of its flag, which would hide it
        return void(add(node, arrow(), {.at = top + Point{0, 14}}));
    else if (const std::string sign = signOf(kingdom); city.getoperable() == kOpenCity && !sign.empty())
        add(node, cityFlag(kingdom, sign), {.at = top});
    if (isNewOpenCity(city)) add(node, arrow(), {.at = top + Point{0, 30}});
}

void WorldMapLayer::creatOrModeifySeigeCitySpriteWithData(const ModelSeigeCityRaw& city) {
    const int id = city.getId_();
    // Ids count from 0 and the pictures from 1: id 0 shows seige_city_1.png.
    Node* node = addCity(kSieges + id, city, formatString("seige_city_%d.png", id + 1));
    const Point top = middleOf(node) + Point{0, node->getContentSize().height / 2};
    const std::string holder = gameWorld()->getModelWorld()->getBattleCityFlagNameListItem(size_t(id));
    const auto& kingdoms = gameWorld()->getModelWorld()->getBattleCityKingdoms();
    // An id beyond the end of the list counts as no kingdom, -1. Without a holder's sign the flag
    // bears that of the troops named in the table.
    add(node,
        cityFlag(size_t(id) < kingdoms.size() ? kingdoms[size_t(id)] : -1,
                 holder.empty() ? familySign(city.getNpcCropsName()) : holder),
        {.at = top});
}

// The first hit wins, so palace and mines go before the towns, and cities before sieges, where
// their boxes overlap. The place must be in the layer's coordinates, as the boxes are. An entrance
// that was not added is null and is passed over.
void WorldMapLayer::tapOnCityItem(Point place) {
    const auto holds = [&](const Node* node) { return node && node->getBoundingBox().contains(place); };
    const auto isAt = [&](int tag) { return holds(getChildByTag(tag)); };
    if (holds(palace_)) return showKindomFightPanel();
    if (holds(mines_)) return mineFight_.enter(getParent());
    for (const ModelCity& city : gameWorld()->getModelWorld()->getVisibleCityList()) {
        if (isAt(kCities + city.getRid())) return showCityForm(city.getRid());
    }
    for (const ModelSeigeCityRaw& city : ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawList()) {
        if (isAt(kSieges + city.getId_())) return showSeigeCityForm(city.getId_());
    }
}

// --- forms: one at a time, over the map, so that they are as large as ever, however near it is

void WorldMapLayer::openForm(CCWinForm* form) {
    // The old form goes before the new one is remembered. Its z of 1 keeps it under a ride, which
    // gets 2.
    if (form_) form_->removeFromParent();
    form_ = form;
    getParent()->addChild(form, 1);
}

void WorldMapLayer::showCityForm(int city) {
    // Remembered for the form to invest, which is opened by a callback without arguments.
    city_ = city;
    openForm(WorldCityForm::worldCityFormWithWorldCityId(city, {this, &WorldMapLayer::showInvestForm}));
}

void WorldMapLayer::showInvestForm() {
    // 0 means that no city has been chosen. The way back takes the id as it is now, so it leads to
    // this city even if city_ changes later.
    if (city_) openForm(WorldInvestCityForm::node(city_, {this, &WorldMapLayer::showCityForm, city_}));
}

void WorldMapLayer::investAtHome() {
    city_ = player()->getCityId();
    showInvestForm();
}

// He has been sent there: it stays marked until he lives in it.
void WorldMapLayer::showCapital() {
    // Set before the redraw, which draws the arrow for it.
    sought_ = capital();
    reflashCities();
    lookAt(placeOf(rowOf(sought_)));
}

void WorldMapLayer::showSeigeCityForm(int city) {
    SFGameSimulator::sendLocal(LocalMessage::HideWayBack, 1);
    openForm(SeigeCityForm::seigeCityFormWithId(city));
    gameWorld()->getModelLegion()->requesetModelData();
}

void WorldMapLayer::showOrHideChat(SFActionEvent* event) {
    // 1 takes the chat away for a form that needs the room; any other value puts it back, as
    // MapForm does with 0 on closing.
    if (json::integer(event->getArgument(0)) == 1)
        hooks::ChatNodeView::removeChatNode();
    else
        hooks::ChatNodeView::addChatNode();
}

// --- the wars

void WorldMapLayer::showKindomFightEnter() {
    // For a lord who isn't admitted, palace and label aren't made and nothing is asked.
    if (!events::kWar.admits(getLord())) return;
    constexpr Point kPalace{1078, 630};
    palace_ = add(this, picture("city_ca.png"), {.at = kPalace});
    add(this, picture("kflag.png"), {.at = kPalace + Point{0, 64}, .z = 1});
    king_ = add(this,
                label("", {.font = "font2", .size = "size6", .colour = "yellow_1", .outline = "color_black"}),
                {.at = kPalace + Point{0, 70}, .z = 1});
    // Registered only now, because updateKing() writes into the label made above. The label stays
    // empty until the answer comes.
    notify_.addObserver(messages.warKing, this, &WorldMapLayer::updateKing);
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.warKing);
}

void WorldMapLayer::updateKing() {
    const KingDetailModelData* king = gameWorld()->getKingDetailModelData();
    // A head id of 0 or less means that there is no king, and a fixed text takes the place of his
    // title.
    king_->setString(king->getKingHeadId() > 0 ? king->getKingTitle() : text("KindomFight_City_han"));
}

void WorldMapLayer::showKindomFightPanel() {
    auto* const panel = dynamic_cast<CCWinForm*>(screens::create("KindomFightPanelView"));
    // Left before the chat is hidden, so if no panel can be made, the map stays as it was.
    if (!panel) return;
    SFGameSimulator::sendLocal(LocalMessage::HideWayBack, 1);
    openForm(panel);
}

void WorldMapLayer::showMineFightEnter() {
    if (events::kMines.admits(getLord()))
        mines_ = add(this, picture("minefight_enter.png"), {.at = {596, 682}});
}

// --- replies

void WorldMapLayer::receiveMigrate(SFActionEvent* event) {
    using enum answers::MoveCastle;
    const auto answer = event->getAnswer(messages.moveCastle);
    auto* const form = dynamic_cast<WorldCityForm*>(form_.get());
    if (answer == Done) {
        // Set before followCastle(), which may arrive at once and so use it up.
        isTaught_ = true;
        followCastle();
        // The change of city may already have been followed, and then followCastle() does nothing;
        // arrive() still has to run for the lesson. If it did run just now, a second time only
        // draws the towns again, as its flags are cleared. With a ride under way, the ride calls
        // it.
        if (!ride_) arrive();
        FlyWordView::showFlyWord("WorldMapLayer_MigrationSuccessful");
    } else if (answer == NotOpen && form) {
        FlyWordView::showFlyWord(tellWhoBars(form->getCity()));
    } else {
        showRefusal(answer,
                    {{NotOpen, "WorldMapLayer_NoPremiseForces2Defeat"},
                     {Cooling, "WorldMapLayer_MigrationUncooled"},
                     {LevelTooHigh, "WorldMapLayer_MoreThanCityLevelCap"},
                     {Full, "WorldMapLayer_CulturalCenter"}},
                    "TipMgr_IllegalOpt");
    }
    // This follows a refusal as well as a move. After a move the player's city is already the new
    // one, so the form stays open when he has come to a capital.
    if (form && !realm::isCapital(player()->getCityId()))
        form->closeCCWinForm(); // there he gives to his city next
}

// The server has moved it. Whatever window is open waits until it has arrived.
void WorldMapLayer::followCastle() {
    const int city = player()->getCityId();
    // Both the notice of a changed city and the answer to the move come here. The one that comes
    // second finds home_ up to date or a ride under way and stops.
    if (city == home_ || ride_) return; // on his way already
    // With the map out of sight or a village as the goal there is no ride, and he is simply there.
    if (!isShown() || realm::isVillage(city)) return arrive();
    // Both places and the question whether he leaves a village are settled from home_ before it is
    // set to 0 below.
    const Point from = placeOf(rowOf(home_)), to = placeOf(rowOf(city));
    CastleRide* const ride = CastleRide::create(this, from, to, {this, &WorldMapLayer::arrive});
    getParent()->addChild(ride, 2);
    ride_ = ride;
    isNewHere_ = realm::isVillage(home_);
    home_ = 0; // his banner is on the road
    reflashCities();
    if (form_) form_->setVisible(false);
}

void WorldMapLayer::arrive() {
    // Cleared first, so that the next move can be followed. The new home is read from the player,
    // not from the ride, and so is right even if it changed on the way.
    ride_ = nullptr;
    home_ = player()->getCityId();
    reflashCities();
    if (form_) form_->setVisible(true);
    // The exchange clears the flag as it reads it, so a later arrival doesn't repeat the welcome.
    // The same goes for the lesson below. By now home_ is the new city, which welcome() relies on.
    if (std::exchange(isNewHere_, false)) welcome();
    if (std::exchange(isTaught_, false)) hooks::GuideMgr::triggerGuideEvent(lesson::Moved);
}

// Who lives there, and what he can do from now on.
void WorldMapLayer::welcome() {
    const ModelCityRaw& city = rowOf(home_);
    // The flag's picture goes by his kingdom's number. isNewHere_ is set only for a ride that
    // doesn't end in a village, so he is welcomed to a city and never to a village.
    Flourish::show({.picture = formatString("flag_large_%d.png", player()->getKindomId()),
                    .title = text("WorldMapLayer_Welcome", city.getName()),
                    .words = {text("WorldMapLayer_Neighbours",
                                   LegionInfo::kindomName(player()->getKindomId()), city.getLevelLimit()),
                              text("WorldMapLayer_NewHere")}});
}

void WorldMapLayer::receiveSelectKindom(SFActionEvent* event) {
    using enum answers::JoinKingdom;
    const auto answer = event->getAnswer(messages.joinKingdom);
    // Nothing moves the castle here: the notice on the player's city does that through
    // followCastle(). Kingdom and city are read from the player, as the request named only a
    // kingdom.
    if (answer == Done)
        return FlyWordView::showFlyWord(text("WorldMapLayer_JoinedXCountrMoved2City",
                                             LegionInfo::kindomName(player()->getKindomId()),
                                             rowOf(player()->getCityId()).getName()));
    if (answer == DoneByFate) return FlyWordView::showFlyWord("WorldMapLayer_JoinRandomly");
    showRefusal(answer,
                {{NotOpen, "WorldMapLayer_NoPremiseForces2Defeat"},
                 {Cooling, "WorldMapLayer_MigrationUncooled"},
                 {LevelTooHigh, "WorldMapLayer_MoreThanCityLevelCap"},
                 {Full, "WorldMapLayer_CulturalCenter"},
                 {TooManyLords, "WorldMapLayer_SelectNumberOfCountries2Much"}},
                "TipMgr_IllegalOpt");
}

void WorldMapLayer::receiveInvest(SFActionEvent* event) {
    using enum answers::Invest;
    const auto answer = event->getAnswer(messages.invest);
    auto* const form = dynamic_cast<WorldInvestCityForm*>(form_.get());
    if (answer != Done)
        showRefusal(answer,
                    {{NoneLeft, "WorldMapLayer_ExceedDailyInvestmentLimit"},
                     {NoSilver, "WorldMapLayer_SilverInadequate"},
                     {Complete, "WorldMapLayer_ReachedUpperLimitCityProsperity"}},
                    "TipMgr_IllegalOpt");
    // He may have closed the form or opened another before the answer came. A refusal has been
    // shown by then, but the prestige and the burst need the form's level.
    if (!form) return;
    // Worked out before leave(), after which the form may be gone. The form closes after a refusal
    // too.
    const int prestige = realm::getPrestige(form->getInvestLevel(), player()->getLevel());
    form->leave();
    if (answer != Done) return;
    FlyWordView::playScoreAnimation({{Reward::Prestige, prestige}});
    Flourish::burst(names_.get(), placeOf(rowOf(city_)), 0.7f); // above the towns, which are made anew
}

// --- the tutorial

void WorldMapLayer::cmd_handder(SFActionEvent* event) {
    // Other orders do nothing here; the one to migrate is taken by the city form, which listens to
    // the same message.
    switch (json::integer(event->getArgument(0))) {
    case TutorOrder::InvestInCapital: // or beyond it, where he lives
        // From a village the silver goes to the capital of his kingdom, otherwise to his own city.
        // city_ is kept for the burst when the answer comes, and the form gets no way back.
        city_ = realm::isVillage(player()->getCityId()) ? capital() : player()->getCityId();
        return openForm(WorldInvestCityForm::node(city_, {}));
    case TutorOrder::OpenCapital:
        return openForm(
            WorldCityForm::worldCityFormWithWorldCityId(capital(), {this, &WorldMapLayer::showInvestForm}));
    case TutorOrder::WhereIs:
        // The map moves first, because the place of the town on the screen moves with it.
        lookAt(placeOf(rowOf(capital())));
        return tellPlace(getChildByTag(kCities + capital()));
    }
}
