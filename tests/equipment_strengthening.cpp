// The smith, played by taps: what strengthens a piece of gear, what it costs, and what may go wrong.
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/SFTableView.h"
#include "tests/models.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(EquipmentStrengthening, showsWhatTheHeroWears) {
    for (const Size shape : kShapes) {
        Host host(shape);
        SFTableView* tabs = SFTableView::tableView(960, 640);
        tabs->addTab("storeHouseView_titleName", Node::create());
        tabs->addTab("strengthenView_strengthen", screens::create("EuipUpdateList"));
        tabs->setSelect(1);
        host.add(tabs);
        host.stage.frame();
        Json::Value model;
        model["stc"] = 20;
        model["mv"] = 80;
        const int rids[] = {1, 2, 30, 34, 1007, 20, 21, 22, 10, 1001};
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
        receiveArguments(10800, R"([{"gm": 5, "crl": [3],
    "agl": [{"rid": 14, "glv": 12, "slv": 3, "scn": 200, "rnl": 0, "aa": [4, 0, 2, -1, -1, -1], "ee": [1,2,3,-1,5,-1]},
            {"rid": 26, "glv": 5, "slv": 1, "scn": 100, "rnl": 60, "aa": [], "ee": []}],
    "rdl": [{"rid": 1, "glv": 30, "slv": 9, "scn": 0, "rnl": 0, "aa": [0, 1, 0], "ee": []}]}])");
        host.stage.frame();
        LoadingMgr::shared()->reset();
        host.look("strengthen");
        host.stage.tap("Hua Tuo");
        host.look("strengthen_none");
    }
}
