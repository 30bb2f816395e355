/*
 * Lays out rewards as pictures with their amounts, in centred rows or in one line. Both ways drop
 * what isn't there, then build each entry from amountOf and pictureOf. The first reward picture
 * gives the width to which the others are scaled.
 */
#include "Classes/ui/RewardPictures.h"

#include "Classes/runtime/TarroShare.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Size kRewardCell{170, 130}; // a picture below its amount
constexpr float kBetweenRows = 24;    // so that nobody takes it for the amount below

bool isThere(const Reward& reward) {
    // An item shows its name instead of a number, so it appears even with an amount of 0.
    return reward.amount != 0 || reward.kind == Reward::Item;
}

Node* amountOf(const Reward& reward) {
    if (reward.kind == Reward::Item)
        return label(reward.name, {.size = "size14", .colour = "color4", .outline = "color_black"});
    return BitmapLabel::create(formatString("%+'d", reward.amount), "txt_8.fnt");
}

Node* rewardIcon(const Reward& reward) {
    const Size size = picture("rwd_1.png")->getContentSize();
    Node* const amount = amountOf(reward);
    // Wide amounts shrink to the cell less 10, narrow ones keep their size: 200 wide becomes 160
    // by a scale of 0.8.
    amount->setScale(
        std::min(1.0f, (kRewardCell.width - 10) / std::max(1.0f, amount->getContentSize().width)));
    Node* both = Node::create();
    both->setContentSize(size);
    both->setCascadeOpacity(true);
    add(both, pictureOf(reward), {.from = Centre});
    add(both, amount, {.at = {0, 10}, .from = UpCentre, .anchor = Centre});
    return both;
}

} // namespace

Sprite* pictureOf(const Reward& reward) {
    const bool isItem = reward.kind == Reward::Item && reward.item > 0;
    Sprite* const icon = picture(isItem ? TarroShare::getEquipmentImageFile(reward.item)
                                        : formatString("rwd_%d.png", reward.kind));
    const float width = picture("rwd_1.png")->getContentSize().width, own = icon->getContentSize().width;
    // A picture without width keeps its scale, as there is nothing to divide by.
    if (own > 0) icon->setScale(width / own);
    return icon;
}

Sprite* gainPicture(const std::string& name) {
    Sprite* const good = picture(name);
    add(good, picture("pop.png"), {.at = {-8, -14}, .from = UpRight, .anchor = Centre})->setScale(0.7f);
    return good;
}

Node* picturesOf(const std::vector<Reward>& rewards) {
    constexpr int kInRow = 4;
    std::vector<Node*> icons;
    for (const Reward& reward : rewards) {
        if (isThere(reward)) icons.push_back(rewardIcon(reward));
    }
    const int count = int(icons.size()), rows = (count + kInRow - 1) / kInRow;
    // Spreads the pictures evenly instead of filling the first row: 5 make two rows of 3 and 2,
    // not 4 and 1. With none both numbers are 0, and the loop that divides by inRow never runs.
    const int inRow = rows ? (count + rows - 1) / rows : 0;
    Node* const all = Node::create();
    all->setContentSize({kRewardCell.width * float(inRow),
                         kRewardCell.height * float(rows) + kBetweenRows * float(std::max(0, rows - 1))});
    all->setAnchor(0.5f, 0.5f);
    all->setCascadeOpacity(true);
    for (int i = 0; i < count; ++i) {
        // beside is the number of neighbours in this very row, so a shorter last row is centred by
        // itself. Of 5, the last two stand half a cell left and right of the middle, at -85 and
        // 85.
        const int row = i / inRow, beside = std::min(inRow, count - row * inRow) - 1;
        add(all, icons[size_t(i)],
            {.at = {(float(i % inRow) - float(beside) / 2) * kRewardCell.width,
                    -float(row) * (kRewardCell.height + kBetweenRows) - 0.65f * kRewardCell.height},
             .from = UpCentre,
             .anchor = Centre});
    }
    return all;
}

Node* lineOf(const std::vector<Reward>& rewards) {
    constexpr float kIcon = 0.6f, kAmount = 0.8f;
    std::vector<Node*> parts;
    for (const Reward& reward : rewards) {
        if (!isThere(reward)) continue;
        Node* const amount = amountOf(reward);
        amount->setScale(kAmount);
        Sprite* const icon = pictureOf(reward);
        // pictureOf has already scaled the picture to the common width, so the smaller size is
        // multiplied onto that.
        icon->setScale(icon->getScaleX() * kIcon);
        parts.insert(parts.end(), {amount, icon});
    }
    Node* const all = line(parts, 8);
    all->setAnchor(0.5f, 0.5f);
    all->setCascadeOpacity(true);
    return all;
}
