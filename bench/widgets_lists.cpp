// What long lists cost.
#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/SFRoll.h"
#include "Classes/ui/TouchableCellBase.h"
#include "engine/input/touches.h"
#include "engine/system/files.h"
#include "platform/headless/screen.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr Size kScreen{960, 640}, kRow{700, 100};

// Runs once for each call of a benchmark function, also when Google Benchmark calls one again to
// find its number of iterations. The static screen outlives those calls; the settings of the
// director are made anew, as drag() and tapTable() end with director().reset().
void openScreen() {
    static const platform::Screen screen(int(kScreen.width), int(kScreen.height));
    files().setResourceFolder(SOURCE_FOLDER "/data");
    director().setFrameSize(kScreen);
    director().setResolution(kScreen);
    director().contextBack();
}

Node* row(int number) {
    TouchableCellBase* row = make<TouchableCellBase>();
    row->setContentSize(kRow);
    // The panel is centred and 10 by 2 smaller than kRow, which leaves 5 free at the sides and 1
    // above and below.
    ui::add(row, {
                     {ui::panel("gride_cell_bg0.png", {690, 98}), {.from = Centre}},
                     {ui::label(convertToString(number)), {.at = {20, 0}, .from = MiddleLeft}},
                     {ui::button(ui::kRedButton, "", {}), {.at = {-100, 0}, .from = MiddleRight}},
                 });
    return row;
}

// A finger drags the list up and down: a frame with all but what OpenGL does.
void drag(benchmark::State& state, Node* list) {
    Node* scene = Node::create();
    ui::add(scene, list, {{100, 100}, DownLeft, DownLeft});
    director().runScene(scene);
    const auto put = [](TouchPhase phase, float y) { touches().put(0, phase, {400, y}); };
    put(TouchPhase::Began, 300);
    int frame = 0;
    for (auto _ : state) {
        // The finger swings between y 200 and 400, so it stays over the list, which is 450 high
        // from y 100. A swing takes 2π * 20, about 126 frames, and moves at most 5 pixels in one.
        put(TouchPhase::Moved, 300 + 100 * std::sin(float(++frame) / 20));
        touches().deliver();
        actions().step(1.0f / 60);
        scheduler().step(1.0f / 60);
        // The parts of a frame are called one by one instead of with runFrame(), so that the clock
        // can stand still for endFrame() and glFinish().
        canvas().beginFrame({{}, kScreen}, {{}, kScreen});
        scene->visit();
        state.PauseTiming();
        canvas().endFrame();
        glFinish();
        state.ResumeTiming();
    }
    state.counters["quads"] = canvas().getCount().quads;
    // The loop ends with the finger still down. Without this, the touch would outlast the scene it
    // began on.
    touches().cancelAll();
    director().reset();
}

// 1,000 rows: under 2 ms, and no more quads than for 10.
void dragTable(benchmark::State& state) {
    openScreen();
    SFGrideTableView* list = SFGrideTableView::gridViewWithGrids({700, 450}, {.cell = kRow});
    SFGridBase::Grids rows;
    // The rows are built before the loop in drag(), so what they cost to make isn't in the result.
    for (int i = 0; i < state.range(0); ++i) rows.push_back(row(i));
    list->addGrids(rows);
    drag(state, list);
}
BENCHMARK(dragTable)->Arg(10)->Arg(1000)->Unit(benchmark::kMillisecond);

// The same rows, view and finger as in dragTable(), so the two results can be compared.
void dragRoll(benchmark::State& state) {
    openScreen();
    SFRoll* list = SFRoll::rollWithViewSize({700, 450});
    list->setCellSize(kRow);
    for (int i = 0; i < state.range(0); ++i) list->addNode(row(i));
    drag(state, list);
}
BENCHMARK(dragRoll)->Arg(10)->Arg(1000)->Unit(benchmark::kMillisecond);

// A finger goes down on a list of 1,000 rows with buttons and up again.
void tapTable(benchmark::State& state) {
    openScreen();
    SFGrideTableView* list = SFGrideTableView::gridViewWithGrids({700, 450}, {.cell = kRow});
    for (int i = 0; i < 1000; ++i) list->addGrid(row(i), i == 999);
    Node* scene = Node::create();
    scene->addChild(list);
    director().runScene(scene);
    // Both touches wait for one deliver(), and no frame is drawn, so this times the handling of
    // touches alone. They share one point, so there is no drag.
    for (auto _ : state) {
        touches().put(0, TouchPhase::Began, {400, 300});
        touches().put(0, TouchPhase::Ended, {400, 300});
        touches().deliver();
    }
    director().reset();
}
BENCHMARK(tapTable)->Unit(benchmark::kMillisecond);

} // namespace
