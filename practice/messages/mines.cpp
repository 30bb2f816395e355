// The battle of the silver mines, as players fight it: they move, attack, dig, use their tokens and encourage
// their men, each in its own time. What happens on the map is in mines.h.
#include "practice/battles.h"
#include "practice/messages.h"
#include "practice/muster.h"
#include "rules/EncouragementRules.h"
#include "rules/Messages.h"

namespace practice {

namespace {

constexpr int64_t kMarch = 30, kBreath = 30; // seconds: between two moves, and two encouragements
constexpr int kConscription = 0;             // the first token; the others are those of mines::Deed

// Who asks.
struct Digger {
    // Time passes on the map before his spot is read, so isThere holds for the present moment. It
    // is read just once: whoever enters or leaves afterwards needs a new Digger.
    explicit Digger(Player& p) : player(p), mines(p.world.mines), id(p.id) {
        mines.pass();
        isThere = mines.getSpot(id) >= 0;
        if (isThere) mines.partOf(id); // which may still be the last battle's
    }
    // With a cooldown until 1030 he may act from 1029 on. Whoever is not on the map is never
    // ready.
    bool isReady(const Saved<int64_t>& cooldown) const {
        constexpr int kClocksDiffer = 1; // seconds: his may be ahead
        return isThere && cooldown <= player.now + kClocksDiffer;
    }
    bool has(int token) const { return isThere && part.tokens[token] == 1; }
    void spend(int token) { part.tokens[token] = 0; }
    void rest(Saved<int64_t>& cooldown, int64_t seconds) { cooldown = player.now + seconds; }
    // The troops are filled before they are counted, so this changes the player although it is
    // const. That happens only once the cooldown is over.
    bool canMarch() const {
        if (!isReady(part.movesAgain)) return false;
        fillTroops(player);
        return countSoldiers(armyOf(player)) > 0;
    }
    int spot() const { return mines.getSpot(id); }
    // These are the moments at which he may act again, not the seconds left until then.
    Json::Value cooldowns() const {
        Json::Value shown;
        shown["mvc"] = part.movesAgain;
        shown["mic"] = part.digsAgain;
        return shown;
    }
    bool canEncourage() const {
        return isReady(part.encouragesAgain) && countBoosts(part.json) < encouragement::kMost;
    }

    Player& player;
    Mines& mines;
    const int id;
    // Built from player, so it must be declared after it: members are initialised in the order of
    // their declaration. Changes to it go straight into the player's state.
    Miner part{player.state};
    bool isThere = false;
};

// Clients may ask this beforehand, but enterMineFight asks it again, since the hour or his army
// may have changed in between.
EnterMines knock(Player& p) {
    using enum EnterMines;
    if (!p.mayEnter(events::kMines)) return Illegal;
    if (!calendar::mines::kFight.hold(p.world.hour())) return NotNow;
    return armyOf(p).troops.empty() ? NoHeroes : Done;
}

// Whether he can do it there.
MarchToMine judge(const Digger& digger, int spot, mines::Deed deed, bool hasToken) {
    using enum MarchToMine;
    if (!digger.canMarch() || (hasToken && !digger.has(deed))) return Illegal;
    // The field says which deed leads from his spot to the other, given the token he uses or none,
    // and this checks whether it is the one meant.
    const auto can = [&](mines::Deed what) {
        return digger.mines.getField().getDeed(digger.player.info.kingdom, digger.spot(), spot,
                                               hasToken ? what : mines::Nothing) == what;
    };
    if (can(deed)) return Done;
    // If the other deed would be possible, the spot has changed since his client looked: a move to
    // a spot that must now be raided is TooLate. If neither is possible, he could not have asked
    // for it.
    return can(deed == mines::Move ? mines::Raid : mines::Move) ? TooLate : Illegal;
}

ReplyTo<MarchToMine> move(Player& p, int spot, std::optional<bool> byToken) {
    Digger digger(p);
    const bool hasToken = byToken.value_or(false);
    if (const auto answer = judge(digger, spot, mines::Move, hasToken); answer != MarchToMine::Done)
        return answer;
    // Token and cooldown are touched only after judge has agreed, so a refused move costs nothing.
    digger.mines.move(digger.id, spot, hasToken ? mines::Move : mines::Nothing);
    if (hasToken) digger.spend(mines::Move);
    digger.rest(digger.part.movesAgain, kMarch);
    return {Done, digger.cooldowns(), digger.part.tokens, digger.mines.countPeople(spot), spot};
}

ReplyTo<MarchToMine> attack(Player& p, int spot, std::optional<bool> byToken) {
    enum { Won = 1, Lost };
    Digger digger(p);
    const bool hasToken = byToken.value_or(false);
    if (const auto answer = judge(digger, spot, mines::Raid, hasToken); answer != MarchToMine::Done)
        return answer;
    const auto duel = digger.mines.attack(digger.id, spot, hasToken ? mines::Raid : mines::Nothing);
    // Even after judge has agreed there may be no duel. Then he keeps his token and need not rest.
    if (!duel) return MarchToMine::TooLate;
    if (hasToken) digger.spend(mines::Raid);
    digger.rest(digger.part.movesAgain, kMarch);
    if (duel->isWon) digger.mines.praise(digger.id, 2);
    // His spot is asked for anew here, because the duel may have moved him; the people counted are
    // those where he stands now.
    return {Done,
            digger.cooldowns(),
            digger.spot(),
            digger.part.tokens,
            duel->foe,
            duel->isWon ? Won : Lost,
            digger.mines.countPeople(digger.spot())};
}

Reply dig(Player& p) {
    Digger digger(p);
    const int silver = digger.mines.getSilver(digger.id);
    // Whoever has no silver to dig where he is gets no further, and his cooldown stays as it was.
    if (!silver || !digger.isReady(digger.part.digsAgain)) return Illegal;
    // What p.gain reports is what counts, in his total for the battle as well as in the reply, not
    // what the mine offered.
    const int gained = p.gain(kSilver, silver);
    digger.part.silver += gained;
    digger.rest(digger.part.digsAgain, Mines::kRest);
    digger.mines.praise(digger.id, 1);
    return {Done, digger.cooldowns(), gained};
}

Reply conscript(Player& p) { // his armies are full again, and his barracks
    Digger digger(p);
    if (!digger.has(kConscription)) return Illegal;
    digger.spend(kConscription);
    Army army = armyOf(p);
    fillRanks(army);
    // The ranks were filled in a local army; this hands its soldiers back to the player.
    keepSoldiers(p, army);
    p.gain(kSoldiers, p.room(kSoldiers));
    return {Done, digger.part.tokens};
}

// He must have rested from his last move, but disturbing starts no new rest. The token is spent
// only when somebody was really disturbed.
Reply disturb(Player& p, int spot) {
    Digger digger(p);
    if (!digger.isReady(digger.part.movesAgain) || !digger.has(mines::Disturb)) return Illegal;
    const std::optional<std::string> foe = digger.mines.disturb(digger.id, spot);
    if (!foe) return Illegal;
    digger.spend(mines::Disturb);
    return {Done, digger.part.tokens, *foe};
}

Reply encourageMen(Player& p, bool byGold) {
    Digger digger(p);
    if (!digger.canEncourage()) return Illegal;
    // Nothing comes back when the men were not encouraged, and then no rest begins either.
    const std::optional<int> kind = encourage(p, byGold, digger.part.json);
    if (!kind) return Illegal;
    digger.rest(digger.part.encouragesAgain, kBreath);
    return {Done, *kind, digger.part.encouragesAgain, false};
}

Reply scout(Player& p) { // how many dig round him
    Digger digger(p);
    // Being there is checked before he pays, and it also guards the lookup below: off the map his
    // spot is negative and would be no valid index.
    if (!digger.isThere || !p.pay(kGold, mines::kScoutsPrice)) return Illegal;
    Json::Value counts = Json::arrayValue;
    for (const int spot : digger.mines.getField().spots[size_t(digger.spot())].neighbours)
        counts.append(digger.mines.countPeople(spot));
    return {Done, counts};
}

} // namespace

void addMines(Messages& m) {
    m.on(messages.mineFight, [](Player& p) -> Reply {
        Digger digger(p);
        if (!digger.isThere) return Illegal;
        return digger.mines.showMap(digger.id);
    });
    m.on(messages.enterMineFight, [](Player& p) -> ReplyTo<EnterMines> { // he begins in the camp, each time
        if (const EnterMines answer = knock(p); answer != EnterMines::Done) return answer;
        p.world.mines.enter(p.id);
        // Built only after he has entered: an earlier one would still have isThere false, and
        // canEncourage would then always say no.
        Digger digger(p);
        Json::Value shown = digger.cooldowns();
        shown["isc"] = digger.part.encouragesAgain;
        shown["cis"] = digger.canEncourage();
        return {Done, shown};
    });
    // Leaving needs no Digger and is answered with Done, whether he was on the map or not.
    m.on(messages.leaveMineFight, [](Player& p) -> Reply {
        p.world.mines.leave(p.id);
        return Done;
    });
    m.on(messages.moveToMine, move);
    m.on(messages.dig, dig);
    m.on(messages.callMiners, conscript);
    m.on(messages.disturbMine, disturb);
    m.on(messages.mineBoosts, [](Player& p) -> Reply {
        Digger digger(p);
        if (!digger.isThere) return Illegal;
        return digger.mines.showMen(digger.id);
    });
    m.on(messages.boostMiners, encourageMen);
    m.on(messages.scoutMines, scout);
    m.on(messages.attackMine, attack);
    m.on(messages.knockAtMineFight, knock);
}

} // namespace practice
