/*
 * Fits the layout of 960 x 640 to the device's frame and tells where its points then lie.
 * adapterSetDeviceType() comes first, since it stores the type and sets the resolution; the other
 * functions ask for the current values at each call and keep none.
 */
#include "Classes/runtime/Adapter.h"

#include "Classes/runtime/GlobalData.h"
#include "engine/scene/director.h"

#include <iterator>

using engine::director;

namespace {

// What is visible beyond the layout's window.
Size spareRoom() {
    const Size visible = adapterGetVisibleSize();
    return {visible.width - kWindowWidth, visible.height - kWindowHeight};
}

} // namespace

void adapterSetDeviceType() {
    constexpr float kWidths[] = {960, 1136, 1024, 2048}; // of the types from 1 on
    const Size frame = director().getFrameSize();
    // Only an exact width counts: 1136 stands at index 1 and gives type 2, and a width that isn't
    // listed gives 0.
    const float* const width = std::ranges::find(kWidths, frame.width);
    GlobalData::shared()->setDeviceType(width == std::end(kWidths) ? 0 : int(width - kWidths) + 1);

    const float x = frame.width / kWindowWidth, y = frame.height / kWindowHeight;
    // The factor is never below 1. A frame of 1136 x 640 has x = 1.183 and y = 1, so the
    // resolution becomes about 1136 x 757, still in the layout's shape.
    director().setResolution(adapterGetWindowSize() * (std::max(x, y) / std::min(x, y)));
}

bool adapterFits() {
    constexpr float kRounding = 1; // pixels
    const Size frame = director().getFrameSize(), seen = adapterGetVisibleSize() * director().getScale();
    return frame.width - seen.width < kRounding && frame.height - seen.height < kRounding;
}

DeviceType adapterGetDeviceType() {
    return GlobalData::shared()->getDeviceType();
}

Size adapterGetScreenSize() {
    return director().getSceneSize();
}

Point adapterGetScreenCenter() {
    const Size size = adapterGetScreenSize();
    return {size.width / 2, size.height / 2};
}

Size adapterGetVisibleSize() {
    return director().getVisibleSize();
}

Point adapterGetdScnVisibleOrigin() {
    return director().getVisibleOrigin();
}

float adapterGetXOffset() {
    return adapterGetScreenSize().width - kWindowWidth;
}

float adapterGetYOffset() {
    return adapterGetScreenSize().height - kWindowHeight;
}

float adapterGetScaleX() {
    return adapterGetVisibleSize().width / kWindowWidth;
}

float adapterGetScaleY() {
    return adapterGetVisibleSize().height / kWindowHeight;
}

float adapterGetCoverScale() {
    return std::max(adapterGetScaleX(), adapterGetScaleY());
}

bool adapterIsUpright() {
    // A visible area of 960 x 1000 has the scales 1 and 1.5625 and counts as upright.
    return adapterGetScaleY() > 1.5f * adapterGetScaleX();
}

Point adapterGetLeftBottomOffset() {
    return adapterPoint(0, 0, Centre);
}

Point adapterPoint(float x, float y, Point9 anchor) {
    const Size spare = spareRoom();
    // DownRight is 8, so column and row are both 1: x moves by the whole spare width, y by none of
    // the height.
    const float column = float(anchor % 3) / 2, row = float(anchor / 3) / 2; // from the left, from the top
    return adapterGetdScnVisibleOrigin() +
           Point{2 * x + column * spare.width, 2 * y + (1 - row) * spare.height};
}
