// The hall of the player's own legion: its banner and its people, and what there is to know about it. Every
// member can pay for a finer emblem, which makes room for more members; its leader can change its name and
// its declaration.
#pragma once

#include "Classes/social/LegionOrder.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/SFLabel.h"
#include "rules/Messages.h"
#include "rules/battle/Cloth.h"

class LegionDetailInfoNode : public engine::Layer {
public:
    static LegionDetailInfoNode* node() { return engine::make<LegionDetailInfoNode>(); }
    bool init() override;
    void onEnter() override;

private:
    void updateInfo();
    void showSiege();
    void lineUp(int members, Cloth cloth);
    void changeName();
    void changeDeclaration();
    void askForUpgrade();
    void upgrade(int emblem);
    void lookAgain() { legions()->requesetModelData(); }

    enum Value { Founder, Leader, Date, Members, Level, Emblem, Kingdom, kValues };
    engine::Ref<SFLabel> declaration_;
    engine::Ref<engine::Label> name_, values_[kValues], nextEmblem_, price_, room_;
    engine::Ref<engine::Node> upgradeLine_, leaderButtons_, men_, siege_;
    engine::Ref<engine::Sprite> flag_;
    engine::Ref<SFMenuItemImage> upgradeButton_;
    LegionOrder upgrade_{messages.raiseEmblem, {this, &LegionDetailInfoNode::lookAgain}},
        declare_{messages.declareLegion, {this, &LegionDetailInfoNode::lookAgain}},
        rename_{messages.renameLegion, {this, &LegionDetailInfoNode::lookAgain}};
    ViewNotify notify_;
};
