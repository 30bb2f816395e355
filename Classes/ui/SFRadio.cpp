/*
 * Stacks menu items in a column and marks one as chosen. An item's tag is its index, which ties
 * together adding, disabling, choosing and the tap callback.
 */
#include "Classes/ui/SFRadio.h"

#include "Classes/ui/SFFontManager.h"

using namespace engine;

void SFRadio::radioAddItem(Node* content) {
    constexpr float kGap = 10, kPitch = 1.1f; // before the content; from one to the next
    MenuItem* item = MenuItemImage::create("ridbtn_1_f.png", "ridbtn_1_t.png", "ridbtn_1_d.png",
                                           {this, &SFRadio::radioCallBack});
    const Size picture = item->getContentSize();
    const float left = picture.width + kGap, step = picture.height * kPitch;
    // The item is widened to take in its content, while its height stays that of the picture.
    item->setContentSize({left + content->getContentSize().width, picture.height});
    ui::add(item, content, {.at = {left, 0}, .from = MiddleLeft, .anchor = MiddleLeft});

    contents_.emplace_back(content);

    // The newest stands at the bottom.
    const int count = int(getChildren().size());
    // Moves the older items up a step to free the bottom place. With pictures 40 high the step is
    // 44, so three items end at 88, 44 and 0.
    for (const Ref<Node>& older : getChildren()) older->setPosition(older->getPosition() + Point{0, step});
    ui::add(this, item, {.anchor = DownLeft, .tag = count});
    setContentSize({std::max(getContentSize().width, item->getContentSize().width), step * float(count + 1)});
    // Only after the item is added, because choosing looks it up by its tag.
    if (selected_ < 0) setRadioSelectIndex(0);
}

void SFRadio::setRadioColor(const char* colour) {
    style_.colour = colour;
    // Recolours contents already there; the style above covers texts added later.
    for (Node* content : contents_) content->setColor(SFFontManager::shared()->getFontColor(colour));
}

void SFRadio::radioDisable(int index, bool isSo) {
    if (MenuItem* item = getItem(index)) item->setEnabled(!isSo);
}

void SFRadio::setRadioSelectIndex(int index) {
    MenuItem* item = getItem(index);
    if (!item) return;
    if (MenuItem* old = getItem(selected_)) old->unselected();
    selected_ = index;
    item->selected();
}

void SFRadio::radioCallBack(MenuItem* item) {
    // Chosen before the callback runs, so that getRadioSelectIndex already gives the new index
    // there.
    setRadioSelectIndex(item->getTag());
    callback_(item);
}
