// Where a stretchable picture is cut. The picture says it itself: black pixels in its first row and first
// column mark the part that stretches, up to the next transparent one. That outer frame of one pixel is never
// shown.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/geometry.h"
#include "engine/base/names.h"

class SFCapInsetMgr : public Singleton<SFCapInsetMgr> {
public:
    // The part that stretches, in pixels, y from the top; empty for a picture without marks. Read once for
    // each file.
    engine::Rect getCapInsetMap(std::string_view file);

private:
    engine::NameMap<engine::Rect> insets_;
};
