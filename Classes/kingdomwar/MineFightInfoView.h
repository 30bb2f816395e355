// A spot on the map of the silver mines, a mine or a camp: who holds it, and what a lord should know of it.
#pragma once

#include "Classes/ui/Layout.h"
#include "rules/MineRules.h"

class MineFightInfoView : public engine::Node {
public:
    static MineFightInfoView* nodeWithBg(const std::string& picture, Size size, int level) {
        return engine::make<MineFightInfoView>(picture, size, level);
    }
    bool init(const std::string& picture, Size size, int level);
    void standOn(Node* map, Point corner); // all rings below all mines, and what tells of them on top

    void setKindomId(int owner);
    void updateStatus(mines::Danger danger, bool isOwn); // a sign at the flag, and a word at his own
    void showMark(mines::Deed deed, bool isReady);       // what a tap on it does, or will do after a rest
    void showRing(const char* picture);                  // "" for none
    void hop();                                          // the mark, so that he sees it
    void showDouble(bool isDouble) { double_->setVisible(isDouble); }
    void showNumber(int people);
    void hiddenNumber() { people_->setString(""); }

private:
    engine::Sprite *flag_ = nullptr, *mark_ = nullptr, *double_ = nullptr;
    engine::Label *status_ = nullptr, *alarm_ = nullptr, *people_ = nullptr;
    engine::Ref<engine::Sprite> ring_, mine_;
};
