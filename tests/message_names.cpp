/*
 * Finds the names of message ids by scanning the text of rules/Messages.h at run time. The first
 * call of nameOf or of a stream operator fills two maps, and later calls only search them. An id
 * that isn't there, or a file that can't be read, gives the number instead.
 */
#include "tests/message_names.h"

#include <cstdio>
#include <fstream>
#include <map>
#include <ostream>

namespace {

struct Names {
    std::map<RequestId, std::string> requests;
    std::map<ReplyId, std::string> replies;

    Names() {
        std::ifstream file(SOURCE_FOLDER "/rules/Messages.h");
        char name[80] = "";
        short number = 0;
        for (std::string line; std::getline(file, line);) {
            // A News name wins wherever it stands: this assigns, while the emplace below keeps a
            // name already there.
            if (std::sscanf(line.c_str(), "    News %79[A-Za-z]{%hd", name, &number) == 2)
                replies[ReplyId(number)] = name;
            // On a MessageWith line this reads "With", fails at the brace and returns 1, so the
            // second pattern gets its turn.
            if (std::sscanf(line.c_str(), "    Message %79[A-Za-z]{%hd", name, &number) != 2 &&
                std::sscanf(line.c_str(), "    MessageWith<%*[^>]> %79[A-Za-z]{%hd", name, &number) != 2)
                continue;
            requests[RequestId(number)] = name;
            replies.emplace(findMessage(RequestId(number))->reply, name);
        }
    }
};

template <class Id>
std::string find(const std::map<Id, std::string>& names, Id id) {
    const auto found = names.find(id);
    return found != names.end() ? found->second : std::to_string(int(id));
}

const Names& names() {
    static const Names names;
    return names;
}

} // namespace

std::string nameOf(RequestId request) {
    return find(names().requests, request);
}

std::string nameOf(ReplyId reply) {
    return find(names().replies, reply);
}

std::ostream& operator<<(std::ostream& out, RequestId request) {
    return out << nameOf(request);
}

std::ostream& operator<<(std::ostream& out, ReplyId reply) {
    return out << nameOf(reply);
}
