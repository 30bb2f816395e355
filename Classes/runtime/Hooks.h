// What folders do for one another without knowing each other: one calls, another answers. While nobody
// answers, nothing happens.
//
//     hooks::HelpList::open(1004);                                               // whoever calls
//     const auto answered = hooks::HelpList::open.answer([](int topic) { ... }); // in the answerer's .cpp
//
// And news, which any number of objects may hear, at once, for as long as they live:
//
//     hooks::FightView::ended();
//     hooks::FightView::ended.observe({this, &ArenaView::receiveBattlePlayEndResponse});
#pragma once

#include "Classes/runtime/Lessons.h"
#include "engine/base/callback.h"
#include "engine/system/notices.h"

#include <json/value.h>

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class Node;
}
class FightDuel;
class ModelSeigeTeamInfo;

namespace hooks {

class AnyHook {
public:
    explicit AnyHook(const char* name) : name_(name) { all().push_back(this); }
    AnyHook(const AnyHook&) = delete;
    virtual bool isAnswered() const = 0;
    const char* getName() const { return name_; }
    static std::vector<const AnyHook*>& all() {
        static std::vector<const AnyHook*> hooks;
        return hooks;
    }
    static std::vector<std::string>& answeredTwice() { // a test looks after that there are none
        static std::vector<std::string> names;
        return names;
    }

protected:
    ~AnyHook() = default;

private:
    const char* const name_;
};

template <class Function>
class Hook final : public AnyHook {
public:
    using Answer = std::function<Function>;
    using AnyHook::AnyHook;

    template <class... Arguments>
    void operator()(Arguments&&... arguments) const { // an answer may be written into them
        if (answer_) answer_(arguments...);
    }
    bool isAnswered() const override { return bool(answer_); }
    bool answer(Answer answer) { // once in the whole game
        if (answer_) answeredTwice().push_back(getName());
        answer_ = std::move(answer);
        return true;
    }
    Answer replace(Answer other) { return std::exchange(answer_, std::move(other)); }

private:
    Answer answer_;
};

class News {
public:
    constexpr explicit News(const char* name) : name_(name) {}
    void operator()() const { engine::notices().post(name_); }
    void observe(const engine::Callback& heard) const { engine::notices().observe(name_, heard); }

private:
    const char* const name_;
};

#define HOOK(Class, Function, ...)                                                                           \
    namespace Class {                                                                                        \
    inline Hook<void(__VA_ARGS__)> Function(#Class "::" #Function);                                          \
    }

#define NEWS(Class, Function, name)                                                                          \
    namespace Class {                                                                                        \
    inline constexpr News Function(name);                                                                    \
    }

// --- the city

namespace mcSubsystem {
enum Tab { Levy, Promotion, Produce, Food };
}
HOOK(mcSubsystem, open, Tab tab)
HOOK(PlayerInfoView, callHelpView, int topic)

// --- battles

// A battle by the id of its report: one against one or teams, wherever the report lies. Battles that the
// server tells of need nobody to ask for them.
HOOK(FightMgr, play, const std::string& report)
HOOK(FightMgr, playRecord, const std::string& place) // one that is kept beside the reports: "arena/7/12"
HOOK(FightMgr, playTutorial) // a rider alone against five; event 61 follows, also when it can't be shown
// Those of the kingdom war, for as long as its live screen lies below. They come one after the other.
HOOK(FightMgr, playWarDuel, const std::string& report)
HOOK(FightMgr, playWarBattle, const std::string& report, bool hasDuels)
HOOK(FightMgr, isBusy, bool& busy) // with a battle, or about to begin one
HOOK(FightMgr, getBattleNews)      // from now on the player sees what he hears of

// A duel by its report's id, fought by small armies on a line of its own. Whoever removes the line ends it.
HOOK(BattleLineCtr, create, engine::Node*& line, const std::string& report, const engine::Callback& ended)

// Armies that wait for their battle, on a "MultiFightGrouping" of whoever knows them.
HOOK(MultiFightGrouping, updateGrouping, engine::Node& field, const ModelSeigeTeamInfo& team)
HOOK(MultiFightGrouping, updateAndCheckBoost, engine::Node& field, const std::string& army, int boosts)

NEWS(FightView, hold, "FIGHTHOLDNOTIFY")    // it waits for LocalMessage::TalkEnded before it begins
NEWS(FightView, skipped, "FIGHTSKIPNOTIFY") // before it began
NEWS(FightView, ended, "FIGHTENDNOTIFY")
NEWS(FightView, duelEnded, "BATTLE_DUEL_PLAY_END") // one at a mine
NEWS(MineFightView, ended, "BATTLE_MINE_FIGHT_END")
NEWS(ModelFormation, attackAgain, "ATTACKAGAIN")   // whom he has lost to, for the screen where that was
NEWS(ModelFormation, attackAtOnce, "ATTACKATONCE") // the same, without another look at them

HOOK(TeamNpcView, follow, int corps, int map) // an invitation to raid that host
HOOK(SeigeTeamView, open, int city)           // where a siege's armies gather
HOOK(LocalMapView, open, int city, int page)
HOOK(QunYingHuiView, switchTOKingFightView)

// --- heroes and their gear

HOOK(ArmyView, switchTableViewRecruit)
HOOK(ArmyView, switchTableViewFormation)
HOOK(ArmyView, switchTableViewScience)
namespace EnhanceView {
enum Tab { Store, Strengthen, Slots, Wash, Appoint };
}
HOOK(EnhanceView, open, Tab tab, int hero, int piece) // with him and his piece as the chosen ones; or 0
HOOK(EnhanceView, switchViewStore)
HOOK(EnhanceView, switchViewStrengthen)
HOOK(EnhanceView, switchWashView)
HOOK(EnhanceView, switchViewAppoint)
HOOK(EnhanceView, seletIndex, Tab tab) // where it opens when nobody says so: else where it was opened last
HOOK(showHeroView, open, const Json::Value& card)      // somebody's hero, as a chat line tells of him
HOOK(showEquipmentView, open, const Json::Value& item) // somebody's item, or the id of a row

// --- people

HOOK(SFGameWorld, getNoticeReceive) // from now on the server sends notices
HOOK(BroadcastMgr, tick)
HOOK(ScrollBroadcast, loadData, const Json::Value& document)
HOOK(ScrollBroadcast, say, const std::string& words) // once, for this player alone
HOOK(BroadcastView, loadUrl, const std::string& url)
HOOK(ChatRoomView, getCrtChannel, int& channel)            // stays as it is while the chat is closed
HOOK(ChatRoomView, initLayer, const std::string& nickname) // a whisper, on an open room if there is one
HOOK(PlayerDetailInfoView, open, const Json::Value& player, int opener) // see ui/ProfileLink.h
HOOK(MailViewTab, initMailLayer, const std::string& receiver)
HOOK(ChatNodeView, addChatNode)
HOOK(ChatNodeView, addChatNodeByLayer, int z) // over a battlefield, above the armies in its corner
HOOK(ChatNodeView, returnToItsLayer)          // when they have gone
HOOK(ChatNodeView, removeChatNode)
HOOK(ChatNodeView, setIsTouchPriority, int priority)
HOOK(GotyeapiDelegate, init) // the voice chat
HOOK(GotyeapiDelegate, login, const std::string& name)
HOOK(GotyeapiDelegate, logout)

// --- quests, the tutorial and the story

HOOK(HelpList, open, int topic)
HOOK(VipHelpList, open, int topic)
HOOK(MissionView, switchToMainTargetView)
HOOK(MissionView, switchToMainQuestView)
HOOK(MissionView, switchToDailyView)
HOOK(MissionView, switchToActiveView)
HOOK(SFGameWorld, getGuideListener) // follows the campaign from now on
HOOK(GuideMgr, triggerGuideEvent, int event)
HOOK(GuideMgr, doEventById, lesson::Action action)
HOOK(GuideReward, bringBack) // gifts of the tutorial that he has not opened yet
HOOK(StoryMgr, defeated, int army, const std::string& scene) // waits for "Warpath" or "fightView"; "": now
HOOK(StoryMgr, sceneFightView, const FightDuel& battle)      // is about to begin
HOOK(StoryMgr, sceneWarpath)                                 // back on the campaign's map
HOOK(HistortContentView, open, int map) // a map's story; CloseHistory closes it, HistoryClosed says so

// --- the shop

NEWS(QuovaLogin, accountSecured, "ACCOUNTSECURED") // he is no guest any more
HOOK(OnlineRewardIcon, clickIconCallBack)

#undef HOOK
#undef NEWS

} // namespace hooks
