// A field to type in, on top of any node as its background. Input methods work; the length is counted in
// characters, and one more is refused. High boxes wrap their text; what doesn't fit scrolls with the cursor.
//
// A tap into the field starts typing and places the cursor; a tap elsewhere, Enter or the back key ends it.
// Enter may mean more: in a chat it sends the line, and the typing goes on. A
// keyboard that covers a part of the screen never hides the field: the scene rises above it meanwhile.
#pragma once

#include "engine/scene/label.h"
#include "engine/scene/layer.h"

namespace engine {

class EditBox : public Layer, public TextNode {
public:
    static EditBox* create(Size size, Node* background);
    bool init(Size size, Node* background); // the background is stretched to the field

    void setString(const std::string& text) override; // by code also more than the keyboard may
    const std::string& getString() const override { return text_; }
    void setFont(std::string_view font, float fontSize);
    void setFontColor(Colour colour) { colour_ = colour; }
    void setPlaceholder(const std::string& text) { placeholder_ = text; }
    void setMaxLength(int characters) { maxLength_ = characters; } // 0: no limit
    int getMaxLength() const { return maxLength_; }
    void setSmallLetters(bool small) { small_ = small; } // Latin capitals become small as they are typed
    void setSecret(bool secret) { secret_ = secret; }    // shows dots
    bool isSecret() const { return secret_; }
    void setConfirmed(const Callback& confirmed) { confirmed_ = confirmed; } // what Enter does then
    void setTyped(const Callback& typed) { typed_ = typed; }                 // when the typing has ended
    size_t getCursor() const { return cursor_; }                             // a byte of the text
    Point getCursorPlace();                                                  // its lower end, in the scene
    Rect getFrameArea() const;                                               // in pixels, y down

    bool isTyping() const;
    void startTyping();
    void stopTyping();

    // From the keyboard, for the field that is typed in.
    static void type(std::string_view text);
    static void compose(std::string_view text); // what the input method has not settled yet
    static void settle();                       // that it was meant
    static void erase();                        // one character to the left
    static void eraseNext();                    // one to the right
    static void move(int characters);           // the cursor, as far as the text goes
    static bool enter();                        // ends it; false: nobody was typing
    static void confirm();                      // the Enter key

    // From a keyboard that edits the whole text by itself, as a phone's does: what is settled before the
    // cursor and after it, and between them what is not.
    static void rewrite(std::string_view before, std::string_view composing, std::string_view after);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void onExit() override;
    void setContentSize(Size size) override;
    void draw() override;

private:
    Point layOut();
    void moveTo(size_t cursor);
    int getRoom() const;
    std::string take(std::string_view text, int room) const; // what it accepts of it

    std::string text_, composing_, placeholder_;
    size_t cursor_ = 0;
    int maxLength_ = 0;
    bool secret_ = false, small_ = false;
    Colour colour_{255, 255, 255};
    Callback confirmed_, typed_;
    Ref<Node> background_;
    Ref<Label> label_; // what is shown of the text
    Rect inside_;      // where the text may be seen
    Point scrolled_;
    double movedAt_ = 0; // when the cursor moved: it blinks from then on
};

// The host's keyboard: shown while a field is typed in.
struct Keyboard {
    virtual ~Keyboard() = default;
    virtual void open(const EditBox& field) = 0; // again: it is another one, or was changed by others
    virtual void close() = 0;
};
void setKeyboard(Keyboard* keyboard);
void keyboardCovers(float pixels); // of the screen's lower part; 0 when it has gone

} // namespace engine
