/*
 * Gets the settings document and answers questions about its servers and addresses. fetch() asks
 * the first address; receive() loads that answer or turns to the backup address, whose answer is
 * the last try. Both ways lead to end(), which calls one waiting callback for each fetch. When
 * both tries fail, what an earlier document has set stays in place.
 */
#include "Classes/runtime/Setting.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/GetHttp.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"

namespace {

// There are two addresses to try, while the player waits. Who knows a server already can do without.
void ask(const std::string& address, const engine::Callback& answered) {
    constexpr int kFirst = 15, kAgain = 3;
    const int patience = Setting::shared()->getFirstServer() ? kAgain : kFirst;
    HttpAsynchronousMgr::shared()->getDataAnyway(address, answered, {}, patience);
}

bool loadAnswer() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    const Json::Value document = json::parse(http->getResult());
    const Json::Value& servers = json::member(document, "serverList");
    // A null list passes, but a text or a number in its place rejects the document. Nothing is
    // loaded before all checks have passed.
    if (http->getHttpCode() != 200 || !document.isObject() || !(servers.isArray() || servers.isNull()))
        return false;
    Setting::shared()->load(document);
    return true;
}

} // namespace

void Setting::fetch(const engine::Callback& ended) {
    waiting_.push_back(ended);
    ask(DataConfig::shared()->getLogin_Setting_Url(), {this, &Setting::receive});
}

void Setting::receive() {
    if (loadAnswer()) return end(true);
    ask(DataConfig::shared()->getBackup_Login_Setting_Url(), {this, &Setting::receiveBackup});
}

void Setting::receiveBackup() {
    end(loadAnswer());
}

void Setting::end(bool isFetched) {
    isFetched_ = isFetched;
    // Copied and taken off the queue before the call, so the callback may start another fetch
    // itself.
    const engine::Callback ended = waiting_.front();
    waiting_.pop_front();
    ended();
}

void Setting::load(const Json::Value& document) {
    loadFields(document);
    setModifty();
}

const ServerData* Setting::getServerDataByServerId(int id) const {
    for (const ServerZone& zone : getServerList()) {
        if (const ServerData* server = zone.getList().find(id)) return server;
    }
    return nullptr;
}

// Skips empty zones: with zones of 0 and 2 servers it gives the first of the second zone. Null
// means that no zone has a server.
const ServerData* Setting::getFirstServer() const {
    for (const ServerZone& zone : getServerList()) {
        if (!zone.getList().empty()) return &zone.getList().at(0);
    }
    return nullptr;
}

// Starts with "?", so it goes behind an address that has no query yet. Only the IMEI is encoded;
// the other values go in as they are.
std::string Setting::getData() const {
    const ModelIdentity* client = SFGameSimulator::shared()->getIdentity();
    return formatString("?ver=%s&imei=%s&qd=%s&type=%s&sc=%s", client->getVersion(),
                        ctool::urlEncode(client->getIMEI(), "-"), client->getQD(), client->getType(),
                        client->getSC());
}

// --- servers

std::string ServerData::stateStr(int state) {
    // The state is the index, so the order must agree with ServerData's enum: 0 is Closed, 3 is
    // Busy. A state outside 0 to 5, such as -1 or 6, reads as ServerData_Stop.
    constexpr const char* kStates[] = {"ServerData_Stop", "ServerData_Maintain", "ServerData_Good",
                                       "ServerData_Busy", "ServerData_Full",     "ServerData_Hot"};
    return text(kStates[state >= 0 && size_t(state) < std::size(kStates) ? state : 0]);
}

// Versions are compared as whole texts: "1.2" in the list doesn't let "1.2.0" see the server.
bool ServerData::isLimitVer() const {
    const std::string& own = SFGameSimulator::shared()->getIdentity()->getVersion();
    const auto versions = json::list<std::string>(getLimitVer());
    return versions.empty() || std::ranges::find(versions, own) != versions.end();
}

// --- addresses

namespace {

// For id 12 this gives "12", or "12.json" with the extension. It reads the choice at each call, so
// an address built earlier keeps the former server.
std::string ofChosenServer(const char* extension = "") {
    return convertToString(ServerConfigInfo::serverData.get_id()) + extension;
}

} // namespace

std::string ServerInfoItem::getPayChannelURL() {
    return Setting::shared()->getPayUrl() + "pay/channel/ad/" + ofChosenServer();
}

std::string ServerInfoItem::getNoticeScroll() {
    return Setting::shared()->getNoticeUrl() + "scroll/" + ofChosenServer(".json");
}

std::string ServerInfoItem::getNoticeGame() {
    return Setting::shared()->getNoticeUrl() + "game/" + ofChosenServer(".json");
}
