/*
 * Turns one event of a battle into sprites, light and marks that each wait for their moment, play
 * and remove themselves. play() numbers the event, keeps its places and hands it through show() to
 * the method of its kind; that method builds its picture mostly from put(), billow(), shine(),
 * darken() and leaveMark(). The member whom_ links them: a method sets it to the tag of one place
 * before it makes what belongs there, and spare() later finds those things by the same tag. Much
 * is added to the parent or to its children, so this node must have a parent before anything is
 * played.
 */
#include "Classes/battle/FightWonders.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/FightEffects.h"
#include "Classes/battle/FightTroopSprites.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"
#include "engine/system/clock.h"

#include <algorithm>
#include <functional>
#include <map>

using namespace engine;

namespace {

enum { kFlights = -1, kGlow = 1 }; // z: of another sheet, and what shines; each in one draw call

// Light that falls on all of the land, and not on those who stand there: they are seen before it.
class Shine : public Node {
public:
    bool init(Rect place, Colour colour) {
        place_ = place;
        setColor(colour);
        // It starts unseen; the actions that shine() gives it bring it up and take it away again.
        setOpacity(0);
        return true;
    }
    // The colour is added to what is drawn already, so a dark colour is a faint light and black
    // would change nothing.
    void draw() override { canvas().fill(place_, getColor(), getOpacity(), Blend::Add); }

private:
    Rect place_;
};

// Goes in thousandths of the span: a draw of 500 makes chance(0.9f, 1.1f) give 1.0.
float chance(float from, float to) {
    return from + (to - from) * float(randomBetween(0, 1000)) / 1000;
}

Colour colourOf(FightWonders::Kind kind) { // of what lifts hearts
    return kind == FightWonders::Drums   ? Colour{255, 200, 90}
           : kind == FightWonders::Dance ? Colour{255, 130, 190}
                                         : Colour{110, 255, 140};
}

// Runs beside the action that put() has given the sprite and has no end of its own; it stops when
// the sprite is removed or spare() stops its actions.
void loop(Sprite* sprite, const char* frames, int last, float delay) {
    sprite->runAction(act::forever(act::animate(Animation::create(frames, 0, last, delay))));
}

// From end to end of each row in which somebody stands, the furthest row first.
std::map<int, std::pair<float, float>, std::greater<>> rowsOf(const std::vector<Point>& places) {
    // The key is y cut to a whole number, so places that differ by less than that may share a row.
    // The places (100, 50), (300, 50) and (200, 120) give 120: {200, 200}, then 50: {100, 300};
    // one who stands alone has a row of no width.
    std::map<int, std::pair<float, float>, std::greater<>> rows;
    for (const Point place : places) {
        // Adds a row only where there is none; otherwise it yields the one that stands there,
        // which the two lines below then widen.
        const auto [row, isNew] = rows.try_emplace(int(place.y), place.x, place.x);
        auto& [left, right] = row->second;
        left = std::min(left, place.x);
        right = std::max(right, place.x);
    }
    return rows;
}

} // namespace

// A skill without a picture of its own here becomes Blade, for which show() does nothing.
FightWonders::Kind FightWonders::ofSkill(int model) {
    switch (model) {
    case SkillPicture::kRocks: return Rocks;
    case SkillPicture::kCharge: return Charge;
    case SkillPicture::kRaid: return Raid;
    case SkillPicture::kFlood: return Water;
    case SkillPicture::kThunder: return Thunder;
    case SkillPicture::kDragon: return Dragon;
    case SkillPicture::kFireBird: return Fire;
    case SkillPicture::kArrows: return Arrows;
    default: return Blade;
    }
}

FightWonders::Kind FightWonders::ofStratagem(int kind) {
    // The place in this table is the number of the stratagem, so the order must not change: 5 is
    // Rocks and 12 is Mist, while -1 and 13 lie outside it and give Blade.
    constexpr Kind kKinds[] = {Blade, Thunder, Thunder, Fire,  Fire,  Rocks, Dance,
                               Drums, Cure,    Cure,    Water, Water, Mist};
    return kind >= 0 && size_t(kind) < std::size(kKinds) ? kKinds[kind] : Blade;
}

bool FightWonders::init(Rect land) {
    // This is the area that shine() and darken() cover; a width of 0 also tells behind() that
    // there are no rows.
    land_ = land;
    frames().loadSheet("events.plist");
    frames().loadSheet("fly_sk_19.plist");
    return true;
}

void FightWonders::end() {
    // The row layers stay and are used again; only their children go. events_ is not set back
    // either, so later tags still differ from earlier ones.
    for (Node* const layer : layers()) layer->removeAllChildren();
    if (night_) night_->removeFromParent();
    // Only the references are dropped here; the marks are children of the node tagged kTraces.
    marks_.clear(); // they lie with the arms of the fallen
}

void FightWonders::play(const Event& event, float after) {
    // Must come before the first tagOf(), so that nothing of this event shares a tag with the last
    // one.
    ++events_;
    // Kept because spare() is told only a point and has to find its number among these.
    places_ = event.places;
    show(event, after);
    // What is made outside of play(), as by crown(), crush() or a direct call of lift(), thereby
    // has no tag of an event, and spare() leaves it alone.
    whom_ = kNoTag;
}

void FightWonders::show(const Event& event, float after) {
    switch (event.kind) {
    case Fire: return burn(event, after);
    case Water: return drown(event, after);
    case Thunder: return thunder(event, after);
    case Arrows: return rain(event, after);
    case Rocks: return hurl(event, after);
    case Charge: return rush(event, after);
    case Raid: return raid(event, after);
    case Drums:
    case Dance:
    case Cure: return sound(event, after);
    case Mist: return veil(event, after);
    // The dark begins at once and the green light waits for "after", so it shines out of darkness.
    case Dragon: darken(110, 1.2f); return shine({6, 54, 24}, 1, after);
    case Blade: return;
    }
}

int FightWonders::tagOf(Point place) const {
    // The third place of the second event has 202. The hundreds keep events apart as long as none
    // has more than 100 places; two equal points share the tag of the first, and a point that is
    // not in the list gets the number after the last, which nothing carries.
    return 100 * events_ + int(std::ranges::find(places_, place) - places_.begin());
}

// Works on the last event only, as both the number and the places are replaced by the next play().
// The point must equal the one given in that event. What belongs to a whole row or to the sender
// has no tag of a place and plays on.
void FightWonders::spare(Point place) {
    constexpr float kDies = 0.15f;
    const int tag = tagOf(place);
    for (Node* const layer : layers()) {
        for (const Ref<Node>& thing : layer->getChildren()) {
            if (thing->getTag() != tag) continue;
            // Ends also what still waits for its moment; it would otherwise appear after the
            // failure.
            thing->stopAllActions();
            thing->runAction(act::sequence(act::fadeOut(kDies), act::removeSelf()));
        }
    }
    // One place may have several marks, as arrows leave one each, so they are taken until none
    // with this tag is left. They go at once, without a fade. Without a ground there is nothing to
    // take.
    Node* const ground = getParent()->getChildByTag(FightTroopSprites::kTraces);
    while (Node* const mark = ground ? ground->getChildByTag(tag) : nullptr) mark->removeFromParent();
}

// --- what they are made of

// What is large stands there, so that one sees who is struck. Teams fight in lanes, which have no rows.
Node* FightWonders::behind(Point ground) {
    if (land_.size.width <= 0) return this;
    const int order = FightOrder::behind(ground);
    // The drawing order of the row tells its slot: Rows gives 0 and Rows + 2 * kOfRow gives 2, the
    // last that behind_ has. More rows need a larger array.
    Weak<Node>& layer = behind_[size_t((order - FightOrder::Rows) / FightOrder::kOfRow)];
    // Made when a row is first needed, and made again if it has gone with its parent, which holds
    // it; behind_ only refers to it.
    if (!layer) {
        Node* const one = Node::create();
        getParent()->addChild(one, order);
        layer = one;
    }
    return layer;
}

std::vector<Node*> FightWonders::layers() {
    // This node comes first, as it holds what stands before the troops; rows that nobody has
    // needed yet are left out.
    std::vector<Node*> all{this};
    for (const Weak<Node>& layer : behind_) {
        if (layer) all.push_back(layer);
    }
    return all;
}

// The sprite is hidden for "after" seconds, then lives through "life" and removes itself. The
// callers set scale, opacity and anchor on what is returned, and "life" goes on from those values.
// It takes the tag in whom_, so that must be right before the call. Without "on" it becomes a
// child of this node.
Sprite* FightWonders::put(const char* picture, Point at, float after, Action* life, int z, Node* on) {
    Sprite* const thing = ui::picture(picture);
    thing->setPosition(at);
    thing->setVisible(false);
    thing->runAction(act::sequence(act::wait(after), act::show(), life, act::removeSelf()));
    if (z == kGlow) thing->setBlend(Blend::Add);
    (on ? on : this)->addChild(thing, z, whom_);
    return thing;
}

// A cloud that swells and goes.
void FightWonders::billow(Point at, Colour colour, float size, Point drift, float seconds, float after) {
    // The three parts of the fade, 0.15, 0.35 and 0.5, make up the whole time, so the cloud is
    // gone just when it stops moving. With a size of 1.2 it swells from 0.48 to 1.2.
    Sprite* const cloud =
        put(formatString("puff_%d.png", randomBetween(0, 2)).c_str(), at, after,
            act::together(act::easeOut(act::moveBy(seconds, drift), 1.6f),
                          act::easeOut(act::scaleTo(seconds, size), 2),
                          act::sequence(act::fadeTo(0.15f * seconds, 150), act::wait(0.35f * seconds),
                                        act::fadeOut(0.5f * seconds))));
    cloud->setColor(colour);
    cloud->setOpacity(0);
    cloud->setScale(0.4f * size);
}

// The opacity always rises to 255, so the strength lies in the colour alone. The light hangs on
// the parent without a tag, out of reach of spare(). Its rise of 0.06 comes on top of "seconds".
void FightWonders::shine(Colour colour, float seconds, float after) {
    Shine* const light = make<Shine>(land_, colour);
    light->runAction(act::sequence(act::wait(after), act::fadeTo(0.06f, 255), act::wait(0.4f * seconds),
                                   act::fadeOut(0.6f * seconds), act::removeSelf()));
    getParent()->addChild(light, FightOrder::Dust);
}

// The land, and not those who stand on it. One night goes over into the next: nothing flickers.
void FightWonders::darken(uint8_t deep, float seconds) {
    constexpr float kFalls = 0.15f, kGoes = 0.4f;
    // A night that is still there is taken over at the opacity it has, and the fade below starts
    // from that.
    if (!night_) {
        ColourLayer* const night = ColourLayer::create({6, 10, 34}, 0, land_.size);
        night->setPosition(land_.origin);
        getParent()->addChild(night, FightOrder::Dust);
        night_ = night;
    }
    // Without this the removeSelf() of the earlier sequence would take the night away in the
    // middle of the new one.
    night_->stopAllActions();
    // "seconds" counts from now and includes the fall, so it must not be below kFalls. Since there
    // is no delay, callers add their "after" to it: thunder after 0.2 asks for 0.6, which is 0.15
    // to fall and 0.45 to stay, and then 0.4 to go.
    night_->runAction(act::sequence(act::fadeTo(kFalls, deep), act::wait(seconds - kFalls),
                                    act::fadeOut(kGoes), act::removeSelf()));
}

void FightWonders::leaveMark(const char* picture, Point at, float after, float size) {
    constexpr size_t kMost = 40; // one should still see the land
    constexpr float kLasts = 7;
    Node* const ground = getParent()->getChildByTag(FightTroopSprites::kTraces);
    // Where no traces are kept no mark is left, and the effect itself plays on.
    if (!ground) return;
    Sprite* const mark = ui::picture(picture);
    mark->setPosition(at);
    mark->setScale(size);
    mark->setOpacity(0);
    mark->runAction(act::sequence(act::wait(after), act::fadeIn(0.12f), act::wait(kLasts), act::fadeOut(2),
                                  act::removeSelf()));
    ground->addChild(mark, -1, whom_); // under the fallen
    marks_.emplace_back(mark);
    if (marks_.size() <= kMost) return;
    // The oldest may have gone by itself or through spare(); then only its empty reference is
    // erased. One comes in and at most one goes out per call, so the list never stays above kMost.
    if (marks_.front()) marks_.front()->removeFromParent();
    marks_.erase(marks_.begin());
}

// --- each kind

// The flames stand close together behind them, so that a line of foes is a wall of fire; only low ones burn
// before their feet.
void FightWonders::burn(const Event& event, float after) {
    constexpr float kBurns = 0.8f;
    struct Flame {
        Point at;
        float size;
        bool isBehind;
    };
    constexpr Flame kFlames[] = {{{-44, 14}, 0.64f, true},
                                 {{40, 14}, 0.64f, true},
                                 {{0, 20}, 0.84f, true},
                                 {{-34, -16}, 0.24f, false},
                                 {{30, -18}, 0.26f, false}};
    shine({58, 22, 2}, 1.1f, after);
    // Each place starts 0.05 after the one before it, so the fire runs along the line in the order
    // of the list: the third burns from after + 0.1.
    float late = after;
    for (const Point place : event.places) {
        // Must be set before put(), billow() and leaveMark(), as they read the tag from it.
        whom_ = tagOf(place);
        for (const Flame& flame : kFlames) {
            // Full might adds a quarter: the middle flame of 0.84 becomes 1.05 before chance
            // changes it by up to a tenth.
            const float size = flame.size * chance(0.9f, 1.1f) * (1 + 0.25f * event.might);
            Sprite* const fire =
                put("blaze_0.png", place + flame.at, late,
                    act::sequence(act::easeOut(act::scaleTo(0.14f, size, size), 2),
                                  act::wait(kBurns + chance(0, 0.2f)),
                                  act::together(act::scaleTo(0.25f, 0.8f * size, 0.2f), act::fadeOut(0.25f))),
                    0, flame.isBehind ? behind(place) : this);
            // Held near its foot, so that it shoots up from the ground and sinks back there,
            // instead of growing to both sides of its middle.
            fire->setAnchor(0.5f, 0.08f);
            fire->setFlipX(randomBetween(0, 1));
            fire->setOpacity(235);
            fire->setScale(0.5f * size, 0.1f);
            loop(fire, "blaze_%d.png", 5, 0.06f);
        }
        billow(place + Point{0, 110}, {52, 44, 40}, 1.2f, {chance(-20, 20), 130}, 1.3f, late + 0.45f);
        leaveMark("scorch.png", place, late + 0.3f, 0.85f);
        late += 0.05f;
    }
}

void FightWonders::drown(const Event& event, float after) {
    constexpr float kRolls = 0.85f, kBefore = 170, kBeyond = 150;
    const float ahead = event.isLeft ? 1 : -1;
    shine({2, 22, 48}, 0.9f, after);
    float late = std::max(0.0f, after - 0.25f); // it reaches the first of them then
    // whom_ is not set in this loop: a wave belongs to its whole row, so spare() takes only the
    // splash and the puddle of a place.
    for (const auto& [y, ends] : rowsOf(event.places)) {
        const auto& [left, right] = ends;
        // For a row from 400 to 600 the water runs from 230 to 750 if it comes from the left, and
        // from 770 to 250 if from the right.
        const float from = (event.isLeft ? left : right) - kBefore * ahead,
                    to = (event.isLeft ? right : left) + kBeyond * ahead;
        // Rising 0.15, rolling 0.45 and sinking 0.25 make up kRolls, so it sinks while it still
        // runs and is flat where it stops.
        Sprite* const flood =
            put("flood_0.png", {from, float(y) - 22}, late,
                act::together(act::easeOut(act::moveBy(kRolls, {to - from, 0}), 1.3f),
                              act::sequence(act::scaleTo(0.15f, 0.95f), act::wait(kRolls - 0.4f),
                                            act::together(act::scaleTo(0.25f, 1.15f, 0.3f),
                                                          act::easeIn(act::fadeOut(0.25f), 2)))));
        flood->setAnchor(0.6f, 0.06f);
        flood->setFlipX(!event.isLeft);
        flood->setScale(0.7f, 0.2f);
        loop(flood, "flood_%d.png", 3, 0.06f);
        late += 0.07f;
    }
    for (const Point place : event.places) {
        whom_ = tagOf(place);
        billow(place, {206, 236, 255}, 0.9f, {40 * ahead, 60}, 0.6f, after + 0.2f);
        leaveMark("puddle.png", place, after + 0.4f, 0.8f);
    }
}

void FightWonders::thunder(const Event& event, float after) {
    constexpr float kFlash = 0.06f;
    const float thick = 1.7f + 0.8f * event.might;
    // Falls at once, while the bolts wait for "after".
    darken(140, after + 0.4f);
    float late = after;
    for (const Point place : event.places) {
        whom_ = tagOf(place);
        strikeGround(place, 1 + 0.5f * event.might, late);
        // They start 0.096 apart and the first two last 0.1, so each hands over to the next; the
        // third fades over 0.2 and lingers.
        for (const int flash : {0, 1, 2}) {
            Sprite* const bolt =
                put(formatString("skybolt_%d.png", randomBetween(0, 2)).c_str(), place,
                    late + 1.6f * kFlash * float(flash),
                    act::sequence(act::wait(kFlash), act::fadeOut(flash == 2 ? 0.2f : 0.04f)), kGlow,
                    behind(place));
            bolt->setAnchor(0.5f, 0.12f); // where it strikes
            bolt->setFlipX(randomBetween(0, 1));
            bolt->setScale(thick, 1);
        }
        leaveMark("cracks.png", place, late, 1 + 0.3f * event.might);
        late += 0.06f;
    }
    shine({74, 88, 130}, 0.1f, after);
    // "late" is by now one step past the last strike. With three places that is after + 0.18, so
    // this second light comes at after + 0.3.
    shine({30, 42, 76}, 0.2f, late + 0.12f);
}

// Where lightning goes into it: a glare, a ring that runs away, and sparks.
void FightWonders::strikeGround(Point at, float size, float after) {
    constexpr float kSeconds = 0.3f;
    constexpr Colour kGlare{170, 200, 255};
    // The ring lies behind whoever is struck, while the sparks below fly on this node, before him.
    const auto burst = [&](const char* picture, float from, float to) {
        Sprite* const one = put(picture, at + Point{0, 6}, after,
                                act::together(act::easeOut(act::scaleTo(kSeconds, to), 2),
                                              act::easeIn(act::fadeOut(kSeconds), 2)),
                                kGlow, behind(at));
        one->setColor(kGlare);
        one->setScale(from);
    };
    burst("wave.png", 0.2f, 0.8f * size);
    for (int i = 0; i < 7; ++i) {
        // The height is at least 10 for each size, so sparks land above the point they came from
        // and none sinks into the ground.
        const Point way{chance(-90, 90) * size, chance(10, 80) * size};
        put("glint.png", at, after,
            act::together(act::jumpBy(kSeconds, way, 40, 1), act::easeIn(act::fadeOut(kSeconds), 2)), kGlow)
            ->setColor(kGlare);
    }
}

void FightWonders::rain(const Event& event, float after) {
    constexpr float kFalls = 0.2f;
    const float ahead = event.isLeft ? 1 : -1;
    for (const Point place : event.places) {
        whom_ = tagOf(place);
        // From 5 arrows to 9; the part for might is cut to a whole number, so 0.5 gives 7.
        for (int i = 0; i < 5 + int(4 * event.might); ++i) {
            const Point to = place + Point{chance(-56, 56), chance(-14, 40)};
            const float late = after + chance(0, 0.45f);
            // It starts 190 back and 330 up and moves by just as much, so it ends at "to", where
            // the stuck arrow appears at that moment. Numbers 0, 3 and 6 fall before the one they
            // hit, the others behind.
            Sprite* const arrows =
                put("fly_sk19_0.png", to + Point{-190 * ahead, 330}, late,
                    act::moveBy(kFalls, {190 * ahead, -330}), kFlights,
                    i % 3 ? behind(place) : this); // few of them before those whom they hit
            arrows->setFlipX(!event.isLeft);
            arrows->setRotation(60 * ahead);
            arrows->setScale(0.62f);
            leaveMark(formatString("stuck_%d.png", randomBetween(0, 2)).c_str(), to, late + kFalls, 0.8f);
        }
    }
}

void FightWonders::hurl(const Event& event, float after) {
    constexpr float kFlies = 0.42f;
    // Thrown early by the time of its flight, so that the first lands at "after". If that is
    // shorter, it is thrown at once and lands at 0.42.
    const float start = std::max(0.0f, after - kFlies);
    float late = start;
    for (const Point place : event.places) {
        whom_ = tagOf(place);
        // Starts 60 above the sender and moves by the way less 40, so it comes down 20 above the
        // place.
        Sprite* const rock = put("boulder.png", event.from + Point{0, 60}, late,
                                 act::jumpBy(kFlies, place - event.from - Point{0, 40}, 210, 1));
        // Turns from the moment it is made, also while hidden. The 1.2 seconds cover the flight as
        // long as "late" stays below 0.78.
        rock->runAction(act::rotateBy(1.2f, 900));
        billow(place, {196, 164, 120}, 1.3f, {0, 40}, 0.7f, late + kFlies);
        leaveMark("crater.png", place, late + kFlies, 0.75f);
        late += 0.05f;
    }
}

// The dust of those who ride through whole rows of foes.
void FightWonders::rush(const Event& event, float after) {
    const float ahead = event.isLeft ? 1 : -1;
    for (const auto& [y, ends] : rowsOf(event.places)) {
        const auto& [left, right] = ends;
        // It begins 70 before the row and ends 160 beyond: a row from 400 to 600, charged from the
        // left, has dust from 330 to 760. Nothing here is tagged, as it belongs to the row.
        const float from = event.isLeft ? left - 70 : right + 70, far = right - left + 230;
        for (int i = 0; i < 7; ++i) {
            // Goes from 0 to 1 over the seven clouds and sets both place and delay, so the dust
            // follows a rider who needs kRush for the whole way.
            const float part = float(i) / 6;
            billow({from + far * part * ahead, float(y) + 14}, {214, 184, 138}, 0.95f, {-30 * ahead, 26},
                   0.8f, after + kRush * part);
        }
        for (const float part : {0.25f, 0.7f})
            leaveMark("tracks.png", {from + far * part * ahead, float(y)}, after + kRush * part);
    }
}

void FightWonders::raid(const Event& event, float after) {
    const float ahead = event.isLeft ? 1 : -1;
    darken(170, after + 0.9f);
    for (const Point place : event.places) {
        whom_ = tagOf(place);
        // Three clouds follow each other through each place, from 150 before it to 120 beyond.
        for (const float late : {0.0f, 0.12f, 0.24f})
            billow(place + Point{-150 * ahead, chance(-10, 40)}, {150, 140, 150}, 1.1f, {270 * ahead, 10},
                   0.6f, after + late);
        leaveMark("tracks.png", place, after + 0.2f, 0.8f);
    }
}

// It runs over the ground from who raises it.
void FightWonders::sound(const Event& event, float after) {
    constexpr float kRuns = 0.75f;
    const Colour colour = colourOf(event.kind);
    // The last ring starts 0.3 after the first. They are made before whom_ is set, so they do not
    // go when one place is spared.
    for (const int beat : {0, 1, 2}) {
        Sprite* const wave = put(
            "wave.png", event.from, after + 0.15f * float(beat),
            act::together(act::easeOut(act::scaleTo(kRuns, 2.4f), 1.4f), act::easeIn(act::fadeOut(kRuns), 2)),
            kGlow, behind(event.from));
        wave->setColor(colour);
        wave->setScale(0.3f);
        wave->setOpacity(150);
    }
    // This light is added to the whole land, so a seventh is enough: the drums' 255, 200, 90
    // become 36, 28, 12.
    const auto part = [](uint8_t light) { return uint8_t(light / 7); };
    shine({part(colour.r), part(colour.g), part(colour.b)}, 0.6f, after);
    for (const Point place : event.places) {
        whom_ = tagOf(place);
        lift(event.kind, place, after + 0.1f);
    }
}

void FightWonders::lift(Kind kind, Point place, float after) {
    for (int i = 0; i < 6; ++i) {
        const float seconds = chance(0.6f, 0.9f);
        // Each mote has its own start and length, so they rise as a loose swarm. Leaves keep the
        // colours of their picture; the others are tinted.
        Sprite* const mote = put(kind == Cure ? "leaf.png" : "glint.png",
                                 place + Point{chance(-46, 46), chance(-10, 30)}, after + chance(0, 0.4f),
                                 act::together(act::moveBy(seconds, {chance(-20, 20), chance(70, 120)}),
                                               act::rotateBy(seconds, chance(-200, 200)),
                                               act::easeIn(act::fadeOut(seconds), 3)));
        mote->setScale(chance(0.7f, 1.2f));
        if (kind != Cure) mote->setColor(colourOf(kind));
    }
}

void FightWonders::veil(const Event& event, float after) {
    const float ahead = event.isLeft ? 1 : -1;
    darken(90, after + 1);
    for (const Point place : event.places) {
        whom_ = tagOf(place);
        // Seen from the left, one cloud drifts from -90 to -60 and the other from -30 to 60, so
        // they part and close round whoever stands there.
        for (const float side : {-30.0f, 30.0f})
            billow(place + Point{side - 60 * ahead, 34 + 0.4f * side}, {176, 120, 236}, 1.35f,
                   {60 * ahead + side, 14}, 1.3f, after + chance(0, 0.15f));
    }
}

void FightWonders::raiseWall(Point at, bool isLeft) {
    constexpr float kStands = 0.55f;
    const float ahead = isLeft ? 1 : -1;
    for (int i = 0; i < 4; ++i) {
        // Goes from -1.5 to 1.5, so the four stand evenly about the point. From the left the first
        // is at (69.5, 43.5) and the last at (54.5, -7.5), a slanting row.
        const float down = float(i) - 1.5f;
        Sprite* const shield =
            put("wall_of_light.png", at + Point{(62 - 5 * down) * ahead, 18 - 17 * down}, 0.04f * float(i),
                act::sequence(act::easeOut(act::scaleTo(0.12f, 0.4f, 0.62f), 2), act::wait(kStands),
                              act::fadeOut(0.25f)));
        // Held at the foot, so that it rises out of the ground.
        shield->setAnchor(0.5f, 0);
        shield->setScale(0.4f, 0.05f);
    }
}

void FightWonders::crush(Point at) {
    constexpr float kSeconds = 0.35f;
    Sprite* const wave = put(
        "wave.png", at, 0,
        act::together(act::easeOut(act::scaleTo(kSeconds, 1.5f), 2), act::easeIn(act::fadeOut(kSeconds), 2)),
        0, behind(at));
    wave->setColor({255, 236, 200});
    wave->setScale(0.2f);
    // The outer clouds roll away to the sides; the one in the middle goes mostly up.
    for (const float side : {-1.0f, 0.0f, 1.0f})
        billow(at + Point{24 * side, 18}, {206, 178, 138}, 1, {70 * side, side == 0 ? 60.0f : 16.0f}, 0.7f,
               0);
}

void FightWonders::crown(Point at, Colour colour) {
    constexpr float kSeconds = 0.5f;
    // A quarter of the colour, since it is added to the whole land; the rays have it in full.
    shine({uint8_t(colour.r / 4), uint8_t(colour.g / 4), uint8_t(colour.b / 4)}, 0.3f, 0);
    Sprite* const rays =
        put("victory_rays.webp", at, 0,
            act::together(act::easeOut(act::scaleTo(kSeconds, 2.4f), 2.5f), act::rotateBy(kSeconds, 30),
                          act::easeIn(act::fadeOut(kSeconds), 2)),
            kGlow, behind(at));
    rays->setColor(colour);
    rays->setScale(0.3f);
}
