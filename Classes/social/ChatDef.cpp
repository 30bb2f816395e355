/*
 * Puts the server's news into sentences from the text table. A message is a JSON array whose first
 * two places hold the channel and the kind, so the arguments are read from place 2 on, through
 * News. tell() picks the text by kind and leaves news that need a table or a choice to small
 * functions. An empty string means that there is nothing to say. getReport() finds the battle that
 * belongs to the same message, and getBroadCastContent() adds a mark to the words when there is
 * one.
 */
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
#include "rules/WarRules.h"

#include <climits>

namespace {

// The arguments of the news that is told.
struct News {
    // Only a reference: a News must not outlive the message it was made from.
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
    // Other codes, 3 among them, give no words.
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
    // An id of -205 means pieces of row 205, and place 5 is told with them. The lower bound keeps
    // INT_MIN out, whose absolute value does not fit into an int.
    const int id = std::max(news.number(3), -INT_MAX), source = news.number(4); // below 0: pieces of it
    if (source < 0 || source >= int(std::size(kSources))) return "";
    const ModelEquipmentRawData& row = item(std::abs(id));
    const std::string words = news.word(2) + text(kSources[source]) + row.getName();
    if (id < 0) return text("ChatDef_XfragmentsX", words, news.number(5));
    // Whole items are told of only in colours 3 to 5; pieces have returned above, whatever their
    // colour.
    switch (row.getColor()) {
    case 5: return text("ChatDef_XPurpleQualityTip", words);
    case 4: return text("ChatDef_XAnyCooler ", words);
    case 3: return words + "。";
    default: return "";
    }
}

std::string chiefDefeated(const News& news) {
    // Above 99 the chief is told of without a kingdom; 91 to 99, and 90 or less, name the kingdom
    // in different words. So 95 takes ChatDef_XDefeatedStateEnemies.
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
    // Places count from 1 and the table from 0: place 1 takes the first text, place 6 the last,
    // and others are not told.
    if (place < 1 || place > int(std::size(kPlaces))) return "";
    return text(kPlaces[place - 1], news.word(3), news.word(4));
}

std::string firstOnCampaign(const News& news) {
    const int id = news.number(3);
    if (id < 0 || id >= chat::kMapsInNews) return "";
    const ModelWarpathMapRaw& map = gameWorld()->getModelWarpath()->getWarpathRaw(id);
    const auto& armies = map.getArmyRawList();
    // An army that the map does not list is replaced by the one at 0, so that there is a name to
    // tell.
    const ModelWarpathArmyRaw* const army = armies.find(news.number(4));
    return text("ChatDef_FullServiceDevaluation", news.word(2), map.getName(),
                (army ? *army : armies.at(0)).getName());
}

std::string lotteryWon(const News& news) {
    return text("ChouJiangView_Tips_big_reward", news.word(2),
                gameWorld()->getModelCJ()->getListByID(news.number(3)).getRewardStr());
}

std::string kingdomWar(const News& news) {
    using enum kingdomwar::News;
    const int what = news.number(2);
    if (what == FirstWon)
        return text("KindomFightView_Brocast7", news.word(5), news.kingdom(3), news.kingdom(4));
    if (what == CrownWon)
        return text("KindomFightView_Brocast8", news.word(5), news.kingdom(3), news.kingdom(4), news.word(5));
    // The news from Lists up to FirstWon take no arguments, and their texts are numbered one
    // higher than the news: a 2 among them takes KindomFightView_Brocast3. A number outside has no
    // words.
    return what >= Lists && what < FirstWon ? text(formatString("KindomFightView_Brocast%d", what + 1)) : "";
}

// Each case relies on the places that its kind of message fills. A new kind needs its case here,
// and one in getReport() if it carries a battle.
std::string tell(int kind, const News& news) {
    const auto word = [&news](size_t place) { return news.word(place); };
    using enum chat::News;
    switch (kind) {
    case Unheard: return refusal(news);
    case Announcement: return "GM:" + word(2);
    case CastleBeaten: return text("ChatDef_DefeatedXReinX", word(2), word(3));
    case ItemFound: return itemObtained(news);
    case HostBeaten: return chiefDefeated(news);
    case NewSubject: return text("ChatDef_JoinCountry ", word(2), news.kingdom(3));
    case Joined: return text("ChatDef_JoinLegion", word(2));
    case NewLeader: return text("ChatDef_BecomeArmyChief", word(2));
    case Left: return text("ChatDef_LeftLegion", word(2));
    case EmblemRaised: return text("ChatDef_SpendingUpgrade ", word(2), news.number(3));
    case ArenaPlace: return risenInArena(news);
    case FirstVictory: return firstOnCampaign(news);
    case Marches: return text("ChatDef_CorpsAttackBegin", word(2), word(3));
    case PlaceTaken: return text("ChatDef_ReplaceQuality", word(2), word(3));
    case StormsFirst:
        return text("ChatDef_AttackCity20H", word(2), ServerConfigInfo::serverData.getTimeZone());
    case CityGivenUp: return text("ChatDef_AbandonCity", word(2), word(3));
    case Gathers: return text("ChatDef_15msBegin", word(2), word(3));
    case CityTaken: {
        // Place 5 is the city's row, not its name, and place 4 says whether it was captured.
        const auto& city = ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(news.number(5));
        return text(json::boolean(news.msg, 4) ? "ChatDef_CapturedXCity" : "ChatDef_FailedMissed", word(2),
                    word(3), city.getName());
    }
    case ThroneBets: return text("ChatDef_BetInKingship");
    case LoneKing: return text("ChatDef_NoRivalWarBecomeKing", word(2), news.kingdom(3));
    case ThroneOpen: return text("ChatDef_StatesSuccessorsReElection", news.kingdom(2), word(3));
    case NewPrince: return text("ChatDef_WinOver", word(2), word(3), news.prince(4));
    case DuelWon: return text("ChatDef_KingHegemonyVictory", word(2), word(3), news.kingdom(4));
    case DuelEven: return text("ChatDef_RegainBureau", word(2), word(3), news.kingdom(4));
    case NewKing:
        return text("ChatDef_UnstoppableKingThrone", word(2), word(3), word(4), word(5), news.kingdom(6));
    case BagOpened: return text("ChatDef_ReceveVipGift", word(2), news.number(3));
    case MinesOpen: return text("MineFight_TimeBegin");
    case RichVein: return text("MineFight_RichSilverMine");
    case FirstPrince: return text("ChatDef_CongratsTheFirstPrince", word(2), news.kingdom(3), news.prince(4));
    case ThroneContest: return text("ChatDef_ContendPrinceBegin");
    case LotteryWon: return lotteryWon(news);
    case KingdomWar: return kingdomWar(news);
    case GoldBought: return text("Chat_ShowChongTips", word(2));
    default: return "";
    }
}

} // namespace

std::string ChatDef::getBroadCastContent(int kind, const Json::Value& msg) {
    const std::string words = tell(kind, {msg});
    // Without words the message stays untold, even if it has a report.
    return words.empty() || getReport(kind, msg).empty() ? words : words + text("ChatDef_BattleReport");
}

std::string ChatDef::getReport(int kind, const Json::Value& msg) {
    using enum chat::News;
    // The report stands one place after the last argument that tell() reads: a duel uses 2 to 4
    // and has it at 5, a new king uses 2 to 6 and has it at 7. The kingdom war has one only from
    // FirstWon on, since the news before that bring no battle.
    switch (kind) {
    case ArenaPlace:
    case FirstVictory:
    case NewPrince:
    case DuelWon:
    case DuelEven: return json::text(msg, 5);
    case CityTaken: return json::text(msg, 6);
    case NewKing: return json::text(msg, 7);
    case KingdomWar: return json::integer(msg, 2) >= kingdomwar::FirstWon ? json::text(msg, 6) : "";
    default: return "";
    }
}
