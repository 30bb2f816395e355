// Where a text names a figure or a hero by itself, is it the one by which the rules go?
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/models/OfficialDataManager.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CampaignRules.h"
#include "rules/ChatRules.h"
#include "rules/CityRules.h"
#include "rules/DailyQuestRules.h"
#include "rules/EquipmentRules.h"
#include "rules/EventRules.h"
#include "rules/LegionRules.h"
#include "rules/NameRules.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"
#include "rules/TrainingRules.h"
#include "rules/WarRules.h"
#include "rules/WritingRules.h"
#include "tests/host.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>
#include <vector>

namespace {

// Reads every run of digits as a number of its own, from left to right: "3 to 12" gives 3 and 12,
// "1,000" gives 1 and 0, and a minus or a point is passed over like any other character. Words
// without digits give an empty list.
std::vector<int> figuresIn(const std::string& words) {
    std::vector<int> figures;
    for (size_t at = 0; (at = words.find_first_of("0123456789", at)) != words.npos;) {
        size_t length = 0;
        // The cut begins at a digit, so stoi finds a number; one too large for an int makes it
        // throw. It puts into length how many digits it took, and the search goes on behind them.
        figures.push_back(std::stoi(words.substr(at), &length));
        at += length;
    }
    return figures;
}

} // namespace

TEST(Texts, NameTheFiguresOfTheRules) {
    const Stage stage;
    // The figures stand in the order in which the text names them, as whole lists are compared:
    // one too many in the text, one too few or two changed about fail. Where a text gives the
    // shortest and the longest, the shortest comes first here too. The digits in a key play no
    // part, and the blank at the end of one key belongs to it.
    const struct {
        const char* key;
        std::vector<int> figures;
    } kCases[] = {
        {"PlayerInfoView_ORDER_TIPS", {city::kOrderTime / 60}},
        {"CityPanelView_level16SureUpdate", {realm::kLastInPeace + 1}},
        {"TipMgr_general_world_invest_resp11", {realm::kInvestedADay}},
        {"LargeActivitiesView_Tips_LevyLow", {events::kSiege.level}},

        {"ArmyTrainningModeChoice_AdvancedMode4", {training::kModes[2].times}},
        {"ArmyTrainningModeChoice_PlatinumMode8", {training::kModes[3].times}},
        {"ArmyTrainningModeChoice_DiamondMode25", {training::kModes[4].times}},
        {"ArmyTrainningModeChoice_ExtremeMode100 ", {training::kModes[5].times}},
        {"ArmyTrainningView_EnhancedMode", {training::kModes[1].times}},
        {"ArmyTrainningView_AdvancedMode", {training::kModes[2].times}},
        {"ArmyTrainningView_PlatinumMode", {training::kModes[3].times}},
        {"ArmyTrainningView_DiamondMode", {training::kModes[4].times}},
        {"ArmyTrainningView_ExtremeMode", {training::kModes[5].times}},
        {"ArmyTrainningView_1HourFree", {training::kDurations[0].hours}},
        {"ArmyTrainningView_8H", {training::kDurations[1].hours}},
        {"ArmyTrainningView_12H", {training::kDurations[2].hours}},
        {"ArmyTrainningView_48H10GoldCoins", {training::kDurations[3].hours}},

        {"HeroNewView_OpenInherit_tips", {opening::kInheritance}},
        {"EuipUpdateList_updateByGold_Vip3", {equipment::kCertaintyVipLevel}},
        {"StrengthenView_StrengthenProbabilityVip", {equipment::kCertaintyVipLevel}},
        {"Show_wash_View_OpenVip2", {equipment::kAttributeVipLevels[1]}},
        {"Show_wash_View_OpenVip7", {equipment::kAttributeVipLevels[2]}},
        {"AppointView_dialog_tips1", {equipment::kDealsVipLevel}},
        {"DailyGoalList_RefreshDailyView_None_Vip", {daily::kRefreshVip}},

        {"TipMgr_legion_found_resp11", {legion::kFoundingMerit}},
        {"LegionMemberListNode_ContributionLT1000", {legion::kLeastGiven, legion::kSilverAPoint}},
        {"TipMgr_legion_promote_resp11", {legion::kLeastGiven, legion::kSilverAPoint}},
        {"SeigeCityForm_MoreThan10", {legion::kStorms}},
        {"KindomFightApplyListView_Tips", {kingdomwar::kRoom}},

        {"SelectNameView_NameTips", {naming::kShortest, naming::kLongest}},
        {"selectNameView_invalidOverMax", {naming::kLongest}},
        {"selectNameView_invalidOverMin", {naming::kShortest}},
        {"legion_legionNameRestrict", {legion::kLongestName}},
        {"LegionFoundLayer_LegionNameMaxLen6", {legion::kLongestName}},
        {"LegionListNode_LegioNameMT6", {legion::kLongestName}},
        {"legion_legionDeclarationRestrict", {legion::kLongestWords}},
        {"LegionFoundLayer_LegionDeclarationMaxLen40", {legion::kLongestWords}},
        {"LegionListNode_LegionDeclarationMT40", {legion::kLongestWords}},
        {"LegionMailToAllLayer_EmailContentLT140", {legion::kLongestMail}},
        {"ChatRoomView_SpeakNoMoreThan50Words", {chat::kLongest}},
        {"LocalMapCityForm_MsgContent", {writing::kLongestGreeting}},
        {"MailView_ContentNumLimit", {writing::kLongestLetter}},
        {"QuestionPost_NumberLimit", {writing::kLongestQuestion}},
    };
    for (const auto& [key, figures] : kCases) EXPECT_EQ(figuresIn(text(key)), figures) << key;
}

// An office of his kingdom brings them, and no commander whom anybody can beat.
TEST(Texts, PromiseHeroesWhomOnlyOneKingdomHas) {
    const Host host;
    // The place in this list is also the kingdom's place in an office's list of heroes, so the
    // order here must stay that of the offices.
    constexpr const char* kKeys[] = {"CountryChooseView_OnlyWei", "CountryChooseView_OnlyShu",
                                     "CountryChooseView_OnlyWu"};
    // The leaders of all armies of the commander's type, on the maps from 0 to kLastMap, that one
    // included. They are kept by name and not by id, since the texts hold names only.
    std::vector<std::string> beaten;
    for (int map = 0; map <= ModelWarpath::kLastMap; ++map) {
        for (const ModelWarpathArmyRaw& army :
             gameWorld()->getModelWarpath()->getWarpathRaw(map).getArmyRawList()) {
            if (army.getType() == campaign::kCommander)
                beaten.push_back(
                    gameWorld()->getModelGeneral()->getHeroRaw(army.getLeaderGeneralRawId()).getName());
        }
    }
    for (size_t kingdom = 0; kingdom < std::size(kKeys); ++kingdom) {
        const std::string words = text(kKeys[kingdom]);
        // The names follow the first colon. Without one, find gives npos, which plus 1 is 0, and
        // the whole text is read as names.
        std::istringstream names(words.substr(words.find(':') + 1));
        for (std::string name; std::getline(names, name, ',');) {
            // Takes off the blank after the colon or comma: " A, B" is split into " A" and " B",
            // which become "A" and "B". It takes off the first character whatever it is, so a text
            // without these blanks would lose a letter of each name.
            name.erase(0, 1);
            // The hero must stand once in the office's list, and at this kingdom's place: an
            // office that gives him to two kingdoms doesn't count. The count comes first, so no
            // place is looked up in an office that doesn't name him. One fitting office is enough.
            const auto brings = [&](const ModelOfficialRaw& office) {
                const auto& heroes = office.getAddCanRecruitGeneralName();
                return std::ranges::count(heroes, name) == 1 && heroes[kingdom] == name;
            };
            EXPECT_TRUE(std::ranges::any_of(OfficialDataManager::shared()->getOfficialDataArray(), brings))
                << name;
            EXPECT_FALSE(std::ranges::count(beaten, name)) << name;
        }
    }
}
