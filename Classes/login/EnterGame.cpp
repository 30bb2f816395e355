#include "Classes/login/EnterGame.h"

#include "Classes/login/CountryChooseView.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ScreenPicture.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/Setting.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/LivingPicture.h"
#include "engine/actions/action.h"
#include "engine/scene/particles.h"
#include "engine/system/settings.h"

using namespace engine;

namespace {

// From 1 to 10 and again from 1; -1 switches it off.
void countLogin() {
    const std::string key = player()->settingKey("tarroquin_login10Times");
    const int logins = settings().getInt(key);
    if (logins == -1) return;
    settings().setInt(key, logins == 10 ? 1 : logins + 1);
}

// What the Java side wants to know of the player, in the order in which it expects it.
void tellJavaSide() {
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    const Setting* setting = Setting::shared();
    const struct {
        const char* method;
        std::string text;
        const char* signature = "(Ljava/lang/String;)V";
    } kCalls[] = {
        {"setPlayerId", convertToString(player->getPlayerId())},
        {"setServerId", convertToString(ServerConfigInfo::serverData.get_id())},
        {"setVerifiUrl", setting->getPayApple()},
        {"setFreeGoldUrl", setting->getAppWall()},
        {"checkProductList", "", "()V"},
        {"setShareUrl", setting->getCustomUrl() + "/share/share_mod.cgi"},
        {"setRoldName", player->getNickName()},
        {"intoMainCity", "", "()V"},
        {"setLevel", convertToString(player->getLevel())},
        {"setServerName", ServerConfigInfo::serverData.getName()},
        {"submitExtendData", "", "()V"},
    };
    for (const auto& [method, text, signature] : kCalls)
        PlatFormBase::callVoidMethod(method, signature, text);
}

// The houses of a grown town come with the server's answer. Until then the player sees what he saw.
class TownCurtain : public Layer {
public:
    static TownCurtain* create(RenderTexture* picture) { return make<TownCurtain>(picture); }
    bool init(RenderTexture* picture) {
        if (!Layer::init()) return false;
        picture_ = picture;
        addChild(picture);
        scheduleUpdate();
        return true;
    }
    void update(float seconds) override {
        constexpr float kPatience = 30, kFade = 0.3f;
        if (gameWorld()->getModelMainCastle()->isNew() && (waited_ += seconds) < kPatience) return;
        unscheduleAll();
        picture_->getSprite()->runAction(act::fadeOut(kFade));
        runAction(act::sequence(act::wait(kFade), act::removeSelf()));
    }

private:
    Ref<RenderTexture> picture_;
    float waited_ = 0;
};

} // namespace

// The land fills the screen. Half of the heroes stand at each side, as large as there is room for.
Node* loginGround() {
    constexpr LivingPicture::Camera kCamera{{0, -10}, 0.06f, 24};
    constexpr float kNameBelowEdge = 92, kNameWidth = 640, kHeroes = 500; // all with their margins
    constexpr struct {
        const char *heroes, *banner;
        Point pole;           // of the banner behind them
        float side, faces[2]; // how far from the picture's left edge
    } kHalves[] = {{"union_heroes_left.webp", "plot_banner_0.webp", {214, 100}, -1, {172, 306}},
                   {"union_heroes_right.webp", "plot_banner_2.webp", {134, 56}, 1, {210, 350}}};
    const Size visible = adapterGetVisibleSize();
    Node* const all = Node::create();
    all->setPosition(adapterGetdScnVisibleOrigin() + Point{visible.width / 2, 0});
    const auto addPicture = [&](float scale, float x) {
        LivingPicture* const field =
            ui::add(all, LivingPicture::create(kCamera), {.at = {x, 0}, .anchor = DownCentre});
        field->setScale(scale);
        return field;
    };
    const float cover = adapterGetCoverScale();
    addPicture(cover, 0)->addPlane(0.1f, "union_background.jpg");
    const float scale = std::min(visible.width / kWindowWidth, visible.height / kHeroes);
    for (const auto& half : kHalves) {
        LivingPicture* const field =
            addPicture(scale, half.side * (visible.width - scale * kWindowWidth / 2) / 2);
        ui::add(field->addPlane(0.6f), Banner::create(half.banner),
                {.at = half.pole + Point{kWindowWidth / 4, 0}, .anchor = DownLeft})
            ->setScale(0.7f);
        field->addPeople(1, half.heroes, {half.faces[0], half.faces[1]});
    }
    if (Particles* const embers = Particles::create("embers.plist")) { // from the fires of the army
        embers->setBlend(Blend::Add);
        ui::add(all, embers, {0, kWindowHeight * cover * 0.2f});
    }
    const float high = visible.height / kWindowHeight; // too high for the name on upright screens
    ui::add(all, ui::picture("union_title.png"), {0, visible.height - kNameBelowEdge * high})
        ->setScale(std::min(high, visible.width / kNameWidth));
    return all;
}

void enterGame(const Json::Value& role) {
    // First: the models ask the server as soon as they are made.
    SFGameSimulator::shared()->setPlayerId(json::integer(role, "pi"));
    ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    player->load(role);
    countLogin();
    hooks::GotyeapiDelegate::login(player->getNickName()); // the voice chat

    if (player->getKindomId() >= 0) return enterCastle();
    constexpr int kTag = 100;
    scenes()->getCurrentScene()->addChild(CountryChooseView::create(), SceneOrder::OverWindows, kTag);
}

void enterCastle() {
    tellJavaSide();
    const bool isGrown = player()->getLevel() > 1; // else his houses are all low
    const Ref<RenderTexture> before = isGrown ? takeScreenPicture() : nullptr;
    ActiveOption::openCastleView();
    if (before && gameWorld()->getModelMainCastle()->isNew())
        scenes()->getCurrentScene()->addChild(TownCurtain::create(before), SceneOrder::Talks);
}
