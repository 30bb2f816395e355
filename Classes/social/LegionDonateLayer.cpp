/*
 * Lets the player choose on a slider how much silver to give for one technology. The day's
 * allowance follows from his level, and what he has given already is taken from the technology
 * data; the difference is the slider's range. showAmount and confirm read the slider in the same
 * way, so the number on the form is the number sent.
 */
#include "Classes/social/LegionDonateLayer.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Listing.h"
#include "rules/LegionRules.h"

using namespace engine;
using namespace ui;

namespace {

int givenToday() {
    return legions()->getTechnologyData().getTodayDonation();
}

int mostToday() {
    return legion::getMostGiven(gameWorld()->getModelPlayerInfo()->getLevel());
}

} // namespace

bool LegionDonateLayer::init(LegionOrder* donation, int technology) {
    const auto& arts = legions()->technologyRawInfoVecotor();
    // The technology is an index into the raw list; one outside it leaves the title empty instead
    // of reading past the end.
    const bool isKnown = technology >= 0 && size_t(technology) < arts.size();
    if (!LegionDialog::init({540, 400}, isKnown ? arts[size_t(technology)].getName() : "")) return false;
    donation_ = donation;
    technology_ = technology;
    constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    // Not below 0, so the slider's range stays valid even if more was given than the allowance now
    // permits.
    const float most = float(std::max(0, mostToday() - givenToday()));
    // The least of what is left, what he owns and an even share of the day's allowance. With an
    // allowance of 1000, three gifts a day and plenty of silver, this is 333.3, set as 334.
    // Rounding up cannot pass the other two bounds, since they are whole numbers.
    const float suggested =
        std::min({most, float(player->getSilver()), float(mostToday()) / legion::kGiftsADay});
    amount_ = label("");
    slider_ = SFSlider::sliderFromFiles("set_slider_b.png", "set_slider_p.png", "food_select.png");
    slider_->setContentSize({400, 20});
    slider_->setMinimumValue(0);
    slider_->setMaximumValue(most);
    slider_->setValue(std::ceil(suggested)); // who opens this wants to give
    slider_->addTargetWithActionForControlEvents({this, &LegionDonateLayer::showAmount},
                                                 SFControl::ValueChanged);
    const std::string today = formatString("%'d / %'d", givenToday(), mostToday());
    add(getBox(), {{line({label("LegionDonateLayer_TodayDonations", kCaption), label(today)}, 10),
                    {.at = {50, 100}, .from = MiddleLeft}},
                   {line({label("LegionDonateLayer_CurrentDonations", kCaption), amount_}, 10),
                    {.at = {50, 60}, .from = MiddleLeft}},
                   {slider_, {.at = {0, 18}, .from = Centre}},
                   {label(text("LegionDonateLayer_Contribution", legion::kSilverAPoint), {.box = {440, 0}}),
                    {.at = {50, -44}, .from = MiddleLeft, .anchor = MiddleLeft}}});
    // The handler was added after setValue, so the first amount has to be shown by hand.
    showAmount();
    return true;
}

void LegionDonateLayer::showAmount() {
    amount_->setString(grouped(int(slider_->getValue()))); // as much as will be sent
}

bool LegionDonateLayer::confirm() {
    // Asked again here, because the models may have changed since the form was opened.
    if (givenToday() >= mostToday()) {
        FlyWordView::showFlyWord("LegionDonateLayer_TodayDonatedFull");
        return false;
    }
    return donation_->give(&ModelLegion::requestLegionDonate, technology_, int(slider_->getValue()));
}
