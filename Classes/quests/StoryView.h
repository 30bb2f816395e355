// A talk between the player and those whom he meets on his campaign: line by line, each with the face and the
// name of whoever speaks. It lies over everything, and whoever waits for its end hears
// LocalMessage::TalkEnded.
#pragma once

#include "Classes/quests/Speaker.h"
#include "Classes/quests/Typewriter.h"
#include "engine/scene/layer.h"

#include <functional>

struct StoryLine {
    enum Place { Left, Right, Closing }; // the last line stands in the middle, after the battle
    static constexpr int kPlayer = -1;

    // "right hero:14 say:Will you watch or help?", or with his mood: "right hero:14 look:angry say:..."
    explicit StoryLine(const std::string& written);

    Place place = Left;
    int hero = kPlayer;
    Speaker::Mood mood = Speaker::Calm;
    std::string words;
};

// Of the player, from his belt up: with the face that he has in battles, too.
std::string getPlayerPicture();

class StoryView : public engine::Layer {
public:
    static StoryView* create() { return engine::make<StoryView>(); }
    bool init() override;
    void tell(const std::vector<StoryLine>& lines,
              const std::function<void()>& next = {}); // when all is said
    void ccTouchEnded(engine::Touch* touch) override;
    bool keyBackClicked() override; // the player has heard enough

private:
    void showNextConversation();
    void end();

    std::vector<StoryLine> lines_;
    size_t next_ = 0;
    std::vector<std::function<void()>> after_;
    engine::Ref<engine::Node> speaker_;
    engine::Ref<Typewriter> words_; // his
};
