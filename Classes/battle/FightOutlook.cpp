// A few hundred battles with the luck that the advice after a defeat counts with, too: so both say the same.
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightIdeas.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Scout.h"
#include "rules/battle/FightTrials.h"

#include <cmath>
#include <map>

using namespace engine;
using namespace ui;

namespace {

constexpr int kFirst = 30, kSecond = 100; // battles after which he reads a number; then after all

// Men of ten; somebody always comes home.
std::string menOfTen(double part, const char* none, const char* one, const char* many) {
    const int men = std::min(9, int(std::lround(10 * part)));
    return men > 1 ? text(many, men) : text(men ? one : none);
}

// Two battles with the same numbers end alike.
using Numbers = std::vector<double>;
Numbers numbersOf(const FightDuel& duel) {
    Numbers all;
    for (const FightArmy& army : duel.armies) {
        for (const double ratio :
             {army.damageRatio, army.reductionRatio, army.physicalRatio, army.skillRatio, army.stratagemRatio,
              army.dodgeRate, army.blockRate, army.counterRate, army.critRate})
            all.push_back(ratio);
        for (const FightTroop& troop : army.troops) {
            for (const int number :
                 {troop.fid, troop.gid, troop.level, troop.starLevel, troop.leadership, troop.courage,
                  troop.intelligence, troop.soldiers, troop.maxSoldiers, troop.attack, troop.skillAttack,
                  troop.physicalDefence, troop.skillDefence, troop.stratagemDefence})
                all.push_back(number);
            all.insert(all.end(), troop.rates.begin(), troop.rates.end());
        }
    }
    return all;
}

void pale(Node* node) { // these numbers were for another order
    node->setOpacity(110);
    for (const Ref<Node>& child : node->getChildren()) pale(child);
}

class FightOutlook : public Outlook {
public:
    static FightOutlook* create() { return make<FightOutlook>(); }
    bool init() { return true; }

    void show(const ModelFormation::Battle& battle, const ModelFormation::Places& places) override {
        FightDuel duel;
        if (battle) {
            duel = *battle;
            duel.armies[0] = fightideas::lineUp(duel.armies[0], places);
        }
        if (duel.armies[0].isDieAll() || duel.armies[1].isDieAll()) { // nobody to fight, or not known yet
            numbers_.clear();
            stop();
            chance_ = 0;
            removeAllChildren();
            return told_();
        }
        Numbers numbers = numbersOf(duel);
        if (numbers == numbers_) return;
        numbers_ = std::move(numbers);
        stop();
        if (const auto known = known_.find(numbers_); known != known_.end()) return tell(known->second);
        pale(this);
        trials_.emplace(fightTables(), duel, 0);
        schedule({this, &FightOutlook::work}, 0);
    }

    bool isExact() const override { return !trials_; }

private:
    void stop() {
        trials_.reset();
        unschedule({this, &FightOutlook::work});
    }

    void work() {
        const int before = trials_->getRecord(0).fights;
        const bool goesOn = fightForAMoment([this] { return trials_->fight(); });
        const FightTrials::Record& now = trials_->getRecord(0);
        for (const int enough : {kFirst, kSecond}) {
            if (goesOn && before < enough && now.fights >= enough) tell(now);
        }
        if (goesOn) return;
        constexpr size_t kMost = 300; // orders to remember
        if (known_.size() >= kMost) known_.clear();
        tell(known_[numbers_] = now);
        stop();
    }

    void tell(const FightTrials::Record& record) {
        constexpr Style kWords{.size = "size3"}, kSmall{.size = "size8", .colour = "yellow_2"};
        constexpr float kStar = 22;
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
            rest = {line(stars, 1), label(menOfTen(1 - record.getLeft(), "FightOutlook_NoneFallen",
                                                   "FightOutlook_OneFallen", "FightOutlook_Fallen"),
                                          kSmall)};
        } else { // of two hopeless orders one is the better, too
            rest = {label(menOfTen(record.felled / record.fights, "FightOutlook_NoneFelled",
                                   "FightOutlook_OneFelled", "FightOutlook_Felled"),
                          kSmall)};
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

    Numbers numbers_; // of the battle that is shown, or tried
    std::map<Numbers, FightTrials::Record> known_;
    std::optional<FightTrials> trials_;
};

REGISTER_SCREEN(FightOutlook);

} // namespace
