/*
 * Picks the channel and the sender for what the player shows, and tells him how the server's
 * answer turned out.
 */
#include "Classes/runtime/ChatShow.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/ChatRules.h"

int ChatShow::getOpenChannel() {
    int channel = chat::kWorld;
    hooks::ChatRoomView::getCrtChannel(channel);
    return channel < chat::kWhisper ? chat::kWorld : channel; // the room may show all of them
}

std::string ChatShow::getPlayer() {
    return gameWorld()->getModelPlayerInfo()->getNickName();
}

void ChatShow::hear(SFActionEvent* event) {
    // An accepted line comes back with the very channel it was sent on; another status counts as a
    // refusal.
    isRefused_ = event->getStatus() != channel_;
    FlyWordView::showFlyWord(isRefused_ ? ui::Text("WashView_ShowEquipFailure")
                                        : text("WashView_ShowEquipSuccess", name_));
}
