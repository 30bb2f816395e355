// The parts of a player's state, in the form in which clients know them. One row says which request shows a
// part, and how a client hears that it has changed.
#pragma once

#include "rules/MessageNumber.h"

#include <json/value.h>

#include <span>
#include <utility>
#include <vector>

namespace practice {

class Reply;

struct Part {
    enum Told { Whole, Members, Entries, NamedEntries };

    const char* name;  // in new_player.json and in the saved file
    RequestId request; // that shows it

    // How a change is told: by the request's reply again, or by a message with the changed members, or by one
    // for each changed entry of a list, with the entry's name before it or without.
    Told told = Whole;
    ReplyId message = {};
    const char* list = nullptr;
    const char* key = nullptr; // what names an entry; its place does when there is nothing

    bool status = false; // a 0 stands before the part
    ReplyId gone = {};   // a message that names an entry which is no longer there
};

std::span<const Part> parts();

// What a client hears who knows the part as it was before: messages, in their order.
using Changes = std::vector<std::pair<ReplyId, Reply>>;
Changes changesOf(const Part& part, const Json::Value& before, const Json::Value& now);

} // namespace practice
