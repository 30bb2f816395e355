/*
 * Reads the refining tables, one for each equipment colour, to rate an attribute's value, name its
 * maximum and tell prices. Callers come with a colour or with an item's id, which is first turned
 * into its colour. An attribute's entry holds parallel lists of lower and upper bounds; the band
 * into which a value falls picks the colour of its text.
 */
#include "Classes/models/RefineConstant.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "rules/EquipmentRules.h"

namespace {

// The last band has the last colour of colorArr, so a longer colour list needs as many bands in
// the tables.
constexpr size_t kBestBand = std::size(colorArr) - 1;

// Attributes from REFINE_ATT_CRITICAL on are rates: the table has them as fractions, the values
// come in ten-thousandths. This relies on the order of the enum.
bool isRate(int attribute) {
    return attribute >= ModelEquipmentDefine::REFINE_ATT_CRITICAL;
}

const Json::Value& bandsOf(int color, int attribute) {
    const Json::Value& table = RefineConstant::getJsonValueOfEquipmentByColor(color);
    return json::element(json::member(table, "value"), size_t(attribute));
}

} // namespace

const Json::Value& RefineConstant::getJsonValueOfEquipmentByColor(int color) {
    constexpr const char* kFiles[] = {"yellow.json", "red.json", "purple.json"};
    // Must come first, as the colour becomes an index into kFiles. A table is loaded once and
    // kept, even if its file gave nothing.
    if (color < equipment::Yellow || color > equipment::Purple) return json::kNull;
    const auto [table, isNew] = shared()->tables_.try_emplace(color);
    if (isNew) table->second = FileHelper::loadJson(kFiles[color - equipment::Yellow]);
    return table->second;
}

const Json::Value& RefineConstant::getJsonValueOfEquipmentById(int itemId) {
    const ModelEquipmentData* item = gameWorld()->getModelEquipment()->getEquipmentList().find(itemId);
    return item ? getJsonValueOfEquipmentByColor(item->getEquipmentRawData().getColor()) : json::kNull;
}

// A rate of 250 is compared as 0.025. Both bounds belong to a band, so a value on the border of
// two gets the lower one. Whatever fits no band gets 0, the same as the first.
int RefineConstant::getRefineIndex(int color, int attribute, int value) {
    const Json::Value& bands = bandsOf(color, attribute);
    const double compared = isRate(attribute) ? value / 10000.0 : value;
    const Json::Value &lower = json::member(bands, "lower"), &upper = json::member(bands, "upper");
    for (size_t band = 0; band <= kBestBand && band < lower.size(); ++band) {
        if (json::real(lower, band) <= compared && compared <= json::real(upper, band)) return int(band);
    }
    return 0;
}

std::string RefineConstant::getRefineMax(int color, int attribute) {
    const Json::Value& upper = json::member(bandsOf(color, attribute), "upper");
    // A rate's upper bound of 0.05 is given as "5.00", without a percent sign; other attributes
    // are given as whole numbers.
    return isRate(attribute) ? formatString("%.2f", json::real(upper, kBestBand) * 100)
                             : convertToString(json::integer(upper, kBestBand));
}

RefineLine RefineConstant::getLine(int color, int attribute, int value, Names names) {
    Json::Value attributes;
    attributes[0] = json::make(std::vector{attribute, value});
    const TarroShare::Texts lines = names == Short ? TarroShare::getRefineAttributeToolsNew(attributes)
                                                   : TarroShare::getRefineAttribute(attributes);
    std::string text = lines[0];
    // Sets the value apart from the name: "Attack+12" becomes "Attack +12". The line must contain
    // a plus, or insert throws.
    text.insert(text.rfind('+'), 1, ' ');
    return {text, colorArr[getRefineIndex(color, attribute, value)]};
}

int RefineConstant::getRefineGlodFormEquipmentId(int itemId) {
    return json::integer(getJsonValueOfEquipmentById(itemId), "gold");
}

int RefineConstant::getRefineSilverFormEquipmentId(int itemId) {
    return json::integer(getJsonValueOfEquipmentById(itemId), "silver");
}

int RefineConstant::getOpenGoldFromEquipmentId(int itemId) {
    const Json::Value& prices = json::member(getJsonValueOfEquipmentById(itemId), "add");
    // The number of attributes already open is the index of the next one's price: with two open it
    // is prices[2], the third.
    const int open = gameWorld()->getModelEquipment()->getEquipment(itemId).getRefineAttNum();
    return json::integer(prices, size_t(open));
}
