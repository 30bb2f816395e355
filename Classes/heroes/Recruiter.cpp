/*
 * Runs the dialogue between player and server when a hero is taken into service or let go. A
 * screen calls ask, which checks the roster, the treasury, the places and the silver in that order
 * and ends either in a refusal or in a question. The answer to the question sends a request, and
 * the server's reply comes back through the observers set in init. Between request and reply only
 * newcomer_ is remembered, so that a hero who is new here gets his entrance once the server
 * agrees.
 */
#include "Classes/heroes/Recruiter.h"

#include "Classes/heroes/HalfLength.h"
#include "Classes/heroes/HeroEntrance.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/OfficialDataManager.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

// The active list is asked first, so a hero who stands in both lists counts as Active. Who is in
// neither is New, which also holds for an id the roster doesn't know.
Recruiter::State Recruiter::isHeroRecruitType(int heroId) {
    const ModelGeneral* roster = gameWorld()->getModelGeneral();
    if (roster->isActiveHeroExist(heroId)) return Active;
    return roster->isRecruiteHeroExist(heroId) ? Reserve : New;
}

const char* Recruiter::getOffer(int heroId) {
    // The state is the index, so the order of these keys must follow the enum: Active 0, Reserve
    // 1, New 2. A state added to the enum needs a key here too.
    constexpr const char* kOffers[] = {"ArmyRecruitView_Dismissal", "RecuitViewList_ChongYong",
                                       "ArmyRecruitView_Recruitment"};
    return kOffers[isHeroRecruitType(heroId)];
}

Ref<Recruiter> Recruiter::shared() {
    // The static pointer is weak and keeps nothing alive. A screen has to store the Ref it gets;
    // when the last one is dropped, the next call makes a new Recruiter, with newcomer_ at 0
    // again.
    static Weak<Recruiter> present;
    if (!present) present = make<Recruiter>();
    return present.get();
}

bool Recruiter::init() {
    gameWorld()->getModelTrain(); // must know who trains before somebody is to leave
    notify_.addObserver(messages.recruitHero, this, &Recruiter::receiveEnlistResponse);
    notify_.addObserver(messages.dismissHero, this, &Recruiter::handle_Unlist_resp);
    return true;
}

namespace {

std::string askToDismiss(const ModelHeroRaw& hero) {
    std::string words = text("ArmyRecruitView_SureDismiss", hero.getName());
    // Only a hero who costs something gets the sentence about his price, and only one in training
    // the warning about what is lost.
    if (hero.getRecruitCost() > 0)
        words += " " + text("ArmyRecruitView_CallBackPrice", hero.getRecruitCost());
    if (gameWorld()->getModelTrain()->isTrainning(hero.getId()))
        words += " " + text("ArmyRecruitView_TrainingLost");
    return words;
}

// What he must still learn, and whether he can; then whether there is a place for him.
std::string tellOfTraining(int hero) {
    // A dismissed hero comes back at the level he had, anyone else at 1. With 3 places and 1 task,
    // 2 are free and the text says so; with 3 tasks none is free and he must wait. The training
    // ground is looked at first, so a full one hides whether the formation has room.
    const ModelGeneral* const roster = gameWorld()->getModelGeneral();
    const ModelTrain* const training = gameWorld()->getModelTrain();
    const int level = roster->isRecruiteHeroExist(hero) ? roster->getRecruiteHero(hero).getHeroLv() : 1;
    const int places = training->getPositonNum(), free = places - int(training->getTaskList().size());
    const std::string taken =
        places == 2 ? text("ArmyRecruitView_BothTaken") : text("ArmyRecruitView_MustWait", places);
    return text("ArmyRecruitView_ComesAt", level) + " " +
           (free < 1                                        ? taken
            : gameWorld()->getModelFormation()->countFree() ? text("ArmyRecruitView_CanTrain", free)
                                                            : text("ArmyRecruitView_MustReplace"));
}

// Who he is and what he does in battle: the question hides him.
DialogueView* introduce(const ModelHeroRaw& hero) {
    constexpr Size kSize{650, 350};
    // The text gets what the portrait and the right margin leave: 650 - 208 - 40 = 402.
    constexpr float kAside = 208, kWidth = kSize.width - kAside - 40;
    DialogueView* const question = make<DialogueView>(kSize);
    Node* const form = question->getForm()->getContainer();
    const auto words = [](const std::string& text) {
        return label(text, {.size = "size2", .colour = "color4", .box = {kWidth, 0}});
    };
    const ModelSoldierRaw& soldiers = hero.getSoldierRaw();
    std::string inBattle = text("showHero_Skill") + " " + hero.getSkillRaw().getName() + ". " +
                           hero.getSkillRaw().getDescription();
    if (soldiers.getActionEffectType() == 0) // else it is the same stratagem
        inBattle = soldiers.getDescription() + "\n" + inBattle;
    add(form, halfLengthOf(hero), {.at = {114, -120}, .from = UpLeft});
    add(form,
        column({label(hero.getName(), {.size = "size3", .colour = "gold"}), words(inBattle),
                words(tellOfTraining(hero.getId()))},
               8),
        {.at = {kAside, -36}, .from = UpLeft, .anchor = UpLeft});
    question->addMessage(text("ArmyRecruitView_SureSpendRecruit", hero.getRecruitCost()))
        ->setPosition(kSize.width / 2, 118);
    return question;
}

// He can't save up for him yet.
std::string tellOfTreasury(const ModelHeroRaw& hero) {
    const int hall = gameWorld()->getModelMainCastle()->findHallFor(hero.getRecruitCost());
    std::string words = text("Recruiter_TreasuryTooSmall", hero.getName(), hero.getRecruitCost(),
                             gameWorld()->getModelPlayerInfo()->getSilverMax());
    if (hall) words += " " + text("Recruiter_TreasuryGrows", hall);
    return words;
}

} // namespace

// No place for another hero: which office brings one, the way there, and how he gets one at once.
void Recruiter::showOffice(Node* over) {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const int places = gameWorld()->getModelGeneral()->getMaxNum();
    const auto& offices = OfficialDataManager::shared()->getOfficialDataArray();
    // Takes the first office in the array that is both higher than the player's and brings more
    // places than he has now. At office 3 with 5 places, an office 4 that also allows 5 is passed
    // over for an office 5 that allows 6. That it is the nearest one rests on the array's order.
    const auto next = std::ranges::find_if(offices, [=](const ModelOfficialRaw& office) {
        return office.getLevel() > player->getOfficeLevel() && office.getCanRecruitGeneralNum() > places;
    });
    std::string words = text("ArmyRecruitView_IncreaseUpperLimit");
    if (next != offices.end())
        words += " " + text("Recruiter_NextOffice", next->getName(), next->getLevel(),
                            next->getRequireWeiWang(), player->getWieWang());
    words += " " + text("Recruiter_OrDismiss");
    DialogueView* const notice = DialogueView::create();
    notice->addMessage(words);
    notice->addButtonClose();
    notice->addButtonCancel();
    notice->addButtonConfirm(Callback(this, &Recruiter::openOffices), "mcSubsystem_Promotion");
    over->addChild(notice, SceneOrder::OverWindows);
}

void Recruiter::openOffices() {
    ActiveOption::openOfficialView();
}

void Recruiter::ask(int heroId, Node* over) {
    const bool isActive = isHeroRecruitType(heroId) == Active;
    ModelGeneral* const roster = gameWorld()->getModelGeneral();
    // Dismissal has this one condition; the checks below are for recruiting alone.
    if (isActive && roster->getActiveList().size() < 2) // the last one stays
        return FlyWordView::showFlyWord("TipMgr_hero_unlist_resp31");
    const ModelHeroRaw& row = roster->getHeroRaw(heroId);
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    if (!isActive && !ModelMainCastle::canHold(row.getRecruitCost())) // no place would help
        return void(DialogueView::showDialog(tellOfTreasury(row)));
    // Asked before the silver, so that the player isn't told to save for a hero he has no place
    // for. A roster above its limit is refused as well as one that is just full.
    if (!isActive && int(roster->getActiveList().size()) >= roster->getMaxNum()) return showOffice(over);
    // With a price of 500 and 420 silver, 80 are missing and the text names that sum. Exactly 500
    // is enough.
    if (const int64_t missing = row.getRecruitCost() - player->getSilver(); !isActive && missing > 0)
        return void(DialogueView::showDialog(
            text("Recruiter_Missing", row.getName(), row.getRecruitCost(), missing)));
    // The question for a recruit already has its message from introduce; the one for a dismissal
    // is still bare and gets it in the next line.
    DialogueView* const question = isActive ? DialogueView::create() : introduce(row);
    if (isActive) question->addMessage(askToDismiss(row));
    question->setAnswer(this, isActive ? &Recruiter::requestFire : &Recruiter::requestRecruite, heroId);
    question->addButtons();
    over->addChild(question, SceneOrder::OverWindows);
}

void Recruiter::requestRecruite(int heroId) {
    // This must be settled before the request goes out: once the hero has joined, his state is
    // Active and nothing tells any more that he was new. For one who returns it is 0, and he gets
    // no entrance.
    newcomer_ = isHeroRecruitType(heroId) == New ? heroId : 0;
    SFGameSimulator::shared()->sendActionRequest(messages.recruitHero, heroId);
}

void Recruiter::requestFire(int heroId) {
    SFGameSimulator::shared()->sendActionRequest(messages.dismissHero, heroId);
}

void Recruiter::receiveEnlistResponse(SFActionEvent* event) {
    using enum answers::RecruitHero;
    // Taken and cleared in one step whatever the answer is, so a refused request leaves no name
    // behind for a later success.
    const int newcomer = std::exchange(newcomer_, 0);
    switch (event->getAnswer(messages.recruitHero)) {
    case Done:
        if (newcomer) HeroEntrance::show(newcomer);
        FlyWordView::showFlyWord("ArmyRecruitView_SuccessRecruit");
        break;
    case NoSilver: FlyWordView::showFlyWord("ArmyRecruitView_SilverInadequate"); break;
    // The server may find the roster full although ask found room. The node that ask was given
    // isn't kept, so the notice goes over the scene that is current now.
    case Full: showOffice(SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()); break;
    default: FlyWordView::showFlyWord(event);
    }
}

void Recruiter::handle_Unlist_resp(SFActionEvent* event) {
    FlyWordView::showFlyWord(event);
    // The list of heroes is fetched anew after a refusal too, as the answer isn't looked at here.
    SFGameSimulator::shared()->sendActionRequest(messages.heroes);
}
