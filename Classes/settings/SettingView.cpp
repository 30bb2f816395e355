/*
 * Builds the settings window as a list of five sections: sound, city, account, agreement and
 * update. init builds them all once, and their controls call back into the view. A changed volume
 * or city animation is stored at once and also passed on to the running game, by a direct call or
 * a local message. The agreement takes the list's place: sections_ is hidden meanwhile, and its
 * visibility is the state by which the back key decides.
 */
#include "Classes/settings/SettingView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/AutoUpdate.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/ClickEffect.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/SFCheckBox.h"
#include "Classes/ui/SFScollArea.h"
#include "engine/system/settings.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(SettingView);

namespace {

constexpr Style kTitle{.font = "font3", .colour = "gold"}, kCaption{.font = "font2", .colour = "white_1"};

// The row number ties things together: it is the slider's place in sliders_ and the argument that
// each volume button and slider hands to its callback.
constexpr struct {
    const char *caption, *stored;
    void (AudioManager::*set)(float);
} kVolumes[] = {
    {"SettingView_VoiceEffect", "voiceVol", &AudioManager::setEffectVolumn},
    {"SettingView_Musice", "musicVol", &AudioManager::setMusicVolumn},
};

// Five times 102 is 510, less than the 570 that init gives the list.
constexpr Size kSection{900, 102}; // all five stand in the window at once
constexpr float kMiddle = 34;      // of the line below a section's title

// An empty section with its title and the rule that ends it.
Node* section(const char* title) {
    Node* node = Node::create();
    node->setContentSize(kSection);
    add(node, label(title, kTitle), {.at = {20, 80}, .anchor = MiddleLeft});
    add(node, picture("legion_wline.png"), {.from = DownCentre});
    return node;
}

// Goes through the game world to the player's info, so both must exist before init builds the city
// section.
std::string cityAnimationKey() { // the castle asks for it too
    return gameWorld()->getModelPlayerInfo()->settingKey("tarroquin_isPlayAction");
}

} // namespace

bool SettingView::init() {
    if (!Layer::init()) return false;
    sections_ = add(this, SFRoll::rollWithViewSize({920, 570}), {.at = {20, 8}, .z = 1});
    sections_->setCellSize(kSection);
    sections_->addNode(soundSection(), 0, 3);
    sections_->addNode(citySection(), 0, 2);
    sections_->addNode(accountSection(), 0, 4);
    sections_->addNode(agreementSection(), 0, 6);
    sections_->addNode(updateSection(), 0, 5);
    return true;
}

// --- sound

Node* SettingView::soundSection() {
    Node* sound = section("SettingView_SetSound");
    for (int i : {0, 1}) {
        SFSlider* slider =
            SFSlider::sliderFromFiles("set_slider_b.png", "set_slider_p.png", "food_select.png");
        slider->setContentSize({160, 8});
        slider->setMinimumValue(0);
        // The stored value is on the slider's own scale. It is set before the callback is
        // attached, so merely opening the window doesn't call changeVolume.
        slider->setValue(settings().getFloat(kVolumes[i].stored));
        slider->addTargetWithActionForControlEvents({this, &SettingView::changeVolume, i},
                                                    SFControl::ValueChanged);
        sliders_[i] = slider;

        const float x = 40 + 430 * float(i);
        add(sound, label(kVolumes[i].caption, kCaption), {.at = {x, kMiddle}, .anchor = MiddleLeft});
        add(sound, button({"voice_stop_btn.png"}, {this, &SettingView::silence, i}), {x + 120, kMiddle});
        add(sound, slider, {x + 240, kMiddle});
        add(sound, button({"voice_all_btn.png"}, {this, &SettingView::fullVolume, i}), {x + 360, kMiddle});
    }
    return sound;
}

void SettingView::changeVolume(int volume) {
    const auto& [caption, stored, set] = kVolumes[volume];
    // A slider at 70 gives the audio manager 0.7, but 70 is stored, because soundSection puts the
    // stored number back on the slider undivided.
    const float value = sliders_[volume]->getValue();
    (AudioManager::shared()->*set)(value / 100);
    settings().setFloat(stored, value);
}

// --- the city

Node* SettingView::citySection() {
    Node* city = section("SettingView_actionSetting");
    SFCheckBox* animation = SFCheckBox::checkBox("SettingView_actionOnCity");
    // Without a stored choice the animation counts as switched on.
    animation->setIsSelected(settings().getBool(cityAnimationKey(), true));
    animation->setClickCallBack({this, &SettingView::switchCityAnimation});
    add(city, animation, {.at = {40, kMiddle}, .anchor = MiddleLeft});
    SFMenuItemImage* const more =
        button(kGreenButton, "SettingView_IntoSeting", {this, &SettingView::showMore});
    setLook(more, kGreenButton, false); // there is no more
    add(city, more, {800, kMiddle});
    return city;
}

void SettingView::switchCityAnimation(SFControl* box) {
    // The setting serves the next time that it is read; the message tells the running client now.
    settings().setBool(cityAnimationKey(), box->getIsSelected());
    SFGameSimulator::sendLocal(box->getIsSelected() ? LocalMessage::ShowTownLife
                                                    : LocalMessage::HideTownLife);
}

void SettingView::showMore() {
    FlyWordView::showFlyWord("SettingView_PlaseWait");
}

// --- the account

Node* SettingView::accountSection() {
    Node* account = section("SettingView_AccountMgr");
    const std::string server = text("SettingView_CurrentServer") + ServerConfigInfo::serverData.getName();
    add(account, label(server), {.at = {40, kMiddle}, .anchor = MiddleLeft});
    add(account, button(kGreenButton, "SettingView_AccountMgr", {this, &SettingView::showAccountView}),
        {480, kMiddle});
    add(account, button(kGreenButton, "AccountViewMgr_ChangeAccount", {this, &SettingView::changeAccount}),
        {640, kMiddle});
    add(account, button(kRedButton, "SettingView_ExistGame", {this, &SettingView::showExitView}),
        {800, kMiddle});
    return account;
}

void SettingView::showAccountView() {
    Node* account = screens::create("AccountViewMgr");
    // When create gives nothing, the view stays as it is. With z at 10 the account view lies above
    // the list, which has 1.
    if (account) add(this, account, {.at = {-adapterGetXOffset() / 2, -adapterGetYOffset() / 2}, .z = 10});
}

void SettingView::changeAccount() {
    SFGameSimulator::shared()->changeAccount();
}

void SettingView::showExitView() {
    ExitView* question = ExitView::create();
    addChild(question, 3, 7);
    question->becomeWindow();
}

// --- the user agreement

Node* SettingView::agreementSection() {
    Node* agreement = section("SettingView_UserProtocol");
    const std::string edition = text("SettingView_ServerInfo", DataConfig::shared()->getPRO_Name());
    add(agreement, label(edition), {.at = {40, kMiddle}, .anchor = MiddleLeft});
    // rateGame opens this very address, so without one there is no button to call it.
    if (!DataConfig::shared()->getRateItNow().empty())
        add(agreement, button(kGreenButton, "SettingView_RateItNow", {this, &SettingView::rateGame}),
            {640, kMiddle});
    add(agreement, button(kGreenButton, "SettingView_UserProtocol", {this, &SettingView::showAgreeInfo}),
        {800, kMiddle});
    return agreement;
}

void SettingView::rateGame() {
    SFGameSimulator::sendLocal(LocalMessage::OpenLink, DataConfig::shared()->getRateItNow());
}

void SettingView::showAgreeInfo() {
    // Hiding the list keeps its sections and their values, so going back needs no rebuilding.
    sections_->setVisible(false);
    // A node of its own for the text and the button, so that showSettingView removes both in one
    // call.
    agreement_ = add(this, Node::create());

    const Rect place(20, 100, 920, 460);
    SFScollArea* area = add(agreement_, SFScollArea::scrollAreaWithRect(place), {place.origin});
    area->setLockHorizontal(true);
    Label* words = label(FileHelper::loadTxt("agreeInfo1.txt"), {.colour = "yellow_1", .box = {840, 0}});
    // The anchor is the middle of the text's top edge, placed at (460, 460) in the area: a text
    // 840 wide has 40 free on either side and starts at the top.
    words->setAnchor(0.5f, 1);
    area->addControl(words, {place.size.width / 2, place.size.height});
    add(agreement_, button(kRedButton, "PayChannelView_Goback", {this, &SettingView::showSettingView}),
        {840, 50});
}

bool SettingView::keyBackClicked() {
    // While the list is showing there is nothing to close here, so the key is reported as unused.
    if (sections_->isVisible()) return false;
    showSettingView();
    return true;
}

// Called by the agreement's button and the back key, both while the agreement is open. agreement_
// isn't reset, so the visibility of sections_, not this pointer, tells that it has been closed.
void SettingView::showSettingView() {
    agreement_->removeFromParent();
    sections_->setVisible(true);
}

// --- newer versions

Node* SettingView::updateSection() {
    Node* update = section("SettingView_UpdateOnline");
    const std::string version = DataConfig::shared()->getVersion(); // as the first screen shows it
    add(update, label(text("SettingView_CurrentVersion", version)),
        {.at = {40, kMiddle}, .anchor = MiddleLeft});
    // Asked once, while the section is being built: a version found later gets its button only
    // when the section is built again.
    if (AutoUpdate::shared()->haveNewVerson()) {
        add(update, button(kRedButton, "SettingView_UpdateImmediately", {this, &SettingView::update}),
            {800, kMiddle});
    }
    return update;
}

void SettingView::update() {
    AutoUpdate::shared()->immediateUpate();
}
