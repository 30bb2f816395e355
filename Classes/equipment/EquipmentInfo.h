// What a piece of gear is, at a glance: its picture, name and needs, its level, and what it gives to whoever
// wears it. Stands above the buttons of the screens that do something with one piece.
//
//     info_ = add(panel, EquipmentInfo::create(), {.at = {20, -20}, .from = UpLeft, .anchor = UpLeft});
//     info_->show(item);
#pragma once

#include "Classes/models/ModelEquipment.h"
#include "Classes/ui/Layout.h"

class EquipmentInfo : public engine::Node {
public:
    static EquipmentInfo* create() { return engine::make<EquipmentInfo>(); }
    bool init() override;

    void show(const ModelEquipmentData& item);
    void showGain(int more); // beside the main attribute; 0 shows nothing
    engine::Point getPictureCentre() const;

private:
    engine::Ref<engine::Sprite> picture_;
    engine::Ref<engine::Node> facts_, attributes_;
    engine::Ref<engine::Label> name_, needs_, level_, main_, gain_, extraCaption_, extra_[3];
    engine::Ref<engine::Label> about_; // goods that nobody wears have no attributes
};
