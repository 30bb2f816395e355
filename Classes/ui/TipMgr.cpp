#include "Classes/ui/TipMgr.h"

#include "engine/base/json.h"

#include <vector>

namespace {

struct Request {
    int replyId;
    const char* key; // of its texts: for the status and one more digit
};
constexpr Request kRequests[] = {
    {10204, "TipMgr_create_checkRoleName_resp%s"},
    {10205, "TipMgr_reset_role_head_resp%s"},
    {10501, "TipMgr_equipment_upgrade_resp%s"},
    {10502, "TipMgr_equipment_degrade_resp%s"},
    {10503, "TipMgr_equipment_sell_resp%s"},
    {10505, "TipMgr_equipment_enlarge_resp%s"},
    {10506, "TipMgr_equipment_draw_resp%s"},
    {10510, "TipMgr_Delegate_delegate_resp%s"},
    {10513, "TipMgr_Shop_buy_resp%s"},
    {10601, "TipMgr_chanllenge_resp%s"},
    {10603, "TipMgr_warpath_enter_resp%s"},
    {10804, "TipMgr_hero_equip_mount_resp%s"},
    {10805, "TipMgr_hero_equip_unmount_resp%s"},
    {10811, "TipMgr_hero_enlist_resp%s"},
    {10812, "TipMgr_hero_unlist_resp%s"},
    {10813, "TipMgr_hero_add_hero_position_resp%s"},
    {10815, "TipMgr_hero_set_default_formation_resp%s"},
    {10817, "TipMgr_hero_roll_point_resp%s"},
    {10820, "TipMgr_hero_science_upgrade_resp%s"},
    {10821, "TipMgr_hero_train_train_resp%s"},
    {10824, "TipMgr_hero_train_change_train_type_resp%s"},
    {10826, "TipMgr_hero_train_hard_train_resp%s"},
    {10827, "TipMgr_hero_train_buy_train_position_resp%s"},
    {10828, "TipMgr_hero_train_reborn_resp%s"},
    {10902, "TipMgr_general_world_migrate_resp%s"},
    {10903, "TipMgr_general_world_invest_resp%s"},
    {10904, "TipMgr_general_world_select_kindom_resp%s"},
    {11003, "TipMgr_mainCastle_upgrade_resp%s"},
    {11101, "TipMgr_local_change_flag_resp%s"},
    {11102, "TipMgr_local_change_leave_words_resp%s"},
    {11103, "TipMgr_local_attack_player_resp%s"},
    {11201, "TipMgr_resource_farmland_attack_resp%s"},
    {11202, "TipMgr_resource_farmland_rushHarvest_resp%s"},
    {11203, "TipMgr_resource_farmland_gaveUp_resp%s"},
    {11204, "TipMgr_resource_silvermine_attack_resp%s"},
    {11205, "TipMgr_resource_silvermine_rushHarvest_resp%s"},
    {11206, "TipMgr_resource_silvermine_gaveUp_resp%s"},
    {11302, "TipMgr_conscription_freeConscript_resp%s"},
    {11304, "TipMgr_foodMarket_buy_resp%s"},
    {11305, "TipMgr_foodMarket_sell_resp%s"},
    {11306, "TipMgr_foodMarket_blackmarketBuy_resp%s"},
    {11309, "TipMgr_tax_impose_resp%s"},
    {11310, "TipMgr_tax_forceImpose_resp%s"},
    {11404, "TipMgr_mail_sendToPlayer_resp%s"},
    {11501, "TipMgr_dailyQuest_accept_resp%s"},
    {11600, "TipMgr_office_levelUp_resp%s"},
    {11601, "TipMgr_office_drawSalary_resp%s"},
    {11705, "TipMgr_legion_found_resp%s"},
    {11706, "TipMgr_legion_apply_resp%s"},
    {11707, "TipMgr_legion_cancel_apply_resp%s"},
    {11708, "TipMgr_legion_quit_resp%s"},
    {11709, "TipMgr_legion_upgradeLogo_resp%s"},
    {11710, "TipMgr_legion_changeLeaveWords_resp%s"},
    {11711, "TipMgr_legion_promote_resp%s"},
    {11712, "TipMgr_legion_donate_resp%s"},
    {11713, "TipMgr_legion_setDefaultDonate_resp%s"},
    {11714, "TipMgr_legion_cancel_apply_resp%s"},
    {11714, "TipMgr_legion_acceptApply_resp%s"},
    {11715, "TipMgr_legion_cancel_apply_resp%s"},
    {11716, "TipMgr_legion_kickOut_resp%s"},
    {11717, "TipMgr_legion_switchLeader_resp%s"},
    {11718, "TipMgr_legion_changeDeclaration_resp%s"},
    {11720, "TipMgr_legion_mail_resp%s"},
    {11721, "TipMgr_legion_beKicked_resp%s"},
    {11902, "TipMgr_cd_clear_resp%s"},
    {12002, "TipMgr_team_found_resp%s"},
    {12003, "TipMgr_team_disband_resp%s"},
    {12004, "TipMgr_team_join_resp%s"},
    {12005, "TipMgr_team_leave_resp%s"},
    {12006, "TipMgr_team_kick_resp%s"},
    {12007, "TipMgr_team_setMemberPosition_resp%s"},
    {12008, "TipMgr_team_attack_resp%s"},
};

} // namespace

std::string TipMgr::find(int replyId, int status) {
    const LangBundleMgr* texts = LangBundleMgr::shared();
    if (status == -1) return texts->getValue("TipMgr_IllegalOpt");
    const std::string number = engine::format(status < 0 ? "_%d" : "%d", std::abs(int64_t(status)));
    for (const Request& request : kRequests) {
        if (request.replyId != replyId) continue;
        for (const char* variant : {"0", "1", "2"}) {
            const std::string key = engine::format(request.key, number + variant);
            if (texts->has(key)) return texts->getValue(key);
        }
    }
    return "";
}

std::string TipMgr::getTip(int replyId, const Json::Value& arguments) {
    const Json::Value& status = json::element(arguments, 0);
    if (!status.isInt()) return "";

    std::vector<std::string> texts(arguments.size());
    std::vector<engine::FormatArgument> values;
    for (Json::ArrayIndex i = 1; i < arguments.size(); ++i) {
        const Json::Value& value = arguments[i];
        if (value.isNumeric()) {
            values.emplace_back(value.asDouble());
        } else {
            values.emplace_back(texts[i] = json::text(value));
        }
    }
    return engine::formatList(find(replyId, status.asInt()), values.data(), values.size());
}
