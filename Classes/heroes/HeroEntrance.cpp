/*
 * Shows a hero who has just joined, in a window over the others: he moves in from the left, then
 * his stars, his greeting and the invitation to go on appear in turn. It opens through show, or by
 * its registered name for one particular hero. init builds everything at once, and the delays of
 * the actions make the sequence. A tap closes it, but not in the first moment.
 */
#include "Classes/heroes/HeroEntrance.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/LabelExtensions.h"
#include "engine/actions/action.h"
#include "engine/system/clock.h"
#include "rules/CampaignRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Size kHall{840, 460};
constexpr float kFrame = 12, kHero = 230, kWords = 502; // where he stands, and what he says
constexpr float kArrival = 0.45f;                       // seconds

Action* later(float seconds, Action* action) {
    // Until the wait is over the node stays as it was made, so callers hide it first by scale or
    // opacity.
    return act::sequence(act::wait(seconds), action);
}

// Registers while the program's globals are set up; the function itself runs when the screen is
// asked for. It gives null if the player doesn't have this hero.
const bool registered = screens::add("FirstComradeView", []() -> Node* { // who comes by himself
    constexpr int kHero = campaign::kFirstComrade;
    return gameWorld()->getModelGeneral()->isActiveHeroExist(kHero) ? make<HeroEntrance>(kHero) : nullptr;
});

} // namespace

void HeroEntrance::show(int heroId) {
    ActiveOption::openOver(make<HeroEntrance>(heroId), SceneOrder::Lessons);
}

bool HeroEntrance::init(int heroId) {
    if (!DialogueView::init(kHall)) return false;
    getForm()->setTouchEnabled(false); // any tap is for this one
    getForm()->showMarkLayer(true);
    setModal(TouchPriority::Dialogs);

    const Size inside{kHall.width - 2 * kFrame, kHall.height - 2 * kFrame};
    Sprite* const hall = add(getForm()->getContainer(), picture("hero_background.webp"), {.from = Centre});
    const Size whole = hall->getContentSize();
    // Keeps 816 by 436 inside the frame: both sides lose alike, the height loses at one edge only.
    // A picture of 1000 by 600 would be read from (92, 164).
    hall->setTextureRect(
        {(whole.width - inside.width) / 2, whole.height - inside.height, inside.width, inside.height});

    // A monotonic clock, so that setting the device's time can't lock the window or close it
    // early.
    cameAt_ = clock::monotonic();
    const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(heroId);
    // Greetings are kept under the hero's id written as text.
    const std::string greeting = json::text(FileHelper::loadJson("greetings.json"), std::to_string(heroId));
    addHero(hero.getHeadId());
    addWords(hero.getName(), hero.getLever(), greeting);

    constexpr int kGreat = 4; // stars
    AudioManager::shared()->playEffect(hero.getLever() < kGreat ? sound::kOpenDoor : sound::kLevelUp);
    return true;
}

void HeroEntrance::ccTouchEnded(Touch*) {
    constexpr double kGlance = 0.7; // who taps faster has meant what was there before
    if (clock::monotonic() - cameAt_ > kGlance) closeCCWinForm();
}

// He walks in from the left.
void HeroEntrance::addHero(int look) {
    constexpr float kSize = 1.08f, kWay = 160;
    // Starts 160 left of his place, at 70, and is moved by the same 160, so he ends at kHero. He
    // is fully visible after half the way's time.
    Sprite* const body = add(getForm()->getContainer(), picture(formatString("sa_%d.webp", look)),
                             {.at = {kHero - kWay, kFrame + 4}, .anchor = DownCentre});
    body->setScale(kSize);
    body->setOpacity(0);
    body->runAction(
        act::together(act::fadeIn(kArrival / 2), act::easeOut(act::moveBy(kArrival, {kWay, 0}), 2)));
}

void HeroEntrance::addWords(const std::string& name, int stars, const std::string& greeting) {
    constexpr float kWide = 300, kStar = 34;
    Node* const box = getForm()->getContainer();
    add(box,
        fitWidth(label(name,
                       {.font = "font3", .size = "size16", .colour = "gold", .outline = "form_title_stroke"}),
                 kWide),
        {.at = {kWords, 356}, .anchor = Centre});
    for (int i = 0; i < stars; ++i) { // one after the other
        Sprite* const star = add(box, picture("recuit_hero_star.png"),
                                 {{kWords + kStar * (float(i) - float(stars - 1) / 2), 306}});
        star->setScale(0);
        // The first star comes when he has arrived and each further one 0.12 seconds later. It
        // swells to 2 and settles at 1.4.
        star->runAction(later(kArrival + 0.12f * float(i),
                              act::sequence(act::scaleTo(0.1f, 2), act::scaleTo(0.1f, 1.4f))));
    }
    Label* const words = label(greeting, {.size = "size5",
                                          .colour = "white_1",
                                          .box = {kWide, 0},
                                          .align = Align::Centre,
                                          .outline = "form_title_stroke"});
    add(box, words, {.at = {kWords, 190}, .anchor = Centre});
    words->setOpacity(0);
    // Waits until the last star has begun: with four stars, 0.45 + 0.48 = 0.93 seconds.
    words->runAction(later(kArrival + 0.12f * float(stars), act::fadeIn(0.3f)));

    constexpr float kRead = 2;
    Label* const invitation =
        add(box, label("GuideView_ClickContinue", {.colour = "yellow_1", .outline = "form_title_stroke"}),
            {.at = {kWords, 44}, .anchor = Centre});
    invitation->setOpacity(0);
    // Only the invitation waits for two seconds; a tap already closes the window after kGlance.
    invitation->runAction(later(kRead, act::fadeIn(0.3f)));
}
