/*
 * Shows one kind of mails as a list on the left and the chosen one on the right, where the shared
 * letter takes its place while he writes. Entering, news, saving and deleting all go through
 * updateMailScroll(), which merges the ids, settles who is chosen, makes the cells anew and
 * selects one. mails_ holds the ids in the order shown; the cells stand for its beginning and are
 * added as he scrolls. selected_ is the chosen cell and mail_ what lies on the sheet, so a rebuilt
 * list needn't disturb the text he is reading.
 */
#include "Classes/social/MailView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Scenery.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "rules/WritingRules.h"

#include <unordered_set>

using namespace engine;
using namespace ui;

namespace {

constexpr Size kList{400, 410}, kMail{490, 410};
// The right part begins at 26 + 400 + 18 = 444 and ends at 934, which leaves the same 26 at the
// right edge of a window 960 wide.
constexpr float kLeft = 26, kBottom = 104, kRight = kLeft + kList.width + 18, kButtons = 62;
constexpr float kCell = MailItemCell::kSize.height;
constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};
constexpr const char* kInk = "color12"; // on paper

MailStore& mailStore() {
    return gameWorld()->getModelMailData()->getStore();
}

} // namespace

bool MailView::init(const Page& page, Letter* letter) {
    if (!Layer::init()) return false;
    // Only the address is kept, so the page's description must outlive this view.
    page_ = &page;
    letter_ = letter;
    add(this, Scenery::create("place_mail.webp"));
    add(this, label("MailView_GMCommitment", {.font = "font2", .size = "size2", .colour = "color7"}),
        {.at = {kWindowWidth / 2, 548}, .anchor = Centre});

    add(this, panel("bg1.webp", kList), {.at = {kLeft, kBottom}, .anchor = DownLeft});
    constexpr Size inside{kList.width - 20, kList.height - 16};
    area_ = SFScollArea::scrollAreaWithRect({{kLeft + 10, kBottom + 8}, inside});
    area_->setLockHorizontal(true);
    list_ = SFGridView::gridViewWithGrids({.cell = MailItemCell::kSize});
    area_->addControl(list_, {0, inside.height});
    addChild(area_);
    nothing_ =
        add(this, nobodyHere(mailStore().isOpen() ? "MailView_Nothing" : "MailView_NotKept", inside.width),
            {.at = {kLeft + kList.width / 2, kBottom + kList.height / 2}, .anchor = Centre});
    deleteAll_ = button(kBlueButton, "MailView_DelAll", {this, &MailView::askToDeleteAll});
    delete_ = button(kBlueButton, "MailView_Del", {this, &MailView::deleteMail});
    add(this, {{deleteAll_, {{kLeft + 118, kButtons}}}, {delete_, {{kLeft + 282, kButtons}}}});

    content_ = add(this, Node::create());
    sheet_ = panel("bg1.webp", kMail);
    save_ = button(kRedButton, "MailView_Save", {this, &MailView::saveMail});
    reply_ = button(kRedButton, "MailView_Reply", {this, &MailView::reply});
    add(content_, {{sheet_, {.at = {kRight, kBottom}, .anchor = DownLeft}},
                   {save_, {{kRight + 82, kButtons}}},
                   {reply_, {{kRight + 245, kButtons}}},
                   {button(kRedButton, "MailView_WriteLetter", {this, &MailView::writeLetter}),
                    {{kRight + 408, kButtons}}}});

    notify_.addObserver(messages.mails, this, &MailView::receiveMails);
    return true;
}

void MailView::onEnter() {
    Layer::onEnter();
    showLetter();
    // Emptying the sheet sets the shown id back, so select() fills it anew even for the same mail.
    // After a battle report the mail it belongs to is chosen again, once.
    showMail({});
    updateMailScroll(page_->readsFirst, std::exchange(watched_, 0));
    scheduleUpdate();
}

void MailView::onExit() { // what lay open to him is no news
    if (selected_ && !isWriting()) markRead();
    Layer::onExit();
}

// --- the list

void MailView::receiveMails(SFActionEvent* event) { // they are in the store by now
    const bool isNew = !json::member(event->getArgument(0), "ml").empty();
    // News without mails matters only while none is shown: the first one may be known by now. A
    // view that isn't running skips this, as onEnter() reads the store anyway.
    if (isRunning() && (isNew || !mail_.get_id())) updateMailScroll(page_->readsFirst, mail_.get_id());
}

void MailView::updateMailScroll(bool reads, int chosen) {
    // The old order is kept because a neighbour can only be found from the place where the missing
    // mail stood.
    const std::vector<int> before = mails_;
    const size_t added = updateMails();
    if (std::ranges::count(mails_, chosen) == 0) chosen = getNeighbour(before, chosen);
    const size_t place = chosen ? size_t(std::ranges::find(mails_, chosen) - mails_.begin()) : 0;
    // getHidden() reads the present scroll position, so it has to be worked out before showCells()
    // takes the old cells away.
    showCells(getHidden(added, place, chosen != mail_.get_id()), place);
    nothing_->setVisible(mails_.empty());
    deleteAll_->setEnabled(!mails_.empty());
    touches().surprise(); // a second tap on "Delete" still means the mail that has gone
    if (chosen)
        select(static_cast<MailItemCell*>(list_->getGrids()[place].get()), reads && !isWriting());
    else
        showMail({});
}

// How much of the list lies above what he sees. That stays where it is, also when new mails come above it,
// but a mail that wasn't chosen before is brought into sight.
float MailView::getHidden(size_t added, size_t place, bool isChosenAnew) const {
    // In a view 394 high with cells of 98, two new mails above a hidden part of 196 make it 392,
    // and he sees the same mails as before. At the very top it stays 0, so that new ones appear. A
    // newly chosen mail out of sight is brought to the upper edge, as far as the list allows: of
    // ten mails at most 980 - 394 = 586 can be hidden, so the eighth, whose top is at 686, ends up
    // lower down.
    const float view = area_->getContentSize().height, top = kCell * float(place);
    const bool isAllNew = added == mails_.size();
    float hidden = isAllNew ? 0 : area_->getContentLayer()->getPosition().y - view;
    if (hidden > 0) hidden += kCell * float(added);
    const bool isInSight = top >= hidden && top + kCell <= hidden + view;
    if (isChosenAnew && !isInSight) hidden = top;
    return std::clamp(hidden, 0.0f, std::max(0.0f, kCell * float(mails_.size()) - view));
}

void MailView::showCells(float hidden, size_t place) {
    const float view = area_->getContentSize().height;
    // Enough cells for both what is in sight and the chosen one: with 392 hidden, 786 / 98 gives
    // 8, so 9 are needed, and a chosen place of 30 makes it 31, for which addCells() runs twice.
    const size_t needed = std::max(place, size_t((hidden + view) / kCell)) + 1;
    list_->removeAll();
    // It would otherwise mean a cell that is no longer in the list.
    selected_ = nullptr;
    do addCells();
    while (list_->getGrids().size() < std::min(needed, mails_.size()));
    // The offset is the reverse of what getHidden() reads, and is set when the cells are there to
    // scroll over.
    area_->setContentOffset({0, view + hidden}, false);
}

// New ones come first: says how many. The others keep their places as long as the window is open, also when
// he has read them.
size_t MailView::updateMails() {
    // If he had {9, 7, 4} and the store now gives {4, 12, 9}, the result is {12, 9, 4} with 1
    // added: 12 is new, 7 has gone, and the rest follow the old order.
    const std::vector<int> before =
        std::exchange(mails_, mailStore().selectTypeWithTeamEmail(page_->folder, page_->type));
    // Both sets are filled before mails_ is cut down to the new ones; afterwards it could no
    // longer tell which old mails are still there. Sets keep the lookups quick in long lists.
    const std::unordered_set<int> known(before.begin(), before.end()), there(mails_.begin(), mails_.end());
    std::erase_if(mails_, [&](int id) { return known.contains(id); });
    const size_t added = mails_.size();
    std::ranges::copy_if(before, std::back_inserter(mails_), [&](int id) { return there.contains(id); });
    return added;
}

// Where there is none he begins with the first mail, as soon as it is known which that is.
int MailView::getNeighbour(const std::vector<int>& before, int gone) const {
    const bool isFirstKnown = !gameWorld()->getModelMailData()->isAwaited();
    // While mails are still awaited, nobody is chosen unless the mail that has gone stood in this
    // list. 0 means nobody, and updateMailScroll() then empties the sheet.
    if (!isFirstKnown && std::ranges::count(before, gone) == 0) return 0;
    const int place = followChoice(before, gone, mails_);
    return place < 0 ? 0 : mails_[size_t(place)];
}

// There may be thousands: the next ones get their cells when he comes near the end.
void MailView::addCells() {
    constexpr size_t kAtOnce = 20;
    // Continues where the cells end, so cell i always belongs to mails_[i]; updateMailScroll()
    // relies on that. Of 45 mails, three calls show 20, 40 and 45, and a further one adds nothing.
    const size_t first = list_->getGrids().size(), end = std::min(first + kAtOnce, mails_.size());
    SFGridBase::Grids cells;
    for (size_t i = first; i < end; ++i) {
        MailItemCell* const cell = MailItemCell::mailItemCell(mailStore().getMail(mails_[i]));
        cell->addTargetWithActionForControlEvents({this, &MailView::cellDidSelected}, SFControl::UpInside);
        cells.push_back(cell);
    }
    list_->addGrids(cells);
}

void MailView::update(float) {
    // Runs with every update, and adds more when less than 820, about eight cells, is left below.
    if (list_->getGrids().size() < mails_.size() && area_->bottomDistance() < 2 * kList.height) addCells();
}

void MailView::cellDidSelected(MailItemCell* cell) {
    // This matters for a mail that was chosen without being read, as on a page whose readsFirst is
    // false.
    if (selected_) markRead(); // he has had the one before open
    select(cell, true);
}

void MailView::select(MailItemCell* cell, bool reads) {
    if (selected_) selected_->setMailItemBg(false);
    selected_ = cell;
    cell->setMailItemBg(true);
    // When the list was only made anew, the id is the same and the sheet is left as it is,
    // scrolled to where he was reading.
    if (cell->getIndex() != mail_.get_id()) showMail(mailStore().getMail(cell->getIndex()));
    if (reads) markRead();
}

void MailView::markRead() {
    if (mail_.getisReaded()) return;
    // selected_ isn't tested, so a cell must be chosen whenever an unread mail is on the sheet.
    selected_->setMailIcoState(true);
    mailStore().updateSetIsRead(mail_.get_id());
}

void MailView::askToDeleteAll() {
    DialogueView::ask(this, "MailView_ComfirmDel", &MailView::deleteMails, mails_);
}

void MailView::deleteMails(const std::vector<int>& ids) {
    mailStore().updateMailDel(ids);
    // The id of the mail on the sheet is passed on even if it was among the deleted:
    // updateMailScroll() then looks for its neighbour, and keeps the mail if it is still there.
    updateMailScroll(true, mail_.get_id());
}

// --- the mail

void MailView::showMail(const ModelMail& mail) {
    mail_ = mail;
    // An empty mail has no id above 0. It leaves the sheet with a caption and a default sender,
    // and nothing to delete or save.
    const bool isMail = mail.get_id() > 0, isPlayers = mail.gettype() == MailStore::Player;
    delete_->setEnabled(isMail);
    save_->setEnabled(isMail && mail.getteam() != MailStore::Saved);
    reply_->setVisible(isPlayers);
    sheet_->removeAllChildren();

    constexpr float kMargin = 20;
    Label* const caption = label("MailView_Sender", kCaption);
    // The sender begins behind the caption, whose width depends on its words: if that is 80, he
    // starts at 110 and may be 490 - 20 - 110 = 360 wide.
    const float name = kMargin + caption->getContentSize().width + 10;
    Node* const sender =
        isPlayers ? static_cast<Node*>(nameButton(mail.getsenderName(), {this, &MailView::openProfile}))
                  : label(isMail ? mail.getsenderName() : text("MailView_SenderDefaultValue"));
    fitWidth(sender, kMail.width - kMargin - name);
    add(sheet_, {{caption, startingAt(kMargin, 380)}, {sender, startingAt(name, 380)}});
    if (!isMail) return;
    add(sheet_, label(getMailTime(mail)), startingAt(kMargin, 350));

    Node* const paper =
        add(sheet_, picture("letter_sheet.webp"), {.at = {0, 10}, .from = DownCentre, .anchor = DownCentre});
    const bool hasReport = !mail.getbattle_adress().empty();
    const Size size = paper->getContentSize();
    // A mail with a battle report leaves 60 free at the bottom for the line with its button,
    // others only the margin. On paper 400 high the text would have 320 or 360.
    const float bottom = hasReport ? 60 : kMargin;
    const Size view{size.width - 2 * kMargin, size.height - kMargin - bottom};
    SFScollArea* const area = SFScollArea::scrollAreaWithRect({{kMargin, bottom}, view});
    area->setLockHorizontal(true);
    Label* const words = label(mail.getcontent(), {.colour = kInk, .box = {view.width - 10, 0}});
    // Anchored by its upper left corner at the top of the view, the text begins there and runs
    // downward, however long it is.
    words->setAnchor(0, 1);
    area->addControl(words, {0, view.height});
    paper->addChild(area);
    if (hasReport)
        add(paper,
            line({label("MailView_View", {.font = "font2", .colour = kInk}),
                  smallButton("MailView_WarReport", {this, &MailView::playReport})},
                 10),
            {{kMargin, 32}});
}

void MailView::playReport() {
    markRead();
    // Noted before the battle starts, so that onEnter() can choose this mail again when he comes
    // back.
    watched_ = mail_.get_id();
    hooks::FightMgr::play(mail_.getbattle_adress());
}

void MailView::saveMail() {
    // When saving is refused, the list stays untouched. Otherwise it is read again, and if the
    // mail no longer belongs on this page, a neighbour takes its place.
    if (!mailStore().updateMailSave(mail_.get_id()))
        return FlyWordView::showFlyWord("MailView_EmailMoreThan100");
    updateMailScroll(true, mail_.get_id());
}

void MailView::reply() {
    // The mail must be marked while it is still the one in view; after that the letter covers it.
    markRead();
    setIsVisibleWithContenLayer(false, mail_.getsenderName());
}

// --- writing one

void MailView::writeLetter() {
    if (!writing::mayWriteLetters(gameWorld()->getModelPlayerInfo()->getLevel()))
        return FlyWordView::showFlyWord("MailView_SendLetterLimit");
    setIsVisibleWithContenLayer(false);
}

void MailView::setIsVisibleWithContenLayer(bool showsContent, const std::string& receiver) {
    // Nothing is shown here directly: close() calls back showLetter(), which brings the mail into
    // sight again.
    if (showsContent) return letter_->close();
    letter_->begin(this, receiver);
    showLetter();
}

void MailView::showLetter() {
    content_->setVisible(!isWriting());
    // The view passes this same function as the callback, so opening and closing share one way.
    // Since it also runs in onEnter(), the one letter moves over to whichever page is entered, if
    // it belongs there.
    if (isWriting()) letter_->show(this, {kRight, kBottom}, {this, &MailView::showLetter});
}

bool MailView::keyBackClicked() {
    // Without a letter the key isn't used here and false says so; with one, it closes only the
    // letter.
    if (!isWriting()) return false;
    setIsVisibleWithContenLayer(true);
    return true;
}
