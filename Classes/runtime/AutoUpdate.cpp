/*
 * Finds out before the connection whether a newer version of the game exists. checkout() requests
 * a JSON document for the sales channel, and receiveUpgradeInfo() compares versions and then
 * either connects at once or puts a question, whose buttons lead to connectServer() or
 * immediateUpate().
 */
#include "Classes/runtime/AutoUpdate.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"

namespace {

// The region of the sales channel. In the zone "apple" a shop of its own has the game.
std::string getZone() {
    const Json::Value zones = FileHelper::loadJson("zone.json");
    const Json::Value& zone = json::member(zones, DataConfig::shared()->getQdKey());
    return zone.isNull() ? "quova" : json::text(zone);
}

int ownVersion() {
    return parseInt(SFGameSimulator::shared()->getIdentity()->getVersion());
}

} // namespace

void AutoUpdate::checkout() {
    constexpr int kSeconds = 8; // a short document; without it only the server's own demand counts
    const std::string channel = DataConfig::shared()->getQd_code();
    // The zone is found by getQdKey(), but the document is named after getQd_code(): zone "quova"
    // and code "7" end in "quova/7.json".
    HttpAsynchronousMgr::shared()->getDataAnyway(Setting::shared()->getUpgradeUrl() + getZone() + "/" +
                                                     channel + ".json",
                                                 {this, &AutoUpdate::receiveUpgradeInfo}, {}, kSeconds);
}

void AutoUpdate::receiveUpgradeInfo() {
    upgradeInfo_ = json::parse(HttpAsynchronousMgr::shared()->getResult());
    const bool mustUpdate = ownVersion() < ServerConfigInfo::serverData.getRqVer();
    // A demand of the server overrides both exceptions. Otherwise version 12 connects without a
    // question if newVerCode is 12, and asks at 13 unless the connector is trying again.
    if (!mustUpdate && (TcpConnector::shared()->triesAgain() || !haveNewVerson())) return connectServer();

    question_ = DialogueView::create();
    question_->addMessage(mustUpdate ? "AutoUpdate_UpdateTip" : "AutoUpdate_FindNewVersion");
    // A required update has no cancel button, so this question offers no way on to the server.
    if (!mustUpdate) question_->addButtonCancel({this, &AutoUpdate::connectServer}, "AutoUpdate_Cancel");
    question_->addButtonConfirm({this, &AutoUpdate::immediateUpate}, "AutoUpdate_Update");
    scenes()->getCurrentScene()->addChild(question_);
}

bool AutoUpdate::haveNewVerson() const {
    return ownVersion() < json::integer(upgradeInfo_, "newVerCode");
}

void AutoUpdate::connectServer() {
    // Also reached without a question, hence the check.
    if (question_) question_->removeFromParent();
    TcpConnector* connector = TcpConnector::shared();
    const ServerData& server = connector->getServerData();
    connector->connectServer(server.getAddress(), server.getPort());
}

void AutoUpdate::immediateUpate() {
    // The link has a place for the channel's key.
    std::string link = json::text(json::at(upgradeInfo_, "apkDlLink"), 0);
    if (link.empty()) return FlyWordView::showFlyWord("AutoUpdate_NoLink"); // nobody has told where
    // In the zone "apple" the link is opened just as the document gives it.
    if (getZone() != "apple")
        link = LangBundleMgr::m_replace(link, "%s", DataConfig::shared()->getQdKey(), 1);
    PlatFormBase::gotoUrl(link);
}
