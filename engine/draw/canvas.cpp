#include "engine/draw/canvas.h"

#include "engine/system/log.h"

#include <GLES2/gl2.h>

#include <array>
#include <cstddef>
#include <optional>
#include <string>

namespace engine {

namespace {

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

struct Call {
    std::array<const Texture*, kTextures> textures;
    size_t textureCount;
    Blend blend;
    std::optional<Clip> clip;
    size_t first, count; // quads
};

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
    glBindAttribLocation(program.handle, 0, "place");
    glBindAttribLocation(program.handle, 1, "colour");
    glLinkProgram(program.handle);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    glUseProgram(program.handle);
    program.view = glGetUniformLocation(program.handle, "view");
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
    Size pixels;
    std::vector<Rect> clips;
    // The space to go back to.
    Transform transform;
    uint64_t space = 0;
    float opacity = 1;

    Rect area() const { return clips.empty() ? Rect(origin, pixels * (1 / scale)) : clips.back(); }
};

struct Canvas::Impl {
    std::array<Program, kTextures> programs; // by the number of textures, from one
    GLuint vertices = 0, indices = 0, framebuffer = 0;
    GLint screen = 0; // the framebuffer that the host shows
    Ref<Texture> white;

    std::vector<Target> targets;
    std::vector<Vertex> quads;
    std::vector<Call> calls;
    bool watched = true;
    Rect visible; // what can be seen of the scene at the moment
    Count counting, counted;

    void ready() {
        if (vertices) return;
        for (size_t i = 0; i < kTextures; ++i) programs[i] = link(i + 1);
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &indices);
        std::vector<uint16_t> order;
        order.reserve(kQuadsPerCall * 6);
        for (size_t i = 0; i < kQuadsPerCall; ++i) {
            for (const size_t corner : {0, 1, 2, 1, 3, 2}) order.push_back(uint16_t(4 * i + corner));
        }
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order.size() * sizeof order[0]), order.data(),
                     GL_STATIC_DRAW);
        glGenFramebuffers(1, &framebuffer);
        if (!white) white = Texture::createInPage(Image{1, 1, {255, 255, 255, 255}});
    }

    std::optional<Clip> clip() const {
        const Target& target = targets.back();
        if (target.clips.empty()) return {};
        const Rect& r = target.clips.back();
        const auto pixel = [&](float scene, float origin) {
            return int(std::lround((scene - origin) * target.scale));
        };
        Clip c{pixel(r.left(), target.origin.x), pixel(r.bottom(), target.origin.y), 0, 0};
        c.width = std::max(0, pixel(r.right(), target.origin.x) - c.x);
        c.height = std::max(0, pixel(r.top(), target.origin.y) - c.y);
        if (target.texture)
            c.y = int(target.pixels.height) - c.y - c.height; // textures have their first row on top
        return c;
    }

    // Makes room for a quad in the last call, or in a new one. Pages of small things share a call; a large
    // picture has one for itself, where each of its pixels costs least.
    float join(const Texture* texture, Blend blend) {
        if (!calls.empty()) {
            Call& last = calls.back();
            if (last.blend == blend && last.count < kQuadsPerCall && last.clip == currentClip) {
                size_t i = 0;
                while (i < last.textureCount && last.textures[i] != texture) ++i;
                const bool joins = i < last.textureCount ||
                                   (i < kTextures && texture->isPage() && last.textures[0]->isPage());
                if (joins) {
                    last.textures[i] = texture;
                    last.textureCount = std::max(last.textureCount, i + 1);
                    ++last.count;
                    return 2 * float(i);
                }
            }
        }
        calls.push_back({{texture}, 1, blend, currentClip, quads.size() / 4, 1});
        return 0;
    }
    std::optional<Clip> currentClip;

    void clipChanged() {
        currentClip = clip();
        visible = targets.back().area();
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
    const Point origin = t * place.origin;
    const Point right{t.a * place.size.width, t.b * place.size.width};
    const Point up{t.c * place.size.height, t.d * place.size.height};
    const Point corners[] = {origin, origin + right, origin + up, origin + right + up};
    const auto [x0, x1] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [y0, y1] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    const Rect& seen = impl_->visible;
    if (x1 <= seen.left() || x0 >= seen.right() || y1 <= seen.bottom() || y0 >= seen.top()) return;

    const Texture* page = texture->getPage();
    const Point start = texture->getPlaceInPage() + part.origin;
    const Size whole = page->getSize();
    float u0 = start.x / whole.width, u1 = (start.x + part.size.width) / whole.width;
    float v1 = start.y / whole.height,
          v0 = (start.y + part.size.height) / whole.height; // v0 at the lower edge
    if (flipX) std::swap(u0, u1);
    if (flipY) std::swap(v0, v1);
    const float number = impl_->join(page, blend);
    const auto tint = [alpha](uint8_t c) { return uint8_t(float(c) * alpha / 255 + 0.5f); };
    const uint8_t r = tint(colour.r), g = tint(colour.g), b = tint(colour.b);
    std::vector<Vertex>& quads = impl_->quads;
    quads.push_back({corners[0].x, corners[0].y, u0 + number, v0, r, g, b, a});
    quads.push_back({corners[1].x, corners[1].y, u1 + number, v0, r, g, b, a});
    quads.push_back({corners[2].x, corners[2].y, u0 + number, v1, r, g, b, a});
    quads.push_back({corners[3].x, corners[3].y, u1 + number, v1, r, g, b, a});
}

void Canvas::fill(const Rect& place, Colour colour, uint8_t opacity, Blend blend) {
    if (impl_->white) draw(impl_->white, place, {0, 0, 1, 1}, colour, opacity, blend);
}

void Canvas::draw(const Texture* texture, const Quad* quads, size_t count, Blend blend) {
    if (!texture || impl_->targets.empty()) return;
    const Rect& seen = impl_->visible;
    const Texture* page = texture->getPage();
    const Size own = texture->getSize(), whole = page->getSize();
    const Point start = texture->getPlaceInPage();
    for (size_t i = 0; i < count; ++i) {
        const Vertex* c = quads[i].corners;
        const auto [x0, x1] = std::minmax({c[0].x, c[1].x, c[2].x, c[3].x});
        const auto [y0, y1] = std::minmax({c[0].y, c[1].y, c[2].y, c[3].y});
        if (x1 <= seen.left() || x0 >= seen.right() || y1 <= seen.bottom() || y0 >= seen.top()) continue;
        const float number = impl_->join(page, blend);
        for (int k = 0; k < 4; ++k) {
            Vertex& vertex = impl_->quads.emplace_back(c[k]);
            vertex.u = (start.x + vertex.u * own.width) / whole.width + number;
            vertex.v = (start.y + vertex.v * own.height) / whole.height;
        }
    }
}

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

Transform Canvas::getPixels() const {
    if (impl_->targets.empty()) return {};
    const Target& target = impl_->targets.back();
    return {
        target.scale, 0, 0, target.scale, -target.origin.x * target.scale, -target.origin.y * target.scale};
}

void Canvas::enter(const Target& target) {
    if (impl_->targets.empty()) {
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &impl_->screen);
    } else {
        flush();
    }
    impl_->targets.push_back(target);
    Target& entered = impl_->targets.back();
    entered.transform = transform_;
    entered.space = space_;
    entered.opacity = opacity_;
    transform_ = {};
    space_ = newSpace();
    opacity_ = 1;
    impl_->clipChanged();
}

void Canvas::leave() {
    flush();
    const Target left = std::move(impl_->targets.back());
    impl_->targets.pop_back();
    transform_ = left.transform;
    space_ = left.space;
    opacity_ = left.opacity;
    if (impl_->targets.empty()) {
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(impl_->screen));
    } else {
        impl_->clipChanged();
    }
}

void Canvas::beginTarget(Texture* texture, bool clear) {
    impl_->ready();
    Target target;
    target.texture = texture;
    target.pixels = texture->getSize();
    enter(target);
    if (clear) {
        bind();
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
    }
}

void Canvas::endTarget() {
    if (ENGINE_EXPECT(!impl_->targets.empty() && impl_->targets.back().texture, "a target that was begun"))
        leave();
}

void Canvas::beginFrame(Size frame, Size resolution) {
    impl_->ready();
    impl_->counting = {};
    Target target;
    target.scale = std::max(frame.width / resolution.width, frame.height / resolution.height);
    target.origin = {(resolution.width - frame.width / target.scale) / 2,
                     (resolution.height - frame.height / target.scale) / 2};
    target.pixels = frame;
    enter(target);
    if (!impl_->watched) return;
    bind();
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Canvas::endFrame() {
    flush();
    bind(); // for capture()
    leave();
    impl_->counted = impl_->counting;
}

// Makes the target on top the one that OpenGL draws into.
void Canvas::bind() {
    const Target& target = impl_->targets.back();
    if (target.texture) {
        glBindFramebuffer(GL_FRAMEBUFFER, impl_->framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                               target.texture->getHandle(), 0);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(impl_->screen));
    }
    glViewport(0, 0, GLsizei(target.pixels.width), GLsizei(target.pixels.height));
    glDisable(GL_SCISSOR_TEST);
}

void Canvas::flush() {
    Impl& m = *impl_;
    if (m.calls.empty()) return;
    m.counting.calls += int(m.calls.size());
    m.counting.quads += int(m.quads.size() / 4);
    if (!m.watched && !m.targets.back().texture) {
        m.calls.clear();
        m.quads.clear();
        return;
    }
    bind();
    glEnable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m.indices);
    glBindBuffer(GL_ARRAY_BUFFER, m.vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m.quads.size() * sizeof(Vertex)), m.quads.data(),
                 GL_STREAM_DRAW);
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(1);

    const Target& target = m.targets.back();
    const Size scene = target.pixels * (1 / target.scale);
    const float flip = target.texture ? -1 : 1; // textures have their first row on top
    const float view[] = {2 / scene.width, flip * 2 / scene.height, -2 * target.origin.x / scene.width - 1,
                          flip * (-2 * target.origin.y / scene.height - 1)};
    std::optional<Clip> clip;
    for (const Call& call : m.calls) {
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
        for (size_t i = call.textureCount; i-- > 0;) {
            glActiveTexture(GL_TEXTURE0 + GLenum(i));
            glBindTexture(GL_TEXTURE_2D, call.textures[i]->getHandle());
        }
        glBlendFunc(GL_ONE, call.blend == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
        const size_t start = call.first * 4 * sizeof(Vertex);
        const auto at = [start](size_t offset) { return reinterpret_cast<const void*>(start + offset); };
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(0));
        glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, r)));
        glDrawElements(GL_TRIANGLES, GLsizei(call.count * 6), GL_UNSIGNED_SHORT, nullptr);
    }
    glDisable(GL_SCISSOR_TEST);
    m.calls.clear();
    m.quads.clear();
}

Image Canvas::capture() {
    GLint area[4];
    glGetIntegerv(GL_VIEWPORT, area);
    Image image{area[2], area[3], {}};
    const size_t row = size_t(image.width) * 4;
    image.pixels.resize(row * size_t(image.height));
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    for (size_t top = 0, bottom = size_t(image.height); top + 1 < bottom--; ++top) {
        std::swap_ranges(&image.pixels[top * row], &image.pixels[top * row] + row,
                         &image.pixels[bottom * row]);
    }
    for (size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    return image;
}

void Canvas::contextLost() {
    impl_->vertices = impl_->indices = impl_->framebuffer = 0;
    impl_->white = nullptr;
}

Canvas::Count Canvas::getCount() const {
    return impl_->counted;
}

void Canvas::setWatched(bool watched) {
    impl_->watched = watched;
}

Canvas& canvas() {
    static Canvas& canvas = *new Canvas;
    return canvas;
}

} // namespace engine
