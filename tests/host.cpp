/*
 * Sets up a bare scene with the layout's window in it and judges how texts stand there. The
 * constructor empties the static login data, makes the scene, hangs the window in it and draws one
 * frame; a test then adds its widgets and calls look. That lets some time pass, saves a picture,
 * walks the node tree for visible texts, and fails the test for each one that crosses the screen's
 * edge or overlaps another.
 */
#include "tests/host.h"

#include "Classes/runtime/Adapter.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "engine/input/touches.h"

#include <gtest/gtest.h>

#include <functional>

using namespace engine;

namespace {

bool isInside(const Rect& box, const Rect& around) {
    constexpr float kRounding = 0.1f;
    return box.left() >= around.left() - kRounding && box.right() <= around.right() + kRounding &&
           box.bottom() >= around.bottom() - kRounding && box.top() <= around.top() + kRounding;
}

} // namespace

Host::Host(Size shape) : stage(int(shape.width), int(shape.height)) {
    ServerConfigInfo::serverData = {}; // outlive the clear-up
    ServerConfigInfo::loginInfo = {};
    ServerConfigInfo::channelLogin = {};
    adapterSetDeviceType();
    SFSceneMgr* scenes = SFGameSimulator::shared()->getSceneMgr();
    scenes->switchWith("host", true);
    scene()->addChild(ColourLayer::create({92, 104, 96}, 255));
    window_ = Node::create();
    window_->setContentSize(adapterGetWindowSize());
    window_->setPosition(adapterGetLeftBottomOffset());
    scene()->addChild(window_);
    director().runScene(scenes->getPresentScene());
    stage.frame();
}

Host::~Host() {
    // Released by hand: members go only after the destructor's body, so the node would otherwise
    // be let go after clearupAll.
    window_ = nullptr;
    GameFramework::shared()->clearupAll();
}

Node* Host::scene() {
    return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
}

void Host::look(const std::string& name) {
    for (int i = 0; i < 3; ++i) stage.frame(0.2f); // what pops in has arrived
    const std::string shape = std::to_string(int(director().getFrameSize().width));
    stage.save(name + "_" + shape);

    struct Seen {
        std::string text;
        Rect box;
        bool isCovered; // the uppermost window lies between it and the others
    };
    const Node* const window = touches().getUppermostWindow();
    const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    std::vector<Seen> texts;
    // The region is passed by value, so a clipping node narrows it for its own subtree and not for
    // its siblings.
    const std::function<void(Node*, Rect)> collect = [&](Node* node, Rect seen) {
        if (node->isHidden()) return;
        if (node->isClipping()) seen = seen.intersect(node->getWorldBox());
        const Rect box = node->getWorldBox().intersect(seen);
        if (dynamic_cast<Sprite*>(node) && isInside(screen, box)) texts.clear(); // it hides all below
        const auto* text = dynamic_cast<TextNode*>(node);
        if (text && box.size.width > 0 && box.size.height > 0)
            texts.push_back({text->getString(), box, window && node->isBehind(window)});
        for (const Ref<Node>& child : node->getChildren()) collect(child, seen);
    };
    // The walk starts from a region far larger than the screen. Started from the screen itself, it
    // would cut each box to fit, and no text could be found leaving it.
    constexpr float kFar = 1e5f;
    collect(scene(), {-kFar, -kFar, 2 * kFar, 2 * kFar});

    // On a screen from 0 to 960, a text that starts at 970 is dropped here, while one from 950 to
    // 990 stays and fails below.
    std::erase_if(texts, [&](const Seen& text) { // waits beyond the edge
        const Rect seen = text.box.intersect(screen);
        return seen.size.width <= 0 || seen.size.height <= 0;
    });
    for (size_t i = 0; i < texts.size(); ++i) {
        const auto& [text, box, isCovered] = texts[i];
        EXPECT_TRUE(isInside(box, screen)) << shape << ": \"" << text << "\" leaves the screen";
        for (size_t k = i + 1; k < texts.size(); ++k) {
            if (isCovered != texts[k].isCovered) continue;
            // Boxes may share a narrow strip: 30 by 1.5 passes, 30 by 3 fails.
            const Rect both = box.intersect(texts[k].box);
            EXPECT_FALSE(both.size.width > 2 && both.size.height > 2)
                << shape << ": \"" << text << "\" lies over \"" << texts[k].text << "\"";
        }
    }
}
