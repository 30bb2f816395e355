// What it costs to open a window. Run a release build on a quiet machine.
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/SFTableView.h"
#include "engine/system/files.h"
#include "platform/headless/screen.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

using namespace engine;
using namespace ui;
using namespace std::literals;

namespace {

Node* panel() {
    constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};
    SFForm* form = SFForm::formWithWidthAndHeight(640, 457);
    form->setTitle("ConscriptionView_EnlistedSoldiers");
    for (int i = 0; i < 6; ++i) {
        const float y = 350 - 40 * float(i);
        Node* box = form->getContainer();
        add(box, line({label("ConscriptionView_FoodNeeds", kCaption), label(i * 1250), label("/5000"s)}, 6),
            {60, y});
        add(box, button(kRedButton, "ConscriptionView_Recruit", {}), {500, y});
    }
    return form;
}

Node* question() {
    DialogueView* dialog = DialogueView::create();
    dialog->addMessage("SettingView_ComfirmQuit");
    dialog->addButtonConfirm();
    dialog->addButtonCancel();
    return dialog;
}

// From the tap to the first picture: built, added, laid out and handed to OpenGL, under 5 ms. No other window
// is open, so its pictures are read from their files.
template <Node* (*make)()>
void openWindow(benchmark::State& state) {
    static const platform::Screen screen(960, 640);
    files().setResourceFolder(SOURCE_FOLDER "/data");
    director().setFrameSize({960, 640});
    director().setResolution({960, 640});
    director().contextBack();
    const Ref<Node> scene(Node::create());
    director().runScene(scene);
    director().runFrame(0);
    for (auto _ : state) {
        Node* window = make();
        scene->addChild(window);
        director().runFrame(0.25f);
        state.PauseTiming();
        glFinish();
        window->removeFromParent();
        director().runFrame(0);
        state.ResumeTiming();
    }
    director().reset();
}
BENCHMARK(openWindow<panel>)->Name("openForm")->Unit(benchmark::kMillisecond);
BENCHMARK(openWindow<question>)->Name("openDialog")->Unit(benchmark::kMillisecond);

} // namespace
