#include "Classes/battle/MultiFightGrouping.h"

#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;

Node* battleGround(int number) {
    Sprite* ground = Sprite::create(formatString("battle_sys_bg0%d.webp", number));
    if (!ground) ground = Sprite::create("battle_sys_bg00.webp");
    ground->setScale(adapterGetScaleX(), adapterGetScaleY());
    ground->setPosition(adapterGetScreenCenter());
    return ground;
}

bool MultiFightGrouping::init() {
    if (!Layer::init()) return false;
    setModal(TouchPriority::Buttons);
    ground_ = battleGround(1);
    addChild(ground_);
    for (const int side : {0, 1}) {
        fields_[size_t(side)] = WaitFieldSprite::waitFieldSprite(side, false);
        ground_->addChild(fields_[size_t(side)]);
    }
    return true;
}

void MultiFightGrouping::updateGrouping(const ModelSeigeTeamInfo& team) {
    for (const auto& field : fields_) field->setSeigeData(team);
}

void MultiFightGrouping::updateAndCheckBoost(const std::string& name, int boosts) {
    for (const auto& field : fields_) field->updateAndCheckBoost(name, boosts);
}
