// The forms over the list of members, in which the player writes to the others: a mail to all of them, or
// what stands beside his name.
#pragma once

#include "Classes/social/LegionDialog.h"
#include "engine/scene/editbox.h"

class LegionWordsLayer : public LegionDialog {
protected:
    bool init(LegionOrder* order, engine::Size size, const char* title, const Field& field);
    std::string getWords() const { return words_->getString(); }

    engine::Weak<LegionOrder> order_;

private:
    engine::Ref<engine::EditBox> words_;
};

class LegionMailToAllLayer : public LegionWordsLayer {
public:
    static LegionMailToAllLayer* create(LegionOrder* mail) {
        return engine::make<LegionMailToAllLayer>(mail);
    }
    bool init(LegionOrder* mail);

private:
    bool confirm() override;
};

class LegionLeaveWordLayer : public LegionWordsLayer {
public:
    static LegionLeaveWordLayer* create(LegionOrder* change) {
        return engine::make<LegionLeaveWordLayer>(change);
    }
    bool init(LegionOrder* change);

private:
    bool confirm() override;
};
