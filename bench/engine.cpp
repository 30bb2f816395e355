// What the engine costs. Each line says what it must reach; run a release build on a quiet machine.
#include "engine/engine.h"
#include "engine/system/files.h"
#include "engine/system/notices.h"
#include "platform/headless/screen.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <chrono>

using namespace engine;

namespace {

constexpr int kWidth = 960, kHeight = 640;
const Rect kScreen(0, 0, kWidth, kHeight);

// The screen is a static local, so the first caller creates it and later benchmarks share it,
// while the folder and the sizes are set again on each call. Call it before making textures or
// shaders, which need an OpenGL context.
void openScreen() {
    static const platform::Screen screen(kWidth, kHeight);
    files().setResourceFolder(SOURCE_FOLDER "/data");
    director().setFrameSize({kWidth, kHeight});
    director().setResolution({kWidth, kHeight});
}

// All 1,024 bytes are 200, alpha included, so the picture is partly transparent and blending has
// real work to do. Colour equal to alpha is white in premultiplied form, which suits the blending
// in BareQuads.
Image dot() {
    return {16, 16, std::vector<uint8_t>(16 * 16 * 4, 200)};
}

// Spreads the items and shifts them by one pixel a frame, wrapping at the edges: item 30 in frame
// 5 stands at 1115 % 960 = 155 and 2735 % 640 = 175.
Point placeOf(int i, int frame) {
    return {float((i * 37 + frame) % kWidth), float((i * 91 + frame) % kHeight)};
}

// The same quads by hand: the least that OpenGL ES needs for them.
class BareQuads {
public:
    // What stays the same between frames is made once here, so draw() pays only for the moving
    // vertices. Indices are 16 bits wide, so count may be at most 16,384; 10,000 quads reach index
    // 39,999.
    explicit BareQuads(int count) : count_(count), vertices_(size_t(count) * 4) {
        const auto shader = [](GLenum kind, const char* source) {
            const GLuint made = glCreateShader(kind);
            glShaderSource(made, 1, &source, nullptr);
            glCompileShader(made);
            return made;
        };
        program_ = glCreateProgram();
        glAttachShader(program_,
                       shader(GL_VERTEX_SHADER,
                              "attribute vec4 p; attribute vec4 c; varying vec2 uv; varying vec4 t;"
                              "void main() { gl_Position = vec4(p.xy, 0.0, 1.0); uv = p.zw; t = c; }"));
        glAttachShader(program_,
                       shader(GL_FRAGMENT_SHADER,
                              "precision mediump float; varying vec2 uv; varying vec4 t;"
                              "uniform sampler2D s; void main() { gl_FragColor = texture2D(s, uv) * t; }"));
        // Attribute locations take effect at the next link, so they must be bound before
        // glLinkProgram. draw() relies on the numbers 0 and 1.
        glBindAttribLocation(program_, 0, "p");
        glBindAttribLocation(program_, 1, "c");
        glLinkProgram(program_);
        std::vector<GLushort> order;
        for (int i = 0; i < count; ++i) {
            // Corners 1 and 2 are the diagonal that both triangles share. Quad 2 yields 8, 9, 10
            // and 9, 11, 10.
            for (const int corner : {0, 1, 2, 1, 3, 2}) order.push_back(GLushort(4 * i + corner));
        }
        glGenBuffers(2, buffers_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order.size() * 2), order.data(), GL_STATIC_DRAW);
        texture_ = Texture::create(dot());
    }

    void draw(int frame) {
        glViewport(0, 0, kWidth, kHeight);
        glClear(GL_COLOR_BUFFER_BIT);
        for (int i = 0; i < count_; ++i) {
            const Point p = placeOf(i, frame);
            for (int k = 0; k < 4; ++k) {
                // Bit 0 of k picks left or right, bit 1 picks low or high y.
                const float u = float(k & 1), v = float(k >> 1);
                // Pixels become clip coordinates from -1 to 1. With p at (480, 320), corner 3 lies
                // at (488, 328), which gives 488 * 2 / 960 - 1 = 0.017 and 328 * 2 / 640 - 1 =
                // 0.025.
                vertices_[size_t(i) * 4 + size_t(k)] = {(p.x - 8 + 16 * u) * 2 / kWidth - 1,
                                                        (p.y - 8 + 16 * v) * 2 / kHeight - 1,
                                                        u,
                                                        1 - v,
                                                        255,
                                                        255,
                                                        255,
                                                        255};
            }
        }
        // The engine draws between two calls of this method, so program, texture, blending and
        // buffers are bound again instead of being trusted to have stayed.
        glUseProgram(program_);
        glBindTexture(GL_TEXTURE_2D, texture_->getHandle());
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
        glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices_.size() * sizeof(Vertex)), vertices_.data(),
                     GL_STREAM_DRAW);
        glEnableVertexAttribArray(0);
        glEnableVertexAttribArray(1);
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Vertex), nullptr);
        // The offset 16 skips the four floats of p, and GL_TRUE scales a byte of 255 to 1.0. Both
        // pointers depend on the layout of Vertex.
        glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                              reinterpret_cast<const void*>(16));
        glDrawElements(GL_TRIANGLES, count_ * 6, GL_UNSIGNED_SHORT, nullptr);
    }

private:
    int count_;
    std::vector<Vertex> vertices_;
    GLuint program_ = 0, buffers_[2] = {};
    Ref<Texture> texture_;
};

// 10,000 moving sprites of one picture against the same quads by hand: ratio up to 1.3, up to 3 draw calls.
void movingSprites(benchmark::State& state) {
    constexpr int kCount = 10'000;
    openScreen();
    const Ref<Node> scene(Node::create());
    const Ref<Texture> texture(Texture::create(dot()));
    for (int i = 0; i < kCount; ++i) scene->addChild(Sprite::create(texture.get()));
    director().runScene(scene);
    BareQuads bare(kCount);

    using Clock = std::chrono::steady_clock;
    std::chrono::duration<double> ours{}, least{};
    int frame = 0;
    // Each pass times both ways back to back with the same frame number, so a slow spell of the
    // machine tends to touch both. The time that the library reports covers the two together; the
    // ratio is the figure to read.
    for (auto _ : state) {
        const auto start = Clock::now();
        for (int i = 0; i < kCount; ++i) scene->getChildren()[size_t(i)]->setPosition(placeOf(i, frame));
        director().runFrame(1.0f / 60);
        // Waits for the drawing to finish, so that the engine's work is not charged to the bare
        // quads. The second glFinish does the same for the next pass.
        glFinish();
        const auto middle = Clock::now();
        bare.draw(frame++);
        glFinish();
        ours += middle - start;
        least += Clock::now() - middle;
    }
    // Taken from the sums over all passes: 5.2 s against 4 s gives 1.3.
    state.counters["ratio"] = ours / least;
    state.counters["calls"] = canvas().getCount().calls;
    director().reset();
}
BENCHMARK(movingSprites)->Unit(benchmark::kMillisecond)->MinTime(2);

// A tree of 5,000 nodes of which 50 move, stepped and collected: under 1 ms. Nothing reaches OpenGL: no view.
void largeTree(benchmark::State& state) {
    openScreen();
    const Ref<Node> scene(Node::create());
    const Ref<Texture> texture(Texture::create(dot()));
    // 100 branches with 49 sprites each make 5,000 nodes below the scene. In the first 50 branches
    // one sprite swings 40 to the right and back.
    for (int i = 0; i < 100; ++i) {
        Node* branch = Node::create();
        branch->setPosition(placeOf(i, 0));
        scene->addChild(branch);
        for (int k = 0; k < 49; ++k) branch->addChild(Sprite::create(texture.get()));
        if (i < 50) {
            branch->getChildren()[0]->runAction(
                act::forever(act::sequence(act::moveBy(1, {40, 0}), act::moveBy(1, {-40, 0}))));
        }
    }
    director().runScene(scene);
    for (auto _ : state) {
        // The parts of a frame are called one by one, so that the clock can stop before the
        // drawing. Actions step first, so visit() meets the new positions.
        actions().step(1.0f / 60);
        scheduler().step(1.0f / 60);
        canvas().beginFrame(kScreen, kScreen);
        scene->visit();
        state.PauseTiming(); // the drawing itself
        canvas().endFrame();
        // Finishing while the clock stands keeps leftover drawing out of the next timed pass.
        glFinish();
        state.ResumeTiming();
    }
    director().reset();
}
BENCHMARK(largeTree)->Unit(benchmark::kMillisecond);

// 200 labels that change every frame: under 2 ms.
void changingLabels(benchmark::State& state) {
    openScreen();
    const Ref<Node> scene(Node::create());
    std::vector<Label*> labels;
    for (int i = 0; i < 200; ++i) {
        labels.push_back(Label::create("0", "text-regular.otf", 20));
        labels.back()->setPosition(placeOf(i, 0));
        scene->addChild(labels.back());
    }
    director().runScene(scene);
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // The number grows by 7 a frame, from "Silver 7 / 120000" to "Silver 14 / 120000", so no
        // label is given the text it already shows.
        for (Label* label : labels) label->setString(format("Silver %d / 120000", frame * 7));
        canvas().beginFrame(kScreen, kScreen);
        scene->visit();
        state.PauseTiming();
        canvas().endFrame();
        glFinish();
        state.ResumeTiming();
    }
    director().reset();
}
BENCHMARK(changingLabels)->Unit(benchmark::kMillisecond);

// Under 200 ns each.
void noticeToNobody(benchmark::State& state) {
    for (auto _ : state) notices().post("10800");
}
BENCHMARK(noticeToNobody);

void missingFile(benchmark::State& state) {
    files().setResourceFolder(SOURCE_FOLDER "/data");
    // DoNotOptimize keeps the compiler from dropping a call whose answer nobody uses.
    for (auto _ : state) benchmark::DoNotOptimize(files().exists("gen_99999.json"));
}
BENCHMARK(missingFile);

} // namespace
