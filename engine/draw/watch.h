// Whether anybody looks at the screen. When nobody does, frames run as ever, but their drawing is left out.
#pragma once

namespace engine {

void setScreenWatched(bool isWatched);

} // namespace engine
