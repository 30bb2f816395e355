/*
 * Builds the small nodes that rows and lists are put together from. Each function returns a new
 * node that the caller places. Both kinds of button come from plate(), so their height, margins
 * and reach stay the same, and only pictures and lettering differ.
 */
#include "Classes/ui/Listing.h"

#include "Classes/ui/LabelExtensions.h"
#include "rules/RealmRules.h"

using namespace engine;

namespace ui {

SFScale9Sprite* rowGround(Size size, int index, bool isOwn) {
    return panel(isOwn ? "row_own.png" : index % 2 ? "gride_cell_bg1.png" : "gride_cell_bg0.png", size);
}

SFScale9Sprite* listGround(Size size) {
    return panel("list_ground.png", size);
}

Node* headings(float width, const std::vector<Heading>& titles) {
    constexpr float kHeight = 40;
    Node* const band = panel("list_head.png", {width, kHeight});
    // Lies behind the strip's own picture, at z -1, so that nothing below shows through it.
    add(band, listGround({width, kHeight}), {.from = Centre, .z = -1});
    for (const auto& [title, x, anchor] : titles)
        add(band, label(title, {.font = "font2", .size = "size2", .colour = "yellow_1"}),
            {.at = {x, kHeight / 2}, .anchor = anchor});
    return band;
}

namespace {

// Both looks get one size, so the button doesn't jump when pressed. Without a width it takes that
// of the words and a margin on either side: words of 100 make 128.
MenuItemSprite* plate(const char* normal, const char* pressed, Label* words, const Callback& callback,
                      float width) {
    constexpr float kHeight = 40, kMargin = 14, kReach = 7; // a finger may miss it by so much
    const float own = words->getContentSize().width + 2 * kMargin;
    const Size size{width > 0 ? width : own, kHeight};
    Node* const looks[] = {panel(normal, size), panel(pressed, size)};
    MenuItemSprite* const button = MenuItemSprite::create(looks[0], looks[1], callback);
    // Only the area to touch grows, to 40 + 2 * 7 = 54. The pictures keep their height and must go
    // up by 7 to stay in its middle.
    button->setContentSize({size.width, size.height + 2 * kReach});
    for (Node* const look : looks) look->setPosition(look->getPosition() + Point{0, kReach});
    // In a width of 150 the words get at most 136. Where the button took its width from them they
    // fit already.
    add(button, fitWidth(words, size.width - kMargin), {.at = {0, 1}, .from = Centre, .anchor = Centre});
    return button;
}

} // namespace

MenuItemSprite* smallButton(const Text& words, const Callback& callback, float width) {
    Label* const caption = label(words, {.font = "font3", .size = "size2", .colour = "white_yellow"});
    return plate("btn_small_n.png", "btn_small_t.png", caption, callback, width);
}

MenuItemSprite* nameButton(const Text& name, const Callback& callback, float width, const Style& style) {
    return plate("btn_name_n.png", "btn_name_t.png", label(name, style), callback, width);
}

std::string grouped(int64_t number) {
    return formatString("%'d", number);
}

Node* kingdomFlag(int kingdom) {
    // Checked before the name of a picture is made of it; the caller gets a node in either case
    // and needn't test for null.
    if (kingdom < 0 || kingdom >= realm::kKingdoms) return Node::create();
    return picture(formatString("flag_%d.png", kingdom));
}

Node* placeOf(int place, const Style& style) {
    constexpr int kMedals = 3;
    if (place < 1 || place > kMedals) return label(place, style);
    return picture(formatString("medal_%d.png", place));
}

Node* nobodyHere(const Text& words, float width) {
    constexpr float kGap = 16;
    Label* const sentence = label(words, {.box = {width, 0}, .align = Align::Centre});
    Sprite* const cat = picture("nobody.png");
    // As wide as the wider of the two and as high as both with the gap, so that a caller can
    // centre the whole by its content size.
    const Size size{std::max(sentence->getContentSize().width, cat->getContentSize().width),
                    cat->getContentSize().height + kGap + sentence->getContentSize().height};
    Node* const all = Node::create();
    all->setContentSize(size);
    add(all, {{cat, {.from = UpCentre, .anchor = UpCentre}},
              {sentence, {.from = DownCentre, .anchor = DownCentre}}});
    return all;
}

} // namespace ui
