// What a skill or a stratagem does to the whole field, so that one knows it from afar: a flood rolls over a
// row, lightning strikes out of a dark sky, an army's drums are seen on the ground. The marks that it leaves
// there go by themselves.
//
//     wonders_ = FightWonders::create(land);                 // a child of the ground on which they fight
//     wonders_->play({FightWonders::ofSkill(model), from, places, isLeft}, 0.2f); // so long until it strikes
#pragma once

#include "engine/scene/sprite.h"

#include <array>
#include <vector>

class FightWonders : public engine::Node {
public:
    using Point = engine::Point;
    enum Kind { Blade, Charge, Arrows, Fire, Water, Thunder, Rocks, Raid, Dragon, Drums, Dance, Cure, Mist };
    static constexpr float kRush = 0.4f; // seconds of a charge through a whole row
    static Kind ofSkill(int model);
    static Kind ofStratagem(int kind);

    struct Event {
        Kind kind;
        Point from;                // where he stands who does it,
        std::vector<Point> places; // and all whom it reaches, as far as it is known by then
        bool isLeft;
        float might = 0; // of who does it, up to 1: the more he fells, the larger it is
    };

    static FightWonders* create(engine::Rect land) { return engine::make<FightWonders>(land); }
    bool init(engine::Rect land);

    void play(const Event& event, float after);
    void spare(Point place);                            // the last one has failed there
    void lift(Kind kind, Point place, float after = 0); // a troop's heart, by music or a physician
    void raiseWall(Point at, bool isLeft);              // of shields, before whoever takes cover
    void crown(Point at, engine::Colour colour);        // a hero's great moment
    void crush(Point at);                               // a company's end
    void end();                                         // for a replay

private:
    void show(const Event& event, float after);
    int tagOf(Point place) const;
    void burn(const Event& event, float after);
    void drown(const Event& event, float after);
    void thunder(const Event& event, float after);
    void strikeGround(Point at, float size, float after);
    void rain(const Event& event, float after); // of arrows
    void hurl(const Event& event, float after);
    void rush(const Event& event, float after);
    void raid(const Event& event, float after);
    void sound(const Event& event, float after);
    void veil(const Event& event, float after);

    engine::Node* behind(Point ground); // whoever stands there
    std::vector<engine::Node*> layers();
    engine::Sprite* put(const char* picture, Point at, float after, engine::Action* life, int z = 0,
                        engine::Node* on = nullptr);
    void billow(Point at, engine::Colour colour, float size, Point drift, float seconds, float after);
    void shine(engine::Colour colour, float seconds, float after);
    void darken(uint8_t deep, float seconds);
    void leaveMark(const char* picture, Point at, float after, float size = 1);

    engine::Rect land_;
    int events_ = 0;
    std::vector<Point> places_;                        // of the last one
    int whom_ = kNoTag;                                // the tag of what belongs to one of them
    std::vector<engine::Weak<engine::Node>> marks_;    // the oldest first
    std::array<engine::Weak<engine::Node>, 3> behind_; // each row
    engine::Weak<engine::Node> night_;
};
