// Mailboxes: what people write to one another, and what the server tells players of the time when they were
// away. Whoever hears of a new mail asks how many wait, and fetches them.
//
//     sendMail(world, lord, player, "Lend me your ladders.");
//     sendNews(world, player, time, News::Field, {{"pn", "Zhang"}, {"iaw", true}, {"ba", report}});
//
// No mail is lost on its way: an answer hands over the oldest ones, as many as a message holds, and forgets
// them when it is asked again on the same connection. So a client asks again as soon as it has kept what
// came, until nothing more comes, and never before the last answer is in. Whoever is cut off in between gets
// the same mails once more after his next login, under the same "id", which no other mail of his ever has.
#pragma once

#include "practice/player.h"

#include <initializer_list>
#include <string>
#include <utility>

namespace practice {

// Letters, by the numbers of their kinds. Lords answer a player who writes to them within the hour. False
// when the text is empty or too long, when nobody has that number, or when his box is full. Without a time
// they are written now.
enum class Letter { Private = 2, ToLegion = 4 };
bool sendMail(World& world, int to, int from, const std::string& text, Letter kind = Letter::Private,
              int64_t time = 0);
bool hasMailFrom(World& world, int player, int from); // of late; so he may answer, however young he is

// What has happened to a player, and when; lords have messengers of their own. Clients make a text of the
// facts; of a raid they show the words that come with it ("ct"). The report of its battle ("ba") is kept for
// it, until thousands of others have come.
enum class News { Battle = 0, Field = 1, Goods = 2, Siege = 3, Appointment = 5, Raid = 6, Words = 10 };
using Facts = std::initializer_list<std::pair<const char*, Json::Value>>;
void sendNews(World& world, int to, int64_t time, News kind, const Facts& facts);

void passMails(Player& player); // answers that have been written by now

// A client's part: `taken` is the number of the latest mail that his connection has carried.
int countMails(World& world, int player, int taken); // newer ones
Json::Value takeMails(World& world, int player, int& taken);

} // namespace practice
