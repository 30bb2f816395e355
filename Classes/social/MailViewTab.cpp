/*
 * Builds the mail window and puts it on the current scene. The order in init matters: the store is
 * thinned first, then the server is asked, then the pages are made from kPages, and one Letter is
 * shared by them all. open() is the way in for other code. Closing sends CountMail.
 */
#include "Classes/social/MailViewTab.h"

#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/OpenWindows.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/social/MailView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/SFTableView.h"
#include "Classes/ui/WindowTags.h"
#include "rules/Messages.h"

using namespace engine;

REGISTER_SCREEN(MailViewTab);

namespace {

constexpr MailView::Page kPages[] = {
    {"MailViewTab_All", MailStore::Inbox, MailStore::Every, false},
    {"MailViewTab_BeAttact", MailStore::Inbox, MailStore::Defence, true},
    {"MailViewTab_Attact", MailStore::Inbox, MailStore::Attack, true},
    {"MailViewTab_Player", MailStore::Inbox, MailStore::Player, true},
    {"MailViewTab_System", MailStore::Inbox, MailStore::System, true},
    {"MailView_Save", MailStore::Saved, MailStore::Every, true},
};

// The hook is called initMailLayer but runs open, so whoever uses it, as the profile card does,
// gets the window on the scene and not just an object.
const auto answered = hooks::MailViewTab::initMailLayer.answer(MailViewTab::open);

} // namespace

bool MailViewTab::init(const std::string& receiver) {
    if (!Layer::init()) return false;
    ModelMailData* const mails = gameWorld()->getModelMailData();
    mails->getStore().del_email(1);
    mails->getStore().del_over100(); // now: nothing vanishes while he reads
    if (mails->canKeep())
        mails_.ask({}, [=] { mails->requestMails(true); });
    else if (mails->getStore().isOpen()) // or it stands where they would be
        FlyWordView::showFlyWord("MailView_NotKept");

    SFTableView* const tabs = SFTableView::tableView(kWindowWidth, kWindowHeight);
    tabs->setCloseCallBack({this, &MailViewTab::closeCCWinForm});
    Letter* const letter = Letter::create(receiver);
    // Taken by reference: a MailView holds a pointer to a Page, and a copy made by the loop would
    // be gone after each pass.
    for (const MailView::Page& page : kPages)
        tabs->addTab(page.caption, MailView::initMailView(page, letter));
    addChild(tabs);
    return true;
}

void MailViewTab::open(const std::string& receiver) {
    Node* const scene = scenes()->getCurrentScene();
    // Before the new one is added, since both carry the same tag.
    scene->removeChildByTag(WindowTag::Letters);
    scene->addChild(initMailLayer(receiver), windows::getHeight(SceneOrder::OverStrip), WindowTag::Letters);
}

void MailViewTab::closeCCWinForm() {
    // The count has to be sent after this, or it would come too early for what was just read.
    removeFromParent(); // what was open counts as read from now on
    SFGameSimulator::sendLocal(LocalMessage::CountMail);
}
