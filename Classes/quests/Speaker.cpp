/*
 * Animates a still portrait by laying small faces from a second texture over it. speak() drops the
 * earlier faces, adds new ones and starts the blinking, the mouth and the leaning. Turning has to
 * come before speaking, since cover() reads the side when it places a face. A count shared by all
 * speakers follows entering and leaving, and it is changed before the news goes out.
 */
#include "Classes/quests/Speaker.h"

#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/LivingPicture.h"

#include <algorithm>

using namespace engine;

// A mood is added to the mouth's number, so Angry is look 2 and Sad is look 4.
static constexpr int kLids = 0, kMouth = 1; // in the picture; moods follow

Speaker::Mood Speaker::moodOf(std::string_view name) {
    return name == "angry" ? Angry : name == "amused" ? Amused : name == "sad" ? Sad : Calm;
}

bool Speaker::init(const std::string& picture) {
    if (!Sprite::init()) return false;
    setPicture(picture);
    // "general_re14.webp" leads to "general_re14_moves.webp"; without that texture cover() sets no
    // frame.
    looks_ = textures().load(formatString("%s_moves.webp", picture.substr(0, picture.rfind('.'))));
    return true;
}

void Speaker::onEnter() {
    Sprite::onEnter();
    ++there_;
    cameOrWent();
}

void Speaker::onExit() {
    --there_;
    cameOrWent();
    Sprite::onExit();
}

void Speaker::turnRound() {
    isTurned_ = true;
    setFlipX(true);
}

Sprite* Speaker::cover(int look) {
    constexpr float kFace = 160;
    constexpr Point kMiddle{168, 312};
    Sprite* const face = Sprite::create();
    if (looks_) face->setFrame(Frame::create(looks_.get(), {kFace * float(look), 0, kFace, kFace}));
    face->setFlipX(isTurned_);
    // Mirrored along with the picture: at a width of 400 a turned face sits at 232 instead of 168.
    return ui::add(this, face, {isTurned_ ? getContentSize().width - kMiddle.x : kMiddle.x, kMiddle.y});
}

void Speaker::speak(const std::string& words, Mood mood) {
    constexpr int kLetters = 10, kMost = 8; // for two syllables; then he has made his point
    removeAllChildren();
    if (mood != Calm) cover(kMouth + mood);
    blink(cover(kLids), 3.3f);
    Sprite* const mouth = cover(kMouth);
    mouth->setVisible(false);
    // 35 bytes of words give 1 + 3 = 4 rounds of half a second each; from 70 bytes on it stays at
    // 8.
    mouth->runAction(
        act::scenery(act::repeat(act::sequence(act::show(), act::wait(0.12f), act::hide(), act::wait(0.08f),
                                               act::show(), act::wait(0.2f), act::hide(), act::wait(0.1f)),
                                 std::min(kMost, 1 + int(words.size()) / kLetters))));
    leanForward(1 + int(words.size()) / (4 * kLetters));
}

// Towards whom he speaks to, about the lower corner of his picture: the other one sinks, and no gap opens
// below him.
void Speaker::leanForward(int times) {
    constexpr int kMost = 4;
    const float far = isTurned_ ? -1.3f : 1.3f; // degrees
    stopAllActions();
    // The turns are relative, so a lean cut short would leave its tilt in the next one.
    setRotation(0);
    runAction(act::scenery(act::repeat(act::sequence(act::rotateBy(0.25f, far), act::wait(0.2f),
                                                     act::rotateBy(0.45f, -far), act::wait(0.25f)),
                                       std::min(kMost, times))));
}

Sprite* namePlate(const std::string& name) {
    constexpr float kRoom = 170;
    Sprite* const plate = ui::picture("pop_role_bg.png");
    ui::add(plate, fitWidth(ui::label(name, {.colour = "color1"}), kRoom),
            {.from = Centre, .anchor = Centre});
    return plate;
}
