/*
 * Switches a button off and lays an invisible item over it that speaks the reason when tapped, or
 * makes a button pale.
 */
#include "Classes/ui/WhyNot.h"

#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/SFMenuItemImage.h"

using namespace engine;

namespace {

// Lies on the button, which lets touches pass as long as it is switched off.
class Reason : public MenuItem {
public:
    bool init(const std::string& words) {
        words_ = words;
        return MenuItem::init({});
    }
    void activate() override { FlyWordView::showFlyWord(words_); }

private:
    std::string words_;
};

} // namespace

void ui::sayWhyNot(MenuItem* button, const Text& why) {
    constexpr int kReason = 7340; // tag
    button->setEnabled(why.shown.empty());
    // The old reason goes first, so repeated calls don't pile up items, and an empty text leaves
    // the button bare.
    button->removeChildByTag(kReason);
    if (why.shown.empty()) return;
    Reason* const reason = add(button, make<Reason>(why.shown), {.anchor = DownLeft, .tag = kReason});
    // As large as the button, so that a tap anywhere on it is answered.
    reason->setContentSize(button->getContentSize());
}

void ui::setPale(SFMenuItemImage* button, bool isPale) {
    constexpr uint8_t kPale = 110;
    // 110 of 255 is about 43 percent.
    button->setOpacity(isPale ? kPale : 255);
    button->setPossible(!isPale);
}
