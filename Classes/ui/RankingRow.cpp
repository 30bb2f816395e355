#include "Classes/ui/RankingRow.h"

#include "Classes/models/ModelLegion.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"

using namespace engine;
using namespace ui;

bool RankingRow::init(Size size, int place, const std::string& name, int kingdom, const Look& look,
                      const Callback& profile) {
    const Style plain{.size = "size2", .colour = look.colour},
        bold{.font = "font2", .size = "size2", .colour = look.colour};
    setContentSize(size);
    add(this, panel(look.ground, {size.width, size.height - 4}), {.from = Centre});
    Label* const lord = fitWidth(label(name, bold), kName.width);
    Label* const country = label(TarroShare::getKingdomName(kingdom), plain);
    country->setColor(LegionInfo::getColorByKindomId(kingdom));
    Node* const columns[] = {label(place, plain), lord, country};
    for (size_t i = 0; i < std::size(columns); ++i)
        add(this, columns[i], {.at = {kMiddles[i], size.height / 2}, .anchor = Centre});
    if (!profile) return true;
    setUnderline(lord);
    MenuItem* const link = MenuItem::create(profile); // all of the column leads to him
    link->setContentSize(kName);
    add(this, link, {.at = lord->getPosition(), .anchor = Centre});
    return true;
}
