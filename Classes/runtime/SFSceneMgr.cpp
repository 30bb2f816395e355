#include "Classes/runtime/SFSceneMgr.h"

#include "Classes/runtime/Adapter.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ScreenPicture.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/ClickEffect.h"
#include "engine/actions/action.h"
#include "engine/draw/texture.h"
#include "engine/input/timing.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"
#include "engine/system/log.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kScreenOver = 0x0E4; // the tag of a screen that lies over another, and goes along with it

// Whoever closes one window after the other, or leaves a map, presses the back key once too often, too. He
// doesn't mean to leave the game.
class PresentScene : public Node {
public:
    void onEnter() override {
        Node::onEnter();
        scheduleUpdate();
    }
    void update(float seconds) override {
        constexpr float kSlow = 0.1f; // what takes longer isn't seen for so long
        const bool isSame = uppermost_ == director().getKeyTarget() && frame_ == director().getFrameSize();
        shownFor_ = isSame ? shownFor_ + std::min(seconds, kSlow) : 0;
        uppermost_ = director().getKeyTarget();
        frame_ = director().getFrameSize();
        if (!adapterFits() && shownFor_ >= timing::kSettled && isAtRest())
            director().later({GameFramework::shared(), &GameFramework::fitScreen});
    }
    bool keyBackClicked() override {
        if (shownFor_ < timing::kSettled)
            log("no back key: a window has just closed");
        else
            ExitView::ask();
        return true;
    }

private:
    bool isAtRest() const { // no window is open
        const CCWinForm* const screen = CCWinForm::uppermost();
        return screen && screen == uppermost_ && screen->getParent() == scenes()->getCurrentScene() &&
               screen->getZOrder() < SceneOrder::Windows;
    }

    Weak<Node> uppermost_;
    Size frame_;
    double shownFor_ = 0;
};

// Goes along from screen to screen: the busy overlay, with the clock that it counts, and a notice that the
// player hasn't read yet.
bool isVisitor(const Ref<Node>& node) {
    return node->getZOrder() == SceneOrder::Busy || node->getZOrder() == SceneOrder::Notices;
}

} // namespace

SFGameScene* SFGameScene::gameSceneWithContext(const std::string& context) {
    SFGameScene* scene = make<SFGameScene>();
    scene->context_ = context;
    return scene;
}

SFSceneMgr* SFSceneMgr::sceneMgr() {
    return make<SFSceneMgr>();
}

bool SFSceneMgr::init() {
    present_ = make<PresentScene>();
    return true;
}

SFGameScene* SFSceneMgr::getScene(const std::string& name) {
    Ref<SFGameScene>& scene = scenes_[name];
    if (!scene) scene = SFGameScene::gameSceneWithContext(name);
    return scene;
}

bool SFSceneMgr::isSceneNodeExist(const std::string& name) {
    return !std::ranges::all_of(getScene(name)->getChildren(), isVisitor);
}

// The node is wanted again, also when it has just been released.
SFGameScene* SFSceneMgr::claim(const std::string& name) {
    textures().removeUnused();
    released_.erase(name);
    return getScene(name);
}

void SFSceneMgr::switchWith(const std::string& name, bool release) {
    std::vector<Ref<Node>> visitors;
    if (current_) std::ranges::copy_if(current_->getChildren(), std::back_inserter(visitors), isVisitor);
    for (const Ref<Node>& visitor : visitors) visitor->removeFromParent(false);

    if (const Ref<SFGameScene> last = std::exchange(current_, nullptr)) {
        if (release) {
            released_.insert(last->getContext());
            for (const Ref<Node>& child : last->getChildren()) {
                if (child->getTag() == kScreenOver)
                    released_.insert(static_cast<const SFGameScene&>(*child).getContext());
            }
        }
        last->removeFromParent();
    }
    current_ = claim(name);
    present_->addChild(current_);
    for (const Ref<Node>& visitor : visitors) current_->addChild(visitor);
}

void SFSceneMgr::coverWith(const std::string& name, int z, int tag) {
    SFGameScene* scene = claim(name);
    if (current_) current_->addChild(scene, z, tag);
}

void SFSceneMgr::combineWith(const std::string& name, int z, int tag) {
    SFGameScene* scene = claim(name);
    Node* below = current_ ? current_.get() : present_.get();
    below->addChild(scene, z, tag);
}

void SFSceneMgr::removeWith(const std::string& name, bool cleanup) {
    const auto scene = scenes_.find(name);
    if (scene == scenes_.end()) return;
    released_.insert(name);
    scene->second->removeFromParent(cleanup);
    textures().removeUnused();
}

void SFSceneMgr::clearScene() {
    // Screens may use the manager while they go, so they go last.
    std::vector<Ref<SFGameScene>> leaving = std::exchange(leaving_, {});
    for (const std::string& name : std::exchange(released_, {})) {
        if (auto scene = scenes_.extract(name)) leaving.push_back(std::move(scene.mapped()));
    }
}

void SFSceneMgr::clear() {
    present_->removeAllChildren();
    current_ = nullptr;
    for (const auto& [name, scene] : scenes_) released_.insert(name);
    clearScene();
}

void SFSceneMgr::outgrow() {
    switchWith("emptyScene", true); // whoever goes along waits there
    auto kept = scenes_.extract("emptyScene");
    for (const auto& [name, scene] : scenes_) {
        scene->removeFromParent();
        leaving_.push_back(scene);
    }
    scenes_.clear();
    scenes_.insert(std::move(kept));
}

RenderTexture* takeScreenPicture() {
    SFSceneMgr* const manager = scenes();
    const Size window = director().getSceneSize();
    RenderTexture* const picture = RenderTexture::create(window);
    Node* const busy = manager->getScene("LoadingView");
    picture->setPosition(window.width / 2, window.height / 2);
    busy->setVisible(false);
    picture->begin();
    manager->getPresentScene()->visit();
    picture->end();
    busy->setVisible(true);
    return picture;
}

void SFSceneMgr::hideOut(const Callback& callback) {
    RenderTexture* const picture = takeScreenPicture();
    picture->getSprite()->runAction(act::sequence(act::fadeTo(0.3f, 100), act::call(callback)));

    getScene("SwitchScene")->removeAllChildren(); // of a transition before
    switchWith("SwitchScene", true);
    current_->addChild(picture);
}

// --- screens by their class

bool SFSceneMgr::fill(const std::string& name, std::string_view screen, int tag) {
    if (isSceneNodeExist(name)) return true;
    Node* made = screens::create(screen);
    if (made) getScene(name)->addChild(made, 0, tag);
    return made;
}

bool SFSceneMgr::open(const std::string& name, std::string_view screen, int tag) {
    if (!screens::has(screen)) return false;
    // Who is there already stays as he is: a screen that goes and comes would stand still from then on.
    const bool isThere = current_ == getScene(name) && current_->getParent() && isSceneNodeExist(name);
    // First: what the screen asks for when it is made may show the busy overlay.
    if (!isThere) {
        GameFramework::shared()->fitNextScreen();
        switchWith(name, true);
    }
    return fill(name, screen, tag);
}

bool SFSceneMgr::openOver(const std::string& name, std::string_view screen, int z, int tag) {
    if (!screens::has(screen)) return false;
    coverWith(name, z, kScreenOver);
    return fill(name, screen, tag);
}
