/*
 * Shows the player's heroes in a strip, and of the chosen one his gear, ranks, skill and values,
 * with what has changed in them. init builds the nodes empty, then updateAllsView fills them and
 * is called again by news about heroes, training, formations or gear. Whoever changes the hero
 * goes through choose, which sets hero_ and refreshes the rest from it. The numbers last shown
 * stay in values_, so that the next hero, or the same one after an improvement, can be compared
 * with them.
 */
#include "Classes/heroes/HeroNewView.h"

#include "Classes/heroes/showHeroView.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/Ranks.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/GearLevel.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scenery.h"
#include "engine/actions/action.h"
#include "engine/system/notices.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RankGaps.h"

#include <cmath>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(HeroNewView);

namespace {

constexpr Style kGold{.size = "size8", .colour = "gold"}, kCaption{.size = "size8", .colour = "yellow_1"},
    kValue{.size = "size8", .colour = "white_1"};
// Indexed by the slot of the gear, three on either side of him; gear in further slots isn't drawn.
constexpr Point kSlots[] = {{341, 480}, {321, 380}, {341, 280}, {619, 480}, {639, 380}, {619, 280}};
constexpr Point kStrip{30, 210};                      // where ten heroes begin; fewer stand in the middle
constexpr float kSlotScale = 0.8f, kBesideBody = 246; // room for words
constexpr float kChanges = 194;                       // where they begin in it

// From left to right as the buttons stand. openSubView gets the index in this table, and the
// caption serves as the title of the opened window too.
constexpr struct {
    const char *caption, *screen;
    ButtonLook look;
} kSubViews[] = {{"ArmyView_Training", "ArmyTrainningView", kBlueButton},
                 {"ArmyView_Culture", "EducateHeroView", kRedButton},
                 {"InheritView_Inherit", "InheritView", kBlueButton},
                 {"ArmyView_Equipment", "ArmyEquipmentView", kRedButton}};

bool isOpen(std::string_view screen) {
    // Only the inheritance has to wait for a level; the others are open from the start.
    return screen != "InheritView" || gameWorld()->getModelPlayerInfo()->getLevel() >= opening::kInheritance;
}

// What he himself brings comes first: there heroes of one level differ most.
std::vector<const showHeroView::Value*> listValues() {
    // initStartView makes a row of labels for each entry, and updateHeroInfoView finds its value
    // by the same index. So the order must be the same at each call.
    std::vector<const showHeroView::Value*> values;
    for (const showHeroView::Value& value : showHeroView::kOwn) values.push_back(&value);
    for (const showHeroView::Value& value : showHeroView::kValues) values.push_back(&value);
    return values;
}

} // namespace

// --- a portrait of the strip

bool HeroNewCell::init(const ModelHeroRaw& hero, const Callback& clicked) {
    constexpr float kScale = 0.85f;
    setContentSize(kSize);
    // Holds portrait and marks together, so that choosing him lifts them as one while the cell
    // stays in its place in the strip.
    raised_ = add(this, Node::create());
    marks_ = add(raised_, Node::create());
    const Point middle{kSize.width / 2, 44};
    Sprite* frame = add(marks_, picture("select_role.png"), {middle});
    add(marks_, picture("arrow.png"), {.at = {kSize.width / 2, 90}, .z = 1});
    CCSpriteEx* portrait = CCSpriteEx::getCCSpriteEx(TarroShare::getGeneralHeadImage(hero.getHeadId()));
    portrait->setSelectorWithTarget(clicked);
    add(raised_, portrait, {.at = middle, .z = -1});
    for (Sprite* sprite : {frame, static_cast<Sprite*>(portrait)}) sprite->setScale(kScale);
    // The window knows the cells by this id: it compares the strip with the list of heroes and
    // finds the chosen one by it.
    setTag(hero.getId());
    marks_->setVisible(false);
    return true;
}

void HeroNewCell::setSelected(bool selected) {
    // Each update calls this for the whole strip; without the check the movement would start again
    // at any news.
    if (marks_->isVisible() == selected) return;
    constexpr float kSeconds = 0.3f, kHigher = 10;
    marks_->setVisible(selected);
    raised_->stopAllActions();
    // Goes to a fixed height, 10 or 0, rather than by a distance, so that one stopped halfway
    // still ends in the right place.
    raised_->runAction(act::easeOut(act::moveTo(kSeconds, {0, selected ? kHigher : 0}), 2));
}

// --- the window

bool HeroNewView::init() {
    if (!initWH(kWindowWidth, kWindowHeight)) return false;
    notify_.addObserver(messages.arena, this, &HeroNewView::receiveArenaUpdateResponse);
    notify_.addObserver(ModelGeneral::kNews, this, &HeroNewView::updateAllsView);
    notify_.addObserver(ModelTrain::kNews, this, &HeroNewView::updateAllsView);
    notify_.addObserver({messages.formations, messages.gear}, this, &HeroNewView::updateAllsView);
    notify_.attention(".playerInfo.sn", this, &HeroNewView::updateAllsView); // who fill the ranks
    // When a hero is picked in the column of another window, this one follows.
    notices().observe(HeroColumn::kChosen, {this, &HeroNewView::follow});
    // Asked after the observer is in place; the answer brings the ranking for the title.
    SFGameSimulator::shared()->sendActionRequest(messages.arena);

    add(getContainer(), Scenery::create("hero_background.webp"));
    initListContent();
    initStartView();
    ShowHeroEquipView();
    showTitle();
    // Comes last: it reaches into the strip, the texts, the figure and the marks on the buttons,
    // which must all exist by then.
    updateAllsView();
    if (gameWorld()->getModelPlayerInfo()->getLevel() >= opening::kInheritance)
        hooks::GuideMgr::triggerGuideEvent(lesson::MayInherit);
    return true;
}

void HeroNewView::initListContent() {
    strip_ = SFGrideTableView::gridViewWithGrids(
        {900, 116}, {.cell = HeroNewCell::kSize, .horizontal = true, .topLine = false, .bottomLine = false});
    add(getContainer(), strip_, {.at = kStrip, .anchor = UpLeft});
    float x = 184;
    for (const auto& view : kSubViews) {
        SFMenuItemImage* const item = add(
            getContainer(),
            button(view.look, view.caption, {this, &HeroNewView::openSubView, &view - kSubViews}), {x, 50});
        const auto addMark = [item] {
            return add(item, picture("mai_num_bg1.png"), {.at = {-10, -8}, .from = UpRight, .z = 1});
        };
        // These two marks are kept, since choose shows or hides them for each hero.
        if (view.screen == std::string_view("ArmyEquipmentView")) betterGear_ = addMark();
        if (view.screen == std::string_view("ArmyTrainningView"))
            giveName(freePlace_ = addMark(), "can train");
        if (!isOpen(view.screen)) {
            // It only looks disabled: a tap still reaches openSubView, which says why it is
            // closed. The tag names the level that it takes.
            setLook(item, view.look, false);
            Node* const tag = add(item, panel("name_ribbon.png", {72, 28}),
                                  {.at = {-26, -4}, .from = UpRight, .anchor = Centre, .z = 1});
            add(tag, label(text("ArmyTrainningModeChoice_Xlevel", opening::kInheritance), {.size = "size2"}),
                {.from = Centre, .anchor = Centre});
        }
        x += 200;
    }
}

void HeroNewView::initStartView() {
    constexpr float kText = 28, kWidth = 240, kValues = 696;
    // Parent of the texts, panels and values, so that choose can hide them at once when there is
    // no hero.
    about_ = add(getContainer(), Node::create());
    name_ = label("", {.font = "font3", .size = "size14", .colour = "gold"});
    troops_ = label("", kGold);
    const Style words{.box = {kWidth, 0}};
    ranks_ = label("", {.colour = "red_2"});
    arms_ = label("", kGold);
    soldiers_ = label("", words);
    skill_ = label("", kGold);
    skillText_ = label("", words);
    kind_ = picture("skill_icon.png");
    const auto separator = [] { return panel("hr_line.png", {kWidth, 2}); };
    add(about_, panel("gride_cell_bg1.png", {kWidth + 24, 346}), {.at = {kText - 12, 572}, .anchor = UpLeft});
    add(about_,
        column({name_, line({kind_, column({arms_, troops_}, 4)}, 10), ranks_, separator(), soldiers_,
                separator(), line({label("showHero_Skill", kGold), skill_}, 6), skillText_},
               10),
        {kText, 560});

    std::vector<std::vector<Node*>> rows;
    for (const showHeroView::Value* value : listValues()) {
        // The labels begin empty, and updateHeroInfoView takes that as the sign that nobody has
        // been shown yet.
        Value& shown = values_.emplace_back(Value{label("", kValue), label("", kValue)});
        rows.push_back({label(value->caption, kCaption), shown.label, shown.difference});
    }
    add(about_, panel("gride_cell_bg1.png", {kBesideBody, 376}), {.at = {kValues, 572}, .anchor = UpLeft});
    add(about_, table({.columns = {12, 143, kChanges}, .row = 24}, rows), {kValues, 562});
    comparison_ =
        add(about_, label("", {.size = "size2", .colour = "yellow_1"}), startingAt(kValues + 12, 212));
}

void HeroNewView::ShowHeroEquipView() {
    figure_ = add(getContainer(), HeroFigure::create({this, &HeroNewView::showHeroInfoView}),
                  {.at = {480, 190}, .anchor = DownCentre});
    for (const Point slot : kSlots) {
        add(getContainer(), picture("equip_none_bg.png"), {.at = slot, .z = 1})->setScale(kSlotScale);
    }
    // Apart from the empty frames above, so that a change of gear can clear it without touching
    // them.
    worn_ = add(getContainer(), Node::create(), {.z = 1});
}

void HeroNewView::initMainView() {
    SFGrideTableView::Grids cells;
    // Each cell carries its hero's id in the callback, so a tap leads straight to choose.
    for (const ModelHeroRaw* hero : getActiveHeroRows())
        cells.push_back(HeroNewCell::heroNewCell(*hero, {this, &HeroNewView::choose, hero->getId()}));
    strip_->removeAll();
    strip_->addGrids(cells);
    const float width = HeroNewCell::kSize.width * float(cells.size());
    // Few heroes stand in the middle, and many begin at kStrip.x and are scrolled. Were the window
    // 960 wide, cells of 270 together would begin at 345.
    strip_->setPosition(std::max(kStrip.x, (kWindowWidth - width) / 2), kStrip.y);
}

// --- the chosen hero

void HeroNewView::updateAllsView() {
    std::vector<int> before, heroes;
    for (const Ref<Node>& cell : strip_->getGrids()) before.push_back(cell->getTag());
    for (const ModelHeroRaw* hero : getActiveHeroRows()) heroes.push_back(hero->getId());
    // The strip is built anew only if heroes have come, gone or changed their order; otherwise its
    // cells stay as they are.
    if (heroes != before) initMainView();
    // Gets the old and the new list, to find where the choice goes if the hero is no longer there.
    // Below 0 means nobody, and then 0 is chosen.
    const int place = followChoice(before, hero_, heroes);
    // Called even if he is the same: new cells must be marked, and his gear and numbers may have
    // changed.
    choose(place < 0 ? 0 : heroes[size_t(place)]);
}

void HeroNewView::choose(int heroId) {
    // The one before is needed by updateHeroInfoView. If it is the same hero, this is news about
    // him and no comparison with another.
    const int before = std::exchange(hero_, heroId);
    for (const Ref<Node>& cell : strip_->getGrids())
        static_cast<HeroNewCell*>(cell.get())->setSelected(cell->getTag() == heroId);
    about_->setVisible(heroId > 0);
    figure_->show(heroId);
    updateHeroViewEquip();
    updateHeroInfoView(before);
    const ModelHero& hero = gameWorld()->getModelGeneral()->getActiveHero(heroId);
    // Without a hero the id is 0, and both marks are hidden before the record is asked for
    // anything.
    betterGear_->setVisible(heroId > 0 && hasBetterGear(hero));
    freePlace_->setVisible(heroId > 0 && gameWorld()->getModelTrain()->isWaitingFor(hero));
}

void HeroNewView::follow(HeroColumn* column) {
    const int hero = column->getHero();
    // The column may hold a hero who isn't in this strip; then the choice stays.
    if (std::ranges::count(strip_->getGrids(), hero, &Node::getTag)) choose(hero);
}

void HeroNewView::updateHeroViewEquip() {
    worn_->removeAllChildren();
    const ModelHero& hero = gameWorld()->getModelGeneral()->getActiveHero(hero_);
    // Stops at the shorter of the two, as neither the hero's list nor the places on the screen may
    // be overrun.
    for (size_t slot = 0; slot < std::min(hero.getEquip().size(), std::size(kSlots)); ++slot) {
        const ModelEquipmentData* const item = hero.getWorn(int(slot));
        if (!item) {
            // An empty slot gets the shadow of what belongs there.
            add(worn_, shadowOf(slot), {kSlots[slot]})->setScale(kSlotScale);
            continue;
        }
        CCSpriteTips* shown =
            CCSpriteTips::getCCSpriteTips(TarroShare::getEquipmentImageFile(item->getRid()));
        shown->setType(CCSpriteTips::Piece, item->getId());
        shown->setScale(kSlotScale);
        addLevel(shown, item->getLevel());
        add(worn_, shown, {kSlots[slot]});
    }
}

void HeroNewView::updateHeroInfoView(int before) {
    constexpr float kNumber = 50;
    // Leaves the texts as they were; choose has hidden them.
    if (hero_ <= 0) return;
    const Json::Value card = heroCard(hero_);
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(hero_);
    name_->setString(formatString("%s Lv. %d", row.getName(), json::integer(card, "LV")));
    showRanks(json::integer(card, "TM"));
    kind_->setPicture(getHeroKindIcon(getHeroKind(row.getHeroType())));
    arms_->setString(row.getarms());
    soldiers_->setString(json::text(card, "SC"));
    skill_->setString(json::text(card, "SN"));
    skillText_->setString(json::text(card, "heroDes"));

    // Has to be read before the loop below fills the labels.
    const bool isFirst = values_.front().label->getString().empty();
    const bool isOther = before != hero_;
    bool isNews = isOther;
    std::vector<double> changes; // what is done for him adds up as long as he stands here
    for (size_t i = 0; i < values_.size(); ++i) {
        // Bound by reference, so that what is written here is kept: number is the value shown
        // last, first the one he had when he was chosen.
        auto& [shown, difference, number, first] = values_[i];
        const showHeroView::Value& value = *listValues()[i];
        const std::string words = showHeroView::getValue(card, value);
        const double now = json::real(json::parse(words));
        // Rates get a percent sign, whole numbers are grouped, and those with a fraction stay as
        // the card gives them.
        shown->setString(value.isRate ? words + "%" : now == std::trunc(now) ? grouped(int64_t(now)) : words);
        fitWidth(shown, kNumber);
        // Chosen with 100, then raised to 120 and 130, he shows +20 and then +30. The next hero
        // with 90 shows 90 - 130 = -40, and 90 becomes his first.
        changes.push_back(now - (isOther ? number : first));
        // Compared before number is overwritten in the next line; afterwards nothing would ever
        // count as news.
        isNews |= now != number;
        number = now;
        if (isOther) first = now;
    }
    // The first hero has nobody to be compared with, but his numbers are stored by now. An update
    // that changes none of them leaves the last differences standing.
    if (isFirst || !isNews) return; // the last comparison stays
    comparison_->setString(
        isOther ? text("HeroNewView_Compared", gameWorld()->getModelGeneral()->getHeroRaw(before).getName())
                : text("HeroNewView_Changed"));
    fitWidth(comparison_, kBesideBody - 24);
    const SFFontManager* styles = SFFontManager::shared();
    for (size_t i = 0; i < values_.size(); ++i) {
        Label* const difference = values_[i].difference;
        // The + in the format gives gains their sign too. No change leaves the label blank, so its
        // colour doesn't matter.
        difference->setString(changes[i] == 0 ? "" : formatString("%+g", changes[i]));
        fitWidth(difference, kBesideBody - kChanges - 8);
        difference->setColor(styles->getFontColor(changes[i] > 0 ? "color_green1" : "color_red2"));
    }
}

// As many as he leads in every battle's forecast. At home nobody stands with him who counts: his ranks are
// filled when he marches off.
void HeroNewView::showRanks(int most) {
    // Whoever isn't in the formation is given the full number, so no gaps are shown for him.
    const int men = gameWorld()->getModelFormation()->doesFight(hero_) ? getMenOf(hero_) : most;
    const bool hasGaps = RankGaps::areMany(men, most);
    // If 700 of 1000 counts as many missing, both numbers are shown and the gap is given as 300;
    // otherwise just the men he has.
    troops_->setString(text("showHero_Army") + " " + grouped(men) + (hasGaps ? "/" + grouped(most) : ""));
    ranks_->setString(hasGaps ? text("HeroNewView_Gaps", most - men) : "");
}

void HeroNewView::showTitle() {
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    std::string title = player->getNickName();
    // The legion and the rank are left out while their numbers are 0.
    if (player->getLegionId() > 0) title += "【 " + player->getLegionName() + " 】";
    const int rank = gameWorld()->getModelArena()->getCurrentRanking();
    if (rank > 0) title += "  " + text("HeroNewView_Rank_Number") + convertToString(rank);
    getForm()->setTitle(title);
}

// --- what the player does

void HeroNewView::showHeroInfoView() {
    addChild(showHeroView::getHeroInfoView(heroCard(hero_)), SceneOrder::OverWindows);
}

void HeroNewView::openSubView(ptrdiff_t index) {
    const auto& view = kSubViews[index];
    // Must be checked here, since the button of a closed window still takes taps.
    if (!isOpen(view.screen)) return FlyWordView::showFlyWord("HeroNewView_OpenInherit_tips");
    ActiveOption::openInForm(view.screen, view.caption, this, hero_);
}

void HeroNewView::receiveArenaUpdateResponse(SFActionEvent* event) {
    // A failed request leaves the title as init has set it.
    if (event->getStatus() == 0) showTitle();
}
