/*
 * Builds scenery out of nodes that carry endless actions, so that once added they need no further
 * calls. A LivingPicture has no camera that moves: each plane scales and shifts itself, the more
 * the nearer it is, and what is added to a plane goes along. Banner is the exception that draws
 * itself, from a clock kept in update(). Blaze combines flames, lights, smoke and sparks, and
 * keeps pointers to the flames and lights so that goOut() can end them in order.
 */
#include "Classes/ui/LivingPicture.h"

#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

#include <cmath>

using namespace engine;
using namespace ui;

// --- the planes

bool LivingPicture::init(const Camera& camera) {
    camera_ = camera;
    setContentSize(adapterGetWindowSize());
    setAnchor(0.5f, 0.5f);
    setCascadeOpacity(true);
    return true;
}

Node* LivingPicture::addPlane(float nearness, const char* name) {
    constexpr float kMargin = 1.05f; // beyond the frame, so that the camera never sees an edge
    Node* const plane = add(this, Node::create(), {.from = Centre});
    plane->setContentSize(getContentSize());
    plane->setAnchor(0.5f, 0.5f);
    plane->setCascadeOpacity(true);
    plane->setScale(kMargin);
    if (name) add(plane, picture(name), {.from = DownCentre, .anchor = DownCentre});

    // Nearness multiplies both pan and zoom. With the default zoom a plane of nearness 1 grows
    // from 1.05 to 1.13, one of 0.2 only to 1.066.
    const Point way = camera_.pan * nearness;
    const auto go = [&](float scale, Point by) {
        return act::together(act::scaleTo(camera_.seconds, scale), act::moveBy(camera_.seconds, by));
    };
    // The way back is the same step negated. As moveBy is relative, any difference between the two
    // would add up round after round.
    plane->runAction(act::scenery(
        act::forever(act::sequence(go(kMargin + camera_.zoom * nearness, way), go(kMargin, way * -1)))));
    return plane;
}

Node* LivingPicture::addPeople(float nearness, const std::string& name, const std::vector<float>& faces) {
    constexpr float kFace = 120;
    Node* const plane = addPlane(nearness, name.c_str());
    // For "court.webp" this is "court_lids.webp". Without such a texture the loop below doesn't
    // run, and the people simply keep their eyes open.
    Texture* const lids = textures().load(formatString("%s_lids.webp", name.substr(0, name.rfind('.'))));
    for (size_t i = 0; lids && i < faces.size(); ++i) {
        // A face at 300 gives the strip from 240 to 360. It is put at the same x from which it was
        // cut, so the lids must be painted at the same scale and from the same left edge as the
        // people.
        const Rect face({faces[i] - kFace / 2, 0}, {kFace, lids->getSize().height});
        // The picture is the plane's only child so far, hence front(). The periods differ, 2.9,
        // 3.6, 4.3 and so on, lest all blink together.
        blink(add(plane->getChildren().front().get(), Sprite::createWithFrame(Frame::create(lids, face)),
                  {.at = face.origin, .anchor = DownLeft}),
              2.9f + 0.7f * float(i));
    }
    return plane;
}

// --- what moves on them

void blink(Node* lids, float seconds) {
    constexpr float kShut = 0.14f;
    lids->setVisible(false);
    lids->runAction(act::scenery(
        act::forever(act::sequence(act::wait(seconds), act::show(), act::wait(kShut), act::hide()))));
}

bool Banner::init(const char* name) {
    if (!Sprite::init()) return false;
    setPicture(name);
    scheduleUpdate();
    return true;
}

void Banner::update(float seconds) {
    constexpr float kSpeed = 2.6f;
    stood_ += seconds;
    // Time is saved up until scenery is due and then spent at once, so the wind blows equally fast
    // however seldom that is. A full wave passes in 2π / 2.6, about 2.4 seconds.
    if (actions().isSceneryDue()) wind_ += kSpeed * std::exchange(stood_, 0);
}

// In strips, each a little higher or lower than the last, and darker where the cloth turns away.
void Banner::draw() {
    constexpr float kStrip = 3, kPole = 24, kWave = 0.045f, kHeight = 0.05f;
    const Rect all = getTextureRect();
    for (float x = 0; x < all.size.width; x += kStrip) {
        // Up to 24 from the left edge "loose" is 0, which leaves the pole unmoved and unshaded.
        // Beyond it the swing grows: 5 up or down at x = 124. The last strip is cut to what
        // remains of the picture.
        const float width = std::min(kStrip, all.size.width - x), loose = std::max(0.0f, x - kPole),
                    wave = kWave * x - wind_;
        // The cosine term runs from 0 to 2, so the light stays between 1 and 0.68, and the shade
        // fits into a byte.
        const float light = 1 - std::min(0.16f, 0.003f * loose) * (1 + std::cos(wave));
        const auto shade = uint8_t(255 * light);
        canvas().draw(getTexture(), {{x, kHeight * loose * std::sin(wave)}, {width, all.size.height}},
                      {all.origin + Point{x, 0}, {width, all.size.height}}, {shade, shade, shade},
                      getOpacity());
    }
}

Sprite* flame(float seconds) {
    constexpr int kFrames = 14;
    frames().loadSheet("fire.plist");
    Sprite* const fire = picture("fire_1.png");
    fire->setAnchor(0.5f, 0);
    fire->runAction(act::loop(Animation::create("fire_%d.png", 1, kFrames, seconds / kFrames)));
    return fire;
}

bool Blaze::init(Size house) {
    constexpr float kPicture = 116; // so high is a flame
    constexpr struct {
        Point at;   // parts of the house
        float high; // also of it
        float seconds;
    } kFlames[] = {{{0.6f, 0.58f}, 0.3f, 0.9f},   {{0.42f, 0.55f}, 0.56f, 1.15f},
                   {{0.69f, 0.48f}, 0.2f, 0.7f},  {{0.53f, 0.47f}, 0.38f, 1},
                   {{0.32f, 0.45f}, 0.24f, 0.8f}, {{0.62f, 0.41f}, 0.15f, 0.6f},
                   {{0.45f, 0.24f}, 0.17f, 0.75f}};
    constexpr struct {
        Point at, size; // parts of it, too
    } kLights[] = {{{0.5f, 0.2f}, {1.7f, 0.8f}}, {{0.48f, 0.56f}, {0.9f, 0.8f}}};
    setContentSize(house);
    setCascadeOpacity(true);
    // Turns parts of the house into points, so one table serves houses of any size.
    const auto placeOf = [=](Point part) { return Point{part.x * house.width, part.y * house.height}; };
    for (const auto& [at, size] : kLights) {
        Sprite* const light = add(this, picture("mist.webp"), {placeOf(at)});
        light->setScale(size.x * house.width / light->getContentSize().width,
                        size.y * house.height / light->getContentSize().height);
        light->setColor({196, 74, 16});
        light->setOpacity(130);
        light->setBlend(Blend::Add);
        // Needs the opacity set above, as it takes that for its brightest: from 130 it goes down
        // to 91.
        flicker(light);
        lights_.push_back(light);
    }
    add(this, smoke({58, 50, 48}), {placeOf({0.4f, 0.8f})})->setScale(0.4f);
    add(this, smoke({84, 74, 70}, 6), {placeOf({0.62f, 0.7f})})->setScale(0.22f);
    for (const auto& [at, high, seconds] : kFlames) {
        // A flame 0.3 high on a house of 200 is to be 60, which makes a scale of 60 / 116, about
        // 0.52.
        const float size = high * house.height / kPicture;
        Node* const breath = add(this, Node::create(), {placeOf(at)});
        breath->setCascadeOpacity(true);
        breath->setScale(size);
        // The parent breathes while the child plays its frames. A round takes 1.16 times as long
        // as the frames do, so the two drift apart and the repetition is hard to notice.
        breath->runAction(act::scenery(act::forever(act::sequence( //
            act::scaleTo(0.31f * seconds, 0.9f * size, 1.2f * size),
            act::scaleTo(0.23f * seconds, 1.08f * size, 0.84f * size),
            act::scaleTo(0.42f * seconds, 0.96f * size, 1.08f * size), act::scaleTo(0.2f * seconds, size)))));
        // Every second flame is mirrored; the size is read before this one is stored.
        add(breath, flame(seconds))->setFlipX(flames_.size() % 2);
        flames_.push_back(breath);
    }
    for (const float x : {0.2f, 0.35f, 0.48f, 0.6f, 0.75f}) addSpark(placeOf({x, 0.6f}), 1.1f + x);
    return true;
}

void Blaze::addSpark(Point at, float seconds) {
    const Point way{24 + at.x / 6, 90 + 20 * seconds};
    Sprite* const spark = add(this, picture("particle_ember.png"), {at});
    spark->setScale(0.5f);
    spark->setBlend(Blend::Add);
    // The jump back to the start comes after the fade, while the spark can't be seen, and the next
    // round makes it opaque again.
    spark->runAction(act::scenery(act::forever(
        act::sequence(act::fadeTo(0, 255), act::together(act::moveBy(seconds, way), act::fadeOut(seconds)),
                      act::moveBy(0, way * -1), act::wait(0.4f * seconds)))));
    lights_.push_back(spark);
}

void Blaze::goOut() {
    constexpr float kFirst = 1, kNext = 0.5f, kDies = 0.9f, kSmokes = 2.5f;
    float start = kFirst;
    for (Node* const flame : flames_) {
        // Its breathing would go on setting the scale against the shrinking below.
        flame->stopAllActions();
        flame->runAction(act::sequence(act::wait(start), act::scaleTo(kDies, 0.12f, 0.05f), act::hide()));
        start += kNext;
    }
    for (Node* const light : lights_) {
        light->stopAllActions();
        // With seven flames the starts run from 1 to 4 and "start" is now 4.5. The lights fade
        // over all that time, the last flame is down at 4.9, and the smoke begins to fade with the
        // whole node at 5.4.
        light->runAction(act::fadeOut(start));
    }
    runAction(act::sequence(act::wait(start + kDies), act::fadeOut(kSmokes), act::removeSelf()));
}

void flicker(Node* light) {
    // Read once, here: an opacity set later is overwritten by the next fade.
    const uint8_t bright = light->getOpacity();
    const auto fade = [&](float seconds, float part) {
        return act::fadeTo(seconds, uint8_t(float(bright) * part));
    };
    light->runAction(act::scenery(
        act::forever(act::sequence(fade(0.3f, 0.8f), fade(0.2f, 0.95f), fade(0.4f, 0.7f), fade(0.5f, 1)))));
}

Sprite* smoke(Colour colour, float seconds) {
    constexpr Point kWay{90, 150};
    Sprite* const cloud = picture("mist.webp");
    cloud->setColor(colour);
    cloud->setOpacity(0);
    // Thickens in the first third of its way and thins out over the rest, so it is invisible when
    // it jumps back.
    cloud->runAction(act::scenery(act::forever(act::sequence(
        act::together(act::moveBy(seconds, kWay),
                      act::sequence(act::fadeTo(seconds / 3, 190), act::fadeTo(seconds * 2 / 3, 0))),
        act::moveBy(0, kWay * -1)))));
    return cloud;
}
