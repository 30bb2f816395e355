// Where a text names a figure by itself, is it the one by which the rules go?
#include "Classes/runtime/LangBundleMgr.h"
#include "rules/ChatRules.h"
#include "rules/CityRules.h"
#include "rules/DailyQuestRules.h"
#include "rules/EquipmentRules.h"
#include "rules/EventRules.h"
#include "rules/LegionRules.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"
#include "rules/TrainingRules.h"
#include "rules/WarRules.h"
#include "rules/WritingRules.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

std::vector<int> figuresIn(const std::string& words) {
    std::vector<int> figures;
    for (size_t at = 0; (at = words.find_first_of("0123456789", at)) != words.npos;) {
        size_t length = 0;
        figures.push_back(std::stoi(words.substr(at), &length));
        at += length;
    }
    return figures;
}

} // namespace

TEST(Texts, NameTheFiguresOfTheRules) {
    const Stage stage;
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
