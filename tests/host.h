// The game with one empty screen, for tests of widgets and of single screens. Shapes are those of real
// devices.
//
//     Host host({1024, 768});
//     host.add(ExitView::create());
//     host.look("exit_view");        // finds what stands wrong, and saves
//                                    // build/.../pictures/exit_view_1024.png
//     EXPECT_TRUE(host.stage.tap(text("PayChannelView_Cancle")));
#pragma once

#include "engine/engine.h"
#include "tests/stage.h"

inline constexpr engine::Size kShapes[] = {{960, 640}, {1280, 720}, {1024, 768}};

class Host {
public:
    explicit Host(engine::Size shape = kShapes[0]);
    ~Host(); // takes the game down

    engine::Node* scene();                           // the current scene node, as large as the screen
    engine::Node* window() const { return window_; } // the layout's 960 x 640 within it
    template <class T>
    T add(T node) {
        window_->addChild(node);
        return node;
    }

    void look(const std::string& name); // texts that overlap or leave the screen fail the test

    Stage stage;

private:
    engine::Ref<engine::Node> window_;
};
