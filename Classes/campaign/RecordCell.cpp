/*
 * Lays out a row with a star, a sentence and two links once in init, and fills it in
 * updateRecordCell, which can be called again for another duel.
 */
#include "Classes/campaign/RecordCell.h"

#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"

using namespace engine;
using namespace ui;

bool RecordCell::init(Size size, const Callback& replay, const Callback& revenge) {
    setContentSize(size);
    sentence_ = label("", {.size = "size6", .colour = "white_2"});
    replay_ = smallButton("RecordCell_WarReport", replay);
    revenge_ = smallButton("RecordCell_Revenge", revenge);
    star_ = picture("recuit_hero_star.png");
    add(this, {{star_, {.at = {18, 0}, .from = MiddleLeft}},
               {sentence_, {.at = {36, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
               {replay_, {.at = {-16, 0}, .from = MiddleRight, .anchor = MiddleRight}}});
    // Added in a second step because its place is measured from the replay link, which must
    // already stand at the right edge.
    add(this, revenge_,
        {.at = {replay_->getBoundingBox().left() - 8, size.height / 2}, .anchor = MiddleRight});
    return true;
}

void RecordCell::updateRecordCell(const ModelRecord& record, bool offersRevenge) {
    const std::string& enemy = record.getEnemyName();
    sentence_->setString(
        (record.getIsAttack() ? text("Arena_View_RecordCell_Lab3", enemy)
                              : text("Arena_View_RecordCell_Lab4", enemy)) +
        text(record.getIsWin() ? "Arena_View_RecordCell_Lab1" : "Arena_View_RecordCell_Lab2"));
    star_->setPicture(record.getIsWin() ? "recuit_hero_star.png" : "recuit_hero_star_null.png");
    revenge_->setVisible(offersRevenge);
    // The sentence starts at 36, so a width of left - 46 ends it 10 short of the leftmost link in
    // sight. It is fitted last, once its text is known.
    fitWidth(sentence_, (offersRevenge ? revenge_ : replay_)->getBoundingBox().left() - 46);
}
