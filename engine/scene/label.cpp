/*
 * Breaks text into lines and draws it, with letters from scalable fonts or from bitmap fonts. A
 * new text, font, box or alignment runs layOut(), where breakLines() places the letters and the
 * content size follows from them. draw() compares the present look with the last one and calls
 * arrange() when they differ, else it sends the kept quads again. placeOf() and byteAt() read the
 * same measured letters, so a cursor agrees with what is drawn. Bitmap labels keep no layout: they
 * walk through their text each time.
 */
#include "engine/scene/label.h"

namespace engine {

namespace {

constexpr float kMostPixels = 256; // the largest font size that pictures are made for; more is stretched
constexpr float kWidest = 900;     // or one side of it, so that a letter still fits into its page

// Chinese characters and signs: a line may break before and after each.
bool isChinese(char32_t c) {
    // A rough border: Hangul syllables and emoji lie above it too, and so may be parted anywhere.
    return c >= 0x2E80;
}

constexpr std::u32string_view kNeverFirst = U"、。，．：；？！）】〕』」》〉”’…,.:;?!)]}%";
constexpr std::u32string_view kNeverLast = U"（【〔『「《〈“‘([{";

// No break comes before a blank, so blanks stay at the end of the line they follow. Between "a"
// and "b" there is none, between two Chinese characters there is one, but not between such a
// character and "。".
bool mayBreak(char32_t before, char32_t after) {
    if (after == ' ') return false;
    if (before == ' ') return true;
    return (isChinese(before) || isChinese(after)) && kNeverFirst.find(after) == kNeverFirst.npos &&
           kNeverLast.find(before) == kNeverLast.npos;
}

// Sizes are whole, so that nothing is cut off when a text is drawn into a texture.
float roundUp(float length) {
    // The small allowance swallows rounding errors: 24.005 stays 24, while 24.02 becomes 25.
    return std::ceil(length - 0.01f);
}

// Multiplies the opacity into the colour, rounded to the nearest: 200 at opacity 128 gives 100.
uint8_t tint(uint8_t colour, uint8_t opacity) {
    return uint8_t((colour * opacity + 127) / 255);
}

} // namespace

// Letters and lines are measured when the text changes, in design pixels; pictures of the letters are looked
// up when it is drawn, and kept until the text, its colour or its place changes.
struct Label::Layout {
    struct Letter { // the last one is the end of the text
        Font::Character character;
        uint32_t byte, line;
        float x;
    };
    struct Line {
        // The end is one past the last letter, and is the first of the next line. The last line of
        // the text also holds the end letter.
        uint32_t first, end; // letters
        float width;         // without the blanks where it was broken
    };
    Ref<Font> font;
    std::vector<Letter> letters;
    std::vector<Line> lines;
    // The top is the upper edge of the first line, measured from the label's lower edge.
    float pitch = 0, top = 0, baseline = 0; // of the first line; the baseline is measured from its lower end

    // What the quads depend on besides the text, font and outline. If any of it differs, draw()
    // arranges anew.
    struct Look {
        Transform space, pixels;
        Colour colour;
        uint8_t opacity = 0;
        unsigned age = 0;
        bool operator==(const Look&) const = default;
    };
    // The quads lie in one row, in the order of the runs, so the counts alone tell which belong to
    // which page.
    struct Run { // quads of one page
        const Texture* page;
        size_t count;
    };
    std::vector<Quad> quads;
    std::vector<Run> runs;
    Look look;
    bool ready = false; // quads and runs fit the look and the text
    bool sharp = false; // drawn for exactly these pixels

    void breakLines(std::string_view text, float size, float width);
    void endLine(std::string_view text, size_t end, float width);
    float lower(size_t line) const { return top - pitch * float(line + 1); }
    void arrange(float size, Colour outlineColour, float outline);
};

// Puts letters down one by one and, when one would pass the width, moves the unfinished word to a
// new line. With width 50 and letters of 10, "aaa bbb" overflows at the second b: the break is at
// the first b, x 40, which moves to x 0 of the next line, and the pen goes from 50 to 10.
void Label::Layout::breakLines(std::string_view text, float size, float width) {
    letters.clear();
    lines.clear();
    uint32_t first = 0; // of this line
    size_t breakAt = 0; // the last letter that may open a new line
    float pen = 0;
    char32_t before = 0;
    for (size_t at = 0; at < text.size();) {
        const uint32_t byte = uint32_t(at);
        const char32_t c = nextCharacter(text, at);
        const Font::Character& character = font->get(c);
        const float advance = character.advance * size;
        if (letters.size() > first && mayBreak(before, c)) breakAt = letters.size();
        // Blanks may hang over the edge. It repeats because the moved word may still be too wide
        // with this letter. A letter that is alone too wide stays on its line, or this would never
        // end.
        while (width > 0 && pen + advance > width + 0.01f && c != ' ' && letters.size() > first) {
            // A break from an earlier line doesn't count. Without one in this line, the word is
            // cut before the present letter.
            const size_t next = breakAt > first ? breakAt : letters.size();
            const float moved = next < letters.size() ? letters[next].x : pen;
            endLine(text, next, moved);
            for (size_t i = next; i < letters.size(); ++i) {
                letters[i].x -= moved;
                ++letters[i].line;
            }
            pen -= moved;
            first = uint32_t(next);
        }
        letters.push_back({character, byte, uint32_t(lines.size()), pen});
        pen += advance;
        before = c;
        if (c == '\n') {
            lines.push_back({first, uint32_t(letters.size()), pen});
            first = uint32_t(letters.size());
            pen = 0;
        }
    }
    // The end letter gives the cursor a place behind the text, and makes sure there is a line even
    // when the text is empty. After a final line feed it stands alone on a new line.
    letters.push_back({{}, uint32_t(text.size()), uint32_t(lines.size()), pen});
    lines.push_back({first, uint32_t(letters.size()), pen});
}

// Ends a line before a letter; blanks there don't count.
void Label::Layout::endLine(std::string_view text, size_t end, float width) {
    const uint32_t first = lines.empty() ? 0 : lines.back().end;
    lines.push_back({first, uint32_t(end), width});
    // Just the width shrinks, for the alignment; the blanks remain letters of the line, so that a
    // cursor can stand at them.
    for (size_t i = end; i-- > first && text[letters[i].byte] == ' ';) lines.back().width = letters[i].x;
}

// Looks up, or draws, the pictures of all letters, and places them.
void Label::Layout::arrange(float size, Colour outlineColour, float outline) {
    // Needs the look and sharpness that draw() has set before, and a font size above zero, as it
    // divides by it.
    quads.clear();
    runs.clear();
    const Transform whole = look.pixels * look.space;
    // At size 100 and 3 pixels per unit, letters would be 300 high; the scale stops at 2.56, for
    // 256, and the quads are stretched by the rest.
    const float scale = std::min(look.pixels.a, kMostPixels / size);
    const Size em = sharp ? Size{size * whole.a, size * whole.d} : Size{size * scale, size * scale};
    // Sharp corners are reckoned in pixels and taken back, so that both kinds of quads end up in
    // the same space.
    const Transform toScene = look.pixels.inverse();

    const auto add = [&](const Letter& letter, Colour colour, float grown) {
        if (!letter.character.face) return;
        const Point pen{letter.x, lower(letter.line) + baseline};
        // Sharp letters stand on whole pixels. Small ones are drawn for a place between two, or their
        // distances would differ; Chinese ones never need it.
        const Point pixel = whole * pen;
        const bool between = sharp && em.width < 40 && letter.character.advance < 0.95f;
        // The place in quarters of a pixel: 10.3 becomes 41, which is pixel 10 and the picture
        // shifted by one quarter. Without the finer places it is a multiple of 4, so the shift is
        // 0.
        const int x = int(between ? std::lround(pixel.x * 4) : std::lround(pixel.x) * 4);
        // The outline is given in design pixels and grows with the letter: 2 at size 24 become 4
        // when drawn 48 high.
        const Glyph glyph = fonts().draw(letter.character, em, x & 3, grown * em.height / size);
        if (!glyph.page) return;

        Point corner{float(glyph.left), float(glyph.top - glyph.height)};
        Transform place = toScene;
        if (sharp) {
            corner += Point{float(x >> 2), float(std::lround(pixel.y))};
        } else {
            place = look.space * Transform{1 / scale, 0, 0, 1 / scale, pen.x, pen.y};
        }
        const Size sheet = glyph.page->getSize();
        const float u0 = glyph.x / sheet.width, u1 = (glyph.x + glyph.width) / sheet.width;
        // Rows of a page count downwards but the scene upwards, so the lower vertices get the
        // larger v.
        const float v0 = (glyph.y + glyph.height) / sheet.height, v1 = glyph.y / sheet.height;
        const uint8_t a = look.opacity, r = tint(colour.r, a), g = tint(colour.g, a), b = tint(colour.b, a);
        const auto vertex = [&](float right, float up, float u, float v) {
            const Point p = place * (corner + Point{right, up});
            return Vertex{p.x, p.y, u, v, r, g, b, a};
        };
        const float w = glyph.width, h = glyph.height;
        quads.push_back(
            {{vertex(0, 0, u0, v0), vertex(w, 0, u1, v0), vertex(0, h, u0, v1), vertex(w, h, u1, v1)}});
        // Letters aren't sorted by page, as the order decides what covers what; a new run begins
        // whenever the page changes.
        if (runs.empty() || runs.back().page != glyph.page) runs.push_back({glyph.page, 0});
        ++runs.back().count;
    };
    // Lines that the box had no room for are gone from the list, but their letters are not; this
    // leaves them out.
    const size_t end = lines.back().end;
    // All outlines come first, or that of a letter would cover the neighbour before it.
    for (size_t i = 0; outline > 0 && i < end; ++i) add(letters[i], outlineColour, outline);
    for (size_t i = 0; i < end; ++i) add(letters[i], look.colour, 0);
}

// --- label

Label* Label::create(const std::string& text, std::string_view font, float fontSize, Size box, Align align,
                     VerticalAlign vertical) {
    return make<Label>(text, font, fontSize, box, align, vertical);
}

// These two stand here because the layout must be a complete type where it is made and destroyed.
Label::Label() : layout_(std::make_unique<Layout>()) {}
Label::~Label() = default;

bool Label::init(const std::string& text, std::string_view font, float fontSize, Size box, Align align,
                 VerticalAlign vertical) {
    setAnchor(0.5f, 0.5f);
    text_ = text;
    box_ = box;
    align_ = align;
    vertical_ = vertical;
    // Comes last, since it lays out the text and needs the other values for that.
    setFont(font, fontSize);
    return true;
}

void Label::setString(const std::string& text) {
    // Worth asking: EditBox hands its text over each time it is drawn, and a new layout would also
    // discard the quads.
    if (text == text_) return;
    text_ = text;
    layOut();
}

void Label::setFont(std::string_view font, float fontSize) {
    font_ = font;
    fontSize_ = fontSize;
    // Must be there before layOut(), which measures with it.
    layout_->font = fonts().get(font);
    layOut();
}

void Label::setBox(Size box) {
    if (box == box_) return;
    box_ = box;
    layOut();
}

void Label::setAlign(Align align, VerticalAlign vertical) {
    align_ = align;
    vertical_ = vertical;
    layOut();
}

void Label::setOutline(Colour colour, float width) {
    outlineColour_ = colour;
    outlineWidth_ = width;
    // An outline changes no measures, so no new layout is needed; but it isn't part of the look,
    // so the quads must be discarded here.
    layout_->ready = false;
}

// Starts from fresh letters each time, because the alignment is added to their places and would
// otherwise add up.
void Label::layOut() {
    Layout& l = *layout_;
    l.ready = false;
    l.breakLines(text_, fontSize_, box_.width);
    const float ascent = l.font->getAscent() * fontSize_, descent = l.font->getDescent() * fontSize_;
    // At least 1, since heights are divided by it, even with a font size of 0.
    l.pitch = std::max(1.0f, roundUp(ascent + descent));
    // Half of what the rounding added goes below the text: ascent 19.2 and descent 5.3 give a
    // pitch of 25 and a baseline at 5.55.
    l.baseline = descent + (l.pitch - ascent - descent) / 2;
    if (box_.height > 0) {
        // Rounded, so a line may stick out by up to half: with a pitch of 25, a box of 60 keeps
        // two lines and one of 65 three. One line stays in any case.
        const auto fitting = size_t(std::max(1L, std::lround(box_.height / l.pitch)));
        if (l.lines.size() > fitting) l.lines.resize(fitting);
    }

    float widest = 0;
    for (const Layout::Line& line : l.lines) widest = std::max(widest, line.width);
    const float high = text_.empty() ? 0 : l.pitch * float(l.lines.size());
    const Size size{box_.width > 0 ? box_.width : roundUp(widest), box_.height > 0 ? box_.height : high};
    const float share[] = {0, 0.5f, 1}; // of the free space, before and below the text
    // In a box of 100 with one line of 25, a share of a half puts the top at 62.5, which leaves
    // 37.5 above and below.
    l.top = high + (size.height - high) * (1 - share[int(vertical_)]);
    for (const Layout::Line& line : l.lines) {
        const float left = (size.width - line.width) * share[int(align_)];
        // A line wider than the box stays at its left edge instead of starting outside.
        for (size_t i = line.first; left > 0 && i < line.end; ++i) l.letters[i].x += left;
    }
    setContentSize(size);
}

// Gives the lower left corner of the letter at a byte. The search leaves out the end letter, so
// that a byte past the text finds just that one. At a wrap, the place is the start of the new
// line.
Point Label::placeOf(size_t byte) const {
    const Layout& l = *layout_;
    const auto letter = std::lower_bound(l.letters.begin(), l.letters.end() - 1, byte,
                                         [](const Layout::Letter& a, size_t b) { return a.byte < b; });
    return {letter->x, l.lower(letter->line)};
}

size_t Label::byteAt(Point place) const {
    const Layout& l = *layout_;
    // Places above the text count as the first line, those below as the last.
    const float down = std::clamp((l.top - place.y) / l.pitch, 0.0f, float(l.lines.size() - 1));
    const Layout::Line& line = l.lines[size_t(down)];
    // Passes each letter whose middle lies left of the place: with letters of 10, x 14 gives the
    // second. It stops at the line's last letter, so a tap far right lands before the line feed,
    // not after it.
    size_t i = line.first;
    while (i + 1 < line.end && place.x > l.letters[i].x + l.letters[i].character.advance * fontSize_ / 2) ++i;
    return l.letters[i].byte;
}

float Label::getLineHeight() const {
    return layout_->pitch;
}

void Label::draw() {
    const float opacity = float(getOpacity()) * canvas().getOpacity();
    const Layout::Look look{canvas().getTransform(), canvas().getPixels(), getColor(),
                            uint8_t(opacity + 0.5f), fonts().getAge()};
    // The font size must be tested before arrange(), which divides by it.
    if (text_.empty() || fontSize_ <= 0 || look.opacity == 0) return;

    // At rest, letters are drawn for exactly the pixels where they stand. While the scale changes, they are
    // those for the screen's own scale, stretched.
    Layout& l = *layout_;
    const Transform now = look.pixels * look.space, before = l.look.pixels * l.look.space;
    const auto same = [](float a, float b) { return std::abs(a - b) < 1e-4f; };
    const bool plain = same(now.a, look.pixels.a) && same(now.d, look.pixels.d);
    // Compares with the scale last arranged for: the first frame at a new scale is stretched, the
    // next at the same one is sharp. Otherwise a growing label would ask for pictures of another
    // size in every frame.
    const bool atRest = plain || (now.a == before.a && now.d == before.d);
    // Turned or mirrored text can't stand on whole pixels.
    const bool upright = same(now.b, 0) && same(now.c, 0) && now.a > 0 && now.d > 0;
    const float width = now.a * fontSize_, height = now.d * fontSize_;
    const bool fits = width * height <= kMostPixels * kMostPixels && std::max(width, height) <= kWidest;
    const bool sharp = upright && atRest && fits;
    if (!l.ready || look != l.look || sharp != l.sharp) {
        // Stored first, because arrange() reads both from the layout.
        l.look = look;
        l.sharp = sharp;
        l.ready = true;
        l.arrange(fontSize_, outlineColour_, outlineWidth_);
    }
    const Quad* quads = l.quads.data();
    for (const Layout::Run& run : l.runs) {
        canvas().draw(run.page, quads, run.count, Blend::Normal);
        quads += run.count;
    }
}

// Measures without breaking lines: the widest of those that line feeds part.
float textWidth(std::string_view text, std::string_view font, float fontSize) {
    Font* measured = fonts().get(font);
    float widest = 0, pen = 0;
    for (size_t at = 0; at < text.size();) {
        const char32_t c = nextCharacter(text, at);
        pen = c == '\n' ? 0 : pen + measured->get(c).advance * fontSize;
        widest = std::max(widest, pen);
    }
    return roundUp(widest);
}

// --- bitmap label

BitmapLabel* BitmapLabel::create(const std::string& text, std::string_view fntFile) {
    return make<BitmapLabel>(text, fntFile);
}

bool BitmapLabel::init(const std::string& text, std::string_view fntFile) {
    setAnchor(0.5f, 0.5f);
    // The font must be known before the text is set, as that measures it.
    font_ = fonts().getBitmap(fntFile);
    setString(text);
    return true;
}

// Used for measuring and drawing alike, so both agree. A character the font lacks takes no room,
// and kerning then joins its neighbours. With an advance of 10 and a kerning of -2, the second
// letter stands at 8.
template <class F>
void BitmapLabel::eachLetter(const F& function) const {
    float pen = 0;
    char32_t before = 0;
    for (size_t at = 0; font_ && at < text_.size();) {
        const char32_t c = nextCharacter(text_, at);
        const BitmapFont::Character* letter = font_->get(c);
        if (!letter) continue;
        pen += font_->getKerning(before, c);
        function(*letter, pen);
        pen += letter->advance;
        before = c;
    }
}

void BitmapLabel::setString(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    float width = 0;
    // The last letter decides: its place already holds all advances and kernings before it.
    eachLetter([&width](const BitmapFont::Character& letter, float x) { width = x + letter.advance; });
    setContentSize({width, font_ && !text.empty() ? font_->getLineHeight() : 0});
}

void BitmapLabel::draw() {
    eachLetter([this](const BitmapFont::Character& letter, float x) {
        canvas().draw(letter.page, {letter.offset + Point{x, 0}, letter.part.size}, letter.part, getColor(),
                      getOpacity());
    });
}

} // namespace engine
