/*
 * Looks for the strongest order through an OrderSearch over all formations that the player has,
 * and turns its best army into steps and a price. The constructor gathers the heroes who could
 * join and the places of each formation; seek() then fights on, and the getters tell of the best
 * order so far. getSteps() compares that order with an earlier army, so both must belong to the
 * same player.
 */
#include "Classes/advice/BestOrder.h"

#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/OrderParts.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"

namespace {

// Keeps the order of the formations: the search answers with an index into this list, which
// getFormation() looks up in formations_.
std::vector<OrderSearch::Places> placesIn(const std::vector<int>& formations) {
    std::vector<OrderSearch::Places> all;
    for (const int formation : formations) all.push_back(orders::placesIn(formation));
    return all;
}

// Who isn't in the army yet comes at the head of all whom he can lead, as those do who are: whoever is
// missing then is called up first.
std::vector<FightTroop> findOthers(const FightArmy& own, const std::vector<ModelHero>& recruits) {
    std::vector<FightTroop> others;
    for (const ModelHero& hero : fightideas::findReserves(own))
        others.push_back(fightideas::troopOf(hero, 0, own));
    for (const ModelHero& hero : recruits) others.push_back(fightideas::troopOf(hero, 0, own));
    return others;
}

// A troop with the right hero who doesn't pass isThere() doesn't count as standing.
bool stands(const FightArmy& army, int hero) {
    return std::ranges::any_of(army.troops, [hero](const FightTroop& troop) {
        return fightideas::isThere(troop) && troop.gid == hero;
    });
}

} // namespace

// The formations must be initialised before search_, which reads them here; the order of the
// members in the class ensures it. With AsTheyAre the recruits aren't given to the search.
BestOrder::BestOrder(const FightDuel& duel, const std::vector<ModelHero>& recruits, Others others)
    : recruits_(recruits), formations_(orders::findFormations()),
      search_(fightTables(), duel,
              others == Full ? findOthers(duel.armies[0], recruits) : orders::findWaiting(duel.armies[0]),
              placesIn(formations_)) {}

// Only recruits who stand in the best order cost anything. Of two for 300 and 500 silver, with
// only the second in it, the price is 500.
int64_t BestOrder::getPrice() const {
    int64_t silver = 0;
    for (const ModelHero& hero : recruits_) {
        if (stands(getArmy(), hero.getRid())) silver += hero.getHeroRaw().getRecruitCost();
    }
    return silver;
}

// Who comes from the tavern or from home, and then where all of them stand.
std::vector<Advice> BestOrder::getSteps(const FightArmy& before) const {
    const FightArmy& army = getArmy();
    std::vector<Advice> steps;
    std::vector<int> gone;
    // Those who leave are gathered first, since each newcomer is told of as taking the place of
    // one of them.
    for (const FightTroop& troop : before.troops) {
        if (fightideas::isThere(troop) && !stands(army, troop.gid)) gone.push_back(troop.gid);
    }
    for (const FightTroop& troop : army.troops) {
        if (!fightideas::isThere(troop) || stands(before, troop.gid)) continue;
        const std::string& name = fightideas::nameOf(troop.gid);
        const auto recruit = std::ranges::find(recruits_, troop.gid, &ModelHero::getRid);
        if (recruit != recruits_.end())
            steps.push_back({Remedy::Recruit,
                             text("FightView_Tip_Recruit", name, recruit->getHeroRaw().getRecruitCost()),
                             troop.gid});
        else if (gone.empty())
            steps.push_back({Remedy::Reserve, text("FightView_Tip_Reserve", name), troop.gid});
        else
            steps.push_back({Remedy::Reserve,
                             text("FightView_Tip_Better", name, fightideas::nameOf(gone.back())), troop.gid});
        // Each newcomer uses up one who leaves, from the back, and a recruit does so without
        // naming him. If A and B go and the reserves X, Y and Z come, X is better than B, Y than
        // A, and Z simply joins.
        if (!gone.empty()) gone.pop_back();
    }
    // This step comes last, even when nobody has come or gone. Any formation but the first of the
    // list counts as a change of shape.
    steps.push_back({getFormation() == formations_[0] ? Remedy::Places : Remedy::Shape,
                     orderInWords(placesOf(army), getFormation())});
    return steps;
}
