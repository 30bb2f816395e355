// The help book: explains the rules of a screen. Each help button opens it at a topic of its own. Its texts
// come from a web service, once a run.
//
//     hooks::HelpList::open(1004);
#pragma once

#include "Classes/ui/BookView.h"

#include <string>
#include <vector>

class HelpList : public BookView {
public:
    static HelpList* initLayer() { return engine::make<HelpList>(); }

    void loadHelpData(int topic);

private:
    void receive();
    void showTopic();
    void addParagraphs(const std::vector<std::string>& paragraphs);

    int topic_ = 0; // from 1001 on
};
