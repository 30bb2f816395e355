// What comes out of a chest: it flies out piece by piece and stays to be looked at, until the next tap. Gear
// that does one of his heroes good can be put on at once.
//
//     Treasure::show("chest_open_5204.webp", rewardsOf(contents));
#pragma once

#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Reward.h"

class Treasure : public CCWinForm {
public:
    static void show(const std::string& chest, const std::vector<Reward>& rewards);
    // With an invitation he opens the chest himself.
    bool init(const std::string& chest, const std::vector<Reward>& rewards, const char* invitation = nullptr);

    void ccTouchEnded(engine::Touch* touch) override;
    void closeCCWinForm() override; // opens it first

protected:
    virtual void leave() { removeFromParent(); }

private:
    enum State { Closed, Opening, Open };

    void showRewards();
    void opened() { state_ = Open; }
    Node* createNote(bool canBeWornNow); // on the gear among them
    void wear(int piece);

    State state_ = Closed;
    std::vector<Reward> rewards_;
    engine::Ref<engine::ColourLayer> shade_;
    engine::Ref<Node> chest_, note_;
    engine::Ref<engine::Label> invitation_;
};
