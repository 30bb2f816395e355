// TrueType fonts, and the pages that their drawn characters share.
//
// A character is drawn in white the first time that a text shows it, once for each size in pixels. So a
// screen full of text uses a few textures, and a new text makes none.
#pragma once

#include "engine/base/characters.h"
#include "engine/draw/texture.h"

#include <array>
#include <unordered_map>

namespace engine {

class Face; // one font file

// A font as texts see it: what the file itself lacks comes from the text fonts, which have the Chinese
// characters. Lengths are parts of the font size.
class Font : public Object {
public:
    struct Character {
        const Face* face = nullptr; // none: nothing to see
        uint32_t glyph = 0;
        float advance = 0;
    };
    const Character& get(char32_t code);
    float getAscent() const { return ascent_; } // above and below the baseline
    float getDescent() const { return descent_; }

private:
    friend class Fonts;
    Character look(char32_t code) const;

    std::vector<Ref<Face>> faces_; // in the order in which they are asked
    float ascent_ = 0.96f, descent_ = 0.24f;
    std::array<std::unique_ptr<std::array<Character, 256>>, 0x1100> known_;
};

// A character in a page.
struct Glyph {
    Texture* page = nullptr; // none: nothing to see
    int16_t x = 0, y = 0, width = 0, height = 0;
    int16_t left = 0, top = 0; // from the pen to its upper left corner; y up
};

// Characters with pictures of their own, from the text files (".fnt") that bitmap-font generators write.
class BitmapFont : public Object {
public:
    struct Character {
        Ref<Texture> page;
        Rect part;    // y from the top
        Point offset; // of the lower left corner from the pen at the line's lower edge
        float advance = 0;
    };
    bool init(std::string_view file);
    const Character* get(char32_t code) const; // nothing when there is none
    float getKerning(char32_t first, char32_t second) const;
    float getLineHeight() const { return lineHeight_; }

private:
    std::unordered_map<char32_t, Character> characters_;
    std::unordered_map<uint64_t, float> kernings_;
    float lineHeight_ = 0;
};

class Fonts {
public:
    Font* get(std::string_view name); // a file, or a name such as "Verdana-Bold"; there is always an answer
    BitmapFont* getBitmap(std::string_view file); // nothing when missing or broken

    // The character at a font size in pixels, moved right by quarters of a pixel and grown by an outline.
    Glyph draw(const Font::Character& character, Size size, int quarters = 0, float outline = 0);

    // Another number: characters drawn before have lost their place.
    unsigned getAge() const { return age_; }
    void clearPages(); // characters are drawn again when they are next shown
    void clear();

    Fonts();
    ~Fonts();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
    unsigned age_ = 0;
};

Fonts& fonts();

} // namespace engine
