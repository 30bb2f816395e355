/*
 * Builds the common frame of the legion's forms, and checks the length of what is written before a
 * form may act on it. A subclass calls init first, since getBox needs the form made there, and
 * then addField for each text. Confirming checks these fields in order, then calls the subclass's
 * confirm, whose answer decides whether the form closes.
 */
#include "Classes/social/LegionDialog.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/SFFontManager.h"

using namespace engine;
using namespace ui;

bool LegionDialog::init(Size size, const Text& title) {
    if (!Layer::init()) return false;
    form_ = SFForm::formWithWidthAndHeight(size.width, size.height);
    form_->setTitle(title);
    form_->showMarkLayer(true); // over the legion's window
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
    if (look.typed) { // he may write on, and reads below the field how much of it is too much
        constexpr float kBelow = 13;
        // The field's lower right corner, moved down by 13: a field of 380 by 100 at (0, 20) gives
        // (190, -43). The label ends there, so a longer count grows to the left.
        const Point corner = place + Point{look.size.width / 2, -look.size.height / 2 - kBelow};
        fields_.back().count = add(getBox(), label("", {.size = "size16px"}),
                                   {.at = corner, .from = Centre, .anchor = MiddleRight});
        scheduleUpdate();
        // Shows the count at once, before the first frame.
        update(0);
    }
    return add(getBox(), made, {.at = place, .from = Centre});
}

void LegionDialog::update(float) {
    for (const Limit& limit : fields_) {
        if (!limit.count) continue;
        const int length = TarroShare::getStrLength(limit.field->getString());
        limit.count->setString(formatString("%d/%d", length, limit.most));
        limit.count->setColor(
            SFFontManager::shared()->getFontColor(length > limit.most ? "red_2" : "color4"));
    }
}

void LegionDialog::btnOkClicked() {
    // Fields without a counter are checked too. A text of exactly the limit passes, and the first
    // one that is too long stops the rest.
    for (const Limit& limit : fields_) {
        if (TarroShare::getStrLength(limit.field->getString()) > limit.most)
            return FlyWordView::showFlyWord(limit.tooLong);
    }
    // Removal comes last, as it may destroy this form.
    if (confirm()) removeFromParent();
}
