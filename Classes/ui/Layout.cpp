#include "Classes/ui/Layout.h"

#include "Classes/ui/SFFontManager.h"

using namespace engine;

namespace ui {

// --- things

Sprite* picture(std::string_view name) {
    return Sprite::createWithFrame(name);
}

SFScale9Sprite* panel(std::string_view file, Size size) {
    return SFScale9Sprite::spriteWithFile(file, size);
}

SFMenuItemImage* button(const ButtonLook& look, const Callback& callback) {
    return SFMenuItemImage::itemFromNormalImage(look.normal, look.pressed, look.disabled, callback);
}

SFMenuItemImage* button(const ButtonLook& look, const Text& caption, const Callback& callback,
                        const Style& style) {
    SFMenuItemImage* item = button(look, callback);
    item->setItemString(label(caption, style));
    return item;
}

MenuItemLabel* textButton(const Text& text, const Callback& callback, const Style& style) {
    return MenuItemLabel::create(label(text, style), callback);
}

EditBox* field(Size size, const FieldLook& look) {
    const SFFontManager* styles = SFFontManager::shared();
    EditBox* field = EditBox::create(size, panel(look.ground, size));
    field->setAnchor(0.5f, 0.5f);
    field->setFont(styles->getFontName(look.font), styles->getFontSize(look.size));
    field->setFontColor(styles->getFontColor(look.colour));
    field->setMaxLength(look.maxLength);
    field->setSecret(look.secret);
    return field;
}

// --- lines

bool Line::init(const std::vector<Node*>& things, float gap) {
    gap_ = gap;
    setAnchor(0, 0.5f);
    for (Node* thing : things) {
        things_.emplace_back(thing);
        put(this, thing, {});
    }
    close();
    return true;
}

void Line::close() {
    Size size;
    for (const Ref<Node>& thing : things_) {
        if (!thing->isVisible()) continue;
        const Size own = thing->getBoundingBox().size;
        if (size.width > 0) size.width += gap_;
        thing->setPosition(thing->getPosition() + Point{size.width - thing->getBoundingBox().left(), 0});
        size = {size.width + own.width, std::max(size.height, own.height)};
    }
    setContentSize(size);
    for (const Ref<Node>& thing : things_) {
        const Rect box = thing->getBoundingBox();
        thing->setPosition(thing->getPosition() + Point{0, size.height / 2 - box.centre().y});
    }
}

void Line::visit() {
    close();
    Node::visit();
}

Line* line(const std::vector<Node*>& things, float gap) {
    return make<Line>(things, gap);
}

// --- places

namespace {

Point partOf(Point9 point) { // column and row, from the lower left
    return {float(point % 3) / 2, 1 - float(point / 3) / 2};
}

} // namespace

void put(Node* parent, Node* thing, const Place& place) {
    if (place.anchor) {
        thing->setAnchor(partOf(*place.anchor));
        thing->setAnchorPlaces(true);
    }
    const Point corner = partOf(place.from);
    const Size size = parent->getContentSize();
    thing->setPosition(Point{corner.x * size.width, corner.y * size.height} + place.at);
    if (place.tag != Node::kNoTag) thing->setTag(place.tag);
    parent->addChild(thing, place.z, thing->getTag());
}

void add(Node* parent, std::initializer_list<Item> items) {
    for (const Item& item : items) put(parent, item.thing, item.place);
}

} // namespace ui
