// The short way to write a screen: what stands where is data, one line for each thing.
//
//     constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};
//
//     Node* box = getForm()->getContainer();
//     add(box, column({line({label("ConscriptionView_DraftNumber", kCaption), label(count)}, 10),
//                      line({label("ConscriptionView_FoodNeeds", kCaption), food_ = label(cost)}, 10)}, 16),
//         {60, 350});
//     add(box, picture("arrow_asc.png"), {.at = {-40, 0}, .from = MiddleRight, .tag = 2});
//     recruit_ = add(box, button(kRedButton, "ConscriptionView_Recruit", {this, &Barracks::recruit}),
//                    {135, 60});
//
//     food_->setString(convertToString(cost)); // what follows it in its line moves along
//     recruit_->setEnabled(cost > 0);
//
// All numbers are design pixels. A literal is the key of a text in the text table; numbers and std::strings
// are shown as they are: label(text("CityPanelView_Price", silver)).
#pragma once

#include "Classes/ui/SFMenuItemImage.h"
#include "Classes/ui/SFScale9Sprite.h"
#include "Classes/ui/Text.h"
#include "engine/scene/editbox.h"

#include <optional>

namespace ui {

using engine::Callback;
using engine::Node;

// --- things

engine::Sprite* picture(std::string_view name);          // a frame of a sheet, or a file
SFScale9Sprite* panel(std::string_view file, Size size); // a picture that stretches

struct ButtonLook {
    const char* normal;
    const char* pressed = normal;
    const char* disabled = "";
};
// Red does it and stands on the left, blue declines, green leads on to another screen. Some older buttons
// have a colour of their own: there the caption and the place say what is what.
inline constexpr ButtonLook kRedButton{"btn_3_n.png", "btn_3_t.png", "dis_btn_3_n.png"};
inline constexpr ButtonLook kBlueButton{"btn_2_n.png", "btn_2_t.png", "btn_2_n_disable.png"};
inline constexpr ButtonLook kGreenButton{"btn_green_n.png", "btn_green_t.png", "dis_btn_3_n.png"};
inline constexpr ButtonLook kWideButton{"btn_6_n.png", "btn_6_t.png"};
inline constexpr ButtonLook kCloseButton{"btn_close_n.png", "btn_close_t.png"};
inline constexpr ButtonLook kBackButton{"back_btn_a.png", "back_btn_b.png"};
inline constexpr ButtonLook kHourglass{"btn_cd_n.png", "btn_cd_t.png"}; // ends a rest for gold

// The callback takes nothing or the button.
SFMenuItemImage* button(const ButtonLook& look, const Callback& callback);
SFMenuItemImage* button(const ButtonLook& look, const Text& caption, const Callback& callback,
                        const Style& style = kButtonText);
SFMenuItemImage* helpButton(int topic); // of the help book
// Another look. An impossible one is grey; it can be pressed all the same, and then says why.
void setLook(SFMenuItemImage* item, const ButtonLook& look, bool isPossible = true);
engine::MenuItemLabel* textButton(const Text& text, const Callback& callback, const Style& style = {});
engine::MenuItemLabel* underlined(const Text& text, const Callback& callback, const Style& style = {});

// A field to type in.
struct FieldLook {
    const char* font = "font4";
    const char* size = "size1";
    const char* colour = "color_white";
    const char* ground = "bg1.png";
    int maxLength = 0; // characters; 0: no limit
    bool secret = false;
};
engine::EditBox* field(Size size, const FieldLook& look = {});

// Things that close up when one of them changes its size or is hidden: in a line side by side on one middle
// line, in a column one below the other from the same left edge.
class Flow : public Node {
public:
    enum Way { Beside, Below };
    bool init(const std::vector<Node*>& things, float gap, Way way);
    void visit() override;

private:
    void close();

    std::vector<engine::Ref<Node>> things_;
    float gap_ = 0;
    Way way_ = Beside;
};
Flow* line(const std::vector<Node*>& things, float gap = 0);
Flow* column(const std::vector<Node*>& things, float gap = 0);

// A plain table: equal rows, with all that stands in one column beginning at the same place.
//
//     add(this, table({.columns = {20, 420}}, {{label(caption), level_}, {label(other), gold_}}), {50, 340});
struct TableLook {
    std::vector<float> columns;
    float row = 40;
    float ground = 0; // the width of the rows' grounds, a lighter and a darker one in turn; 0: there are none
};
Node* table(const TableLook& look, const std::vector<std::vector<Node*>>& rows);

// --- places

// "at" counts from a corner, an edge's middle or the centre of what the thing is put into. The thing stands
// there with its "anchor": without one a line with its left end, a column or a table with its upper left
// corner, all else as it is made, most with their middle.
struct Place {
    Point at = {};
    Point9 from = DownLeft;
    std::optional<Point9> anchor = {};
    int tag = Node::kNoTag; // without one it keeps its own
    int z = 0;
};

constexpr Place startingAt(float x, float y) { // for texts
    return {.at = {x, y}, .anchor = MiddleLeft};
}

void put(Node* parent, Node* thing, const Place& place);

template <class T>
T add(Node* parent, T thing, const Place& place = {}) {
    put(parent, thing, place);
    return thing;
}

struct Item { // of several that are added at once
    Node* thing;
    Place place = {};
};
void add(Node* parent, std::initializer_list<Item> items);

} // namespace ui
