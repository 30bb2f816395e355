// From the layout's units to the screen. Screens are laid out for 960 x 640, in part in half units of it; the scene
// is larger where the device's shape is another (see the director), and these functions say where things then stand.
#pragma once

#include "engine/base/geometry.h"

using engine::Point;
using engine::Rect;
using engine::Size;

using DeviceType = int; // 0 any, 1 a frame 960 wide, 2 1136, 3 1024, 4 2048

// The anchors of a rectangle, row by row from the top left.
enum Point9 { UpLeft, UpCentre, UpRight, MiddleLeft, Centre, MiddleRight, DownLeft, DownCentre, DownRight };

void adapterSetDeviceType(); // when all screens are about to be laid out: sets the resolution
bool adapterFits();          // else the window has changed its shape since, and has bars
DeviceType adapterGetDeviceType();
inline bool isIPhone4() { return adapterGetDeviceType() == 1; }
inline bool isIPhone5Retina() { return adapterGetDeviceType() == 2; }
inline bool isIPad() { return adapterGetDeviceType() == 3; }

inline constexpr float kWindowWidth = 960, kWindowHeight = 640;
inline Size adapterGetWindowSize() { return {kWindowWidth, kWindowHeight}; } // the layout's, on every device
inline Point adapterGetWindowCenter() { return {kWindowWidth / 2, kWindowHeight / 2}; }
Size adapterGetScreenSize(); // the whole scene's: what can be seen of it is smaller on most devices
Point adapterGetScreenCenter();
Size adapterGetVisibleSize();
Point adapterGetdScnVisibleOrigin();
float adapterGetXOffset();
float adapterGetYOffset();
float adapterGetScaleX(); // stretches a picture of the window's size over the visible area
float adapterGetScaleY();
float adapterGetCoverScale();     // covers that area with it, and crops it rather than changes its shape
bool adapterIsUpright();            // much higher than the layout
Point adapterGetLeftBottomOffset(); // where the window's corner stands in the scene

// Half units.
constexpr float adapterGetScale() { return 2; }
constexpr float distanceScaleIphoneToIpad(float distance) { return 2 * distance; }
constexpr float fontSizeScaleIphoneToIpad(float size) { return 2 * size; }
inline Size adapterSizeMake(float width, float height) { return {2 * width, 2 * height}; }
inline Point adapterPointTwice(float x, float y) { return {2 * x, 2 * y}; }
inline Rect rectScaleTwiceIphoneToIpad(float x, float y, float w, float h) { return {2 * x, 2 * y, 2 * w, 2 * h}; }
Point adapterPoint(float x, float y, Point9 anchor); // keeps its distance to that corner, edge or centre
inline Point adapterPointRelativeUpLeft(float x, float y) { return adapterPoint(x, y, UpLeft); }
