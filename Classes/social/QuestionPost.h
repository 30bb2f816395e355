// The form for a question to the help desk: what it is about, and the question itself.
#pragma once

#include "Classes/ui/SFRadioButton.h"
#include "engine/scene/editbox.h"

class QuestionPost : public engine::Layer {
public:
    static QuestionPost* question(const std::string& text) { return engine::make<QuestionPost>(text); }
    bool init(const std::string& text); // that it begins with

    void setQuestionStr(const std::string& text) { question_->setString(text); }
    const std::string& getQuestionStr() const { return question_->getString(); }

private:
    void buttonCallBack();
    void respond();

    engine::Ref<SFRadioButtonGroup> types_; // by their numbers at the help desk
    engine::Ref<engine::EditBox> question_;
};
