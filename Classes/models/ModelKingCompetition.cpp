/*
 * Keeps what the server tells of the contest for the throne and names the offices of the court.
 * Replies are sorted by message: one about the throne fills the contest and the player's stage in
 * it, while the court and the past kings go to parts of their own. Requests are sent from the
 * header and don't wait; their results show up here in processActionEvent().
 */
#include "Classes/models/ModelKingCompetition.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Refusal.h"
#include "rules/Messages.h"
#include "rules/ThroneRules.h"

ModelKingCompetition* SFGameWorld::getModelKingCompetition() {
    return getModel<ModelKingCompetition, "kingCompetition">();
}

std::string getOffcialTitle(int office) {
    constexpr const char* kKings[] = {"KingOffcialView_King_Wei", "KingOffcialView_King_Shu",
                                      "KingOffcialView_King_Wu"};
    switch (office) {
    // The clamp keeps the index inside the array: a kingdom below 0 gets the title of Wei, one
    // above 2 that of Wu.
    case 0: return text(kKings[std::clamp(gameWorld()->getModelPlayerInfo()->getKindomId(), 0, 2)]);
    case 1: return text("KingOffcialView_LeftPrimeMinister");
    case 2: return text("KingOffcialView_RightPrimeMinister");
    }
    // Numbered texts begin after the king and the two prime ministers, so office 3 takes
    // OffcialName0. A negative office or one from kOffices on gives an empty title.
    const bool isOfficial = office > 2 && office < throne::kOffices;
    return isOfficial ? text(formatString("KingOffcialView_OffcialName%d", office - 3)) : "";
}

void ModelKingCompetition::fetch() {
    requestModelCompetitionInfo();
}

namespace {

// Why the court is not shown. Some servers answer there what has come of an appointment.
void showRefusedCourt(answers::Appoint answer) {
    using enum answers::Appoint;
    showRefusal(answer,
                {{Illegal, "TipMgr_IllegalOpt"},
                 {OfficeTaken, "ModelKingCompetition_HasSetPos"},
                 {Unknown, "MailView_PlayerNotExist"},
                 {HasOffice, "ModelKingCompetition_HadSetPos"},
                 {IsStranger, "ModelKingCompetition_PlayerNotTheir"},
                 {IsHimself, "ModelKingCompetition_OfficialNotSetForThemselves"}},
                "");
}

} // namespace

void ModelKingCompetition::processActionEvent(SFActionEvent* event) {
    const Json::Value &first = event->getArgument(0), &second = event->getArgument(1);
    switch (event->getSourceMsgId()) {
    case messages.throne:
        // The same object is read twice, once for the reports, king and princes and once for the
        // player's stage.
        learn(first);
        stage_.load(first);
        break;
    // Touches the stage alone; king, princes and reports stay as the last full reply left them.
    case messages.throneChanged: stage_.load(first); break;
    case messages.court:
        // The rows are in the second argument and count only with status 0. Any other status is
        // read as an answer about an appointment, and the officials already held are kept.
        if (event->getStatus() == 0)
            officials_.load(second);
        else
            showRefusedCourt(answers::Appoint(event->getStatus()));
        break;
    case messages.pastKings:
        // A refused page leaves the one before it in place.
        if (event->getStatus() == 0) history_.load(second);
        break;
    }
}

int ModelKingCompetition::getKingdom() {
    return gameWorld()->getModelPlayerInfo()->getKindomId();
}
