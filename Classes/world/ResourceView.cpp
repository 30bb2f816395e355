/*
 * Shows sixteen fields, or one page of sixteen mines, on a map that can be dragged, and handles
 * what follows when one is opened. ResourceView makes a new map for each change of type and asks
 * for grids and effects; the effects become rate_, while the holdings are read from the model at
 * each redraw. ResourceMap::update then renews the cells and the words above them. openGrid shows
 * ResourceInfoView and notes in seen_ what the player saw, and later replies, battles and repeated
 * attacks are compared with that. The free functions reckon ownership, yields and limits for both
 * windows.
 */
#include "Classes/world/ResourceView.h"

#include "Classes/models/BaseValue.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/OfficialDataManager.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/RecruitQuestion.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/Scout.h"
#include "Classes/ui/TipMgr.h"
#include "Classes/ui/TownLight.h"
#include "Classes/world/Landmarks.h"
#include "Classes/world/ResourceInfoView.h"
#include "engine/actions/action.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"
#include "rules/ResourceUtil.h"
#include "rules/battle/FightDuel.h"

#include <cmath>
#include <ranges>

using namespace engine;
using namespace ui;

// These two constants exist for the call that gives them their value: it registers the screens by
// name while statics are initialised.
static const bool registeredFarms =
    screens::add("FarmView", [] { return static_cast<Node*>(ResourceView::resourceViewWithType(Farmland)); });
static const bool registeredMines = screens::add(
    "SilverView", [] { return static_cast<Node*>(ResourceView::resourceViewWithType(SilverMine)); });

namespace {

// Grid 0 gets the tag 20, and grid 15 the tag 35.
constexpr int kGrids = ResourceUtil::GRIDS, kFirstGrid = 20; // its tag
// The index is the number of the grid. z grows by one with each row further down, from 0 for
// fields at a height of 569 to 5 at 284, so nearer pictures are drawn over those behind them.
constexpr struct {
    Point farm, mine;
    int z;
} kPlaces[kGrids] = {{{450, 455}, {446, 394}, 2}, {{690, 455}, {692, 397}, 2}, {{570, 398}, {568, 338}, 3},
                     {{570, 512}, {570, 455}, 1}, {{450, 341}, {452, 283}, 4}, {{330, 512}, {327, 456}, 1},
                     {{810, 398}, {818, 341}, 3}, {{570, 284}, {565, 221}, 5}, {{330, 398}, {326, 342}, 3},
                     {{210, 455}, {207, 397}, 2}, {{450, 569}, {448, 514}, 0}, {{690, 569}, {691, 511}, 0},
                     {{330, 284}, {332, 223}, 5}, {{210, 341}, {210, 284}, 4}, {{690, 341}, {693, 281}, 4},
                     {{810, 512}, {812, 453}, 1}};

ModelResource* resources() {
    return gameWorld()->getModelResource();
}

bool isOwn(const ResGridInfo* holding) {
    return holding && holding->getHolder().getPlayerId() == player()->getPlayerId();
}

// His own grids don't count, so a cell is never marked as both. Without the test for an empty
// name, a player with no legion would take all others without one for his comrades.
bool isOfHisLegion(const ResGridInfo* holding) {
    const std::string& legion = player()->getLegionName();
    return holding && !isOwn(holding) && !legion.empty() && holding->getHolder().getLegionName() == legion;
}

// A player whose kingdom is below 0 has no friends of this kind, and a grid that nobody holds is
// never friendly.
bool isOfHisKingdom(const ResGridInfo* holding) {
    const int kingdom = player()->getKindomId();
    return holding && kingdom >= 0 && realm::kingdomOf(holding->getHolder().getCurrentCityRawId()) == kingdom;
}

const std::vector<int>& victories(enResType type) {
    return type == Farmland ? resources()->getFarmVictories() : resources()->getMineVictories();
}

// A negative grid becomes a huge size_t and so gives -1 as well.
int victoriesAt(enResType type, int grid) { // -1: nobody has reckoned
    const std::vector<int>& known = victories(type);
    return size_t(grid) < known.size() ? known[size_t(grid)] : -1;
}

} // namespace

// Null means that nobody holds it. For mines the answer concerns the page that the model has now;
// whoever remembers a grid must compare its page too, as see lets him do.
const ResGridInfo* holdingOf(enResType type, int grid) {
    return type == Farmland ? resources()->farmGridInfoById(grid) : resources()->mineGridInfoById(grid);
}

// His own kingdom comes from his own data, a stranger's from the city where that one lives.
Sprite* bannerOf(const ResGridInfo& holding) {
    const int home = holding.getHolder().getCurrentCityRawId();
    return isOwn(&holding) ? banner(player()->getKindomId(), true) : banner(realm::kingdomOf(home), false);
}

// The output of one hour times HOURS, widened first so that the product doesn't overflow an int.
// Neither a rushed harvest nor his effects are included; callers double it where they need to.
int64_t yieldOf(enResType type, int page, int grid) {
    const int city = player()->getCityId();
    const BaseValue* const base = BaseValue::shared();
    return int64_t(ResourceUtil::HOURS) *
           (type == Farmland
                ? ResourceUtil::getFarmlandGridOutPut(base->getfarmlandOutputBase(), city, grid)
                : ResourceUtil::getSliverMineGridOutPut(base->getsilverOutputBase(), city, page, grid));
}

static int mostOf(enResType type, const ModelOfficialRaw& office) {
    return type == Farmland ? office.getCanOccupyFarmlandNum() : office.getCanOccupySilverMineNum();
}

int mostOf(enResType type) {
    return mostOf(type, OfficialDataManager::shared()->getOfficialData(player()->getOfficeLevel()));
}

// Each own grid adds one. Fields are all in sight, but mines may lie on other pages, so the larger
// count wins: one on this page and two in getMinesHeld make two.
static int countOwn(enResType type) {
    int own = 0; // of the mines, those on the page that he sees
    for (int grid = 0; grid < kGrids; ++grid) own += isOwn(holdingOf(type, grid));
    return type == Farmland ? own : std::max(own, resources()->getMinesHeld());
}

bool mayHoldMore(enResType type) {
    return countOwn(type) < mostOf(type);
}

std::string limitOf(enResType type) {
    const auto& offices = OfficialDataManager::shared()->getOfficialDataArray();
    const int own = mostOf(type);
    // Takes the first office that allows more than his, so the order of the office data decides
    // which is named. If he may hold 2 and the offices allow 1, 2, 2 and 3, it is the fourth. With
    // none, the words are empty, and callers must be ready for that.
    const auto next = std::ranges::find_if(offices, [=](const auto& one) { return mostOf(type, one) > own; });
    return next == offices.end()
               ? ""
               : text("ResourceView_Office", own, next->getName(), next->getLevel(), mostOf(type, *next));
}

int findBestPrize(enResType type) {
    constexpr int kSurely = 9; // battles of ten
    // Only a player who holds none of this type yet, and may hold one, gets a recommendation.
    if (countOwn(type) || !mayHoldMore(type)) return -1;
    const int page = type == Farmland ? 0 : resources()->getMinePage();
    const std::vector<int>& chances = victories(type);
    const auto isFriendly = [=](int grid) { return isOfHisKingdom(holdingOf(type, grid)); };
    // A single grid that is free or held by another kingdom makes this false; only when all
    // sixteen are held by his own kingdom may one of those be recommended.
    const bool isAmongFriends = std::ranges::all_of(std::views::iota(0, kGrids), isFriendly);
    // Pairs compare by yield first and by chances only between equal yields. Of 5000 with 9 wins,
    // 5000 with 10 and 6000 with 8, the second is chosen, since the third falls short of kSurely.
    // On a complete tie the lower number stays.
    const auto worthOf = [&](int grid) {
        return std::pair(yieldOf(type, page, grid), chances[size_t(grid)]);
    };
    int best = -1;
    // The list of chances may be shorter than the map or empty; the bound keeps both the index and
    // the grid valid, and an empty list gives -1.
    for (int grid = 0; grid < std::min(kGrids, int(chances.size())); ++grid) {
        // Comrades of his legion are spared even when his whole kingdom surrounds him.
        if (chances[size_t(grid)] < kSurely || isOfHisLegion(holdingOf(type, grid))) continue;
        if (isFriendly(grid) && !isAmongFriends) continue;
        if (best < 0 || worthOf(grid) > worthOf(best)) best = grid;
    }
    return best;
}

// The first grids are the best; those of the mines only on their first page.
std::string gridPicture(enResType type, int grid) {
    constexpr int kPictures[kGrids] = {4, 4, 4, 3, 3, 3, 2, 2, 2, 2, 1, 1, 1, 1, 1, 1};
    if (type == Farmland) return formatString("scene_farm%d.png", kPictures[grid]);
    // Grid 0 is scene_mine4.png on the first page and scene_mine1.png on later ones.
    return formatString("scene_mine%d.png", resources()->getMinePage() > 0 ? 1 : kPictures[grid]);
}

// --- a grid

bool ResourceCell::init(enResType type, int grid) {
    type_ = type;
    grid_ = grid;
    update();
    giveName(this, formatString("field %d", grid));
    return true;
}

// Builds the cell anew from the model, so anything else hung on it would be lost with the next
// update. The rings lie at -1, behind the picture.
void ResourceCell::update() {
    const ResGridInfo* const holding = holdingOf(type_, grid_);
    removeAllChildren();
    if (isOwn(holding)) add(this, picture("round_main_city.png"), {.z = -1});
    if (isOfHisLegion(holding)) add(this, picture("round_friend_city.png"), {.z = -1});
    picture_ = add(this, picture(gridPicture(type_, grid_)));
    if (holding) townlight::kindle(this, {0, 0}, 150);
    // A holder without a flag gets no banner, though the lights are lit for him.
    if (holding && !holding->getHolder().getFlag().empty())
        add(this, bannerOf(*holding), {.at = {-38, 24}})->setScale(0.72f);
    if (isOwn(holding)) add(this, arrow(), {.at = {4, 62}, .z = 1});
}

// Below its picture: how many of ten attacks he would win, what it yields in a day, and who holds it. Neither
// their level nor their number says how strong they are there.
Node* ResourceCell::createWords(double rate) const {
    constexpr float kWidth = 98, kMargin = 6, kHeight = 40, kIcon = 15; // its neighbours stand near
    const ResGridInfo* const holding = holdingOf(type_, grid_);
    const std::string& holder = holding ? holding->getHolder().getNickName() : "";
    const auto write = [&](const Text& words, const char* colour) {
        return label(words, {.size = "size16px", .colour = colour});
    };
    std::vector<Node*> facts;
    // Without reckoned chances the line begins with the picture of the good.
    if (const int won = victoriesAt(type_, grid_); won >= 0)
        facts.push_back(write(formatString("%d/10", won), chancesColour(won)));
    Node* const good = pictureOf({type_ == Farmland ? Reward::Food : Reward::Silver});
    // Brings the picture to a width of 15, whatever its own size: one 60 wide is scaled to 0.25.
    good->setScale(kIcon / good->getContentSize().width);
    facts.push_back(good);
    facts.push_back(write(grouped(yieldOf(type_, resources()->getMinePage(), grid_)), "yellow_2"));

    Node* const words = Node::create();
    Node* const worth = fitWidth(line(facts, 3), kWidth);
    const char* const colour = isOwn(holding)           ? "yellow_3"
                               : isOfHisLegion(holding) ? "color_blue1"
                                                        : "color_white";
    Node* const name =
        fitWidth(write(holder.empty() ? text("ResourceView_Bandits") : holder, colour), kWidth);
    // The content size doesn't include the scale, so the two are multiplied to get the width on
    // the map. A name 140 wide, shrunk by 0.7 to 98, makes a ribbon of 110 with both margins.
    const float width = std::max(worth->getScale() * worth->getContentSize().width,
                                 name->getScale() * name->getContentSize().width);
    add(words, {{panel("name_ribbon.png", {width + 2 * kMargin, kHeight}), {{0, -37}}},
                {worth, {.at = {0, -29}, .anchor = Centre}},
                {name, {.at = {0, -45}, .anchor = Centre}}});
    if (holding)
        add(words,
            label(outputWords(holding->getRushharvest(), rate), {.font = "font2",
                                                                 .size = "size2",
                                                                 .colour = "yellow_3",
                                                                 .outline = "Stroke1",
                                                                 .outlineWidth = 2}),
            {.at = {0, 32}});
    return words;
}

std::string ResourceCell::outputWords(bool isRushed, double rate) {
    // Cut down to hundredths, not rounded: a rate of 0.257 gives 1.25, which a rushed harvest
    // doubles to 2.5.
    const double more = std::floor(100 * rate) / 100 + 1;
    if (isRushed ? rate <= 0.1 : rate == 2.0) return text("ResourceCell_ProductionDouble");
    // A grid that isn't rushed says nothing about effects below a tenth, nor when there are none.
    if (!isRushed && rate < 0.1) return "";
    return "Output: x" + convertToString(float(isRushed ? 2 * more : more));
}

// --- all of them

bool ResourceMap::init(enResType type, const Callback& tapped) {
    constexpr float kNear = 1.22f; // so they fill the screen
    Sprite* const ground = picture(type == Farmland ? "scene_farm_bg.webp" : "scene_mine_bg.webp");
    if (!DraggedMap::init(ground->getContentSize())) return false;
    type_ = type;
    // A larger scale that DraggedMap has set is kept; a smaller one is raised.
    setScale(std::max(kNear, getScale()));
    add(this, ground, {.anchor = DownLeft, .z = -2})->setColor(townlight::overLand());
    if (type == Farmland)
        addMills();
    else
        addCarts();
    for (int grid = 0; grid < kGrids; ++grid) {
        const auto& [farm, mine, z] = kPlaces[grid];
        // The cells must go in by number, because update looks up the best grid with cells_[best].
        cells_.emplace_back(add(this, ResourceCell::resourceCell(type, grid),
                                {.at = type == Farmland ? farm : mine, .tag = kFirstGrid + grid, .z = z}));
    }
    // The words have a layer of their own above all cells; as children of a cell they could be
    // covered by the picture of a neighbour in front.
    words_ = add(this, Node::create(), {.z = 10});
    tapped_ = tapped;
    // On long screens it is larger: then the lowest words still stand above the buttons.
    constexpr float kWords = 57, kButtons = 76;
    const auto heightOf = [](const Ref<ResourceCell>& cell) { return cell->getPosition().y; };
    const float lowest = heightOf(*std::ranges::min_element(cells_, {}, heightOf)) - kWords;
    // Needs the cells in place and the final scale. The lowest field is at 284, so its words reach
    // down to 227; on a screen 640 high at a scale of 1.5, half the screen less the buttons is
    // about 163 on the map, and the middle sinks from 420 to about 390.
    Point middle = type == Farmland ? Point{510, 420} : Point{510, 358};
    middle.y = std::min(middle.y, lowest + (adapterGetVisibleSize().height / 2 - kButtons) / getScale());
    lookAt(middle);
    return true;
}

// Where the ground has mills: their wheels turn in the stream.
void ResourceMap::addMills() {
    for (const Point at : {Point{294, 614}, Point{776, 620}}) {
        Sprite* const wheel = add(this, picture("mill_wheel.png"), {.at = at, .z = -1});
        // A whole turn in nine seconds ends where it began, so the endless action shows no jump.
        wheel->runAction(act::scenery(act::forever(act::rotateBy(9, 360))));
    }
}

// On the rails between the mines, there and back.
void ResourceMap::addCarts() {
    constexpr struct {
        Point from, way;
        float seconds;
    } kWays[] = {{{812, 403}, {-610, -285}, 26}, {{202, 460}, {610, -285}, 31}};
    for (const auto& [from, way, seconds] : kWays) {
        Sprite* const cart = add(this, picture("mine_cart.png"), {.at = from, .z = -1});
        // The way back is exactly the way there reversed; otherwise the cart would drift further
        // with each round. The first goes from 812, 403 to 202, 118 and is back after 56 seconds,
        // both waits included.
        cart->runAction(act::scenery(act::forever(act::sequence(
            act::moveBy(seconds, way), act::wait(2), act::moveBy(seconds, way * -1), act::wait(2)))));
    }
}

// The words are thrown away and written afresh, and with them the arrow to the best grid, which
// returns only if findBestPrize still names one.
void ResourceMap::update(double rate) {
    words_->removeAllChildren();
    for (const Ref<ResourceCell>& cell : cells_) {
        cell->update();
        add(words_.get(), cell->createWords(rate), {.at = cell->getPosition()});
    }
    if (const int best = findBestPrize(type_); best >= 0) {
        const Point at = cells_[size_t(best)]->getPosition();
        add(words_.get(), arrow(), {.at = at + Point{4, 34}});
        add(words_.get(),
            label("ResourceView_Best", {.font = "font2",
                                        .size = "size2",
                                        .colour = "gold",
                                        .outline = "Stroke1",
                                        .outlineWidth = 2}),
            {.at = at + Point{0, 2}, .anchor = Centre});
    }
}

// Pictures overlap, so only the cell whose middle is nearest is asked whether it was hit; a tap on
// open ground does nothing. It relies on cells_ not being empty, which init sees to.
void ResourceMap::tapOnCityItem(Point place) {
    const auto way = [=](const auto& cell) { return (cell->getPosition() - place).length(); };
    const auto nearest = std::ranges::min_element(cells_, {}, way);
    if ((*nearest)->isAt(place)) tapped_(*nearest);
}

// --- the window

bool ResourceView::init(enResType type) {
    if (!CCWinForm::init()) return false;
    // Listening starts before updateToType sends the first requests.
    notify_.addObserver(messages.farms, this, &ResourceView::responseResourceDataUpdate,   //
                        messages.takeFarm, this, &ResourceView::responseAttack,            //
                        messages.takeMine, this, &ResourceView::responseAttack,            //
                        messages.rushFarm, this, &ResourceView::responseGiveUpAndHarvest,  //
                        messages.leaveFarm, this, &ResourceView::responseGiveUpAndHarvest, //
                        messages.rushMine, this, &ResourceView::responseGiveUpAndHarvest,  //
                        messages.leaveMine, this, &ResourceView::responseGiveUpAndHarvest, //
                        messages.effects, this, &ResourceView::getBuffItemResp,            //
                        LocalMessage::BattleLeft, this, &ResourceView::tellOfVictory,      //
                        LocalMessage::TurnToFields, this, &ResourceView::turn);
    // Both lead to attackAgain; the flag tells whether he wants to fight at once or see the grid
    // first.
    hooks::ModelFormation::attackAgain.observe({this, &ResourceView::attackAgain, false});
    hooks::ModelFormation::attackAtOnce.observe({this, &ResourceView::attackAgain, true});
    content_ = add(this, Node::create());
    // Set to the other type on purpose: updateToType returns at once if the type doesn't change,
    // and the first map would never be built.
    type_ = type == Farmland ? SilverMine : Farmland;
    updateToType(type);
    schedule({this, &ResourceView::askForGrids}, 15); // neighbours take them, and harvests ripen
    return true;
}

// Any number but 0 turns to the mines.
void ResourceView::turn(SFActionEvent* event) {
    updateToType(json::integer(event->getArgument(0)) ? SilverMine : Farmland);
}

void ResourceView::updateToType(enResType type) {
    if (type == type_) return;
    type_ = type;
    closeGrid();
    content_->removeAllChildren();
    // Both were children of content_ and have just been removed; showLegend and showOwn must not
    // take them for nodes still in place.
    legend_ = own_ = nullptr;

    const Point corner = adapterGetdScnVisibleOrigin();
    const Size screen = adapterGetVisibleSize();
    const float middle = corner.x + screen.width / 2, bottom = corner.y + 40;
    // Made before the requests below, because the handlers of their answers use map_ without
    // asking whether it is there.
    map_ = ResourceMap::create(type, {this, &ResourceView::gridClick});
    content_->addChild(map_);
    content_->addChild(BackCastleUserControl::backCastleUserControl()); // it knows its place

    const Style caption{.font = "font2", .size = "size2", .colour = "white_yellow"};
    if (player()->getLevel() >= opening::kMines)
        add(content_.get(),
            button(kRedButton, type == Farmland ? "ResourceView_GoSilver" : "ResourceView_GoFarm",
                   {this, &ResourceView::switchType}, caption),
            {.at = {corner.x + 160, bottom}}); // beside the chat's button
    if (type == SilverMine) {
        add(content_.get(),
            button(kGreenButton, "ResourceView_LastZone", {this, &ResourceView::lastPage}, caption),
            {.at = {middle - 130, bottom}})
            ->setPressedFast(true);
        add(content_.get(), panel("res_page.png", {90, 40}), {.at = {middle, bottom}});
        page_ = add(content_.get(), label("", {.size = "size3"}), {.at = {middle, bottom}});
        add(content_.get(),
            button(kGreenButton, "ResourceView_NextZone", {this, &ResourceView::nextPage}, caption),
            {.at = {middle + 130, bottom}})
            ->setPressedFast(true);
    } else {
        // responseResourceDataUpdate takes null to mean that there is no page number to write.
        page_ = nullptr;
    }
    // An office that allows none at all is explained at once, with the next one that would.
    if (!mostOf(type)) FlyWordView::showFlyWord(limitOf(type)); // before he seeks the best one
    if (type == Farmland)
        resources()->requestFarmUpdate();
    else
        resources()->requestMineUpdate(resources()->getMinePage());
    SFGameSimulator::shared()->sendActionRequest(messages.effects); // its answer brings the grids
}

void ResourceView::askForGrids() {
    if (touches().isCurtainDown()) return; // the page is being turned
    SFGameSimulator* const server = SFGameSimulator::shared();
    // Asks for the page that the model already has, so a refresh doesn't turn it.
    if (type_ == Farmland)
        server->sendActionRequestWithoutWaiting(messages.farms);
    else
        server->sendActionRequestWithoutWaiting(messages.mines, resources()->getMinePage());
}

// Goes to the page before this one, not to the final one. Pages count from 0 here, while the label
// shows one more.
void ResourceView::lastPage() {
    const int page = resources()->getMinePage();
    if (page < 1) return FlyWordView::showFlyWord("ResourceView_TheFirstPage");
    resources()->requestMineUpdate(page - 1);
}

void ResourceView::nextPage() {
    const int page = resources()->getMinePage();
    // With 5 pages the final one is 4, and 4 + 1 >= 5 stops him there.
    if (page + 1 >= ResourceUtil::getCitySliverMinePageNum(player()->getCityId()))
        return FlyWordView::showFlyWord("ResourceView_TheLastPage");
    resources()->requestMineUpdate(page + 1);
}

// What the player's effects add to a yield.
void ResourceView::getBuffItemResp(SFActionEvent* event) {
    constexpr int kEffect = 12; // the type of such goods
    double rate = 0;
    for (const Json::Value& item : event->getArgument(0)) {
        const ModelEquipmentRawData& row =
            gameWorld()->getModelEquipment()->getEquipmentRaw(json::integer(json::member(item, "itemid")));
        // Effects add up as percents: 25 and 10 make a rate of 0.35. Those that have run out are
        // passed over, and a negative one counts as 0. Which column is read depends on the type
        // shown, so updateToType asks for the effects again after each change.
        if (json::integer(json::member(item, "time")) > 0 && row.getType() == kEffect)
            rate += std::max(0, type_ == Farmland ? row.getfarmBuff() : row.getMineBuff()) / 100.0;
    }
    // Kept for the redraws that come with new grids but bring no effects.
    rate_ = rate;
    map_->update(rate_);
}

// Below, where the mines have their pages.
void ResourceView::showOwn() {
    // The old panel goes before the type is looked at, so none is left over on the mines.
    if (own_) own_->removeFromParent();
    own_ = nullptr;
    if (type_ != Farmland) return;
    constexpr float kMargin = 16, kIcon = 24, kHigh = 40;
    int64_t food = 0;
    for (int grid = 0; grid < kGrids; ++grid) {
        const ResGridInfo* const holding = holdingOf(type_, grid);
        // Rushed fields count twice: one of 1000 that is rushed and one of 800 make 2800.
        if (isOwn(holding)) food += yieldOf(type_, 0, grid) * (holding->getRushharvest() ? 2 : 1);
    }
    std::vector<Node*> facts{
        label(text("ResourceView_Own", countOwn(type_), mostOf(type_)), {.size = "size3", .colour = "gold"})};
    if (food > 0) {
        Node* const good = pictureOf({Reward::Food});
        good->setScale(kIcon / good->getContentSize().width);
        facts.push_back(good);
        facts.push_back(label(text("ResourceInfoView_AvailableForFood", grouped(food)), {.size = "size3"}));
    }
    Node* const words = line(facts, 12);
    // The panel is made to measure: the words and 16 on either side.
    own_ = add(content_.get(), panel("res_page.png", {words->getContentSize().width + 2 * kMargin, kHigh}),
               {.at = adapterGetdScnVisibleOrigin() + Point{adapterGetVisibleSize().width / 2, 40}, .z = 1});
    add(own_.get(), words, {.from = Centre, .anchor = Centre});
}

// In the upper left corner, where no grid lies.
void ResourceView::showLegend() {
    if (legend_) legend_->removeFromParent();
    legend_ = nullptr;
    std::vector<Node*> lines;
    // The colours of chances are explained only if at least one grid has been reckoned; a list
    // full of -1 has none to show.
    if (std::ranges::any_of(victories(type_), [](int won) { return won >= 0; })) lines = chancesLegend();
    for (int grid = 0; grid < kGrids; ++grid) {
        if (!isOfHisLegion(holdingOf(type_, grid))) continue;
        lines.push_back(legendLine("ResourceView_Legion", "color_blue1"));
        // One comrade is enough for the line; without this it would be repeated for each of them.
        break;
    }
    if (lines.empty()) return;
    const Point corner = adapterGetdScnVisibleOrigin();
    legend_ = add(content_.get(), legend(lines),
                  {.at = {corner.x + 2, corner.y + adapterGetVisibleSize().height - 2}, .z = 1});
}

void ResourceView::responseResourceDataUpdate() {
    map_->update(rate_);
    showLegend();
    showOwn();
    if (page_) page_->setString(convertToString(resources()->getMinePage() + 1));
    // An open window stays as long as grid, page, holder and rush are what he saw when it opened.
    if (!form_ || seen_ == see(seen_.grid)) return;
    closeGrid(); // what it says, or asks about, is past
    const ResGridInfo* const holding = holdingOf(type_, seen_.grid);
    // If the grid is free now or his own, the window closes without these words.
    if (holding && holding->getHolder().getPlayerId() != player()->getPlayerId())
        FlyWordView::showFlyWord(text("ResourceView_Taken", holding->getHolder().getNickName()));
}

// --- a grid is tapped

ResourceView::Holding ResourceView::see(int grid) const {
    // Fields get page 0 whatever page of the mines is loaded, so turning that page can't make a
    // field look changed.
    const int page = type_ == Farmland ? 0 : resources()->getMinePage();
    const ResGridInfo* const holding = holdingOf(type_, grid);
    return holding ? Holding{grid, page, holding->getHolder().getPlayerId(), holding->getRushharvest()}
                   : Holding{grid, page};
}

void ResourceView::attackAgain(bool isAtOnce) {
    const int kind = gameWorld()->getModelFormation()->getLost()->type;
    const bool isHere = kind == (type_ == Farmland ? FightDuel::Farm : FightDuel::Mine);
    // Goes on only if the lost battle was for the type on view, a grid had been opened, and its
    // page is still loaded. Otherwise grid 3 of one page would be mistaken for grid 3 of another.
    if (seen_.grid < 0 || !isHere || !isRunning() || see(seen_.grid).page != seen_.page) return;
    // He fights at once only if holder and rush are as he last saw them; gaps in his ranks are
    // still asked about.
    if (isAtOnce && see(seen_.grid) == seen_) return requestAttack(true);
    openGrid(seen_.grid); // somebody else may hold it now
}

void ResourceView::openGrid(int grid) {
    closeGrid();
    seen_ = see(grid);
    // What he owns before he acts: with 5000 food here and 6200 after leaving the field,
    // responseGiveUpAndHarvest shows 1200 gained.
    food_ = player()->getFood();
    silver_ = player()->getSilver();
    form_ = ResourceInfoView::resourceInfoWithGrid(type_, seen_.grid);
    addChild(form_, 16);
}

// Leaves seen_ as it is, because requestAttack, attackAgain and tellOfVictory need it after the
// window has gone.
void ResourceView::closeGrid() {
    if (form_) form_->removeFromParent();
}

void ResourceView::responseAttack(SFActionEvent* event) {
    using enum answers::TakeField;
    const ReplyId reply = event->getSourceMsgId();
    const auto answer = answers::TakeField(event->getStatus());
    if (!event->getArgument(0).isInt()) return;
    closeGrid();
    // Set by each answer, so a refusal also clears what an earlier attack left behind.
    isFighting_ = answer == Done;
    if (isFighting_) return; // the battle comes by itself
    if (answer == HasGaps) {
        // If he goes on in spite of the gaps, the same grid in seen_ is attacked with isCareful
        // false, so he isn't asked a second time.
        form_ = RecruitQuestion::create({this, &ResourceView::requestAttack, false});
        return addChild(form_, 16);
    }
    // limitOf is empty if no office allows more; then the usual tip for this status is shown.
    const std::string limit = answer == HasMost ? limitOf(type_) : "";
    const std::string words = limit.empty() ? TipMgr::getTip(reply, event->getStatus()) : limit;
    if (reply == messages.takeMine && answer == HasMost) return void(DialogueView::showDialog(words));
    if (!words.empty()) FlyWordView::showFlyWord(words);
    if (answer == NoOrders) offerOrders();
}

void ResourceView::tellOfVictory() {
    const Holding now = see(seen_.grid);
    // The exchange comes first so that the flag is cleared whatever the other tests say, and one
    // victory is told only once. After a defeat the holder isn't he, and after a turned page the
    // grid is another; both end here.
    if (!std::exchange(isFighting_, false) || now.page != seen_.page || now.holder != player()->getPlayerId())
        return;
    FlyWordView::showFlyWord(text(type_ == Farmland ? "ResourceView_FarmTaken" : "ResourceView_MineTaken",
                                  ui::grouped(yieldOf(type_, now.page, now.grid))));
}

void ResourceView::responseGiveUpAndHarvest(SFActionEvent* event) {
    const ReplyId reply = event->getSourceMsgId();
    if (!event->getArgument(0).isInt()) return;
    closeGrid();
    // A refusal shows the words of the event. A rushed harvest that succeeds matches no branch and
    // only closes the window.
    if (event->getStatus() != 0) {
        FlyWordView::showFlyWord(event);
    } else if (reply == messages.leaveFarm) {
        FlyWordView::playScoreAnimation({{Reward::Food, player()->getFood() - food_}});
    } else if (reply == messages.leaveMine) {
        FlyWordView::playScoreAnimation({{Reward::Silver, player()->getSilver() - silver_}});
    }
}

void ResourceView::requestAttack(bool isCareful) {
    if (type_ == Farmland)
        resources()->requestFarmAttack(seen_.grid, isCareful);
    else
        resources()->requestMineAttack(seen_.page, seen_.grid, isCareful);
}
