/*
 * Loads the table of faces and finds the one that a text begins with; cut() uses this to shorten
 * lines without splitting a face or a character.
 */
#include "Classes/social/ChatFaces.h"

#include "Classes/CommonFunction.h"

void ChatFaces::initInstance() {
    const Json::Value table = FileHelper::loadJson("face.json");
    for (const Json::Value& row : table) faces_.push_back({json::text(row, 0), json::text(row, 1) + ".png"});
    // An empty code would begin every text, and loops that step by its length would never end.
    std::erase_if(faces_, [](const Face& face) { return face.code.empty(); });
}

const ChatFaces::Face* ChatFaces::startOf(std::string_view text) const {
    for (const Face& face : faces_) {
        if (text.starts_with(face.code)) return &face;
    }
    return nullptr;
}

std::string ChatFaces::cut(std::string_view words, int bytes) const {
    constexpr int kFace = 3;
    for (size_t at = 0; at < words.size();) {
        const size_t start = at;
        if (const Face* const face = startOf(words.substr(at))) {
            at += face->code.size();
            bytes -= kFace;
        } else {
            engine::nextCharacter(words, at);
            bytes -= int(at - start);
        }
        // The dots come on top of the limit: "ab[smile]" cut to 4 bytes gives "ab...".
        if (bytes < 0) return std::string(words.substr(0, start)) + "...";
    }
    return std::string(words);
}
