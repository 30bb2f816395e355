// The list of game servers: the last two that were played on, and all of them by their zones.
#pragma once

#include "Classes/runtime/Setting.h"
#include "Classes/ui/DialogueBaseView.h"

class ServerListView : public DialogueBaseView {
public:
    // The function is called when a server has been tapped. It is the first of the last servers then.
    static ServerListView* create(const engine::Callback& chosen) {
        return engine::make<ServerListView>(chosen);
    }
    bool init(const engine::Callback& chosen);

private:
    engine::Node* serverButton(const ServerData& server);
    engine::Node* zoneCell(const ServerZone& zone);
    void choose(int server);

    engine::Callback chosen_;
};
