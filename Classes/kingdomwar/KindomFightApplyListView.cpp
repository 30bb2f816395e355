/*
 * Draws one page of the lords who go to war and lets the player join them or leave. A turn of
 * pages_ goes out through requestPage, and its reply comes back to receivePage, which reads the
 * shared model and not the event. Whether the player himself is listed stands in another model,
 * that of the king, so a successful change asks for both again. seeksEnd_ carries a sign-up over
 * to the next page that arrives, so that the player gets to see his own entry.
 */
#include "Classes/kingdomwar/KindomFightApplyListView.h"

#include "Classes/kingdomwar/ApplyListModelData.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(KindomFightApplyListView);

namespace {

constexpr int kPage = 8, kRows = 4; // in two columns
constexpr Size kGround{920, 400}, kRow{kGround.width / 2, kGround.height / kRows};

const ApplyListModelData& list() {
    return *gameWorld()->getApplyListModelData();
}

bool isSignedUp() {
    return gameWorld()->getKingDetailModelData()->isListed();
}

const char* getRefusalText() { // the window may have been open for long
    return calendar::war::getPhase(getGameHour()) == calendar::war::SignUp ? "TipMgr_IllegalOpt"
                                                                           : "KindomFightView_Brocast2";
}

// His name, an office if he has one, and at the end his place in the arena, which decides.
Node* rowOf(const ApplyItem& lord) {
    // The lines begin at x 120 and may be 180 wide (460 - 280), so they end by 300. The place in
    // the arena ends at 430, which leaves it 130. Longer names are made to fit by fitWidth.
    constexpr float kPortrait = 0.85f, kRoom = kRow.width - 280;
    std::vector<Node*> lines = {
        fitWidth(label(lord.getName(), {.size = "size18px", .colour = "kindom_color"}), kRoom)};
    const auto tell = [](const char* caption, Label* value) {
        return line({label(text(caption) + ":", {.font = "font1"}), value}, 6);
    };
    if (const std::string office = getOffcialTitle(lord.getrankId()); !office.empty())
        lines.push_back(fitWidth(
            tell("KindomFightApplyListItemView_GuanWei", label(office, {.colour = "kindom_color"})), kRoom));
    Sprite* const portrait = picture(TarroShare::getGeneralHeadImage(lord.getheadId()));
    portrait->setScale(kPortrait);
    Node* const row = Node::create();
    add(row, {{rowGround({kRow.width - 12, kRow.height - 8}, 0), {{kRow.width / 2, kRow.height / 2}}},
              {portrait, {{60, kRow.height / 2}}},
              {column(lines, 4), {.at = {120, kRow.height / 2}, .anchor = MiddleLeft}}});
    // -1 stands for no place, so 0 still counts as one and is shown.
    if (const int rank = lord.getarenaRankingId(); rank >= 0)
        add(row, tell("RankView_Ranking", label(rank, {.size = "size4", .colour = "kindom_color"})),
            {.at = {kRow.width - 30, kRow.height / 2}, .anchor = MiddleRight});
    return row;
}

} // namespace

bool KindomFightApplyListView::init() {
    if (!SFForm::init(adapterGetWindowSize(), {})) return false;
    becomeWindow();
    setTitle("KindomFightApplyListView_Title");
    add(getContainer(),
        label("KindomFightApplyListView_Tips",
              {.size = "size20px", .colour = "gold", .outline = "selFormLabStroke"}),
        {{480, 556}});
    rows_ = add(getContainer(), panel("bg1.webp", kGround), {.at = {20, 132}, .anchor = DownLeft});
    button_ = add(getContainer(), button(kBlueButton, "", {this, &KindomFightApplyListView::clickSignUp}),
                  {.at = {800, 68}, .tag = SignUp});
    pages_ = add(getContainer(), Pages::create(kPage, {this, &KindomFightApplyListView::requestPage}),
                 {{300, 68}});
    // Hidden until a reply tells how long the list is: a list of one page needs no turning.
    pages_->setVisible(false);
    showButton();
    // The observers are in place before the first requests go out. showButton is among them
    // because the words on the button depend on the answer to warKing, not on the list.
    notify_.addObserver(messages.warList, this, &KindomFightApplyListView::receivePage,               //
                        messages.signUpForWar, this, &KindomFightApplyListView::receiveSignUp,        //
                        messages.withdrawFromWar, this, &KindomFightApplyListView::receiveWithdrawal, //
                        messages.warKing, this, &KindomFightApplyListView::showButton);
    requestKing();
    pages_->open();
    return true;
}

void KindomFightApplyListView::requestKing() { // says whether he is one of them
    SFGameSimulator::shared()->sendActionRequest(messages.warKing);
}

void KindomFightApplyListView::requestPage(Pages* pages) {
    SFGameSimulator::shared()->sendActionRequest(messages.warList,
                                                 gameWorld()->getModelPlayerInfo()->getKindomId(),
                                                 pages->getFirst(), pages->getEnd());
}

void KindomFightApplyListView::receivePage() {
    rows_->removeAllChildren();
    // The ground has room for eight rows, so entries beyond that are left out even if a reply
    // brings more.
    const int count = int(std::min<size_t>(kPage, list().getApplyItems().size()));
    // Fills the left column from the top, then the right one. Entry 5 is in column 5 / 4 = 1 and
    // row 5 % 4 = 1, so it stands at x 460 and y 400 - 100 * 2 = 200, its lower edge.
    for (int i = 0; i < count; ++i)
        add(rows_.get(), rowOf(list().getApplyItemsItem(size_t(i))),
            {{kRow.width * float(i / kRows), kGround.height - kRow.height * float(i % kRows + 1)}});
    if (list().getapplyListSize() == 0)
        add(rows_.get(), nobodyHere("KindomFightApplyListView_Nobody"), {.from = Centre, .anchor = Centre});
    // With exactly eight entries there is still one page, and the buttons stay hidden.
    pages_->setVisible(list().getapplyListSize() > kPage);
    pages_->show(list().getstartIndex(), list().getendIndex(), list().getapplyListSize());
    // The flag is cleared before the end is asked for, so a sign-up leads to one more request from
    // here at most, even if the list goes on growing. If the page that came ends at 24 but 30 are
    // listed by now, entry 29 is opened.
    if (std::exchange(seeksEnd_, false) && list().getendIndex() < list().getapplyListSize()) openEnd();
}

void KindomFightApplyListView::showButton() {
    button_->setItemString(isSignedUp() ? "KindomFightApplyListView_Exist"
                                        : "KindomFightApplyListView_BaoMing");
}

void KindomFightApplyListView::openEnd() {
    pages_->open(list().getapplyListSize() - 1);
}

// --- signing up, and off

void KindomFightApplyListView::clickSignUp() {
    // The same test chooses the words on the button, so a click does what they say once showButton
    // has run. Leaving is confirmed first; joining is sent at once.
    if (isSignedUp()) {
        DialogueView::ask(this, "KindomFightApplyListView_ConfirmBaoMing",
                          &KindomFightApplyListView::withdraw);
    } else {
        signUp_.ask({}, messages.signUpForWar, gameWorld()->getModelPlayerInfo()->getKindomId());
    }
}

void KindomFightApplyListView::withdraw() {
    withdrawal_.ask({}, messages.withdrawFromWar);
}

void KindomFightApplyListView::receiveSignUp(SFActionEvent* event) {
    // Zero is success. A negative status is explained by the phase of the war at this moment, a
    // positive one means that the list is full.
    if (event->getStatus() != 0)
        return FlyWordView::showFlyWord(event->getStatus() < 0 ? getRefusalText()
                                                               : "KindomFightApplyListView_BaoMingFull");
    FlyWordView::showFlyWord("KindomFightApplyListView_BaoMingSuccess");
    requestKing();
    seeksEnd_ = true; // where he stands
    // Entries count from 0, so the old size is the place of the next newcomer: with 16 known,
    // entry 16 is asked for. Should others have joined meanwhile, seeksEnd_ makes receivePage go
    // on to the end.
    pages_->open(list().getapplyListSize());
}

void KindomFightApplyListView::receiveWithdrawal(SFActionEvent* event) {
    if (event->getStatus() != 0) return FlyWordView::showFlyWord(getRefusalText());
    FlyWordView::showFlyWord("KindomFightApplyListView_ExistSuccess");
    requestKing();
    // Loads the page he was looking at again, without turning to the first.
    pages_->open(list().getstartIndex());
}
