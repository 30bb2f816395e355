#include "Classes/runtime/ChatShow.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/FlyWordView.h"

ChatShow::ChatShow() {
    notify_.addObserver(10300, this, &ChatShow::receiveLine);
}

int ChatShow::getOpenChannel() {
    int channel = 5; // the world's
    hooks::ChatRoomView::getCrtChannel(channel);
    return channel;
}

std::string ChatShow::getPlayer() {
    return gameWorld()->getModelPlayerInfo()->getNickName();
}

// Lines of others come as the same message.
void ChatShow::receiveLine(SFActionEvent* event) {
    const int channel = event->getStatus();
    const bool isOwn = channel == channel_ && (json::text(event->getArgument(1)) == getPlayer() ||
                                               json::text(event->getArgument(2)) == getPlayer());
    if (name_.empty() || (channel >= 0 && !isOwn)) return;
    isRefused_ = channel < 0;
    const std::string name = std::exchange(name_, "");
    FlyWordView::showFlyWord(isRefused_ ? ui::Text("WashView_ShowEquipFailure")
                                        : text("WashView_ShowEquipSuccess", name));
}
