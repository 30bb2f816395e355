/*
 * Plays the guided part of the game with a simulated player and leaves printed lines and saves
 * under numbered names to read afterwards. In the first two tests a polling loop moves time on,
 * then deals with whichever comes first: guide view, known button, arrow or story-like window. A
 * turn with none of these counts as idle, and twelve idle turns make it back out of a form, change
 * screen or raise the stored "gs" to the next entry of steps. The third test sets levels directly
 * and records which guide step appears.
 */
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/quests/GuideView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Named.h"
#include "tests/player.h"
#include <gtest/gtest.h>
using namespace engine;
TEST(Follow, all) {
    Player player;
    player.beTaught();
    player.start();
    player.play("Zhao");
    player.own("playerInfo", "sn", 20000);
    player.own("playerInfo", "sl", 200000);
    // Only the presence of the variable counts, so BACK=0 or an empty BACK also turns the back
    // presses on.
    const bool isBacking = getenv("BACK");
    int idle = 0, backs = 0;
    size_t next = 0;
    // Values of "gs" to jump to when play stalls. They must ascend, because the search below stops
    // at the first one above the current step.
    const std::vector<int> steps{1000, 2000, 3010};
    std::string lastTop;
    auto& stage = player.host.stage;
    auto scene = [] { return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene(); };
    auto taps = [&](Point at) {
        for (int i = 0; i < 3; ++i) { stage.press(at); stage.release(at); stage.step(0.2f); }
    };
    // The limit ends a run that never finishes. next may equal steps.size() for one more round, so
    // that play after the last value is still followed; with three entries the loop ends when next
    // becomes 4.
    for (int i = 0; i < 700 && next <= steps.size(); ++i) {
        player.pass(0.5f);
        player.hearOut();
        auto* view = scene()->getChildByTag<GuideView>(GuideMgr::kView);
        const int gs = gameWorld()->getModelPlayerInfo()->getGameStep();
        if (view) {
            // The step and centre are read only once the view is built. Waiting for that is not
            // idling, so the counter restarts.
            if (!view->isBuilt()) { idle = 0; continue; }
            const int id = view->getStep().getid_();
            printf("== %d in %s gs %d\n", id, scene()->getContext().c_str(), gs);
            player.save("follow_" + std::to_string(id));
            // With BACK set, guide turns 4, 8, 12 and so on go back instead of tapping. Otherwise
            // the tap goes to the highlighted centre, or to the middle of the screen when the step
            // has no radius.
            if (isBacking && ++backs % 4 == 0) { stage.back(); printf("   back\n"); }
            else taps(view->getRadius() > 0 ? view->getCentre() : adapterGetScreenCenter());
            idle = 0;
            continue;
        }
        auto* arrow = scene()->getChildByTag(GuideMgr::kArrow);
        std::string what;
        // Order is priority: what keeps the first key whose text is on the stage, so a result is
        // pressed before a confirm button showing at the same time.
        for (const char* key : {"FightView_Result", "FightView_Btn_Back", "Common_Comfirm", "WarpathArmyView_Attack"}) {
            Node* b = stage.find(text(key));
            if (b && stage.texts().size() && what.empty()) what = key;
        }
        if (!what.empty()) { printf("   press %s\n", what.c_str()); stage.tap(text(what)); idle = 0; if (what=="FightView_Result") player.pass(1); continue; }
        if (arrow) { printf("   arrow\n"); player.save("follow_arrow"+std::to_string(i));
            // At most one node is tapped, "close" before "campaign". If neither exists the turn
            // just passes, still without counting as idle.
            for (const char* n : {"close", "campaign"}) if (Node* b = ui::named(n)) { printf("   tap %s\n", n); stage.tap(b); break; }
            idle = 0; continue; }
        Node* window = touches().getUppermostWindow();
        // Dereferencing gives the window's dynamic type. The form of the name depends on the
        // compiler, hence the searches for parts of it rather than comparisons.
        const std::string top = window ? typeid(*window).name() : "none";
        if (window && (top.find("Story") != top.npos || top.find("Histort") != top.npos || top.find("Reward") != top.npos || top.find("Page") != top.npos)) {
            printf("   tap on %s\n", top.c_str());
            stage.tap(adapterGetScreenCenter());
            idle = 0; continue;
        }
        // Eleven quiet turns are let through and the twelfth acts, which is six seconds at half a
        // second each, so slow transitions are not mistaken for a stall.
        if (++idle < 12) continue;
        printf("   idle in %s under %s gs %d\n", scene()->getContext().c_str(), top.c_str(), gs);
        player.save("follow_idle" + std::to_string(i));
        idle = 0;
        // Going back is tried once per window type. If the same type is still on top at the next
        // stall, control falls through to a change of screen, and clearing lastTop lets the form
        // be tried again later.
        if (window && dynamic_cast<CCWinForm*>(window) && lastTop != top) { lastTop = top; stage.back(); continue; }
        lastTop = "";
        if (scene()->getContext() == "castleScene") { printf("-> campaign\n"); ActiveOption::openBattleView(); }
        else {
            while (next < steps.size() && steps[next] <= gs) ++next;
            // Entries already reached have been skipped: at gs 1000, next moves to 1 and 2000 is
            // written. next is not advanced here; that happens at a later stall, once gs has
            // caught up.
            if (next < steps.size()) { player.own("playerInfo", "gs", steps[next]); printf("-> gs %d, castle\n", steps[next]); }
            else ++next;
            player.rest();
            ActiveOption::openCastleView();
        }
    }
}

TEST(Follow, world) {
    Player player;
    player.beTaught();
    player.start();
    player.play("Zhao");
    player.own("playerInfo", "sn", 20000);
    player.own("playerInfo", "sl", 200000);
    const bool isBacking = getenv("BACK");
    int idle = 0, backs = 0;
    size_t next = 0;
    // Consecutive values stop the run at each step in turn. At gs 2003 the first four are skipped
    // and 2004 is written.
    const std::vector<int> steps{2000, 2001,2002,2003,2004,2005,2006,2007};
    std::string lastTop;
    auto& stage = player.host.stage;
    auto scene = [] { return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene(); };
    auto taps = [&](Point at) {
        for (int i = 0; i < 3; ++i) { stage.press(at); stage.release(at); stage.step(0.2f); }
    };
    for (int i = 0; i < 700 && next <= steps.size(); ++i) {
        player.pass(0.5f);
        player.hearOut();
        auto* view = scene()->getChildByTag<GuideView>(GuideMgr::kView);
        const int gs = gameWorld()->getModelPlayerInfo()->getGameStep();
        if (view) {
            if (!view->isBuilt()) { idle = 0; continue; }
            const int id = view->getStep().getid_();
            printf("== %d in %s gs %d\n", id, scene()->getContext().c_str(), gs);
            // The "followw_" prefix keeps these saves apart from those of the other loop.
            player.save("followw_" + std::to_string(id));
            if (isBacking && ++backs % 4 == 0) { stage.back(); printf("   back\n"); }
            else taps(view->getRadius() > 0 ? view->getCentre() : adapterGetScreenCenter());
            idle = 0;
            continue;
        }
        auto* arrow = scene()->getChildByTag(GuideMgr::kArrow);
        std::string what;
        for (const char* key : {"FightView_Result", "FightView_Btn_Back", "Common_Comfirm", "WarpathArmyView_Attack"}) {
            Node* b = stage.find(text(key));
            if (b && stage.texts().size() && what.empty()) what = key;
        }
        if (!what.empty()) { printf("   press %s\n", what.c_str()); stage.tap(text(what)); idle = 0; if (what=="FightView_Result") player.pass(1); continue; }
        if (arrow) { printf("   arrow\n"); player.save("followw_arrow"+std::to_string(i));
            for (const char* n : {"close", "campaign"}) if (Node* b = ui::named(n)) { printf("   tap %s\n", n); stage.tap(b); break; }
            idle = 0; continue; }
        Node* window = touches().getUppermostWindow();
        const std::string top = window ? typeid(*window).name() : "none";
        if (window && (top.find("Story") != top.npos || top.find("Histort") != top.npos || top.find("Reward") != top.npos || top.find("Page") != top.npos)) {
            printf("   tap on %s\n", top.c_str());
            stage.tap(adapterGetScreenCenter());
            idle = 0; continue;
        }
        if (++idle < 12) continue;
        printf("   idle in %s under %s gs %d\n", scene()->getContext().c_str(), top.c_str(), gs);
        player.save("followw_idle" + std::to_string(i));
        idle = 0;
        if (window && dynamic_cast<CCWinForm*>(window) && lastTop != top) { lastTop = top; stage.back(); continue; }
        lastTop = "";
        if (scene()->getContext() == "castleScene") { printf("-> campaign\n"); ActiveOption::openCastleView(); }
        else {
            while (next < steps.size() && steps[next] <= gs) ++next;
            if (next < steps.size()) { player.own("playerInfo", "gs", steps[next]); printf("-> gs %d, castle\n", steps[next]); }
            else ++next;
            player.rest();
            ActiveOption::openCastleView();
        }
    }
}

TEST(Follow, levels) {
    Player player;
    player.beTaught();
    player.start();
    player.play("Zhao");
    auto scene = [] { return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene(); };
    player.own("playerInfo", "gs", 4000);
    player.rest();
    for (int level : {13, 21, 22, 24}) {
        // Clears the screen before the level changes. Each guide step sets k back to 0, so the
        // loop ends only after eleven further turns without one.
        for (int k = 0; k < 12; ++k) {
            player.pass(1);
            if (auto* v = scene()->getChildByTag<GuideView>(GuideMgr::kView)) { printf("== before %d: %d\n", level, v->getStep().getid_()); player.host.stage.tap(v->getRadius() > 0 ? v->getCentre() : adapterGetScreenCenter()); k = 0; }
            else if (CCWinForm* f = CCWinForm::uppermost(); f && !f->getisMainScrene()) { printf("   back from %s\n", typeid(*f).name()); player.host.stage.back(); }
            else if (touches().getUppermostWindow()) player.host.stage.tap(adapterGetScreenCenter());
        }
        SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, 0);
        player.rest();
        player.own("playerInfo", "lv", level);
        // The entry with rid 0 gets the same level as the player, 13 in the first round, while the
        // other two stay fixed.
        player.own("castle", "bl", json::parse(formatString(R"([{"rid": 0, "lv": %d}, {"rid": 2, "lv": 1}, {"rid": 8, "lv": 5}])", level)));
        player.pass(4);
        auto* view = scene()->getChildByTag<GuideView>(GuideMgr::kView);
        printf("-> level %d: step %d\n", level, view ? view->getStep().getid_() : 0);
        player.save("follow_level" + std::to_string(level));
        // The same player carries on to the next level, so state builds up across rounds.
        if (!view) continue;
        const Point at = view->getCentre(); for (int i = 0; i < 3; ++i) { player.host.stage.press(at); player.host.stage.release(at); player.host.stage.step(0.2f); }
        player.rest();
        for (auto& t : player.host.stage.texts()) printf("%s|", t.c_str());
        printf("\n");
        player.save("follow_level" + std::to_string(level) + "b");
    }
}
