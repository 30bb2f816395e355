#include "Classes/battle/TeamHerald.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

using namespace engine;
using namespace ui;

namespace {

constexpr char kOutline[] = "form_title_stroke";

const std::string& myName() {
    return gameWorld()->getModelPlayerInfo()->getNickName();
}

} // namespace

bool TeamHerald::init(const MultiFightData& battle) {
    constexpr float kWidest = 200, kRow = 36;
    SFScale9Sprite* const ground = panel("bg1.webp", {310, 166});
    ground->setOpacity(170);
    add(this, ground, {.at = {-8, 6}, .anchor = UpLeft, .z = -1});
    ownSide_ = std::ranges::count(battle.rosters[1], myName(), &MultiFightArmyInfo::getName) > 0;
    const std::array<Cloth, 2> cloths = battle.getCloths();
    for (const size_t side : {0, 1}) {
        all_[side] = left_[side] = int(battle.rosters[side].size());
        counts_[side] = label("", {.font = "font2", .size = "size3", .outline = kOutline});
        Label* const name = label(battle.names[side], {.colour = "yellow_1", .outline = kOutline});
        add(this,
            line({Sprite::createWithFrame(dyed(side == 0 ? "flagBlue.png" : "flagRed.png", cloths[side])),
                  counts_[side].get(), fitWidth(name, kWidest)},
                 8),
            {.at = {0, -kRow * (float(side) + 0.5f)}});
        count(int(side));
    }
    return true;
}

void TeamHerald::count(int side) {
    counts_[size_t(side)]->setString(formatString("%d/%d", left_[size_t(side)], all_[size_t(side)]));
}

void TeamHerald::announce(const FightDuel& duel) {
    for (const size_t side : {0, 1}) {
        if (duel.armies[side].name == myName())
            cry(text("TeamHerald_YouMeet", duel.armies[1 - side].name), "gold");
    }
}

void TeamHerald::tellOfVictory(const FightDuel& duel, int winner) {
    constexpr size_t kMost = 3;
    constexpr float kWidest = 290, kFirst = -88, kRow = 26;
    const FightArmy &victor = duel.armies[size_t(winner)], &loser = duel.armies[size_t(1 - winner)];
    left_[size_t(1 - winner)] = std::max(0, left_[size_t(1 - winner)] - 1);
    count(1 - winner);
    if (victor.name == myName()) cry(text("TeamHerald_YouBeat", loser.name), "gold");
    if (loser.name == myName()) cry(text("TeamHerald_BeatsYou", victor.name), "red_1");

    Node* const words = fitWidth(label(text("TeamHerald_Beats", victor.name, loser.name),
                                       {.colour = winner == ownSide_ ? "green" : "red_1"}),
                                 kWidest);
    words->runAction(act::sequence(act::wait(6), act::fadeOut(0.5f), act::removeSelf()));
    add(this, words, startingAt(0, kFirst));
    news_.insert(news_.begin(), Weak<Node>(words));
    if (news_.size() > kMost && news_.back()) news_.back()->removeFromParent();
    news_.resize(std::min(news_.size(), kMost));
    for (size_t i = 1; i < news_.size(); ++i) {
        if (news_[i]) news_[i]->setPosition(0, kFirst - kRow * float(i));
    }
}

// Large, over the field, until something more important happens to him.
void TeamHerald::cry(const std::string& words, const char* colour) {
    constexpr Point kMiddle{464, -592};
    if (cry_) cry_->removeFromParent();
    Label* const said = label(words, {.font = "font2", .size = "size16", .colour = colour});
    const Size size = said->getContentSize();
    SFScale9Sprite* const one = panel("bg1.webp", {size.width + 48, size.height + 18});
    one->setCascadeOpacity(true);
    add(one, said, {.from = Centre, .anchor = Centre});
    one->setScale(1.4f);
    one->runAction(act::sequence(act::easeOut(act::scaleTo(0.18f, 1), 2), act::wait(2), act::fadeOut(0.4f),
                                 act::removeSelf()));
    add(this, one, {.at = kMiddle, .anchor = Centre, .z = 1});
    cry_ = one;
}
