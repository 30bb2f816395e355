/*
 * Lets the player pick another training mode for one hero and hands the choice to its owner.
 * init() offers the modes that his VIP level opens and makes the window as high as they need. A
 * tap on one goes to modeChoice(), which stores it and shows or hides the OK button;
 * confirmCallBack() closes the dialog and passes it to the owner, who reads getHero() and
 * getMode(). No request is sent from here.
 */
#include "Classes/heroes/ArmyTrainningModeChoice.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/SFRadioButton.h"
#include "rules/TrainingRules.h"

using namespace engine;
using namespace ui;

namespace {

struct Mode {
    const char *name, *description;
    Colour colour;
};
// Goes side by side with training::kModes: the index is the mode's number in both, so a mode added
// there needs its entry at the same position here.
constexpr Mode kModeTable[std::size(training::kModes)] = {
    {"ArmyTrainningModeChoice_NormalMode", "ArmyTrainningModeChoice_NormalMode", {220, 198, 171}},
    {"ArmyTrainningModeChoice_EnhancedMode", "ArmyTrainningModeChoice_EnhancedMode2", {139, 201, 236}},
    {"ArmyTrainningModeChoice_AdvancedMode", "ArmyTrainningModeChoice_AdvancedMode4", {74, 246, 167}},
    {"ArmyTrainningModeChoice_PlatinumMode", "ArmyTrainningModeChoice_PlatinumMode8", {165, 239, 59}},
    {"ArmyTrainningModeChoice_DiamondMode", "ArmyTrainningModeChoice_DiamondMode25", {255, 74, 50}},
    {"ArmyTrainningModeChoice_ExtremeMode ", "ArmyTrainningModeChoice_ExtremeMode100 ", {255, 246, 0}},
};

Label* coloured(const Text& words, Colour colour, const char* size = "size1") {
    Label* const shown = label(words, {.size = size});
    shown->setColor(colour);
    return shown;
}

} // namespace

bool ArmyTrainningModeChoice::init(int hero, const Callback& confirmed) {
    constexpr float kWidth = 600, kAround = 150, kRow = 59; // of the frame and the button; of a mode
    const ModelTrain* const trainees = gameWorld()->getModelTrain();
    const ModelTrainTask& task = trainees->getTrainHero(hero);
    const int mode = task.getTrainType();
    const int vipLevel = gameWorld()->getModelPlayerInfo()->getVipLevel();
    const auto open =
        std::ranges::count_if(training::kModes, [=](const auto& row) { return row.vipLevel <= vipLevel; });
    // Three open modes make it 150 + 3 * 59 = 327 high.
    if (!initWH(kWidth, kAround + kRow * float(open))) return false;
    hero_ = hero;
    present_ = chosen_ = mode;
    confirmed_ = confirmed;
    Node* const box = getContainer();
    // Has to exist before the radio buttons, because modeChoice() changes it.
    ok_ =
        add(box, button(kRedButton, "SFGameSimulator_OK", {this, &ArmyTrainningModeChoice::confirmCallBack}),
            {.at = {-30, 30}, .from = DownRight, .anchor = DownRight});

    std::vector<Node*> title{
        label("ArmyTrainningModeChoice_CurMode",
              {.size = "size2", .colour = "form_title_color", .outline = "form_title_stroke"})};
    if (mode >= 0 && mode < int(std::size(kModeTable)))
        title.push_back(coloured(kModeTable[mode].name, kModeTable[mode].colour, "size2"));
    add(box, line(title, 10), {.at = {30, -28}, .from = UpLeft});

    SFRadioButtonGroup::Buttons buttons;
    for (int i = 0; i < int(std::size(kModeTable)); ++i) {
        if (training::kModes[i].vipLevel > vipLevel) continue;
        buttons.push_back(SFRadioButton::radioButtonWithLabel(
            column({coloured(text(kModeTable[i].description, training::kModes[i].gold), kModeTable[i].colour),
                    label(tellLessons(i), {.colour = "green"})}),
            {this, &ArmyTrainningModeChoice::modeChoice, i}));
    }
    SFRadioButtonGroup* const modes =
        add(box, SFRadioButtonGroup::radionButtonGroupWith(buttons), {.at = {30, -70}, .from = UpLeft});
    // The position of a button is taken for the number of its mode, which holds as long as kModes
    // rises by VIP level and the open ones come first. A negative mode becomes a huge size_t and
    // goes to the other branch.
    if (size_t(mode) < buttons.size()) {
        modes->setSelected(mode);
    } else { // it came with a VIP level that the player no longer has
        modes->getSelectedRadioButton()->setChooiceMe(false);
    }
    return true;
}

void ArmyTrainningModeChoice::modeChoice(int mode) {
    chosen_ = mode;
    ok_->setVisible(chosen_ > present_); // the others would take away what was paid for
}

// Reckons with the seconds that are left of his training, not with its whole length, so the same
// mode promises less the later he asks.
int ArmyTrainningModeChoice::lessonsIn(int mode) const {
    const int left = getSecondsUntil(gameWorld()->getModelTrain()->getTrainHero(hero_).getFinishTime());
    return ModelTrain::getLessons(gameWorld()->getModelGeneral()->getActiveHero(hero_), mode, left);
}

// Whoever has learned all that he can for now wastes the rest of a better one.
std::string ArmyTrainningModeChoice::tellLessons(int mode) const {
    const int lessons = lessonsIn(mode);
    // Compared with the mode just below: if modes 2 and 3 would both bring 5000, mode 3 says that
    // there is no more to gain. The present mode and lower ones skip this.
    if (mode > present_ && lessons <= lessonsIn(mode - 1)) return text("ArmyTrainningModeChoice_NoMore");
    const int room = ModelTrain::getRoom(gameWorld()->getModelGeneral()->getActiveHero(hero_));
    return text(lessons < room ? "ArmyTrainningView_Lessons" : "ArmyTrainningModeChoice_AllLessons", lessons);
}

void ArmyTrainningModeChoice::confirmCallBack() {
    // Leaving the parent may drop the last reference to the dialog, yet confirmed_ is its member
    // and the owner still reads from it. This one holds it until the call is over.
    const Ref<ArmyTrainningModeChoice> self(this); // it tells what was chosen
    removeFromParent();
    confirmed_(this);
}
