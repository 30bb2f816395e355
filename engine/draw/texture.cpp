/*
 * Decodes pictures, turns them into OpenGL textures and cuts frames for animations out of them. A
 * file passes through loadShared(), which takes what readAhead() began or what was kept, into a
 * texture that either has a place in a shared page or a handle of its own. Frames knows the names
 * in a sheet early, but loads the picture with the first frame that is wanted and can let it go
 * again. When the context is replaced, saveAll() has to run while the old one stands, and
 * restoreAll() once there is a new one.
 */
#include "engine/draw/texture.h"

#include "engine/base/names.h"
#include "engine/draw/pages.h"
#include "engine/draw/readahead.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/plist.h"

#include <GLES2/gl2.h>
#include <SDL_image.h>
#include <png.h>
#include <webp/decode.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <set>
#include <utility>

namespace engine {

// --- images

namespace {

constexpr std::string_view kPng = "\x89PNG"; // how such a file begins

// Straight to where it stays: fresh memory for a large picture takes about as long as reading it.
Image decode(const std::string& data) {
    Image image;
    const auto makeRoom = [&](int width, int height) {
        image = {width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
    };
    const auto* const bytes = reinterpret_cast<const uint8_t*>(data.data());
    int width = 0, height = 0;
    if (WebPGetInfo(bytes, data.size(), &width, &height)) {
        makeRoom(width, height);
        // A failure gives up the whole image, since callers tell it by a width of 0.
        if (!WebPDecodeRGBAInto(bytes, data.size(), image.pixels.data(), image.pixels.size(), 4 * width))
            return {};
    } else if (data.starts_with(kPng)) {
        png_image png{};
        // libpng refuses the structure without its version and expects the rest to be zero.
        png.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(&png, bytes, data.size())) return {};
        png.format = PNG_FORMAT_RGBA;
        makeRoom(int(png.width), int(png.height));
        if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return {};
    } else {
        // The 1 has SDL close the stream itself, also when it can't read the picture.
        SDL_Surface* const read = IMG_Load_RW(SDL_RWFromConstMem(data.data(), int(data.size())), 1);
        if (!read) return {};
        makeRoom(read->w, read->h);
        // A surface over the image's own memory, so that the blit converts straight into it;
        // freeing the surface leaves the pixels alone.
        SDL_Surface* const pixels = SDL_CreateRGBSurfaceWithFormatFrom(
            image.pixels.data(), read->w, read->h, 32, 4 * read->w, SDL_PIXELFORMAT_RGBA32);
        // With blending, the blit would multiply the colours by alpha, and the loop below would do
        // it a second time.
        SDL_SetSurfaceBlendMode(read, SDL_BLENDMODE_NONE);
        SDL_BlitSurface(read, nullptr, pixels, nullptr);
        SDL_FreeSurface(pixels);
        SDL_FreeSurface(read);
    }
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        uint8_t* const pixel = &image.pixels[i];
        const unsigned alpha = pixel[3];
        if (alpha == 255) continue;
        // Premultiplies, as the drawing expects it: 200 at an alpha of 128 becomes (25600 + 127) /
        // 255 = 100.
        for (int c = 0; c < 3; ++c) pixel[c] = uint8_t((pixel[c] * alpha + 127) / 255);
    }
    return image;
}

// What readAhead() has begun, by file; where there is no thread to spare, it is done when somebody wants it.
std::map<std::string, std::future<Image>, std::less<>>& ahead() {
    static auto& images = *new std::map<std::string, std::future<Image>, std::less<>>;
    return images;
}

Image readNow(std::string_view file) {
    if (const auto begun = ahead().find(file); begun != ahead().end()) {
        // Waits for a thread that is still at work, or decodes right here when none was started. A
        // future gives its result only once, so the entry goes.
        Image image = begun->second.get();
        ahead().erase(begun);
        return image;
    }
    const std::string data = files().read(file);
    return data.empty() ? Image() : decode(data);
}

// The latest picture, which may be wanted once more to be dyed, and what keepLoaded() keeps, by path.
struct Kept {
    // When the file has another time than this, it is read again.
    std::filesystem::file_time_type written;
    std::shared_ptr<const Image> image;
};
std::map<std::string, Kept>& kept() {
    static std::map<std::string, Kept>& images = *new std::map<std::string, Kept>;
    return images;
}
// The second counts the pixels in kept() and has to be set back whenever that is cleared.
size_t roomForKept = 0, sizeOfKept = 0; // bytes

// Gives the kept image when the file hasn't changed since, and otherwise reads and keeps it. The
// image is shared, so it must not be changed.
std::shared_ptr<const Image> loadShared(std::string_view file) {
    const auto load = [=] { return std::make_shared<const Image>(readNow(file)); };
    const std::string path = files().find(file);
    if (path.empty()) return load();
    std::error_code error;
    const auto written = std::filesystem::last_write_time(path, error);
    if (const auto found = kept().find(path); found != kept().end() && found->second.written == written)
        return found->second.image;
    const std::shared_ptr<const Image> image = load();
    sizeOfKept += image->pixels.size();
    // When the room is used up, all the others go and the new image stays, even if it is larger
    // than the room by itself. With a room of 0, that leaves just the latest picture.
    if (sizeOfKept > roomForKept) {
        kept().clear();
        sizeOfKept = image->pixels.size();
    }
    kept()[path] = {written, image};
    return image;
}

} // namespace

// Sets how many bytes of decoded pictures may stay and returns the limit before, so that a caller
// can put it back. What is kept already goes at once if it is too much.
size_t Image::keepLoaded(size_t bytes) {
    if (sizeOfKept > bytes) {
        kept().clear();
        sizeOfKept = 0;
    }
    return std::exchange(roomForKept, bytes);
}

Image Image::load(std::string_view file) {
    // A copy, which the caller may change without touching the kept one.
    return *loadShared(file);
}

// Reads the file itself, past what is kept or read ahead, and gives an empty image for other
// formats.
Image Image::loadPng(std::string_view file) {
    const std::string data = files().read(file);
    return data.starts_with(kPng) ? decode(data) : Image();
}

bool Image::savePng(const std::string& path) const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = uint32_t(width);
    png.height = uint32_t(height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST; // they are many, and nobody keeps them
    return png_image_write_to_file(&png, path.c_str(), 0, pixels.data(), 0, nullptr);
}

// --- textures

namespace {
// Holds every Texture from its constructor to its destructor, so that all can be saved and
// restored when the context changes.
std::set<Texture*>& living() {
    static std::set<Texture*>& textures = *new std::set<Texture*>;
    return textures;
}
} // namespace

void readAhead(std::string_view picture) {
    // There is nothing to do when the picture has been begun, is still kept, or lives as a texture
    // of that name.
    const bool isThere =
        ahead().contains(picture) || kept().contains(files().find(picture)) ||
        std::ranges::any_of(living(), [=](const Texture* texture) { return texture->getName() == picture; });
    if (isThere || !files().exists(picture)) return;
    // The file is read here, on the caller's thread; only the decoding is handed over, with the
    // data as its own copy.
    ahead().emplace(picture, std::async([data = files().read(picture)] { return decode(data); }));
}

Texture::Texture() {
    living().insert(this);
}

Texture::~Texture() {
    living().erase(this);
    // A picture in a page gives back its place there; a handle exists only for textures that stand
    // alone.
    if (page_) picturePages().remove({page_, pageX_, pageY_});
    if (handle_) glDeleteTextures(1, &handle_);
}

Texture* Texture::create(const Image& image) {
    Texture* texture = new Texture;
    texture->autorelease();
    texture->width_ = image.width;
    texture->height_ = image.height;
    texture->upload(image.pixels.data());
    return texture;
}

Texture* Texture::create(int width, int height) {
    // The vector starts out as zeros, so the texture is transparent.
    return create(Image{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)});
}

Texture* Texture::createPage(int size) {
    Texture* page = create(size, size);
    // Tells saveAll() to leave it out: a page is filled again by what stands in it.
    page->isPage_ = true;
    return page;
}

Texture* Texture::createInPage(const Image& image) {
    Texture* texture = new Texture;
    texture->autorelease();
    texture->width_ = image.width;
    texture->height_ = image.height;
    const PicturePages::Place place = picturePages().add(image);
    texture->page_ = place.page;
    texture->pageX_ = place.x;
    texture->pageY_ = place.y;
    // Too large for a page, so it gets a texture of its own.
    if (!place.page) texture->upload(image.pixels.data());
    return texture;
}

// Sends all the pixels, width * height * 4 bytes, to a new handle or to the one there is.
void Texture::upload(const uint8_t* pixels) {
    if (!handle_) glGenTextures(1, &handle_);
    glBindTexture(GL_TEXTURE_2D, handle_);
    // OpenGL ES 2 shows textures whose sides aren't powers of two only with clamped edges and
    // without mipmaps.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    // Has to agree with the linear filter set above, or bind() would leave out a change that is
    // needed.
    exact_ = false;
    isSolid_ = true;
    // Stops at the first pixel that isn't fully opaque.
    for (size_t i = 0; i < size_t(width_) * size_t(height_) && isSolid_; ++i)
        isSolid_ = pixels[4 * i + 3] == 255;
    changed();
}

void Texture::bind(bool exact) const {
    glBindTexture(GL_TEXTURE_2D, handle_);
    // The filter belongs to the texture and stays with it, so it is set only when the other one is
    // wanted.
    if (exact == exact_) return;
    exact_ = exact;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, exact ? GL_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, exact ? GL_NEAREST : GL_LINEAR);
}

void Texture::update(const Image& image, int x, int y) {
    glBindTexture(GL_TEXTURE_2D, handle_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    image.pixels.data());
    // Only a part is seen here, so the whole is no longer taken to be opaque.
    isSolid_ = false;
    changed();
}

// OpenGL ES can't read a texture directly, so it is hung into a framebuffer made for the purpose.
// The binding from before is put back, as this may happen in the middle of drawing into a target.
Image Texture::read() const {
    Image image{width_, height_, std::vector<uint8_t>(size_t(width_) * size_t(height_) * 4)};
    const Texture* const drawn = getPage();
    GLint before = 0;
    GLuint framebuffer = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, drawn->handle_, 0);
    // In a page, only the picture's own rectangle is read.
    glReadPixels(pageX_, pageY_, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
    glDeleteFramebuffers(1, &framebuffer);
    return image;
}

void Texture::saveAll() {
    if (!glGetString(GL_VERSION)) return; // the context went earlier, and what was saved then is still good
    for (Texture* texture : living()) {
        // Pictures with a name can be loaded from their file again; what was drawn or made in
        // memory exists nowhere else.
        const bool isDrawn = texture->name_.empty() && !texture->isPage_;
        if (isDrawn && texture->getPage()->handle_) texture->saved_ = texture->read();
    }
}

void Texture::restoreAll() {
    // Where the old context still stands, so do its pictures; a new one knows none of them.
    for (Texture* texture : living()) {
        glDeleteTextures(1, &texture->handle_);
        // Makes upload() ask for a new handle.
        texture->handle_ = 0;
    }
    glFinish(); // or the driver keeps them as long as it may still draw with them
    // First the textures with handles, pages among them, because the pictures of the second round
    // are drawn into those pages. One round wouldn't do, as the set is in no useful order.
    for (Texture* texture : living()) {
        if (texture->page_) continue;
        Image image = texture->name_.empty() ? std::move(texture->saved_) : Image::load(texture->name_);
        texture->saved_ = {};
        // Upload reads exactly this many bytes. Pages have nothing saved and come back
        // transparent, and so does a picture whose file has gone.
        image.pixels.resize(size_t(texture->width_) * size_t(texture->height_) * 4);
        texture->upload(image.pixels.data());
    }
    for (Texture* texture : living()) {
        if (!texture->page_) continue;
        const Image image = texture->name_.empty() ? std::move(texture->saved_) : Image::load(texture->name_);
        texture->saved_ = {};
        // Without an image, its place in the page stays transparent.
        if (image.width > 0) picturePages().draw({texture->page_, texture->pageX_, texture->pageY_}, image);
    }
}

void Texture::dropSaved() {
    for (Texture* texture : living()) texture->saved_ = {};
}

struct Textures::Impl {
    NameMap<Ref<Texture>> byName; // a missing picture is remembered as nothing, so that it is told only once
};

Textures::Textures() : impl_(std::make_unique<Impl>()) {}
Textures::~Textures() = default;

Texture* Textures::load(std::string_view file) {
    // The cache holds the texture; a caller who keeps the pointer past removeUnused() has to hold
    // it as well.
    if (const auto found = impl_->byName.find(file); found != impl_->byName.end()) return found->second;
    const std::shared_ptr<const Image> image = loadShared(file);
    if (image->width == 0) {
        log("%s: no such picture", file);
        impl_->byName.emplace(file, nullptr);
        return nullptr;
    }
    Texture* texture = Texture::createInPage(*image);
    // From this name restoreAll() loads the picture again, and readAhead() sees that it is there.
    texture->name_ = file;
    impl_->byName.emplace(file, texture);
    return texture;
}

void Textures::removeUnused() {
    // Letting go of a future from std::async waits for its thread, so this may take as long as the
    // decoding that is still under way.
    ahead().clear(); // nobody has come for them
    // Comes before the textures, since spare frames still hold theirs.
    frames().removeSpare();
    // One owner means that only this map holds it. Entries for missing pictures stay.
    std::erase_if(impl_->byName,
                  [](const auto& entry) { return entry.second && entry.second->getOwners() == 1; });
}

void Textures::clear() {
    impl_->byName.clear();
}

size_t Textures::count() const {
    return size_t(
        std::ranges::count_if(impl_->byName, [](const auto& entry) { return entry.second != nullptr; }));
}

// --- frames and sheets

Frame* Frame::create(Texture* texture, Rect rect) {
    Frame* frame = new Frame;
    frame->autorelease();
    frame->texture_ = texture;
    frame->rect_ = rect;
    frame->size_ = rect.size;
    return frame;
}

Frame* Frame::create(Texture* texture) {
    return create(texture, {{}, texture->getSize()});
}

struct Frames::Impl {
    struct Sheet {
        std::vector<std::string> names;
        uint64_t seen = 0; // the last look at which it was in use; 0: its pictures have gone, or not come yet
        Json::Value list;  // as read from the file, until the pictures come
    };
    struct Entry {
        Ref<Frame> frame; // nothing while its sheet's pictures aren't there
        // Points into the key in sheets, so the sheet's entry has to stay as long as this one.
        std::string_view sheet;
    };
    NameMap<Entry> byName;
    NameMap<Sheet> sheets;
    // Starts at 1, because 0 in a sheet says that it isn't loaded.
    uint64_t looks = 1;

    // How much memory a sheet takes that nobody holds but the caches, and 0 for one that is in use.
    size_t sizeOfSpare(std::string_view name, const Sheet& sheet) const {
        std::map<const Texture*, int> held;
        for (const std::string& part : sheet.names) {
            const Entry& entry = byName.find(part)->second;
            // Another sheet has the same name and has taken it over, so the frame isn't counted
            // here.
            if (!entry.frame || entry.sheet != name) continue;
            // One owner is byName; a second is somebody who uses the frame.
            if (entry.frame->getOwners() > 1) return 0;
            ++held[entry.frame->getTexture()];
        }
        size_t size = 0;
        for (const auto& [texture, frames] : held) {
            // Each frame holds the texture once, and Textures once more if it has a name. For 30
            // frames of a named picture 31 owners are expected; a 32nd means that it is in use.
            if (texture->getOwners() > frames + !texture->getName().empty()) return 0;
            size += 4 * size_t(texture->getSize().width) * size_t(texture->getSize().height);
        }
        return size;
    }

    void load(std::string_view plist);

    void drop(std::string_view name, Sheet& sheet) {
        for (const std::string& part : sheet.names) {
            // The name stays without its frame, so get() still finds it and loads the sheet anew.
            if (Entry& entry = byName.find(part)->second; entry.sheet == name) entry.frame = nullptr;
        }
        sheet.seen = 0;
    }
};

Frames::Frames() : impl_(std::make_unique<Impl>()) {}
Frames::~Frames() = default;

namespace {

// A part that the packer laid on its side, stood up again in a texture of its own.
Texture* upright(const Image& sheet, int left, int top, int width, int height) {
    Image image{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Height and width have changed places in the sheet. A part 3 wide and 2 high at (10,
            // 20) covers columns 10 and 11 there, and its upper left pixel comes from (11, 20).
            const int fromX = left + height - 1 - y, fromY = top + x;
            // What would lie outside the sheet stays transparent.
            if (fromX >= sheet.width || fromY >= sheet.height) continue;
            std::copy_n(sheet.at(fromX, fromY), 4,
                        &image.pixels[4 * (size_t(y) * size_t(width) + size_t(x))]);
        }
    }
    return Texture::create(image);
}

} // namespace

// The picture comes with the first frame that somebody wants.
void Frames::loadSheet(std::string_view plist) {
    const auto [known, isNew] = impl_->sheets.try_emplace(std::string(plist));
    if (!isNew) return;
    Json::Value& list = known->second.list = loadPropertyList(plist);
    if (!list.isObject() || !list["frames"].isObject()) return;
    // From here on get() finds these names. One that stands in two sheets goes to the sheet that
    // came last.
    for (const std::string& name : list["frames"].getMemberNames())
        impl_->byName[name] = {nullptr, known->first};
}

void Frames::Impl::load(std::string_view plist) {
    const auto known = sheets.find(plist);
    Sheet& loaded = known->second;
    if (loaded.seen) return;
    // Set before the picture is there, so that a sheet whose picture is missing isn't tried again
    // with each frame.
    loaded.seen = looks;
    loaded.names.clear();
    // The list that loadSheet() read serves once and is then freed; after a drop() the file is
    // read again.
    const Json::Value sheet = loaded.list ? std::exchange(loaded.list, {}) : loadPropertyList(plist);

    // Packers write two forms with the same content; older ones leave the texture's name out.
    const Json::Value& about = sheet["metadata"];
    std::string picture = about.isObject() ? about["textureFileName"].asString() : "";
    // "combat.plist" then stands for "combat.png".
    if (picture.empty()) picture = std::string(plist.substr(0, plist.rfind('.'))) + ".png";
    Texture* texture = textures().load(picture);
    if (!texture || !sheet["frames"].isObject()) return;

    Image turned; // decoded once more only for sheets with parts on their side
    for (const std::string& name : sheet["frames"].getMemberNames()) {
        const Json::Value& row = sheet["frames"][name];
        const auto text = [&row](const char* one, const char* other) {
            const Json::Value& value = row.isMember(one) ? row[one] : row[other];
            return value.isString() ? numbersIn(value.asString()) : std::vector<float>();
        };
        const std::vector<float> rect = text("frame", "textureRect"), offset = text("offset", "spriteOffset"),
                                 size = text("sourceSize", "spriteSourceSize");
        if (rect.size() != 4) {
            log("%s: %s has no place", plist, name);
            continue;
        }
        const bool onItsSide = row["rotated"].asBool() || row["textureRotated"].asBool();
        Frame* frame = nullptr;
        if (onItsSide) {
            // Decoded for the first such part and used for all that follow.
            if (turned.width == 0) turned = Image::load(picture);
            // The sheet gives width and height as they are when the part stands upright.
            frame = Frame::create(upright(turned, int(rect[0]), int(rect[1]), int(rect[2]), int(rect[3])));
        } else {
            frame = Frame::create(texture, {rect[0], rect[1], rect[2], rect[3]});
        }
        if (offset.size() == 2) frame->offset_ = {offset[0], offset[1]};
        // The size before the empty edges were cut off; without it, the size of the part itself
        // stays.
        if (size.size() == 2) frame->size_ = {size[0], size[1]};
        byName[name] = {frame, known->first};
        loaded.names.push_back(name);
    }
}

// Drops the sheets that nobody uses, beginning with those unused for longest, until the rest takes
// no more than the given bytes.
void Frames::removeSpare(size_t kept) {
    ++impl_->looks;
    struct Spare {
        uint64_t seen;
        size_t size;
        const std::string* name;
    };
    std::vector<Spare> spare;
    for (auto& [name, sheet] : impl_->sheets) {
        if (!sheet.seen) continue;
        // A size of 0 means in use, and the sheet is marked as seen at this look. A spare one
        // keeps its old number, which tells how long it has been idle.
        if (const size_t size = impl_->sizeOfSpare(name, sheet))
            spare.push_back({sheet.seen, size, &name});
        else
            sheet.seen = impl_->looks;
    }
    // The sheets used last come first, and so have the best chance to stay.
    std::ranges::sort(spare, std::greater(), &Spare::seen);
    size_t size = 0;
    for (const Spare& sheet : spare) {
        // Dropped sheets count as well: with room for 10 MB and sheets of 6, 5 and 3 MB the first
        // stays, and both others go, at sums of 11 and 14.
        size += sheet.size;
        if (size > kept) impl_->drop(*sheet.name, impl_->sheets.find(*sheet.name)->second);
    }
}

Frame* Frames::get(std::string_view name) {
    if (const auto found = impl_->byName.find(name); found != impl_->byName.end()) {
        if (!found->second.frame) impl_->load(found->second.sheet);
        // Still nothing when the sheet's picture couldn't be loaded.
        return found->second.frame;
    }
    // A name from no sheet is taken as a picture file, and each call makes a new frame of the
    // whole of it.
    Texture* texture = textures().load(name);
    return texture ? Frame::create(texture) : nullptr;
}

void Frames::clear() {
    // The entries point into the keys of the sheets, so they go first.
    impl_->byName.clear();
    impl_->sheets.clear();
}

// --- animations

Animation* Animation::create(float delay) {
    Animation* animation = new Animation;
    animation->autorelease();
    animation->delay_ = delay;
    return animation;
}

Animation* Animation::create(std::string_view pattern, int first, int last, float delay) {
    Animation* animation = create(delay);
    // The last number is included: 1 to 8 asks for eight frames.
    for (int i = first; i <= last; ++i) animation->add(format(pattern, i));
    return animation;
}

void Animation::add(std::string_view name) {
    add(frames().get(name));
}

Textures& textures() {
    // Never destroyed, so the end of the process doesn't delete textures after their context has
    // gone.
    static Textures& textures = *new Textures;
    return textures;
}

Frames& frames() {
    static Frames& frames = *new Frames;
    return frames;
}

} // namespace engine
