/*
 * Builds one rival of the arena's ladder as an empty frame and fills it later. init() sets up
 * head, rank and name without a lord, and updateEnemyCell() may then be called again and again to
 * show another one in the same cell.
 */
#include "Classes/campaign/EnemyCell.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Scout.h"

using namespace engine;
using namespace ui;

bool EnemyCell::init(const Callback& challenge, const Callback& profile) {
    setContentSize(kSize);
    setAnchor(0.5f, 0.5f);
    head_ = button({"general_0.webp"}, challenge);
    head_->setScale(0.9f);
    name_ = textButton("", profile, {.colour = "white_2"});
    rank_ = label("", {.size = "size8", .colour = "gold"});
    giveName(head_, "rival");
    add(this, {{listGround({kSize.width, 82}), {.at = {0, 43}, .from = DownCentre}},
               {head_, {.at = {0, -45}, .from = UpCentre}},
               {rank_, {.at = {0, 68}, .from = DownCentre, .anchor = Centre}},
               {name_, {.at = {0, 43}, .from = DownCentre, .anchor = Centre}}});
    return true;
}

void EnemyCell::updateEnemyCell(const ModelEnemy& enemy) {
    setLook(head_, {TarroShare::getGeneralHeadImage(enemy.getEnemyHeadId()).c_str()});
    rank_->setString(text("Common_Rank", enemy.getEnemyRanking()));
    fitWidth(rank_, kSize.width);
    name_->setString(enemy.getEnemyName());
    fitWidth(name_, kSize.width);
    std::vector<Node*> strength = {
        label(TarroShare::getLevelName(enemy.getEnemyLevel()), {.colour = "white_2"})};
    // A negative number means that no chance is known; then the level stands alone. Zero is a real
    // chance and is shown.
    if (const int won = enemy.getVictories(); won >= 0)
        strength.push_back(label(text("FightOutlook_OfTen", won), {.colour = chancesColour(won)}));
    // This line has one part or two, so it is built anew each time instead of being changed.
    // Before the first update there is none to remove.
    if (strength_) strength_->removeFromParent();
    strength_ = add(this, fitWidth(line(strength, 10), kSize.width),
                    {.at = {0, 18}, .from = DownCentre, .anchor = Centre});
}
