/*
 * Draws the men round a captain and moves them a little out of step with him. muster makes a
 * sprite for each place of the soldier's kind; play and follow only note what is to come, and
 * update carries it out with each man's own delay. show then chooses his frame and works out where
 * he stands, from his own clock and from the way that the captain is going. The sprites hang on
 * the captain's node, so their positions are relative to him.
 */
#include "Classes/battle/FightCompany.h"

#include "Classes/CommonFunction.h"
#include "engine/actions/action.h"
#include "engine/system/clock.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

// These two go on until another move comes; a strike or a blow taken runs once.
constexpr bool isLooped(FightCompany::Move move) {
    return move == FightCompany::kWait || move == FightCompany::kMarch;
}

// How far somebody is at a part of the way, with his leap.
Point placeOn(Point way, float high, float part) {
    // The leap follows the distance, not the time: it is highest, exactly high, at half the way.
    // At half the time 0.5 to the power of 1.4 is about 0.38 of the way, and the height there
    // about 0.94 of the full leap.
    const float far = std::pow(std::clamp(part, 0.0f, 1.0f), FightCompany::kSetOff);
    return way * far + Point{0, 4 * high * far * (1 - far)};
}

} // namespace

void FightCompany::muster(Node* on, AnimationsSoldier* moves, Cloth cloth, Colour shade, float size) {
    moves_ = moves;
    const size_t all = moves->places.size();
    for (size_t i = 0; i < all; ++i) {
        const Point place = moves->places[i];
        Sprite* const picture = Sprite::create(moves->getSheet(cloth));
        picture->setColor(shade);
        // A man below the captain gets 1 and is drawn over him. The others go behind, the higher
        // the further: y 0 gives -1, y 30 gives -31.
        on->addChild(picture, place.y < 0 ? 1 : -1 - int(place.y)); // who stands lower hides those behind him
        // Mixes the delays so that they don't run along the row: with four men they are 1/4, 1,
        // 3/4 and 1/2 of the kind's delay.
        const float late = moves->late * float(i * 3 % all + 1) / float(all);
        const float time = float(randomBetween(0, 60)) / 100; // no two of them breathe alike
        constexpr float kTall[] = {1, 1, 0.95f, 1.05f, 1.06f, 0.96f};
        // The looks are pointers into the soldier's own arrays, so moves_ has to hold him as long
        // as there are men.
        men_.push_back({picture, i % 2 ? &moves->comrades : &moves->men, place * size,
                        kTall[i % std::size(kTall)], late, time, kWait, kWait, 0, nullptr});
        show(men_.back());
    }
}

void FightCompany::setCount(size_t count) {
    // With five men and a count of two, those at 3 and 4 stay. A count above their number shows
    // all.
    for (size_t i = 0; i < men_.size(); ++i) men_[i].picture->setVisible(i + count >= men_.size());
}

void FightCompany::play(Move move) {
    for (Man& man : men_) {
        // Waiting doesn't break off a strike; show() returns him to it after the last frame. It
        // doesn't end a cheer either.
        if (move == kWait && !isLooped(man.move)) continue; // he ends his blow first
        man.next = move;
        man.until = man.late;
    }
}

void FightCompany::follow(Point by, float seconds) {
    by_ = by;
    way_ = seconds;
    gone_ = 0;
}

void FightCompany::update(float dt) {
    clock_ += dt;
    gone_ += dt;
    for (Man& man : men_) {
        man.time += dt;
        // The delay runs down only while another move is pending.
        if (man.next != man.move && (man.until -= dt) <= 0) {
            man.move = man.next;
            man.time = isLooped(man.move) ? 4 * man.late : 0; // not in step
        }
        if (man.picture->isVisible()) show(man);
    }
}

void FightCompany::show(Man& man) {
    const bool isCheering = man.move == kCheer; // with raised arms, as before a blow
    const AnimationsSoldier::Men& move = (*man.looks)[size_t(isCheering ? kStrike : man.move)];
    if (move.frames.empty()) return;
    size_t at = size_t(std::max(0.0f, man.time) / move.delay);
    if (isCheering) {
        // The second frame is held, or the only one if there are no more.
        at = std::min<size_t>(1, move.frames.size() - 1);
    } else if (isLooped(man.move)) {
        at %= move.frames.size();
    } else if (at >= move.frames.size()) {
        at = move.frames.size() - 1;
        // He keeps the last frame for now and waits from the next update on. A move that was still
        // pending is dropped with it.
        man.move = man.next = kWait;
    }
    const Frame* const frame = move.frames[at];
    if (frame != man.shown) man.picture->setTextureRect(frame->getRect());
    man.shown = frame;

    constexpr float kGlance = 0.55f; // seconds
    // He looks round for one glance in three, 0.55 of each 1.65 seconds, and his delay shifts the
    // moment so that they don't all turn together.
    const bool isLookingBack =
        isAfraid_ && man.move == kWait && int(clock_ / kGlance + 30 * man.late) % 3 == 0;
    // Looking back turns him against the way he faces, so one who faces homewards looks ahead for
    // that moment.
    const float ahead = isHomewards_ != isLookingBack ? -1 : 1;
    const Point middle = AnimationsSoldier::kMiddle + frame->getOffset();
    Point behind;
    // The captain's node already carries him along, so he is set back by the difference between
    // his own way and the captain's. With a way of 0.2 seconds and a delay of 0.1, the captain has
    // gone 0.38 of it after 0.1 seconds and the man is that much behind. It ends at zero when he
    // arrives too.
    if (gone_ < way_ + man.late && way_ > 0)
        behind =
            placeOn(by_, moves_->leap, (gone_ - man.late) / way_) - placeOn(by_, moves_->leap, gone_ / way_);
    if (isCheering) behind.y = 26 * std::abs(std::sin(9 * man.time + 40 * man.late));
    // A negative width mirrors the picture, so the offset of its middle has to be mirrored below
    // as well.
    man.picture->setScale(ahead * man.tall, man.tall);
    man.picture->setPosition(man.place + Point{middle.x * ahead, middle.y} * man.tall + behind);
}
