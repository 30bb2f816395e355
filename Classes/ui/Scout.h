// Somebody who finds out how the player's heroes should stand against an army, and says it in a sentence. He
// works a little in each frame, as a child of whoever has asked:
//
//     scout_ = dynamic_cast<Scout*>(screens::create("FightScout"));
//     if (scout_) scout_->ask(battle, {this, &WarpathArmyView::hearScout});
#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"

#include <json/value.h>

class Scout : public engine::Node {
public:
    // The battle that he would fight now: a report of which nothing has happened yet. He forgets the one
    // before.
    virtual void ask(const Json::Value& battle, const engine::Callback& found) = 0;
    virtual const std::string& getWords() const = 0;
};
