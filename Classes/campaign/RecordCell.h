// A duel of the arena: who challenged whom, how it ended, and a link that plays it again.
#pragma once

#include "Classes/models/ModelArena.h"
#include "Classes/ui/Layout.h"

class RecordCell : public engine::Node {
public:
    static RecordCell* getRecordCell(Size size, const engine::Callback& replay) {
        return engine::make<RecordCell>(size, replay);
    }
    bool init(Size size, const engine::Callback& replay);
    void updateRecordCell(const ModelRecord& record);

private:
    engine::Ref<engine::Sprite> star_; // golden for a victory
    engine::Ref<engine::Label> sentence_;
    engine::Ref<engine::MenuItem> replay_;
};
