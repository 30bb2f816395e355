/*
 * Fits a label on one line if that stays readable, and otherwise looks for the most even break and
 * takes two lines if they allow larger letters.
 */
#include "Classes/ui/TwoLines.h"

#include "Classes/ui/LabelExtensions.h"

using namespace engine;

Label* fitLines(Label* label, Size room, float largestScale) {
    constexpr float kSmallest = 0.85f; // one line stays easy to read
    // Without a box the text is measured as one line.
    label->setBox({});
    fitWidth(label, room.width, largestScale);
    if (label->getScale() >= kSmallest) return label;

    const float line = label->getLineHeight(), width = label->getContentSize().width;
    float longer = width; // of the two, broken where they are most alike
    const std::string& words = label->getString();
    for (size_t blank = words.find(' '); blank != words.npos; blank = words.find(' ', blank + 1))
        longer = std::min(longer, std::max(label->placeOf(blank).x, width - label->placeOf(blank + 1).x));
    const float scale =
        std::min({largestScale, room.width / std::max(1.0f, longer), room.height / (2 * line)});
    if (scale <= label->getScale()) return label;
    // Rounded up, so that the box is never narrower than the longer line.
    label->setBox({std::ceil(longer), 0});
    label->setScale(scale);
    return label;
}
