// A lord of the practice server who meets foes that are too strong for him, and does what the game advises.
// The game knows all of him that advice depends on; battles are decided as the server does it.
//
//     Loser lord;                        // or Loser lord(grownTo(18)), who has played
//     lord.command(kLiaoHua, 1);         // places him in his formation
//     lord.meet({11, 2});
//     const auto advice = lord.lose();
//     lord.follow(*advice);
//     EXPECT_GT(lord.victories(), 60);   // of a hundred, with other luck
#pragma once

#include "Classes/advice/FightAdvice.h"
#include "Classes/advice/StepSearch.h"
#include "practice/battles.h"
#include "practice/player.h"
#include "practice/world.h"
#include "tests/battlefield.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

inline constexpr int kLiaoHua = 2, kZhouCang = 15, kHuaTuo = 26;

Json::Value grownTo(int level); // a lord who has come so far

class Loser {
public:
    Loser() : world_({.seed = 7}), lord_(join()) {}
    explicit Loser(const Json::Value& state, const practice::Options& options = {.seed = 7})
        : world_(options), lord_(join(state)) {}
    practice::Player& get() { return lord_; }
    practice::Player* operator->() { return &lord_; }
    Stage& stage() { return field_.stage; }
    Json::Value& places(); // of his formation

    void command(int hero, int place, int level = 10); // below 0: he sits at home
    void emptyStore();                                 // of what nobody wears
    void standBadly(); // the last of his heroes have come, and in the order of the list

    // Whom he meets.
    void meet(const std::vector<int>& heroes, int more = 0); // as many as win most of the time, and more
    void meetMore(int seldom);                               // until he wins no more often, in percent
    bool meetOnTheWay(int ahead); // of the armies on the way; false when there are none on the first maps
    void holdOutOnTheWay();       // where an army that has won again and again is thinner than before
    int getFeared() const { return row_["fears"].asInt(); } // by those on the way

    // What he reads.
    void readsBefore(int ofTen) { ofTen_ = ofTen; } // how often he would win
    std::unique_ptr<FightAdvice> lose(const std::function<void()>& whileSought = {});
    std::string thinkAgain(); // when he comes back from a step of it
    StepSearch choose();      // before he fights
    FightDuel lookAhead();
    FightDuel foresee(const Json::Value& battle); // of which the server has told

    // What he does: as somebody who reads it, no more, and nothing that it only means.
    void follow(const FightAdvice& advice);
    void follow(const Advice& step);
    void standAsAdvised(const FightAdvice& advice); // a tap under Formation
    void standAs(const FightArmy& army);

    double chance(); // with dice that nobody has seen
    int victories(); // of a hundred

private:
    practice::Player join();
    practice::Player join(Json::Value state);
    practice::Battle fight(uint32_t fate);
    void thinOut(const practice::Battle& battle); // which they have won on the way
    void tellGame();

    // What the words that he follows are about.
    bool speaksOf(const char* table, int id);
    std::string nameOf(int hero) { return world_.table("gen_" + std::to_string(hero))["name"].asString(); }
    int readLevel(size_t from = 0) { return std::atoi(words_.c_str() + words_.find("level ", from) + 6); }
    Json::Value& hero();
    int recruit();
    void buy();
    void dress(int only = 0); // one of his heroes or all, as one tap does

    Battlefield field_;
    practice::World world_;
    practice::Player lord_;
    practice::Army foe_;
    Json::Value row_ = Json::objectValue; // of the army on the way
    bool isOnTheWay_ = false;
    int ofTen_ = 0;
    std::string words_;
};
