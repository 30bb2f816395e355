// Screens written as data: things, places, and lines that close up.
#include "Classes/ui/DialogueBaseView.h"
#include "tests/host.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace ui;
using namespace std::literals;

namespace {

constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};

// A panel like many in the game.
class Barracks : public DialogueBaseView {
public:
    static Barracks* create() { return make<Barracks>(); }
    // The base goes first, because the form and the container are used right after it.
    bool init() override {
        if (!DialogueBaseView::init()) return false;
        getForm()->setTitle("ConscriptionView_EnlistedSoldiers");
        Node* box = getContainer();
        // A bare literal is the key of a text, while a std::string is shown as it stands: hence
        // the s after "/5000".
        add(box, line({label("ConscriptionView_CurrentStrength", kCaption), label(1250), label("/5000"s)}, 6),
            {60, 350});
        add(box,
            line({label("ConscriptionView_DraftNumber", kCaption), count_ = label(0), label("/3750"s)}, 6),
            {60, 305});
        add(box, line({label("ConscriptionView_FoodNeeds", kCaption), label(4200), picture("rwd_2.png")}, 6),
            {60, 250});
        add(box, picture("set_slider_b.png"), {.at = {0, -40}, .from = Centre});
        recruit_ =
            add(box, button(kRedButton, "ConscriptionView_Recruit", {this, &Barracks::recruit}), {135, 60});
        // Measured from the lower right corner: -135 mirrors the 135 of the other button, whatever
        // the width.
        add(box, button(kBlueButton, "ConscriptionView_Cancel", {this, &CCWinForm::closeCCWinForm}),
            {.at = {-135, 60}, .from = DownRight});
        return true;
    }

    Label* count_ = nullptr;
    SFMenuItemImage* recruit_ = nullptr;
    int recruited = 0;

private:
    void recruit() { ++recruited; }
};

} // namespace

TEST(UiLayout, aPanel) {
    for (const Size shape : kShapes) {
        Host host(shape);
        // The Ref keeps the panel alive after Cancel has closed it, as isRunning() is still asked
        // then.
        const Ref<Barracks> panel = host.add(Barracks::create());
        host.stage.step(0.3f);
        host.look("layout");

        host.stage.tap("Call up");
        panel->recruit_->setEnabled(false);
        host.stage.tap("Call up");
        // One check for both taps: the first must count and the second, on the disabled button,
        // must not.
        EXPECT_EQ(panel->recruited, 1);

        const Node* limit = host.stage.find("/3750");
        const float before = limit->getWorldBox().left();
        panel->count_->setString("3750");
        // The line gets a step to close up again before it is measured.
        host.stage.step();
        EXPECT_GT(limit->getWorldBox().left(), before + 20) << "what follows a number makes room for it";

        host.stage.tap("Cancel");
        EXPECT_FALSE(panel->isRunning());
    }
}

TEST(UiLayout, whatIsEmptyOrHiddenTakesNoRoom) {
    Host host;
    const auto box = [](float width, float height) {
        Node* node = Node::create();
        node->setContentSize({width, height});
        return node;
    };
    for (const bool isLine : {true, false}) {
        // The empty node stands in front: if it took even a gap, the first box would begin at 5
        // and not at 0.
        Node *nothing = box(0, 0), *first = box(30, 20), *second = box(30, 20), *third = box(30, 20);
        const std::vector<Node*> things{nothing, first, second, third};
        const Node* flow = host.add(isLine ? line(things, 5) : column(things, 5));
        const auto distance = [&](const Node* thing) { // from where the flow begins
            const Rect whole = flow->getWorldBox(), part = thing->getWorldBox();
            // A column runs downwards while y grows upwards, so its distance is taken from the top
            // edges.
            return isLine ? part.left() - whole.left() : whole.top() - part.top();
        };
        // A box and the gap of 5: 30 + 5 in a line, 20 + 5 in a column. With the second box
        // hidden, the third moves up by one such step.
        const float step = isLine ? 35 : 25;
        // Shown once more at the end, to see that the room comes back.
        for (const bool isShown : {true, false, true}) {
            second->setVisible(isShown);
            host.stage.step();
            EXPECT_FLOAT_EQ(distance(first), 0);
            EXPECT_FLOAT_EQ(distance(third), isShown ? 2 * step : step);
        }
    }
}
