// What is saved of players stays JSON: changes are found by comparing it, and clients get it as it is. Its
// members are read and written through such views, by names that say what they mean and with the type that
// they have. So a wrong name doesn't compile, and reading adds nothing.
//
//     const Info lord(record);
//     if (lord.kingdom == p.info.kingdom) ...
#pragma once

#include "engine/base/json.h"

#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace practice {

template <class T, class J = Json::Value> // or const Json::Value for what is only read
class Saved {
public:
    Saved(J& of, const char* name) : of_(of), name_(name) {}
    Saved(const Saved&) = delete; // `auto` would not hold a value

    // 0, false or "" for what is missing, or spoilt by hand.
    operator T() const { return json::as<T>(json::member(of_, name_)); }
    operator Json::Value() const { return std::as_const(of_)[name_]; }

    Saved& operator=(const T& value) requires(!std::is_const_v<J>) {
        of_[name_] = value;
        return *this;
    }
    Saved& operator=(const Saved& other) { return *this = T(other); }
    Saved& operator+=(const T& more) { return *this = T(*this) + more; }
    Saved& operator-=(const T& less) { return *this = T(*this) - less; }
    bool operator==(const T& value) const requires std::is_class_v<T> { return T(*this) == value; }

private:
    J& of_;
    const char* const name_;
};

// A player's record, "playerInfo", and what everybody may see of a player or a lord.
template <class J = Json::Value>
struct Info {
    explicit Info(J& json) : json(json) {}
    Info(const Info& other) : Info(other.json) {}

    Saved<int, J> operator[](const char* good) const { return {json, good}; } // lord[kGold]

    J& json;
    Saved<int, J> id{json, "pi"};
    Saved<std::string, J> name{json, "nn"}, banner{json, "fl"}, greeting{json, "lw"};
    Saved<int, J> level{json, "lv"}, portrait{json, "hi"};
    Saved<int, J> kingdom{json, "kid"}; // below 0 until he has chosen one
    Saved<int, J> legion{json, "legionId"};
    Saved<std::string, J> legionName{json, "ln"};
    Saved<int, J> city{json, "cid"}, page{json, "lp"}, place{json, "lg"}; // where his castle stands
    Saved<int64_t, J> movesAgain{json, "mcd"};                            // when it can
    Saved<int, J> step{json, "gs"};                                       // on the campaign's road
    Saved<int, J> office{json, "olv"}, rank{json, "rk"};                  // his rank in the arena, 0 for none
    Saved<bool, J> hasSalary{json, "ids"};                                // today's

    Saved<int, J> attacks{json, "at"}, attacked{json, "bat"}, enmity{json, "en"};
    Saved<int64_t, J> safeUntil{json, "pc"};
    Saved<int64_t, J> created{json, "ct"}, seen{json, "lt"}; // -1: he is there

    Saved<int, J> mostSilver{json, "slm"}, mostFood{json, "fdm"}, mostSoldiers{json, "snm"};
    Saved<int, J> goldBought{json, "rg"}, ordersBought{json, "tjbn"}; // ever, and today
    Saved<int64_t, J> nextOrder{json, "jlcd"};                        // when it comes back
    Saved<int, J> lessons{json, "np"};                                // the last gift of the tutorial
};

// A hero who serves a player, or waits for him in the tavern.
template <class J = Json::Value>
struct Hero {
    explicit Hero(J& json) : json(json) {}
    Hero(const Hero& other) : Hero(other.json) {}

    J& json;
    Saved<int, J> id{json, "rid"}; // his row in the tables
    Saved<int, J> level{json, "glv"}, experience{json, "exp"};
    Saved<int, J> rebornLevel{json, "rnl"}; // up to which his last rebirth lets him rise, 0 before it
    Saved<int, J> soldiers{json, "scn"}, soldiersLevel{json, "slv"};
    Saved<int, J> hasGiven{json, "ihi"}, hasInherited{json, "ihia"}; // what another has learned

    auto& learned() const { return json["aa"]; } // three attributes, and what waits to be decided, or -1
    auto& worn() const { return json["ee"]; }    // pieces of gear by their slots, or -1
};

// A piece of gear.
template <class J = Json::Value>
struct Item {
    explicit Item(J& json) : json(json) {}
    Item(const Item& other) : Item(other.json) {}

    J& json;
    Saved<int, J> id{json, "id"}, row{json, "rid"}; // his own number of it, and its row in the tables
    Saved<int, J> level{json, "lv"};
    Saved<int64_t, J> waitsUntil{json, "ddl"}; // for a place in the store house; 0 once it is held
    Saved<std::string, J> wearer{json, "egn"}; // his name, for clients

    auto& attributes() const { return json["rf"]; } // [attribute, value, and both as washed, or -1]
};

// What a list holds: for (const Hero<>& hero : listOf<Hero<>>(json)) ...
template <class T>
std::vector<T> listOf(Json::Value& json) {
    return std::vector<T>(json.begin(), json.end());
}

// A cooldown.
struct Wait {
    explicit Wait(Json::Value& json) : json(json) {}
    Wait(const Wait& other) : Wait(other.json) {}

    Json::Value& json;
    Saved<int> id{json, "id"};
    Saved<int64_t> end{json, "ft"};
    Saved<bool> isBlocking{json, "lc"};
};

// --- parts of a player: `Taxes taxes{state};`. Whoever changes a whole one has to merge() into it: its lists
// are known by where they are.

struct Taxes {
    Json::Value& player;
    Json::Value& json = player["tax"];
    Saved<int> left{json, "rt"}, forced{player, "forcedLevies"}; // today
    Saved<int> dearer{json, "fi"}; // of those by force; each VIP level leaves one out
    Saved<int> silver{json, "sn"}; // that the next levy brings
    Saved<int> loyalty{json, "lo"}, prosperity{json, "pv"}, hall{json, "fl"}, countingHouse{json, "ch"},
        taxOffice{json, "ll"};                                             // on which that depends
    Saved<int> incident{json, "ii"}, lastIncident{player, "lastIncident"}; // the first one waits for his word
};

struct Conscription {
    Json::Value& player;
    Json::Value& json = player["conscription"];
    Saved<int> left{json, "ft"}; // free ones, today
};

// A hero who learns.
struct Training {
    explicit Training(Json::Value& json) : json(json) {}
    Training(const Training& other) : Training(other.json) {}

    Json::Value& json;
    Saved<int> hero{json, "gi"}, mode{json, "tt"};
    Saved<int64_t> end{json, "ft"}, taughtUntil{json, "last"};
    Saved<bool> isFree{json, "fr"}; // nothing was paid for it
};

struct Trainings {
    Json::Value& player;
    Json::Value& json = player["train"];
    Json::Value& present = json["tl"];
    Saved<int> places{json, "pn"};
};

struct FoodMarket {
    Json::Value& player;
    Json::Value& json = player["foodmarket"];
    Saved<int> left{json, "tv"}, most{json, "tvm"}; // food that it trades today
    Saved<double> price{json, "pr"};
    Saved<bool> isRising{json, "pt"};
};

struct Ware {
    Json::Value& json;
    Saved<int> id{json, "id"}, pieces{json, "rn"};
    Saved<int> quality{json, "wq"}, experience{json, "ce"}; // toward the next one
};

struct Workshop {
    Json::Value& player;
    Json::Value& json = player["workShop"];
    Json::Value& wares = json["wl"];
    Saved<int> level{json, "wlv"}, accountants{json, "alv"};
    Saved<int> free{json, "ft"}, paid{json, "ug"}; // productions: what is left today, and what he has had
    Saved<int> hot{json, "hid"};                   // the ware that sells best
    Saved<double> priceLevel{json, "pl"};
    Saved<bool> isRising{json, "pt"};
};

// One of those from which he chooses his day's.
struct Task {
    Json::Value& json;
    Saved<int> kind{json, "tp"}, stars{json, "lv"}, timesDone{json, "ft"};
};

struct Tasks {
    Json::Value& player;
    Json::Value& json = player["dailyQuest"];
    Json::Value& offered = json["cl"];
    Saved<int64_t> day{player, "tasksDay"}; // on which they were
    Saved<int> accepted{json, "ai"};        // the place of one of them, or -1
    Saved<int> finished{json, "cn"};        // today
    Saved<int> mostStars{json, "hl"};       // that he has finished this week
};

// The chests that everyday deeds open.
struct Activeness {
    Json::Value& player;
    Json::Value& json = player["activeness"];
    Json::Value &deeds = json["ms"],
                &opened = json["rw"]; // times today, by their rows; 1 for each open chest
    Saved<double> worth{json, "rt"};  // of the day
};

struct Target {
    Json::Value& player;
    Json::Value& json = player["mainTarget"];
    Saved<int> id{json, "id"}, state{json, "ts"}; // see messages/quests.cpp
};

struct Quest {
    Json::Value& json;
    Saved<int> id{json, "id"};
    Saved<int> isReached{json, "ic"}; // 1: its reward waits
    Saved<int> timesDone{json, "dn"}; // what it asks for, or -1
};

struct Quests {
    Json::Value& player;
    Json::Value &open = player["mainQuest"]["al"], &drawn = player["drawnQuests"]; // the latter's ids
};

// A lord of the arena, as others see him there.
struct Rival {
    Json::Value& json;
    Saved<int> id{json, "pid"}, place{json, "er"}, level{json, "el"}, portrait{json, "eh"};
    Saved<std::string> name{json, "en"};
    Saved<int> victories{json, "vi"}; // of ten duels with him, once they have been reckoned
    Saved<int> menAtHome{json, "sp"}; // of whom he sends only the younger ones, 0 when he spares nobody
};

// One of the duels that a player has fought there.
struct PastDuel {
    Json::Value& json;
    Saved<bool> isWon{json, "iw"}, hasAttacked{json, "ia"}; // he himself
    Saved<int> placeBefore{json, "br"}, placeAfter{json, "cr"};
    Saved<int> kingdom{json, "ek"}, level{json, "el"}; // the other's
    Saved<std::string> name{json, "en"};
    Saved<int64_t> time{json, "bt"};
    Saved<int> report{json, "bri"}, silver{json, "brs"};
};

struct Arena {
    Json::Value& player;
    Json::Value& json = player["arena"];
    Json::Value &rivals = json["es"], &duels = json["rs"]; // himself first; the latest one last
    Saved<int64_t> restsUntil{json, "ncd"};
    Saved<int> left{json, "cn"}, bought{json, "bcn"}; // challenges, today
    Saved<int> place{json, "cr"}, best{player, "bestRank"};
    Saved<int> rewardedPlace{json, "lr"}, hasReward{json, "igr"}; // at the end of the last year; 1: he has it
};

// His part in the latest contest for the throne.
struct Contest {
    Json::Value& player;
    Json::Value& json = player["throne"];
    Saved<int64_t> year{json, "year"};
    Saved<int> stage{json, "stid"};
    Saved<int64_t> nextStage{json, "esft"}, restsUntil{json, "cft"};
    Saved<int> prince{json, "btp"}, bet{json, "btt"}; // on whom, 1 or 2, or -1; and how much
    Saved<int> hasReward{json, "igr"};                // 1: he has it
};

// His part in the latest battle of the silver mines, however often he comes and goes.
struct Miner {
    Json::Value& player;
    Json::Value& json = player["mines"];
    Json::Value& tokens = json["tokens"]; // 1 for each that he has
    Saved<int64_t> day{json, "day"};
    Saved<int64_t> movesAgain{json, "mvc"}, digsAgain{json, "mic"}, encouragesAgain{json, "isc"};
    Saved<int> attack{json, "aa"}, defence{json, "da"},
        streak{json, "wa"};            // how often he has encouraged to it
    Saved<int> deeds{json, "deeds"};   // toward the next token
    Saved<int> silver{json, "silver"}; // that he has dug
    Saved<int> defeats{json, "defeats"};
    Saved<int64_t> peace{json, "peace"}; // until when lords leave him alone
};

struct Holder {
    const Json::Value own;
};

// One that belongs to nobody else.
struct Record : private Holder, Info<const Json::Value> {
    explicit Record(Json::Value record) : Holder{std::move(record)}, Info(own) {}
    Record(const Record&) = delete;

    explicit operator bool() const { return !json.isNull(); } // there is such a lord
};

} // namespace practice
