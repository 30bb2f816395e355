/*
 * Lets the king change the title of his reign. init() builds the window around the present title
 * from the model. A click on the button keeps the typed text in asked_ and sends it, and the
 * answer comes back through notify_ to receiveTitle(). The title shown above changes only there,
 * once the server has accepted the new one; a refusal leaves it as it was and tells the player in
 * flying words.
 */
#include "Classes/kingdomwar/KindomFightTitleView.h"

#include "Classes/models/KingDetailModelData.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/scene/editbox.h"
#include "rules/Messages.h"
#include "rules/WarRules.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(KindomFightTitleView);

bool KindomFightTitleView::init() {
    if (!SFForm::init(adapterGetWindowSize(), {})) return false;
    becomeWindow();
    setTitle("KindomFightKingHistoryItemView_GuoHao");
    constexpr float kMiddle = kWindowWidth / 2;
    constexpr Style kWords{.font = "font1", .colour = "kindom_color"};
    const std::string& title = gameWorld()->getKingDetailModelData()->getKingTitle();
    present_ = label("", kWords);
    title_ = field(
        {455, 60},
        {.font = "font1", .size = "size16", .ground = "bg1.webp", .maxLength = kingdomwar::kLongestTitle});
    // The field opens with the present title in it, so that he can amend it instead of typing it
    // all again.
    title_->setString(title);
    add(getContainer(), {{present_, {.at = {kMiddle, 520}, .tag = 0}},
                         {picture("kindomfight_title.png"), {{kMiddle, 390}}},
                         {title_, {{kMiddle, 250}}},
                         {label("KindomFightTitleView_Note", kWords), {{kMiddle, 180}}},
                         {button(kRedButton, "Common_Comfirm", {this, &KindomFightTitleView::btnOkClicked}),
                          {{kMiddle, 100}}}});
    showTitle(title);
    notify_.addObserver(messages.nameReign, this, &KindomFightTitleView::receiveTitle);
    return true;
}

void KindomFightTitleView::showTitle(const std::string& title) {
    present_->setString(text("KindomFightTitleView_CurKingTitle", title));
}

void KindomFightTitleView::btnOkClicked() {
    // The player may type on before the answer comes, so receiveTitle() shows this copy and not
    // what the field holds by then.
    asked_ = title_->getString();
    answer_.ask({}, messages.nameReign, asked_);
}

void KindomFightTitleView::receiveTitle(SFActionEvent* event) {
    using enum answers::NameReign;
    switch (event->getAnswer(messages.nameReign)) {
    case Done:
        FlyWordView::showFlyWord("KindomFightTitleView_Tips0");
        showTitle(asked_);
        return SFGameSimulator::shared()->sendActionRequest(messages.warKing); // for whoever shows the king
    case IsNoKing: return FlyWordView::showFlyWord("KindomFightTitleView_Tips1");
    case NameForbidden: return FlyWordView::showFlyWord("KindomFightTitleView_Tips3");
    // Each answer without words of its own ends here.
    default: return FlyWordView::showFlyWord("KindomFightTitleView_Tips");
    }
}
