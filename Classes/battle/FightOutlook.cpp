// A few hundred battles with the luck that the advice after a defeat counts with, too: so both say the same.
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightIdeas.h"
#include "Classes/battle/FightReasons.h"
#include "Classes/battle/KnownBattles.h"
#include "Classes/battle/NextBattle.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Scout.h"
#include "rules/CityRules.h"

#include <cmath>

using namespace engine;
using namespace ui;

namespace {

constexpr int kFirst = 30, kSecond = 100; // battles after which he reads a number; then after all

// Of each ten men, in most battles: luck may make much of it, or little.
struct Words {
    const char *none, *one, *about, *upTo, *between;
};
constexpr Words kOwn = {"FightOutlook_NoneFallen", "FightOutlook_OneFallen", "FightOutlook_Fallen",
                        "FightOutlook_UpTo", "FightOutlook_Between"},
                kTheirs = {"FightOutlook_NoneFelled", "FightOutlook_OneFelled", "FightOutlook_Felled",
                           "FightOutlook_FelledUpTo", "FightOutlook_FelledBetween"};

// With least and most: 0 and 0 is none, 0 and 1 or 1 and 1 is one, 3 and 3 is about 3, 0 and 3 is
// up to 3, 2 and 4 is between them.
std::string tellOf(const FightTrials::Record::Losses& men, const Words& words) {
    const auto [least, most] = men;
    if (most < 2) return text(most ? words.one : words.none);
    if (least == most) return text(words.about, most);
    return least ? text(words.between, least, most) : text(words.upTo, most);
}

// Sets each node below by itself instead of relying on the parent's opacity to reach them.
void pale(Node* node) { // these numbers were for another order
    node->setOpacity(110);
    for (const Ref<Node>& child : node->getChildren()) pale(child);
}

using Numbers = KnownBattles::Numbers;
using Tried = KnownBattles::Tried;

// Tells how a battle would end. show looks whether the numbers of this battle are already known;
// if not, work fights trials over several frames and keeps the result in KnownBattles. Then
// explain gives the reason and compares with the order before, for which it may start a second
// series of trials. told_ announces new numbers and reasons.
class FightOutlook : public Outlook {
public:
    static FightOutlook* create() { return make<FightOutlook>(); }
    bool init() { return true; }

    void show(const ModelFormation::Battle& battle, const ModelFormation::Places& places,
              const ModelFormation::Places& before) override {
        FightDuel duel;
        if (battle) {
            duel = *battle;
            duel.armies[0] = fightideas::lineUp(duel, places);
        }
        if (duel.armies[0].isDieAll() || duel.armies[1].isDieAll()) return forget(); // or not known yet
        duel_ = duel;
        // Without an order before, earlier_ is the army that is shown, so both numbers are equal
        // and explain compares nothing.
        if (!before.empty()) duel.armies[0] = fightideas::lineUp(duel, before);
        earlier_ = duel.armies[0];
        Numbers numbers = KnownBattles::numbersOf(duel_),
                earlier =
                    earlier_.isDieAll() ? Numbers() : KnownBattles::numbersOf(duel); // he has just begun
        // The same question again: trials that run already go on undisturbed.
        if (numbers == numbers_ && earlier == before_) return;
        const bool isOther = numbers != numbers_;
        numbers_ = std::move(numbers);
        before_ = std::move(earlier);
        // Trials of the shown order survive if only the order before has changed; those of the
        // former earlier order are of no use any more.
        if (isOther || triesBefore_) stop();
        if (isOther) {
            if (const Tried* const known = KnownBattles::shared()->find(numbers_)) {
                tell(*known);
            } else {
                pale(this);
                return tryIt(false);
            }
        }
        // While trials run, work calls explain at their end.
        if (!trials_) explain();
    }

    // Trials of the order before don't change the numbers shown.
    bool isExact() const override { return !trials_ || triesBefore_; }
    bool isKnown() const override { return isKnown_; }

    // The record holds sums over its battles, so they are divided by their count; before the first
    // battle an empty Fate avoids a division by zero.
    Fate getFate(Side side, int place) const override {
        const int fights = now_.record.fights;
        const FightTrials::Fate& fate = now_.record.fates[side][size_t(place)];
        return fights ? Fate{float(fate.left / fights), reasons::getRound(fate, fights)} : Fate();
    }
    std::string getStory(Side side, int place) const override {
        return side == Own ? reasons::tellOfHero(courseOf(now_), duel_.armies[1], size_t(place))
                           : reasons::tellOfFoe(courseOf(now_), size_t(place));
    }
    const Reason& getReason() const override { return reason_; }

private:
    static reasons::Course courseOf(const Tried& tried) { return {tried.army, tried.record}; }

    void forget() {
        // Already empty: told_ isn't called a second time for nothing.
        if (numbers_.empty()) return;
        numbers_.clear();
        before_.clear();
        stop();
        chance_ = 0;
        isKnown_ = false;
        reason_ = {};
        removeAllChildren();
        told_();
    }

    // isBefore chooses the army that fights and, through triesBefore_, the numbers under which
    // work keeps the result.
    void tryIt(bool isBefore) {
        triesBefore_ = isBefore;
        FightDuel duel = duel_;
        if (isBefore) duel.armies[0] = earlier_;
        trials_.emplace(fightTables(), duel, 0);
        schedule({this, &FightOutlook::work}, 0);
    }

    void stop() {
        trials_.reset();
        triesBefore_ = false;
        unschedule({this, &FightOutlook::work});
    }

    void work() {
        // Needed to notice a threshold that this frame passes: from 24 to 37 battles passes 30,
        // and tell is called once for it.
        const int before = trials_->getRecord(0).fights;
        const bool goesOn = fightForAMoment([this] { return trials_->fight(); });
        const FightTrials::Record& now = trials_->getRecord(0);
        for (const int enough : {kFirst, kSecond}) {
            // Numbers of the order before must not be shown as those of the present one; the final
            // ones are told below.
            if (goesOn && !triesBefore_ && before < enough && now.fights >= enough)
                tell({duel_.armies[0], now});
        }
        if (goesOn) return;
        // now refers into trials_, so the result is kept before stop() destroys them; from here on
        // tried is used.
        const Tried& tried = KnownBattles::shared()->keep(triesBefore_ ? before_ : numbers_,
                                                          duel_.armies[1].name, {trials_->getArmy(0), now});
        // Saved because stop() clears the flag.
        const bool isBefore = triesBefore_;
        stop();
        if (!isBefore) tell(tried);
        explain();
    }

    // Once both orders are known to the end.
    void explain() {
        const FightArmy& foe = duel_.armies[1];
        reason_ = reasons::findWound(courseOf(now_), foe);
        if (!before_.empty() && before_ != numbers_) {
            const Tried* const known = KnownBattles::shared()->find(before_);
            // work comes back to explain when these trials are done, and then the record is found.
            if (!known) return tryIt(true);
            const Reason change = reasons::findChange(courseOf(*known), courseOf(now_), foe);
            if (!change.words.empty())
                reason_ = {change.hero, text("FightReason_Now", change.words)};
            else
                reason_.words = text("FightReason_Little", reason_.words);
        }
        told_();
    }

    // What a usual victory takes from his people's loyalty; 0 where nobody falls for good.
    int getLoyaltyLost(const FightTrials::Record& record) const {
        constexpr double kUsual = 0.5;
        const ModelTax* const taxes = gameWorld()->getModelTax();
        if (taxes->isNew() || isForHonour(duel_)) return 0;
        // With 1000 men of whom usually 0.93 are left, 70 count as fallen. Below, max turns a gain
        // of loyalty into 0.
        const int64_t men = duel_.armies[0].initialSoldiers,
                      fallen = std::llround((1 - record.getLeft(kUsual)) * double(men));
        return std::max(0, -city::getLoyaltyFor(taxes->getloyalty(), men, fallen));
    }

    void tell(const Tried& tried) {
        constexpr Style kWords{.size = "size3"}, kSmall{.size = "size8", .colour = "yellow_2"};
        constexpr float kStar = 22;
        // A copy, since tried may be a temporary from running trials, while getFate, getStory and
        // explain read now_ later.
        now_ = tried;
        isKnown_ = true;
        const FightTrials::Record& record = now_.record;
        removeAllChildren();
        const int won = chance_ = inTen(record.getChance());
        std::vector<Node*> chances = {
            label("LocalMapCityForm_Chances", {.size = "size3", .colour = "yellow_1"}),
            label(text("FightOutlook_OfTen", won), kWords)};
        std::vector<Node*> rest;
        if (won) {
            std::vector<Node*> stars;
            for (int star = 0; star < getStars(record.getLeft()); ++star) {
                stars.push_back(picture("image_star.png"));
                stars.back()->setScale(kStar / stars.back()->getContentSize().width);
            }
            (shape_ == Line ? rest : chances).push_back(line(stars, 1));
            rest.push_back(label(tellOf(record.getLosses(), kOwn), kSmall));
            if (const int loyalty = getLoyaltyLost(record))
                rest.push_back(
                    label(text("FightOutlook_Loyalty", loyalty), {.size = "size8", .colour = "red_2"}));
        } else if (record.isDraw()) {
            rest = {label("FightOutlook_Draw", kSmall)};
        } else { // of two hopeless orders one is the better, too
            rest = {label(tellOf(record.getFelled(), kTheirs), kSmall)};
        }
        Node* all = nullptr;
        if (shape_ == Line) {
            chances.insert(chances.end(), rest.begin(), rest.end());
            all = line(chances, 10);
        } else {
            all = column({line(chances, 8), line(rest, 8)}, 6);
        }
        add(this, fitWidth(all, shape_ == Line ? 620 : 320), {.anchor = Centre});
        told_();
    }

    FightDuel duel_;           // that is shown, or tried
    FightArmy earlier_;        // how he stood before
    Numbers numbers_, before_; // of the battles of both; none when there is nothing to compare
    Tried now_;                // as it is shown
    bool isKnown_ = false;
    std::optional<FightTrials> trials_;
    // Whose battles trials_ fights; work tells no numbers while it is true.
    bool triesBefore_ = false;
    Reason reason_;
};

REGISTER_SCREEN(FightOutlook);

} // namespace
