// What stands on a captain's flag: the written sign of his family. Families that sound alike have signs of
// their own.
#pragma once

#include <string>
#include <string_view>

std::string familySign(std::string_view name); // the first letter of whoever has none
