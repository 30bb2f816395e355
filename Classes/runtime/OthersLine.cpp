/*
 * Tells chat lines of others from the answer to the player's own, by comparing the speaker's name
 * with his.
 */
#include "Classes/runtime/OthersLine.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/ChatLines.h"
#include "rules/Messages.h"

bool isOthersLine(const SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.speak) return false;
    const int line = event->getStatus(), form = chat::getForm(line);
    if (line < 0) return false; // a refusal
    if (form == chat::kNews) return json::integer(event->getArgument(1)) != chat::Unheard;
    // Items and heroes carry the speaker one argument later, at 2 instead of 1.
    const size_t speaker = form == chat::kItem || form == chat::kHero ? 2 : 1;
    return json::text(event->getArgument(speaker)) != gameWorld()->getModelPlayerInfo()->getNickName();
}
