// The farmland and the silver mines around the player's city, which everybody fights for.
#pragma once

#include "Classes/models/ModelLocal.h"
#include "rules/Messages.h"

class ResGridInfo : public Model<ResGridInfo> {
public:
    ID(GridId, "id"); // 0 to 15
    FIELD(Time, OccupyFinishTime, "ft");
    PART(SimplePlayerInfo, Holder, "pi");
    FIELD(bool, Rushharvest, "ir"); // he has harvested ahead of time
    FIELD(Count, Grown, "gr");      // since he has taken it; only he hears of that
};

class ModelResource : public Model<ModelResource> {
public:
    FIELD(float, FarmlandIncreaseRate, "fi");
    FIELD(float, SilverMineIncreaseRate, "si");
    FIELD(Id, MinePage, "csp");        // the page of the mines that are held here
    VALUES(int, FarmVictories, "fvi"); // of ten attacks, by grid; -1 where nobody has reckoned
    VALUES(int, MineVictories, "svi");
    FIELD(Count, MinesHeld, "sh"); // by the player, on all pages

    void processActionEvent(SFActionEvent* event) override;

    // Nothing for a grid that nobody holds.
    const ResGridInfo* farmGridInfoById(int id) const { return farms_.find(id); }
    const ResGridInfo* mineGridInfoById(int id) const { return mines_.find(id); }

    // With the check the server lets nobody attack whose troops are not full.
    void requestFarmUpdate() { request(messages.farms); }
    void requestFarmAttack(int gridId, bool check) { request(messages.takeFarm, gridId, check); }
    void requestFarmRushHarvest(int gridId) { request(messages.rushFarm, gridId); }
    void requestFarmGiveup(int gridId) { request(messages.leaveFarm, gridId); }
    void requestMineUpdate(int page) { request(messages.mines, page); }
    void requestMineAttack(int page, int gridId, bool check) {
        request(messages.takeMine, page, gridId, check);
    }
    void requestMineRushHarvest(int page, int gridId) { request(messages.rushMine, page, gridId); }
    void requestMineGiveup(int page, int gridId) { request(messages.leaveMine, page, gridId); }

private:
    using Grids = ModelList<ResGridInfo>;
    void loadGrids(Grids& grids, const Json::Value& rows);

    Grids farms_{"fgl"}, mines_{"sgl"};
};
