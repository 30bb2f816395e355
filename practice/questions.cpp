/*
 * Takes in players' questions and lists them with their answers. postQuestion() checks a form and
 * appends the question to the player's record; listQuestions() reads a page of them back. An
 * answer is never stored: told() works it out at each reading from the type of the question, the
 * desk's replies and the help book, and shows it once enough time has passed. So a change to those
 * replies or to the book also changes the answers to old questions.
 */
#include "practice/questions.h"

#include "engine/base/characters.h"
#include "rules/WritingRules.h"

#include <algorithm>
#include <ctime>

namespace practice {

namespace {

constexpr int kOnAPage = 10;

// Text that doesn't begin with a number gives 0.
int number(const std::string& digits) {
    return std::atoi(digits.c_str());
}

Json::Value* findPlayer(World& world, const Form& form) {
    Json::Value& players = world.document["players"];
    const std::string id = form("userid");
    // isMember() comes first, as [] would add an empty player under an unknown id.
    if (!players.isMember(id) || players[id]["server"] != number(form("server_id"))) return nullptr;
    return &world.player(number(id));
}

std::string date(const World& world, int64_t time) {
    // The zone is added by hand and the sum is read as UTC, so the time zone of the host plays no
    // part. With a zone of 3600, time 0 reads 1970-01-01 01:00.
    const std::time_t local = time + world.clock.zone();
    std::tm parts{};
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M", gmtime_r(&local, &parts))};
}

// What the help book says about a subject of the question: a paragraph that begins with it, or the first one
// of a topic that ends with it. "" when none of them is asked about.
std::string lookUp(World& world, const std::string& question) {
    constexpr int kVipLevels = 1020; // the topics from there on
    const std::vector<std::string> asked = wordsOf(question);
    const auto isAsked = [&](const std::string& subject) {
        const std::vector<std::string> words = wordsOf(subject);
        // Only the subject's last word has to be in the question: for "iron mine" that is "mine".
        return !words.back().empty() && std::ranges::count(asked, words.back()) > 0;
    };
    std::string found;
    for (const Json::Value& topic : world.table("help_book")["helpDates"]) {
        // This ends the search, so it relies on topics that stand in rising order of their ids.
        if (topic["id"].asInt() >= kVipLevels) break;
        // Kept only as a fallback: the search goes on, and a fitting paragraph in this or a later
        // topic wins.
        if (found.empty() && isAsked(topic["theme"].asString())) found = topic["context"][0].asString();
        for (const Json::Value& paragraph : topic["context"]) {
            const std::string words = paragraph.asString();
            const size_t colon = words.find(": ");
            if (colon == words.npos || !isAsked(words.substr(0, colon))) continue;
            // Skips the colon and the space: "Mine: gives iron." becomes "Gives iron."
            std::string answer = words.substr(colon + 2);
            answer[0] = char(std::toupper(answer[0]));
            return answer;
        }
    }
    return found;
}

// A question as its player reads it.
Json::Value told(World& world, const Json::Value& question) {
    constexpr int kOther = 3; // neither a fault nor a complaint nor an idea
    const Json::Value& desk = world.setup["helpDesk"];
    Json::Value reply = desk["replies"][question["type"].asInt()];
    // The book only replaces a reply that exists. Where the desk has no text for this type, the
    // question stays open whatever the book says.
    if (question["type"] == kOther && reply.isString()) {
        if (const std::string found = lookUp(world, question["text"].asString()); !found.empty())
            reply = found;
    }
    const int64_t asked = question["time"].asInt64(), answered = asked + desk["seconds"].asInt64();
    Json::Value entry;
    entry["qc"] = question["text"];
    entry["qt"] = date(world, asked);
    entry["qtp"] = question["type"];
    // 1 when there is a reply and its time has come. Until then the entry goes out without the
    // three members of the answer.
    entry["qs"] = int(reply.isString() && answered <= world.now());
    if (entry["qs"] == 0) return entry;
    entry["rc"] = reply;
    entry["rt"] = date(world, answered);
    entry["rn"] = desk["name"];
    return entry;
}

} // namespace

std::string postQuestion(World& world, const Form& form) {
    Json::Value* const player = findPlayer(world, form);
    const std::string text = form("question"), type = form("type");
    // Counted in characters, not bytes, so the limit is the same in any script.
    const int length = engine::countCharacters(text);
    const bool isType = type.size() == 1 && type >= "0" && type <= "3";
    if (!player || !isType || length == 0 || length > writing::kLongestQuestion) return "1";

    Json::Value& questions = (*player)["questions"];
    const int64_t now = world.now();
    const auto isOfToday = [&](const Json::Value& question) {
        // Days of the calendar, not the last 24 hours: the count begins anew at the clock's next
        // day.
        return world.clock.day(question["time"].asInt64()) == world.clock.day(now);
    };
    const auto isThis = [&](const Json::Value& question) {
        return isOfToday(question) && question["text"] == text && question["type"] == number(type);
    };
    // Checked before the limit, so that repeating the last question allowed today still gives "0"
    // and not "3".
    if (std::ranges::any_of(questions, isThis)) return "0"; // he hasn't heard that it has come
    if (std::ranges::count_if(questions, isOfToday) >= world.setup["helpDesk"]["questionsADay"].asInt())
        return "3";
    Json::Value& question = questions.append({});
    question["text"] = text;
    question["type"] = number(type);
    question["time"] = Json::Int64(now);
    return "0";
}

Json::Value listQuestions(World& world, const Form& form) {
    const Json::Value* const player = findPlayer(world, form);
    const Json::Value& questions = player ? (*player)["questions"] : Json::Value::nullSingleton();
    // Rounded up: 23 questions make (23 + 9) / 10 = 3 pages. An unknown player has 0 pages and
    // gets just the head of the answer.
    const int count = int(questions.size()), pages = (count + kOnAPage - 1) / kOnAPage;
    const int page = std::max(1, number(form("page"))); // they are numbered from 1; 0 is the first one too

    Json::Value answer(Json::arrayValue);
    answer[0]["pn"] = page;
    answer[0]["tp"] = pages;
    if (page > pages) return answer;
    // Questions are saved oldest first, so pages count back from the end. Of 23, page 1 shows
    // places 22 to 13, and page 3 begins at 22 - 20 = 2 and shows 2, 1 and 0.
    const int newest = count - 1 - (page - 1) * kOnAPage;
    for (int i = newest; i >= 0 && i > newest - kOnAPage; --i) answer.append(told(world, questions[i]));
    return answer;
}

} // namespace practice
