/*
 * Turns the numbers of a property list into a stream of short-lived pictures. init() reads the
 * list once into Rules, which stay unchanged from then on. update() brings in new particles at an
 * even rate, has give() pick their first values and their change a second, moves those in flight
 * and drops the spent ones. draw() makes a quad of each and hands them to the canvas in one call.
 * Places are in the node's own coordinates, with the source around its origin. update() and give()
 * use rules_ without a check, so init() must have succeeded before.
 */
#include "engine/scene/particles.h"

#include "engine/actions/action.h"
#include "engine/system/clock.h"
#include "engine/system/log.h"
#include "engine/system/plist.h"

#include <numbers>

namespace engine {

namespace {

struct Range {
    float value = 0, variance = 0;

    // Evenly spread from value - variance to value + variance. With value 10 and variance 3, a
    // random 0 gives 7, 2147483648 gives 10 and the largest number 13.
    float pick() const { return value + variance * (float(randomNumber()) / 2147483648.0f - 1); }
};

// The operators don't clamp: a difference may be negative, as when a colour fades. draw() brings
// the channels back to 0 to 1.
struct Tint {
    float r = 1, g = 1, b = 1, a = 1;

    Tint operator+(Tint t) const { return {r + t.r, g + t.g, b + t.b, a + t.a}; }
    Tint operator-(Tint t) const { return {r - t.r, g - t.g, b - t.b, a - t.a}; }
    Tint operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
};

constexpr float kRadians = std::numbers::pi_v<float> / 180;

// What of a picture isn't empty, with the pixels around it that smooth drawing mixes in. A drop of rain is a
// thin line on a large square, and each pixel of it would cost.
Rect seenPart(const Image& image) {
    // A lone pixel at x = 10 in a picture 64 wide gives left 9 and right 12, so 9/64 to 12/64: the
    // pixel and one neighbour on each side. The cut with the unit square takes off what this adds
    // beyond the picture's edge.
    int left = image.width, right = 0, top = image.height, bottom = 0;
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            if (image.at(x, y)[3] == 0) continue;
            left = std::min(left, x - 1);
            right = std::max(right, x + 2);
            top = std::min(top, y - 1);
            bottom = std::max(bottom, y + 2);
        }
    }
    const float width = float(image.width), height = float(image.height);
    return Rect::between(float(left) / width, float(top) / height, float(right) / width,
                         float(bottom) / height)
        .intersect({0, 0, 1, 1});
}

} // namespace

// Angles, turning and spin are in degrees here. give() changes angle and turning to radians; spin
// stays in degrees until draw().
struct Particles::Rules {
    size_t most = 0;
    float duration = -1; // below 0: endless
    Range life, angle, speed, x, y, startSize, endSize, startSpin, endSpin, inward, sideways;
    Point gravity;
    Range startTint[4], endTint[4];
    // Particles that circle the source instead of flying away from it.
    bool circles = false;
    Range startRadius, endRadius, turning;
};

// The values of one particle now, each beside its change a second. velocity matters only to those
// that fly away, the line marked circling only to those that circle.
struct Particles::Particle {
    Point place, start, velocity;
    float life, size, growth, spin, spinning, inward, sideways;
    float angle, turning, radius, widening; // circling
    Tint tint, fading;                      // change a second
};

// Defined here and not in the header, because destroying rules_ and flying_ needs the complete
// Rules and Particle.
Particles::Particles() = default;
Particles::~Particles() = default;

Particles* Particles::create(std::string_view plist) {
    return make<Particles>(plist);
}

bool Particles::init(std::string_view plist) {
    const Json::Value file = loadPropertyList(plist);
    if (!file.isObject()) return false;
    // A missing key, or one that holds no number, counts as 0. A file without a duration is
    // therefore not endless: it stops in its first update.
    const auto number = [&file](const std::string& key) {
        const Json::Value& value = file[key];
        return value.isNumeric() ? value.asFloat() : 0;
    };
    const auto range = [&number](const std::string& key) {
        return Range{number(key), number(key + "Variance")};
    };

    rules_ = std::make_unique<Rules>();
    Rules& r = *rules_;
    // Clamped before the cast, as a negative or huge float has no defined value as size_t. most
    // also sets the rate of birth in update().
    r.most = size_t(std::clamp(number("maxParticles"), 0.0f, 10000.0f));
    r.duration = number("duration");
    r.life = range("particleLifespan");
    r.angle = range("angle");
    r.speed = range("speed");
    // The middle is 0: only the spread around the node's origin is read, and moving the node moves
    // the source.
    r.x = {0, number("sourcePositionVariancex")};
    r.y = {0, number("sourcePositionVariancey")};
    r.startSize = range("startParticleSize");
    r.endSize = {number("finishParticleSize"), number("finishParticleSizeVariance")};
    r.startSpin = range("rotationStart");
    r.endSpin = range("rotationEnd");
    // The variance keys of these two are shortened to "Accel", so range() would not find them.
    r.inward = {number("radialAcceleration"), number("radialAccelVariance")};
    r.sideways = {number("tangentialAcceleration"), number("tangentialAccelVariance")};
    r.gravity = {number("gravityx"), number("gravityy")};
    r.circles = number("emitterType") == 1;
    r.startRadius = range("maxRadius");
    r.endRadius = {number("minRadius"), 0};
    r.turning = range("rotatePerSecond");
    const char* const channels[] = {"Red", "Green", "Blue", "Alpha"};
    for (int i = 0; i < 4; ++i) {
        const std::string channel = channels[i];
        r.startTint[i] = {number("startColor" + channel), number("startColorVariance" + channel)};
        r.endTint[i] = {number("finishColor" + channel), number("finishColorVariance" + channel)};
    }
    constexpr int kGlOne = 1;
    if (number("blendFuncDestination") == kGlOne) blend_ = Blend::Add;
    const Json::Value& picture = file["textureFileName"];
    const std::string name = picture.isString() ? picture.asString() : "";
    texture_ = textures().load(name);
    // update() divides by the middle lifespan, so it must be above 0 here.
    if (!texture_ || r.most == 0 || r.life.value <= 0) {
        log("%s: no particles in it", plist);
        return false;
    }
    seen_ = seenPart(Image::load(name));
    scheduleUpdate();
    return true;
}

void Particles::give(Particle& p) const {
    const Rules& r = *rules_;
    const auto tint = [](const Range* range) {
        const auto part = [](const Range& channel) { return std::clamp(channel.pick(), 0.0f, 1.0f); };
        return Tint{part(range[0]), part(range[1]), part(range[2]), part(range[3])};
    };
    // First, because the rates below divide by it; the lower bound keeps them finite when the
    // variance reaches 0 or less.
    p.life = std::max(0.01f, r.life.pick());
    p.start = p.place = {r.x.pick(), r.y.pick()};
    p.angle = r.angle.pick() * kRadians;
    p.velocity = Point{std::cos(p.angle), std::sin(p.angle)} * r.speed.pick();
    p.size = std::max(0.0f, r.startSize.pick());
    // The change a second that leads from the first value to the last within the life: from 10 to
    // 30 in 2 seconds is 10. Spin, radius and tint go the same way.
    p.growth = (std::max(0.0f, r.endSize.pick()) - p.size) / p.life;
    p.spin = r.startSpin.pick();
    p.spinning = (r.endSpin.pick() - p.spin) / p.life;
    p.inward = r.inward.pick();
    p.sideways = r.sideways.pick();
    p.turning = r.turning.pick() * kRadians;
    p.radius = r.startRadius.pick();
    p.widening = (r.endRadius.pick() - p.radius) / p.life;
    p.tint = tint(r.startTint);
    p.fading = (tint(r.endTint) - p.tint) * (1 / p.life);
}

void Particles::update(float dt) {
    const Rules& r = *rules_;
    stood_ += dt;
    // Endless ones may skip frames. The time stays in stood_ and is made up in one step: after two
    // skipped frames of 0.02 the third moves them by 0.06.
    if (r.duration < 0 && !actions().isSceneryDue()) return;
    dt = std::exchange(stood_, 0);
    if (active_) {
        // Over an average life as many are born as may fly at once. With most 100 and a life of 2
        // that is 50 a second: a step of 0.05 makes 2.5 due, two come now and the half waits in
        // due_.
        due_ += dt * float(r.most) / r.life.value;
        for (; due_ >= 1; --due_) {
            // A birth without room is dropped, not put off, or a burst would follow once there is
            // room.
            if (flying_.size() >= r.most) continue;
            give(flying_.emplace_back());
        }
        elapsed_ += dt;
        if (r.duration >= 0 && elapsed_ >= r.duration) stop();
    }
    for (Particle& p : flying_) {
        p.life -= dt;
        if (r.circles) {
            p.angle += p.turning * dt;
            p.radius += p.widening * dt;
            p.place = p.start - Point{std::cos(p.angle), std::sin(p.angle)} * p.radius;
        } else {
            // Measured from the node's origin, not from where the particle began. Exactly at the
            // origin there is no direction, and gravity alone acts.
            const float distance = p.place.length();
            const Point away = distance > 0 ? p.place * (1 / distance) : Point();
            const Point across{-away.y, away.x};
            // A positive inward pushes away from the origin, a positive sideways counterclockwise
            // around it. The new velocity already moves the particle in this step.
            p.velocity += (r.gravity + away * p.inward + across * p.sideways) * dt;
            p.place += p.velocity * dt;
        }
        p.size = std::max(0.0f, p.size + p.growth * dt);
        p.spin += p.spinning * dt;
        p.tint = p.tint + p.fading * dt;
    }
    std::erase_if(flying_, [](const Particle& p) { return p.life <= 0; });
    // Last, as the node may not outlive its removal from the parent.
    if (removeWhenFinished_ && !active_ && flying_.empty()) removeFromParent();
}

void Particles::draw() {
    if (flying_.empty()) return;
    const Transform& t = canvas().getTransform();
    const float opacity = canvas().getOpacity() * float(getOpacity());
    // Shared by all nodes of this class and kept between calls, so that its memory is used again.
    // Each call must clear it first.
    static std::vector<Quad> quads;
    quads.clear();
    for (const Particle& p : flying_) {
        // With y pointing up, the minus makes a positive spin turn clockwise. x and y below are
        // the half sides of the turned square.
        const float half = p.size / 2, sine = std::sin(-p.spin * kRadians),
                    cosine = std::cos(-p.spin * kRadians);
        const Point x{cosine * half, sine * half}, y{-sine * half, cosine * half};
        const float alpha = std::clamp(p.tint.a, 0.0f, 1.0f) * opacity;
        // Colours are multiplied by alpha beforehand: with alpha at 128 a channel of 0.5 becomes
        // 64, and a itself is channel(1).
        const auto channel = [alpha](float c) { return uint8_t(std::clamp(c, 0.0f, 1.0f) * alpha + 0.5f); };
        const uint8_t r = channel(p.tint.r), g = channel(p.tint.g), b = channel(p.tint.b), a = channel(1);
        const auto corner = [&](float u, float v) {
            // u and v give both the spot in the picture and the spot on the square, so cutting to
            // seen_ leaves what is drawn where it was. The middle, 0.5 and 0.5, falls on p.place.
            const Point at = t * (p.place + x * (2 * u - 1) + y * (1 - 2 * v));
            return Vertex{at.x, at.y, u, v, r, g, b, a};
        };
        // seen_ counts y from the top of the picture, so what Rect calls its top is the picture's
        // lower edge.
        const float left = seen_.left(), right = seen_.right(), top = seen_.bottom(), bottom = seen_.top();
        quads.push_back(
            {{corner(left, bottom), corner(right, bottom), corner(left, top), corner(right, top)}});
    }
    canvas().draw(texture_, quads.data(), quads.size(), blend_);
}

} // namespace engine
