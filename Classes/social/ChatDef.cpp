#include "Classes/social/ChatDef.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelCJ.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/TarroShare.h"
#include "rules/ChatLines.h"

#include <climits>

namespace {

// The arguments of the news that is told.
struct News {
    const Json::Value& msg;

    std::string word(size_t place) const { return json::line(msg, place); }
    int number(size_t place) const { return json::integer(msg, place); }
    std::string kingdom(size_t place) const { return TarroShare::getKingdomName(number(place)); }
    std::string prince(size_t place) const {
        return text(number(place) == 1 ? "ChatDef_LeftCrownPrince" : "ChatDef_RightCrownPrince");
    }
};

const ModelEquipmentRawData& item(int id) {
    return gameWorld()->getModelEquipment()->getEquipmentRaw(id);
}

std::string refusal(const News& news) {
    switch (news.number(2)) {
    case 1: return text("ChatDef_CanntFoundPlayers");
    case 2: return text("ChatDef_NotJoinedLegion ");
    case 4: return text("ChatDef_NojoinedNational ");
    default: return "";
    }
}

std::string itemObtained(const News& news) {
    constexpr const char* kSources[] = {"ChatDef_Campaign2Obtain ", "ChatDef_Delegate2Obtain ",
                                        "ChatDef_DailyTaskObtain", "ChatDef_Synthesized "};
    const int id = std::max(news.number(3), -INT_MAX), source = news.number(4); // below 0: pieces of it
    if (source < 0 || source >= int(std::size(kSources))) return "";
    const ModelEquipmentRawData& row = item(std::abs(id));
    const std::string words = news.word(2) + text(kSources[source]) + row.getName();
    if (id < 0) return text("ChatDef_XfragmentsX", words, news.number(5));
    switch (row.getColor()) {
    case 5: return text("ChatDef_XPurpleQualityTip", words);
    case 4: return text("ChatDef_XAnyCooler ", words);
    case 3: return words + "。";
    default: return "";
    }
}

std::string chiefDefeated(const News& news) {
    const int place = news.number(4);
    if (place > 99) return text("ChatDef_XDefeatedWorldPrincipalCulpritsX", news.word(2), news.word(5));
    return text(place > 90 ? "ChatDef_XDefeatedStateEnemies" : "ChatDef_XDefeatedCountryHostileForces",
                news.word(2), news.word(5), news.kingdom(3));
}

std::string risenInArena(const News& news) {
    constexpr const char* kPlaces[] = {"ChatDef_DefeatedTop",    "ChatDef_DefeatedSecond",
                                       "ChatDef_DefeatedThird",  "ChatDef_DefeatedFourth",
                                       "ChatDef_DefeatedFiffth", "ChatDef_SlightAdvantage"};
    const int place = news.number(2);
    if (place < 1 || place > int(std::size(kPlaces))) return "";
    return text(kPlaces[place - 1], news.word(3), news.word(4));
}

std::string firstOnCampaign(const News& news) {
    const int id = news.number(3);
    if (id < 0 || id >= chat::kMapsInNews) return "";
    const ModelWarpathMapRaw& map = gameWorld()->getModelWarpath()->getWarpathRaw(id);
    const auto& armies = map.getArmyRawList();
    const ModelWarpathArmyRaw* const army = armies.find(news.number(4));
    return text("ChatDef_FullServiceDevaluation", news.word(2), map.getName(),
                (army ? *army : armies.at(0)).getName());
}

std::string lotteryWon(const News& news) {
    return text("ChouJiangView_Tips_big_reward", news.word(2),
                gameWorld()->getModelCJ()->getListByID(news.number(3)).getRewardStr());
}

std::string kingdomWar(const News& news) {
    const int stage = news.number(2);
    if (stage == 6) return text("KindomFightView_Brocast7", news.word(5), news.kingdom(3), news.kingdom(4));
    if (stage == 7)
        return text("KindomFightView_Brocast8", news.word(5), news.kingdom(3), news.kingdom(4), news.word(5));
    return stage >= 0 && stage < 6 ? text(formatString("KindomFightView_Brocast%d", stage + 1)) : "";
}

std::string tell(int kind, const News& news) {
    const auto word = [&news](size_t place) { return news.word(place); };
    switch (kind) {
    case -1: return refusal(news);
    case 0: return "GM:" + word(2);
    case 1: return text("ChatDef_DefeatedXReinX", word(2), word(3));
    case 2: return itemObtained(news);
    case 3: return chiefDefeated(news);
    case 4: return text("ChatDef_JoinCountry ", word(2), news.kingdom(3));
    case 5: return text("ChatDef_JoinLegion", word(2));
    case 6: return text("ChatDef_BecomeArmyChief", word(2));
    case 7: return text("ChatDef_LeftLegion", word(2));
    case 8: return text("ChatDef_SpendingUpgrade ", word(2), news.number(3));
    case 9: return risenInArena(news);
    case 10: return firstOnCampaign(news);
    case 11: return text("ChatDef_CorpsAttackBegin", word(2), word(3));
    case 12: return text("ChatDef_ReplaceQuality", word(2), word(3));
    case 13: return text("ChatDef_AttackCity20H", word(2), ServerConfigInfo::serverData.getTimeZone());
    case 14: return text("ChatDef_AbandonCity", word(2), word(3));
    case 15: return text("ChatDef_15msBegin", word(2), word(3));
    case 16: {
        const auto& city = ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(news.number(5));
        return text(json::boolean(news.msg, 4) ? "ChatDef_CapturedXCity" : "ChatDef_FailedMissed", word(2),
                    word(3), city.getName());
    }
    case 17: return text("ChatDef_BetInKingship");
    case 18: return text("ChatDef_NoRivalWarBecomeKing", word(2), news.kingdom(3));
    case 19: return text("ChatDef_StatesSuccessorsReElection", news.kingdom(2), word(3));
    case 21: return text("ChatDef_WinOver", word(2), word(3), news.prince(4));
    case 22: return text("ChatDef_KingHegemonyVictory", word(2), word(3), news.kingdom(4));
    case 23: return text("ChatDef_RegainBureau", word(2), word(3), news.kingdom(4));
    case 24:
        return text("ChatDef_UnstoppableKingThrone", word(2), word(3), word(4), word(5), news.kingdom(6));
    case 26: return text("ChatDef_ReceveVipGift", word(2), news.number(3));
    case 27: return text("MineFight_TimeBegin");
    case 28: return text("MineFight_RichSilverMine");
    case 29: return text("ChatDef_CongratsTheFirstPrince", word(2), news.kingdom(3), news.prince(4));
    case 30: return text("ChatDef_ContendPrinceBegin");
    case 31: return lotteryWon(news);
    case 32: return kingdomWar(news);
    case 33: return text("Chat_ShowChongTips", word(2));
    default: return "";
    }
}

} // namespace

std::string ChatDef::getBroadCastContent(int kind, const Json::Value& msg) {
    const std::string words = tell(kind, {msg});
    return words.empty() || getReport(kind, msg).empty() ? words : words + text("ChatDef_BattleReport");
}

std::string ChatDef::getReport(int kind, const Json::Value& msg) {
    switch (kind) {
    case 9:
    case 10:
    case 21:
    case 22:
    case 23: return json::text(msg, 5);
    case 16: return json::text(msg, 6);
    case 24: return json::text(msg, 7);
    case 32: return json::integer(msg, 2) >= 6 ? json::text(msg, 6) : "";
    default: return "";
    }
}
