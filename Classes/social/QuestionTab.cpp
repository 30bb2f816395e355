/*
 * Puts the settings, the question form and the list of questions into one window with tabs,
 * registers it by name as a screen with an empty form, and can open it over the current scene with
 * the form in front.
 */
#include "Classes/social/QuestionTab.h"

#include "Classes/runtime/OpenWindows.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/social/QuestionList.h"
#include "Classes/social/QuestionPost.h"

using namespace engine;

namespace {
const bool registered = screens::add("QuestionTab", [] { return QuestionTab::questionTab(""); });
} // namespace

bool QuestionTab::init(const std::string& text) {
    if (!Layer::init()) return false;
    tabs_ = SFTableView::tableView(kWindowWidth, kWindowHeight);
    tabs_->setCloseCallBack({this, &QuestionTab::backMainCity});
    // The order of the tabs has to match the enum Tab: switchHelpDesk selects by Post, which is 1.
    tabs_->addTab("QuestionTab_SettingView_tab", screens::create("SettingView"));
    tabs_->addTab("QuestionTab_CommitQuest", QuestionPost::question(text));
    tabs_->addTab("QuestionTab_LookQuest", QuestionList::create());
    addChild(tabs_);
    return true;
}

void QuestionTab::switchHelpDesk(const std::string& text, int z) {
    QuestionTab* window = questionTab(text);
    window->selectTab(Post);
    scenes()->getCurrentScene()->addChild(window, windows::getHeight(z));
}
