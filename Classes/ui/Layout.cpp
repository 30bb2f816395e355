/*
 * Makes the parts of a screen and puts them where a Place says. The functions that make things
 * return nodes without a parent; put() gives them one and works out the position from the parent's
 * size at that moment, so a parent needs its size before anything is placed by another corner than
 * the lower left. A Flow is different: it measures its things and arranges them anew at each
 * visit. A Panel chooses its texture only on entering, when it stands in the tree.
 */
#include "Classes/ui/Layout.h"

#include "Classes/runtime/Hooks.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/SFCapInsetMgr.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scenery.h"

using namespace engine;

namespace ui {

// --- things

Sprite* picture(std::string_view name) {
    return Sprite::create(name);
}

namespace {

// It takes the lacquer of the place in which it stands.
class Panel : public SFScale9Sprite {
public:
    bool init(std::string_view file, Size size) {
        file_ = file;
        SFScale9Sprite::init(file);
        setContentSize(size);
        return true;
    }

    void onEnter() override {
        Texture* const blue = textures().load(file_);
        // Getting the same texture back means there is nothing to change: look_ stays empty and
        // the panel draws itself. Otherwise a second sprite is made with the cap insets of the
        // same file, so that it stretches alike. This is decided anew at each entering.
        Texture* const worn = lacquered(blue, Scenery::getLacquer(this));
        look_ = worn == blue ? nullptr
                             : SFScale9Sprite::spriteWithSpriteFrame(
                                   Frame::create(worn), SFCapInsetMgr::shared()->getCapInsetMap(file_));
        SFScale9Sprite::onEnter();
    }

    void draw() override {
        if (!look_) return SFScale9Sprite::draw();
        // look_ is no child of the panel, so size, colour and opacity are handed on before each
        // drawing; otherwise later changes to the panel would not show.
        look_->setContentSize(getContentSize());
        look_->setColor(getColor());
        look_->setOpacity(getOpacity());
        look_->draw();
    }

private:
    std::string file_;
    Ref<SFScale9Sprite> look_; // nothing: as it is drawn
};

} // namespace

SFScale9Sprite* panel(std::string_view file, Size size) {
    return make<Panel>(file, size);
}

SFMenuItemImage* button(const ButtonLook& look, const Callback& callback) {
    return SFMenuItemImage::itemFromNormalImage(look.normal, look.pressed, look.disabled, callback);
}

SFMenuItemImage* button(const ButtonLook& look, const Text& caption, const Callback& callback,
                        const Style& style) {
    // A copy, because the font is replaced whatever the caller's style names; its other settings
    // stay.
    Style letters = style;
    letters.font = "font3"; // those of the buttons whose words are drawn
    SFMenuItemImage* item = button(look, callback);
    item->setItemString(label(caption, letters));
    return item;
}

namespace {

class HelpButton : public SFMenuItemImage {
public:
    bool init(int topic) {
        // The topic is kept as the tag and read again at the tap. A Place with a tag of its own
        // would overwrite it in put() and open another topic.
        setTag(topic);
        return SFMenuItemImage::init("btn_help_n.png", "btn_help_t.png", "", {this, &HelpButton::open});
    }

private:
    void open() { hooks::PlayerInfoView::callHelpView(getTag()); }
};

} // namespace

void setLook(SFMenuItemImage* item, const ButtonLook& look, bool isPossible) {
    // An impossible button has the same picture at rest and pressed, so a press doesn't change its
    // look.
    item->setNormal(picture(isPossible ? look.normal : look.disabled));
    item->setSelected(picture(isPossible ? look.pressed : look.disabled));
    item->setPossible(isPossible);
}

SFMenuItemImage* helpButton(int topic) {
    return make<HelpButton>(topic);
}

MenuItemLabel* textButton(const Text& text, const Callback& callback, const Style& style) {
    return MenuItemLabel::create(label(text, style), callback);
}

MenuItemLabel* underlined(const Text& text, const Callback& callback, const Style& style) {
    MenuItemLabel* const link = textButton(text, callback, style);
    // The cast holds because textButton() has just made the item from a label.
    setUnderline(static_cast<Label*>(link->getNormal()));
    return link;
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

// --- lines, columns and tables

bool Flow::init(const std::vector<Node*>& things, float gap, Way way) {
    gap_ = gap;
    way_ = way;
    setAnchor(0, way == Beside ? 0.5f : 1);
    for (Node* thing : things) {
        things_.emplace_back(thing);
        // All are put at the lower left corner for now; close() moves them from there.
        put(this, thing, {});
    }
    // Done at once and not only at the first visit, since a Flow around this one measures it while
    // it is being made.
    close();
    return true;
}

void Flow::close() {
    const bool isLine = way_ == Beside;
    Size size;
    for (const Ref<Node>& thing : things_) {
        // Hidden things take neither room nor a gap. In a line, widths of 30 and 50 with a gap of
        // 10 make 90, and the height is that of the highest.
        if (!thing->isVisible()) continue;
        const Size own = thing->getBoundingBox().size;
        float& length = isLine ? size.width : size.height;
        if (length > 0) length += gap_;
        length += isLine ? own.width : own.height;
        (isLine ? size.height : size.width) =
            isLine ? std::max(size.height, own.height) : std::max(size.width, own.width);
    }
    setContentSize(size);

    // A second pass, because the middle of a line and the top of a column are known only when
    // everything has been measured.
    float end = 0;
    for (const Ref<Node>& thing : things_) {
        if (!thing->isVisible()) continue;
        if (end > 0) end += gap_;
        const Rect box = thing->getBoundingBox();
        // Moves each thing by the distance between where its box is and where it should be, so its
        // own anchor and scale don't matter. In a line with end at 40, a box whose left edge is at
        // -15 moves by 55. Columns count down from the top.
        thing->setPosition(thing->getPosition() +
                           (isLine ? Point{end - box.left(), size.height / 2 - box.centre().y}
                                   : Point{-box.left(), size.height - end - box.top()}));
        end += isLine ? box.size.width : box.size.height;
    }
}

void Flow::visit() {
    // Before the children are drawn, so that a text changed or hidden since the last frame has
    // already moved its neighbours.
    close();
    Node::visit();
}

Flow* line(const std::vector<Node*>& things, float gap) {
    return make<Flow>(things, gap, Flow::Beside);
}

Flow* column(const std::vector<Node*>& things, float gap) {
    return make<Flow>(things, gap, Flow::Below);
}

Node* table(const TableLook& look, const std::vector<std::vector<Node*>>& rows) {
    Node* made = Node::create();
    made->setContentSize({look.ground, look.row * float(rows.size())});
    made->setAnchor(0, 1);
    // The middle of the first row, counted down from the upper edge: rows of 40 lie at -20, -60,
    // -100.
    float y = -look.row / 2;
    for (size_t i = 0; i < rows.size(); ++i, y -= look.row) {
        if (look.ground > 0)
            add(made, rowGround({look.ground, look.row - 4}, int(i)),
                {.at = {0, y}, .from = UpLeft, .anchor = MiddleLeft});
        // Things beyond the last given column are not added.
        for (size_t column = 0; column < std::min(rows[i].size(), look.columns.size()); ++column)
            add(made, rows[i][column],
                {.at = {look.columns[column], y}, .from = UpLeft, .anchor = MiddleLeft});
    }
    return made;
}

// --- places

namespace {

Point partOf(Point9 point) { // column and row, from the lower left
    // The nine points count row by row from the upper left: 5 is column 2 of row 1 and gives {1,
    // 0.5}, the middle of the right edge. The divisions by 3 must stay whole-numbered.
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
    // In a parent of 200 by 100, {-40, 0} from MiddleRight is {160, 50}. A later change of the
    // parent's size doesn't move the thing.
    thing->setPosition(Point{corner.x * size.width, corner.y * size.height} + place.at);
    // Set before addChild(), which is given the thing's tag; without one in the Place the thing's
    // own is passed on.
    if (place.tag != Node::kNoTag) thing->setTag(place.tag);
    parent->addChild(thing, place.z, thing->getTag());
}

void add(Node* parent, std::initializer_list<Item> items) {
    for (const Item& item : items) put(parent, item.thing, item.place);
}

} // namespace ui
