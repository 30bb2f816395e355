#include "Classes/runtime/ChatShow.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/ChatRules.h"
#include "rules/Messages.h"

ChatShow::ChatShow() {
    notify_.addObserver(messages.speak, this, &ChatShow::receiveLine);
}

int ChatShow::getOpenChannel() {
    int channel = chat::kWorld;
    hooks::ChatRoomView::getCrtChannel(channel);
    return channel < chat::kWhisper ? chat::kWorld : channel; // the room may show all of them
}

std::string ChatShow::getPlayer() {
    return gameWorld()->getModelPlayerInfo()->getNickName();
}

// Lines of others come as the same message.
void ChatShow::receiveLine(SFActionEvent* event) {
    const int channel = event->getStatus();
    const bool isOwn = channel == channel_ && (json::text(event->getArgument(1)) == getPlayer() ||
                                               json::text(event->getArgument(2)) == getPlayer());
    const bool isUnheard = channel == chat::kNews && json::integer(event->getArgument(1)) == chat::Unheard;
    if (name_.empty() || (channel >= 0 && !isOwn && !isUnheard)) return;
    isRefused_ = !isOwn;
    const std::string name = std::exchange(name_, "");
    FlyWordView::showFlyWord(isRefused_ ? ui::Text("WashView_ShowEquipFailure")
                                        : text("WashView_ShowEquipSuccess", name));
}
