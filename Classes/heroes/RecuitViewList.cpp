/*
 * Shows the heroes of one kind as rows of cards and lets the player change the kind, open a hero's
 * card, or recruit and dismiss. Entering the screen picks a kind through greet, lookAround or the
 * last choice, and each of these ends in selectIcon. From there updateHeroModel writes the count
 * and rebuilds the rows from the roster; news from the server comes in at the same place.
 * Recruiting itself is left to the shared Recruiter. The flag isChosen_ keeps the screen from
 * changing the kind by itself once somebody has picked one.
 */
#include "Classes/heroes/RecuitViewList.h"

#include "Classes/heroes/HalfLength.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Purse.h"
#include "Classes/ui/Scenery.h"
#include "engine/system/settings.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"

#include <ranges>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(RecuitViewList);

namespace {

// The first commander whose defeat brings a hero of this kind.
std::string findFirstOf(HeroKind kind) {
    // Maps are searched from 0 up to and including the last, and the armies of a map in their
    // listed order, so the earliest match wins.
    ModelGeneral* const roster = gameWorld()->getModelGeneral();
    const auto isOfKind = [=](int hero) {
        return getHeroKind(roster->getHeroRaw(hero).getHeroType()) == kind;
    };
    for (int map = 0; map <= ModelWarpath::kLastMap; ++map) {
        for (const ModelWarpathArmyRaw& army :
             gameWorld()->getModelWarpath()->getWarpathRaw(map).getArmyRawList()) {
            if (army.getType() != campaign::kCommander) continue;
            // The physician isn't the leader of this army, so comparing leaders alone would miss
            // him. The army is therefore tested for his kind as well.
            const bool hasPhysician = army.getId() == campaign::kLastRebel;
            if (isOfKind(army.getLeaderGeneralRawId()) || (hasPhysician && isOfKind(campaign::kPhysician)))
                return army.getName();
        }
    }
    return "";
}

} // namespace

// --- a row

bool RecuitViewCell::init(Heroes heroes, RecuitViewList* list) {
    constexpr float kStep = 174;
    setContentSize(kSize);
    // Centres of four cards around the middle of the row: 350 - 174 * 3 / 2 = 89, then 263, 437
    // and 611. It counts the places and not the heroes, so a row with fewer starts at the left as
    // well.
    float x = kSize.width / 2 - kStep * float(kHeroes - 1) / 2;
    for (const ModelHeroRaw* hero : heroes) {
        add(this, createCard(*hero, list), {{x, kSize.height / 2}});
        x += kStep;
    }
    return true;
}

// From top to bottom: himself, with his name and his stars before his chest, what is offered, and its price.
Node* RecuitViewCell::createCard(const ModelHeroRaw& hero, RecuitViewList* list) {
    constexpr Size kCard{168, 258}, kBand{148, 50};
    constexpr float kPortrait = 166, kBandAt = 111, kName = 121, kStars = 98, kOffer = 58, kPrice = 16;
    constexpr float kMiddle = kCard.width / 2, kStar = 18;
    constexpr ButtonLook kLooks[] = {
        {"recuit_btn_yellow_d.png"}, {"recuit_btn_blue_d.png"}, {"recuit_btn_green_d.png"}};
    const int id = hero.getId();
    Node* const card = listGround(kCard);
    add(card, rowGround(kCard, 0), {.from = Centre});

    CCSpriteEx* const portrait = halfLengthOf(hero);
    // The portrait opens the hero's card, while the button below it leads to clickButton. Both
    // carry the id and not the row.
    portrait->setSelectorWithTarget({list, &RecuitViewList::clickImgaeView, id});
    add(card, {{portrait, {{kMiddle, kPortrait}}},
               {ColourLayer::create({12, 8, 6}, 190, kBand),
                {kMiddle - kBand.width / 2, kBandAt - kBand.height / 2}},
               {fitWidth(label(hero.getName(), {.size = "size3", .colour = "white_1"}), kBand.width - 8),
                {.at = {kMiddle, kName}, .anchor = Centre}}});
    // Centres the stars under the name. Three of them stand at 66, 84 and 102, four at 57, 75, 93
    // and 111.
    const float firstStar = kMiddle - kStar * float(hero.getLever() - 1) / 2;
    for (int i = 0; i < hero.getLever(); ++i)
        add(card, picture("recuit_hero_star.png"), {{firstStar + kStar * float(i), kStars}});
    // The frame is 6 larger than the portrait both ways, so 3 show on each side. Its z of 1 lifts
    // it over the portrait and the name band.
    if (id == list->getNewcomer()) {
        const Size size = portrait->getContentSize();
        add(card, panel("select_equip_bg.png", {size.width + 6, size.height + 6}),
            {.at = {kMiddle, kPortrait}, .z = 1});
        giveName(portrait, "newcomer");
    }

    const Callback click{list, &RecuitViewList::clickButton, id};
    const bool isServing = Recruiter::isHeroRecruitType(id) == Recruiter::Active;
    // For somebody who serves no hall is looked up, since letting him go needs no room in the
    // treasury. For the others a number above 0 is the hall that must be reached first, and it
    // takes the place of the usual offer.
    const int hall = isServing ? 0 : gameWorld()->getModelMainCastle()->findHallFor(hero.getRecruitCost());
    MenuItem* offer = nullptr;
    if (hall) { // a tap says why
        offer = nameButton(text("RecuitViewList_Hall", hall), click, kBand.width,
                           {.size = "size2", .colour = "white_2"});
    } else {
        // The looks are indexed by the same state as the keys in getOffer: red for Active, blue
        // for Reserve, green for New. Both orders have to stay in step with the enum.
        offer = button(kLooks[Recruiter::isHeroRecruitType(id)], Recruiter::getOffer(id), click,
                       {.font = "font2", .size = "size5", .colour = "white_1"});
        offer->setScale(0.75f);
    }
    giveName(offer, formatString("recruit %d", id));
    add(card, offer, {{kMiddle, kOffer}});
    if (!isServing)
        add(card,
            label(text("MainTargetView_Silver", hero.getRecruitCost()), {.size = "size2", .colour = "gold"}),
            {.at = {kMiddle, kPrice}, .anchor = Centre});
    return card;
}

// --- the tab

bool RecuitViewList::init() {
    constexpr float kFirst = 480, kStep = 130;
    constexpr ButtonLook kTabs[] = {{"skil_btn_a.png", "skil_btn_b.png"},
                                    {"physical_btn_a.png", "physical_btn_b.png"},
                                    {"spell_btn_a.png", "spell_btn_b.png"},
                                    {"support_btn_a.png", "support_btn_b.png"}};
    if (!Layer::init()) return false;
    add(this, Scenery::create("tavern.webp"));
    recruiter_ = Recruiter::shared();
    // Where nobody stands he sees the tavern, not an empty row.
    heroes_ =
        SFGrideTableView::gridViewWithGrids({RecuitViewCell::kSize.width, 2 * RecuitViewCell::kSize.height},
                                            {.cell = RecuitViewCell::kSize, .hasGround = false});
    add(this, heroes_, {.at = {200, 544}, .anchor = UpLeft});
    float y = kFirst;
    for (const ButtonLook& look : kTabs) {
        // The number of tabs made so far is the kind of the next one. So kTabs must be in the
        // order of HeroKind, and menuItemCallBack can use a kind as an index into tabs_.
        const HeroKind kind{int(tabs_.size())};
        Tab tab{kind, button(look, {this, &RecuitViewList::menuItemCallBack, kind}), picture("arrow.png")};
        tab.arrow->setRotation(-90);
        add(this, {{tab.button, {{110, y}}}, {tab.arrow, {{190, y}}}});
        tabs_.push_back(std::move(tab));
        y -= kStep;
    }
    // Left empty here, as nobody_ is below; both get their text when the list is first filled.
    count_ = label("", {.colour = "color4"});
    add(this, line({label("ArmyRecruitView_GeneralsNum", {.font = "font1"}), count_}, 8), {690, 560});
    add(this, helpButton(1001), {916, 560});
    add(this, Purse::create(Purse::Beside), Purse::kInTitleBar);
    add(this, label("RecuitViewList_Stars", {.size = "size2"}), startingAt(210, 560));
    nobody_ = add(this, label("", {.size = "size10", .box = {600, 0}, .align = Align::Centre}),
                  {550, 52}); // on the table's front

    notify_.addObserver(ModelGeneral::kNews, this, &RecuitViewList::updateHeroModel);
    notify_.addObserver({messages.dismissedHeroChanged, messages.heroRecruited}, this,
                        &RecuitViewList::updateHeroModel);
    notify_.addObserver(messages.recruitHero, this, &RecuitViewList::receiveEnlistResponse);
    notify_.addObserver(LocalMessage::Tutor, this, &RecuitViewList::cmd_handder);
    return true;
}

void RecuitViewList::onEnter() {
    // The base class comes first because updateHeroModel does nothing while the layer isn't
    // running, and the choice of a kind in the next line depends on it.
    Layer::onEnter();
    // The first of the three that shows a kind ends the chain, so the rows are built once per
    // entry.
    if (!greet() && !lookAround()) selectIcon(kind_);
}

bool RecuitViewList::greet() {
    ModelGeneral* const roster = gameWorld()->getModelGeneral();
    // Read from the back, the list gives the latest arrival first. Ids of 0 or less are skipped,
    // and so is whoever the player has or had already.
    const auto waiting = std::views::reverse(roster->getCanRecruiteRawList());
    const auto last = std::ranges::find_if(waiting, [=](int id) { return id > 0 && !roster->findHero(id); });
    if (isChosen_ || last == waiting.end()) return false;
    // The key comes from the player's info, and the id last greeted is stored under it. While the
    // latest arrival is still that one, the screen doesn't jump to him again.
    const std::string key = gameWorld()->getModelPlayerInfo()->settingKey("tarroquin_TavernNewcomer");
    if (settings().getInt(key) == *last) return false;
    settings().setInt(key, *last);
    // Must be set before selectIcon, for the cards built there ask getNewcomer whom to mark.
    newcomer_ = *last;
    selectIcon(getHeroKind(roster->getHeroRaw(*last).getHeroType()));
    return true;
}

void RecuitViewList::selectIcon(HeroKind kind) {
    kind_ = kind;
    for (const Tab& tab : tabs_) {
        const bool isChosen = tab.kind == kind;
        if (isChosen)
            tab.button->selected();
        else
            tab.button->unselected();
        tab.arrow->setVisible(isChosen);
    }
    // The rows are replaced before the list goes to the top, so that the position belongs to the
    // new content.
    updateHeroModel();
    heroes_->getScrollArea()->scrollToTop();
}

bool RecuitViewList::lookAround() {
    if (isChosen_ || newcomer_ || !getHeroItemDataList(kind_).empty()) return false;
    // The first round wants somebody who isn't serving, the second takes anybody. If the first tab
    // is empty, the second holds only serving heroes and the third a dismissed one, the third is
    // shown. When all tabs are empty the kind stays as it is.
    for (const bool mustWait : {true, false}) { // else for anybody
        const auto isMeant = [=](const ModelHeroRaw* hero) {
            return !mustWait || Recruiter::isHeroRecruitType(hero->getId()) != Recruiter::Active;
        };
        for (const Tab& tab : tabs_) {
            if (!std::ranges::any_of(getHeroItemDataList(tab.kind), isMeant)) continue;
            selectIcon(tab.kind);
            return true;
        }
    }
    return false;
}

std::vector<const ModelHeroRaw*> RecuitViewList::getHeroItemDataList(HeroKind kind) const {
    // The pointers lead to the roster's own rows, so the list owns nothing and is meant for use at
    // once.
    ModelGeneral* roster = gameWorld()->getModelGeneral();
    std::vector<const ModelHeroRaw*> heroes;
    const auto take = [&](int id) {
        const ModelHeroRaw& row = roster->getHeroRaw(id);
        // The row must carry the id that was asked for; an id that leads to another row is left
        // out.
        if (row.getId() == id && getHeroKind(row.getHeroType()) == kind) heroes.push_back(&row);
    };
    for (const ModelHero& hero : roster->getActiveList()) take(hero.getRid());
    for (const ModelHero& hero : roster->getRecruitedList()) {
        // The recruited list can name heroes who are active too. They were taken in the loop
        // before and would otherwise appear twice.
        if (!roster->isActiveHeroExist(hero.getRid())) take(hero.getRid());
    }
    for (const int id : std::views::reverse(roster->getCanRecruiteRawList())) { // the latest first
        if (id > 0 && !roster->findHero(id)) take(id);
    }
    return heroes;
}

void RecuitViewList::updateScollRightToolInfo() {
    const std::vector<const ModelHeroRaw*> heroes = getHeroItemDataList(kind_);
    SFGrideTableView::Grids rows;
    for (size_t first = 0; first < heroes.size(); first += RecuitViewCell::kHeroes) {
        // Nine heroes give rows of 4, 4 and 1. The span points into the local vector, so a cell
        // may read it while it is being built but must not keep it.
        const size_t count = std::min(RecuitViewCell::kHeroes, heroes.size() - first);
        rows.push_back(RecuitViewCell::recuitViewCell({&heroes[first], count}, this));
    }
    heroes_->removeAll();
    heroes_->addGrids(rows);
    nobody_->setString(rows.empty() ? text("RecuitViewList_NoneHero", findFirstOf(kind_)) : "");
}

void RecuitViewList::updateHeroModel() {
    if (!isRunning()) return; // it looks again when it enters
    const ModelGeneral* roster = gameWorld()->getModelGeneral();
    count_->setString(formatString("%d/%d", roster->getActiveList().size(), roster->getMaxNum()));
    updateScollRightToolInfo();
}

// --- what the player does

void RecuitViewList::menuItemCallBack(HeroKind kind) {
    // Set even when the same tab is tapped again: from here on greet and lookAround leave the kind
    // alone.
    isChosen_ = true;
    if (kind == kind_) return tabs_[size_t(kind)].button->selected(); // it stays the chosen one
    selectIcon(kind);
}

void RecuitViewList::clickButton(int hero) {
    // The parent is passed so that the question lies over the whole window and not inside this
    // tab.
    recruiter_->ask(hero, getParent());
}

void RecuitViewList::clickImgaeView(int hero) {
    // The parent owns the card and card_ only watches it, so it is empty again once the card is
    // gone. The tutorial check in receiveEnlistResponse relies on that.
    card_ = showHeroView::getHeroInfoView(heroCard(hero));
    getParent()->addChild(card_, SceneOrder::OverWindows);
}

// The tutorial goes on here in the list: not while a card lies over it.
void RecuitViewList::receiveEnlistResponse(SFActionEvent* event) {
    if (event->getStatus() == 0 && !card_) hooks::GuideMgr::triggerGuideEvent(lesson::Recruited);
}

void RecuitViewList::cmd_handder(SFActionEvent* event) {
    constexpr int kKinds = 4;
    // The tutorial's orders for this screen are consecutive numbers: ShowRecruits + 2 chooses kind
    // 2. Anything outside 0 to 3 is meant for another screen and is ignored before it could become
    // a kind.
    const int kind = json::integer(event->getArgument(0)) - TutorOrder::ShowRecruits;
    if (kind < 0 || kind >= kKinds) return;
    isChosen_ = true;
    selectIcon(HeroKind(kind));
}
