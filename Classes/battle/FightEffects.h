// What flies, flashes and rises over the battlefield. Each of these nodes serves a whole battle: it stays
// where it is, and shows things at points of its own space that go by themselves. Those of skills and blows
// are the ground on which somebody stands. What happens to somebody goes along with him.
#pragma once

#include "Classes/ui/Text.h"
#include "engine/scene/sprite.h"
#include "rules/battle/FightDone.h"

#include <map>
#include <string>

// Numbers that pop up where a blow lands, and rise.
class FightScoreEffectSprite : public engine::Node {
public:
    enum Font { Damage = 0, Heal = 2, BigDamage = 7 }; // "txt_%d.fnt"

    static FightScoreEffectSprite* create() { return engine::make<FightScoreEffectSprite>(); }
    // Gives the space that it takes while it is largest.
    engine::Rect playScoreAnimation(const std::string& text, int font, engine::Point at,
                                    Node* with = nullptr);
    void giveWay(engine::Rect space); // to something that is to be read there

    void setTextScale(float scale) { textScale_ = scale; }

private:
    float textScale_ = 1;
};

// The flash of a blow.
class FightActionEffectSprite : public engine::Node {
public:
    static FightActionEffectSprite* create() { return engine::make<FightActionEffectSprite>(); }
    bool init() override;
    // Gives what is seen of it for a moment. By its mark one knows the weapon: see AnimationsSoldier::mark.
    engine::Sprite* playActionEffect(engine::Point at, bool isFlipped, const std::string& mark, float size,
                                     const FightDone& done, Node* with = nullptr);
    void playParry(engine::Point at, bool isFlipped, Node* with); // a shield that has stopped it
    void playImpact(engine::Point at, float force);               // of a heavy one, from 0 to 1

private:
    engine::Ref<engine::Animation> blow_, parry_;
    std::map<std::string, engine::Ref<engine::Animation>> marks_;
};

// What rises around soldiers who recover.
class FightBloodRecoverSprite : public engine::Node {
public:
    static FightBloodRecoverSprite* create() { return engine::make<FightBloodRecoverSprite>(); }
    bool init() override;
    void playBloodRecoverAnimation(engine::Point at, Node* with = nullptr);

private:
    engine::Ref<engine::Animation> recovery_;
};

struct SkillPicture { // those that do more than appear where they strike
    enum Number {
        kRocks = 0,
        kCry = 2,
        kCharge = 3,
        kRaid = 4,
        kFlood = 5,
        kMoon = 7,
        kThunder = 10,
        kDragon = 12,
        kFireBird = 13,
        kAxe = 14,
        kArrows = 19,
        kSong = 21
    };
};

// The skills of heroes: the name first, then what it does to the enemy, perhaps after a flight.
class FightSkillSprite : public engine::Node {
public:
    static FightSkillSprite* create() { return engine::make<FightSkillSprite>(); }
    engine::Rect showSkillName(int skillId, engine::Point at, Node* with); // gives its place
    engine::Rect showToll(const ui::Text& words, engine::Point at); // in the same place, and as important
    void hideSkillName() { removeChild(name_); }
    void hideSkillNameAt(engine::Rect space); // where something else is to be read
    // Gives the seconds until it is there.
    float playSkillAnim(int skillId, engine::Point from, engine::Point to, bool isLeft, const FightDone& done,
                        Node* with = nullptr);
    // Only what hits.
    void playStrike(int skillId, engine::Point at, bool isLeft, Node* with = nullptr, float after = 0);

private:
    engine::Rect addName(engine::Node* name);

    engine::Weak<engine::Node> name_; // or a toll
};
