// One of several in a column of texts, each behind a picture that shows which one is chosen.
//
//     limit_ = SFRadio::create();
//     for (const char* key : kLimits) limit_->radioAddMessage(key);
//     limit_->radioDisable(2);
#pragma once

#include "Classes/ui/Layout.h"

class SFRadio : public engine::Node {
public:
    static SFRadio* create() { return engine::make<SFRadio>(); }

    void radioAddMessage(const ui::Text& text) { radioAddItem(ui::label(text, style_)); }
    void radioAddItem(engine::Node* content);                 // the first one is chosen at once
    void radioDisable(int index, bool isSo = true);           // a tap there does nothing
    void setStyle(const ui::Style& style) { style_ = style; } // of the texts to come
    void setRadioColor(const char* colour);                   // of all of them

    int getRadioSelectIndex() const { return selected_; }
    void setRadioSelectIndex(int index); // tells nobody
    // After a tap, with the item; its tag is the index.
    void setRadioTarget(const engine::Callback& callback) { callback_ = callback; }

private:
    engine::MenuItem* getItem(int index) const { return getChildByTag<engine::MenuItem>(index); }
    void radioCallBack(engine::MenuItem* item);

    ui::Style style_{.colour = "yellow_2"};
    std::vector<engine::Ref<engine::Node>> contents_;
    engine::Callback callback_;
    int selected_ = -1;
};
