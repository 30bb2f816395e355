/*
 * Keeps accounts as JSON records in the protected storage and ranks them by turn. Lookups go
 * through known(), which sorts the records and also takes in an account from the older single
 * entries, so even a lookup may write. store() files an account as the latest and clears out what
 * needn't be kept; confirm() builds on it to put a request in its asker's place.
 */
#include "Classes/login/Account.h"

#include "engine/base/json.h"
#include "engine/system/settings.h"

#include <algorithm>
#include <set>

using namespace engine;

namespace {

constexpr char kName[] = "tarroquin_user_name", kPassword[] = "tarroquin_user_pwd",
               kType[] = "tarroquin_user_type";
constexpr char kRecord[] = "tarroquin_user_pwd/"; // and the name, behind the asker's

// An account abc lies at tarroquin_user_pwd/abc; the same name asked for by g1 lies at
// tarroquin_user_pwd/g1/abc. So a request doesn't overwrite the account in use, even when just the
// password differs.
std::string keyOf(const Account& account) {
    return kRecord + (account.asker.empty() ? "" : account.asker + "/") + account.name;
}

void write(const Account& account) {
    Json::Value record;
    record["name"] = account.name;
    record["password"] = account.password;
    record["type"] = account.type;
    record["asker"] = account.asker;
    record["turn"] = account.turn;
    secrets().write(keyOf(account), json::write(record));
}

// Older versions kept the password by itself, at first among the settings.
std::string oldPassword() {
    const std::string open = settings().getString(kPassword);
    return open.empty() ? secrets().read(kPassword) : open;
}

void forgetOldPassword() {
    if (oldPassword().empty()) return;
    settings().remove(kPassword);
    settings().flush();
    secrets().remove(kPassword);
}

std::vector<Account> known() { // the latest first
    std::vector<Account> accounts;
    for (const auto& [key, text] : secrets().readAll(kRecord)) {
        const Json::Value record = json::parse(text);
        accounts.push_back({json::text(record, "name"), json::text(record, "password"),
                            json::text(record, "type"), json::text(record, "asker"),
                            json::integer(record, "turn")});
    }
    // Two games that were open at once may have counted the same turn.
    std::ranges::stable_sort(
        accounts, std::greater(),
        [last = settings().getString(kName)](const Account& a) { return std::pair(a.turn, a.name == last); });

    const Account old{settings().getString(kName), oldPassword(), settings().getString(kType), "",
                      accounts.empty() ? 1 : accounts.front().turn + 1};
    // Compared by name alone, so an account that has a record isn't taken over again while its old
    // password still exists. One taken over gets the highest turn and goes to the front, which
    // keeps the order.
    const bool isKnown = std::ranges::find(accounts, old.name, &Account::name) != accounts.end();
    if (!old.name.empty() && !old.password.empty() && !isKnown) {
        write(old);
        accounts.insert(accounts.begin(), old);
    }
    return accounts;
}

} // namespace

Account Account::stored() {
    const std::vector<Account> accounts = known();
    const auto last = std::ranges::find(accounts, std::string(), &Account::asker);
    return last != accounts.end() ? *last
                                  : Account{settings().getString(kName), "", settings().getString(kType)};
}

Account Account::otherGuest() {
    const std::string present = stored().name;
    Account guest;
    for (const Account& account : known()) {
        // The list runs from the latest to the oldest and the loop doesn't stop at a match, so the
        // guest with the lowest turn remains.
        if (account.isGuest() && account.name != present) guest = account;
    }
    return guest;
}

std::vector<Account> Account::askedBy(const std::string& asker) {
    std::vector<Account> accounts = known();
    // Accounts in use have an empty asker and would match an empty name, so that one yields an
    // empty list.
    std::erase_if(accounts, [&](const Account& account) { return asker.empty() || account.asker != asker; });
    return accounts;
}

void Account::store() const {
    const std::vector<Account> accounts = known();
    Account account = *this;
    // If the latest record has turn 7, another name gets 8, while the same name stays at 7.
    account.turn = accounts.empty() ? 1 : accounts.front().turn + (accounts.front().name != name);
    write(account);
    if (!asker.empty()) return;
    settings().setString(kName, name);
    settings().setString(kType, type);
    settings().flush();

    // The old password is given up after the new record has been flushed; if that fails, it and
    // the other records stay.
    if (!secrets().flush()) return;
    forgetOldPassword();
    std::set<std::string> kept{name};
    for (const Account& other : accounts) { // who knows his name and password can log in again
        if (other.isGuest() && other.asker.empty()) kept.insert(other.name);
    }
    for (const Account& other : accounts) {
        if (!kept.contains(other.asker.empty() ? other.name : other.asker)) other.forget();
    }
}

void Account::forget() const {
    secrets().remove(keyOf(*this));
}

void Account::confirm() const {
    Account{name, password, type}.store();
    if (!secrets().flush()) return;
    for (const Account& account : askedBy(asker)) account.forget();
    // When just the password changes, asker and name are equal, and this key holds the record
    // stored above.
    if (asker != name) Account{asker}.forget();
}

bool AccountByNow::tryNext() {
    if (asked_.empty()) return false;
    // The list is sorted latest first, so taking from the back tries the oldest request first.
    account_ = asked_.back();
    asked_.pop_back();
    return true;
}

void AccountByNow::forgetRequests() const {
    for (const Account& account : asked_) account.forget();
}
