// Points, sizes, rectangles, colours and the 2-D transform. Lengths are design pixels, y points up.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

struct Point {
    float x = 0, y = 0;

    Point operator+(Point p) const { return {x + p.x, y + p.y}; }
    Point operator-(Point p) const { return {x - p.x, y - p.y}; }
    Point operator*(float f) const { return {x * f, y * f}; }
    Point& operator+=(Point p) { return *this = *this + p; }
    Point& operator-=(Point p) { return *this = *this - p; }
    bool operator==(const Point&) const = default;
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float width = 0, height = 0;

    Size operator*(float f) const { return {width * f, height * f}; }
    bool operator==(const Size&) const = default;
};

// contains, meets and unite expect sizes of 0 or more; origin is then the lower left corner.
struct Rect {
    Point origin;
    Size size;

    Rect() = default;
    Rect(float x, float y, float width, float height) : origin{x, y}, size{width, height} {}
    Rect(Point o, Size s) : origin(o), size(s) {}

    float left() const { return origin.x; }
    float right() const { return origin.x + size.width; }
    float bottom() const { return origin.y; }
    float top() const { return origin.y + size.height; }
    Point centre() const { return {origin.x + size.width / 2, origin.y + size.height / 2}; }

    bool operator==(const Rect&) const = default;
    bool contains(Point p) const { // the edges belong to it
        return p.x >= left() && p.x <= right() && p.y >= bottom() && p.y <= top();
    }
    // Touching is enough: 0 to 10 and 10 to 20 meet, though their intersection has no width.
    bool meets(const Rect& r) const {
        return left() <= r.right() && r.left() <= right() && bottom() <= r.top() && r.bottom() <= top();
    }
    // An empty rectangle still counts as a point: uniting with a default one stretches the result
    // to 0, 0.
    Rect unite(const Rect& r) const {
        return between(std::min(left(), r.left()), std::min(bottom(), r.bottom()),
                       std::max(right(), r.right()), std::max(top(), r.top()));
    }
    // Rectangles apart give a size of 0 and not a negative one: for 0 to 10 and 20 to 30, x is 20
    // and the right edge is lifted from 10 to 20.
    Rect intersect(const Rect& r) const {
        const float x = std::max(left(), r.left()), y = std::max(bottom(), r.bottom());
        return between(x, y, std::max(x, std::min(right(), r.right())),
                       std::max(y, std::min(top(), r.top())));
    }
    static Rect between(float x0, float y0, float x1, float y1) { return {x0, y0, x1 - x0, y1 - y0}; }
};

struct Colour {
    uint8_t r = 255, g = 255, b = 255;
    bool operator==(const Colour&) const = default;
};

// x' = a x + c y + tx,  y' = b x + d y + ty
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point operator*(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // The order matters: a doubling times a move by 3 takes x 1 to (1 + 3) * 2 = 8, the other
    // order takes it to 1 * 2 + 3 = 5.
    Transform operator*(const Transform& t) const { // t first, then this
        return {a * t.a + c * t.b, b * t.a + d * t.b,        a * t.c + c * t.d,
                b * t.c + d * t.d, a * t.tx + c * t.ty + tx, b * t.tx + d * t.ty + ty};
    }
    // Those zeros send every point to 0, 0, which a rectangle at the origin contains.
    Transform inverse() const; // of something flat: zeros
    // Upright, so it grows with a turn: a square of 1 turned by 45 degrees has a box about 1.41
    // wide.
    Rect boundsOf(const Rect& r) const;
    bool operator==(const Transform&) const = default;
};

} // namespace engine
