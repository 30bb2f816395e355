// Several names as one reads them.
//
//     names::inALine({"Guan Yu", "Zhang Fei", "Hua Tuo"}) // "Guan Yu, Zhang Fei and Hua Tuo"
#pragma once

#include <string>
#include <vector>

namespace names {

std::string inALine(const std::vector<std::string>& names); // "" for none

} // namespace names
