/*
 * Inverts a transform and finds the upright box round a transformed rectangle.
 */
#include "engine/base/geometry.h"

namespace engine {

Transform Transform::inverse() const {
    const float determinant = a * d - b * c;
    if (determinant == 0) return {0, 0, 0, 0, 0, 0};
    const float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

Rect Transform::boundsOf(const Rect& r) const {
    const Point p[] = {*this * r.origin, *this * Point{r.right(), r.bottom()},
                       *this * Point{r.left(), r.top()}, *this * Point{r.right(), r.top()}};
    // Starts from a corner and not from an empty rectangle, which would pull 0, 0 into the box.
    Rect box(p[0], {});
    for (const Point& corner : p) box = box.unite({corner, {}});
    return box;
}

} // namespace engine
