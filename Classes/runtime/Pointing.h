// Whoever has just been sent somewhere to press a button finds a finger there: it waits until the button can
// be seen, and goes with the first tap. No lesson of the tutorial turns him away from it.
//
//     ActiveOption::openAcademyView();
//     pointing::pointAt("shengji"); // see ui/Named.h
#pragma once

#include "Classes/runtime/Hooks.h"

namespace pointing {

inline hooks::Hook<void(const std::string&)> pointAt("pointing::pointAt");
inline hooks::Hook<void(const std::string&)> stopAt("pointing::stopAt"); // another button has done the same

// The name of the place that a lesson speaks of: nothing that floats may hide it.
inline constexpr char kPlace[] = "pointed at";

} // namespace pointing
