// Text on the stage.
#pragma once

#include "engine/draw/canvas.h"
#include "engine/draw/font.h"
#include "engine/scene/node.h"

#include <string>

namespace engine {

enum class Align : uint8_t { Left, Centre, Right };
enum class VerticalAlign : uint8_t { Top, Middle, Bottom };

// What all nodes with a text have in common.
class TextNode {
public:
    virtual void setString(const std::string& text) = 0;
    virtual const std::string& getString() const = 0;

protected:
    ~TextNode() = default;
};

// Text in a TrueType font, UTF-8. Its size is right as soon as the text is set; an empty text has none.
//
// With a box it wraps at the box's width, between any two Chinese characters and after blanks, and shows as
// many lines as fit; a height of 0 grows with the text.
class Label : public Node, public TextNode {
public:
    static Label* create(const std::string& text, std::string_view font, float fontSize, Size box = {},
                         Align align = Align::Left, VerticalAlign vertical = VerticalAlign::Top);
    bool init(const std::string& text, std::string_view font, float fontSize, Size box, Align align,
              VerticalAlign vertical);
    Label();
    ~Label() override;

    void setString(const std::string& text) override; // the same text costs nothing
    const std::string& getString() const override { return text_; }
    void setFont(std::string_view font, float fontSize);
    void setBox(Size box);
    void setAlign(Align align, VerticalAlign vertical = VerticalAlign::Top);
    void setOutline(Colour colour, float width); // drawn around the letters; the size stays

    // Where letters stand, for fields to type in: the lower left corner of the one at a byte of the text, and
    // the byte of the one that begins nearest to a point.
    Point placeOf(size_t byte) const;
    size_t byteAt(Point place) const;
    float getLineHeight() const;

    void draw() override;

private:
    struct Layout;
    void layOut();

    std::string text_, font_;
    float fontSize_ = 0, outlineWidth_ = 0;
    Size box_;
    Colour outlineColour_;
    Align align_ = Align::Left;
    VerticalAlign vertical_ = VerticalAlign::Top;
    std::unique_ptr<Layout> layout_;
};

// The width of a text without drawing it, blanks at its end included.
float textWidth(std::string_view text, std::string_view font, float fontSize);

// Text from a ".fnt" file with its own pictures of the characters.
class BitmapLabel : public Node, public TextNode {
public:
    static BitmapLabel* create(const std::string& text, std::string_view fntFile);
    bool init(const std::string& text, std::string_view fntFile);

    void setString(const std::string& text) override;
    const std::string& getString() const override { return text_; }
    void draw() override;

private:
    template <class F>
    void eachLetter(const F& function) const;

    std::string text_;
    Ref<BitmapFont> font_;
};

} // namespace engine
