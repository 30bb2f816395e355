// The way into a battle, for all who have one to show: a message of the server, a record, a link.
//
//     notify_.addObserver(10701, FightMgr::shared(), &FightMgr::fightReport);
//     FightMgr::shared()->fightReportWithContent(text);
//
// Other folders ask through hooks::FightMgr.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "battle/FightDuel.h"
#include "engine/base/object.h"

#include <optional>

class SFActionEvent;

class FightMgr : public engine::Object, public Singleton<FightMgr> {
public:
    void fightReport(SFActionEvent* event); // 10701
    void fightReport1(const std::string& report, int battleType);
    void fightReportWithContent(const std::string& text); // soon after another one it is ignored

    const std::string& getReportId() const { return reportId_; }
    void setReportId(const std::string& id) { reportId_ = id; }

private:
    void start();
    void showFightview();

    std::string reportId_;
    std::string address_;             // what is shown next: the report of this id,
    std::optional<FightDuel> report_; // or this one
    int battleType_ = 0;
    std::optional<double> lastText_; // when one was shown
};

class FightUtil {
public:
    static std::string getBattleReportURL(const std::string& report);
};
