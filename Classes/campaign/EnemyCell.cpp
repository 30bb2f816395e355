#include "Classes/campaign/EnemyCell.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"

using namespace engine;
using namespace ui;

bool EnemyCell::init(const Callback& challenge, const Callback& profile) {
    setContentSize(kSize);
    setAnchor(0.5f, 0.5f);
    head_ = button({"general_0.webp"}, challenge);
    head_->setScale(0.9f);
    name_ = textButton("", profile, {.colour = "white_2"});
    rank_ = label("", {.size = "size8", .colour = "gold"});
    level_ = label("", {.colour = "white_2"});
    giveName(head_, "rival");
    add(this, {{head_, {.at = {0, -45}, .from = UpCentre}},
               {rank_, {.at = {0, 68}, .from = DownCentre, .anchor = Centre}},
               {name_, {.at = {0, 43}, .from = DownCentre, .anchor = Centre}},
               {level_, {.at = {0, 18}, .from = DownCentre, .anchor = Centre}}});
    return true;
}

void EnemyCell::updateEnemyCell(const ModelEnemy& enemy) {
    setLook(head_, {TarroShare::getGeneralHeadImage(enemy.getEnemyHeadId()).c_str()});
    rank_->setString(text("Common_Rank", enemy.getEnemyRanking()));
    name_->setString(enemy.getEnemyName());
    fitWidth(name_, kSize.width);
    level_->setString(TarroShare::getLevelName(enemy.getEnemyLevel()));
}
