// A small panel that names an item or a resource, next to its picture. A tap anywhere else closes it, and
// does nothing more.
#pragma once

#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Layout.h"

class ShowAllsTipsView : public CCWinForm {
public:
    static ShowAllsTipsView* forItem(int id);           // of the equipment table
    static ShowAllsTipsView* forPiece(int id);          // of the player's gear, as strong as it has become
    static ShowAllsTipsView* forResource(int resource); // gold, silver, food, troops, prestige, merit

    bool init(const ui::Text& title, engine::Colour colour, const ui::Text& content);
    void pointAt(const engine::Rect& picture); // in the scene: above it, or below where there is no room

    void ccTouchEnded(engine::Touch* touch) override;

private:
    engine::Ref<Node> panel_;
};
