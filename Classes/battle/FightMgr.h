// The way into every battle, whoever fights: those that the server tells of, and those that somebody wants to
// see. Other folders ask through hooks::FightMgr.
//
//     FightMgr::shared()->play("t2145_7");
//
// One battle is on the screen at a time. The next one waits until the player has left it.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/ViewNotify.h"
#include "rules/battle/FightDuel.h"

#include <deque>
#include <optional>

class SFActionEvent;

class FightMgr : public engine::Object, public Singleton<FightMgr> {
public:
    FightMgr();      // from now on it hears of battles
    void hearNews(); // he is in his castle

    // By the id of its report, or by the place of a record. While another one is about to begin they do
    // nothing.
    void play(const std::string& report);
    void playRecord(const std::string& place);
    void playTutorial();                                  // its report lies with the game
    void fightReportWithContent(const std::string& text); // soon after another text it is ignored

    // Of the kingdom war. A duel that begins while he looks at something else goes by; when the armies march,
    // nobody waits for anything else.
    void playWarDuel(const std::string& report);
    void playWarBattle(const std::string& report, bool hasDuels);
    void leaveWar(); // when the battle on the screen is one of these
    bool isBusy() const { return !battles_.empty() || !isFree(); }

    void fightReport(SFActionEvent* event);
    void update(float dt); // by itself

private:
    struct Battle {
        std::string address;                  // of its report,
        std::optional<FightDuel> report = {}; // unless that is here
        bool isTeam = false, hasDuels = true, isOfMine = false, isOfWar = false, isTutorial = false;
        bool isNews = false; // he hasn't seen it before
    };
    static Battle battleOf(const std::string& report, int type);
    static bool isFree(); // nobody fights on the screen
    void tellOfLast();    // if its end went unseen
    void add(Battle battle);
    void addIfIdle(Battle battle);
    void forgetWar();
    void begin();

    std::deque<Battle> battles_; // still to be shown
    bool isWarShown_ = false;
    std::optional<double> lastText_; // when one was shown
    ViewNotify notify_;
};

class FightUtil {
public:
    static std::string getBattleReportURL(const std::string& report);
    static std::optional<FightDuel> getFetchedDuel(); // what the web has just brought, if it is one
};
