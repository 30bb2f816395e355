// Mail between people, and what waits for a player.
#include "practice/mails.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/WritingRules.h"

namespace practice {

void addMail(Messages& m) {
    m.on(messages.mails, [](Client& c) -> Reply {
        if (!c.plays()) return json::parse(R"({"cn": 0, "ml": []})");
        return takeMails(c.world, c.player, c.mailsTaken);
    });

    m.on(messages.writeMail, [](Player& p, std::string name, std::string text) -> ReplyTo<Find> {
        const int to = p.world.realm.findAnybody(name);
        if (!to) return Find::Unknown;
        if (!writing::mayWriteLetters(p.level()) && !hasMailFrom(p.world, p.id, to)) return Illegal;
        return sendMail(p.world, to, p.id, text) ? Done : Illegal;
    });

    // The bar would ask again for ever if this were answered with newMail.
    m.on(messages.countMails, [](Client& c) -> Reply {
        return Reply(Done).with("num", c.plays() ? countMails(c.world, c.player, c.mailsTaken) : 0);
    });
}

} // namespace practice
