// The help book: explains the rules of a screen. Each help button opens it at a topic of its own. Its texts
// come from a web service, once a run.
//
//     hooks::HelpList::open(1004);
#pragma once

#include "Classes/models/ModelHelpSystem.h"
#include "Classes/ui/BookView.h"

#include <string>
#include <vector>

class HelpList : public BookView {
public:
    void loadHelpData(int topic);

protected:
    virtual void show(const ModelHelp& topic);

private:
    void receive();
    void showTopic();
    void addParagraphs(const std::vector<std::string>& paragraphs);

    int topic_ = 0; // from 1001 on
};

// What a VIP level brings: a smaller page, with a line for each thing.
class VipHelpList : public HelpList {
public:
    bool init() override { return BookView::init(0.8f); }

protected:
    void show(const ModelHelp& topic) override;
};
