// The story of a campaign's map, told at its foot when the player first comes there, and whenever he asks.
// Who asks first reads how one gets on there.
#pragma once

#include "Classes/quests/Typewriter.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CCWinForm.h"

class HistortContentView : public CCWinForm {
public:
    static HistortContentView* create(int map) { return engine::make<HistortContentView>(map); }
    bool init(int map);
    void closeCCWinForm() override { closeAlls(); }
    void ccTouchEnded(engine::Touch* touch) override;

private:
    bool isRead() const;
    void showRules();
    void begin(); // the story
    void closeAlls();

    int map_ = 0;
    std::vector<std::string> lines_;
    size_t line_ = 0;
    bool isClosing_ = false;
    engine::Ref<engine::Node> rules_; // until he has read them
    engine::Ref<Typewriter> words_;
    ViewNotify notify_;
};
