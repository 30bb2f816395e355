// One line of a team battle: two small armies that march in, clash, push each other along and leave. Of
// all that happens in two bouts only their end is shown: who has lost how many, and by whose skill.
#pragma once

#include "Classes/battle/FightEffects.h"
#include "Classes/battle/MiniArmySprite.h"
#include "Classes/battle/TeamWonders.h"
#include "rules/battle/IFightView.h"

#include <optional>

class BattleLineSprite : public engine::Node, public IFightView {
public:
    static constexpr engine::Point kMeeting{189, 126}; // where its armies meet, before one gives ground

    static BattleLineSprite* create() { return engine::make<BattleLineSprite>(); }
    bool init() override;

    // A new duel. Who enters waits beyond the edge, the others stand where they fight.
    void setDuel(const FightDuel& duel, std::array<bool, 2> enters, std::array<int, 2> boosts);
    void clear();
    void setNames(engine::Node* ground) { names_ = ground; } // where armies show them; else on themselves
    void setWonders(TeamWonders* wonders) { wonders_ = wonders; } // without them one sees no skill

    // Armies are 0 (attacker) and 1 (defender). The function is called at the end, also when nobody is there.
    void playEnter(int army, const engine::Callback& done);
    void playWin(int army, const engine::Callback& done);
    void playExit(int army, const engine::Callback& done);
    void playDefeat(int army); // it is not there any more, though one still sees it run
    void cheer(int army);
    void hideDieArmy(int army);
    void updateWinNum(int army, int wins);

    // What the battle tells.
    void updateTroopSoldierNum(int army, int grid, int soldiers) override;
    void playBigBoutEnd(FightDone done) override;
    void playWait(int, FightDone done) override;
    void playTroopActionResult(int, int, int, FightDone done) override { done(); }
    void playSkill(int, int, int, int, FightDone done) override { done(); }
    void playActionEffect(int, int, int, FightDone done) override { done(); }
    void playTroopAction(int, int, FightDone done) override { done(); }
    void playTroopActionWithJump(int army, int grid, int, int, int, int action, int skillId,
                                 FightDone done) override;
    void playTroopBehitted(int, int, FightDone done) override { done(); }
    void playTroopDie(int, int, int, FightDone done) override { done(); }
    void playTextGoUp(bool, const std::string&, int, int, bool) override {}
    void updateTroopStatus(int, int, int, bool) override {}
    void updateTroopMormal(int, int, int) override {}
    void playSkillActionJumpBack(int, int) override {}
    void playSkillName(int, int, int, int) override {}
    void resetAction(int, int) override {}

private:
    struct Deed {
        int army, grid;
        FightWonders::Kind kind;
    };
    void march(int army, engine::Point by, const engine::Callback& done);
    bool isClash();
    void push();
    void raiseDust();
    void showDeed();
    void tellOfFall(const MiniTroopSprite& troop, bool isOwn);
    float getRoom(bool isUp) const;
    void allActionPlayEnd();

    std::array<engine::Weak<MiniArmySprite>, 2> armies_;
    std::array<std::array<int, 9>, 2> soldiers_ = {}; // as the battle has told last
    std::array<int64_t, 2> strength_ = {1, 1};
    int bouts_ = 0; // of this duel
    engine::Ref<FightScoreEffectSprite> numbers_;
    engine::Weak<engine::Node> names_;
    engine::Weak<TeamWonders> wonders_;
    std::optional<Deed> deed_;                       // the last one since the armies have clashed
    std::vector<engine::Weak<engine::Node>> fallen_; // their names
    engine::Ref<engine::Animation> dust_;
    engine::Point pushed_; // since the line was made
};
