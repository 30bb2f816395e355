// The scene nodes: one engine scene runs all the time, and the screens live in named nodes inside it. One of
// them is the current one; others lie over it (cover) or go along with whatever is current (combine).
//
//     scenes()->open("worldScene", "WorldView"); // switches; builds the screen when the node is empty
#pragma once

#include "Classes/ui/SceneOrder.h"
#include "engine/scene/node.h"

#include <map>
#include <set>
#include <string>
#include <vector>

class SFGameScene : public engine::Node {
public:
    static SFGameScene* gameSceneWithContext(const std::string& context);
    const std::string& getContext() const { return context_; }

private:
    std::string context_;
};

class SFSceneMgr : public engine::Object {
public:
    static SFSceneMgr* sceneMgr();
    bool init();

    SFGameScene* getScene(const std::string& name); // made when missing
    SFGameScene* getCurrentScene() const { return current_; }
    bool isAt(std::string_view name) const { return current_ && current_->getContext() == name; }
    engine::Node* getPresentScene() const { return present_; } // the engine's scene
    bool isSceneNodeExist(const std::string& name);            // has a screen in it, whatever lies over it

    void switchWith(const std::string& name, bool release);
    void coverWith(const std::string& name, int z, int tag = engine::Node::kNoTag);
    void combineWith(const std::string& name, int z, int tag = engine::Node::kNoTag);
    void removeWith(const std::string& name, bool cleanup);
    void clearScene(); // drops what was released since the last tick
    void clear();      // drops everything
    void outgrow();    // drops all screens, kept ones too: the window has another shape now
    void hideOut(const engine::Callback& callback);

    // Switches to a node, or covers with it, and puts the screen of that class into it when it is empty.
    // False when there is no such screen; nothing changes then.
    bool open(const std::string& name, std::string_view screen, int tag = engine::Node::kNoTag);
    bool openOver(const std::string& name, std::string_view screen, int z, int tag = engine::Node::kNoTag);

private:
    SFGameScene* claim(const std::string& name);
    bool fill(const std::string& name, std::string_view screen, int tag);

    std::map<std::string, engine::Ref<SFGameScene>> scenes_;
    std::set<std::string> released_;
    std::vector<engine::Ref<SFGameScene>> leaving_; // until the next tick: who called may stand in one
    engine::Ref<SFGameScene> current_;
    engine::Ref<engine::Node> present_;
};
