// A few hundred battles with the luck that the advice after a defeat counts with, too: so both say the same.
#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/FightReasons.h"
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/NextBattle.h"
#include "Classes/advice/OneChange.h"
#include "Classes/advice/TenMen.h"
#include "Classes/advice/Trials.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/ChanceRing.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Scout.h"
#include "rules/RankGaps.h"

#include <cmath>

using namespace engine;
using namespace ui;

namespace {

constexpr int kFirst = 30, kSecond = 100; // battles after which he reads a number; then after all

// What a victory usually costs, of each ten men. Where luck may make anything of it, how it goes on most days
// and on bad ones.
std::string tellOfCosts(const FightTrials::Record& record) {
    // All numbers are of ten men. 2 and 5 differ by less than kGamble, so both are named; of 0 and
    // 4 only the upper one is. 1 and 8 lie too far apart: if getLeft(kUsual) is 0.62, 3.8 rounds
    // to 4, and he hears of 4, and of 8 with bad luck. The clamp keeps the rounding from ending at
    // 0.
    constexpr int kGamble = 5;
    constexpr double kUsual = 0.5;
    const auto [least, most] = record.getLosses();
    if (most < 2) return text(most ? "FightOutlook_OneFallen" : "FightOutlook_NoneFallen");
    if (least == most) return text("FightOutlook_Fallen", most);
    if (most - least < kGamble)
        return least ? text("FightOutlook_Between", least, most) : text("FightOutlook_UpTo", most);
    const int usual = std::clamp(int(std::lround(10 * (1 - record.getLeft(kUsual)))), 1, most);
    return usual < most ? text("FightOutlook_WithBadLuck", usual, most) : text("FightOutlook_Fallen", usual);
}

// Goes down through all children. The old numbers stay in view like this until tell or forget
// removes them.
void pale(Node* node) { // these numbers were for another order
    node->setOpacity(110);
    for (const Ref<Node>& child : node->getChildren()) pale(child);
}

using Numbers = KnownBattles::Numbers;
using Tried = KnownBattles::Tried;

class FightOutlook : public Outlook {
public:
    static FightOutlook* create() { return make<FightOutlook>(); }
    bool init() { return true; }

    void show(const ModelFormation::Battle& battle, const ModelFormation::Places& places,
              const ModelFormation::Places& before) override {
        // duelOf gives an empty duel for no battle and for a veiled one, so both end in forget
        // below.
        FightDuel duel = duelOf(battle, places);
        if (duel.armies[0].isDieAll() || duel.armies[1].isDieAll()) // or not known yet
            return forget(battle && battle->veil);
        duel_ = duel;
        // duel_ keeps the order to show; from here on duel holds the earlier one. Without an
        // earlier order both are the same, and explain has nothing to compare.
        if (!before.empty()) duel.armies[0] = fightideas::lineUp(duel, before);
        earlier_ = duel.armies[0];
        Numbers numbers = KnownBattles::numbersOf(duel_),
                earlier =
                    earlier_.isDieAll() ? Numbers() : KnownBattles::numbersOf(duel); // he has just begun
        // The same two battles leave the board and any running trials alone, so repeated calls
        // don't begin the count afresh.
        if (numbers == numbers_ && earlier == before_) return;
        const bool isOther = numbers != numbers_;
        isVeiled_ = false;
        numbers_ = std::move(numbers);
        before_ = std::move(earlier);
        // Trials of the shown order go on when only the earlier one has changed. Trials of an
        // earlier order must stop even then, since work would keep their result under the new
        // before_.
        if (isOther || triesBefore_) stop();
        if (isOther) {
            if (const Tried* const known = KnownBattles::shared()->find(numbers_)) {
                tell(*known);
            } else {
                pale(this);
                return tryIt(false);
            }
        }
        // While trials run, the explanation waits: work asks for it at their end.
        if (!trials_) explain();
    }

    // While the earlier order is tried, the record on view is already complete.
    bool isExact() const override { return !trials_ || triesBefore_; }
    bool isKnown() const override { return isKnown_; }

    Fate getFate(Side side, int place) const override {
        // left is a sum over the fights: 45 after 100 of them gives 0.45. Before the first fight
        // there is nothing to divide by, and an empty Fate goes back.
        const int fights = now_.record.fights;
        const FightTrials::Fate& fate = now_.record.fates[side][size_t(place)];
        return fights ? Fate{float(fate.left / fights), reasons::getRound(fate, fights)} : Fate();
    }
    std::string getStory(Side side, int place) const override {
        return side == Own ? reasons::tellOfHero(courseOf(now_), duel_.armies[1], size_t(place))
                           : reasons::tellOfFoe(courseOf(now_), size_t(place));
    }
    std::vector<int> getOpponents(Side side, int place) const override {
        // now_ may still be about the former order while a new one is tried. Comparing the gid
        // place by place keeps its strikers and victims from being shown for heroes who have
        // moved.
        const auto& known = now_.army.troops;
        const bool isOfThisOrder = isKnown_ && std::ranges::equal(known, duel_.armies[0].troops, {},
                                                                  &FightTroop::gid, &FightTroop::gid);
        if (!isOfThisOrder) return {};
        if (side == Own) return reasons::findStrikers(courseOf(now_), duel_.armies[1], size_t(place));
        const int victim = reasons::findVictim(courseOf(now_), size_t(place));
        return victim < 0 ? std::vector<int>() : std::vector{victim};
    }
    const Reason& getReason() const override { return reason_; }
    std::optional<Prospect> recall(const ModelFormation::Battle& battle,
                                   const ModelFormation::Places& places) const override {
        // Only looks it up and begins no trials; tryBesides is what makes an unknown battle known.
        const Tried* const known =
            KnownBattles::shared()->find(KnownBattles::numbersOf(duelOf(battle, places)));
        return known ? std::optional(prospectOf(known->record)) : std::nullopt;
    }
    void tryBesides(const ModelFormation::Battle& battle, const ModelFormation::Places& places) override {
        const FightDuel duel = duelOf(battle, places);
        // One at a time: a request while another runs is dropped, not queued, so the caller has to
        // ask again later.
        if (besides_ || duel.armies[0].isDieAll() || duel.armies[1].isDieAll()) return;
        besides_.emplace(duel, FightTrials(fightTables(), duel, 0));
        schedule({this, &FightOutlook::workBesides}, 0);
    }

private:
    static FightDuel duelOf(const ModelFormation::Battle& battle, const ModelFormation::Places& places) {
        FightDuel duel;
        if (!battle || battle->veil) return duel;
        duel = *battle;
        duel.armies[0] = fightideas::lineUp(duel, places);
        return duel;
    }
    static reasons::Course courseOf(const Tried& tried) { return {tried.army, tried.record}; }

    void forget(bool isVeiled) {
        // Already empty under the same veil: without this, told_ would be called each time though
        // nothing has changed.
        if (numbers_.empty() && isVeiled_ == isVeiled) return;
        isVeiled_ = isVeiled;
        // With the numbers gone, the next battle counts as another one in show, even if it is the
        // same as before.
        numbers_.clear();
        before_.clear();
        stop();
        chance_ = 0;
        isKnown_ = false;
        reason_ = {};
        removeAllChildren();
        if (isVeiled) add(this, createVeil(), {.anchor = Centre});
        told_();
    }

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
        // The count before the slice tells whether a mark was passed: from 24 to 37 passes 30 and
        // is told, from 37 to 80 is not, from 80 to 130 passes 100. A slice that passes both tells
        // once, because it returns.
        const int before = trials_->getRecord(0).fights;
        const bool goesOn = fightForAMoment([this] { return trials_->fight(); });
        const FightTrials::Record& now = trials_->getRecord(0);
        for (const int enough : {kFirst, kSecond}) {
            if (goesOn && !triesBefore_ && before < enough && now.fights >= enough)
                return tell({duel_.armies[0], now}); // whoever hears it may begin other trials
        }
        if (goesOn) return;
        // Kept before stop, which destroys the trials that the record comes from. stop clears
        // triesBefore_ as well, hence the copy below.
        const Tried& tried = KnownBattles::shared()->keep(triesBefore_ ? before_ : numbers_,
                                                          duel_.armies[1].name, {trials_->getArmy(0), now});
        const bool isBefore = triesBefore_;
        stop();
        if (!isBefore) tell(tried);
        // A listener may have begun new trials during tell; then work explains when those end.
        if (!trials_) explain();
    }

    void workBesides() {
        // Stands back while trials_ runs, so the order on view is known first.
        if (trials_ || fightForAMoment([this] { return besides_->second.fight(); })) return;
        unschedule({this, &FightOutlook::workBesides});
        // besides_ is emptied, and the call unscheduled, before told_: a listener can ask for the
        // next battle at once.
        const auto [duel, trials] = *std::exchange(besides_, std::nullopt);
        KnownBattles::shared()->keep(KnownBattles::numbersOf(duel), duel.armies[1].name,
                                     {trials.getArmy(0), trials.getRecord(0)});
        told_();
    }

    // Once both orders are known to the end.
    void explain() {
        const FightArmy& foe = duel_.armies[1];
        reason_ = reasons::findWound(courseOf(now_), foe);
        if (!before_.empty() && before_ != numbers_) {
            const Tried* const known = KnownBattles::shared()->find(before_);
            // work keeps the result under before_ and comes back here, where it is then found.
            // told_ waits until then.
            if (!known) return tryIt(true);
            const Reason change = reasons::findChange(courseOf(*known), courseOf(now_), foe);
            if (!change.words.empty()) reason_ = {change.hero, text("FightReason_Now", change.words)};
        }
        told_();
    }

    // Gets the records at the two marks as well as the final one. told_ comes last, since a
    // listener reads the new numbers or may call show again.
    void tell(const Tried& tried) {
        now_ = tried;
        isKnown_ = true;
        chance_ = inTen(now_.record.getChance());
        removeAllChildren();
        add(this, createBoard(), {.anchor = Centre});
        told_();
    }

    // Below the chances: what a victory costs.
    std::string inWords() const {
        const FightTrials::Record& record = now_.record;
        // Without a chance there is no victory whose cost could be told, so only a draw gets
        // words. After that, deaths[0] decides whether losses are spoken of.
        if (!chance_) return record.isDraw() ? text("FightOutlook_Draw") : "";
        return duel_.deaths[0] ? tellOfCosts(record) : text("FightOutlook_Honour");
    }

    Prospect getProspect() const override { return prospectOf(now_.record); }
    double getStanding() const override { return now_.record.getStanding(); }
    int64_t countMissing() const override {
        // Counted in duel_, the order last asked for, as now_ may lag behind it.
        RankGaps gaps;
        for (const FightTroop& troop : duel_.armies[0].troops) {
            if (fightideas::isThere(troop)) gaps.add(troop.soldiers, troop.maxSoldiers);
        }
        return gaps.count();
    }
    int getStarsAhead() const { return getProspect().stars; }

    Node* createVeil() const {
        constexpr Style kMark{.font = "font2", .size = "size12", .colour = "color_yellow1"},
            kWords{.size = "size3", .colour = "yellow_2", .box = {kSize.width - kBeside, 0}};
        Node* const board = Node::create();
        board->setContentSize(kSize);
        // Shares kSize, kRing and kBeside with createBoard, so the title and the ring stand at the
        // same spot on both.
        add(board, {{label("LocalMapCityForm_Chances", {.size = "size8", .colour = "gold"}),
                     startingAt(kBeside, 134)},
                    {emptyChanceRing(0), {kRing}},
                    {label("FightOutlook_Unknown", kMark), {.at = kRing, .anchor = Centre}},
                    {label("FightOutlook_Veiled", kWords), {.at = {kBeside, 120}, .anchor = UpLeft}}});
        return board;
    }

    // A ring of the battles won of ten, beside it stars and what becomes of ten men, and the words below.
    Node* createBoard() const {
        constexpr float kWords = 24, kMargin = 8; // the frame stands there
        Node* const board = Node::create();
        board->setContentSize(kSize);
        const char* const title =
            duel_.type == FightDuel::None ? "FightOutlook_Duel" : "LocalMapCityForm_Chances";
        add(board, {{label(title, {.size = "size8", .colour = "gold"}), startingAt(kBeside, 134)},
                    {chanceRing(chance_), {kRing}}});
        if (isHard(chance_)) {
            addStanding(board, {kBeside, 104});
        } else {
            addStars(board, {kBeside, 106});
            const auto [least, most] = now_.record.getLosses();
            add(board, createTenMen(least, most), {{kBeside + 62, 74}});
        }
        add(board,
            fitWidth(label(inWords(), {.size = "size3", .colour = "yellow_2"}), kSize.width - 2 * kMargin),
            {.at = {0, kWords}, .from = DownCentre, .anchor = Centre});
        return board;
    }

    void addStars(Node* board, Point at) const {
        constexpr int kAll = 5;
        constexpr float kStar = 24;
        for (int star = 0; star < kAll; ++star) {
            // The centres lie 12, 36, 60, 84 and 108 to the right of at. Scaled to a width of 24,
            // five stars take 120, which from kBeside ends at 238 of the 244.
            Node* const shown =
                add(board, picture(star < getStarsAhead() ? "image_star.png" : "duel_star_h.png"),
                    {at + Point{kStar * (float(star) + 0.5f), 0}});
            shown->setScale(kStar / shown->getContentSize().width);
        }
    }

    // The shorter the bar, the nearer he is.
    void addStanding(Node* board, Point at) const {
        constexpr Size kBar{122, 14};
        const float percent = float(100 * getStanding());
        ProgressBar* const men = ProgressBar::create(picture("mormalBar.png")); // green would look like luck
        men->setPercentage(percent);
        // The background is added first, so that it lies under the bar. Width and height are
        // scaled apart, so both pictures fill the same 122 by 14, whatever their own sizes.
        for (Node* const part : {static_cast<Node*>(picture("barBg.png")), static_cast<Node*>(men)}) {
            const Size size = part->getContentSize();
            part->setScale(kBar.width / size.width, kBar.height / size.height);
            add(board, part, {.at = at, .anchor = MiddleLeft});
        }
        const Style style{.size = "size8", .colour = "yellow_2"};
        add(board, label(text("FightOutlook_Standing", int(std::lround(percent))), style),
            {.at = at - Point{0, kBar.height}, .anchor = UpLeft});
    }

    static constexpr Size kSize{244, 150}; // of the board
    static constexpr float kBeside = 118;  // the ring
    static constexpr Point kRing{56, 94};

    FightDuel duel_;           // that is shown, or tried
    FightArmy earlier_;        // how he stood before
    Numbers numbers_, before_; // of the battles of both; none when there is nothing to compare
    Tried now_;                // as it is shown
    bool isKnown_ = false, isVeiled_ = false;
    std::optional<FightTrials> trials_;
    bool triesBefore_ = false;
    std::optional<std::pair<FightDuel, FightTrials>> besides_; // see tryBesides
    Reason reason_;
};

REGISTER_SCREEN(FightOutlook);

} // namespace
