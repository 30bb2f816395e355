// The store house, played by taps: what lies there, and what is sold, collected and added.
#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/SFTableView.h"
#include "tests/models.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(EquipmentStore, showsWhatLiesThere) {
    for (const Size shape : kShapes) {
        Host host(shape);
        SFTableView* tabs = SFTableView::tableView(960, 640);
        tabs->addTab("storeHouseView_titleName", screens::create("StoreHouseView"));
        tabs->addTab("strengthenView_strengthen", Node::create());
        host.add(tabs);
        LoadingMgr::shared()->reset();
        host.look("store_empty");
        Json::Value model;
        model["stc"] = 20;
        const int rids[] = {2, 5, 30, 34, 1007, 20, 21, 22, 10, 1001};
        for (int i = 0; i < 17; ++i) {
            Json::Value item;
            item["id"] = i + 1;
            item["rid"] = rids[i % 10];
            item["lv"] = 1 + i % 4;
            item["ddl"] = i > 14 ? 2000000000 : 0;
            item["rf"] = json::parse("[[0,12,-1,-1],[7,250,-1,-1],[6,80,-1,-1]]");
            model["el"].append(item);
        }
        receiveArguments(10500, "[" + json::write(model) + "]");
        host.look("store_full");
        host.stage.drag({200, 200}, {200, 500});
        host.look("store_full_end");
    }
}
