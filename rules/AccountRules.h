// What the account services answer by number, and the kinds of accounts as they name them.
#pragma once

namespace accounts {

enum Login { LoggedIn, WrongWords, Banned = 3 };

// To a new account, or another name for a guest. All other refusals bring their words along.
enum Registration { Incomplete = -1, Registered, NameTaken };

inline constexpr char kRegistered[] = "0", kGuest[] = "1"; // "2" and "3" belong to social networks

} // namespace accounts
