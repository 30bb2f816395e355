// What the player has asked the help desk, page after page, and beside it the chosen question with its
// answer.
#pragma once

#include "Classes/models/ModelHelpSystem.h"
#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/SFRoll.h"
#include "Classes/ui/TouchableCellBase.h"

class QuestionListCell : public TouchableCellBase {
public:
    static QuestionListCell* questionListCell(const ModelQuestionList& question) {
        return engine::make<QuestionListCell>(question);
    }
    bool init(const ModelQuestionList& question);

    const ModelQuestionList& getQuestion() const { return question_; }
    void setSelectbg(bool selected) { selected_->setVisible(selected); }

private:
    ModelQuestionList question_;
    engine::Ref<engine::Node> selected_;
};

class QuestionList : public engine::Layer {
public:
    static QuestionList* create() { return engine::make<QuestionList>(); }
    void onEnter() override; // asks anew each time that it is shown
    void onExit() override;

private:
    void senderHttp(int page);
    void respond();
    void insertScrollInfo();
    void cellCallBack(QuestionListCell* cell);
    void updateQuesiontContent(const ModelQuestionList& question);

    engine::Ref<SFGrideTableView> list_; // while it is shown
    engine::Ref<engine::Node> more_;     // its last cell, while there are more pages
    engine::Ref<QuestionListCell> chosen_;
    engine::Ref<SFRoll> content_;
};
