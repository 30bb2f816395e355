// What his town has gained since its lord looked at it last. Once nothing lies over the map, it looks there
// for a moment: new houses rise out of dust and scaffolds, the ground changes, and one line names them. A tap
// goes on at once. It is a child of the map.
#pragma once

#include "Classes/ui/DraggedMap.h"
#include "engine/scene/sprite.h"

#include <functional>

class TownNews : public engine::Layer {
public:
    using Parts = std::function<std::vector<engine::Node*>(int building)>; // the house, then its signs

    static TownNews* create(const Parts& parts, const engine::Callback& showGround) {
        return engine::make<TownNews>(parts, showGround);
    }
    bool init(const Parts& parts, const engine::Callback& showGround);

    void hear();                         // his castle has changed
    int getStage() const;                // of the ground that he has seen, see TownLooks.h
    void rebuild(engine::Sprite* house); // has a new look; it rises as soon as he can see it
    void grow(engine::Sprite* thing);    // has come to a yard; the same
    void showAtOnce();                   // without a word: a lesson points there

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch*) override;
    void onExit() override;
    void update(float dt) override;

private:
    int getNews() const { return gained_ & ~seen_; }
    void hideNews(bool hides);
    void showNextThing(float dt);
    void begin();
    void raise();
    void moveMap(engine::Point to);
    void goBack();
    void stop();
    void end();
    void interrupt();
    DraggedMap* map() const { return static_cast<DraggedMap*>(getParent()); }

    Parts parts_;
    engine::Callback showGround_;
    int gained_ = 0, seen_ = 0; // a bit for each thing that can be new
    int shown_ = 0;             // now
    float free_ = 0;            // so long nothing has lain over the map
    engine::Point home_;        // where the map was
    engine::Point cameFrom_;    // and where before its last move
    float unseen_ = 0;          // seconds, until he has taken that in
    std::vector<engine::Weak<engine::Sprite>> rebuilt_, grown_;
    float pause_ = 0; // before the next thing rises
};
