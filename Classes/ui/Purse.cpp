/*
 * Shows silver and gold, each as a small picture with its number. Both messages about a change
 * lead to update, which reads both amounts anew and touches a label only when its text differs.
 */
#include "Classes/ui/Purse.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "engine/actions/action.h"

using namespace ui;

bool Purse::init(Way way) {
    const auto amount = [](const char* coin, engine::Ref<engine::Label>& number) {
        engine::Sprite* image = picture(coin);
        // Brings the picture to a height of 26: one 52 high is halved. The lower bound of 1
        // prevents a division by zero.
        image->setScale(26 / std::max(1.0f, image->getContentSize().height));
        number = label("", {.size = "size2"});
        return line({image, number}, 8);
    };
    engine::Node* silver = amount("tip_silver.png", silver_);
    engine::Node* gold = amount("tip_gold.png", gold_);
    update();
    if (way == Beside)
        add(this, line({silver, gold}, 24));
    else
        add(this, {{silver, {{0, 12}}}, {gold, {{0, -12}}}});
    notify_.attention(".playerInfo.sl", this, &Purse::update);
    notify_.attention(".playerInfo.gl", this, &Purse::update);
    return true;
}

void Purse::update() {
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    const auto show = [&](engine::Label* label, int amount) {
        const std::string words = grouped(amount);
        if (words == label->getString()) return;
        label->stopAllActions();
        label->setString(words); // at once: he may be paying again and again
        // Before the node runs, as in init, a number stands at its size at once; later it starts
        // at 1.2 and shrinks back within 0.4 seconds.
        label->setScale(isRunning() ? 1.2f : 1);
        label->runAction(engine::act::easeOut(engine::act::scaleTo(0.4f, 1), 2));
    };
    show(silver_, player->getSilver());
    show(gold_, player->getGold());
}
