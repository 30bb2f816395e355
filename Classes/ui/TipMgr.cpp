/*
 * Turns a reply's id and status into words for the player. The table gives a reply its key
 * pattern, find() fills in the status and a variant digit until the text table has such a key, and
 * getTip() puts the reply's other arguments into the text that was found. Nothing is remembered
 * between calls, and a status without a text ends as an empty string.
 */
#include "Classes/ui/TipMgr.h"

#include "engine/base/json.h"
#include "rules/Messages.h"

#include <vector>

namespace {

struct Request {
    ReplyId reply;
    const char* key; // of its texts: for the status and one more digit
};
// The order matters where a reply stands here more than once. For acceptApplicant the keys of
// "TipMgr_legion_cancel_apply_resp%s" are tried first and those of
// "TipMgr_legion_acceptApply_resp%s" only if none of them has a text. A reply that is missing here
// can still get the text for status -1, but no other.
constexpr Request kRequests[] = {
    {messages.checkName, "TipMgr_create_checkRoleName_resp%s"},
    {messages.choosePortrait, "TipMgr_reset_role_head_resp%s"},
    {messages.strengthen, "TipMgr_equipment_upgrade_resp%s"},
    {messages.weaken, "TipMgr_equipment_degrade_resp%s"},
    {messages.sellGear, "TipMgr_equipment_sell_resp%s"},
    {messages.buyStorePlace, "TipMgr_equipment_enlarge_resp%s"},
    {messages.collectGear, "TipMgr_equipment_draw_resp%s"},
    {messages.employMerchant, "TipMgr_Delegate_delegate_resp%s"},
    {messages.buyGear, "TipMgr_Shop_buy_resp%s"},
    {messages.attackArmy, "TipMgr_chanllenge_resp%s"},
    {messages.mapEntered, "TipMgr_warpath_enter_resp%s"},
    {messages.putOn, "TipMgr_hero_equip_mount_resp%s"},
    {messages.takeOff, "TipMgr_hero_equip_unmount_resp%s"},
    {messages.recruitHero, "TipMgr_hero_enlist_resp%s"},
    {messages.dismissHero, "TipMgr_hero_unlist_resp%s"},
    {messages.heroPlaceBought, "TipMgr_hero_add_hero_position_resp%s"},
    {messages.chooseFormation, "TipMgr_hero_set_default_formation_resp%s"},
    {messages.educate, "TipMgr_hero_roll_point_resp%s"},
    {messages.raiseScience, "TipMgr_hero_science_upgrade_resp%s"},
    {messages.train, "TipMgr_hero_train_train_resp%s"},
    {messages.changeTraining, "TipMgr_hero_train_change_train_type_resp%s"},
    {messages.drill, "TipMgr_hero_train_hard_train_resp%s"},
    {messages.buyTrainingPlace, "TipMgr_hero_train_buy_train_position_resp%s"},
    {messages.rebirth, "TipMgr_hero_train_reborn_resp%s"},
    {messages.moveCastle, "TipMgr_general_world_migrate_resp%s"},
    {messages.invest, "TipMgr_general_world_invest_resp%s"},
    {messages.joinKingdom, "TipMgr_general_world_select_kindom_resp%s"},
    {messages.raiseBuilding, "TipMgr_mainCastle_upgrade_resp%s"},
    {messages.changeBanner, "TipMgr_local_change_flag_resp%s"},
    {messages.changeGreeting, "TipMgr_local_change_leave_words_resp%s"},
    {messages.attackCastle, "TipMgr_local_attack_player_resp%s"},
    {messages.takeFarm, "TipMgr_resource_farmland_attack_resp%s"},
    {messages.rushFarm, "TipMgr_resource_farmland_rushHarvest_resp%s"},
    {messages.leaveFarm, "TipMgr_resource_farmland_gaveUp_resp%s"},
    {messages.takeMine, "TipMgr_resource_silvermine_attack_resp%s"},
    {messages.rushMine, "TipMgr_resource_silvermine_rushHarvest_resp%s"},
    {messages.leaveMine, "TipMgr_resource_silvermine_gaveUp_resp%s"},
    {messages.conscriptFreely, "TipMgr_conscription_freeConscript_resp%s"},
    {messages.buyFood, "TipMgr_foodMarket_buy_resp%s"},
    {messages.sellFood, "TipMgr_foodMarket_sell_resp%s"},
    {messages.buyFoodSecretly, "TipMgr_foodMarket_blackmarketBuy_resp%s"},
    {messages.levy, "TipMgr_tax_impose_resp%s"},
    {messages.forceLevy, "TipMgr_tax_forceImpose_resp%s"},
    {messages.writeMail, "TipMgr_mail_sendToPlayer_resp%s"},
    {messages.acceptDailyQuest, "TipMgr_dailyQuest_accept_resp%s"},
    {messages.riseInOffice, "TipMgr_office_levelUp_resp%s"},
    {messages.drawSalary, "TipMgr_office_drawSalary_resp%s"},
    {messages.foundLegion, "TipMgr_legion_found_resp%s"},
    {messages.applyToLegion, "TipMgr_legion_apply_resp%s"},
    {messages.withdrawApplication, "TipMgr_legion_cancel_apply_resp%s"},
    {messages.leaveLegion, "TipMgr_legion_quit_resp%s"},
    {messages.raiseEmblem, "TipMgr_legion_upgradeLogo_resp%s"},
    {messages.leaveWord, "TipMgr_legion_changeLeaveWords_resp%s"},
    {messages.riseInLegion, "TipMgr_legion_promote_resp%s"},
    {messages.donate, "TipMgr_legion_donate_resp%s"},
    {messages.donationChosen, "TipMgr_legion_setDefaultDonate_resp%s"},
    {messages.acceptApplicant, "TipMgr_legion_cancel_apply_resp%s"},
    {messages.acceptApplicant, "TipMgr_legion_acceptApply_resp%s"},
    {messages.refuseApplicant, "TipMgr_legion_cancel_apply_resp%s"},
    {messages.expelMember, "TipMgr_legion_kickOut_resp%s"},
    {messages.handOverLegion, "TipMgr_legion_switchLeader_resp%s"},
    {messages.declareLegion, "TipMgr_legion_changeDeclaration_resp%s"},
    {messages.writeToLegion, "TipMgr_legion_mail_resp%s"},
    {messages.expelled, "TipMgr_legion_beKicked_resp%s"},
    {messages.endCooldown, "TipMgr_cd_clear_resp%s"},
    {messages.foundTeam, "TipMgr_team_found_resp%s"},
    {messages.disbandTeam, "TipMgr_team_disband_resp%s"},
    {messages.joinTeam, "TipMgr_team_join_resp%s"},
    {messages.leaveTeam, "TipMgr_team_leave_resp%s"},
    {messages.expelFromTeam, "TipMgr_team_kick_resp%s"},
    {messages.placeInTeam, "TipMgr_team_setMemberPosition_resp%s"},
    {messages.attackAsTeam, "TipMgr_team_attack_resp%s"},
};

} // namespace

// Status -1 means the same for every reply and is answered before the table is searched, so a key
// for -1 in one request's own pattern would not be reached.
std::string TipMgr::find(ReplyId reply, int status) {
    const LangBundleMgr* texts = LangBundleMgr::shared();
    if (status == -1) return texts->getValue("TipMgr_IllegalOpt");
    // A minus sign becomes an underscore: status 2 gives "2" and status -3 gives "_3". Widening to
    // 64 bits first keeps std::abs defined for the lowest int, too.
    const std::string number = engine::format(status < 0 ? "_%d" : "%d", std::abs(int64_t(status)));
    for (const Request& request : kRequests) {
        if (request.reply != reply) continue;
        // The variant digit comes last, so status 2 looks for the endings "20", "21" and "22" and
        // takes the first that has a text. If none has one, the search goes on with later rows for
        // the same reply.
        for (const char* variant : {"0", "1", "2"}) {
            const std::string key = engine::format(request.key, number + variant);
            if (texts->has(key)) return texts->getValue(key);
        }
    }
    return "";
}

// The element at index 0 is the status and selects the text; those from index 1 on fill its
// placeholders in the order in which they came.
std::string TipMgr::getTip(ReplyId reply, const Json::Value& arguments) {
    const Json::Value& status = json::element(arguments, 0);
    // A status that is missing or is a string, even "2", gives no text instead of an error.
    if (!status.isInt()) return "";

    // This owns the converted strings until formatList() has run. It gets its full size at once,
    // so it doesn't grow in the loop and move strings that have already been handed on; the place
    // at index 0 stays empty, as the status is no value for the text.
    std::vector<std::string> texts(arguments.size());
    std::vector<engine::FormatArgument> values;
    for (Json::ArrayIndex i = 1; i < arguments.size(); ++i) {
        const Json::Value& value = arguments[i];
        if (value.isNumeric()) {
            // Numbers are passed on as double, whole ones included, so the texts' placeholders
            // have to suit that.
            values.emplace_back(value.asDouble());
        } else {
            values.emplace_back(texts[i] = json::text(value));
        }
    }
    return engine::formatList(find(reply, status.asInt()), values.data(), values.size());
}
