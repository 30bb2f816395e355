/*
 * Turns written story lines into places, speakers, moods and words, and plays them one at a time.
 * tell() adds to a queue and starts it if nothing has been shown yet; a tap first completes the
 * current line and then asks for the next. When the queue is used up, or on the back key, end()
 * removes the view, sends TalkEnded and runs what was to follow. Each line gets a new speaker node
 * holding box, face and name.
 */
#include "Classes/quests/StoryView.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/input/touches.h"
#include "rules/CityRules.h"

#include <sstream>

using namespace engine;
using namespace ui;

// "right hero:14 look:angry say:Go home" gives Right, 14, Angry and "Go home". A speaker not
// written as hero and number is the player. Closing cannot be written here; StoryMgr sets it.
StoryLine::StoryLine(const std::string& written) {
    constexpr size_t kLabel = 4; // "say:"
    constexpr std::string_view kLook = "look:";
    std::istringstream parts(written);
    std::string side, speaker, word;
    parts >> side >> speaker;
    if (side != "left") place = Right;
    if (std::sscanf(speaker.c_str(), "hero:%d", &hero) != 1) hero = kPlayer;
    while (parts >> word) {
        // Counts only before the first word, so a later "look:" remains part of what is said.
        const bool isLook = words.empty() && word.starts_with(kLook);
        if (isLook)
            mood = Speaker::moodOf(word.substr(kLook.size()));
        else
            words += (words.empty() ? "" : " ") + word;
    }
    // The label hangs on the first word, so it is cut off once all words are joined.
    words.erase(0, kLabel);
}

std::string getPlayerPicture() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const int portrait = player->getHeadId();
    // Outside 1 to kLordsPortrait - 1 the picture follows the kingdom, with a negative one taken
    // as 0.
    return portrait > 0 && portrait < city::kLordsPortrait
               ? formatString("general_re%d.webp", portrait)
               : formatString("guide_head_big_%d.png", std::max(player->getKindomId(), 0));
}

bool StoryView::init() {
    if (!Layer::init()) return false;
    setModal(TouchPriority::Dialogs);
    addChild(ColourLayer::create({0, 0, 0}, 128, adapterGetScreenSize()));
    return true;
}

void StoryView::tell(const std::vector<StoryLine>& lines, const std::function<void()>& next) {
    lines_.insert(lines_.end(), lines.begin(), lines.end());
    if (next) after_.push_back(next);
    // Once a line has been shown, added ones wait for the player's taps.
    if (!words_) showNextConversation();
}

void StoryView::ccTouchEnded(Touch*) {
    if (!words_->finish()) showNextConversation();
}

bool StoryView::keyBackClicked() {
    // The remaining lines are dropped, but what was to follow the talk still happens.
    end();
    return true;
}

void StoryView::showNextConversation() {
    // Takes the old box, face and name away together, as they all hang on this node.
    if (speaker_) speaker_->removeFromParent();
    if (next_ == lines_.size()) return end();
    const StoryLine& line = lines_[next_++];
    // Called only when a hero speaks: the player's -1 is no hero to look up.
    const auto hero = [&]() -> const ModelHeroRaw& {
        return gameWorld()->getModelGeneral()->getHeroRaw(line.hero);
    };
    const bool isPlayer = line.hero == StoryLine::kPlayer;

    // He stands behind the upper edge of his words, and his name lies on it.
    const Size screen = adapterGetVisibleSize();
    const bool isClosing = line.place == StoryLine::Closing, isRight = line.place == StoryLine::Right;
    const float width = isClosing ? 0.82f * kWindowWidth : screen.width;
    speaker_ = add(this, Node::create(), {adapterGetdScnVisibleOrigin()});
    speaker_->setContentSize(screen);
    Node* const box = Node::create();
    box->setContentSize({width, Typewriter::kHeight});
    constexpr float kFarewell = 110; // above the lower edge: no staff reaches the title
    add(speaker_.get(), box, {{0, isClosing ? kFarewell : 0}, DownCentre, DownCentre});

    Speaker* const face = Speaker::create(isPlayer ? getPlayerPicture()
                                                   : formatString("general_re%d.webp", hero().getHeadId()));
    // Must come before speak(), which places the faces according to the side.
    if (isRight) face->turnRound(); // he looks at whom he speaks to
    face->speak(line.words, line.mood);
    const float faceWidth = face->getContentSize().width;
    const Point9 edge = isRight ? UpRight : UpLeft;
    constexpr float kLean = 10; // so far below his place a corner sinks while he speaks
    add(box, face,
        {.at = {0, isClosing ? kLean : 0},
         .from = isClosing ? DownLeft : edge,
         .anchor = isRight ? DownRight : DownLeft});
    // A face 300 wide keeps 330 free on its own side and 90 on the other; the name's middle then
    // lies 150 from the edge.
    const float beside = isClosing ? 100 : 1.1f * faceWidth;
    words_ = add(box, Typewriter::create({width, Typewriter::kHeight},
                                         {.left = isRight ? 90 : beside,
                                          .right = isRight ? beside : 90,
                                          .ground = isClosing ? "pop_bg1.png" : "pop_bg2.png"}));
    add(box, namePlate(isPlayer ? gameWorld()->getModelPlayerInfo()->getNickName() : hero().getName()),
        {{isRight ? -faceWidth / 2 : faceWidth / 2, 0}, edge, Centre});
    words_->write(line.words);
}

void StoryView::end() {
    // Taken out first, because removal may destroy this view. From there on only local things are
    // touched, and a follower may open a new talk.
    const std::vector<std::function<void()>> after = std::exchange(after_, {});
    removeFromParent();
    touches().surprise(); // who taps through a talk means no button below it
    SFGameSimulator::sendLocal(LocalMessage::TalkEnded);
    for (const auto& next : after) next();
}
