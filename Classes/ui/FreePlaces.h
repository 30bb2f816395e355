// Where something can float over the screen for a moment, and what it would hide there of all that is read.
//
//     const FreePlaces places(toast);
//     toast->setPosition(places.findBest(wish, toast->getContentSize()).at);
#pragma once

#include "engine/scene/node.h"

#include <string>
#include <vector>

namespace ui {

// By these tags the screen knows what floats over it.
enum FloatingTag {
    kWords = -10010013, // a short message
    kNews = kWords - 1,
    kRewards = kWords - 2,
    kAmounts = kWords - 3, // and whatever is on its way out
    kTally = kWords - 4,
    kLesson = kWords - 5,
};

std::string textOf(const engine::Node* thing); // all that it says

class FreePlaces {
public:
    explicit FreePlaces(const engine::Node* thing);

    float hiddenAt(engine::Point at, engine::Size size) const; // in pixels of words

    struct Found {
        engine::Point at;
        float price; // what it hides there, and the way
    };
    // The nearest one that hides nothing, or else the least.
    Found findBest(engine::Point wish, engine::Size size) const;

private:
    std::vector<engine::Rect> words_, taken_;
};

} // namespace ui
