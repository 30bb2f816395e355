// The campaign: a map of enemy armies, and round it the map's name, the player's orders and how long his army
// still rests. What comes of a battle arrives here too: the server's refusal, advice after a defeat, and the
// reward for a finished map.
#pragma once

#include "Classes/advice/Advice.h"
#include "Classes/campaign/Maplayer.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/CountDownNode.h"

#include <optional>

class MapChest;
class SFMenuItemImage;
class WarpathStrongView;

class WarpathView : public CCWinForm {
public:
    static constexpr int kLastSeen = -1; // the map where he was by himself
    static WarpathView* create(int map = kLastSeen) { return engine::make<WarpathView>(map); }
    bool init(int map);
    void closeCCWinForm() override; // back to the city

private:
    void buildFrame();
    void arrive();  // on another map, and in its story when that is new
    void showMap(); // its name, and the ways to its neighbours
    void showOrders();
    void nextMap() { map_->moveToLeft(true); }
    void lastMap() { map_->moveToLeft(false); }
    void goToFront();

    void chanllage(engine::Node* army);
    void openArmy(int map, int army);
    void goTo(SFActionEvent* event); // an army
    void receiveChallenge(SFActionEvent* event);
    void askForFormation();
    void goToFormation();

    void updateCD();
    void explainRest();
    void askToClearCD();
    void clearCD();
    void receiveClearCD(SFActionEvent* event);

    void noteReward(SFActionEvent* event);
    void showReward();
    void noteDefeat(SFActionEvent* event);
    void noteAdvice(SFActionEvent* event);
    void showAdvice();

    void tellStory();   // of an army that has just been beaten
    void tellHistory(); // of a map that is new to him
    void openHistory();
    void historyClosed();
    void turnHistory(); // opens or closes it
    void cmd_handder(SFActionEvent* event);

    engine::Ref<Maplayer> map_;
    engine::Ref<engine::Label> title_, orders_, untilRest_;
    engine::Ref<SFMenuItemImage> next_, last_, front_, history_, clear_;
    engine::Ref<engine::Node> rest_; // the cooldown's line
    engine::Ref<MapChest> chest_;
    engine::Ref<CountDownNode> clock_;
    bool isHistoryOpen_ = false;
    struct Defeat {
        bool isDrawn = false;
        std::optional<Counsel> advice = {}; // nothing while it is sought
    };
    std::optional<Defeat> defeat_; // until he is back from the battle
    engine::Weak<WarpathStrongView> advice_;
    ModelPassRewardItem reward_; // waits for the end of the battle
    ViewNotify notify_;
};
