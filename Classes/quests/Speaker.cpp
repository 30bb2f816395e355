#include "Classes/quests/Speaker.h"

#include "Classes/ui/Layout.h"
#include "Classes/ui/LivingPicture.h"

#include <algorithm>

using namespace engine;

bool Speaker::init(const std::string& picture) {
    constexpr float kFace = 160;
    constexpr Point kMiddle{168, 312};
    if (!Sprite::init()) return false;
    setPicture(picture);
    Texture* const moves =
        textures().load(formatString("%s_moves.webp", picture.substr(0, picture.rfind('.'))));
    const auto part = [&](float left) {
        Sprite* const sprite = ui::add(this, Sprite::create(), {kMiddle});
        if (moves) sprite->setFrame(Frame::create(moves, {left, 0, kFace, kFace}));
        sprite->setVisible(false);
        return sprite;
    };
    lids_ = part(0);
    mouth_ = part(kFace);
    blink(lids_, 3.3f);
    return true;
}

void Speaker::turnRound() {
    setFlipX(true);
    for (Sprite* const part : {lids_.get(), mouth_.get()}) {
        part->setFlipX(true);
        part->setPosition(getContentSize().width - part->getPosition().x, part->getPosition().y);
    }
}

void Speaker::speak(const std::string& words) {
    constexpr int kLetters = 10, kMost = 8; // for two syllables; then he has made his point
    const int times = std::min(kMost, 1 + int(words.size()) / kLetters);
    mouth_->runAction(
        act::scenery(act::repeat(act::sequence(act::show(), act::wait(0.12f), act::hide(), act::wait(0.08f),
                                               act::show(), act::wait(0.2f), act::hide(), act::wait(0.1f)),
                                 times)));
}
