// The account that the game logs in with. It outlives restarts: its name and kind among the settings, its
// password in the protected storage only.
#pragma once

#include <string>

struct Account {
    std::string name, password;
    std::string type; // "1" a guest's, "0" a registered one, "2" and "3" of social networks

    static Account stored();
    void store() const;
};
