#include "engine/scene/editbox.h"

#include "engine/input/touches.h"
#include "engine/scene/director.h"
#include "engine/scene/scheduler.h"
#include "engine/scene/sprite.h"
#include "engine/system/clock.h"

#include <limits>

namespace engine {

namespace {

constexpr float kPadding = 10, kCursorWidth = 2;
constexpr std::string_view kDot = "•";
constexpr Colour kPlaceholder{160, 150, 135};

Weak<EditBox> typing; // the field that has the keyboard
Keyboard* keyboard = nullptr;

// Stands between the fields and the host's keyboard. While a field is typed in he sees every finger before
// all others, and takes none.
class Typist : public Node {
public:
    bool ccTouchBegan(Touch* touch) override {
        if (typing && !typing->holds(touch)) typing->stopTyping();
        return false;
    }
    void start() {
        touches().addListener(this, std::numeric_limits<int>::min());
        scheduler().everyFrame({this, &Typist::update});
        hasNews_ = true;
    }
    void stop() {
        touches().remove(this);
        if (!touches().isTouched()) close(); // else the finger may be on its way to another field
    }
    void tell() { hasNews_ = true; } // the keyboard, what stands in the field
    bool hasNews() const { return hasNews_; }
    void cover(float pixels) { covered_ = pixels; }

    void update(float dt) override {
        if (typing && std::exchange(hasNews_, false) && keyboard) {
            keyboard->open(*typing);
            isOpen_ = true;
        }
        if (touches().isTouched()) return; // nothing moves away under a finger
        if (!typing) close();
        const float rise = director().getRise(), way = getWantedRise() - rise;
        director().setRise(std::abs(way) < 1 ? rise + way : rise + way * std::min(1.0f, kPace * dt));
        if (!typing && way == 0) scheduler().stop({this, &Typist::update});
    }

private:
    static constexpr float kPace = 15; // of the way that is left, in a second

    void close() {
        if (std::exchange(isOpen_, false) && keyboard) keyboard->close();
    }
    // So far that the whole field stands above the keyboard, or else at least the cursor's line.
    float getWantedRise() const {
        if (!typing || covered_ <= 0) return 0;
        const float frame = director().getFrameSize().height, air = kPadding * director().getScale();
        const auto heightOf = [frame](Point place) { // without the present rise
            return frame - director().toFrame(place).y - director().getRise();
        };
        const Rect box = typing->getWorldBox();
        const float lowest = covered_ + air;
        const float whole =
            std::min(lowest - heightOf({0, box.bottom()}), frame - air - heightOf({0, box.top()}));
        return std::clamp(std::max(whole, lowest - heightOf(typing->getCursorPlace())), 0.0f, covered_);
    }

    bool hasNews_ = false, isOpen_ = false;
    float covered_ = 0;
};

Typist& typist() {
    static Typist& node = *new Typist;
    return node;
}

// The place some characters further, or back.
size_t step(const std::string& text, size_t at, int characters) {
    for (; characters > 0 && at < text.size(); --characters) nextCharacter(text, at);
    for (; characters < 0 && at > 0; ++characters) at = startBefore(text, at);
    return at;
}

// What of it a field can take: whole characters in one line, as many as there is room for.
std::string fitting(std::string_view text, int room) {
    std::string result;
    for (size_t at = 0; at < text.size() && room > 0;) {
        const size_t start = at;
        const char32_t c = nextCharacter(text, at);
        if (c < ' ' && c != '\n' && c != '\t') continue; // broken, or a key that writes nothing
        result += c < ' ' ? " " : text.substr(start, at - start);
        --room;
    }
    return result;
}

} // namespace

EditBox* EditBox::create(Size size, Node* background) {
    return make<EditBox>(size, background);
}

bool EditBox::init(Size size, Node* background) {
    if (!Layer::init()) return false;
    setAnchorPlaces(true);
    setTouchPriority(kWidgetPriority);
    setTouchEnabled(true);
    label_ = Label::create("", "", 24);
    label_->setAnchor(0, 1);
    background_ = background;
    if (background) addChild(background, -1);
    setContentSize(size);
    return true;
}

void EditBox::setContentSize(Size size) {
    Layer::setContentSize(size);
    if (!background_) return;
    background_->setAnchor(0, 0);
    background_->setPosition(0, 0);
    if (dynamic_cast<Sprite*>(background_.get())) {
        const Size picture = background_->getContentSize();
        if (picture.width > 0 && picture.height > 0) {
            background_->setScale(size.width / picture.width, size.height / picture.height);
        }
    } else {
        background_->setContentSize(size);
    }
}

void EditBox::setFont(std::string_view font, float fontSize) {
    label_->setFont(font, fontSize);
}

void EditBox::setString(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    composing_.clear();
    moveTo(text.size());
    if (isTyping()) typist().tell();
}

Rect EditBox::getFrameArea() const {
    const Rect box = getWorldBox();
    return {director().toFrame({box.left(), box.top()}), box.size * director().getScale()};
}

void EditBox::moveTo(size_t cursor) {
    cursor_ = cursor;
    movedAt_ = clock::monotonic();
}

// --- typing

bool EditBox::isTyping() const {
    return typing == this;
}

void EditBox::startTyping() {
    if (isTyping() || !isRunning()) return;
    if (typing) typing->stopTyping();
    typing = this;
    moveTo(text_.size());
    typist().start();
}

void EditBox::stopTyping() {
    if (!isTyping()) return;
    settle(); // what a phone's keyboard still underlines was meant
    typing = nullptr;
    typist().stop();
    typed_();
}

// How many characters may stand in it; code may have given more than a player can type.
int EditBox::getRoom() const {
    return maxLength_ > 0 ? std::max(maxLength_, countCharacters(text_)) : std::numeric_limits<int>::max();
}

std::string EditBox::take(std::string_view text, int room) const {
    std::string taken = fitting(text, room);
    for (char& letter : taken) {
        if (small_ && letter >= 'A' && letter <= 'Z') letter = char(letter - 'A' + 'a');
    }
    return taken;
}

void EditBox::type(std::string_view text) {
    if (!typing) return;
    EditBox& field = *typing;
    field.composing_.clear();
    const std::string added = field.take(text, field.getRoom() - countCharacters(field.text_));
    field.text_.insert(field.cursor_, added);
    field.moveTo(field.cursor_ + added.size());
}

void EditBox::rewrite(std::string_view before, std::string_view composing, std::string_view after) {
    if (!typing || typist().hasNews()) return; // he has not heard yet what stands there
    EditBox& field = *typing;
    int room = field.getRoom();
    const auto take = [&](std::string_view text) {
        const std::string taken = field.take(text, room);
        room -= countCharacters(taken);
        return taken;
    };
    const std::string end = take(after), start = take(before), middle = take(composing);
    field.text_ = start + end;
    field.composing_ = middle;
    field.moveTo(start.size());
    if (start == before && middle == composing && end == after) return;
    type(middle);
    typist().tell();
}

void EditBox::compose(std::string_view text) {
    if (!typing) return;
    typing->composing_ = text;
    typing->moveTo(typing->cursor_);
}

void EditBox::settle() {
    if (typing) type(std::string(typing->composing_));
}

void EditBox::erase() {
    if (!typing || !typing->composing_.empty()) return;
    const size_t end = typing->cursor_;
    typing->moveTo(step(typing->text_, end, -1));
    typing->text_.erase(typing->cursor_, end - typing->cursor_);
}

void EditBox::eraseNext() {
    if (!typing || !typing->composing_.empty()) return;
    const size_t start = typing->cursor_;
    typing->moveTo(start);
    typing->text_.erase(start, step(typing->text_, start, 1) - start);
}

void EditBox::move(int characters) {
    if (!typing || !typing->composing_.empty()) return;
    typing->moveTo(step(typing->text_, typing->cursor_, characters));
}

bool EditBox::enter() {
    if (!typing) return false;
    typing->stopTyping();
    return true;
}

void EditBox::confirm() {
    if (!typing || !typing->confirmed_) {
        enter();
    } else if (typing->composing_.empty()) {
        typing->confirmed_();
    }
}

void setKeyboard(Keyboard* hosts) {
    keyboard = hosts;
}

void keyboardCovers(float pixels) {
    typist().cover(pixels);
}

// --- touches

void EditBox::registerWithTouchDispatcher() {
    touches().add(this, getTouchPriority(), true);
}

bool EditBox::ccTouchBegan(Touch* touch) {
    return holds(touch);
}

void EditBox::ccTouchEnded(Touch* touch) {
    if (!holds(touch)) return;
    if (isTyping()) settle();
    layOut(); // where the tapped text stands now: the cursor may scroll it away
    const size_t tapped = label_->byteAt(label_->getTransform().inverse() * toLocal(touch));
    startTyping();
    typist().tell();
    if (!text_.empty()) moveTo(secret_ ? step(text_, 0, int(tapped / kDot.size())) : tapped);
}

void EditBox::onExit() {
    stopTyping();
    Layer::onExit();
}

// --- what is shown

Point EditBox::getCursorPlace() {
    return toWorld(layOut());
}

// Brings the label up to date, and moves it so that the cursor can be seen. Returns the cursor's lower end.
Point EditBox::layOut() {
    std::string shown = text_;
    shown.insert(cursor_, composing_);
    size_t cursor = cursor_ + composing_.size();
    if (secret_) {
        cursor = size_t(countCharacters(std::string_view(shown).substr(0, cursor))) * kDot.size();
        std::string dots;
        for (int i = countCharacters(shown); i > 0; --i) dots += kDot;
        shown = dots;
    }
    label_->setColor(shown.empty() ? kPlaceholder : colour_);
    label_->setOpacity(getOpacity());
    label_->setString(shown.empty() ? placeholder_ : shown);

    const Size whole = getContentSize();
    const float line = label_->getLineHeight();
    float rows = std::max(1.0f, std::floor((whole.height - 4) / line));
    if (rows > 2) rows = std::floor((whole.height - 2 * kPadding) / line);
    inside_ = {kPadding, (whole.height - rows * line) / 2, whole.width - 2 * kPadding, rows * line};
    label_->setBox({rows > 1 ? inside_.size.width : 0, 0});

    const Size text = label_->getContentSize();
    Point place = label_->placeOf(cursor);
    const float down = text.height - place.y; // from the text's upper edge
    // As little as brings the cursor into view, and no further than the text goes.
    const auto follow = [](float scrolled, float cursorStart, float cursorEnd, float room, float length) {
        scrolled = std::max(std::min(scrolled, cursorStart), cursorEnd - room);
        return std::max(0.0f, std::min(scrolled, length - room));
    };
    if (!isTyping()) {
        scrolled_ = {};
    } else if (rows > 1) {
        place.x = std::min(place.x, inside_.size.width); // after blanks that hang over the edge
        scrolled_ = {0, follow(scrolled_.y, down - line, down, inside_.size.height, text.height)};
    } else {
        scrolled_ = {follow(scrolled_.x, place.x, place.x, inside_.size.width, text.width), 0};
    }
    // In a low field the text stands in the middle.
    const float high = rows > 2 ? inside_.size.height : std::clamp(text.height, line, inside_.size.height);
    const Point corner{kPadding - scrolled_.x, (whole.height + high) / 2 + scrolled_.y};
    label_->setPosition(corner);
    return corner + Point{place.x - kCursorWidth / 2, -down};
}

void EditBox::draw() {
    const Point cursor = layOut();
    const Size text = label_->getContentSize();
    const bool clips = text.width > inside_.size.width || text.height > inside_.size.height;
    if (clips) {
        const Rect seen(inside_.left() - kCursorWidth, inside_.bottom(),
                        inside_.size.width + 2 * kCursorWidth, inside_.size.height);
        canvas().pushClip(canvas().getTransform().boundsOf(seen));
    }
    label_->visit();
    // A line under what is not settled yet.
    const Transform fromLabel = label_->getTransform();
    for (size_t at = cursor_, end = cursor_ + composing_.size(); !secret_ && at < end;) {
        const Point from = fromLabel * label_->placeOf(at);
        at = step(label_->getString(), at, 1);
        const Point to = fromLabel * label_->placeOf(at);
        if (to.y == from.y) canvas().fill({from, {to.x - from.x, 1}}, colour_, getOpacity());
    }
    if (isTyping() && std::fmod(clock::monotonic() - movedAt_, 1.0) < 0.5) {
        canvas().fill({cursor, {kCursorWidth, label_->getLineHeight()}}, colour_, getOpacity());
    }
    if (clips) canvas().popClip();
}

} // namespace engine
