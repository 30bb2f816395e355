// The accounts that this device can log in with: the one used last and, since nobody else knows their
// passwords, all guests that have ever played here. Name and password are one record in the protected
// storage; the settings only repeat who it was.
#pragma once

#include "rules/AccountRules.h"

#include <string>
#include <vector>

struct Account {
    std::string name = {}, password = {};
    std::string type = {};  // see rules/AccountRules.h
    std::string asker = {}; // the account that wants to go on like this, and has not heard yet whether it may
    int turn = 0;           // the highest was used last

    bool isGuest() const { return type == accounts::kGuest; }
    bool isSocial() const { return type == "2" || type == "3"; }

    static Account stored();     // without a password when that can't be read any more
    static Account otherGuest(); // who isn't logged in; of several the one that has waited longest
    static std::vector<Account> askedBy(const std::string& asker);

    void store() const;
    void forget() const;
    void confirm() const; // it may: this takes the asker's place
};

// Who an account is by now. It may have got another name or password without hearing so: whoever is refused
// as he was tries what he had asked to become, one after another.
class AccountByNow {
public:
    AccountByNow() = default;
    explicit AccountByNow(const Account& account)
        : account_(account), asked_(Account::askedBy(account.name)) {}

    const Account& get() const { return account_; }
    bool hasChanged() const { return !account_.asker.empty(); }
    bool tryNext();              // false when he hasn't asked for anything else
    void forgetRequests() const; // what is still to be tried belongs to somebody else

private:
    Account account_;
    std::vector<Account> asked_;
};
