/*
 * Builds one row of a ranking from a ground and three centred columns: place, lord and kingdom.
 * All is laid out once in init.
 */
#include "Classes/ui/RankingRow.h"

#include "Classes/models/ModelLegion.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"

using namespace engine;
using namespace ui;

bool RankingRow::init(Size size, int place, const std::string& name, int kingdom, const Look& look,
                      const Callback& profile) {
    constexpr float kFlag = 0.8f;
    const Style plain{.size = "size2"}, bold{.font = "font2", .size = "size2"};
    setContentSize(size);
    add(this, rowGround({size.width, size.height - 4}, look.index, look.isOwn), {.from = Centre});
    // Without a function to call, the name is a plain label fitted to the width that the button
    // would have.
    Node* const lord = profile ? static_cast<Node*>(nameButton(name, profile, kName, bold))
                               : fitWidth(label(name, bold), kName);
    Label* const country = label(TarroShare::getKingdomName(kingdom), plain);
    country->setColor(LegionInfo::getColorByKindomId(kingdom));
    Node* const flag = kingdomFlag(kingdom);
    flag->setScale(kFlag);
    Node* const columns[] = {placeOf(place, plain), lord, line({flag, country}, 8)};
    // The columns must stand in the order of kMiddles, whose distances are fixed and don't grow
    // with the row.
    for (size_t i = 0; i < std::size(columns); ++i)
        add(this, columns[i], {.at = {kMiddles[i], size.height / 2}, .anchor = Centre});
    return true;
}
