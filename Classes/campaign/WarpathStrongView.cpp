#include "Classes/campaign/WarpathStrongView.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/CastleViewStatic.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kBeginner = 10; // the last level of one

const char* hint(int level, int step) {
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    const int heroes = formation->getHeroNum();
    if (step >= 1000 && level <= kBeginner) return "WarpathStrongView_11UpgradeTechnology";
    if (step >= 250 && step < 2000 && formation->haveNakeHero()) return "WarpathStrongView_EquipmentEnhance";
    if (step < 400) return "";
    if (heroes < 2) return "WarpathStrongView_ImproveEffectiveness";
    if (step >= 1000 && heroes == 2) return "WarpathStrongView_UpgradeMatrix";
    return formation->haveLv1Hero() ? "WarpathStrongView_EnhanceLevel " : "";
}

} // namespace

bool WarpathStrongView::init() {
    if (!DialogueBaseView::init()) return false;
    constexpr int kFirstMap = 999; // its last step
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    const int step = gameWorld()->getModelPlayerInfo()->getGameStep();
    const Size form = getContainer()->getContentSize();
    getForm()->setTitle("WarpathStrongView_CampaignFailure");
    const char* const advice = hint(level, step);
    const float middle = form.width / 2, lift = *advice ? 0 : 60; // without advice the rest stands alone
    add(getContainer(),
        {{label(advice, {.font = "font3", .box = {form.width - 80, 0}, .align = Align::Centre}),
          {{middle, 280}}},
         {label("WarpathStrongView_EnhanceStrength", {.font = "font3", .colour = "yellow_1"}),
          {{middle, 190 + lift}}}});

    SFMenuItemImage* const enhancing =
        button({"button_qianghua_n.webp", "button_qianghua_t.webp"}, {this, &WarpathStrongView::enhance});
    if (step <= kFirstMap) enhancing->showBtnEffect(SFMenuItemImage::Light);
    std::vector<Node*> ways = {step < 2000 ? button({"button_xunlian_n.webp", "button_xunlian_t.webp"},
                                                    {this, &WarpathStrongView::train})
                                           : button({"button_buzheng_n.webp", "button_buzheng_t.webp"},
                                                    {this, &WarpathStrongView::openFormation}),
                               enhancing};
    if (level > kBeginner)
        ways.push_back(button({"button_strongs_n.webp"}, {this, &WarpathStrongView::help}));
    add(getContainer(), line(ways, 30), {.at = {middle, 100 + lift}, .anchor = Centre});
    return true;
}

void WarpathStrongView::train() {
    leave_();
    ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training");
}

void WarpathStrongView::openFormation() {
    ActiveOption::openInForm("ArmyFormationView", "ArmyView_Lineup", this);
}

// What nobody wears needs no strengthening yet.
void WarpathStrongView::enhance() {
    const bool isWorn = !gameWorld()->getModelFormation()->haveNakeHero();
    CastleViewStatic::shared()->setIsOpenStrong(isWorn);
    leave_();
    if (!isWorn) hooks::EnhanceView::switchWashView(); // the heroes and what they wear
}

void WarpathStrongView::help() {
    constexpr int kTopic = 1019;
    hooks::PlayerInfoView::callHelpView(kTopic);
}
