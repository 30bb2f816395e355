// The fields round the player's city, or the silver mines below it: sixteen grids that lords take from one
// another. A tap on one shows its yield and what can be done with it.
#pragma once

#include "Classes/models/ModelResource.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CCWinForm.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

class SFActionEvent;
class SFMenuItemImage;

enum enResType { Farmland, SilverMine };

// Nothing when nobody holds it.
const ResGridInfo* holdingOf(enResType type, int grid);
std::string gridPicture(enResType type, int grid);

class ResourceCell : public engine::Node {
public:
    static ResourceCell* resourceCell(enResType type, int grid, double rate) {
        return engine::make<ResourceCell>(type, grid, rate);
    }
    bool init(enResType type, int grid, double rate); // what the player's effects add to a yield of 1

    void update(); // from the model
    bool isUnder(const engine::Touch* touch) const { return picture_->holds(touch); }
    static std::string outputWords(bool isRushed, double rate);

private:
    enResType type_ = Farmland;
    int grid_ = 0;
    double rate_ = 0;
    engine::Ref<engine::Sprite> picture_;
    engine::Ref<engine::Node> flag_, arrow_;
    engine::Ref<engine::Label> name_, output_;
};

class ResourceView : public CCWinForm {
public:
    static ResourceView* resourceViewWithType(enResType type) { return engine::make<ResourceView>(type); }
    bool init(enResType type);
    void closeCCWinForm() override; // back to the castle

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;

private:
    void updateToType(enResType type);
    void switchType() { updateToType(type_ == Farmland ? SilverMine : Farmland); }
    void lastPage();
    void nextPage();
    void getBuffItemResp(SFActionEvent* event);
    void responseResourceDataUpdate();

    void gridClick(int grid);
    void closeGrid();
    void responseAttack(SFActionEvent* event);
    void responseGiveUpAndHarvest(SFActionEvent* event);
    void requestAttackWithOutCheck();

    enResType type_ = Farmland;
    int selected_ = -1, food_ = 0, silver_ = 0;
    engine::Ref<engine::Node> content_, ground_; // all that belongs to one of the two
    std::vector<engine::Ref<ResourceCell>> cells_;
    engine::Ref<engine::Label> page_;
    engine::Weak<CCWinForm> form_;
    ViewNotify notify_;
};
