// A battle's report waits on the web. Its id begins with the kind of battle, which says in which folder it
// lies; the message that announces it adds what kind of news it is.
#pragma once

#include <string_view>

namespace reports {

constexpr const char *kLords = "p", *kCampaign = "t", *kTeams = "k", *kHost = "mfd"; // how ids begin

constexpr bool isOfTeams(std::string_view id) {
    return id.starts_with(kTeams) || id.starts_with(kHost);
}

constexpr std::string_view folderOf(std::string_view id) {
    if (id.starts_with(kLords)) return "br_pvp/";
    if (id.starts_with(kCampaign)) return "br_temp/";
    return id.starts_with(kTeams) || id.starts_with('s') ? "br_kfteam/" : "br_legion/"; // 's': older servers
}

// Below these it is what the lords fight for, see FightDuel.
enum News { MineDuel = 100, Siege = 300, MineRaid = 400, Host = 500 };

} // namespace reports
