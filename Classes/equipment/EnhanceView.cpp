/*
 * Builds the tabbed window from a table of screens that are created by name, and answers the hooks
 * through which other code opens it. The static tab index is set before a window is made, and init
 * turns it into a place among the tabs that were really added. From then on news of the gear leads
 * to a new count of the waiting pieces, and a count that has grown may bring up a dialogue.
 */
#include "Classes/equipment/EnhanceView.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/HeroScreen.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

using namespace engine;

REGISTER_SCREEN(EnhanceView);

namespace {

struct TabInfo {
    const char *caption, *view;
    int level = 0, step = 0; // of the player, from which on he has it
};
constexpr TabInfo kTabs[] = {
    // as EnhanceView::Tab
    {"storeHouseView_titleName", "StoreHouseView"},
    {"strengthenView_strengthen", "EuipUpdateList"},
    {"ArmyView_Equipment", "ArmyEquipmentView"},
    {"washView_washTitle", "WashView", 0, opening::kWashing},
    {"appointView_appoint", "AppointView", opening::kMerchants},
};

// Runs while the program sets up its statics, so the hooks have their answers before there is any
// window.
const auto answered = [] {
    hooks::EnhanceView::switchViewStore.answer([] { EnhanceView::open(EnhanceView::Store); });
    hooks::EnhanceView::switchViewStrengthen.answer([] { EnhanceView::open(EnhanceView::Strengthen); });
    hooks::EnhanceView::switchWashView.answer([] { EnhanceView::open(EnhanceView::Slots); });
    hooks::EnhanceView::switchViewAppoint.answer([] { EnhanceView::open(EnhanceView::Appoint); });
    hooks::EnhanceView::open.answer(EnhanceView::open);
    hooks::EnhanceView::seletIndex.answer(EnhanceView::setSeletIndex);
    return true;
}();

int countWaiting() {
    return gameWorld()->getModelEquipment()->getEquipListDeadSize();
}

} // namespace

bool EnhanceView::init(int hero, int piece) {
    if (!TabWindow::init()) return false;
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    int selected = 0;
    for (const TabInfo& tab : kTabs) {
        if (player->getLevel() < tab.level || player->getGameStep() < tab.step) continue;
        Node* view = screens::create(tab.view);
        if (!view) continue;
        // The hero and the piece are handed over before the view becomes a tab, so that they are
        // known when it first shows itself.
        if (auto* const heroes = dynamic_cast<HeroScreen*>(view)) heroes->beginWith(hero, piece);
        // seletIndex_ counts the rows of kTabs, the selection counts tabs that exist. If only
        // WashView is left out, AppointView is row 4 but tab 3. A wanted tab that was left out
        // leaves 0, the first one.
        if (&tab - kTabs == seletIndex_) selected = getTabs()->countOfTab();
        getTabs()->addTab(tab.caption, view);
    }
    getTabs()->setSelect(selected);

    notify_.addObserver(ModelEquipmentModelData::kNews, this, &EnhanceView::countSoon);
    return true;
}

void EnhanceView::onEnter() {
    TabWindow::onEnter();
    isFirst_ = true;
    waiting_ = countWaiting();
}

void EnhanceView::open(Tab tab, int hero, int piece) {
    setSeletIndex(tab);
    ActiveOption::openOver(create(hero, piece), SceneOrder::OverWindows);
}

// --- pieces that wait

void EnhanceView::countSoon() {
    scheduleOnce({this, &EnhanceView::receiveActionResponse}, 0); // a long list comes in several messages
}

void EnhanceView::receiveActionResponse() {
    // The first news is passed over without a count, and waiting_ stays as onEnter found it.
    if (std::exchange(isFirst_, false)) return; // most often the list that the window itself has asked for
    const int before = std::exchange(waiting_, countWaiting());
    // Only a rise is worth a warning: from 70 to 71 he is told, from 72 to 71 he is not.
    if (waiting_ > before) showWarnDialog();
}

const char* EnhanceView::getWarning(int waiting) {
    constexpr int kMany = 70;
    return waiting > equipment::kMostWaiting ? "EnhanceView_StorageIsFullTips"
           : waiting > kMany                 ? "EnhanceView_StorageToBeFullTips"
                                             : nullptr;
}

void EnhanceView::showWarnDialog() {
    // The old dialogue goes first, so two never lie on each other, and it goes even if the new
    // count needs no words.
    if (warning_) warning_->removeFromParent();
    const char* const words = getWarning(waiting_);
    if (!words) return;
    DialogueView* warning = DialogueView::create();
    warning->addMessage(words);
    warning->addButtonClose();
    warning->addButtonConfirm();
    addChild(warning);
    warning_ = warning;
}
