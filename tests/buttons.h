// Where the buttons stand to which the tutorial leads a newcomer, read off the real screens. The tutorial's
// table is made from them (bench/tutorial_places), and a test tells when a screen has moved.
#pragma once

#include "Classes/runtime/Adapter.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/ViewNotify.h"

#include <array>
#include <map>
#include <string>
#include <vector>

// As the table counts: in half pixels, from each of the nine corners, edges and the centre (Point9).
using Places = std::array<Point, 9>;

// By their names. Plays through them with a player of his own.
std::map<std::string, Places> findButtons(Size shape);

// Hears where the tutorial is told to point, when it has asked a screen.
class Pointer : public engine::Object {
public:
    Pointer() { notify_.addObserver(LocalMessage::Tutor, this, &Pointer::hear); }
    std::vector<Point> places;

private:
    void hear(SFActionEvent* event) {
        if (event->getArgument(0) == int(TutorOrder::ItIsThere))
            places.emplace_back(event->getArgument(1).asFloat(), event->getArgument(2).asFloat());
    }
    ViewNotify notify_;
};
