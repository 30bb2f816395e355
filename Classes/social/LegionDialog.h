// A small form over a page of the legion's window in which the player writes something or chooses an amount.
// Confirming gives an order of the page's; the form then closes, and the page tells what the server answers.
// LegionDecChangeLayer is an example. It is opened with the order that it shall give:
//
//     add(this, LegionDecChangeLayer::create(&declare_), {.z = LegionDialog::kOverPage});
//
// For a plain question there is DialogueView::ask().
#pragma once

#include "Classes/social/LegionOrder.h"
#include "Classes/ui/SFForm.h"
#include "engine/scene/editbox.h"

class LegionDialog : public CCWinForm {
public:
    static constexpr int kOverPage = 5;

protected:
    bool init(engine::Size size, const ui::Text& title); // with the two buttons below

    struct Field {
        engine::Size size;
        int typed = 0; // so many characters fit into it; 0: as many as may be sent
        int most;      // so many may be sent, else the player reads that these are
        const char* tooLong;
        std::string prompt, words = {};
    };
    // At a place counted from the form's centre.
    engine::EditBox* addField(const Field& field, engine::Point place);
    engine::Node* getBox() const { return form_->getContainer(); }
    void update(float dt) override;

private:
    virtual bool confirm() = 0; // no field has too many words; false: the form stays open
    void btnOkClicked();

    struct Limit {
        engine::Ref<engine::EditBox> field;
        int most;
        const char* tooLong;
        engine::Ref<engine::Label> count = {}; // of its letters; none where no more can be typed
    };
    std::vector<Limit> fields_;
    engine::Ref<SFForm> form_;
};
