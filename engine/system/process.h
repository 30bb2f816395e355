// The end of the program.
#pragma once

namespace engine {

[[noreturn]] void endProcess(); // at once, with the settings on disk

} // namespace engine
