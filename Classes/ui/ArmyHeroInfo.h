// The panel that tells about one hero: portrait, name, level, troops, skill and attributes. The army's
// screens show it beside their lists; each leaves out what it has no room for, and may add something of its
// own below.
//
//     info_ = add(this, ArmyHeroInfo::create(ArmyHeroInfo::Narrow, ArmyHeroInfo::Head | ArmyHeroInfo::Name,
//                                            {this, &ArmyTrainningView::updateOtherInfo}),
//                 {.at = {250, 20}, .anchor = DownLeft});
//     info_->updateHeroInfoById(hero); // whenever another one is chosen or something about him has changed
#pragma once

#include "Classes/models/HeroCard.h"
#include "Classes/ui/Layout.h"

class ArmyHeroInfo : public engine::Layer {
public:
    enum Mode { Wide, Narrow };
    enum Part : unsigned {
        Head = 1,
        Name = 2,
        TroopLv = 4,
        Reborn = 8,
        Soldier = 16,
        Skill = 32,
        AttributeKey = 64,
        AttributeInfo = 128,
        All = 255,
    };

    // The function is called with the panel each time it has been built anew.
    static ArmyHeroInfo* create(Mode mode, unsigned parts = All, const engine::Callback& otherInfo = {}) {
        return engine::make<ArmyHeroInfo>(mode, parts, otherInfo);
    }
    bool init(Mode mode, unsigned parts, const engine::Callback& otherInfo);

    void updateHeroInfoById(int heroId);
    int getCrtHeroId() const { return heroId_; }
    Json::Value getHeroAttrDetails() const { return heroCard(heroId_); }

    engine::Point getNextPosition() const { return next_; } // below the last row
    engine::Rect getHeroHeadImgRect() const;                // for the screen's own touches

private:
    bool shows(unsigned parts) const { return parts_ & parts; }
    void addHead(const ModelHeroRaw& row, const ModelHero* hero); // nobody's, when he is still to be won
    void addAttributes(const ModelHeroRaw& row, const ModelHero* hero);
    engine::Node* attribute(int which, int value);
    void tellAttribute(int attribute);
    void addRow(const std::vector<engine::Node*>& things);

    Mode mode_ = Wide;
    unsigned parts_ = All;
    engine::Callback otherInfo_;
    int heroId_ = 0;
    engine::Point next_;
};
