/*
 * Gathers textured quads into shared OpenGL ES draw calls and sends them when a target ends.
 * beginFrame and beginTarget push a target onto a stack, draw and fill add quads to the list of
 * the one on top, and endFrame or endTarget sends that list and pops the target. In between, cover
 * can cut away what is about to be hidden. The transform, the opacity and the unsent list of an
 * outer target are set aside by enter and given back by leave. In lasting mode endFrame sends
 * nothing when the frame equals the one that the screen shows.
 */
#include "engine/draw/canvas.h"

#include "engine/draw/softedges.h"
#include "engine/system/log.h"

#include <GLES2/gl2.h>

#include <array>
#include <cstddef>
#include <cstring>
#include <optional>
#include <string>

namespace engine {

namespace {

// With four vertices each, 16384 quads have 65536 vertices, and the highest index is 65535.
constexpr size_t kQuadsPerCall = 16384; // what 16-bit indices reach
constexpr size_t kTextures = 4;         // that one call can show: each costs time at every pixel

// The texture's number within its draw call travels in u: u + 2 x number.
constexpr char kVertexShader[] = R"(
attribute vec4 place;
attribute vec4 colour;
uniform vec4 view;
varying vec2 part;
varying vec4 tint;
varying float number;
void main() {
    gl_Position = vec4(place.xy * view.xy + view.zw, 0.0, 1.0);
    number = floor(place.z * 0.5);
    part = vec2(place.z - 2.0 * number, place.w);
    tint = colour;
})";

// For calls of 1 to kTextures textures.
std::string fragmentShader(size_t textures) {
    std::string source = R"(
precision mediump float;
varying highp vec2 part;
varying vec4 tint;
varying float number;
)";
    std::string choice = "texture2D(texture0, part)";
    // For two textures the choice becomes (number > 0.5 ? texture1 : texture0), and each further
    // one wraps it again. The halves leave room for inexact interpolation; a single texture needs
    // no comparison.
    for (size_t i = 0; i < textures; ++i) {
        source += format("uniform sampler2D texture%d;\n", i);
        if (i > 0) choice = format("(number > %d.5 ? texture2D(texture%d, part) : %s)", i - 1, i, choice);
    }
    return source + "void main() {\n    gl_FragColor = " + choice + " * tint;\n}";
}

// Clip rectangles are kept in whole pixels of the target.
struct Clip {
    int x, y, width, height;
    bool operator==(const Clip&) const = default;
};

// Rectangles that don't meet get a size of 0, as glScissor refuses negative ones: 0 to 10 and 20
// to 30 give x = 20 and a width of max(0, 10 - 20) = 0.
Clip intersect(const Clip& a, const Clip& b) {
    const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0, std::min(a.x + a.width, b.x + b.width) - x),
            std::max(0, std::min(a.y + a.height, b.y + b.height) - y)};
}

// A run of neighbouring quads in the list that one glDrawElements can draw. The places in textures
// from textureCount on are null, so that comparing whole arrays works.
struct Call {
    std::array<const Texture*, kTextures> textures;
    size_t textureCount;
    Blend blend;
    std::optional<Clip> clip;
    size_t first, count; // quads
    bool solid;          // nothing shines through any of them
    bool exact;          // all are drawn pixel by pixel

    bool operator==(const Call&) const = default;
};

// What has been drawn, and not yet been sent.
struct List {
    std::vector<Vertex> quads;
    std::vector<Call> calls;

    void clear() {
        quads.clear();
        calls.clear();
    }
    bool operator==(const List& other) const {
        return calls == other.calls && quads.size() == other.quads.size() &&
               std::memcmp(quads.data(), other.quads.data(), quads.size() * sizeof(Vertex)) == 0;
    }
};
static_assert(sizeof(Vertex) == 4 * sizeof(float) + 4); // no gaps between its parts

// Points or vertices, in any order.
template <class Corner>
bool isSeen(const Corner* c, const Rect& seen) {
    // Compares the box around the corners, so a turned quad may pass although nothing of it shows.
    // One that merely touches the edge doesn't pass.
    const auto [x0, x1] = std::minmax({c[0].x, c[1].x, c[2].x, c[3].x});
    const auto [y0, y1] = std::minmax({c[0].y, c[1].y, c[2].y, c[3].y});
    return x1 > seen.left() && x0 < seen.right() && y1 > seen.bottom() && y0 < seen.top();
}

struct Program {
    GLuint handle = 0;
    GLint view = 0;
};

GLuint compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char message[512] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        log("shader: %s", message);
    }
    return shader;
}

Program link(size_t textures) {
    Program program;
    program.handle = glCreateProgram();
    const GLuint vertex = compile(GL_VERTEX_SHADER, kVertexShader),
                 fragment = compile(GL_FRAGMENT_SHADER, fragmentShader(textures).c_str());
    glAttachShader(program.handle, vertex);
    glAttachShader(program.handle, fragment);
    // Attribute places take effect at the next link, so they are set before it. flush relies on 0
    // and 1.
    glBindAttribLocation(program.handle, 0, "place");
    glBindAttribLocation(program.handle, 1, "colour");
    glLinkProgram(program.handle);
    // This only marks the shaders; they live on while the program has them attached.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    glUseProgram(program.handle);
    program.view = glGetUniformLocation(program.handle, "view");
    // Sampler i reads texture unit i, as flush binds them. glUniform1i works on the program in
    // use, hence glUseProgram above. A program for fewer textures lacks the later samplers and
    // reports -1 for them.
    for (GLint i = 0; i < GLint(kTextures); ++i) {
        const GLint sampler = glGetUniformLocation(program.handle, format("texture%d", i).c_str());
        if (sampler >= 0) glUniform1i(sampler, i);
    }
    return program;
}

} // namespace

// The screen, or a texture that is drawn into.
struct Canvas::Target {
    Texture* texture = nullptr; // none: the screen
    float scale = 1;            // pixels for one of the scene
    Point origin;               // the scene's point at the lower left corner
    Point corner;               // the pixel that it is drawn to
    Size pixels;
    std::vector<Rect> clips;
    // What to go back to.
    List outer;
    Transform transform;
    uint64_t space = 0;
    float opacity = 1;

    Rect whole() const { return {origin, pixels * (1 / scale)}; }
    // pushClip cuts each clip to the one before it, so the last alone is enough.
    Rect area() const { return clips.empty() ? whole() : clips.back(); }
};

struct Canvas::Impl {
    std::array<Program, kTextures> programs; // by the number of textures, from one
    GLuint vertices = 0, indices = 0, framebuffer = 0;
    GLint screen = 0; // the framebuffer that the host shows
    Ref<Texture> white;

    std::vector<Target> targets;
    List list, covered; // the second keeps its room from one frame to the next
    bool watched = true;

    // What the screen shows, while it lasts.
    struct Look {
        Rect area, view;
        uint64_t changes; // of all textures until then
        bool operator==(const Look&) const = default;
    };
    std::optional<Look> shown;
    // Its texture pointers are only compared, never followed.
    List last;
    bool lasting = false;
    Rect visible; // what can be seen of the scene at the moment
    Count counting, counted;

    // flush counts what it sends, and endFrame counts a frame that it does not send, so the
    // numbers tell what was drawn in both cases.
    void count() {
        counting.calls += int(list.calls.size());
        counting.quads += int(list.quads.size() / 4);
    }

    void ready() {
        // The vertex buffer stands for everything made here: contextLost sets it to 0, and the
        // next frame or target builds it all again.
        if (vertices) return;
        log("drawn by %s", reinterpret_cast<const char*>(glGetString(GL_RENDERER)));
        for (size_t i = 0; i < kTextures; ++i) programs[i] = link(i + 1);
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &indices);
        std::vector<uint16_t> order;
        order.reserve(kQuadsPerCall * 6);
        for (size_t i = 0; i < kQuadsPerCall; ++i) {
            // The corners come as lower left, lower right, upper left, upper right, so both
            // triangles share the edge from 1 to 2. The second quad gets 4, 5, 6, 5, 7, 6.
            for (const size_t corner : {0, 1, 2, 1, 3, 2}) order.push_back(uint16_t(4 * i + corner));
        }
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order.size() * sizeof order[0]), order.data(),
                     GL_STATIC_DRAW);
        glGenFramebuffers(1, &framebuffer);
        if (!white) white = Texture::createInPage(Image{1, 1, {255, 255, 255, 255}});
    }

    // Edges are rounded, not sizes, so that neighbours meet without gap or overlap: at scale 1.5,
    // 0 to 1 and 1 to 2 become the pixels 0 to 2 and 2 to 3.
    Clip pixels(const Rect& r) const {
        const Target& target = targets.back();
        const auto x = [&](float x) {
            return int(std::lround((x - target.origin.x) * target.scale + target.corner.x));
        };
        const auto y = [&](float y) {
            return int(std::lround((y - target.origin.y) * target.scale + target.corner.y));
        };
        Clip c{x(r.left()), y(r.bottom()), 0, 0};
        c.width = std::max(0, x(r.right()) - c.x);
        c.height = std::max(0, y(r.top()) - c.y);
        // In a texture 100 pixels high, a clip at 10 with a height of 20 moves to 100 - 10 - 20 =
        // 70.
        if (target.texture)
            c.y = int(target.pixels.height) - c.y - c.height; // textures have their first row on top
        return c;
    }

    // Makes room for a quad in the last call, or in a new one. Pages of small things share a call; a large
    // picture has one for itself, where each of its pixels costs least.
    float join(const Texture* texture, Blend blend, uint8_t alpha, bool exact) {
        // The quad is counted before it is there: the caller must add exactly four vertices right
        // afterwards, or count and list no longer agree.
        const bool solid = blend == Blend::Normal && alpha == 255 && texture->isSolid();
        if (!list.calls.empty()) {
            Call& last = list.calls.back();
            // Only the last call is tried, since a quad put into an earlier one could end up below
            // things drawn before it.
            if (last.blend == blend && last.count < kQuadsPerCall && last.clip == currentClip) {
                size_t i = 0;
                while (i < last.textureCount && last.textures[i] != texture) ++i;
                const bool joins = i < last.textureCount ||
                                   (i < kTextures && texture->isPage() && last.textures[0]->isPage());
                if (joins) {
                    last.textures[i] = texture;
                    last.textureCount = std::max(last.textureCount, i + 1);
                    ++last.count;
                    // One quad that needs blending turns it on for the whole call.
                    last.solid = last.solid && solid;
                    last.exact = last.exact && exact;
                    // Steps of two, because u may be exactly 1, which steps of one would turn into
                    // 0 of the next texture. A u of 0.25 in texture 3 travels as 6.25, and the
                    // shader finds floor(3.125) = 3 again.
                    return 2 * float(i);
                }
            }
        }
        list.calls.push_back({{texture}, 1, blend, currentClip, list.quads.size() / 4, 1, solid, exact});
        return 0;
    }
    // The top target's clip in pixels; without one the scissor test is off.
    std::optional<Clip> currentClip;

    // Each pixel of the picture falls on one of the target, or there is only one.
    bool isExact(const Point* corners, const Rect& part) const {
        if (part.size == Size{1, 1}) return true;
        const Target& target = targets.back();
        const Point from = (corners[0] - target.origin) * target.scale,
                    to = (corners[3] - target.origin) * target.scale;
        // The hundredth of a pixel forgives rounding in the floats. A picture 64 wide at scale 2
        // spans 128 pixels and is not exact.
        const auto isWhole = [](float x) { return std::abs(x - std::round(x)) < 0.01f; };
        return isWhole(from.x) && isWhole(from.y) && std::abs(to.x - from.x - part.size.width) < 0.01f &&
               std::abs(to.y - from.y - part.size.height) < 0.01f && isWhole(part.origin.x) &&
               isWhole(part.origin.y);
    }

    // Must run after each change of the target stack or its clips, since draw and join read the
    // copies made here.
    void clipChanged() {
        const Target& target = targets.back();
        currentClip = target.clips.empty() ? std::nullopt : std::optional(pixels(target.clips.back()));
        visible = target.area();
    }
};

Canvas::Canvas() : impl_(std::make_unique<Impl>()) {}
Canvas::~Canvas() = default;

void Canvas::draw(const Texture* texture, const Rect& place, const Rect& part, Colour colour, uint8_t opacity,
                  Blend blend, bool flipX, bool flipY) {
    if (!texture || impl_->targets.empty()) return;
    const float alpha = float(opacity) * opacity_;
    const uint8_t a = uint8_t(alpha + 0.5f);
    if (a == 0) return;

    const Transform& t = transform_;
    // The transform is applied here and not in the shader, so quads with different transforms can
    // share a call.
    const Point origin = t * place.origin;
    const Point right{t.a * place.size.width, t.b * place.size.width};
    const Point up{t.c * place.size.height, t.d * place.size.height};
    const Point corners[] = {origin, origin + right, origin + up, origin + right + up};
    // Must come before join, which would otherwise count a quad that never follows.
    if (!isSeen(corners, impl_->visible)) return;

    const Texture* page = texture->getPage();
    // From pixels of the picture to fractions of its page: a part 32 wide at x = 64 in a page 256
    // wide runs from u = 0.25 to 0.375.
    const Point start = texture->getPlaceInPage() + part.origin;
    const Size whole = page->getSize();
    float u0 = start.x / whole.width, u1 = (start.x + part.size.width) / whole.width;
    float v1 = start.y / whole.height,
          v0 = (start.y + part.size.height) / whole.height; // v0 at the lower edge
    if (flipX) std::swap(u0, u1);
    if (flipY) std::swap(v0, v1);
    const float number = impl_->join(page, blend, a, impl_->isExact(corners, part));
    // Colours are multiplied by alpha, as the blending in flush expects: at an alpha of 127.5, a
    // red of 200 becomes 100.
    const auto tint = [alpha](uint8_t c) { return uint8_t(float(c) * alpha / 255 + 0.5f); };
    const uint8_t r = tint(colour.r), g = tint(colour.g), b = tint(colour.b);
    std::vector<Vertex>& quads = impl_->list.quads;
    quads.push_back({corners[0].x, corners[0].y, u0 + number, v0, r, g, b, a});
    quads.push_back({corners[1].x, corners[1].y, u1 + number, v0, r, g, b, a});
    quads.push_back({corners[2].x, corners[2].y, u0 + number, v1, r, g, b, a});
    quads.push_back({corners[3].x, corners[3].y, u1 + number, v1, r, g, b, a});
}

// Stretches and tints one white pixel. Before the first frame or target there is none, and nothing
// is drawn.
void Canvas::fill(const Rect& place, Colour colour, uint8_t opacity, Blend blend) {
    if (impl_->white) draw(impl_->white, place, {0, 0, 1, 1}, colour, opacity, blend);
}

// Unlike the other draw, this takes corners in the target's scene and colours as they are: neither
// transform_ nor opacity_ is applied. u and v are fractions of the texture and are turned into
// those of its page.
void Canvas::draw(const Texture* texture, const Quad* quads, size_t count, Blend blend) {
    if (!texture || impl_->targets.empty()) return;
    const Texture* page = texture->getPage();
    const Size own = texture->getSize(), whole = page->getSize();
    const Point start = texture->getPlaceInPage();
    for (size_t i = 0; i < count; ++i) {
        const Vertex* c = quads[i].corners;
        if (!isSeen(c, impl_->visible)) continue;
        // The least alpha decides, as one corner that shines through is enough to need blending.
        const float number = impl_->join(page, blend, std::min({c[0].a, c[1].a, c[2].a, c[3].a}), false);
        for (int k = 0; k < 4; ++k) {
            Vertex& vertex = impl_->list.quads.emplace_back(c[k]);
            vertex.u = (start.x + vertex.u * own.width) / whole.width + number;
            vertex.v = (start.y + vertex.v * own.height) / whole.height;
            SoftEdges::soften(vertex);
        }
    }
}

// What is below stays in up to four strips around the place, and only what can be seen there.
void Canvas::cover(const Rect& place) {
    Impl& m = *impl_;
    // Something faded or turned would not hide the whole rectangle, so the list stays as it is.
    if (m.targets.empty() || opacity_ < 1 || transform_.b != 0 || transform_.c != 0) return;
    const Target& target = m.targets.back();
    const Rect all = target.whole(), hidden = transform_.boundsOf(place).intersect(target.area());
    if (hidden.size.width <= 0 || hidden.size.height <= 0) return;
    // The upper two span the full width, the others only the height between: with 20 to 80 hidden
    // in both directions of a 100 x 100 target, they are 100 x 20 twice and 20 x 60 twice.
    const Rect strips[] = {
        Rect::between(all.left(), hidden.top(), all.right(), all.top()),
        Rect::between(all.left(), all.bottom(), all.right(), hidden.bottom()),
        Rect::between(all.left(), hidden.bottom(), hidden.left(), hidden.top()),
        Rect::between(hidden.right(), hidden.bottom(), all.right(), hidden.top()),
    };
    // The old list is read from covered while the new one grows in list, so the pointers into the
    // old quads stay valid.
    std::swap(m.list, m.covered);
    m.list.clear();
    const List& below = m.covered;
    for (const Rect& seen : strips) {
        const Clip pixels = m.pixels(seen);
        if (pixels.width == 0 || pixels.height == 0) continue;
        // A quad that reaches into several strips is copied to each. The clips don't overlap, so
        // no pixel is blended twice, and within a strip the order of drawing stays.
        for (const Call& call : below.calls) {
            Call part = call;
            part.clip = call.clip ? intersect(*call.clip, pixels) : pixels;
            if (part.clip->width == 0 || part.clip->height == 0) continue;
            part.first = m.list.quads.size() / 4;
            for (size_t i = call.first; i < call.first + call.count; ++i) {
                const Vertex* const c = &below.quads[4 * i];
                if (isSeen(c, seen)) m.list.quads.insert(m.list.quads.end(), c, c + 4);
            }
            part.count = m.list.quads.size() / 4 - part.first;
            if (part.count > 0) m.list.calls.push_back(part);
        }
    }
}

// A clip inside another can narrow what is seen but never widen it.
void Canvas::pushClip(const Rect& scene) {
    if (impl_->targets.empty()) return;
    Target& target = impl_->targets.back();
    target.clips.push_back(target.area().intersect(scene));
    impl_->clipChanged();
}

void Canvas::popClip() {
    if (impl_->targets.empty() || impl_->targets.back().clips.empty()) return;
    impl_->targets.back().clips.pop_back();
    impl_->clipChanged();
}

// From the scene to pixels counted from the target's own corner; where the target lies on the
// screen is left out. At scale 2 with an origin of 10, x = 15 becomes 10.
Transform Canvas::getPixels() const {
    if (impl_->targets.empty()) return {};
    const Target& target = impl_->targets.back();
    return {
        target.scale, 0, 0, target.scale, -target.origin.x * target.scale, -target.origin.y * target.scale};
}

void Canvas::enter(const Target& target) {
    const bool isFirst = impl_->targets.empty();
    if (isFirst) glGetIntegerv(GL_FRAMEBUFFER_BINDING, &impl_->screen);
    impl_->targets.push_back(target);
    Target& entered = impl_->targets.back();
    // The inner target is sent at its end, thus before the outer list, whose quads can then show
    // the finished texture.
    if (!isFirst) entered.outer = std::exchange(impl_->list, {}); // that goes on where it was
    entered.transform = transform_;
    entered.space = space_;
    entered.opacity = opacity_;
    transform_ = {};
    space_ = 0;
    opacity_ = 1;
    impl_->clipChanged();
}

void Canvas::leave() {
    Target left = std::move(impl_->targets.back());
    impl_->targets.pop_back();
    transform_ = left.transform;
    space_ = left.space;
    opacity_ = left.opacity;
    // An outer target is not bound here, as flush and endFrame bind it before they draw.
    if (impl_->targets.empty()) {
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(impl_->screen));
    } else {
        impl_->list = std::move(left.outer);
        impl_->clipChanged();
    }
}

// The scale stays 1 and the origin 0, so one unit of the scene is one pixel of the texture.
void Canvas::beginTarget(Texture* texture, bool clear) {
    impl_->ready();
    Target target;
    target.texture = texture;
    target.pixels = texture->getSize();
    enter(target);
    // Clears at once instead of through the list, so the target must be bound already.
    if (clear) {
        bind();
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
    }
}

void Canvas::endTarget() {
    if (!ENGINE_EXPECT(!impl_->targets.empty() && impl_->targets.back().texture, "a target that was begun"))
        return;
    // Needs the target still on the stack, so leave comes last.
    flush();
    // The next frame may have the same quads and yet look different, which endFrame can tell only
    // from the count of changes.
    Texture::changed();
    leave();
}

void Canvas::beginFrame(const Rect& area, const Rect& view) {
    impl_->ready();
    impl_->counting = {};
    impl_->list.clear();
    Target target;
    // Widths alone set the scale: 1280 pixels for a view of 640 give 2. The height seen is that of
    // the area divided by the scale, whatever the view says.
    target.scale = area.size.width / view.size.width;
    target.origin = view.origin;
    target.corner = area.origin;
    target.pixels = area.size;
    enter(target);
}

bool Canvas::endFrame() {
    Impl& m = *impl_;
    const Target& target = m.targets.back();
    const Impl::Look look{{target.corner, target.pixels}, target.whole(), Texture::getChanges()};
    // Without lasting mode every watched frame is sent. An unwatched one never is, and shown and
    // last then keep describing the screen.
    const bool isNew = m.watched && !(m.lasting && m.shown == look && m.last == m.list);
    bind(); // also for capture()
    if (isNew) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        if (m.lasting) {
            // Copied before flush, which empties the list.
            m.last = m.list;
            m.shown = look;
        }
        flush();
    } else {
        m.count();
    }
    m.list.clear();
    leave();
    m.counted = m.counting;
    return isNew;
}

// Makes the target on top the one that OpenGL draws into.
void Canvas::bind() {
    const Target& target = impl_->targets.back();
    if (target.texture) {
        // One framebuffer serves all textures, so the texture is attached anew each time.
        glBindFramebuffer(GL_FRAMEBUFFER, impl_->framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                               target.texture->getHandle(), 0);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(impl_->screen));
    }
    glViewport(GLint(target.corner.x), GLint(target.corner.y), GLsizei(target.pixels.width),
               GLsizei(target.pixels.height));
    // The scissor would also cut glClear, and flush starts out from its being off.
    glDisable(GL_SCISSOR_TEST);
}

void Canvas::flush() {
    Impl& m = *impl_;
    m.count();
    if (m.list.calls.empty()) return;
    bind();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m.indices);
    glBindBuffer(GL_ARRAY_BUFFER, m.vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m.list.quads.size() * sizeof(Vertex)), m.list.quads.data(),
                 GL_STREAM_DRAW);
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(1);

    const Target& target = m.targets.back();
    const Size scene = target.pixels * (1 / target.scale);
    const float flip = target.texture ? -1 : 1; // textures have their first row on top
    // Maps the visible scene to -1 to 1: with an origin of 100 and a width of 640, x = 100 gives
    // 200 / 640 - 200 / 640 - 1 = -1, and x = 740 gives 1.
    const float view[] = {2 / scene.width, flip * 2 / scene.height, -2 * target.origin.x / scene.width - 1,
                          flip * (-2 * target.origin.y / scene.height - 1)};
    std::optional<Clip> clip;
    for (const Call& call : m.list.calls) {
        if (call.clip != clip) {
            clip = call.clip;
            if (clip) {
                glEnable(GL_SCISSOR_TEST);
                glScissor(clip->x, clip->y, clip->width, clip->height);
            } else {
                glDisable(GL_SCISSOR_TEST);
            }
        }
        const Program& program = m.programs[call.textureCount - 1];
        glUseProgram(program.handle);
        glUniform4fv(program.view, 1, view);
        // Counts down so that unit 0 is the active one afterwards.
        for (size_t i = call.textureCount; i-- > 0;) {
            glActiveTexture(GL_TEXTURE0 + GLenum(i));
            call.textures[i]->bind(call.exact);
        }
        if (call.solid)
            glDisable(GL_BLEND);
        else
            glEnable(GL_BLEND);
        // The source factor is GL_ONE because the colours already contain their alpha.
        glBlendFunc(GL_ONE, call.blend == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
        // The indices start at 0 in each call, so the attributes are moved to its first quad
        // instead: quad 100 begins at byte 100 x 4 x 20 = 8000. Thus the whole list may exceed
        // what 16-bit indices reach.
        const size_t start = call.first * 4 * sizeof(Vertex);
        const auto at = [start](size_t offset) { return reinterpret_cast<const void*>(start + offset); };
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(0));
        glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, r)));
        glDrawElements(GL_TRIANGLES, GLsizei(call.count * 6), GL_UNSIGNED_SHORT, nullptr);
    }
    glDisable(GL_SCISSOR_TEST);
    m.list.clear();
}

Image Canvas::capture(Size frame) {
    Image image{int(frame.width), int(frame.height), {}};
    const size_t row = size_t(image.width) * 4;
    image.pixels.resize(row * size_t(image.height));
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    // OpenGL returns the lowest row first, so rows are swapped from both ends inward; with three
    // rows only 0 and 2 change places.
    for (size_t top = 0, bottom = size_t(image.height); top + 1 < bottom--; ++top) {
        std::swap_ranges(&image.pixels[top * row], &image.pixels[top * row] + row,
                         &image.pixels[bottom * row]);
    }
    for (size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    return image;
}

// Sets the handles to 0 so that ready makes new ones, and forgets the shown frame so that the next
// watched one is sent in full.
void Canvas::contextLost() {
    Impl& m = *impl_;
    for (Program& program : m.programs) glDeleteProgram(std::exchange(program.handle, 0));
    for (GLuint* buffer : {&m.vertices, &m.indices}) glDeleteBuffers(1, buffer);
    glDeleteFramebuffers(1, &m.framebuffer);
    m.vertices = m.indices = m.framebuffer = 0;
    m.white = nullptr;
    screenLost();
}

void Canvas::setLasting(bool lasting) {
    impl_->lasting = lasting;
    screenLost();
}

void Canvas::screenLost() {
    impl_->shown.reset();
}

Canvas::Count Canvas::getCount() const {
    return impl_->counted;
}

// While false, endFrame sends nothing to the screen and returns false, but still counts; targets
// that are textures are drawn as usual.
void Canvas::setWatched(bool watched) {
    impl_->watched = watched;
}

// Made at the first call and never destroyed, so no destructor runs when the program ends.
Canvas& canvas() {
    static Canvas& canvas = *new Canvas;
    return canvas;
}

} // namespace engine
