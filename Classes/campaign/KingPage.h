// What the pages of the throne share.
#pragma once

#include "Classes/ui/Layout.h"

inline constexpr ui::Style kTitleOfKing{.size = "size2", .colour = "gold", .outline = "oringe_2"};
