// The help desk: keeps what players ask it, so many questions a day, and answers most of them after a while.
// What it says and how soon stands in setup.json; what it knows, in the help book.
#pragma once

#include "practice/accounts.h"

namespace practice {

std::string postQuestion(World& world, const Form& form);  // "0" kept, "3" enough for today, "1" refused
Json::Value listQuestions(World& world, const Form& form); // a page of the player's, the newest first

} // namespace practice
