#include "engine/scene/editbox.h"

#include "engine/scene/director.h"
#include "engine/scene/sprite.h"
#include "engine/system/clock.h"

#include <limits>

namespace engine {

namespace {

constexpr float kPadding = 10, kCursorWidth = 2;
constexpr std::string_view kDot = "•";

Weak<EditBox> typing; // the field that has the keyboard
Keyboard* keyboard = nullptr;

// Sees every finger before all others while a field is typed in, and takes none.
class Elsewhere : public Node {
public:
    bool ccTouchBegan(Touch* touch) override {
        if (typing && !typing->holds(touch)) typing->stopTyping();
        return false;
    }
};

Elsewhere& elsewhere() {
    static Elsewhere& node = *new Elsewhere;
    return node;
}

bool continues(char byte) { // a character that began before it
    return (byte & 0xC0) == 0x80;
}

// The place some characters further, or back.
size_t step(const std::string& text, size_t at, int characters) {
    for (; characters > 0 && at < text.size(); --characters) {
        do ++at;
        while (at < text.size() && continues(text[at]));
    }
    for (; characters < 0 && at > 0; ++characters) {
        do --at;
        while (at > 0 && continues(text[at]));
    }
    return at;
}

int countCharacters(std::string_view text) {
    return int(text.size()) - int(std::count_if(text.begin(), text.end(), continues));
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
    touches().addListener(&elsewhere(), std::numeric_limits<int>::min());
    if (!keyboard) return;
    const Rect box = getWorldBox();
    keyboard->open({director().toFrame({box.left(), box.top()}), box.size * director().getScale()});
}

void EditBox::stopTyping() {
    if (!isTyping()) return;
    type(std::string(composing_)); // what a phone's keyboard still underlines was meant
    typing = nullptr;
    touches().remove(&elsewhere());
    if (keyboard) keyboard->close();
}

void EditBox::type(std::string_view text) {
    if (!typing) return;
    EditBox& field = *typing;
    field.composing_.clear();
    int room = field.maxLength_ > 0 ? field.maxLength_ - countCharacters(field.text_)
                                    : std::numeric_limits<int>::max();
    std::string added;
    for (size_t at = 0; at < text.size() && room > 0;) {
        const size_t start = at;
        const char32_t c = nextCharacter(text, at);
        if (c < ' ' && c != '\n' && c != '\t') continue; // broken, or a key that writes nothing
        added += c < ' ' ? " " : text.substr(start, at - start);
        --room;
    }
    field.text_.insert(field.cursor_, added);
    field.moveTo(field.cursor_ + added.size());
}

void EditBox::compose(std::string_view text) {
    if (!typing) return;
    typing->composing_ = text;
    typing->moveTo(typing->cursor_);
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

void EditBox::enter() {
    if (typing) typing->stopTyping();
}

void setKeyboard(Keyboard* hosts) {
    keyboard = hosts;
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
    layOut(); // where the tapped text stands now: the cursor may scroll it away
    const size_t tapped = label_->byteAt(label_->getTransform().inverse() * toLocal(touch));
    startTyping();
    if (!composing_.empty() || text_.empty()) return;
    moveTo(secret_ ? step(text_, 0, int(tapped / kDot.size())) : tapped);
}

void EditBox::onExit() {
    stopTyping();
    Layer::onExit();
}

// --- what is shown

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
    label_->setColor(shown.empty() ? placeholderColour_ : colour_);
    label_->setOpacity(getOpacity());
    label_->setString(shown.empty() ? placeholder_ : shown);

    const Size whole = getContentSize();
    const float line = label_->getLineHeight();
    const float rows = std::max(1.0f, std::floor((whole.height - 4) / line));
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
