/*
 * Puts the town screen together from the town, its weather and the cooldowns, joins the two bars
 * to it, and starts the questions to the server and the web services. Chat, music and greeting
 * follow by timer, once init is done. The scrolling news comes before the game's notice, because
 * the handler of the first sends the request for the second. The notice and the mark that he has
 * been greeted lie in a singleton, as they must outlast this view: he comes home many times in one
 * login.
 */
#include "Classes/city/CastleView.h"

#include "Classes/city/CDLayer.h"
#include "Classes/city/CityView.h"
#include "Classes/city/FunctionView.h"
#include "Classes/city/PlayerInfoView.h"
#include "Classes/city/Weather.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/Notice.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/CastleViewStatic.h"
#include "Classes/runtime/Evening.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/TouchPriority.h"
#include "rules/Messages.h"

using namespace engine;

REGISTER_SCREEN(CastleView);

namespace {

constexpr int kTown = 2804, kPlayerBar = 200, kWeather = 108; // tags

// Code and text are read from the one shared manager, not handed to the callback, so a handler
// reads them before it asks for anything more.
bool answered() {
    return HttpAsynchronousMgr::shared()->getHttpCode() == 200;
}

Json::Value answer() {
    return json::parse(HttpAsynchronousMgr::shared()->getResult());
}

struct Visit : Singleton<Visit> { // from one login to the next
    Notice notice;                // the last one for this server; the player bar shows it again
    bool isGreeted = false;
};

} // namespace

CastleView::CastleView() {
    setisMainScrene(true);
}

bool CastleView::init() {
    if (!CCWinForm::init()) return false;
    showBars();
    addChild(CityView::create(), 0, kTown);
    addChild(Weather::create(), kWeather, kWeather);
    addChild(CDLayer::create(), kWeather + 1); // it does not rain on it
    // showChat() may lead on to another screen, so it waits until init has finished the town.
    scheduleOnce({this, &CastleView::showChat}, 0.1f);
    scheduleOnce({this, &CastleView::playMusic}, 0.5f);

    notify_.addObserver(messages.vipBagWaits, this, &CastleView::VipGiftNotify,          //
                        LocalMessage::ShowNotice, this, &CastleView::showBrocastView,    //
                        LocalMessage::OpenLink, this, &CastleView::gotoUrl,              //
                        LocalMessage::OpenActivity, this, &CastleView::gotoOfficialWeb,  //
                        LocalMessage::OpenCommunity, this, &CastleView::gotoOfficialWeb, //
                        LocalMessage::PaymentCredited, this, &CastleView::askForPackages);
    notify_.attention(".playerInfo.lv", this, &CastleView::askForPackages);
    askServer();
    return true;
}

// Both are made once for each login.
void CastleView::showBars() {
    // The scenes of the bars outlast this view, so a bar is added where its scene has none yet.
    // The player bar is refreshed in either case, as a kept one may show old values.
    SFGameScene* top = scenes()->getScene("playerInfoView");
    if (!top->getChildByTag(kPlayerBar)) top->addChild(PlayerInfoView::create(), 2, kPlayerBar);
    static_cast<PlayerInfoView*>(top->getChildByTag(kPlayerBar))->refresh();
    scenes()->combineWith("playerInfoView", SceneOrder::PlayerBar);

    SFGameScene* bottom = scenes()->getScene("functionView");
    if (bottom->getChildren().empty()) bottom->addChild(FunctionView::create(), 1);
    scenes()->combineWith("functionView", SceneOrder::FunctionBar);
}

void CastleView::askServer() {
    constexpr int kFirstMap = 1000, kFirstCity = 1, kNextCity = 2, kOldHome = 1;
    HttpAsynchronousMgr* const web = HttpAsynchronousMgr::shared();
    askForPackages();
    web->getNews(ServerInfoItem::getNoticeScroll(), {this, &CastleView::receiveShowScrollNoticeHttpResponse});
    ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    // A raised flag asks for the player's data once. It falls here, so the next visit asks again
    // only if something has raised it anew.
    if (player->getFlag_()) SFGameSimulator::shared()->sendActionRequest(messages.player);
    player->setFlag_(false);
    gameWorld()->getModelKingCompetition()->requestModelKingOffcialRankList();

    // Who has won the first map moves on to his kingdom's next city.
    if (player->getGameStep() == kFirstMap && player->getCityId() == kFirstCity) {
        SFGameSimulator::shared()->sendActionRequest(messages.moveCastle, kNextCity);
        scenes()->getCurrentScene()->removeChildByTag(kOldHome);
    }
    hooks::SFGameWorld::getGuideListener(); // follows the campaign from now on
    hooks::FightMgr::getBattleNews();
    // What stands above is asked on each visit; the evening and the greeting belong to the first
    // one of a login.
    if (Visit::shared()->isGreeted) return;
    askAboutEvening();
    schedule({this, &CastleView::greet}, 0.5f);
}

// As soon as the server has answered; what it doesn't say in time is left out.
void CastleView::greet() {
    constexpr int kMostLooks = 8;
    // One look each half second: seven without an answer pass, and the eighth goes on regardless,
    // about 4 seconds after the start.
    if (!isEveningKnown() && ++looks_ < kMostLooks) return;
    // Without this the greeting would be repeated with each tick.
    unschedule({this, &CastleView::greet});
    Visit::shared()->isGreeted = true;
    if (const std::string words = tellEvening(); !words.empty()) hooks::ScrollBroadcast::say(words);
}

void CastleView::showChat() {
    hooks::ChatNodeView::addChatNode();
    hooks::ChatNodeView::setIsTouchPriority(TouchPriority::ChatStrip);
    gameWorld()->getModelWarpath(); // asks for the campaign

    // A screen that sends him home leaves one of these wishes behind. It is taken back before the
    // other screen opens, or it would open again on the next visit. If several are set, the first
    // in this order wins and the others wait.
    CastleViewStatic* wanted = CastleViewStatic::shared();
    if (wanted->getIsOpenStrong()) {
        wanted->setIsOpenStrong(false);
        hooks::EnhanceView::switchViewStrengthen();
    } else if (wanted->getIsOpenScience()) {
        wanted->setIsOpenScience(false);
        hooks::ArmyView::switchTableViewScience();
    } else if (wanted->getIsOpenFormation()) {
        wanted->setIsOpenFormation(false);
        hooks::ArmyView::switchTableViewFormation();
    }
}

void CastleView::playMusic() {
    AudioManager::shared()->playMusic(sound::kCity, true);
}

// --- news

// What they cost him may change with his level, and with what he has bought.
void CastleView::askForPackages() {
    HttpAsynchronousMgr::shared()->getQuietly(ServerInfoItem::getPayChannelURL(),
                                              {this, &CastleView::payChannelRespon});
}

void CastleView::payChannelRespon() {
    if (!answered()) {
        // The exchange hands back the old value, so this view tells of the failure once. The
        // channels of an earlier answer stay, since they are cleared only after a good one.
        if (!std::exchange(knowsOfClosedStore_, true)) FlyWordView::showFlyWord("VipView_GetChannelFailure");
        return;
    }
    std::vector<PayChannel>& channels = ServerConfigInfo::channelData;
    channels.clear();
    for (const Json::Value& row : json::list<Json::Value>(answer())) channels.emplace_back().load(row);
}

void CastleView::receiveShowScrollNoticeHttpResponse() {
    if (!answered()) return;
    hooks::ScrollBroadcast::loadData(answer());
    if (!GlobalData::shared()->getIsShowGameNotice()) return;
    // Falls before the request goes out, so a failed answer doesn't bring the notice up again on
    // the next visit by itself.
    GlobalData::shared()->setIsShowGameNotice(false);
    HttpAsynchronousMgr::shared()->getNews(ServerInfoItem::getNoticeGame(),
                                           {this, &CastleView::receiveShowGameNoticeHttpResponse});
}

void CastleView::receiveShowGameNoticeHttpResponse() {
    constexpr int kBeginners = 20; // are left in peace up to this level
    if (!answered()) return;
    Notice& notice = Visit::shared()->notice;
    // Emptied first, so that nothing of the last notice is left where the new one is silent.
    notice = {};
    notice.load(answer());
    // It opens by itself from level 21 on. Below that it is kept all the same, and
    // LocalMessage::ShowNotice can still open it.
    if (gameWorld()->getModelPlayerInfo()->getLevel() > kBeginners && notice.isShow()) showBrocastView();
}

void CastleView::showBrocastView() {
    hooks::BroadcastView::loadUrl(Visit::shared()->notice.geturl());
}

// --- what others ask for

void CastleView::VipGiftNotify() {
    SFGameSimulator::sendLocal(LocalMessage::ShowVipBag, 1);
}

void CastleView::gotoUrl(SFActionEvent* event) {
    PlatFormBase::gotoUrl(json::text(event->getArgument(0)));
}

void CastleView::gotoOfficialWeb(SFActionEvent* event) {
    PlatFormBase::gotoUrl(json::text(event->getArgument(0)), "go2FbUrl");
}
