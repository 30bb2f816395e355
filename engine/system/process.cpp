#include "engine/system/process.h"

#include "engine/system/settings.h"

#include <cstdlib>

namespace engine {

void endProcess() {
    settings().flush();
    std::quick_exit(0); // other threads may still be at work, so nothing is torn down under them
}

} // namespace engine
