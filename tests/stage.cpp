/*
 * Lets tests play the game without a device: it feeds touches and keys to the engine, moves the
 * clock by hand and reads back what is shown. Nearly everything runs through frame(), which
 * advances the clock, lets the director work and then calls watch. Texts and nodes are found by
 * walking the scene in drawing order, so a later find lies above an earlier one. prepare() has to
 * run before the first Stage, because the screen is made with the environment it sets. That screen
 * outlives the stages, while the director is reset after each.
 */
#include "tests/stage.h"

#include "engine/input/touches.h"
#include "engine/scene/editbox.h"
#include "engine/system/clock.h"
#include "engine/system/files.h"
#include "engine/system/java.h"
#include "platform/headless/screen.h"
#include "platform/standin/java.h"

#include <EGL/egl.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <malloc.h>
#include <map>
#include <thread>
#include <utility>

using namespace engine;

namespace {

// In drawing order, the topmost last.
void eachShown(Node* node, const std::function<void(Node*)>& function) {
    // A hidden node hides everything below it, so its children aren't visited either.
    if (!node || node->isHidden()) return;
    function(node);
    for (const Ref<Node>& child : node->getChildren()) eachShown(child, function);
}

// Goes by the node's own opacity and box. A node that another one covers still counts as seen.
bool canBeSeen(const Node* node) {
    const Rect screen(director().getVisibleOrigin(), director().getVisibleSize());
    const Rect box = node->getWorldBox();
    return node->getOpacity() > 0 && box.size.width > 0 && screen.meets(box);
}

platform::Screen& theScreen() {
    // Made at the first call and not at the program's start, so that prepare() can set the
    // variables for SDL and GL before.
    static platform::Screen screen(960, 640);
    return screen;
}

Stage* present = nullptr;

// Nobody could look at the first of two pictures that have the same name.
void expectOwnName(const std::string& picture) {
    // try_emplace() keeps the first entry, so a name belongs to the test that used it first. That
    // test may save it again.
    static std::map<std::string, const testing::TestInfo*> owners;
    const testing::TestInfo* const test = testing::UnitTest::GetInstance()->current_test_info();
    const testing::TestInfo* const owner = owners.try_emplace(picture, test).first->second;
    if (owner != test)
        ADD_FAILURE() << owner->test_suite_name() << "." << owner->name() << " has a picture \"" << picture
                      << "\", too";
}

} // namespace

std::string Stage::missing;

std::filesystem::path Stage::getBuild() {
    // Goes up twice from the running program: /b/bin/tests gives /b.
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
}

void Stage::prepare(const std::filesystem::path& folder) {
    namespace fs = std::filesystem;
    mallopt(M_MMAP_THRESHOLD, 256 << 10); // as the desktop does
    fs::current_path(getBuild());
    if (!folder.empty()) {
        // Made absolute while the build's folder is still the current one; the link in the other
        // folder has to lead back here.
        const fs::path pictures = fs::absolute(PICTURE_FOLDER);
        fs::create_directories(pictures);
        fs::create_directories(folder);
        fs::current_path(folder);
        // The link may be there from an earlier run. The error is taken and ignored, where the
        // other overload would throw.
        std::error_code known;
        fs::create_directory_symlink(pictures, PICTURE_FOLDER, known);
    }
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1); // who ends a test means it
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1); // the same pictures on every machine
    unsetenv("DBUS_SESSION_BUS_ADDRESS");    // the developer's own keyring stays as it is
    unsetenv("DISPLAY");                     // or a bus would be looked for there
    // Comes after the change of folder, so the settings land in the folder of this run.
    setenv("XDG_CONFIG_HOME", (fs::current_path() / "config").c_str(), 1);
    static platform::JavaStandIn java;
    setJava(&java);
    Image::keepLoaded(150'000'000);
}

Stage::Stage(int width, int height) : screen_(theScreen()) {
    static bool isFirst = true;
    // use() is asked every time. contextBack() follows when it returns false, and also the first
    // time it returns true; after that, a stage for which it returns true goes on with the context
    // as it is.
    if (!screen_.use(width, height) || std::exchange(isFirst, false)) director().contextBack();
    const std::string home = "home";
    std::filesystem::create_directories(home);
    files().setResourceFolder(std::string(SOURCE_FOLDER) + "/data");
    files().setPrivateFolder(home);
    // Every stage begins at the same moment, so times on the screen don't differ from run to run.
    clock::stopAt(1'700'000'000);
    director().setFrameSize({float(width), float(height)});
    director().setResolution({960, 640});
    canvas().setWatched(false); // only pictures are drawn
    present = this;
}

Stage::~Stage() {
    // Cleared before the reset, so that report() can't reach for a scene that is going away.
    present = nullptr;
    director().reset();
    Object::releaseFrame();
    clock::run();
}

Node* Stage::show(Node* node) {
    Node* scene = Node::create();
    scene->addChild(node);
    director().runScene(scene);
    frame();
    return node;
}

void Stage::frame(float dt) {
    // The clock goes first, so that whatever runs in this frame already reads the new time.
    clock::advance(dt);
    director().runFrame(dt);
    watch();
}

void Stage::step(float seconds) {
    constexpr float kFrame = 1.0f / 60;
    do {
        frame(kFrame);
        // Half a frame of tolerance absorbs rounding: 0.1 s gives six frames, and a tiny rest left
        // by the subtraction doesn't start a seventh.
        seconds -= kFrame;
    } while (seconds > kFrame / 2);
}

// Other threads need real time, so this really sleeps, and moves the game's clock by the same
// amount. The first 50 ms go in steps of 1 ms, the rest in steps of 5: a patience of 5000 means at
// most 50 + 990 = 1040 frames.
bool Stage::until(const std::function<bool()>& isSo, int patience) {
    constexpr int kAnswer = 50; // what takes longer waits for the clock
    for (int waited = 0; waited < patience;) {
        if (isSo()) return true;
        const int pause = waited < kAnswer ? 1 : 5;
        frame(0.001f * float(pause));
        std::this_thread::sleep_for(std::chrono::milliseconds(pause));
        waited += pause;
    }
    return false;
}

void Stage::pass(Point point, TouchPhase phase, int finger) {
    // Each touch gets a frame of its own, so a press and its release never fall into the same one.
    touches().put(finger, phase, point);
    frame();
}

void Stage::press(Point point, int finger) {
    pass(point, TouchPhase::Began, finger);
}

void Stage::move(Point point, int finger) {
    pass(point, TouchPhase::Moved, finger);
}

void Stage::release(Point point, int finger) {
    pass(point, TouchPhase::Ended, finger);
}

bool Stage::tap(Point point) {
    while (!touches().isSeen(point)) frame();
    press(point);
    release(point);
    look();
    return true;
}

bool Stage::tap(const Node* node) {
    return node && node->isShown() && tap(node->getWorldBox().centre());
}

bool Stage::tap(const std::string& text) {
    return tap(find(text));
}

void Stage::drag(Point from, Point to, float seconds) {
    press(from);
    // With the press and the release, 0.3 s makes 19 frames: 18 - 1 = 17 moves between them. The
    // last move already reaches the end, and even the shortest drag has one.
    const int steps = std::max(1, int(std::lround(seconds * 60)) - 1);
    for (int i = 1; i <= steps; ++i) move(from + (to - from) * (float(i) / float(steps)));
    release(to);
}

void Stage::pinch(float from, float to, int rate) {
    const Point middle = Rect(director().getVisibleOrigin(), director().getVisibleSize()).centre();
    const auto at = [=](int side, float reach) { return middle + Point{float(side) * reach, 0}; };
    for (const int side : {-1, 1}) press(at(side, from), side); // one after the other
    // The movement lasts a sixth of a second at any rate: 10 frames at 60, 20 at 120. Below a rate
    // of 6 there would be no moves at all.
    const int steps = rate / 6;
    for (int i = 1; i <= steps; ++i) {
        const float reach = from + (to - from) * float(i) / float(steps);
        // Both fingers are put down for the same frame, which move() couldn't do, as it runs a
        // frame for each. The side, -1 or 1, is also the finger's number.
        for (const int side : {-1, 1}) touches().put(side, TouchPhase::Moved, at(side, reach));
        frame(1.0f / float(rate));
    }
    for (const int side : {-1, 1}) release(at(side, to), side);
}

void Stage::back() {
    while (!director().isKeySeen()) frame();
    director().keyBack();
    frame();
    look();
}

void Stage::type(const std::string& text) {
    EditBox::type(text);
    frame();
}

std::vector<std::string> Stage::texts() const {
    std::vector<std::string> found;
    eachShown(getScene(), [&](Node* node) {
        const auto* text = dynamic_cast<TextNode*>(node);
        if (text && !text->getString().empty() && canBeSeen(node)) found.push_back(text->getString());
    });
    return found;
}

// Later finds replace earlier ones, so the topmost wins. A whole match goes before a partial one,
// even if the partial one lies above it.
Node* Stage::find(const std::string& text) const {
    Node *whole = nullptr, *part = nullptr;
    eachShown(getScene(), [&](Node* node) {
        const auto* shown = dynamic_cast<TextNode*>(node);
        if (!shown || !canBeSeen(node)) return;
        if (shown->getString() == text) whole = node;
        if (shown->getString().find(text) != std::string::npos) part = node;
    });
    return whole ? whole : part;
}

// Asks only that the node isn't hidden; unlike the search for a text, it also finds what is off
// the screen or faded.
Node* Stage::find(int tag) const {
    Node* found = nullptr;
    eachShown(getScene(), [&](Node* node) {
        if (node->getTag() == tag) found = node;
    });
    return found;
}

Image Stage::picture() {
    canvas().setWatched(true);
    // Draws once more without moving the clock, as the canvas isn't watched in other frames.
    frame(0);
    canvas().setWatched(false);
    return canvas().capture(director().getFrameSize());
}

void Stage::save(const std::string& name) {
    expectOwnName(name);
    std::filesystem::create_directories(PICTURE_FOLDER);
    picture().savePng(std::string(PICTURE_FOLDER) + "/" + name + ".png");
}

std::string Stage::report(const std::string& picture) {
    if (!present || !present->getScene()) return "";
    constexpr size_t kMost = 600; // letters
    std::string words;
    std::vector<std::string> texts = present->texts();
    // The limit is checked before each text, so the last one is still added whole and may go
    // beyond it.
    for (; !texts.empty() && words.size() < kMost; texts.pop_back()) // what lies on top comes first
        words += (words.empty() ? "\"" : ", \"") + texts.back() + "\"";
    if (!texts.empty()) words += format(" and %d more", texts.size());

    const Size frame = director().getFrameSize();
    canvas().setWatched(true);
    // Draws the scene directly instead of calling picture(), whose frame() would let the director
    // run and call watch.
    canvas().beginFrame({{}, frame}, {director().getVisibleOrigin(), director().getVisibleSize()});
    present->getScene()->visit();
    canvas().endFrame();
    canvas().setWatched(false);
    const std::string path = std::filesystem::canonical(PICTURE_FOLDER) / (picture + ".png");
    canvas().capture(frame).savePng(path);
    return "On the screen: " + words + "\n" + path + "\n";
}

void Stage::loseContext() {
    director().contextLeaving();
    // From here no context is current, so the second contextLeaving() has to manage without one.
    eglMakeCurrent(eglGetCurrentDisplay(), EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    director().contextLeaving(); // a phone may be locked again before it has given a new one
    screen_.renew();
    director().contextBack();
}
