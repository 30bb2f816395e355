/*
 * Turns characters into pictures that texts can draw, with FreeType for outline fonts and from
 * ".fnt" files for bitmap fonts. A Font asks its faces in turn and remembers what it learns of
 * each character; Fonts::draw() takes that answer, renders it at the wanted size and keeps the
 * result in a shared page. When the pages are full the oldest is emptied, so a Glyph may be kept
 * only as long as getAge() stays the same.
 */
#include "engine/draw/font.h"

#include "engine/base/names.h"
#include "engine/system/files.h"
#include "engine/system/log.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <charconv>

namespace engine {

namespace {

constexpr char kRegular[] = "text-regular.otf", kBold[] = "text-bold.otf";
constexpr int kPageSize = 1024;
// A page takes 1024 * 1024 * 4 bytes, so eight of them come to 32 MB.
constexpr size_t kMostPages = 8;
constexpr int kBorder = 1; // transparent, so that neighbours don't show when the text is stretched

FT_Library library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// Whole 64ths of a pixel, rounded to the nearest: 12.5 pixels become 800.
int fixed(float pixels) { // FreeType's unit
    return int(std::lround(pixels * 64));
}

} // namespace

class Face : public Object {
public:
    bool init(std::string_view file) {
        // FreeType maps the file: of several megabytes only what is drawn gets into memory.
        const std::string path = files().find(file);
        // Fonts that hold nothing but bitmaps are refused, since look() divides by units_per_EM
        // and render() needs outlines.
        const bool opened =
            !path.empty() && FT_New_Face(library(), path.c_str(), 0, &face) == 0 && FT_IS_SCALABLE(face);
        if (!opened) log("%s: no such font", file);
        return opened;
    }
    ~Face() override {
        if (face) FT_Done_Face(face);
    }

    FT_Face face = nullptr;
    // Stands for the face in the keys of the glyph cache. Unlike an address, it isn't used again
    // after a face has gone.
    const uint32_t id = ++made_;

private:
    static uint32_t made_;
};
uint32_t Face::made_ = 0;

// --- fonts

const Font::Character& Font::get(char32_t code) {
    static constexpr Character kNothing;
    // 0x1100 blocks of 256 reach to 0x10FFFF, the last code point of Unicode; what lies above has
    // no block.
    if (code >= known_.size() * 256) return kNothing;
    auto& block = known_[code / 256];
    // A block is looked up as a whole when the first of its characters is wanted: U+4E2D fills
    // block 0x4E and is entry 0x2D there. Blocks are not replaced later, so the reference holds as
    // long as the font.
    if (!block) {
        block = std::make_unique<std::array<Character, 256>>();
        for (uint32_t i = 0; i < 256; ++i) (*block)[i] = look(char32_t(code / 256 * 256 + i));
    }
    return (*block)[code % 256];
}

// Takes the first face that has the character. Without one, the last face is left with glyph 0,
// which is FreeType's picture for a missing character.
Font::Character Font::look(char32_t code) const {
    if (code == '\t') code = ' ';
    if (isInvisible(code) || faces_.empty()) return {};
    const Face* face = faces_.back(); // its empty box stands for what no font has
    uint32_t glyph = 0;
    for (const Ref<Face>& asked : faces_) {
        glyph = FT_Get_Char_Index(asked->face, code);
        if (glyph == 0) continue;
        face = asked;
        break;
    }
    // A mark that no face has is left out, or an empty box would stand beside its letter.
    if (glyph == 0 && isMark(code)) return {};
    FT_Fixed advance = 0;
    FT_Get_Advance(face->face, glyph, FT_LOAD_NO_SCALE, &advance);
    // Unscaled advances are in the units of the font: 600 in a face with 1000 to the em gives 0.6
    // of the font size.
    return {face, glyph, float(advance) / float(face->face->units_per_EM)};
}

// --- pages

namespace {

// Rows of characters of about the same height.
struct Page {
    // The first character decides the height; filled is the x at which the next one goes.
    struct Row {
        int y, height, filled;
    };
    Ref<Texture> texture = Texture::createPage(kPageSize);
    std::vector<Row> rows;

    bool place(int width, int height, int& x, int& y) {
        Row* best = nullptr;
        for (Row& row : rows) {
            // Limits the waste: a character 20 high goes into rows from 20 to 27 high, and of
            // those with room the lowest wins.
            const bool fits = row.height >= height && row.height <= height + height / 4 + 2;
            if (fits && row.filled + width <= kPageSize && (!best || row.height < best->height)) best = &row;
        }
        if (!best) {
            const int top = rows.empty() ? 0 : rows.back().y + rows.back().height;
            // Nothing has been changed yet at this point, so the caller can go on to another page.
            if (width > kPageSize || top + height > kPageSize) return false;
            best = &rows.emplace_back(Row{top, height, 0});
        }
        x = best->filled;
        y = best->y;
        best->filled += width;
        return true;
    }
};

struct Key {
    uint64_t what, size;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    size_t operator()(const Key& key) const {
        // The shift brings the upper half of the product down, as hash tables tend to use the low
        // bits.
        const uint64_t mixed = (key.what ^ key.size * 0x9E3779B97F4A7C15) * 0xD6E8FEB86659FD93;
        return mixed ^ mixed >> 32;
    }
};

} // namespace

struct Fonts::Impl {
    NameMap<Ref<Font>> fonts;
    NameMap<Ref<Face>> faces;
    NameMap<Ref<BitmapFont>> bitmaps;
    // Glyphs with nothing to see are kept as well, so that they aren't rendered again each time.
    std::unordered_map<Key, Glyph, KeyHash> glyphs;
    std::vector<Page> pages;
    size_t oldest = 0;

    Face* face(std::string_view file) {
        auto found = faces.find(file);
        // Whatever comes of the first try is kept, also nothing, so a file is opened only once.
        if (found == faces.end()) found = faces.emplace(file, make<Face>(file)).first;
        return found->second;
    }

    // A free place in a page; when all are full, the oldest is emptied.
    Page& place(int width, int height, int& x, int& y, unsigned& age) {
        for (Page& page : pages) {
            if (page.place(width, height, x, y)) return page;
        }
        Page* page = nullptr;
        if (pages.size() < kMostPages) {
            page = &pages.emplace_back();
        } else {
            page = &pages[oldest];
            page->texture->retain();
            page->texture->autorelease(); // texts of this frame still show it
            // Has to come before the page is replaced, as its glyphs are found by the old texture.
            std::erase_if(glyphs, [page](const auto& entry) { return entry.second.page == page->texture; });
            *page = Page();
            oldest = (oldest + 1) % kMostPages;
            // This is the age of Fonts: whoever keeps glyphs sees from it that they must be asked
            // for again.
            ++age;
        }
        // Can't fail in a fresh page, because keep() has turned away what is larger than one.
        page->place(width, height, x, y);
        return *page;
    }

    // Loads the outline, grows it if wanted, turns it into a bitmap and hands that to keep().
    // Width, height and outline are in 64ths of a pixel.
    Glyph render(const Font::Character& character, int width, int height, int quarters, int outline,
                 unsigned& age) {
        const FT_Face face = character.face->face;
        // At 72 dots per inch a point is a pixel, so the size counts pixels.
        FT_Set_Char_Size(face, width, height, 72, 72);
        FT_Glyph drawn = nullptr;
        // Bitmaps inside the font are passed over, since the stroker can work on outlines only.
        if (FT_Load_Glyph(face, character.glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0 ||
            FT_Get_Glyph(face->glyph, &drawn) != 0) {
            return {};
        }
        if (outline > 0) {
            FT_Stroker stroker;
            FT_Stroker_New(library(), &stroker);
            FT_Stroker_Set(stroker, outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            // Takes the outer border alone, which gives the whole letter grown by the radius and
            // not a hollow ring. The glyph it came from is freed here.
            FT_Glyph_StrokeBorder(&drawn, stroker, false, true);
            FT_Stroker_Done(stroker);
        }
        // A quarter of a pixel is 16 of 64 parts: 3 quarters move the outline by 48, or 0.75
        // pixels.
        FT_Vector shift{quarters * 16, 0};
        Glyph glyph;
        // On success the bitmap takes the place of the outline, which is freed; on failure the
        // outline stays. Either way one glyph is left to free below.
        if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, &shift, true) == 0) {
            const auto* picture = reinterpret_cast<FT_BitmapGlyph>(drawn);
            glyph = keep(picture->bitmap, age);
            // The corner moves out with the border: left 2 and top 15 become 1 and 16, as y points
            // up.
            glyph.left = int16_t(picture->left - kBorder);
            glyph.top = int16_t(picture->top + kBorder);
        }
        FT_Done_Glyph(drawn);
        return glyph;
    }

    Glyph keep(const FT_Bitmap& bitmap, unsigned& age) {
        Image image{int(bitmap.width) + 2 * kBorder, int(bitmap.rows) + 2 * kBorder, {}};
        // A space has no bitmap, so it takes no place and comes back without a page.
        if (bitmap.width == 0 || image.width > kPageSize || image.height > kPageSize) return {};
        image.pixels.resize(size_t(image.width) * size_t(image.height) * 4);
        for (int y = 0; y < int(bitmap.rows); ++y) {
            // Rows are pitch bytes apart, which may be more than the width.
            const uint8_t* from = bitmap.buffer + y * bitmap.pitch;
            uint8_t* to = &image.pixels[size_t((y + kBorder) * image.width + kBorder) * 4];
            // White, premultiplied by the coverage: 128 is written as 128, 128, 128, 128.
            for (unsigned x = 0; x < bitmap.width; ++x, to += 4) std::fill_n(to, 4, from[x]);
        }
        Glyph glyph{nullptr, 0, 0, int16_t(image.width), int16_t(image.height)};
        int x = 0, y = 0;
        Page& page = place(image.width, image.height, x, y, age);
        page.texture->update(image, x, y);
        glyph.page = page.texture;
        glyph.x = int16_t(x);
        glyph.y = int16_t(y);
        return glyph;
    }
};

Fonts::Fonts() : impl_(std::make_unique<Impl>()) {}
Fonts::~Fonts() = default;

// Finds or puts together the font for a name. The faces go from the most to the least wanted, and
// each character is later taken from the first that has it.
Font* Fonts::get(std::string_view name) {
    if (const auto found = impl_->fonts.find(name); found != impl_->fonts.end()) return found->second;
    Font* font = new Font;
    font->autorelease();
    const auto add = [this, font](std::string_view file) {
        auto& faces = font->faces_;
        Face* face = impl_->face(file);
        // A face is asked once only: the name "text-bold.otf" would otherwise bring the bold face
        // in twice.
        if (face && std::find(faces.begin(), faces.end(), face) == faces.end()) faces.push_back(face);
    };
    const bool isFile = files().exists(name);
    if (isFile) add(name);
    // "Verdana-Bold" gets the bold face and then the regular one, "Verdana" the regular one alone.
    // A file comes before both.
    if (isFile || name.find("Bold") != name.npos) add(kBold);
    add(kRegular);
    if (!font->faces_.empty()) {
        const FT_Face first = font->faces_.front()->face;
        font->ascent_ = float(first->ascender) / float(first->units_per_EM);
        // FreeType counts the descender down from the baseline as negative: -240 of 1000 units
        // becomes 0.24.
        font->descent_ = -float(first->descender) / float(first->units_per_EM);
    }
    impl_->fonts.emplace(name, font);
    return font;
}

BitmapFont* Fonts::getBitmap(std::string_view file) {
    auto found = impl_->bitmaps.find(file);
    if (found == impl_->bitmaps.end()) found = impl_->bitmaps.emplace(file, make<BitmapFont>(file)).first;
    return found->second;
}

Glyph Fonts::draw(const Font::Character& character, Size size, int quarters, float outline) {
    const int width = fixed(size.width), height = fixed(size.height), grown = fixed(outline);
    // Sizes that round to zero 64ths have nothing to show.
    if (!character.face || width <= 0 || height <= 0) return {};
    // From the top: 16 bits for the face, 14 for the outline, 2 for the quarters, 32 for the
    // glyph. So quarters must be 0 to 3, and outlines are told apart below 256 pixels (16384 /
    // 64).
    const Key key{uint64_t(character.face->id) << 48 | uint64_t(grown & 0x3FFF) << 34 |
                      uint64_t(quarters) << 32 | character.glyph,
                  uint64_t(width) << 32 | uint64_t(height)};
    if (const auto found = impl_->glyphs.find(key); found != impl_->glyphs.end()) return found->second;
    // Rendering may empty a page and erase entries, so the new one is added only afterwards.
    const Glyph glyph = impl_->render(character, width, height, quarters, grown, age_);
    impl_->glyphs.emplace(key, glyph);
    return glyph;
}

void Fonts::clearPages() {
    impl_->glyphs.clear();
    impl_->pages.clear();
    // Pages are added from the front again, so the first is once more the oldest.
    impl_->oldest = 0;
    ++age_;
}

void Fonts::clear() {
    // Called for the new age; the fresh Impl then drops fonts and faces too. A Font that is still
    // held elsewhere keeps its own faces.
    clearPages();
    impl_ = std::make_unique<Impl>();
}

Fonts& fonts() {
    static Fonts& fonts = *new Fonts; // lives as long as the process
    return fonts;
}

// --- bitmap fonts

namespace {

// One line of a ".fnt" file: its kind, then "name=value" pairs, with quotes around texts.
struct FontLine {
    std::string_view kind, rest;

    // Holds views into the line, whose text has to outlive it.
    explicit FontLine(std::string_view line) {
        kind = line.substr(0, line.find(' '));
        rest = line.substr(kind.size());
    }
    std::string_view text(std::string_view name) const {
        for (size_t at = 0; (at = rest.find(name, at)) != rest.npos; at += name.size()) {
            const size_t equals = at + name.size();
            // Only whole names count: "x" is also found in "xoffset", but no "=" follows it there.
            if (at == 0 || rest[at - 1] != ' ' || equals >= rest.size() || rest[equals] != '=') continue;
            const bool quoted = rest.substr(equals + 1).starts_with('"');
            const size_t start = equals + 1 + quoted;
            // Without a closing quote or space the value runs to the end of the line, as substr()
            // cuts the count down.
            return rest.substr(start, rest.find(quoted ? '"' : ' ', start) - start);
        }
        return {};
    }
    int number(std::string_view name) const {
        const std::string_view value = text(name);
        int result = 0;
        // Leaves 0 when the name is missing or no number follows; of "12.5" it takes 12.
        std::from_chars(value.data(), value.data() + value.size(), result);
        return result;
    }
};

} // namespace

bool BitmapFont::init(std::string_view file) {
    const std::string content = files().read(file);
    std::unordered_map<int, Texture*> pages;
    for (size_t at = 0; at < content.size();) {
        // Between "\r" and "\n" lies an empty line, which matches none of the kinds.
        const size_t end = std::min(content.find_first_of("\r\n", at), content.size());
        const FontLine line(std::string_view(content).substr(at, end - at));
        at = end + 1;
        const auto number = [&line](const char* name) { return float(line.number(name)); };
        if (line.kind == "common") {
            lineHeight_ = number("lineHeight");
        } else if (line.kind == "page") {
            pages[line.number("id")] = textures().load(line.text("file"));
        } else if (line.kind == "char") {
            Character& character = characters_[char32_t(line.number("id"))];
            // The "page" lines have to come first: an id not yet read gives a character without a
            // texture.
            character.page = pages[line.number("page")];
            character.part = {number("x"), number("y"), number("width"), number("height")};
            // The file counts down from the top of the line, texts count up from its lower edge:
            // with a line of 40, a yoffset of 8 and a height of 20, the picture starts 12 above
            // it. So "common" has to come before the characters.
            character.offset = {number("xoffset"), lineHeight_ - number("yoffset") - number("height")};
            character.advance = number("xadvance");
        } else if (line.kind == "kerning") {
            kernings_[uint64_t(line.number("first")) << 32 | uint32_t(line.number("second"))] =
                number("amount");
        }
    }
    if (characters_.empty()) log("%s: no such font", file);
    return !characters_.empty();
}

const BitmapFont::Character* BitmapFont::get(char32_t code) const {
    const auto found = characters_.find(code);
    return found == characters_.end() ? nullptr : &found->second;
}

float BitmapFont::getKerning(char32_t first, char32_t second) const {
    const auto found = kernings_.find(uint64_t(first) << 32 | second);
    return found == kernings_.end() ? 0 : found->second;
}

} // namespace engine
