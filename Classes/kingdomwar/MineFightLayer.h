// The map of the silver mines: whose each of them is, where the player's token stands, and what he can do
// from there. Marks show where a tap leads, and the tap asks the server for it.
//
//     map_ = add(this, MineFightLayer::node());
//     map_->updateStatus(event->getArgument(1));              // the owners, by the ids of the spots
//     if (!map_->showTokenFromId(mines::Disturb)) showFlyWord("MineFight_NoEnemyAround");
//
// The answers are for the screen around it, which then tells where the token stands.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/DraggedMap.h"
#include "rules/Messages.h"
#include "rules/MineRules.h"

class MineFightInfoView;
class MineFightPlayerView;

class MineFightLayer : public DraggedMap {
public:
    static MineFightLayer* node() { return engine::make<MineFightLayer>(); }
    bool init() override;

    // What the server tells. Times are the server's, in seconds.
    void updateStatus(const Json::Value& owners);  // by the ids of the spots; nothing changes without any
    void updateAlliance(const Json::Value& flags); // by kingdoms; without a 1 it is over
    void updateMoveCD(int64_t end);                // when the player may act again
    void updateMineCD(int64_t end) { mineCdEnd_ = end; }
    void showDouble(int id);                              // the only one that yields twice as much
    void showNumberFromDetect(const Json::Value& counts); // people, one number for each neighbour
    void hiddenNumberFromDetect();

    // The player's token.
    int initPlayerId();          // into the camp; returns its spot, -1 when his kingdom has none
    void updatePlayerId(int id); // goes there, which takes the spot unless it is an ally's
    int getPlayerAtMineId() const { return current_; } // -1 while it stands nowhere
    void requestFocusFromPlayerView();
    bool canMine() const;
    bool canMove() const;

    // The token that the next tap uses, by the number of its button: mines::Raid, Move or Disturb. One at a
    // time. Showing one fails, and changes nothing, when no enemy is near whom it could disturb.
    bool showTokenFromId(int mode);
    void hiddenTokenFromId(int mode);             // if it was this one
    mines::Deed getMode() const { return mode_; } // mines::Nothing without one
    static const char* getOrder(int mode);        // the text that says what to tap

private:
    void tapOnCityItem(engine::Point place) override;
    void clickSpot(int id);
    void refuse(int id);
    bool isAwaited() const { return moved_.isAwaited() || attacked_.isAwaited() || disturbed_.isAwaited(); }

    void rested(engine::Node* clock);
    mines::Deed getDeed(int id) const; // what a tap there does
    void showAroundTarget();           // all that follows from the field, the token's place and the mode
    engine::Point placeOfToken() const;

    mines::Field field_;
    std::vector<MineFightInfoView*> spots_; // children
    MineFightPlayerView* player_ = nullptr;
    int current_ = -1, target_ = -1; // where he stands, and where he has asked to go
    int64_t moveCdEnd_ = 0, mineCdEnd_ = 0;
    mines::Deed mode_ = mines::Nothing;
    Answer moved_{messages.moveToMine}, attacked_{messages.attackMine}, disturbed_{messages.disturbMine};
    ViewNotify notify_; // after the answers, which hear of them first
};
