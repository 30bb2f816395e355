/*
 * Draws the levy window and turns its buttons into requests. The numbers live in the models: an
 * answer or a cooldown message makes the window read them again through updateTaxLayer or showCD,
 * so the handlers keep no counts of their own beyond the sum of a series of levies. The lower part
 * holds either the table of statistics or an incident with its two choices, and is torn down and
 * rebuilt when one gives way to the other. The upper part is built once and must exist before
 * showCD runs.
 */
#include "Classes/city/TaxView.h"

#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Purse.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Repeat.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/WhyNot.h"
#include "engine/actions/action.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(TaxView);

namespace {

constexpr Style kCaption{.font = "font2", .size = "size2", .colour = "yellow_1"}, kValue{.size = "size2"},
    kHeading{.font = "font3", .size = "size4", .colour = "yellow_1"},
    kTidings{.font = "font3", .size = "size12", .colour = "gold"};
constexpr float kLeft = 50, kBottom = 36, kWidth = 860; // of all that stands below the buttons
// Loyalty below this brings up the advice: 69 shows it, 70 does not.
constexpr int kDisloyal = 70;

// The Counting House stands nowhere on the map: it comes by itself, with the main hall.
std::string tellOfClerks(int level) {
    // The list must hold an entry for the Counting House, since the result is used without a test
    // for the end.
    const auto ground = std::ranges::find_if(
        opening::kGrounds, [](auto& one) { return one.building == buildings::CountingHouse; });
    // Level 0 gives a sentence built from the entry's hall number in place of a level.
    return level ? TarroShare::getLevelName(level) : text("ModelTeamInfo_LevelUp", ground->hall);
}

// What raises the yield.
struct Statistic {
    const char *sign, *caption;
    std::string (*value)(const ModelTax& tax, const ModelPlayerInfo& player);
};
// The order here is the order of the rows, and statistics_ holds its labels by the same index. The
// lambdas capture nothing, which lets them stand as plain function pointers.
const Statistic kStatistics[] = {
    {"art_0.png", "TaxView_MainCityLevel",
     [](auto& tax, auto&) { return TarroShare::getLevelName(tax.getfolkHouseLevelsum()); }},
    {"sign_office.png", "TaxView_MainCityBuildingLevel",
     [](auto&, auto& player) { return TarroShare::getLevelName(player.getLevel()); }},
    {"sign_trade.png", "TaxView_RegionalProsperity",
     [](auto& tax, auto&) { return grouped(tax.getprosperityValue()); }},
    {"art_6.png", "TaxView_LegionLeviedTechnology",
     [](auto& tax, auto&) { return TarroShare::getLevelName(tax.getlegionTaxScienceLevel()); }},
    {"sign_people.png", "TaxView_TaxView_MainCityMinzhongAndLoyalty",
     [](auto& tax, auto&) { return convertToString(tax.getloyalty()); }},
    {"sign_gold.png", "TaxView_MainCityAccountantLLevel",
     [](auto& tax, auto&) { return tellOfClerks(tax.getcountingHouseLevel()); }},
};

// What a choice brings and costs.
struct Effect {
    std::string words;
    // Whether it is good for the player, which is not the same as a positive number. It picks
    // green or red.
    bool isGain;
};

// Option 0 reads the incident's first pair of lists, any other number the second. Type and amount
// belong together by index.
std::vector<Effect> effectsOf(const TaxIncidentRaw& incident, int option) {
    constexpr struct {
        const char *gain, *loss;
    } kEffects[] = {
        // by city::IncidentEffect
        {"TaxView_MinzhongPlus", "TaxView_Minzhong"},      {"TaxView_SilverPlus", "TaxView_Silver"},
        {"TaxView_PrestigPlus", "TaxView_Prestige"},       {"TaxView_GoldPlus", "TaxView_Gold"},
        {"TaxView_LeviedTimePlus", "TaxView_LeviedTimes"}, {"TaxView_LeviedCDPlus", "TaxView_LeviedCD"},
    };
    const auto& types = option ? incident.getEffectTyptList2() : incident.getEffectTyptList1();
    const auto& amounts = option ? incident.getEffectParameter2() : incident.getEffectParameter1();
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    std::vector<Effect> effects;
    // The shorter list sets the end, so a type without an amount, or the reverse, is dropped.
    for (size_t i = 0; i < std::min(types.size(), amounts.size()); ++i) {
        const int effect = city::getIncidentEffect(types[i]);
        // A type that leads outside the table is skipped, and the others still show.
        if (effect < 0 || effect >= int(std::size(kEffects))) continue;
        const int64_t amount = city::getIncidentAmount(types[i], amounts[i], level);
        // For the rest between levies less is better, so the sign turns round: -5 gives false !=
        // true, a gain, and +5 gives true != true, a loss. For silver +100 gives true != false, a
        // gain.
        const bool isMore = amount > 0, isBetterShort = effect == city::Rest;
        effects.push_back({text(isMore ? kEffects[effect].gain : kEffects[effect].loss) + grouped(amount),
                           isMore != isBetterShort});
    }
    return effects;
}

Colour colour(const char* style) {
    return SFFontManager::shared()->getFontColor(style);
}

} // namespace

bool TaxView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_levy.webp"));
    notify_.addObserver(messages.levy, this, &TaxView::tax_impose_resq); // before the routine, which sums up
    initTopLayer();
    initBottomLayer();
    // Touches the clock, the buttons and the routine, so it has to follow initTopLayer.
    showCD();
    notify_.addObserver(messages.taxes, this, &TaxView::updateTaxLayer);
    notify_.attention(".playerInfo.rg", this, &TaxView::updateTaxLayer); // his VIP level has its own prices
    notify_.attention(".playerInfo.sl", this, &TaxView::showCD);         // the treasury's room
    notify_.addObserver(messages.settleIncident, this, &TaxView::tax_incidentChoice);
    notify_.addObserver({messages.cooldowns, messages.cooldownChanged}, this, &TaxView::showCD);
    notify_.addObserver(messages.endCooldown, this, &TaxView::showCD);
    notify_.addObserver(messages.forceLevy, this, &TaxView::tax_forceImpose_resq);
    // Asked last, when the observers stand ready for the answer. Until then the window shows what
    // the models already hold.
    SFGameSimulator::shared()->sendActionRequest(messages.taxes);
    return true;
}

void TaxView::onEnter() {
    Layer::onEnter();
    hooks::GuideMgr::triggerGuideEvent(lesson::LevyOpened);
}

void TaxView::onExit() {
    // The routine's callbacks hold a bare pointer to this window and would go on levying, so the
    // series ends when the window leaves.
    routine_->end();
    Layer::onExit();
}

// --- what it shows

void TaxView::initTopLayer() {
    const Style large{.size = "size4"};
    // Only a first figure; updateTaxLayer writes the real count of levies left.
    left_ = label(city::kLeviesADay, large);
    ofADay_ = label(formatString("/%d", city::kLeviesADay), large);
    state_ = label("", kValue);
    clock_ = CountDownNode::countDownNode(0, {.size = "size3", .colour = "red_1"}, {this, &TaxView::showCD});
    clear_ = button(kHourglass, {this, &TaxView::clearCD});
    giveName(clear_, "hurry");
    silver_ = label("", large);
    price_ = label("", {.size = "size2", .colour = "color4"});

    add(this, listGround({912, 178}), {480, 485})->setOpacity(235);
    add(this,
        table(
            {.columns = {0}, .row = 44}, // the rows stay while the hourglass comes and goes
            {{line({label("TaxView_TodayLevyTimes", {.font = "font2", .size = "size4", .colour = "yellow_1"}),
                    line({left_, ofADay_})},
                   10)},
             {line({label("TaxView_LeviednextTime", kCaption), state_, clock_, clear_}, 10)},
             {line({label("TaxView_LevySilverNum", kCaption), silver_,
                    label(text("TaxView_Receive10GoldProbability", city::kFoundGold), kValue)},
                   10)}}),
        {kLeft, 558});
    add(this, picture("h_line_1.png"), {480, 356});
    add(this, Purse::create(Purse::Beside), Purse::kInTitleBar);

    levy_ = add(this, button(kRedButton, "TaxView_Levy", {this, &TaxView::impose}), {820, 526});
    levyAll_ = add(this, button(kRedButton, "TaxView_LevyAll", {this, &TaxView::imposeAll}), {656, 526});
    giveName(levyAll_, "levy all");
    routine_ = Routine::create({messages.levy});
    addChild(routine_.get());
    add(this, button(kBlueButton, "TaxView_ForcedLevy", {this, &TaxView::forceImpose}), {820, 456});
    // Anchored at its right edge, so a longer price grows away from the button instead of under
    // it.
    add(this, price_, {.at = {736, 456}, .anchor = MiddleRight});
}

// Expects statistics_ to be empty, because the labels are appended: init calls it once, and
// updateTaxLayer only after an incident has cleared them.
void TaxView::initBottomLayer() {
    constexpr float kRow = 50, kRows = 450; // beside them sits the clerk
    if (bottom_) bottom_->removeFromParent();
    // Tells initIncidentLayer that no incident is on show, so that even the same id would be built
    // anew.
    choice_ = nullptr;
    bottom_ = add(this, Node::create(), {kLeft, kBottom});
    add(bottom_, label("TaxView_ImproveLeviedNumMethod", kHeading), startingAt(0, 344));
    advice_ = add(bottom_, label(""), {.at = {kWidth, 344}, .anchor = MiddleRight});
    std::vector<std::vector<Node*>> rows;
    for (const Statistic& statistic : kStatistics) {
        statistics_.emplace_back(label("", kValue));
        Sprite* const sign = picture(statistic.sign);
        sign->setScale(0.8f);
        rows.push_back({sign, label(statistic.caption, kCaption), statistics_.back().get()});
    }
    // Six rows of 50 put the table at height 300, just under the heading at 344.
    add(bottom_, table({.columns = {10, 58, 350}, .row = kRow, .ground = kRows}, rows),
        {0, kRow * float(rows.size())});
    updateBottomLayer();
}

void TaxView::initIncidentLayer(int id) {
    constexpr float kBesideClerk = 500;
    const Style words{.font = "font3", .size = "size2", .box = {kBesideClerk, 0}};
    const TaxIncidentRaw& incident = gameWorld()->getModelTax()->getTaxIncidentRaw(id);
    // Updates also come for reasons that have nothing to do with the incident, such as a new VIP
    // level, and a rebuild would lose the mark he set. The id alone isn't enough, as incident_
    // keeps its value after the table has returned.
    if (choice_ && incident_ == id) return; // he may have chosen meanwhile
    incident_ = id;
    if (bottom_) bottom_->removeFromParent();
    // The labels went with the old lower part. The empty list is also the sign by which
    // updateTaxLayer knows to bring the table back once the incident is settled.
    statistics_.clear();
    bottom_ = add(this, Node::create(), {kLeft, kBottom});
    Label* const heading = add(bottom_, label(incident.getName(), kTidings), startingAt(0, 344));
    add(bottom_, label(incident.getDescription(), words), {.at = {0, 300}, .anchor = UpLeft});

    // One line for each choice: its name, then its effects in green or red. The number passed is
    // the one effectsOf understands.
    const auto option = [&](int which, const std::string& name) {
        std::vector<Node*> words{label(name, kValue)};
        for (const Effect& effect : effectsOf(incident, which))
            words.push_back(
                label(effect.words, {.size = "size2", .colour = effect.isGain ? "green" : "red_1"}));
        return SFRadioButton::radioButtonWithLabel(line(words, 16));
    };
    // The place in this list is the number of the choice, so the order must stay 0, then 1.
    const std::vector<SFRadioButton*> options{option(0, incident.getChoiceDes1()),
                                              option(1, incident.getChoiceDes2())};
    choice_ = SFRadioButtonGroup::radionButtonGroupWith(options);
    choice_->alignItemsVerticallyWithPadding(16);
    add(bottom_, choice_, {0, 216});
    add(bottom_, button(kRedButton, "Common_Comfirm", {this, &TaxView::chooseIncident}), {100, 40});
    announceIncident(heading);
}

// It comes from where the silver is counted, since he looks there, and its heading beckons until he has had
// his say.
void TaxView::announceIncident(Node* heading) {
    constexpr float kWay = 360, kSeconds = 0.5f;
    // The whole lower part starts 360 to the right, at 410, and slides back to 50 in half a
    // second. It moves as one node, so its children need no actions for this.
    bottom_->setPosition(kLeft + kWay, kBottom);
    bottom_->runAction(act::easeOut(act::moveTo(kSeconds, {kLeft, kBottom}), 2));
    // A beat takes 0.25 + 0.25 + 1 = 1.5 seconds and repeats until the heading is removed with the
    // lower part.
    heading->runAction(act::scenery(
        act::forever(act::sequence(act::scaleTo(0.25f, 1.12f), act::scaleTo(0.25f, 1), act::wait(1)))));
}

void TaxView::updateTaxLayer() {
    const ModelTax* tax = gameWorld()->getModelTax();
    left_->setString(convertToString(tax->getremainTimes()));
    left_->setColor(colour(tax->getremainTimes() < 1 ? "red_1" : "yellow_2"));
    ofADay_->setVisible(tax->getremainTimes() <= city::kLeviesADay); // a newcomer's first day brings more
    silver_->setString(grouped(tax->getsilverNum()) + text("Common_Silver"));
    price_->setString(text("TaxView_2Gold", grouped(city::getForcedLevyPrice(tax->getforceImposedTimes()))));
    // Stands before the return below, because the levy button's repeat order carries the
    // incident's id and must be renewed when an incident comes up.
    showCD();

    // An id of 0 or less means there is no incident. While there is one, the table is neither
    // built nor filled.
    if (tax->getincidentRawId() > 0) return initIncidentLayer(tax->getincidentRawId());
    if (statistics_.empty()) initBottomLayer();
    updateBottomLayer();
}

void TaxView::updateBottomLayer() {
    const ModelTax* tax = gameWorld()->getModelTax();
    // While the sum is 0 the rows are left as they are, which after a fresh build means blank.
    if (tax->getfolkHouseLevelsum() == 0) return;
    advice_->setString(tax->getloyalty() < kDisloyal ? text("TaxView_RiseWithLoyalty") : "");
    // The advice ends at 860 and may take 560, which leaves the first 300 of the line to the
    // heading.
    fitWidth(advice_, 560);
    for (size_t i = 0; i < statistics_.size(); ++i) {
        statistics_[i]->setString(kStatistics[i].value(*tax, *gameWorld()->getModelPlayerInfo()));
    }
}

// Until the people rest; and nothing is levied that the treasury couldn't hold.
int TaxView::countLevies() const {
    const ModelTax* const tax = gameWorld()->getModelTax();
    const int room = player()->getSilverMax() - player()->getSilver();
    // The least of three limits: with 10 levies left, 4 until the rest, and room for 2500 at 1000
    // each, 2500 / 1000 gives 2. The max keeps a yield of 0 from dividing by zero. An overfull
    // treasury can make the result negative, which both callers treat as nothing to levy.
    return std::min({tax->getremainTimes(), CDInfoUtil::countUntilRest(ModelCD::Levy),
                     room / std::max(1, tax->getsilverNum())});
}

void TaxView::offerAll() {
    // For a single levy the ordinary button is enough.
    constexpr int kFew = 2;
    setPale(levyAll_, routine_->isBusy());
    // During a series the count falls below two, and the button would vanish under his finger; it
    // stays where it is, only pale.
    if (routine_->isBusy()) return;
    levyAll_->setVisible(!gameWorld()->getModelTax()->isNew() && countLevies() >= kFew);
}

void TaxView::showCD() {
    const int rest = CDInfoUtil::getRest(ModelCD::Levy);
    const bool isResting = rest > 0;
    offerAll();
    clock_->setVisible(isResting);
    clear_->setVisible(isResting);
    // Clock and state share one row and never show together. For a new model neither stands there
    // unless a rest is running.
    state_->setVisible(!isResting && !gameWorld()->getModelTax()->isNew());
    setLook(levy_, kRedButton, !isResting);
    // Until the clerks rest, or an incident wants his word.
    repeat(levy_, isResting ? Order() : Order{messages.levy, gameWorld()->getModelTax()->getincidentRawId()});
    // The words about levies left are hidden during a rest, so they are left alone. clearCD later
    // reads its seconds from this clock.
    if (isResting) return clock_->setSecond(rest);
    const bool isLeft = gameWorld()->getModelTax()->getremainTimes() > 0;
    state_->setString(text(isLeft ? "TaxView_CurrentCanLevied" : "TaxView_TodayLeviedRunOut"));
    state_->setColor(colour(isLeft ? "green" : "red_1"));
}

// --- what the player does

void TaxView::impose() {
    // A single levy in the midst of a series would be mixed into its sum, so the press is ignored.
    if (!routine_->isBusy()) levied_.askAgain(messages.levy);
}

void TaxView::imposeAll() {
    if (routine_->isBusy()) return;
    // Silver first, then gold: tax_impose_resq adds the answer's arguments in this order. Starting
    // from 0 drops the sum of an earlier series.
    yield_ = {{Reward::Silver, 0}, {Reward::Gold, 0}};
    routine_->begin(
        [this, left = countLevies()]() mutable { // an incident waits for his word until then
            // The count is taken once at the start and runs down: with 3, the steps at 3, 2 and 1
            // each ask for a levy and the one at 0 ends the series. The rest is looked up at each
            // step, since a levy may have begun it.
            if (left-- < 1 || CDInfoUtil::isResting(ModelCD::Levy)) return false;
            levied_.askAgain(messages.levy);
            return true;
        },
        [this] {
            // The whole series is shown as one sum, after which showCD can offer the button again.
            FlyWordView::playScoreAnimation(yield_);
            showCD();
        });
    // The routine is busy from here on, so this makes the button pale at once instead of at the
    // first answer.
    showCD();
}

void TaxView::clearCD() {
    // A second press replaces the question, so no two stand over each other and the price fits the
    // seconds now left.
    if (question_) question_->removeFromParent();
    const int price = CDInfoUtil::getClearCDPrice(ModelCD::Levy, clock_->getSecond());
    question_ = DialogueView::ask(this, text("TaxView_ComfirmCostToClearCD", convertToString(price)),
                                  &TaxView::cdConCallBack);
}

void TaxView::cdConCallBack() {
    gameWorld()->getModelCD()->requestClearCD(CDConfigs::getCdId(ModelCD::Levy, 0));
}

// --- what the server answers

namespace {

// Serves both kinds of levy, so both answers must carry the silver as argument 1 and the gold as
// argument 2.
void showLevy(const SFActionEvent* event) {
    FlyWordView::playScoreAnimation({{Reward::Silver, json::integer(event->getArgument(1))},
                                     {Reward::Gold, json::integer(event->getArgument(2))}});
}

} // namespace

void TaxView::tax_impose_resq(SFActionEvent* event) {
    // A refusal is told at once even during a series; only successful levies are kept back for the
    // sum.
    if (event->getStatus() != 0 || !routine_->isBusy()) return tellOfLevy(event);
    // Place 0, silver, takes argument 1, and place 1, gold, takes argument 2.
    for (size_t i = 0; i < yield_.size(); ++i) yield_[i].amount += json::integer(event->getArgument(i + 1));
}

void TaxView::tellOfLevy(SFActionEvent* event) {
    // Only success is kept quiet while the button is held down; a refusal still goes on to the
    // lines below.
    if (event->getStatus() == 0 && isHeld(messages.levy)) return; // he reads it all together
    if (event->getStatus() == 0) return showLevy(event);
    using enum answers::Levy;
    const auto answer = event->getAnswer(messages.levy);
    if (answer == NoRoom) return refuseForRoom();
    showRefusal(answer, {{NoneLeft, "TaxView_LeviedRunOut"}, {Cooling, "TaxView_CDUncooled"}});
}

void TaxView::tax_forceImpose_resq(SFActionEvent* event) {
    // A forced levy never enters the sum of a series, so its yield is shown straight away even
    // while one runs.
    if (event->getStatus() == 0) return showLevy(event);
    using enum answers::ForceLevy;
    const auto answer = event->getAnswer(messages.forceLevy);
    if (answer == NoRoom) return refuseForRoom();
    showRefusal(answer, {});
}

void TaxView::tax_incidentChoice(SFActionEvent* event) {
    const int option = json::integer(event->getArgument(1)), incident = json::integer(event->getArgument(2));
    // Without a valid incident id there is nothing to look the effects up by.
    if (event->getStatus() != 0 || incident < 1) return;
    std::string effects;
    // The incident comes from the answer and not from incident_, and the words are made by the
    // same function as those beside the choices. Several effects stand one to a line.
    for (const Effect& effect : effectsOf(gameWorld()->getModelTax()->getTaxIncidentRaw(incident), option))
        effects += (effects.empty() ? "" : "\n") + effect.words;
    // A choice without known effects passes in silence.
    if (!effects.empty()) FlyWordView::showFlyWord(effects);
}
