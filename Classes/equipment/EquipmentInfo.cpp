/*
 * Lays everything out once in init and fills it anew with each call of show. Gear has its facts
 * and attributes shown, while other goods have these hidden and a description set in their place.
 * The gain beside the main attribute is left alone by show, so whoever changes the piece must call
 * showGain as well.
 */
#include "Classes/equipment/EquipmentInfo.h"

#include "Classes/models/RefineConstant.h"
#include "Classes/runtime/TarroShare.h"

using namespace engine;
using namespace ui;

namespace {
constexpr float kPicture = 100; // its frame
}

bool EquipmentInfo::init() {
    constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};
    constexpr float kWidth = 356, kAside = 116, kRow = 32;
    // The frame, a gap of 8 and four rows of attributes: 100 + 8 + 4 * 32 = 236.
    setContentSize({kWidth, kPicture + 4 * kRow + 8});

    Node* frame = add(this, panel("bg1.webp", {kPicture, kPicture}), {.from = UpLeft, .anchor = UpLeft});
    picture_ = add(frame, Sprite::create(), {.from = Centre});
    name_ = label("", {.font = "font3"});
    needs_ = label("");
    level_ = label("");
    // Three lines fill the height of the frame: the name is centred in the first, and the table of
    // two facts begins below it.
    constexpr float kLine = kPicture / 3;
    add(this, name_, {.at = {kAside, -kLine / 2}, .from = UpLeft, .anchor = MiddleLeft});
    facts_ = add(this,
                 table({.columns = {0}, .row = kLine}, {{line({label("Common_wear", kCaption), needs_}, 8)},
                                                        {line({label("Common_Level3", kCaption), level_})}}),
                 {.at = {kAside, -kLine}, .from = UpLeft});

    main_ = label("");
    gain_ = label("", {.colour = "green"});
    extraCaption_ = label("Common_subAttribute", kCaption);
    for (Ref<Label>& line : extra_) line = label("");
    attributes_ = add(this,
                      table({.columns = {0, 70}, .row = kRow},
                            {{label("Common_mainAttribute", kCaption), line({main_, gain_}, 8)},
                             {extraCaption_, extra_[0]},
                             {Node::create(), extra_[1]},
                             {Node::create(), extra_[2]}}),
                      {.at = {0, -kPicture - 8}, .from = UpLeft});
    about_ = add(this, label("", {.box = {kWidth, 0}}),
                 {.at = {0, -kPicture - 16}, .from = UpLeft, .anchor = UpLeft});
    return true;
}

void EquipmentInfo::show(const ModelEquipmentData& item) {
    const ModelEquipmentRawData& row = item.getEquipmentRawData();
    picture_->setFrame(frames().get(TarroShare::getEquipmentImageFile(row.getId())));
    name_->setString(item.getPieceNum() > 0 ? item.getEquipmentName() : row.getName());
    name_->setColor(row.getEquipmentColor());
    needs_->setString(TarroShare::getWearCondition(row.getRequireLevel()));
    level_->setString(convertToString(item.getLevel()));
    facts_->setVisible(row.isGear());
    attributes_->setVisible(row.isGear());
    // Emptied for gear, because it lies where the attributes do.
    about_->setString(row.isGear() ? "" : row.getDescription());
    main_->setString(TarroShare::getAddAttack(item.getMainAttributeValue(item.getLevel()), row.getType()));

    const std::vector<RefineAtt> extra = item.getAllRefineAtts();
    // With one attribute in use the first line gets its text and the other two are emptied, so
    // nothing stays from the piece before. It also keeps the loop from reading unused entries of
    // extra.
    const size_t used = size_t(item.getRefineAttNum()); // they come first
    extraCaption_->setVisible(used > 0);
    for (size_t i = 0; i < std::size(extra_); ++i)
        extra_[i]->setString(
            i < used ? RefineConstant::getLine(row.getColor(), extra[i].attribute, extra[i].value).text : "");
}

void EquipmentInfo::showGain(int more) {
    // A loss is not shown either: 0 and less clear the label.
    gain_->setString(more > 0 ? formatString("+%'d", more) : "");
}

Point EquipmentInfo::getPictureCentre() const {
    // Measured from the lower left corner, as children are placed: with a height of 236 this is
    // {50, 186}.
    return {kPicture / 2, getContentSize().height - kPicture / 2};
}
