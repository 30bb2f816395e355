/*
 * Plays a lord's evening by taps on the real screens and offers what he can do as one table of
 * deeds. The methods of EveningLord wait, rest and tap; the free functions below string them
 * together, and deeds() hands out the table. Waiting goes through hopes(), which gives up once the
 * lord is lost, so a failed step ends its deed with false. Many deeds are judged by whether the
 * purse changed, which watch() keeps up to date; the others by a text on the screen or by the end
 * of a battle.
 */
#include "bench/evening_deeds.h"

#include "Classes/models/MailStore.h"
#include "Classes/models/ModelMailData.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/Named.h"
#include "bench/line.h"
#include "rules/Messages.h"
#include "tests/players/beginner_ways.h"
#include "tests/steps.h"

#include <chrono>

using namespace engine;

// A loss ends the waiting at once but counts as failure, even if the condition holds at the same
// moment. The condition is asked again and again, so callers may also act in it, as leavesBattle()
// does.
bool EveningLord::hopes(const std::function<bool()>& isSo) {
    return host.stage.until([&] { return isLost() || isSo(); }) && !isLost();
}

// Returns after half a second in which no new question arose; if an answer set off another
// request, the loop starts over. It also returns when hopes() fails, so callers that care must ask
// isLost() themselves.
void EveningLord::rest() {
    while (hopes([this] { return !isBusy(); })) {
        hearOut();
        pass(0.5f);
        hearOut();
        if (!isBusy()) return; // an answer may lead to the next question
    }
}

bool EveningLord::awaits(const std::string& words) {
    return hopes([&] { return host.stage.sees(words); });
}

// The node is looked up a second time after rest(), since the screen may have been rebuilt
// meanwhile and the first find may no longer hold. tapsNamed() does the same.
bool EveningLord::tapsTag(int tag) {
    return hopes([&] { return host.stage.find(tag); }) && (rest(), host.stage.tap(host.stage.find(tag)));
}

bool EveningLord::tapsNamed(const char* name) {
    return hopes([&] { return ui::named(name); }) && (rest(), host.stage.tap(ui::named(name)));
}

bool EveningLord::leavesBattle() {
    rest();
    // Each try lets half a second pass and taps the result again, until the button to go back is
    // seen.
    const auto isOver = [this] { // the curtain may still hide the button
        pass(0.5f);
        host.stage.tap(text("FightView_Result"));
        return host.stage.sees(text("FightView_Btn_Back"));
    };
    return hopes(isOver) && presses("FightView_Btn_Back");
}

// With a name he starts to play under it; an empty name means that he comes back to the game he
// had.
bool EveningLord::enters(const std::string& name) {
    constexpr int kPatience = 20; // the server may have died once more
    if (!name.empty())
        play(name);
    else if (!returns(kPatience))
        return false;
    rest();
    return !isLost();
}

void EveningLord::goHome() {
    ::goHome(*this);
}

// Walks the steps that findWay() lists for the order. If one cannot be found, he goes home and
// begins again from the first step, once only: isAgain makes a second miss final.
bool EveningLord::gives(RequestId order, bool isAgain) {
    for (const std::string& step : findWay(order)->getSteps()) {
        if (!hopes([&] { return findStep(host.stage, step); })) { // his first tap may have closed a panel
            if (isAgain || isLost()) return false;
            goHome();
            return gives(order, true);
        }
        rest();
        // Found anew, because rest() may have changed the screen since the wait above.
        const Node* const thing = findStep(host.stage, step);
        if (thing && step == "lever")
            pull(host.stage, thing);
        else if (!host.stage.tap(thing))
            return false;
    }
    return true;
}

// One tap may bring several rewards, so he waits until the purse has stood still for over a second
// by the real clock. A change 0.4 s after the start moves the end to 1.4 s or later.
bool EveningLord::collects(RequestId order) {
    constexpr std::chrono::seconds kCalm{1};
    Json::Value had = purse();
    auto since = std::chrono::steady_clock::now();
    const auto isCalm = [&] {
        const auto now = std::chrono::steady_clock::now();
        // exchange() stores the new purse and returns the old one, so the two are compared and had
        // is ready for the next try.
        if (std::exchange(had, purse()) != had) since = now;
        return now - since > kCalm;
    };
    return gives(order) && hopes(isCalm);
}

void EveningLord::watch() {
    Player::watch();
    // Once he is thrown out, the purse keeps the last amounts seen.
    if (isThrownOut()) return;
    const ModelPlayerInfo* const known = gameWorld()->getModelPlayerInfo();
    for (const char* const good : {"gl", "sl", "fd", "sn", "jg", "ww", "jl"})
        purse_[good] = known->getReference(good);
}

// Hears out what has arrived before it answers, and returns a copy, so that a caller can hold it
// against a later one.
Json::Value EveningLord::purse() {
    hearOut();
    return purse_;
}

// The request is answered during rest(), so the store is read only after it. Without letters the
// result is an empty array, not null.
Json::Value EveningLord::letters() {
    gameWorld()->getModelMailData()->requestMails(true); // some may still wait for him
    rest();
    const MailStore& mails = gameWorld()->getModelMailData()->getStore();
    Json::Value letters = Json::arrayValue;
    for (const int id : mails.selectTypeWithTeamEmail(MailStore::Inbox, MailStore::Every))
        letters.append(mails.getMail(id).getModelData()["ct"]);
    return letters;
}

namespace {

using Lord = EveningLord;
using Words = const std::string&;

// The places of an army's window and of the letters.
constexpr Point kAttack{802, 116}, kLetters{346, 562}, kAddressee{670, 484}, kLetter{689, 274};

// What an order changes, he hears before its answer.
bool changes(Lord& lord, const std::function<bool()>& act) {
    // The purse alone decides: the answer is true if it differs, even when act() reported failure,
    // and false if taps succeeded but nothing changed.
    const Json::Value before = lord.purse();
    if (act()) lord.rest();
    return lord.purse() != before;
}

// The order is a template argument, so that each one yields a plain function of the shape that the
// table holds.
template <RequestId kOrder>
bool gives(Lord& lord, Words) {
    return changes(lord, [&] { return lord.gives(kOrder); });
}

bool fight(Lord& lord, Words) { // against the next one on the road
    return changes(lord, [&] {
        ActiveOption::openBattleView();
        lord.rest();
        // The thousands of the step name the map: step 3012 leads to map 3.
        const int latest = gameWorld()->getModelPlayerInfo()->getGameStep() / 1000;
        const ModelWarpathMap& map = gameWorld()->getModelWarpath()->getMapById(latest);
        if (!lord.tapsTag(map.getMapRaw().getArmyRawListItem(map.getNextPlace()).getId())) return false;
        lord.rest();
        lord.tapAt(kAttack);
        return lord.leavesBattle();
    });
}

// Not judged by the purse: it counts as done once the battle has been left.
bool duel(Lord& lord, Words) {
    constexpr int kFirstRival = 1001;
    constexpr Point kHead{0, 40};
    ActiveOption::openArenaView();
    lord.rest();
    const Node* const rival = lord.host.stage.find(kFirstRival);
    if (!rival || !lord.host.stage.tap(rival->getWorldBox().centre() + kHead)) return false;
    return lord.presses("ArenaView_Duel") && lord.leavesBattle();
}

bool openDayChest(Lord& lord, Words) {
    return changes(lord, [&] {
        hooks::MissionView::switchToActiveView();
        // A chest that yields nothing leaves the purse as it was, and the next one is tried.
        const Json::Value before = lord.purse();
        for (const char* const chest : {"chest 0", "chest 1", "chest 2", "chest 3"}) {
            if (!lord.tapsNamed(chest) || lord.isLost()) return false;
            lord.rest();
            if (lord.purse() != before) return true; // the first that opens
        }
        return false;
    });
}

bool buyGold(Lord& lord, Words) {
    return changes(lord, [&] {
        ServerConfigInfo::loginInfo.load(json::parse(R"({"guest": "0"})")); // they buy none
        SFGameSimulator::sendLocal(LocalMessage::OpenGoldShop);
        if (!lord.awaits("0.99")) return false;
        lord.pass(1);
        if (lord.isLost()) return false; // an earlier order has been asked for once more
        lord.host.stage.tap(lord.heapOf("0.99"));
        // The question whether to order again comes up only at times, so it is confirmed only when
        // seen.
        if (lord.host.stage.sees(text("VipShopView_OrderAgain"))) lord.presses("Common_Comfirm");
        return lord.awaits("you receive");
    });
}

// The words come from the caller; readLetter() waits for the words it is given to appear on the
// screen.
bool writeLetter(Lord& lord, Words words) {
    lord.tapAt(kLetters);
    if (!lord.presses("MailView_WriteLetter")) return false;
    lord.write(kAddressee, "Liuyan");
    lord.write(kLetter, words);
    return lord.presses("Common_Send") && lord.awaits(text("MailView_SendSuccess"));
}

bool readLetter(Lord& lord, Words words) {
    lord.tapAt(kLetters);
    return lord.awaits(words);
}

bool secureAccount(Lord& lord, Words) {
    // These are fixed places on the screen, so they must follow if the fields of the window move.
    constexpr Point kName{480, 406}, kPassword{480, 306};
    ActiveOption::openOver("AccountViewMgr", SceneOrder::OverWindows);
    if (!lord.presses("AccountViewMgr_BindAccount")) return false;
    lord.write(kName, "zhao.yun");
    lord.write(kPassword, "spear1");
    return lord.presses("AccountViewMgr_Btn_Bind") && lord.awaits(text("AccountViewMgr_BindSuccess"));
}

template <RequestId kOrder>
bool collects(Lord& lord, Words) {
    return changes(lord, [&] { return lord.collects(kOrder); });
}

template <RequestId kOrder>
Deed byTaps(const char* name) {
    return {name, idOf(kOrder), gives<kOrder>};
}

// The fourth value is given only for the two deeds that end in a battle. Both gold entries run the
// same function and differ in name and message.
const Deed kDeeds[] = {
    byTaps<messages.levy>("levies"),
    byTaps<messages.forceLevy>("levies by force"),
    byTaps<messages.buyFood>("buys food"),
    byTaps<messages.sellFood>("sells food"),
    byTaps<messages.drawSalary>("draws his salary"),
    byTaps<messages.raiseBuilding>("builds"),
    byTaps<messages.conscript>("calls soldiers"),
    byTaps<messages.buyGood>("buys wine"),
    byTaps<messages.useGood>("opens a chest"),
    byTaps<messages.strengthen>("strengthens his sword"),
    byTaps<messages.drill>("trains a hero"),
    byTaps<messages.educate>("has a hero taught"),
    byTaps<messages.drawLottery>("draws lots"),
    {"fights", idOf(messages.attackArmy), fight, true},
    {"duels", idOf(messages.fightInArena), duel, true},
    byTaps<messages.openOnlineChest>("opens a chest for his time"),
    {"opens a chest of the day", idOf(messages.openDayChest), openDayChest},
    {"claims quests", idOf(messages.claimQuest), collects<messages.claimQuest>},
    {"claims his targets", idOf(messages.claimTarget), collects<messages.claimTarget>},
    {"orders gold", "purchase", buyGold},
    {"is credited gold", "verify", buyGold},
    {"secures his account", "guestBind", secureAccount},
    {"writes a letter", idOf(messages.writeMail), writeLetter},
    {"reads a letter", idOf(messages.mails), readLetter},
};

} // namespace

// The span only points at the table, which lives as long as the program.
std::span<const Deed> deeds() {
    return kDeeds;
}
