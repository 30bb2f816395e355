// The hour and the weather of a battle. They belong to the army that is met there, whatever the calendar
// says: so no two battles in a row look alike.
#pragma once

enum class Sky { Dusk, Day, Fog, Dawn, Rain, Night, Dust, Count };

// By the army's number on the campaign's road.
constexpr Sky skyOver(int army) {
    return army > 0 ? Sky(army % 1000 % int(Sky::Count)) : Sky::Day;
}
