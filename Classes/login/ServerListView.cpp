/*
 * Fills a dialogue with buttons for game servers: the recent ones in a frame at the top, and below
 * them a scrolling area with a cell for each zone. Both parts make their buttons with serverButton
 * and arrange them with framed, so a server can stand in both. A tap on either leads to choose,
 * which stores the server and then tells the caller.
 */
#include "Classes/login/ServerListView.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/SFScollArea.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Style kHeading{.font = "font2", .size = "size2", .colour = "white_1"};
constexpr ButtonLook kServerButton{"btn_5_n.png", "btn_5_t.png"};
// Two columns of 330 take 660 of the width of 680, which leaves kMargin at either side.
constexpr float kWidth = 680, kRow = 84, kColumn = 330, kMargin = 10;

Colour getStateColor(int state) {
    constexpr Colour kColours[] = {{255, 255, 255}, {166, 166, 166}, {0, 255, 0},
                                   {255, 255, 0},   {255, 107, 74},  {255, 107, 74}};
    // A state outside the table gets the first colour, white. The sign is tested before the cast,
    // which would make a huge number of a negative state.
    return kColours[state >= 0 && size_t(state) < std::size(kColours) ? state : 0];
}

// The servers that the player chose last and that this client may see.
std::vector<const ServerData*> getLastServerList() {
    std::vector<const ServerData*> servers;
    for (const std::string& id : TarroShare::getServerId()) {
        // A stored id may belong to no server of the present list; the null is skipped below.
        const ServerData* server = Setting::shared()->getServerDataByServerId(parseInt(id));
        if (server && server->isLimitVer()) servers.push_back(server);
    }
    return servers;
}

// Cells side by side in a frame, two in a row.
Node* framed(const std::vector<Node*>& cells) {
    // An odd last cell gets a row of its own: 5 cells make 3 rows and a height of 3 * 84 + 20 =
    // 272.
    const float height = float((cells.size() + 1) / 2) * kRow + 2 * kMargin;
    Node* frame = panel("server_frame.png", {kWidth, height});
    for (size_t i = 0; i < cells.size(); ++i) {
        // The halves aim at the middle of a cell: number 3 has row 1.5 and column 1, so it stands
        // 165 right of the centre and 136 below the top.
        const float row = float(i / 2) + 0.5f, column = float(i % 2);
        add(frame, cells[i],
            {.at = {(column - 0.5f) * kColumn, -kMargin - row * kRow}, .from = UpCentre, .anchor = Centre});
    }
    return frame;
}

} // namespace

bool ServerListView::init(const Callback& chosen) {
    if (!initWH(768, 627)) return false;
    chosen_ = chosen;
    getForm()->setTitle("ServerListView_ServerList");
    Node* box = getContainer();

    std::vector<Node*> last;
    for (const ServerData* server : getLastServerList()) last.push_back(serverButton(*server));
    add(box, label("ServerListView_RecentLoginServer", kHeading), startingAt(50, 540));
    if (last.empty()) {
        add(box, label("ServerListView_RecentNoLoginServer"), startingAt(50, 500));
    } else {
        add(box, framed(last), {.at = {0, 470}, .from = DownCentre});
    }

    const Rect place(44, 28, kWidth, last.empty() ? 440 : 380);
    SFScollArea* area = add(box, SFScollArea::scrollAreaWithRect(place), {place.origin});
    area->setLockHorizontal(true);
    // Cells are stacked downwards from the top edge. With a height of 380, a zone of two servers,
    // 148 high, lies at 232; a next one of five, 316 high, lies at -84 and has to be scrolled to.
    float y = place.size.height;
    for (const ServerZone& zone : Setting::shared()->getServerList()) {
        Node* cell = zoneCell(zone);
        y -= cell->getContentSize().height;
        area->addControl(cell, {0, y});
    }
    return true;
}

Node* ServerListView::zoneCell(const ServerZone& zone) {
    std::vector<Node*> servers;
    for (const ServerData& server : zone.getList()) servers.push_back(serverButton(server));
    Node* frame = framed(servers);
    Node* cell = Node::create();
    // The 44 are 4 below the frame and 40 above it, where the heading is centred 20 from the top.
    cell->setContentSize({kWidth, frame->getContentSize().height + 44});
    add(cell, label(zone.getZone(), kHeading), {.at = {6, -20}, .from = UpLeft, .anchor = MiddleLeft});
    add(cell, frame, {.at = {0, 4}, .from = DownCentre, .anchor = DownCentre});
    return cell;
}

Node* ServerListView::serverButton(const ServerData& server) {
    SFMenuItemImage* cell = button(kServerButton, {this, &ServerListView::choose, server.get_id()});
    const int state = server.getState();
    Label* word = label(ServerData::stateStr(state), {.font = "font2"});
    word->setColor(getStateColor(state));
    add(cell, word, {.at = {-22, 0}, .from = MiddleRight, .anchor = MiddleRight});
    add(cell, label(server.getName(), {.colour = "color4"}),
        {.at = {22, 0}, .from = MiddleLeft, .anchor = MiddleLeft});
    return cell;
}

void ServerListView::choose(int server) {
    // Saved before the call, so that the caller already finds this server among the stored ones.
    TarroShare::saveServer(server);
    chosen_(this);
}
