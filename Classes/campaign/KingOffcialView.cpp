/*
 * Shows the court as a plate for each office and lets the king fill the free ones. The plates are
 * built once, empty; the answer to askForCourt fills in names and faces through updateView. An
 * appointment runs from a click on a plate to the input dialogue, then a confirmation, then the
 * order. When that is answered with Done, the court is asked for again, so the plates change by
 * the same path as at the start.
 */
#include "Classes/campaign/KingOffcialView.h"

#include "Classes/campaign/KingPage.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Refusal.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

// Office 0 is the king, 1 and 2 are the chancellors, and the officials follow from 3.
constexpr int kKing = 0, kChancellors = 2;

ModelKingCompetition* contest() {
    return gameWorld()->getModelKingCompetition();
}

const std::string& holderOf(int office) { // empty for a free one
    return contest()->getModelKingOffcialRankList().getOffcialRankListItem(size_t(office)).getName();
}

bool isContested() { // then nobody is appointed
    return contest()->getModelKingStage().getStageId() != throne::Over;
}

bool isKing() { // the player
    // A free throne has an empty name. Without this test, a player whose own name is still empty
    // would count as king.
    const std::string& king = holderOf(kKing);
    return !king.empty() && king == gameWorld()->getModelPlayerInfo()->getNickName();
}

} // namespace

bool KingOffcialView::init() {
    if (!Layer::init()) return false;
    // The plates come first, because updateView writes into holders_ and faces_.
    initSp();
    notify_.addObserver(messages.court, this, &KingOffcialView::updateView,             //
                        messages.appoint, this, &KingOffcialView::receiveOffcialSetMsg, //
                        messages.arenaRanks, this, &KingOffcialView::offerLords);
    askForCourt();
    return true;
}

void KingOffcialView::onEnter() {
    Layer::onEnter();
}

void KingOffcialView::initSp() {
    add(this, {{smallButton("KingOffcialView_ViewPreviousKing", {this, &KingOffcialView::clickHistory}, 160),
                startingAt(50, 540)},
               {smallButton("KingHistoryView_BtnBack", {this, &KingOffcialView::clickFight}, 160),
                {.at = {910, 540}, .anchor = MiddleRight}}});
    for (int office = 0; office < kOffices; ++office) addPlate(office);
}

// His face, his title and his name, and what the office brings him.
void KingOffcialView::addPlate(int office) {
    constexpr Size kPlate{264, 92};
    constexpr float kWords = 92, kRoom = kPlate.width - kWords - 10;
    // Officials count from 0 here, three to a row below the chancellors: office 7 is official 4,
    // in column 1 of row 1, at 480, 206.
    const int official = office - kChancellors - 1;
    const Point place = office == kKing ? Point{480, 510}
                        : office <= kChancellors
                            ? Point{office == 1 ? 338.0f : 622.0f, 408}
                            : Point{200 + 280 * float(official % 3), 304 - 98 * float(official / 3)};
    MenuItem* const plate = MenuItem::create({this, &KingOffcialView::clickItemById, office});
    plate->setContentSize(kPlate);
    add(plate, rowGround(kPlate, 0), {.anchor = DownLeft});
    add(plate, panel("kingcompetition_bg.9.png", {76, 76}), {.at = {46, 46}, .anchor = Centre});
    const Style title = office == kKing ? kTitleOfKing : Style{.colour = "gold"};
    holders_[office] = label("", {.colour = "white_1"});
    add(plate, {{fitWidth(label(getOffcialTitle(office), title), kRoom), startingAt(kWords, 70)},
                {holders_[office], {.at = {kWords, 46}, .anchor = MiddleLeft, .tag = 150 + office}},
                {label(text("KingOffcialView_Salary", throne::getSalaries(office)),
                       {.size = "size8", .colour = "green"}),
                 startingAt(kWords, 20)}});
    // An empty node holds the place, so that updateView can change the face without touching the
    // plate.
    faces_[office] = add(plate, Node::create(), {.at = {46, 46}});
    add(this, plate, {.at = place, .anchor = Centre});
}

void KingOffcialView::askForCourt() {
    contest()->requestModelKingOffcialRankList();
}

void KingOffcialView::updateView() {
    // Free offices are marked for a king who could fill them now; for others, and during a
    // contest, the name stays blank.
    const std::string vacant = isKing() && !isContested() ? text("KingOffcialView_Vacant") : "";
    for (int office = 0; office < kOffices; ++office) {
        // The room addPlate leaves for words: 264 wide, less 92 before them and 10 behind. The
        // name is fitted anew because its length changes with the holder.
        constexpr float kRoom = 162;
        holders_[office]->setString(holderOf(office).empty() ? vacant : holderOf(office));
        fitWidth(holders_[office].get(), kRoom);
        faces_[office]->removeAllChildren();
        const int face =
            contest()->getModelKingOffcialRankList().getOffcialRankListItem(size_t(office)).getHeadId();
        if (face > 0)
            add(faces_[office].get(), picture(TarroShare::getGeneralHeadImage(face)))->setScale(0.68f);
    }
}

// The order of the tests decides what is said. With no king or no name of his own, the player gets
// no message; one who is not king is told so before the contest is mentioned. The dialogue opens
// last, and just for a free office.
void KingOffcialView::clickItemById(int office) {
    profile_.open(holderOf(office));
    if (holderOf(kKing).empty() || gameWorld()->getModelPlayerInfo()->getNickName().empty()) return;
    if (!isKing()) return FlyWordView::showFlyWord("KingOffcialView_OnlyKingAppoint");
    if (isContested()) return FlyWordView::showFlyWord("KingOffcialView_NotAppointedMinisterDuring");
    if (holderOf(office).empty()) showInputView(office);
}

void KingOffcialView::showInputView(int office) {
    // Kept for showComfireView, which learns from the dialogue's callback nothing about the
    // office.
    office_ = office;
    DialogueView* const input = DialogueView::getChatDialogWitheTextInput(
        text("KingOffcialView_PleaseInputXXXName", getOffcialTitle(office)),
        {this, &KingOffcialView::showComfireView});
    addChild(input, 10);
    input_ = input;
    constexpr Size kBox{400, 40};
    lords_ = SFDropDownBox::getSFDropDownBox(kBox);
    lords_->setTouchArea({{}, {kBox.width, 210}});
    add(input->getForm()->getContainer(), lords_.get(),
        {.at = {-kBox.width / 2, 20}, .from = Centre, .anchor = DownLeft, .z = 1});
    // Fill the box at once with the ranks already known, then ask for new ones; their answer calls
    // offerLords again.
    offerLords();
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.arenaRanks);
}

// The best of his kingdom who are still free. He may also write another name.
void KingOffcialView::offerLords() {
    // The ranks may arrive before any dialogue was opened, and then there is no box to fill.
    if (!lords_) return;
    std::vector<std::string> names{text("KingOffcialView_Vacant")};
    for (const ModelRankingPlayer& lord : gameWorld()->getModelRankingList()->getPlayers()) {
        // One match with any office strikes a lord off. The king holds office 0, so he is not
        // offered his own name.
        bool isFree = lord.getKindomId() == gameWorld()->getModelPlayerInfo()->getKindomId();
        for (int office = 0; office < kOffices; ++office) isFree &= holderOf(office) != lord.getPlayerName();
        if (isFree) names.push_back(lord.getPlayerName());
    }
    // New ranks must not undo a choice already made, so the name is sought in the new list: in
    // vacant, A, B a chosen B stays at index 2. If it has gone, the box falls back to the vacant
    // entry, 0.
    const auto chosen = std::ranges::find(names, lords_->getString());
    lords_->setItems(names, chosen == names.end() ? 0 : int(chosen - names.begin()));
}

void KingOffcialView::showComfireView() {
    std::string name = input_ ? input_->getTextFieldString() : "";
    // A written name goes before the chosen one. Index 0 is the word for vacant, not a lord, and
    // so counts as no choice.
    if (name.empty() && lords_ && lords_->getIndex() > 0) name = lords_->getString();
    if (name.empty()) return FlyWordView::showFlyWord("KingOffcialView_PleaseInputPlayerName");
    // Office and name are handed along with the question, so the order carries what the king was
    // asked to confirm.
    DialogueView::ask(this, text("KingOffcialView_SureSetOffcialName", getOffcialTitle(office_), name),
                      &KingOffcialView::setOfficeRank, office_, name);
}

void KingOffcialView::setOfficeRank(int office, const std::string& name) {
    appointment_.ask({this, &KingOffcialView::askForCourt}, messages.appoint, office, name,
                     gameWorld()->getModelPlayerInfo()->getKindomId());
    // The dialogue closes as the order is given, without waiting to learn how it was answered.
    if (input_) input_->removeFromParent();
}

void KingOffcialView::receiveOffcialSetMsg(SFActionEvent* event) {
    using enum answers::Appoint;
    const auto answer = event->getAnswer(messages.appoint);
    if (answer != Done)
        return showRefusal(answer,
                           {{OfficeTaken, "ModelKingCompetition_HasSetPos"},
                            {Unknown, "LocalMapVIew_CanntFindPlayer"},
                            {HasOffice, "ModelKingCompetition_HadSetPos"},
                            {IsStranger, "ModelKingCompetition_PlayerNotTheir"},
                            {IsHimself, "ModelKingCompetition_OfficialNotSetForThemselves"}},
                           "TipMgr_IllegalOpt");
    FlyWordView::showFlyWord("ModelKingCompetition_SetSuccess");
    // The plates are not changed here; the new holder appears when the court's answer reaches
    // updateView.
    askForCourt();
}
