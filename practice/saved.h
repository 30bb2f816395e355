// What is saved of players stays JSON: changes are found by comparing it, and clients get it as it is. Its
// members are read and written through such views, by names that say what they mean and with the type that
// they have. So a wrong name doesn't compile, and reading adds nothing.
//
//     const Info lord(record);
//     if (lord.kingdom == p.info.kingdom) ...
#pragma once

#include <json/value.h>

#include <string>
#include <type_traits>
#include <utility>

namespace practice {

template <class T, class J> // J: Json::Value, or const Json::Value for what is only read
class Saved {
public:
    Saved(J& of, const char* name) : of_(of), name_(name) {}
    Saved(const Saved&) = delete; // `auto` would not hold a value

    operator T() const { return std::as_const(of_)[name_].template as<T>(); } // 0, false or "" when missing
    operator Json::Value() const { return std::as_const(of_)[name_]; }

    Saved& operator=(const T& value) requires(!std::is_const_v<J>) {
        of_[name_] = value;
        return *this;
    }
    Saved& operator=(const Saved& other) { return *this = T(other); }
    Saved& operator+=(const T& more) { return *this = T(*this) + more; }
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
