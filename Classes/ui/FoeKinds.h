// An army that the player could attack, on the land where it stands: of each kind of troops one, and how many
// men they are together. A tap on one says what it does. Which captain stands where, a FoeLine shows.
//
//     kinds_ = add(box, FoeKinds::create({520, 150}), {320, 240});
//     kinds_->show(gameWorld()->getModelFormation()->getFoes(), battle);
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/ui/Layout.h"
#include "rules/battle/Cloth.h"

class FoeKinds : public engine::Node {
public:
    static FoeKinds* create(Size room, bool hasLand = true) { return engine::make<FoeKinds>(room, hasLand); }
    bool init(Size room, bool hasLand); // else they stand in front of a picture

    void show(const ModelFormation::Line& foes, const ModelFormation::Battle& battle); // if it is known
    void showLand(int land);                                                           // of a battle

private:
    struct Kind {
        int hero = 0; // the first captain
        int troops = 0;
        int64_t men = 0;
    };
    void addKind(const Kind& kind, engine::Point at, float width);
    void tell(int kind);

    ModelFormation::Line foes_;
    std::vector<Kind> kinds_;
    Cloth cloth_ = Cloth::None;
    bool hasLand_ = true;
    float lines_ = 1;       // of their names,
    engine::Size nameRoom_; // of each of them,
    float nameSize_ = 1;    // and how large all of them can be there
    engine::Ref<engine::Sprite> land_;
    engine::Ref<Node> troops_;
    engine::Weak<Node> words_; // about one of them
};
