// A duel of the arena: who challenged whom, how it ended, and a link that plays it again. When it has cost
// the player his place, and he can win that back, there is the way to it.
#pragma once

#include "Classes/models/ModelArena.h"
#include "Classes/ui/Layout.h"

class RecordCell : public engine::Node {
public:
    static RecordCell* getRecordCell(Size size, const engine::Callback& replay,
                                     const engine::Callback& revenge) {
        return engine::make<RecordCell>(size, replay, revenge);
    }
    bool init(Size size, const engine::Callback& replay, const engine::Callback& revenge);
    void updateRecordCell(const ModelRecord& record, bool offersRevenge);

private:
    engine::Ref<engine::Sprite> star_; // golden for a victory
    engine::Ref<engine::Label> sentence_;
    engine::Ref<engine::MenuItem> replay_, revenge_;
};
