// Reading a large picture takes longer than a frame. Whoever knows that it will be wanted soon has it read on
// another thread; who loads it then gets it at once, or waits for the rest.
//
//     readAhead("combat.webp");
#pragma once

#include <string_view>

namespace engine {

void readAhead(std::string_view picture); // a file; nothing happens when it is there already, or missing

} // namespace engine
