// The offices of the realm, a tab of the city's management: all of them in a list, the player's own marked,
// with the day's salary and the way up.
#pragma once

#include "Classes/models/OfficialDataManager.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/SFGrideTableView.h"

class SFActionEvent;

class OfficialCell : public engine::Node {
public:
    static OfficialCell* officialCellWithInfo(int index, const ModelOfficialRaw& office, int kingdomId,
                                              bool isOwn) {
        return engine::make<OfficialCell>(index, office, kingdomId, isOwn);
    }
    bool init(int index, const ModelOfficialRaw& office, int kingdomId, bool isOwn);

    // What the office grants, in up to two parts.
    static std::vector<std::string> getRewardInfo(int kingdomId, const ModelOfficialRaw& office);
};

class OfficialView : public engine::Layer {
public:
    static OfficialView* create() { return engine::make<OfficialView>(); }
    bool init() override;
    void onEnter() override;

private:
    void initBottomLine();
    void updateOfficialInfo();
    void showOfficialList();
    void updateBottomLine();
    void updateLeftArea();  // the prestige and the salary
    void updateRightArea(); // the next office

    void clickDrawSalaryButton();
    void clickOfficialUpgradeOfficialButton();
    void obey(SFActionEvent* event); // the tutorial presses the buttons
    void receiveLevelUp(SFActionEvent* event);
    void celebrate();
    void receiveSalary(SFActionEvent* event);

    int level_ = 0;
    engine::Ref<SFGrideTableView> offices_;
    engine::Ref<engine::Label> grade_, prestige_, salary_;
    engine::Ref<SFMenuItemImage> draw_, rise_;
    ViewNotify notify_;
};
