// The help book: explains the rules of a screen. Each help button opens it at a topic of its own. Its texts
// come from a web service, once a run.
//
//     screens::call("HelpList::open", 1004);
#pragma once

#include "Classes/ui/CCWinForm.h"

#include <string>
#include <vector>

class HelpList : public CCWinForm {
public:
    static HelpList* initLayer() { return engine::make<HelpList>(); }
    bool init() override;

    void loadHelpData(int topic);

private:
    void receive();
    void showTopic();
    void addParagraphs(const std::vector<std::string>& paragraphs);

    int topic_ = 0; // from 1001 on
    engine::Ref<engine::Node> book_;
};
