/*
 * Asks for one piece at a time and hands it out to be worn. Each goOn plans the next search after
 * a pause, provided that begin or a later search has handed one out.
 */
#include "Classes/equipment/GearDresser.h"

bool GearDresser::init(const Find& find, const Wear& wear) {
    find_ = find;
    wear_ = wear;
    return true;
}

void GearDresser::begin() {
    last_ = fitting::kNone;
    wearNext();
}

void GearDresser::goOn() {
    constexpr float kPause = 0.1f; // until the store house knows it, too
    if (last_ != fitting::kNone) scheduleOnce({this, &GearDresser::wearNext}, kPause);
}

void GearDresser::stop() {
    unschedule({this, &GearDresser::wearNext});
    last_ = fitting::kNone;
}

void GearDresser::wearNext() {
    const int piece = find_();
    // The same piece found again would otherwise be handed out without end.
    if (piece == fitting::kNone || piece == last_) return;
    last_ = piece;
    wear_(piece);
}
