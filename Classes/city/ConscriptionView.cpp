/*
 * Here the player turns food into soldiers, choosing the number with a slider, or calls free men
 * when there are some. initLayer works out the most he can take, and from then on count_ and cost_
 * follow the slider, are sent with the request and shown when it succeeds. The purpose changes
 * only where the slider begins: at the most, at the men his ranks lack, or at those and some more
 * for a march. Both answers arrive as messages, and success removes the dialog. A paid call also
 * leaves a result in a scene of its own, which a touch closes.
 */
#include "Classes/city/ConscriptionView.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/SFscalBoxNode.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/WhyNot.h"
#include "engine/input/touches.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/ScienceRules.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ConscriptionView);
// The screens are registered with a function that takes no argument, so each purpose gets its own
// instance of this one.
template <ConscriptionView::Purpose purpose>
static Node* createFor() {
    return make<ConscriptionView>(purpose);
}
// The value matters less than its making: initialising this static is what registers both names.
static const bool registeredForRanks = screens::add("MissingMenView", createFor<ConscriptionView::Missing>) &&
                                       screens::add("MarchingMenView", createFor<ConscriptionView::March>);

namespace {

constexpr Style kCaption{.font = "font2", .size = "size2", .colour = "yellow_1"}, kValue{.size = "size2"},
    kSmall{.size = "size8"};
constexpr float kLeft = 60;
// The result is shown and taken down by this one name, so both must use it.
constexpr char kResult[] = "conscriptionResult"; // the scene node

int lordLevel() {
    // The food rules are never asked for a level below 1.
    return std::max(1, gameWorld()->getModelPlayerInfo()->getLevel());
}

int dryRations() {
    return gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kDryRations);
}

} // namespace

int ConscriptionView::foodFor(int soldiers) const {
    return toInt(double(city::getFoodFor(soldiers, lordLevel(), dryRations())));
}

int ConscriptionView::soldiersFor(int food) const {
    // The counterpart of foodFor. Both must take the same level and rations, or the most the
    // slider allows would not match the food shown for it.
    return toInt(double(city::getSoldiersFor(food, lordLevel(), dryRations())));
}

bool ConscriptionView::init(Purpose purpose) {
    if (!DialogueBaseView::init()) return false;
    purpose_ = purpose;
    getForm()->setTitle("ConscriptionView_EnlistedSoldiers");
    initLayer();
    notify_.addObserver(messages.conscript, this, &ConscriptionView::receiveConscription, //
                        messages.conscriptFreely, this, &ConscriptionView::receiveFreeCall);
    return true;
}

void ConscriptionView::initLayer() {
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    // More soldiers than the camp's limit give no room rather than a negative one.
    const int room = std::max(0, player->getSoldierMax() - player->getSoldier()), food = player->getFood();
    const bool isPossible = room > 0 && food > 0;
    // With room for 500 and food for 300 it is 300. With no food at all the 500 and their cost are
    // still shown, so that he sees what he lacks, but count_ is 0 and nothing can be chosen.
    const int shown =
        isPossible ? std::min(room, soldiersFor(food)) : room; // without food, what a full camp takes
    count_ = isPossible ? shown : 0;
    cost_ = foodFor(shown);

    Style soldiers = kValue;
    if (room == 0) soldiers.colour = "red_1";
    chosen_ = label(grouped(shown), kValue);
    food_ = label(grouped(cost_), kValue);
    Node* box = getContainer();
    add(box, Scenery::create("place_training.webp"));
    add(box,
        column({line({label("ConscriptionView_CurrentStrength", kCaption),
                      line({label(grouped(player->getSoldier()), soldiers),
                            label("/" + grouped(player->getSoldierMax()), kValue)})},
                     10),
                line({label("ConscriptionView_DraftNumber", kCaption),
                      line({chosen_, label("/" + grouped(shown), kValue)})},
                     10),
                line({label("ConscriptionView_FoodNeeds", kCaption), food_,
                      label(text("ConscriptionView_FoodOwned", food), kValue)},
                     10),
                isPossible ? tellOfRanks()
                           : label(room == 0 ? "ConscriptionView_CampFull" : "ConscriptionView_FoodShortage",
                                   {.size = "size2", .colour = "red_1"})},
               11),
        {kLeft, 362});
    add(box, Sprite::createWithFrame(dyed("recruits.png", Cloth(player->getKindomId()))), {470, 300});
    addSlider();
    // missing_ is filled by tellOfRanks while the column above is built, so these tests have to
    // come after it, and after addSlider, since the choices move the slider.
    const bool isInVain = purpose_ == Missing && isPossible && missing_ == 0; // they lack nobody
    if (purpose_ == Missing && missing_ && missing_ <= count_) chooseMissing();
    if (purpose_ == March && isPossible) chooseForMarch();
    addButtons(room > 0 && food == 0);
    // Has to follow addButtons, which judges by count_: with 0 already set, the recruit button
    // would speak of a full camp.
    if (isInVain) slider_->setValue(0); // or a hasty finger would spend all of his food
}

void ConscriptionView::addSlider() {
    constexpr Size kSize{520, 50};
    slider_ = SFSlider::sliderFromFiles("set_slider_b.png", "set_slider_p.png", "food_select.png");
    slider_->setContentSize(kSize);
    slider_->setMaximumValue(float(count_));
    // Set before changeCount listens. In a full camp or without food the cost shown is for more
    // than count_, and a call of changeCount would overwrite it with that for 0.
    slider_->setValue(float(count_));
    slider_->setIsEnabled(count_ > 0);
    slider_->addTargetWithActionForControlEvents({this, &ConscriptionView::changeCount},
                                                 SFControl::ValueChanged);
    add(getContainer(),
        {{slider_.get(), startingAt(kLeft, 178)},
         {label(0, kCaption), startingAt(kLeft, 138)},
         {label(grouped(count_), kCaption), {.at = {kLeft + kSize.width, 138}, .anchor = MiddleRight}}});
}

// How many more it takes: a tap chooses so many.
Node* ConscriptionView::tellOfRanks() {
    const ModelFormation* const army = gameWorld()->getModelFormation();
    // Before the formation has come nothing can be said of the ranks, so the line stays empty.
    if (army->isNew()) return label("");
    missing_ = army->countMissingMen();
    if (!missing_) return label("");
    const std::string words = text("ConscriptionView_TooFew", missing_);
    // More men than he can take now are told in plain words, as the slider could not reach them.
    // With 300 to be had, 400 missing give no tap, 200 do.
    if (missing_ > count_) return label(words);
    Node* const choice = underlined(words, {this, &ConscriptionView::chooseMissing});
    giveName(choice, "call missing");
    return choice;
}

void ConscriptionView::chooseMissing() {
    slider_->setValue(float(missing_));
}

void ConscriptionView::chooseForMarch() {
    constexpr int kLittle = 10; // a part of his food
    // The men the ranks lack and as many as a tenth of his food will feed: 200 missing and 150 for
    // the food make 350, cut to 300 if count_ is 300. The slider has not moved yet, so count_ is
    // still the most he can take.
    const int men = missing_ + soldiersFor(gameWorld()->getModelPlayerInfo()->getFood() / kLittle);
    slider_->setValue(float(std::min(men, count_)));
}

void ConscriptionView::addButtons(bool isHungry) {
    Node* const box = getContainer();
    SFMenuItemImage* recruit =
        button(kRedButton, "ConscriptionView_Recruit", {this, &ConscriptionView::recruit});
    sayWhyNot(recruit, count_ > 0 ? ""
                       : isHungry ? "ConscriptionView_FoodShortage"
                                  : "ConscriptionView_CampFull");
    // Kept for the answer: receiveFreeCall shows this number as the reward.
    free_ = countFreeMen();
    // Three buttons stand at -200, 0 and 200, two at -120 and 120. With free men the recruit
    // button is in the middle and the free call at the left. Without them but hungry, recruiting
    // is at the left and the help in the middle.
    const float aside = isHungry || free_ ? 200 : 120;
    add(box, recruit, {.at = {free_ ? 0 : -aside, 70}, .from = DownCentre});
    add(box, button(kBlueButton, "ConscriptionView_Cancel", {this, &CCWinForm::closeCCWinForm}),
        {.at = {aside, 70}, .from = DownCentre});
    if (free_) { // before he pays for any
        add(box, {{button(kGreenButton, "ConscriptionView_FreeCall", {this, &ConscriptionView::callFreely}),
                   {.at = {-aside, 70}, .from = DownCentre}},
                  {label(text("ConscriptionView_FreeMen", free_), kSmall),
                   {.at = {-aside, 26}, .from = DownCentre}}});
    } else if (isHungry) {
        // The same flag picks the words and is bound into the call, so the button does what it
        // says.
        const bool isMarketOpen = gameWorld()->getModelPlayerInfo()->getLevel() >= opening::kFoodMarket;
        add(box,
            button(kGreenButton, isMarketOpen ? "FoodMarketView_BuyForage" : "ConscriptionView_FreeCall",
                   {this, &ConscriptionView::findHelp, isMarketOpen}),
            {.at = {0, 70}, .from = DownCentre});
    }
}

void ConscriptionView::changeCount(SFSlider* slider) {
    // The slider gives fractions, and they are cut off: 12.9 chooses 12 men. The cost is reckoned
    // from the whole number, so both labels agree.
    count_ = int(slider->getValue());
    cost_ = foodFor(count_);
    chosen_->setString(grouped(count_));
    food_->setString(grouped(cost_));
}

void ConscriptionView::recruit() {
    SFGameSimulator::shared()->sendActionRequest(messages.conscript, count_);
}

void ConscriptionView::findHelp(bool isMarketOpen) {
    // The dialog goes before the next screen opens. After that only the parameter is used and
    // nothing of this object.
    closeCCWinForm();
    if (isMarketOpen) return ActiveOption::openFoodMarketView();
    ActiveOption::openBrrackView();
    pointing::pointAt("yibing");
}

void ConscriptionView::callFreely() {
    SFGameSimulator::shared()->sendActionRequest(messages.conscriptFreely);
}

void refuseFreeCall(answers::ConscriptFreely answer) {
    using enum answers::ConscriptFreely;
    // An answer that is none of these three gets the last, general words.
    showRefusal(answer,
                {{Cooling, "CityPanelView_CDCooling"},
                 {NoneLeft, "CityPanelView_RecruitingNumOut"},
                 {NoRoom, "CityPanelView_OverSoldierCap"}},
                "TipMgr_IllegalOpt");
}

void ConscriptionView::receiveFreeCall(SFActionEvent* event) {
    const auto answer = event->getAnswer(messages.conscriptFreely);
    if (answer != answers::ConscriptFreely::Done) return refuseFreeCall(answer);
    FlyWordView::playScoreAnimation({{Reward::Soldiers, free_}});
    removeFromParent(); // what he was about to do can go on
}

void ConscriptionView::receiveConscription(SFActionEvent* event) {
    using enum answers::Conscript;
    const auto answer = event->getAnswer(messages.conscript);
    if (answer != Done) {
        return showRefusal(
            answer, {{NoFood, "FoodMarketView_ForageInadequate"}, {NoRoom, "ConscriptionView_CampFull"}});
    }
    // The result lives in another scene, so it stays when this dialog removes itself below.
    ConscriptionResult::initLayer(cost_, json::integer(event->getArgument(1)), count_);
    // The food flies up as a loss, hence the minus, and starts at above() so as not to cover the
    // result's figures.
    FlyWordView::playScoreAnimation({{Reward::Food, -cost_}, {Reward::Soldiers, count_}},
                                    ConscriptionResult::above());
    removeFromParent();
}

// --- the result

void ConscriptionResult::initLayer(int foodCost, int, int troops) {
    SFSceneMgr* scenes = SFGameSimulator::shared()->getSceneMgr();
    SFGameScene* scene = scenes->getScene(kResult);
    scene->addChild(make<ConscriptionResult>(foodCost, troops));
    // If a result is still open, the new one simply joins it in the same scene, which need not be
    // put up again.
    if (!scene->isRunning()) scenes->coverWith(kResult, SceneOrder::Words);
}

bool ConscriptionResult::init(int foodCost, int troops) {
    if (!Layer::init()) return false;
    // Black at about half strength, so the town stays visible behind the result.
    addChild(ColourLayer::create({0, 0, 0}, 127));
    Node* box = SFscalBoxNode::create({500, 190});
    box->setPosition(adapterGetScreenCenter());
    addChild(box);
    add(box,
        column(
            {line({label("ConscriptionResult_ConsumeFood", kCaption), label(grouped(foodCost), kValue)}),
             line({label("ConscriptionResult_ConscriptTroops", kCaption), label(grouped(troops), kValue)})},
            20),
        {.at = {-210, 0}, .from = Centre, .anchor = MiddleLeft});
    const Cloth cloth{gameWorld()->getModelPlayerInfo()->getKindomId()};
    add(box, Sprite::createWithFrame(dyed("recruits.png", cloth)), {.at = {116, 0}, .from = Centre});
    setModal(TouchPriority::Results);
    return true;
}

Point ConscriptionResult::above() {
    // The box is 190 high around the middle of the screen, and 160 above that is clear of it.
    return adapterGetScreenCenter() + Point{0, 160};
}

void ConscriptionResult::closeCCWinForm() {
    // Takes down the scene by its name and with it whatever results it holds, not just this one.
    SFGameSimulator::shared()->getSceneMgr()->removeWith(kResult, true);
}

// The layer is modal and asks for no particular place, so a touch anywhere closes it. True claims
// the touch, which then does not pass to what lies below.
bool ConscriptionResult::ccTouchBegan(Touch*) {
    closeCCWinForm();
    return true;
}
