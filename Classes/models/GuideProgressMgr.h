// What the player has finished of the tutorial and the stories, by id. The server keeps it and sends it with
// his record; until then nothing is finished.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/json.h"

#include <array>
#include <set>
#include <string>

class GuideProgressMgr : public Singleton<GuideProgressMgr> {
public:
    enum Kind { Step = 1, Story = 2, Talk = 3 }; // of the tutorial, of the history window, of the campaign

    void loadData(const Json::Value& progress); // all of it anew
    bool isKnown() const { return isKnown_; }   // has the server told it?
    void setKnown() { isKnown_ = true; }        // his record has come, be it without any
    bool getIsFinish(const std::string& id, int kind) const;
    void setFinish(const std::string& id, int kind); // and tells the server

private:
    using Ids = std::set<std::string>;
    static size_t place(int kind) { return kind == Step ? 0 : kind == Story ? 1 : 2; }

    std::array<Ids, 3> finished_;
    bool isKnown_ = false;
};
