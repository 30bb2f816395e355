// The window behind the castle's settings button: the settings, a form for questions to the help desk, and
// what has been asked so far with the answers.
#pragma once

#include "Classes/runtime/ActiveOption.h"
#include "Classes/ui/SFTableView.h"

class QuestionTab : public CCWinForm {
public:
    enum Tab { Settings, Post, List };

    static QuestionTab* questionTab(const std::string& text) { return engine::make<QuestionTab>(text); }
    bool init(const std::string& text); // that the form begins with
    static void switchHelpDesk(const std::string& text = "", int z = SceneOrder::Windows); // at the form

    void selectTab(int index) { tabs_->setSelect(index); }
    void backMainCity() { closeCCWinForm(); }

private:
    engine::Ref<SFTableView> tabs_;
};
