// Somebody on the arena's ladder whom the player may challenge: a tap on his head does, one on his name shows
// who he is. Beside his level stands how often the player would win.
#pragma once

#include "Classes/models/ModelArena.h"
#include "Classes/ui/Layout.h"

class EnemyCell : public engine::Node {
public:
    static constexpr Size kSize{160, 170};

    static EnemyCell* getEnemyCell(const engine::Callback& challenge, const engine::Callback& profile) {
        return engine::make<EnemyCell>(challenge, profile);
    }
    bool init(const engine::Callback& challenge, const engine::Callback& profile);
    void updateEnemyCell(const ModelEnemy& enemy);

private:
    engine::Ref<SFMenuItemImage> head_;
    engine::Ref<engine::MenuItemLabel> name_;
    engine::Ref<engine::Label> rank_;
    engine::Ref<engine::Node> strength_;
};
