// Pictures in memory: decoded images, textures, the cut-outs of sheets, and the two caches that keep them by
// name.
#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// 8-bit RGBA, colours premultiplied by alpha, row 0 on top. What cannot be read gives 0 x 0.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    static Image load(std::string_view file);    // PNG, JPEG or WebP
    static Image loadPng(std::string_view file); // anything else reads as 0 x 0
    const uint8_t* at(int x, int y) const { return &pixels[4 * (size_t(y) * size_t(width) + size_t(x))]; }
    bool savePng(const std::string& path) const; // quickly: the file is large

    // For tests, which load the same pictures again and again: keeps them decoded, up to so many bytes.
    // Returns how many it were before.
    static size_t keepLoaded(size_t bytes);
};

class Texture : public Object {
public:
    static Texture* create(const Image& image);
    static Texture* create(int width, int height); // transparent, to draw into
    static Texture* createPage(int size);          // the same, for many small things that are drawn together
    static Texture*
    createInPage(const Image& image); // small ones share a page; for pictures that never change
    ~Texture() override;

    Size getSize() const { return {float(width_), float(height_)}; }
    const std::string& getName() const { return name_; } // the file, empty for others

    void update(const Image& image, int x = 0, int y = 0); // replaces a part
    unsigned getHandle() const { return handle_; }
    void bind(bool exact) const; // to draw with; exact: pixel by pixel, which costs far less than smoothly
    bool isSolid() const { return isSolid_; } // a picture without a transparent pixel

    // Of what any texture shows; whoever draws into one tells it.
    static void changed() { ++changes_; }
    static uint64_t getChanges() { return changes_; }

    // Small pictures live in a page with others: where, and which texture that is.
    const Texture* getPage() const { return page_ ? page_.get() : this; }
    Point getPlaceInPage() const { return {float(pageX_), float(pageY_)}; }
    bool isPage() const { return isPage_; }

    // Around the loss of the drawing context: what no file holds is kept in memory until it is back, or has
    // stayed after all.
    static void saveAll();
    static void restoreAll();
    static void dropSaved();

private:
    friend class Textures;
    Texture();
    void upload(const uint8_t* pixels);
    Image read() const;

    std::string name_;
    Image saved_;
    unsigned handle_ = 0;
    int width_ = 0, height_ = 0;
    Ref<Texture> page_;
    int pageX_ = 0, pageY_ = 0;
    bool isPage_ = false, isSolid_ = false;
    mutable bool exact_ = false;
    inline static uint64_t changes_ = 0;
};

// A rectangle of a texture under a name of its own; what a sheet trimmed off is remembered.
class Frame : public Object {
public:
    static Frame* create(Texture* texture, Rect rect); // y from the top
    static Frame* create(Texture* texture);

    Texture* getTexture() const { return texture_; }
    const Rect& getRect() const { return rect_; } // in the texture, y from the top
    Size getSize() const { return size_; }        // before trimming
    Point getOffset() const { return offset_; }   // of the kept part's centre from the whole's, y up

private:
    friend class Frames;
    Ref<Texture> texture_;
    Rect rect_;
    Size size_;
    Point offset_;
};

// By file name. What nobody else holds goes with removeUnused().
class Textures {
public:
    Texture* load(std::string_view file); // nothing when missing or broken
    void removeUnused();                  // what no sprite, frame or animation holds; cheap
    void clear();
    size_t count() const;

    Textures();
    ~Textures();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

// The cut-outs of all loaded sheets, by name. Sheets that nobody shows any more stay at hand, but not all of
// them: those that went come back when one of their frames is wanted.
class Frames {
public:
    static constexpr size_t kMostSpare = 24'000'000; // bytes

    void loadSheet(std::string_view plist);     // its picture comes with the first frame wanted
    void removeSpare(size_t kept = kMostSpare); // the longest unused first; cheap
    Frame* get(std::string_view name); // from a sheet, else the picture file of that name, else nothing
    void clear();

    Frames();
    ~Frames();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

// Frames shown one after the other; one animation can play on many sprites at once.
class Animation : public Object {
public:
    static Animation* create(float delay);
    // "walk_%d.png" from first to last, missing ones skipped.
    static Animation* create(std::string_view pattern, int first, int last, float delay);

    void add(Frame* frame) {
        if (frame) frames_.push_back(frame);
    }
    void add(std::string_view name);
    const std::vector<Ref<Frame>>& getFrames() const { return frames_; }
    float getDuration() const { return delay_ * float(frames_.size()); }

private:
    std::vector<Ref<Frame>> frames_;
    float delay_ = 0;
};

Textures& textures();
Frames& frames();

} // namespace engine
