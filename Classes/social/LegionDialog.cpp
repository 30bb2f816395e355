#include "Classes/social/LegionDialog.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"

using namespace engine;
using namespace ui;

bool LegionDialog::init(Size size, const Text& title) {
    if (!Layer::init()) return false;
    form_ = SFForm::formWithWidthAndHeight(size.width, size.height);
    form_->setTitle(title);
    form_->setCloseCallBack({static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm});
    addChild(form_);
    constexpr float kAside = 110, kUp = 50;
    const auto place = [](float x) { return Place{.at = {x, kUp}, .from = DownCentre}; };
    add(getBox(),
        {{button(kRedButton, "Common_Comfirm", {this, &LegionDialog::btnOkClicked}), place(-kAside)},
         {button(kBlueButton, "Common_Cancle", {static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm}),
          place(kAside)}});
    return true;
}

EditBox* LegionDialog::addField(const Field& look, Point place) {
    EditBox* const made =
        field(look.size, {.ground = "bg1.webp", .maxLength = look.typed ? look.typed : look.most});
    made->setPlaceholder(look.prompt);
    made->setString(look.words);
    fields_.push_back({made, look.most, look.tooLong});
    return add(getBox(), made, {.at = place, .from = Centre});
}

void LegionDialog::btnOkClicked() {
    for (const auto& [field, most, tooLong] : fields_) {
        if (TarroShare::getStrLength(field->getString()) > most) return FlyWordView::showFlyWord(tooLong);
    }
    if (confirm()) removeFromParent();
}
