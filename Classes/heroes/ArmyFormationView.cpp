#include "Classes/heroes/ArmyFormationView.h"

#include "Classes/heroes/showHeroView.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "engine/actions/action.h"
#include "rules/Messages.h"
#include "rules/battle/FightRanks.h"

#include <utility>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ArmyFormationView);

namespace {

constexpr float kHeads = 24, kInfo = 274, kFormations = 692, kBottom = 21, kTop = 558;
constexpr Size kFormationArea{256, kTop - kBottom};

// Places are numbered in columns, from the upper right one on. Steps count from the middle one.
constexpr int kPlaces = ModelFormation::PLACES;
Point stepsTo(int place) {
    return {float(1 - place / 3), float(1 - place % 3)};
}
constexpr float kStep = 133;
constexpr Size kGrid{3 * kStep, 3 * kStep};
Point centreOf(int place) {
    return Point{kGrid.width / 2, kGrid.height / 2} + stepsTo(place) * kStep;
}

constexpr unsigned kParts =
    ArmyHeroInfo::Head | ArmyHeroInfo::Name | ArmyHeroInfo::TroopLv | ArmyHeroInfo::Skill;

// What a hero does in battle, in a line.
std::string deedOf(int heroId) {
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(heroId);
    return text(formatString("ArmyFormationView_Deed%d", row.getSoldierRaw().getActionEffectRangeType()));
}

int scienceOf(int formation) {
    return ModelFormation::REFERENCE_SCIENCE_ID[formation];
}
int levelOf(int formation) {
    return gameWorld()->getModelScience()->getScienceLevelListItem(size_t(scienceOf(formation)));
}
bool isOpen(int formation, int place) {
    const int from = ModelFormation::GRID_OPEN_LEVEL[formation][place];
    return from >= 0 && levelOf(formation) >= from;
}
bool isOffered(int formation) {
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Hall).getLv();
    if (hall < gameWorld()->getModelScience()->getScienceRaw(scienceOf(formation)).getComeOutLevel())
        return false;
    for (int place = 0; place < kPlaces; ++place) {
        if (isOpen(formation, place)) return true;
    }
    return false;
}

Sprite* portraitOf(int heroId) {
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(heroId);
    Sprite* const portrait = picture(formatString("general_%d.webp", row.getHeadId()));
    portrait->setCascadeOpacity(true);
    addArms(portrait, row);
    return portrait;
}

} // namespace

bool ArmyFormationView::init() {
    if (!Layer::init()) return false;
    gameWorld()->getModelFormation();
    heads_ = ArmyHeadList::create({this, &ArmyFormationView::lookAtHero});
    info_ = ArmyHeroInfo::create(ArmyHeroInfo::Wide, kParts | ArmyHeroInfo::AttributeInfo,
                                 {this, &ArmyFormationView::updateOtherInfo});
    const Rect portrait = info_->getHeroHeadImgRect();
    portraitButton_ = MenuItem::create({this, &ArmyFormationView::showHero});
    portraitButton_->setContentSize(portrait.size);
    formations_ = Node::create();
    formations_->setContentSize(kFormationArea);
    grid_ = Node::create();
    grid_->setContentSize(kGrid);
    lots_ = Node::create();
    foes_ = FoeLine::create({kFormationArea.width / ranks::kSide, kStep},
                            {this, &ArmyFormationView::updateHeroInfo});
    foeWords_ = label("", {.box = {kGrid.width - 20, 0}});
    target_ = picture("select_greens.png");
    target_->setScale(1.25f); // a carried portrait doesn't hide it
    target_->setVisible(false);
    carrier_ = Carrier::create();
    carrier_->setCascadeOpacity(true);
    add(this, {
                  {heads_, {{kHeads, kBottom}}},
                  {panel("vr_line.png", {4, 560}), {.at = {270, 20}, .anchor = DownCentre}},
                  {info_, {{kInfo, kBottom}}},
                  {portraitButton_, {.at = Point{kInfo, kBottom} + portrait.centre()}},
                  {formations_, {{kFormations, kBottom}}},
                  {grid_, {{kInfo + 6, kBottom}}},
                  {lots_, {{kInfo + 6, kBottom}}},
                  {foes_, {{kFormations, kBottom}}},
                  {foeWords_, {.at = {kInfo + 16, kTop - 20}, .anchor = UpLeft}},
                  {carrier_, {.z = 1}},
                  {target_, {.z = 2}},
                  {helpButton(1013), {916, 550}},
              });
    outlook_ = Outlook::create(Outlook::Line);
    if (outlook_) {
        outlook_->onTold({this, &ArmyFormationView::hearOutlook});
        add(this, outlook_.get(), {{530, 614}});
    }

    notify_.addObserver({messages.heroes, messages.formations, messages.sciences, messages.heroChanged,
                         messages.heroMoved, messages.buildingChanged},
                        this, &ArmyFormationView::updateModel);
    notify_.addObserver(messages.lineUp, this, &ArmyFormationView::receiveFormation);
    notify_.addObserver(messages.chooseFormation, this, &ArmyFormationView::receiveDefault);
    notify_.addObserver(messages.formationChanged, this, &ArmyFormationView::formation_update);
    notify_.addObserver(LocalMessage::Tutor, this, &ArmyFormationView::cmd_handder);
    notify_.attention(ModelFormation::kAdvised, this, &ArmyFormationView::updateModel);
    notify_.attention(ModelFormation::kFoes, this, &ArmyFormationView::showTheirLine);
    setTouchEnabled(true);
    return true;
}

void ArmyFormationView::onEnter() {
    constexpr int kEntered = 20008;
    Layer::onEnter();
    showTheirLine();
    hooks::GuideMgr::triggerGuideEvent(kEntered);
}

void ArmyFormationView::onExit() {
    letGo();
    gameWorld()->getModelFormation()->turnAway();
    Layer::onExit();
}

// --- what it shows

void ArmyFormationView::updateModel() {
    if (!isRunning()) return;
    heads_->updateHeadList();
    updateHeroInfo();
}

void ArmyFormationView::choose(int heroId) {
    heads_->setCrtHeroId(heroId);
    updateHeroInfo();
}

void ArmyFormationView::lookAtHero() {
    foes_->forget();
    hasAsked_ = true;
    updateHeroInfo();
}

// Against a foe it is told what decides the battle; of whom he has asked, what becomes of that one.
void ArmyFormationView::updateOtherInfo() {
    if (!gameWorld()->getModelFormation()->isFacing()) return;
    const int hero = info_->getCrtHeroId();
    std::string words = outlook_ ? outlook_->getReason().words : "";
    if (words.empty() || hasAsked_) {
        words = deedOf(hero);
        const auto place = std::ranges::find(settled_, hero) - settled_.begin();
        if (outlook_ && outlook_->isKnown() && size_t(place) < settled_.size())
            words += " " + outlook_->getStory(Outlook::Own, int(place));
    }
    const Point next = info_->getNextPosition();
    add(info_,
        fitHeight(label(words, {.size = "size3", .colour = "yellow_2", .box = {264, 0}}), next.y - 404),
        {.at = next, .anchor = UpLeft});
}

void ArmyFormationView::updateHeroInfo() {
    const int foe = foes_->getChosen();
    const bool isFacing = gameWorld()->getModelFormation()->isFacing();
    int hero = heads_->getCrtHeroId();
    if (isFacing && outlook_ && !hasAsked_ && outlook_->getReason().hero >= 0)
        hero = outlook_->getReason().hero;
    std::string words = foe >= 0 ? foes_->getWords(foe) : "";
    if (foe >= 0 && outlook_ && outlook_->isKnown()) words += " " + outlook_->getStory(Outlook::Foes, foe);
    foeWords_->setString(words);
    info_->setVisible(hero >= 0 && foe < 0);
    portraitButton_->setVisible(hero >= 0 && foe < 0);
    info_->setParts(isFacing ? ArmyHeroInfo::Head | ArmyHeroInfo::Name
                             : kParts | ArmyHeroInfo::AttributeInfo);
    if (hero >= 0) info_->updateHeroInfoById(hero);
    updateFormationList();
    updateFormationHero();
}

int ArmyFormationView::getFormation() const {
    const int formation = chosen_ >= 0 ? chosen_ : gameWorld()->getModelFormation()->getDefaultId();
    return std::clamp(formation, 0, ModelFormation::COUNT - 1);
}

ArmyFormationView::Places ArmyFormationView::getPlaces() const {
    const size_t formation = size_t(getFormation());
    const auto& all = gameWorld()->getModelFormation()->getFormationList();
    Places places = order_.isAwaited() && asked_.formation == int(formation) ? asked_.places
                    : formation < all.size()                                 ? all[formation]
                                                                             : Places();
    places.resize(kPlaces, -1);
    return places;
}

void ArmyFormationView::showTheirLine() {
    foes_->show(gameWorld()->getModelFormation()->getFoes());
    shownLots_.clear();
    updateModel();
}

void ArmyFormationView::updateFormationList() {
    const int current = getFormation(), used = gameWorld()->getModelFormation()->getDefaultId();
    const bool hasFoes = gameWorld()->getModelFormation()->hasFoes();
    std::vector<int> now = {current, used, hasFoes};
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation)
        now.push_back(isOffered(formation) ? levelOf(formation) : -1);
    const Places advised = current == used ? gameWorld()->getModelFormation()->getAdvisedHere() : Places();
    const bool hasAdvice = !advised.empty() && advised != getPlaces();
    now.push_back(hasAdvice);
    now.push_back(hasStoodBetter());
    now.push_back(hasAsked_ ? heads_->getCrtHeroId() : -1);
    if (now == shownFormations_) return;
    shownFormations_ = now;

    formations_->removeAllChildren();
    int count = 0;
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        if (!isOffered(formation)) continue;
        constexpr float kButton = 84, kSmall = 46,
                        kTopRow = 514; // against a foe: four in a row beside the help
        const Point at = hasFoes
                             ? Point{kSmall * (0.5f + float(count % 4)), kTopRow - kSmall * float(count / 4)}
                             : Point{kFormationArea.width / 2 + kButton * float(count % 3 - 1),
                                     210 - kButton * float(count / 3)};
        ++count;
        add(formations_, formationButton(formation), {at})->setScale(hasFoes ? 0.52f : 1);
    }
    hasFoes ? showWhatToDo(hasAdvice) : showWhatItIs(hasAdvice);
}

Node* ArmyFormationView::formationButton(int formation) {
    Node* const item = button({"grid.png"}, {this, &ArmyFormationView::updateFormation, formation});
    for (int place = 0; place < kPlaces; ++place) {
        add(item, picture(isOpen(formation, place) ? "formation_grid_2.png" : "formation_grid.png"),
            {.at = stepsTo(place) * 18, .from = Centre});
    }
    if (formation != getFormation()) return item;
    Sprite* const marker = add(item, picture("1select_role.png"), {.from = Centre});
    marker->setScale((item->getContentSize().width + 8) / marker->getContentSize().width);
    return item;
}

void ArmyFormationView::showWhatToDo(bool hasAdvice) {
    constexpr float kMiddle = 428;
    const int current = getFormation();
    Node* const now =
        hasAdvice
            ? button(kRedButton, "ArmyFormationView_AsAdvised", {this, &ArmyFormationView::standAsAdvised})
        : current != gameWorld()->getModelFormation()->getDefaultId()
            ? button(kRedButton, "ArmyFormationView_UseThisFormation",
                     {this, &ArmyFormationView::requestSetDefault})
        : hasStoodBetter()
            ? button(kRedButton, "ArmyFormationView_BestSoFar", {this, &ArmyFormationView::standAsBefore})
            : static_cast<Node*>(label("ArmyFormationView_InUse", {.colour = "green_1"}));
    const ModelScienceRaw& science = gameWorld()->getModelScience()->getScienceRaw(scienceOf(current));
    Node* const name = fitWidth(label(science.getName(), {.colour = "yellow_1"}), 100);
    now->setScale(0.8f);
    add(formations_, {{name, startingAt(0, kMiddle)}, {now, {.at = {180, kMiddle}, .anchor = Centre}}});
}

void ArmyFormationView::showWhatItIs(bool hasAdvice) {
    constexpr Style kName{.colour = "yellow_1"};
    const int current = getFormation();
    const ModelScienceRaw& science = gameWorld()->getModelScience()->getScienceRaw(scienceOf(current));
    Node* const use = current == gameWorld()->getModelFormation()->getDefaultId()
                          ? label("ArmyFormationView_InUse", {.colour = "green_1"})
                          : static_cast<Node*>(button(kRedButton, "ArmyFormationView_UseThisFormation",
                                                      {this, &ArmyFormationView::requestSetDefault}));
    constexpr float kDescription = 422, kButtons = 256; // from the one down to the others there is room
    Label* const description = label(science.getDescription(), {.box = {kFormationArea.width, 0}});
    add(formations_, {
                         {use, startingAt(0, 500)},
                         {line({label(science.getName(), kName),
                                label(text("ArmyFormationView_Xlevel", levelOf(current)), kName)},
                               10),
                          {0, 440}},
                         {description, {.at = {0, kDescription}, .anchor = UpLeft}},
                     });
    const float left = kDescription - description->getContentSize().height - 8 - kButtons;
    if (hasAdvice) {
        SFMenuItemImage* const advice =
            button(kRedButton, "ArmyFormationView_AsAdvised", {this, &ArmyFormationView::standAsAdvised});
        advice->showBtnEffect(SFMenuItemImage::Light);
        add(formations_, advice, {{kFormationArea.width / 2, kButtons + left / 2}});
        return;
    }
    const int hero = hasAsked_ ? heads_->getCrtHeroId() : -1;
    const std::string words =
        hero < 0 ? text("ArmyFormationView_Rule")
                 : gameWorld()->getModelGeneral()->getHeroRaw(hero).getName() + ": " + deedOf(hero);
    Label* const rule = label(words, {.size = "size8", .box = {kFormationArea.width, 0}});
    add(formations_, fitHeight(rule, left), {.at = {0, kButtons + left}, .anchor = UpLeft});
}

// Of a free place: what somebody would have to expect there.
void ArmyFormationView::updateLots() {
    constexpr float kAbove = 63;
    const int formation = getFormation();
    const bool isFacing = gameWorld()->getModelFormation()->isFacing();
    const Places places = getPlacesInSight();
    std::vector<int> now = places;
    now.insert(now.end(), {formation, levelOf(formation), isFacing});
    if (now == shownLots_) return;
    shownLots_ = now;
    lots_->removeAllChildren();
    for (int place = 0; place < kPlaces && !isFacing; ++place) {
        if (!isOpen(formation, place)) continue;
        Node* const words = lotOf(place, places);
        words->setOpacity(places[size_t(place)] >= 0 ? 255 : 140);
        add(lots_, fitWidth(words, kStep - 6), {.at = centreOf(place) + Point{0, kAbove}, .anchor = Centre});
    }
}

Node* ArmyFormationView::lotOf(int place, const Places& places) const {
    const auto [blows, arrows] = ranks::getLot(place, [&](int other) {
        return other == place || (places[size_t(other)] >= 0 && isOpen(getFormation(), other));
    });
    const char* const lot = blows > 1 && arrows ? "ArmyFormationView_MostAndArrows"
                            : blows > 1         ? "ArmyFormationView_Most"
                            : blows && arrows   ? "ArmyFormationView_SomeAndArrows"
                            : blows             ? "ArmyFormationView_Some"
                            : arrows            ? "ArmyFormationView_Arrows"
                                                : "ArmyFormationView_Sheltered";
    return label(lot, {.size = "size16px", .colour = blows > 1 ? "red_2" : "yellow_2"});
}

// --- how it would go

ArmyFormationView::Places ArmyFormationView::getPlacesInSight() const {
    return carrier_->isInTheAir() && landing_ >= 0 ? getPlacesAfter(from_, carrier_->getThing(), landing_)
                                                   : getPlaces();
}

void ArmyFormationView::updateOutlook() {
    if (!outlook_) return;
    const Places places = getPlaces();
    if (!carrier_->isInTheAir() && places != settled_) before_ = std::exchange(settled_, places);
    outlook_->show(gameWorld()->getModelFormation()->getBattle(), getPlacesInSight(),
                   carrier_->isInTheAir() ? places : before_);
    rememberBest();
}

void ArmyFormationView::hearOutlook() {
    const Places places = getPlacesInSight();
    fates_.clear();
    for (int place = 0; place < kPlaces && outlook_->isKnown(); ++place) {
        if (places[size_t(place)] >= 0)
            fates_[places[size_t(place)]] = outlook_->getFate(Outlook::Own, place);
    }
    for (const Ref<Node>& portrait : grid_->getChildren()) showFate(portrait);
    chooseWhoDecides();
    foes_->showFates(outlook_->isKnown()
                         ? [this](int place) { return outlook_->getFate(Outlook::Foes, place); }
                         : std::function<Fate(int)>());
    updateHeroInfo();
}

// Whoever has gone astray finds the way back.
void ArmyFormationView::rememberBest() {
    if (carrier_->isInTheAir() || !outlook_->isKnown() || !outlook_->isExact()) return;
    const ModelFormation::Line& foes = gameWorld()->getModelFormation()->getFoes();
    const int formation = getFormation(), chance = outlook_->getChance();
    isWorse_ = best_.formation == formation && best_.foes == foes && best_.chance > chance;
    if (!isWorse_) best_ = {foes, formation, chance, getPlaces()};
    updateFormationList(); // with the way back
}

bool ArmyFormationView::hasStoodBetter() const {
    return isWorse_ && best_.formation == getFormation() && best_.places != getPlaces();
}

// The list marks whom the words are about; a carried hero only until he has landed.
void ArmyFormationView::chooseWhoDecides() {
    if (!outlook_ || hasAsked_ || carrier_->isHolding()) return;
    if (const int hero = outlook_->getReason().hero; hero >= 0) heads_->setCrtHeroId(hero);
}

void ArmyFormationView::showFate(Node* portrait, const Node* former) {
    constexpr int kMark = 1000;
    constexpr float kBelow = -14; // there ends the frame, which is wider than the face
    const auto fate = fates_.find(portrait->getTag());
    if (fate == fates_.end()) return portrait->removeChildByTag(kMark);
    FateMark* mark = portrait->getChildByTag<FateMark>(kMark);
    if (!mark)
        mark = add(portrait,
                   FateMark::create(FateMark::Own, portrait->getContentSize(), kBelow,
                                    former ? former->getChildByTag<FateMark>(kMark) : nullptr),
                   {.from = Centre, .tag = kMark});
    mark->show(fate->second);
}

void ArmyFormationView::updateFormationHero() {
    updateLots();
    updateOutlook();
    const int formation = getFormation();
    const bool isFacing = gameWorld()->getModelFormation()->isFacing();
    const Shown now{formation, levelOf(formation),
                    isFacing ? info_->getCrtHeroId() : heads_->getCrtHeroId(), // who is spoken of
                    carrier_->isInTheAir() ? carrier_->getThing() : -1, getPlacesInSight()};
    if (now == shown_) return;
    shown_ = now;

    const std::vector<Ref<Node>> before = grid_->getChildren(); // from where the heroes go to their places
    grid_->removeAllChildren();
    int number = 0;
    for (int place = 0; place < kPlaces; ++place) {
        const int from = ModelFormation::GRID_OPEN_LEVEL[formation][place];
        if (from < 0) continue;
        if (!isOpen(formation, place)) {
            const std::string& science =
                gameWorld()->getModelScience()->getScienceRaw(scienceOf(formation)).getName();
            Node* const cell =
                add(grid_, button({"bg.png"}, {this, &ArmyFormationView::tellWhatOpens, place}),
                    {centreOf(place)});
            cell->setOpacity(110);
            add(cell,
                label(science + "\n" + text("ArmyFormationView_Xlevel", from),
                      {.size = "size2", .colour = "yellow_1", .box = {96, 0}, .align = Align::Centre}),
                {.from = Centre, .anchor = Centre});
            continue;
        }
        Node* const cell = add(grid_, picture("bg.png"), {centreOf(place)});
        BitmapLabel* const digit = BitmapLabel::create(convertToString(++number), "txt_4.fnt");
        add(cell, digit, {.from = Centre, .anchor = Centre});
        const int hero = now.places[size_t(place)];
        if (hero < 0) continue;
        Sprite* const portrait = add(grid_, portraitOf(hero), {.at = centreOf(place), .tag = hero, .z = 1});
        giveName(portrait, "hero in the line");
        if (hero == now.hero) add(portrait, picture("1select_role.png"), {.from = Centre});
        if (hero == now.lifted) portrait->setOpacity(70);
        const auto stood = std::ranges::find(before, hero, &Node::getTag);
        showFate(portrait, stood == before.end() ? nullptr : stood->get());
        if (stood == before.end() || (*stood)->getPosition() == centreOf(place)) continue;
        portrait->setPosition((*stood)->getPosition());
        portrait->setScale((*stood)->getScale());
        portrait->runAction(
            act::together(act::moveTo(Carrier::kGlide, centreOf(place)), act::scaleTo(Carrier::kGlide, 1)));
    }
}

// --- what the player does

void ArmyFormationView::updateFormation(int formation) {
    chosen_ = formation;
    updateFormationList();
    updateFormationHero();
}

void ArmyFormationView::tellWhatOpens(int place) {
    const int formation = getFormation();
    FlyWordView::showFlyWord(
        text("ArmyFormationView_Closed",
             gameWorld()->getModelScience()->getScienceRaw(scienceOf(formation)).getName(),
             ModelFormation::GRID_OPEN_LEVEL[formation][place]));
}

void ArmyFormationView::showHero() {
    CCWinForm::around(this)->addChild(showHeroView::getHeroInfoView(info_->getHeroAttrDetails()),
                                      ActiveOption::kOverBars);
}

void ArmyFormationView::requestSetDefault() {
    SFGameSimulator::shared()->sendActionRequest(messages.chooseFormation, getFormation());
}

ArmyFormationView::Places ArmyFormationView::getPlacesAfter(int from, int heroId, int to) const {
    Places places = getPlaces();
    if (from >= 0 && places[size_t(from)] != heroId) from = -1; // somebody else has moved him meanwhile
    if (from < 0 && to < 0) return places;
    const auto stands = std::ranges::find(places, heroId); // also when he comes from the list
    if (from < 0 && stands != places.end()) from = int(stands - places.begin());
    if (from < 0) {
        places[size_t(to)] = heroId;
    } else if (to < 0) {
        places[size_t(from)] = -1;
    } else {
        std::swap(places[size_t(from)], places[size_t(to)]);
    }
    return places;
}

void ArmyFormationView::requestSetFormation(int from, int heroId, int to) {
    request(getPlacesAfter(from, heroId, to));
}

void ArmyFormationView::request(const Places& places) {
    if (places == getPlaces()) return;
    // Not awaited behind the busy overlay: it would darken the screen at every move, and take the finger that
    // is already on its way to the next hero.
    order_.askOn({this, &ArmyFormationView::updateModel}, messages.lineUp, getFormation(),
                 json::make(places));
    asked_ = {getFormation(), places};
}

// All at once, when he wants it so: several changes one after the other are hard to follow.
void ArmyFormationView::standAsAdvised() {
    const Places advised = gameWorld()->getModelFormation()->getAdvisedHere(); // as it is now
    if (advised.empty() || getFormation() != gameWorld()->getModelFormation()->getDefaultId()) return;
    request(advised);
    updateModel();
}

void ArmyFormationView::standAsBefore() {
    if (!hasStoodBetter()) return;
    request(best_.places);
    updateModel();
}

// --- what others say

void ArmyFormationView::receiveFormation(SFActionEvent* event) {
    FlyWordView::showFlyWord(event);
    updateModel();
}

void ArmyFormationView::receiveDefault(SFActionEvent* event) {
    FlyWordView::showFlyWord(event);
    const int formation = json::integer(event->getArgument(1));
    if (event->getStatus() == 0 && formation >= 0 && formation < ModelFormation::COUNT)
        FlyWordView::showFlyWord(text(formatString("ArmyFormationView_Formation%d", formation + 1)));
    updateModel();
}

void ArmyFormationView::formation_update() {
    constexpr int kHero = 14, kStandsThere = 74000; // of the tutorial
    if (isRunning() && std::ranges::count(gameWorld()->getModelFormation()->getDefaultFormation(), kHero))
        hooks::GuideMgr::triggerGuideEvent(kStandsThere);
    updateModel();
}

void ArmyFormationView::cmd_handder(SFActionEvent* event) {
    constexpr int kHero = 26;
    if (json::integer(event->getArgument(0)) == TutorOrder::ShowHero) choose(kHero);
}

// --- carrying heroes

void ArmyFormationView::registerWithTouchDispatcher() {
    touches().addList(this, kWidgetPriority, 3, false);
}

bool ArmyFormationView::ccTouchBegan(Touch* touch) {
    if (carrier_->getState() == Carrier::Carrying) return true; // a second finger does nothing meanwhile
    if (carrier_->isHolding() || gameWorld()->getModelFormation()->isNew()) return false;
    from_ = -1;
    from_ = getLanding(touch);
    const int hero = from_ >= 0 ? getPlaces()[size_t(from_)] : heads_->getHeroUnder(touch);
    if (!carrier_->take(touch, hero)) return false;
    FlyWordView::turnPage(); // words would lie over the places
    if (from_ >= 0) choose(hero);
    return true;
}

int ArmyFormationView::getLanding(const Touch* touch) const {
    const Point at = grid_->toLocal(touch);
    for (int place = 0; place < kPlaces; ++place) {
        const Point away = at - centreOf(place);
        const bool isOver = std::max(std::abs(away.x), std::abs(away.y)) <= kStep / 2;
        if (isOver && ModelFormation::GRID_OPEN_LEVEL[getFormation()][place] >= 0)
            return isOpen(getFormation(), place) ? place : from_;
    }
    return -1;
}

void ArmyFormationView::ccTouchMoved(Touch* touch) {
    if (carrier_->isPulledOut(touch, from_ < 0 ? heads_.get() : nullptr, heads_->isLong())) lift(touch);
    if (!carrier_->isHeldBy(touch) || !carrier_->isInTheAir()) return;
    carrier_->setPosition(toLocal(touch));
    const int place = getLanding(touch);
    if (std::exchange(landing_, place) != place) updateFormationHero();
    target_->setVisible(place >= 0);
    if (place >= 0) target_->setPosition(grid_->getPosition() + centreOf(place));
    carrier_->setOpacity(place >= 0 || from_ < 0 ? 255 : 130); // he would leave the formation
}

void ArmyFormationView::lift(const Touch* touch) {
    const int hero = carrier_->getThing();
    const Node* const source = from_ >= 0 ? grid_->getChildByTag(hero) : heads_->getHead(hero);
    const Point finger = toLocal(touch);
    if (gameWorld()->getModelFormation()->isFacing()) hasAsked_ = false; // now the order is spoken of
    carrier_->lift(hero, portraitOf(hero), source ? toLocal(source->getWorldBox().centre()) : finger, finger);
    choose(hero);
}

void ArmyFormationView::ccTouchEnded(Touch* touch) {
    if (!carrier_->isHeldBy(touch)) return;
    const int hero = carrier_->getThing();
    const Carrier::End end = carrier_->finish(touch);
    if (end == Carrier::Dropped) requestSetFormation(from_, hero, getLanding(touch));
    if (end == Carrier::TappedTwice) requestSetFormation(from_, hero, -1);
    if (end == Carrier::Tapped && from_ >= 0) lookAtHero();
    letGo();
}

void ArmyFormationView::ccTouchCancelled(Touch* touch) {
    if (carrier_->isHeldBy(touch)) letGo();
}

// He glides to where he stands now, or is gone.
void ArmyFormationView::letGo() {
    landing_ = -1;
    target_->setVisible(false);
    if (carrier_->isInTheAir()) {
        const int hero = carrier_->getThing();
        const Point place = carrier_->getPosition() - grid_->getPosition();
        grid_->removeChildByTag(hero);
        add(grid_, Node::create(), {.at = place, .tag = hero})->setScale(Carrier::kScale);
        shown_ = {};
    }
    carrier_->letGo();
    chooseWhoDecides();
    updateFormationHero();
}
