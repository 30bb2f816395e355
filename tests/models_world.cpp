// The models of the world outside the player's castle: cities, campaign, legions, contests, quests and
// rewards.
#include "Classes/CommonFunction.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/models/ModelCJ.h"
#include "Classes/models/ModelDailyQuest.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGiftBag.h"
#include "Classes/models/ModelGuide.h"
#include "Classes/models/ModelHelpSystem.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelMailData.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelMineFightRewardRank.h"
#include "Classes/models/ModelResource.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ViewNotify.h"
#include "rules/Messages.h"
#include "tests/models.h"

#include <gtest/gtest.h>

namespace {

// Shows one field's state as text. A null pointer stands for a field nobody holds, so it is tested
// before the holder is read. It is a template so that farm and mine lookups can share it, whatever
// grid types they return. A grid held by player 5 with finish time 9 gives "5 until 9"; a grid
// whose finish time was never sent gives "until 0".
template <class Grid>
std::string describe(const Grid* grid) {
    if (!grid) return "free";
    return formatString("%d until %d", grid->getHolder().getPlayerId(), grid->getOccupyFinishTime());
}

// Puts the campaign on one line: the maps with their beaten armies, then the last beaten army and
// the army records. Its script shows that a win on map 4, which isn't held, moves only "last" to
// 5001; the map appears once its own message comes. That message has no mid, so the map's id is
// taken from the first argument. Army records are replaced as a whole: the second message has only
// fd, so best and the newest list drop back to 0.
std::string campaign() {
    ModelWarpath* warpath = gameWorld()->getModelWarpath();
    // An army appears as id*star. A second win over 4001 changes its entry from 4001*1 to 4001*3
    // in place, and does not add another one.
    const auto army = [](const ModelWarpathDefeated& defeated) {
        return formatString("%d*%d", defeated.getArmyId(), defeated.getStar());
    };
    const ModelWarPathRaidersData& raiders = warpath->getRaidersData();
    return join(warpath->getWarpathMapList(),
                [&](const ModelWarpathMap& map) {
                    return formatString("%d[%s]", map.getMapId(), join(map.getDefeatedArmy(), army));
                }) +
           formatString(", last %d, first %s, best %d, %d more", warpath->getLastestDefeatedArmyId(),
                        raiders.getFirstDownModelData().getDefeatedName(),
                        raiders.getBestDownModelData().getDefeatedBattleRound(),
                        raiders.getNewestDownModelData().getNewestList().size());
}

// Shows the listed raid teams by their limits and, after the slash, the members of the player's
// own team. The two halves come from different messages: an empty raidTeams list clears the first
// and keeps "Lu", and raidTeam with an empty object clears the second. A first argument of 2
// leaves both as they were. The team id reads -1 until raidTeam has told one.
std::string teams() {
    ModelTeam* team = gameWorld()->getModelTeam();
    // A limit text can hold spaces itself, so entries run together in the expected strings. The
    // first team gives "Shu, from Lv. 20", where ld 1 became a kingdom's name; the second gives
    // "5, from Lv. 30", with ld as it was sent; the third has no lt and shows its level alone.
    return formatString("corps %d, team %d: ", team->getCropId(), team->getTeamId()) +
           join(team->getTeamList(), [](const ModelTeamInfo& info) { return info.getLimitDes(); }) + " / " +
           join(team->getMemberList(), [](const ModelTeamMember& member) { return member.getName(); });
}

// Puts the own legion, the three paged lists and the donations on one line. In the script a list
// reply carries a result, first and last position, total and records. Positions 1 to 2 of 3 give
// "A B"; 3 to 4 then add C, while the repeated A is not added twice; a reply that starts at 1
// again replaces the list with "D A".
std::string legions() {
    ModelLegion* legion = gameWorld()->getModelLegion();
    // Generic, because legions, members and applicants are different record types that share only
    // getName here.
    const auto id = [](const auto& record) { return record.getName(); };
    // The own legion is a pointer that is null without a legion, hence the test before getName. A
    // message without ji keeps "Tigers", while a null ji turns it into "none".
    return formatString(
               "%s, applied %d: ", legion->getMyLegionInfo() ? legion->getMyLegionInfo()->getName() : "none",
               legion->getLegionModelData()) +
           join(legion->getLegionVec(), id) + (legion->isLegionListOver() ? "." : "") + " / " +
           join(legion->getLegionMemberVec(), id) + " / " + join(legion->getLegionApplicantVec(), id) +
           formatString(" / %d, %d given", legion->getTechnologyData().getCurrentIndex(),
                        legion->getTechnologyData().getTodayDonation());
}

// Mixes three sources on one line: the contest itself, the court and the history of kings. A
// throneChanged message merges into the contest, so {"stid": 3, "btp": 1} moves stage and bet but
// keeps Cao, Pi and the report. Court and history replies with a first argument other than 0
// change nothing. The court count includes the seat with an empty name.
std::string throne() {
    ModelKingCompetition* contest = gameWorld()->getModelKingCompetition();
    return formatString("%s, %s, %d reports, stage %d, bet %d, court %d, history %d",
                        contest->getking().getName(), contest->getprince1().getName(),
                        contest->getreports().size(), contest->getModelKingStage().getStageId(),
                        contest->getModelKingStage().getBetPosition(),
                        contest->getModelKingOffcialRankList().getOffcialRankList().size(),
                        contest->getModelKingHistory().getKingList().size());
}

// Each row holds a name, the data paths to watch, a function that writes the model as text, and
// the steps. A step is a message, its arguments, the changes expected on the watched paths and the
// text expected afterwards. Steps build on the state left by the ones before, so moving or
// removing one changes the expected text of those that follow.
const Script kScripts[] = {
    {"world",
     {".world.bln", ".worldvcl.oki"},
     [] {
         // City 101 enters the list through a cityChanged message and is updated by the next one,
         // which has no rid and is matched by its first argument. Only that update reports
         // .worldvcl.oki; a city that is new to the list reports nothing on this path.
         ModelWorld* world = gameWorld()->getModelWorld();
         return join(world->getVisibleCityList(),
                     [](const ModelCity& city) {
                         return formatString("%s:%d", city.getCityRaw().getName(),
                                             city.getoccupyingKingdomId());
                     }) +
                ", " + world->getBattleCityFlagNameListItem(1);
     },
     {{messages.world, R"([{"vcl": [{"rid": 1, "oki": 0}], "bln": ["", "Tigers"]}])",
       R"(.world.bln=["","Tigers"])", "Zhuo Village:0, Tigers"},
      {messages.cityChanged, R"([101, {"rid": 101, "oki": 1}])", "", "Zhuo Village:0 Xuchang:1, Tigers"},
      {messages.cityChanged, R"([101, {"oki": 2}])", ".worldvcl.oki=2", "Zhuo Village:0 Xuchang:2, Tigers"}}},
    {"local map",
     {".locallpl.fl"},
     [] {
         // A null ends the player list, so player 9 behind it is never shown. The player message
         // alone leaves the entry of player 8 as it was; changeBanner and changeGreeting with
         // result 0 then bring the new "Wu" and "?" into it, one at a time. The greeting reports
         // no change because only fl is watched. The reply [-1] keeps city, pages and players.
         ModelLocal* local = gameWorld()->getModelLocal();
         return join(local->getPlayerVector(),
                     [](const LocalPlayerInfo& player) {
                         return formatString("%d:%s%s", player.getPlayerId(), player.getFlag(),
                                             player.getLeaveWord());
                     }) +
                formatString(", city %d, %d pages", local->getCityId(), local->getPageNum());
     },
     {{messages.castlesOfCity,
       R"([3, 5, {"lpl": [{"pi": 7, "fl": "L"}, {"pi": 8, "lw": "!"}, null, {"pi": 9}]}])", "",
       "7:L 8:!, city 3, 5 pages"},
      {messages.player, R"([{"pi": 8, "fl": "Wu", "lw": "?"}])", "", "7:L 8:!, city 3, 5 pages"},
      {messages.changeBanner, "[0]", R"(.locallpl.fl="Wu")", "7:L 8:Wu!, city 3, 5 pages"},
      {messages.changeGreeting, "[0]", "", "7:L 8:Wu?, city 3, 5 pages"},
      {messages.castlesOfCity, "[-1]", "", "7:L 8:Wu?, city 3, 5 pages"},
      {messages.castlesOfCity, R"([4, 1, {"lpl": []}])", "", ", city 4, 1 pages"}}},
    {"resource fields",
     {".resource.fi"},
     [] {
         // Records with the same id within one list are merged: one names holder 5, the next the
         // finish time 9, giving "5 until 9". A list that comes again replaces the old one, and a
         // null first entry ends it at once, so farm 1 becomes free. A list that isn't sent stays,
         // whereas a null list is emptied.
         ModelResource* fields = gameWorld()->getModelResource();
         return formatString("farm 1 %s, mine 3 %s, page %d", describe(fields->farmGridInfoById(1)),
                             describe(fields->mineGridInfoById(3)), fields->getMinePage());
     },
     {{messages.farms, R"([{"fgl": [{"id": 2}, {"id": 1, "pi": {"pi": 5}}, {"id": 1, "ft": 9}], "fi": 0.5}])",
       ".resource.fi=0.5", "farm 1 5 until 9, mine 3 free, page 0"},
      {messages.farms, R"([{"sgl": [{"id": 3, "pi": {"pi": 6}}], "csp": 2}])", "",
       "farm 1 5 until 9, mine 3 6 until 0, page 2"},
      {messages.farms, "[3]", "", "farm 1 5 until 9, mine 3 6 until 0, page 2"},
      {messages.farms, R"([{"fgl": [null, {"id": 1, "pi": {"pi": 5}}]}])", "",
       "farm 1 free, mine 3 6 until 0, page 2"},
      {messages.farms, R"([{"sgl": null}])", "", "farm 1 free, mine 3 free, page 2"}}},
    {"siege city",
     {".seigeCity.ol"},
     [] {
         // Item 1 is the second of each list, so "B" and -1 show that names and levels keep their
         // positions. An empty ol is still reported as a change. The sign-up reply carries rid 5
         // but leaves the city at 3, and a siege reply that starts with 1 is ignored.
         ModelSeigeCity* city = gameWorld()->getModelSeigeCity();
         return formatString("%d %s, %s %d, limits %d %d", city->getRawId(), city->getOccuppyingLegionName(),
                             city->getAttackLegionNamesItem(1), city->getAttackLegionLevelsItem(1),
                             city->getLevelLimit(), city->getApplyLevelLimitItem(0));
     },
     {{messages.siege, R"([0, {"rid": 3, "ol": "", "an": ["A", "B"], "al": [4, -1], "ll": 20, "all": [30]}])",
       R"(.seigeCity.ol="")", "3 , B -1, limits 20 30"},
      {messages.signUpForSiege, R"([0, {"rid": 5}])", "", "3 , B -1, limits 20 30"},
      {messages.siege, "[1]", "", "3 , B -1, limits 20 30"}}},
    {"siege teams",
     {".seigeBoost.aa", ".seigeTeam.nid"},
     [] {
         // The boosts arrive first, so the first text also shows the state before any team is
         // known: an absent defender name reads as empty and the corps id as -1.
         return formatString("%d, %s, %d", gameWorld()->getModelSeigeBoost()->getAttackAddNum(),
                             gameWorld()->getModelSeigeTeamInfo()->getDefenderNamesItem(0),
                             gameWorld()->getModelSeigeTeamInfo()->getDefenderNpcCorpsId());
     },
     {{messages.siegeBoosts, R"([0, {"aa": 2}])", ".seigeBoost.aa=2", "2, , -1"},
      {messages.siegeTeams, R"([0, {"dn": ["Li"], "nid": 2}])", ".seigeTeam.nid=2", "2, Li, 2"}}},
    {"campaign",
     {".warpathpdl.dai", ".warpathpdldai.sl"},
     campaign,
     {{messages.campaignMap, R"([3, {"mid": 3, "dai": [{"id": 4001, "sl": 1}]}])", "",
       "0[] 3[4001*1], last 0, first , best 0, 0 more"},
      {messages.armyBeaten, R"([3, 4002, {"id": 4002, "sl": 2}, 0])", "",
       "0[] 3[4001*1 4002*2], last 4002, first , best 0, 0 more"},
      {messages.armyBeaten, R"([3, 4001, {"id": 4001, "sl": 3}, 1])", ".warpathpdldai.sl=3",
       "0[] 3[4001*3 4002*2], last 4002, first , best 0, 0 more"},
      {messages.armyBeaten, R"([4, 5001, {"id": 5001, "sl": 1}, 0])", "",
       "0[] 3[4001*3 4002*2], last 5001, first , best 0, 0 more"}, // its other armies aren't known
      {messages.campaignMap, R"([4, {"dai": [{"id": 5001, "sl": 1}]}])", "",
       "0[] 3[4001*3 4002*2] 4[5001*1], last 5001, first , best 0, 0 more"},
      {messages.armyRecords,
       R"([{"aid": 5, "fd": {"nn": "Lu"}, "bd": {"bt_round": 7}, "nd": {"nsi": 0, "ndl": [{}, {}]}}])", "",
       "0[] 3[4001*3 4002*2] 4[5001*1], last 5001, first Lu, best 7, 2 more"},
      {messages.armyRecords, R"([{"aid": 6, "fd": {"nn": "Xu"}}])", "",
       "0[] 3[4001*3 4002*2] 4[5001*1], last 5001, first Xu, best 0, 0 more"}}},
    {"team raids",
     {},
     teams,
     {{messages.raidTeams,
       R"([0, 3005, [{"id": 1, "lt": 1, "ld": 1, "ll": 20}, {"id": 2, "lt": 2, "ld": "5", "ll": 30}, {"ll": 9}]])",
       "", "corps 3005, team -1: Shu, from Lv. 20 5, from Lv. 30 from Lv. 9 / "},
      {messages.raidTeam, R"([0, 4, 3006, [{"pi": 1, "na": "Lu"}]])", "",
       "corps 3006, team 4: Shu, from Lv. 20 5, from Lv. 30 from Lv. 9 / Lu"},
      {messages.raidTeams, "[2]", "", "corps 3006, team 4: Shu, from Lv. 20 5, from Lv. 30 from Lv. 9 / Lu"},
      {messages.raidTeam, "[2]", "", "corps 3006, team 4: Shu, from Lv. 20 5, from Lv. 30 from Lv. 9 / Lu"},
      {messages.raidTeams, "[0, 3006, []]", "", "corps 3006, team 4:  / Lu"},
      {messages.raidTeam, "[0, 4, 3006, {}]", "", "corps 3006, team 4:  / "}}},
    {"legion",
     {},
     legions,
     {{messages.legion, R"([{"ai": 7, "ji": {"na": "Tigers"}, "si": {"lo": 0}}])", "",
       "Tigers, applied 7:  /  /  / -1, 0 given"},
      {messages.legion, R"([{"ai": -1}])", "", "Tigers, applied -1:  /  /  / -1, 0 given"},
      {messages.legion, R"([{"ji": null, "si": null}])", "", "none, applied -1:  /  /  / -1, 0 given"},
      {messages.legions, R"([0, 1, 2, 3, [{"id": 1, "na": "A"}, {"id": 2, "na": "B"}]])", "",
       "none, applied -1: A B /  /  / -1, 0 given"},
      {messages.legions, R"([0, 3, 4, 3, [{"id": 3, "na": "C"}, {"id": 1, "na": "A"}]])", "",
       "none, applied -1: A B C. /  /  / -1, 0 given"},
      {messages.legions, R"([0, 1, 2, 2, [{"id": 5, "na": "D"}, {"id": 1, "na": "A"}]])", "",
       "none, applied -1: D A. /  /  / -1, 0 given"},
      {messages.legionMembers, R"([0, 1, 1, 1, [{"pi": 1, "na": "Lu"}]])", "",
       "none, applied -1: D A. / Lu /  / -1, 0 given"},
      {messages.legionApplicants, R"([0, 1, 1, 1, [{"ai": 1, "na": "Xu"}]])", "",
       "none, applied -1: D A. / Lu / Xu / -1, 0 given"},
      {messages.legionApplicants, "[-1]", "", "none, applied -1: D A. / Lu / Xu / -1, 0 given"},
      {messages.legionApplicants, "[0, 1, 0, 0, {}]", "", "none, applied -1: D A. / Lu /  / -1, 0 given"},
      {messages.legionArts, R"([{"di": 2, "lv": [1, 2], "td": 50}])", "",
       "none, applied -1: D A. / Lu /  / 2, 50 given"},
      {messages.legionArts, R"([{"lv": []}])", "", "none, applied -1: D A. / Lu /  / -1, 50 given"}}},
    {"mail",
     {".mailData.ml", ".mailData.cn"},
     [] {
         // A page without ml keeps the old mails, while an empty ml clears them. The step with
         // reply 11401 has an empty ml too and must change nothing, so the model has to go by the
         // message's id and not by the shape of its arguments.
         return join(gameWorld()->getModelMailData()->getCurrentPageMailList(),
                     [](const ModelMail& mail) { return mail.gettitle(); });
     },
     {{messages.mails, R"([{"cn": 1, "ml": [{"tt": "Hello"}]}])",
       R"(.mailData.cn=1 .mailData.ml=[{"tt":"Hello"}])", "Hello"},
      {messages.mails, R"([{"cn": 2}])", ".mailData.cn=2", "Hello"},
      {ReplyId(11401), R"([{"ml": []}])", "", "Hello"},
      {messages.mails, R"([{"ml": []}])", ".mailData.ml=[]", ""}}},
    {"throne",
     {".kingCompetition.k", ".kingCompetitionk.na"},
     throne,
     {{messages.throne, R"([{"k": {"na": "Cao"}, "p1": {"na": "Pi"}, "rs": [{}], "stid": 2}])",
       R"(.kingCompetitionk.na="Cao" .kingCompetition.k={"na":"Cao"})",
       "Cao, Pi, 1 reports, stage 2, bet -1, court 0, history 0"},
      {messages.throneChanged, R"([{"stid": 3, "btp": 1}])", "",
       "Cao, Pi, 1 reports, stage 3, bet 1, court 0, history 0"},
      {messages.court, R"([0, {"ol": [{"on": "Cao"}, {"on": ""}]}])", "",
       "Cao, Pi, 1 reports, stage 3, bet 1, court 2, history 0"},
      {messages.court, R"([3, {"ol": []}])", "", "Cao, Pi, 1 reports, stage 3, bet 1, court 2, history 0"},
      {messages.pastKings, R"([0, {"history_kinglist": [{}]}])", "",
       "Cao, Pi, 1 reports, stage 3, bet 1, court 2, history 1"},
      {messages.pastKings, R"([-1, {"history_kinglist": []}])", "",
       "Cao, Pi, 1 reports, stage 3, bet 1, court 2, history 1"}}},
    {"crown",
     {".KingDetailModelData.wki"},
     [] {
         // The second number counts the kings held, the third is the size that the server tells as
         // ksi, so "2 of 9" is no contradiction. A reply without kl empties the list but keeps
         // ksi, and a warKing reply without wki keeps 2.
         KingHistoryModelData* history = gameWorld()->getKingHistoryModelData();
         return formatString("%d, %d of %d", gameWorld()->getKingDetailModelData()->getWinKindomId(),
                             history->getKingHistoryItems().size(), history->getkingHistoryListSize());
     },
     {{messages.warKing, R"([0, {"wki": 2}])", ".KingDetailModelData.wki=2", "2, 0 of 0"},
      {messages.warKing, R"([0, {"kn": "Cao"}])", "", "2, 0 of 0"},
      {messages.warKings, R"([0, {"kl": [{}, {}], "ksi": 9}])", "", "2, 2 of 9"},
      {messages.warKings, "[0, {}]", "", "2, 0 of 9"}}},
    {"mine war",
     {".ModelMineFightRewardRank.hrl", ".ModelMineFightRewardRankmr.sil"},
     [] {
         // An empty object leaves both the players and the own silver in place; it does not reset
         // the ranking.
         ModelMineFightRewardRank* rank = gameWorld()->getModelMineFightRewardRank();
         return formatString("%d, own %d", rank->getPlayers().size(), rank->getPlayer().getSilver());
     },
     {{messages.mineResults, R"([{"krl": [{"ek": 1, "et": 5}], "hrl": [{"pid": 3}], "mr": {"sil": 70}}])",
       R"(.ModelMineFightRewardRank.hrl=[{"pid":3}] .ModelMineFightRewardRankmr.sil=70)", "1, own 70"},
      {messages.mineResults, "[{}]", "", "1, own 70"}}},
    {"main target and quests",
     {".mainTarget.ts", ".mainQuest.al"},
     [] {
         // The flag comes from the target message's first argument and stays set through the quest
         // messages that follow.
         return formatString("all done %d, ", gameWorld()->getModelMainTarget()->isFinishAll()) +
                join(gameWorld()->getModelMainQuest()->getMainQuestList(),
                     [](const ModelMainQuestData& quest) {
                         // Completion arrives as a number that may be whole or not: 0.0 leaves the
                         // quest open, 1 adds the mark.
                         return formatString("%d%s", quest.getId(), quest.getIsCompleted() ? "!" : "");
                     });
     },
     {{messages.target, R"([1, {"id": 7, "ts": 2}])", ".mainTarget.ts=2", "all done 1, "},
      {messages.quests, R"([{"al": [{"id": 1, "ic": 0.0}, {"id": 2, "ic": 1}]}])",
       R"(.mainQuest.al=[{"ic":0.0,"id":1},{"ic":1,"id":2}])", "all done 1, 1 2!"},
      {messages.quests, "[{}]", "", "all done 1, 1 2!"}}},
    {"daily quests",
     {},
     [] {
         // The quests are sent without ids and get their position instead, hence 0:4 and 1:5.
         // Unlike the mails, they survive an empty list: the second message only sets the accepted
         // index, which was -1 before.
         ModelDailyQuest* daily = gameWorld()->getModelDailyQuest();
         return formatString("%d: ", daily->getAcceptedQuestIndex()) +
                join(daily->getCurrentCanChoiceQuestList(), [](const ModelDailyQuestData& quest) {
                    return formatString("%d:%d", quest.getId(), quest.getType());
                });
     },
     {{messages.dailyQuests, R"([{"cn": 1, "cl": [{"tp": 4}, {"tp": 5}]}])", "", "-1: 0:4 1:5"},
      {messages.dailyQuests, R"([{"ai": 1, "cl": []}])", "", "1: 0:4 1:5"}}},
    {"gifts",
     {},
     [] {
         // Gift bags may share an id, and both copies are kept. A gifts message without items
         // empties the list. The chest takes its values only when the first argument is 0, so [1,
         // 4, 999] leaves it at 3 and 900.
         ModelOnlineRewardData* chest = gameWorld()->getModelOnlineRewardData();
         return join(gameWorld()->getModelGiftBag()->getitems(),
                     [](const ModelGiftBagItem& bag) { return formatString("%d", bag.getId()); }) +
                formatString(", chest %d at %d", chest->getIndex(), chest->getTimestamp());
     },
     {{messages.gifts, R"([{"items": [{"id": 1}, {"id": 2}, {"id": 1}]}])", "", "1 2 1, chest 0 at 0"},
      {messages.onlineChest, "[0, 3, 900]", "", "1 2 1, chest 3 at 900"},
      {messages.onlineChest, "[1, 4, 999]", "", "1 2 1, chest 3 at 900"},
      {messages.gifts, "[{}]", "", ", chest 3 at 900"}}},
    {"arena and ranking",
     {".arena.cr", ".arena.es", ".rankList.hrl", ".rankList.mr"},
     [] {
         // Covers two models, the arena and the ranking list, whose own place comes from er. A
         // null cr counts as not sent: the place stays 12 and no change is reported, though the
         // empty es in the same message does clear the enemies.
         return formatString("%d, %d enemies, own %d", gameWorld()->getModelArena()->getCurrentRanking(),
                             gameWorld()->getModelArena()->getEnemies().size(),
                             gameWorld()->getModelRankingList()->getPlayer().getRankingId());
     },
     {{messages.arena, R"([0, {"cr": 12, "es": [{"pid": 5}]}])", R"(.arena.es=[{"pid":5}] .arena.cr=12)",
       "12, 1 enemies, own 0"},
      {messages.arena, R"([1, {"cr": 1}])", "", "12, 1 enemies, own 0"},
      {messages.arena, R"([0, {"es": [], "cr": null}])", ".arena.es=[]", "12, 0 enemies, own 0"},
      {messages.arenaRanks, R"([{"hrl": [], "mr": {"er": 350}}])",
       R"(.rankList.hrl=[] .rankList.mr={"er":350})", "12, 0 enemies, own 350"}}},
    {"shop and lottery",
     {".shop.nl", ".shop.cd"},
     [] {
         // The lottery reply has no result in front: 3 and 1800 are both values, so the 3 must not
         // be taken for a refusal as in other messages.
         ModelCJ* lottery = gameWorld()->getModelCJ();
         return formatString("%d, %d and %d draws",
                             gameWorld()->getModelShopModelData()->getShopItemNumListItem(1),
                             lottery->getcj_time(), lottery->getcj_RemainTime());
     },
     {{messages.gearShop, R"([{"nl": [1, 2]}])", ".shop.nl=[1,2]", "2, 0 and 0 draws"},
      {messages.lottery, "[3, 1800]", "", "2, 3 and 1800 draws"}}},
    {"activities",
     {},
     [] {
         // The last reply carries one list of claimed recharges per kind. With [[60, 300], [60]],
         // 300 is found in list 0 but not in list 1, and asking for list 2, which was not sent,
         // must simply give false.
         ModelBrightActiveMgr* activities = gameWorld()->getModelBrightActiveMgr();
         std::string text = formatString("%d days, ", activities->getLoginDays());
         // The claimed days come as bits, the lowest for the first day: 5 is binary 101, which
         // gives days 0 and 2 and so "1010000".
         for (int day = 0; day < 7; ++day) text += activities->isDayClaimed(day) ? "1" : "0";
         return text + formatString(", %d%d%d", activities->checkEsixts(0, 300),
                                    activities->checkEsixts(1, 300), activities->checkEsixts(2, 60));
     },
     {{messages.loginDays, "[0, 3, 5]", "", "3 days, 1010000, 000"},
      {messages.loginDays, "[1, 4, 7]", "", "3 days, 1010000, 000"},
      {messages.recharges, "[[60, 300], [60]]", "", "3 days, 1010000, 100"}}},
};

} // namespace

// All scripts run in one host, so what one tells about the player is still there for the next.
TEST(ModelsWorld, messages) {
    const Host host;
    // Made before the first step, so that the player's data has a holder when the local map script
    // sends a player message and then expects the banner and greeting to be taken from it.
    gameWorld()->getModelPlayerInfo();
    for (const Script& script : kScripts) play(script);
}

// Runs the same table through spoil in a host of its own, so nothing is left over from the scripts
// played above. A new script is covered here as soon as it is in the table.
TEST(ModelsWorld, brokenMessages) {
    const Host host;
    for (const Script& script : kScripts) spoil(script);
}

// Checks what the models send, each request written as its name and arguments. The expectations
// follow the order of sending, so a request too many would also upset the next check.
TEST(ModelsWorld, requests) {
    Host host;
    Requests requests(host);

    // What a model asks when it is made, after those that it needs.
    gameWorld()->getModelPlayerInfo();
    EXPECT_EQ(requests.get(1), "hour []");
    // The player's data must be in place before the campaign model is made, since making it sends
    // requests at once.
    receiveArguments(messages.player, R"([{"gs": 2500, "kid": 1}])");
    gameWorld()->getModelWarpath();
    // Four requests come from models that the campaign needs, and its own two for maps 1 and 2
    // come last.
    EXPECT_EQ(requests.get(6), "sciences [] gear [] heroes [] formations [] campaignMap [1] campaignMap [2]");
    // Two wins on map 7 must ask for that map just once; the second comes while the first request
    // is still unanswered.
    for (const char* const beaten : {R"([7, 7001, {"id": 7001, "sl": 1}, 0])", // won on a map that isn't held
                                     R"([7, 7002, {"id": 7002, "sl": 1}, 0])"})
        receiveArguments(messages.armyBeaten, beaten);
    EXPECT_EQ(requests.get(1), "campaignMap [7]");
    gameWorld()->getModelSeigeBoost();
    gameWorld()->getModelKingCompetition();
    EXPECT_EQ(requests.get(2), "world [] throne [1]");

    // What is more than passing on the arguments.
    ModelTeam* team = gameWorld()->getModelTeam();
    // The first call asks for the corps' teams alone, because no team is known yet. After
    // setTeamId(0) the second call asks for the team as well: 0 is a valid team id, and only a
    // negative one such as the initial -1 means none.
    team->setCropId(3005);
    team->requestTeam();
    team->setTeamId(0);
    team->requestTeam();
    EXPECT_EQ(requests.get(3), "raidTeams [2,3005] raidTeams [2,3005] raidTeam [0]");

    // Builds fifty member records, a full page, with a comma before every one but the first so
    // that the list stays valid JSON.
    std::string rows;
    for (int i = 1; i <= 50; ++i) rows += formatString(R"(%s{"pi": %d})", i > 1 ? "," : "", i);
    ModelLegion* legion = gameWorld()->getModelLegion();
    // Positions 1 to 50 of 80 leave more to fetch, which is what lets the next call send a
    // request.
    receiveArguments(messages.legionMembers, formatString("[0, 1, 50, 80, [%s]]", rows));
    // Asks for the page behind the 50 members held. The range is a whole page, 51 to 100, although
    // there are only 80 members.
    legion->requestMemberInfo(50);
    gameWorld()->getModelWorld()->requestSelectKindom(1);
    gameWorld()->getModelResource()->requestMineAttack(2, 7, false);
    GuideProgressMgr::shared()->setFinish("200001", GuideProgressMgr::Step);
    EXPECT_EQ(requests.get(4),
              R"(legionMembers [0,51,100] joinKingdom [1,1] takeMine [2,7,false] finishLesson ["200001",1])");
}

// Checks how rows of the game's tables are looked up, filtered and joined with data from the
// server. The models are made first, and the small tables are added afterwards, each before the
// lookup that reads it.
TEST(ModelsWorld, tables) {
    const Host host;
    ModelWarpath* warpath = gameWorld()->getModelWarpath(); // and all that it needs
    // The expected texts are looked up by key, so that the test holds whatever their wording is.
    const std::string seldom = text("ModelTeamRaw_SmallProbability"),
                      often = text("ModelTeamRaw_HighProbability");
    Tables tables;
    const auto name = [](const auto& row) { return row.getName(); };

    // Armies of type 3 are left out of this list. C has no type at all and stays, so an absent
    // type must not be read as 3.
    tables.add("wm_2.json",
               R"({"armyDatas": [{"nam": "A", "type": 1}, {"nam": "B", "type": 3}, {"nam": "C"}]})");
    EXPECT_EQ(join(warpath->getWarpathRaw(2).getArmyDatas2(), name), "A C");
    // The two rates sit on either side of the limit: 0.3 itself still counts as small, 0.31 is
    // high.
    tables.add("tm_1.json", R"({"dropRates": [0.3]})");
    tables.add("tm_2.json", R"({"dropRates": [0.31]})");
    EXPECT_EQ(gameWorld()->getModelTeam()->getTeamRaw(1).getDropRateDes(), seldom);
    EXPECT_EQ(gameWorld()->getModelTeam()->getTeamRaw(2).getDropRateDes(), often);
    // Rows are found by id and not by position: 2 is the second row here. An id that no row has
    // gives an empty row, not an error.
    tables.add("seige.json", R"([{"id": 4, "name": "D"}, {"id": 2, "name": "E"}])");
    EXPECT_EQ(ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(2).getName(), "E");
    EXPECT_EQ(ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(0).getName(), "");

    // The counts come in the order of the equipment's ids.
    tables.add("itemlist.json", R"([{"equimentRawId": 30, "comeOutLevel": 5}, {"equimentRawId": 10, "id": 20},
        {"equimentRawId": 20, "comeOutLevel": 6}])");
    // The goods row for equipment 10 also has the id 20. The two names differ so that a mix-up of
    // the two links would show.
    tables.add("eq_10.json", R"({"name": "Spear"})");
    tables.add("eq_20.json", R"({"name": "Balm"})");
    receiveArguments(messages.gearShop, "[]");
    // Lists the goods open at a level as equipment id and count, in the order of the table.
    const auto goods = [](int level) {
        return join(gameWorld()->getModelShopModelData()->getVisibleShopItemList(level),
                    [](const ModelShopItemData& good) {
                        const ModelShopItemRawData& row = good.getShopItemRawData();
                        return formatString("%d:%d", row.getEquipmentRawId(), good.getCurNum());
                    });
    };
    // Equipment 20 needs level 6 and is hidden at 5. Equipment 10 has no level and is open from
    // the start. No counts have come yet, so both read 0.
    EXPECT_EQ(goods(5), "30:0 10:0");
    receiveArguments(messages.gearShop, R"([{"nl": [5, 6, 7]}])");
    // By rising id the counts 5, 6 and 7 belong to 10, 20 and 30, while the goods keep the table's
    // order, with 30 first.
    EXPECT_EQ(goods(6), "30:7 10:5 20:6");
    // At level 0 only equipment 10 is open, so the first entry is the spear. It is held as a copy
    // and doesn't depend on the list staying alive.
    const ModelShopItemData spear = gameWorld()->getModelShopModelData()->getVisibleShopItemList(0)[0];
    EXPECT_EQ(spear.getShopItemRawData().getEquipmentRawData().getName(), "Spear");
    EXPECT_EQ(spear.getShopItemRawData().getEquipmentToolsData().getName(), "Balm");
    receiveArguments(messages.gearShop, R"([{"nl": [0]}])"); // tells of the spear alone
    // Goods that the short list doesn't reach must not pass for sold out; only the spear, with its
    // explicit 0, does.
    EXPECT_EQ(std::ranges::count_if(gameWorld()->getModelShopModelData()->getVisibleShopItemList(6),
                                    &ModelShopItemData::isSoldOut),
              1);

    // The table repeats ID 1 and leaves out EquID1 for ID 2. Gold 5 shows that the first row with
    // an id wins, and the second row answers 501, the equipment of the row before it. An unknown
    // id gives 0 and does not inherit 501.
    tables.add("lottery.json", R"([{"ID": 1, "EquID1": 501, "Gold": 5}, {"ID": 2, "Gold": 0}, {"ID": 1}])");
    tables.add("lotteryreward.json", R"([{"ID": 1, "Num": 2}, {"ID": 2, "Num": 3}, {"ID": 3, "Num": 2}])");
    EXPECT_EQ(gameWorld()->getModelCJ()->getListByID(1).getGold(), 5);
    EXPECT_EQ(gameWorld()->getModelCJ()->getListByID(2).getEquID(), 501);
    EXPECT_EQ(gameWorld()->getModelCJ()->getListByID(9).getEquID(), 0);
    // Num is no unique key: every row with it is returned, in the table's order.
    EXPECT_EQ(join(gameWorld()->getModelCJRule()->getListByNum(2),
                   [](const ModelCJRuleItem& rule) { return formatString("%d", rule.getId()); }),
              "1 3");
}

TEST(ModelsWorld, tutorial) {
    const Host host;
    gameWorld()->getModelPlayerInfo();
    Tables tables;
    // Steps 9 and 10010 start on event 4, step 8 starts again on it, and step 7 names no event.
    tables.add("guide_ios.json", R"({"guideData": [{"ID": 9, "TriggerEventId": 4}, {"ID": 7},
        {"ID": 10010, "TriggerEventId": 4, "ArrowX2": 3}, {"ID": 8, "AgainEventId": 4}]})");
    const ModelGuide::Steps& steps = gameWorld()->getModelGuide()->getStartedBy(4);
    // Both kinds of start are found together. The ids are ordered as text, so 10010 comes before 8
    // and 9.
    EXPECT_EQ(join(steps, [](const auto* step) { return convertToString(step->getid_()); }), "10010 8 9");
    // Stops the test here if nothing was found, as the next line indexes the first step.
    ASSERT_FALSE(steps.empty());
    // Arrows count from 0 while the table's fields count from 1, so arrow 1 reads ArrowX2.
    EXPECT_EQ(steps[0]->getArrow(1).x, 3);
    // Event 0 must start nothing. Otherwise step 7, which names no event, would match it.
    EXPECT_TRUE(gameWorld()->getModelGuide()->getStartedBy(0).empty());

    GuideProgressMgr* const progress = GuideProgressMgr::shared();
    // Progress is unknown until a player message brings guide_data, which is different from known
    // with nothing finished.
    EXPECT_FALSE(progress->isKnown());
    receiveArguments(messages.player, R"([{"guide_data": {"guide": ["", "7"], "juqing": ["9"]}}])");
    EXPECT_TRUE(progress->isKnown() && progress->getIsFinish("7", GuideProgressMgr::Step));
    // The list from the server may hold empty entries; they must not make a step without an id
    // look finished.
    EXPECT_FALSE(progress->getIsFinish("", GuideProgressMgr::Step));
    progress->setFinish("9", GuideProgressMgr::Step);
    EXPECT_TRUE(progress->getIsFinish("9", GuideProgressMgr::Step));
    // Steps and talks are kept apart: finishing step 9 doesn't finish talk 9.
    EXPECT_FALSE(progress->getIsFinish("9", GuideProgressMgr::Talk));
}

// Screens open or change on these, when the model is ready.
TEST(ModelsWorld, localMessages) {
    Host host;
    // Both models are made before any message arrives, as they have to be there to take the
    // replies and announce them.
    ModelGiftBag* strip = gameWorld()->getModelGiftBag();
    gameWorld()->getModelMineFightRewardRank();
    // Stands in for a screen. The gift handler reads the model and not the message, so "4 gifts"
    // proves that the model was filled before the screen heard of it.
    struct Screen : engine::Object {
        void giftsChanged() {
            heard += formatString("%d gifts ", gameWorld()->getModelGiftBag()->getitems().size());
        }
        void warIsOver() { heard += "war"; }
        std::string heard;
        // Declared last, so it is destroyed first, while the object and the text that its handlers
        // use still exist.
        ViewNotify notify;
    } screen;
    screen.notify.addObserver(LocalMessage::GiftsChanged, &screen, &Screen::giftsChanged,
                              LocalMessage::OpenMineResults, &screen, &Screen::warIsOver);
    receiveArguments(messages.gifts, R"([{"items": [{"id": 1}, {"id": 2}, {"id": 3}, {"id": 1}]}])");
    receiveArguments(messages.mineResults, "[{}]");
    // What the screen has heard is checked only after the stage has moved on by one step.
    host.stage.step(0.1f);
    EXPECT_EQ(screen.heard, "4 gifts war");

    // Removes only the first bag with the id: 1 2 3 1 becomes 2 3 1. The id 9, which no bag has,
    // changes nothing.
    strip->delFromLst(1);
    strip->delFromLst(9);
    EXPECT_EQ(
        join(strip->getitems(), [](const ModelGiftBagItem& bag) { return convertToString(bag.getId()); }),
        "2 3 1");
}

// What the screens fetch from the web services.
TEST(ModelsWorld, documents) {
    const Host host;
    ModelHelpSystem* help = ModelHelpSystem::shared();
    help->load(json::parse(R"({"systemname": "Castle", "helpDates": [{"theme": "A"}, {"theme": "B"}]})"));
    EXPECT_EQ(join(help->getTopics(), [](const ModelHelp& topic) { return topic.getTitle(); }), "A B");
    // A document that can't be read keeps the title but leaves no topics, hence "Castle0".
    help->load(json::parse("no JSON"));
    EXPECT_EQ(help->getSystem_Title() + formatString("%d", help->getTopics().size()), "Castle0");

    ModelQuestion::shared()->load(json::parse(R"([{"qc": "Why?", "tp": 3}])"));
    // An empty value keeps the questions, while the empty array below clears them: a failed fetch
    // differs from an answer without questions.
    ModelQuestion::shared()->load({});
    EXPECT_EQ(ModelQuestion::shared()->getmodelQuestionList().at(0).getTotalPage(), 3);
    ModelQuestion::shared()->load(Json::arrayValue);
    EXPECT_TRUE(ModelQuestion::shared()->getmodelQuestionList().empty());

    ModelChargeGift bag;
    // An entry of eq is read by position, with the item's id first.
    bag.load(json::parse(R"({"sl": 5, "eq": [[2011, 3]]})"));
    EXPECT_EQ(bag.geteqItem(0).getitemId(), 2011);

    ModelBrightActiveMgr* activities = gameWorld()->getModelBrightActiveMgr();
    activities->loadBrightData(json::parse(R"({"activeDatas": [{"id": 4, "title": "Sale"}]})"));
    EXPECT_EQ(activities->getactiveDatasItem(0).gettitle(), "Sale");
    activities->loadRewardData(json::parse(R"([{"Id": 1, "Gem": 5}])"));
    activities->loadRechargeData(json::parse(R"([{"Price": 60}])"));
    // One sum checks two lists, 5 from the login reward and 60 from the recharge.
    EXPECT_EQ(activities->getLoginRewards().at(0).getgem() + activities->getRecharges().at(0).getprice(), 65);
    // Here an empty document does clear the list, unlike with the questions above, and isNew still
    // holds afterwards.
    activities->loadBrightData({});
    EXPECT_TRUE(activities->isNew() && activities->getactiveDatas().empty());
}
