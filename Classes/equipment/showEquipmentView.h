// A small window that tells all about one piece of gear: somebody's own, as a chat line tells of it, or one
// as it comes from the smith. A tap beside it closes it.
#pragma once

#include "Classes/models/ModelEquipment.h"
#include "Classes/ui/SFForm.h"

#include <optional>

class showEquipmentView : public SFForm {
public:
    static showEquipmentView* getEquipmentInfoView(const ModelEquipmentData& item) {
        return engine::make<showEquipmentView>(item);
    }
    bool init(const ModelEquipmentData& item);
    void ccTouchEnded(engine::Touch* touch) override;

    // What somebody else wrote: the record of an item, or the id of a row. Nothing when it makes no sense;
    // attributes that don't are left out.
    static std::optional<ModelEquipmentData> read(const Json::Value& record);

    // What stands in the window, and in others like it, as large as it has to be.
    static Node* getPage(const ModelEquipmentData& item, const ui::Text& title);
};
