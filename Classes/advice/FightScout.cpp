// The scout tries the player's own heroes in all orders that he could give them. As long as nobody has been
// beaten there he only says that there is a better one: who stands where is the player's own riddle.
#include "Classes/advice/FreeOrder.h"
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Riddle.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/Scout.h"
#include "Classes/ui/Text.h"
#include "rules/CampaignRules.h"
#include "rules/battle/FightTrials.h"

using namespace engine;

namespace {

constexpr int kClose = 4, kSure = 8; // battles won of ten: the last one needs no word

class FightScout : public Scout {
public:
    static FightScout* create() { return make<FightScout>(); }
    bool init() { return true; }

    void read(const Json::Value& report) override {
        order_.reset();
        words_.clear();
        first_.clear();
        battle_.reset();
        isSeeking_ = false;
        unschedule({this, &FightScout::work});
        unschedule({this, &FightScout::seekVictory});
        isOrderEnough_ = isPlain_ = false;
        beginner_ = 0;
        army_ = json::integer(report, "about");
        if (duel_.init(report, fightTables())) battle_ = std::make_shared<const FightDuel>(duel_);
    }

    void ask(const Json::Value& report, const Callback& found) override {
        read(report);
        if (!battle_) return;
        found_ = found;
        const ModelFormation* const formation = gameWorld()->getModelFormation();
        own() = fightideas::lineUp(duel_, formation->getDefaultFormation());
        if (own().isDieAll()) return; // nobody to give advice to
        if (const Places known = formation->getAdvised();
            !known.empty() && formation->getAdvisedAgainst() == duel_.armies[1].name)
            return say(known, formation->getAdvisedFormation()); // as he has read after his defeat there
        if (duel_.veil != campaign::kThin) return advise();
        if (formation->countMissingHeroes()) say("FightScout_Heroes");
        riddle_.emplace(duel_);
        schedule({this, &FightScout::seekVictory}, 0);
        seekVictory();
    }
    const std::string& getWords() const override { return words_; }
    bool isSeeking() const override { return isSeeking_; }
    bool isOrderEnough() const override { return isOrderEnough_; }
    int getBeginner() const override { return beginner_; }
    const ModelFormation::Battle& getBattle() const override { return battle_; }

private:
    FightArmy& own() { return duel_.armies[0]; }

    void seekVictory() {
        if (fightForAMoment([this] { return riddle_->seek(); })) return;
        unschedule({this, &FightScout::seekVictory});
        if (riddle_->isSolvable()) return tellWhyNot();
        auto open = std::make_shared<FightDuel>(*battle_);
        open->veil = campaign::kOpen;
        battle_ = open;
        isPlain_ = true;
        advise();
    }

    // After the first few he knows what it means that nobody tells.
    bool isNewToHim() const {
        constexpr int kFew = 3;
        return army_ < campaign::kFirstVeiled + kFew;
    }

    // How is for him to find out. With gaps nobody has tried whether he can.
    void tellWhyNot() {
        const ModelFormation* const formation = gameWorld()->getModelFormation();
        if (formation->countMissingHeroes()) return; // he has heard of them
        say(formation->countMissingMen() ? "FightScout_Ranks" : isNewToHim() ? "FightScout_Unfought" : "");
    }

    void advise() {
        if (gameWorld()->getModelFormation()->countMissingHeroes()) return say("FightScout_Heroes");
        if (duel_.veil == campaign::kThick) return say(isNewToHim() ? "FightScout_Veiled" : "");
        foretell();
    }

    void foretell() {
        sayAtOnce();
        order_.emplace(duel_);
        schedule({this, &FightScout::work}, 0);
    }

    // While he still tries other orders: what a few battles show. Where that is bad he soon says more.
    void sayAtOnce() {
        constexpr int kFew = 20;
        constexpr double kHard = 0.4;
        FightTrials few(fightTables(), duel_, 0);
        for (int i = 0; i < kFew; ++i) few.fight();
        const double chance = few.getRecord(0).getChance();
        isSeeking_ = chance <= kHard;
        words_ = isSeeking_ ? text("FightScout_Hard") : "";
        found_();
    }

    // A few men who strike hard look harmless.
    bool isDear() {
        constexpr double kUsual = 0.5;
        const double fallen = (1 - order_->getPresent().getLeft(kUsual)) * double(own().getAliveSoilderNum());
        return now_ >= kSure && fallen > double(duel_.armies[1].getAliveSoilderNum());
    }

    void work() {
        const bool goesOn = fightForAMoment([this] { return order_->seek(); });
        const bool isHard = inTen(order_->getChanceSoFar()) < kClose; // the first few may have been bad luck
        if (isSeeking_ && isHard && order_->isAnyoneSure()) say("FightScout_NotSo");
        if (goesOn) return;
        unschedule({this, &FightScout::work});
        const Prospect now = prospectOf(order_->getPresent()), best = prospectOf(order_->getRecord());
        now_ = now.won;
        // So is the hint that he can ask for.
        conclude(std::max(now.won, best.won), order_->getRecord().isDraw(), best.isWorthAWord(now));
    }

    // Those who pay for the victory, since they have learned much less than the others, and can learn now.
    std::string findGreen() {
        constexpr double kFew = 0.4; // of a hero's men come home
        const FightTrials::Record& record = order_->getPresent();
        const int highest = std::ranges::max(own().troops, {}, &FightTroop::level).level;
        std::string names;
        for (size_t place = 0; place < own().troops.size(); ++place) {
            const FightTroop& troop = own().troops[place];
            if (!fightideas::isThere(troop) || 2 * troop.level > highest) continue;
            if (record.fates[0][place].left > kFew * record.fights) continue;
            const ModelHero* const hero = gameWorld()->getModelGeneral()->findHero(troop.gid);
            if (!hero || !canLearn(*hero)) continue;
            const std::string& name = fightideas::nameOf(troop.gid);
            if (!beginner_) beginner_ = troop.gid;
            names = names.empty() ? name : text("Names_And", names, name);
        }
        return names;
    }

    bool isThin() {
        constexpr double kFull = 0.9;
        return double(own().getAliveSoilderNum()) < kFull * double(own().maxArmySoldierNum());
    }

    // Beside it he reads how often he wins as he stands: both must be true together.
    void conclude(int chance, bool isDraw, bool hasBetter) {
        constexpr int kMuch = 2; // battles of ten
        if (isDear()) first_ = text("FightScout_Dear");
        const bool isMuchBetter = chance >= now_ + kMuch;
        isOrderEnough_ = now_ >= kWorthAnOrder && (isMuchBetter || hasBetter);
        if (now_ >= kWorthAnOrder && isMuchBetter) return say("FightScout_MuchBetter");
        const std::string green = hasBetter || now_ < kWorthAnOrder ? "" : findGreen();
        if (!green.empty()) return say(text("FightScout_Train", green));
        if (now_ >= kSure && !hasBetter) return say(""); // his chances say it
        if (now_ >= kWorthAnOrder) return say(hasBetter ? "FightScout_Better" : "FightScout_Well");
        if (isThin()) return say("FightScout_Ranks");
        isOrderEnough_ = chance >= kWorthAnOrder;
        if (now_ >= kClose)
            return say(isOrderEnough_ || hasBetter ? "FightScout_CloseNotSo" : "FightScout_CloseAnyhow");
        if (isOrderEnough_) return say("FightScout_NotSo");
        if (!chance)
            return say(isDraw     ? "FightScout_Draw"
                       : isPlain_ ? "FightScout_FarTooStrong"
                                  : "FightScout_TooStrong");
        say(hasBetter ? "FightScout_LuckNotSo" : "FightScout_Luck");
    }

    void say(const ui::Text& words) {
        isSeeking_ = false;
        words_ = first_ + (first_.empty() || words.shown.empty() ? "" : " ") + words.shown;
        found_();
    }

    void say(const Places& places, int formation) {
        isOrderEnough_ = true;
        const std::vector<std::string> moves = movesInWords(places);
        const bool isInUse = formation == gameWorld()->getModelFormation()->getDefaultId();
        words_ = !isInUse            ? orderInWords(places, formation)
                 : moves.size() == 1 ? text("FightScout_One", moves[0])
                 : moves.size() == 2 ? text("FightScout_Two", moves[0], moves[1])
                                     : text("FightScout_More", moves[0]);
        found_();
    }

    FightDuel duel_; // with his heroes as he tries them
    int army_ = 0;   // on the road; 0 elsewhere
    ModelFormation::Battle battle_;
    std::optional<Riddle> riddle_;
    std::optional<FreeOrder> order_;
    bool isSeeking_ = false, isOrderEnough_ = false;
    bool isPlain_ = false; // how a first battle would end
    int beginner_ = 0;
    int now_ = 0; // battles of ten that he wins as he stands
    Callback found_;
    std::string first_, words_;
};

REGISTER_SCREEN(FightScout);

} // namespace
