/*
 * Drives edit fields through a Stage that taps, types and steps frames, and through static EditBox
 * functions that act on whichever field is typing at the moment. Most tests make a field, show it,
 * tap it so that it begins to type, send it text or cursor moves and then read its string back.
 * Where the on-screen keyboard matters, a Keys object is registered as the keyboard and records
 * what it is told.
 */
#include "engine/input/touches.h"
#include "engine/scene/editbox.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Has to live no longer than the Stage it serves. The tests declare it after the Stage, so it is
// destroyed first and takes itself out as the keyboard before the scene goes.
struct Keys : Keyboard {
    int opened = 0, closed = 0;
    Rect area;
    std::string text;
    Keys() { setKeyboard(this); }
    ~Keys() override { setKeyboard(nullptr); }
    // Comes once for each field that begins to type, and again without a close between when the
    // field's text differs from what the keyboard believes. That is why the text is noted here.
    void open(const EditBox& field) override {
        ++opened;
        area = field.getFrameArea();
        // The cursor is an offset in bytes, not characters: after "赵云a" it is 7, and the bar is
        // put in there.
        text = field.getString().substr(0, field.getCursor()) + "|" +
               field.getString().substr(field.getCursor());
    }
    void close() override { ++closed; }
};

// The anchor is the lower left corner, so x and y name that corner and not the middle.
EditBox* field(float x, float y, Size size = {200, 40}) {
    EditBox* field = EditBox::create(size, ColourLayer::create({40, 34, 30}, 255));
    field->setFont("text-regular.otf", 20);
    field->setAnchor(0, 0);
    field->setPosition(x, y);
    return field;
}

} // namespace

TEST(EditBoxes, TakeWhatIsTyped) {
    Stage stage;
    Keys keys;
    EditBox* name = field(100, 100);
    name->setMaxLength(4);
    stage.show(name);
    // Nothing has been tapped yet, so no field is typing and the letters are dropped.
    stage.type("lost");
    EXPECT_EQ(name->getString(), "");

    stage.tap(name);
    EXPECT_TRUE(name->isTyping());
    // The area is given with y down: 640 - 100 - 40 = 500.
    EXPECT_EQ(keys.area, Rect(100, 500, 200, 40));
    // The last byte begins a character that never gets its other two bytes, so it is dropped and
    // does not count. Three characters stand there, and of "bc" only the b still fits.
    stage.type("曹操a\xE6");
    stage.type("bc"); // a fifth character is refused
    EXPECT_EQ(name->getString(), "曹操ab");
    // From the end back over b and a; erase then takes the character before the cursor, and
    // eraseNext below the one after it.
    EditBox::move(-2);
    EditBox::erase();
    EXPECT_EQ(name->getString(), "曹ab");
    stage.type("仁");
    EditBox::eraseNext();
    EXPECT_EQ(name->getString(), "曹仁b");
    EditBox::enter();
    EXPECT_FALSE(name->isTyping());
    EXPECT_EQ(keys.opened, 1);
    EXPECT_EQ(keys.closed, 1);

    // Code may give more than a player can type.
    name->setString("『Wei』曹仁");
    // Seven characters stand where four may be typed. The x is refused, but the text is not cut
    // down to the limit.
    stage.tap(name);
    stage.type("x");
    EXPECT_EQ(name->getString(), "『Wei』曹仁");
    // Moves stop at the ends of the text, and erasing where nothing is left does nothing.
    EditBox::move(-100);
    for (int i = 0; i < 20; ++i) EditBox::eraseNext();
    EditBox::erase();
    EXPECT_EQ(name->getString(), "");
}

TEST(EditBoxes, ShowWhatIsComposed) {
    Stage stage;
    EditBox* words = field(100, 100);
    stage.show(words);
    stage.tap(words);
    stage.type("攻");
    // What is being composed is shown but does not belong to the string until it is settled. Typed
    // text takes its place, so no "da" is left behind.
    EditBox::compose("da");
    stage.frame();
    EXPECT_EQ(words->getString(), "攻");
    stage.type("打");
    EXPECT_EQ(words->getString(), "攻打");
    EditBox::compose("now");
    stage.tap(Point{500, 500}); // a phone's keyboard counts on it that its last word stays
    EXPECT_EQ(words->getString(), "攻打now");
}

// As in a chat, where the next line follows at once.
TEST(EditBoxes, MayGoOnAfterEnter) {
    struct Chat : Node {
        void send() { ++sent; }
        int sent = 0;
    };
    Stage stage;
    // The chat never enters the scene, so this Ref alone keeps it alive for the callback.
    const Ref<Chat> chat = make<Chat>();
    EditBox* words = field(100, 100);
    stage.show(words);
    stage.tap(words);
    EditBox::confirm();
    EXPECT_FALSE(words->isTyping());

    // Without a callback, confirm ended the typing above. With one it calls the chat and the field
    // types on.
    words->setConfirmed({chat.get(), &Chat::send});
    stage.tap(words);
    EditBox::compose("da");
    EditBox::confirm(); // of the word that is being composed
    EXPECT_EQ(chat->sent, 0);
    stage.type("x");
    EditBox::confirm();
    EXPECT_EQ(chat->sent, 1);
    EXPECT_TRUE(words->isTyping());
}

TEST(EditBoxes, HandOverTheKeyboard) {
    Stage stage;
    Keys keys;
    Node* screen = Node::create();
    EditBox *one = field(100, 100), *other = field(100, 200);
    screen->addChild(one);
    screen->addChild(other);
    stage.show(screen);

    stage.tap(one);
    stage.tap(other);
    stage.type("x");
    // The bar parts the two strings: the first field stayed empty and the second got the letter.
    EXPECT_EQ(one->getString() + "|" + other->getString(), "|x");
    stage.tap(Point{500, 500});
    EXPECT_FALSE(other->isTyping());

    other->setTouchEnabled(false);
    stage.tap(other);
    EXPECT_FALSE(other->isTyping());
    stage.tap(one);
    // A field that leaves the scene while it types stops typing, and the keyboard is closed.
    one->removeFromParent();
    stage.type("y"); // goes nowhere
    // Opened for one, other and one again; closed by the tap beside the fields and by the removal.
    EXPECT_EQ(keys.opened, 3);
    EXPECT_EQ(keys.closed, 2); // between two fields it stays
}

// A phone's keyboard has the text in a field of its own, and says after each change what stands there.
TEST(EditBoxes, FollowAPhonesKeyboard) {
    Stage stage;
    Keys keys;
    EditBox* name = field(100, 100);
    name->setMaxLength(4);
    stage.show(name);
    stage.tap(name);
    // Third row: 赵云ab and 😀 are five characters where four may stand, so the one before the cursor
    // goes and the text after it stays. Fifth row: the halves of a character split at the cursor
    // are both dropped. Last row: of the composed letters only d fits, and the cut settles it.
    const struct {
        std::string before, composing, after;
        std::string text, corrected; // what the keyboard is told, if it was wrong
    } cases[] = {
        {"赵", "yu", "", "赵", ""},
        {"赵云", "", "😀", "赵云😀", ""},
        {"赵云ab", "", "😀", "赵云a😀", "赵云a|😀"},
        {"a\nb", "", "", "a b", "a b|"},
        {"a\xE6", "", "\x98\x80", "a", "a|"},
        {"abc", "def", "", "abcd", "abcd|"}, // letters that may become a word count too
    };
    for (const auto& [before, composing, after, text, corrected] : cases) {
        // Emptied so that a text found afterwards can only come from a new open; it stays empty
        // when the keyboard was right.
        keys.text.clear();
        EditBox::rewrite(before, composing, after);
        stage.frame();
        EXPECT_EQ(name->getString(), text);
        EXPECT_EQ(keys.text, corrected);
    }
    // Whoever taps into a word that is not settled settles it, and the keyboard goes on from there.
    EditBox::rewrite("", "word", "");
    stage.tap(name->toWorld({10, 20}));
    EXPECT_EQ(name->getString(), "word");
    EXPECT_EQ(keys.text, "|word");
}

TEST(EditBoxes, RiseAboveTheKeyboard) {
    Stage stage;
    Keys keys;
    Node* screen = Node::create();
    EditBox *low = field(100, 60), *high = field(400, 60, {300, 500});
    screen->addChild(low);
    screen->addChild(high);
    stage.show(screen);
    // Taps where the point is seen at this moment. The pixel is worked out once, so press and
    // release hit the same place even if the scene rises between them.
    const auto tapSeen = [&](Point scene) {
        const Point pixel = director().toFrame(scene);
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            director().touch(0, phase, pixel);
            stage.frame();
        }
    };

    tapSeen({200, 80});
    EXPECT_EQ(director().getRise(), 0);
    // The field's lower edge stands at 60 and comes to 360, ten above the keyboard. The second
    // that is stepped gives the scene time to get there.
    keyboardCovers(350);
    stage.step(1);
    // With y down, top() is the larger y of the area and so its lower edge on the screen; 640
    // minus it counts from the bottom again.
    const auto lowerEdge = [](const EditBox* field) { return 640 - field->getFrameArea().top(); };
    EXPECT_NEAR(lowerEdge(low), 360, 1);
    stage.save("field-risen");

    // Fingers find what one sees, and nothing moves away under them.
    director().touch(0, TouchPhase::Began, director().toFrame({500, 300}));
    stage.step(1);
    EXPECT_NEAR(lowerEdge(low), 360, 1);
    EXPECT_EQ(keys.closed, 0);
    director().touch(0, TouchPhase::Ended, director().toFrame({500, 300}));
    stage.step(1);
    EXPECT_TRUE(high->isTyping());
    EXPECT_EQ(keys.closed, 0);

    // Too high to stand above it: the line that is typed in does.
    for (int i = 0; i < 15; ++i) stage.type("another line in it, ");
    stage.step(1);
    // The field reaches from 60 to 560. To lift all of it above 350 would push its upper part out
    // of the frame, so only the cursor's line has to clear the keyboard, and the rise stays within
    // the keyboard's height.
    const float line = 640 - director().toFrame(high->getCursorPlace()).y;
    EXPECT_GE(line, 355);
    EXPECT_LE(director().getRise(), 350);

    EditBox::enter();
    keyboardCovers(0);
    stage.step(1);
    EXPECT_EQ(director().getRise(), 0);
}

TEST(EditBoxes, PlaceTheCursorWhereTheyAreTapped) {
    Stage stage;
    Node* zoomed = Node::create();
    zoomed->setScale(1.5f);
    EditBox* high = field(50, 50, {120, 120}); // five characters a line
    zoomed->addChild(high);
    stage.show(zoomed);
    // Seven characters make a line of five and one of two, so a tap at height 80 falls into the
    // second line. The typed x shows where the cursor went. The field is scaled by 1.5, so a tap
    // that was not brought back into its own space would miss.
    const struct {
        bool secret;
        Point tapped; // in the field
        std::string text;
    } cases[] = {
        {false, {10, 105}, "x一二三四五六七"}, {false, {52, 105}, "一二x三四五六七"},
        {false, {32, 80}, "一二三四五六x七"},  {false, {110, 5}, "一二三四五六七x"},
        {true, {10, 105}, "x一二三四五六七"},
    };
    for (const auto& [secret, tapped, text] : cases) {
        high->setSecret(secret);
        high->setString("一二三四五六七");
        stage.tap(high->toWorld(tapped));
        stage.type("x");
        EXPECT_EQ(high->getString(), text);
    }
}

// Has no expectations; its result is the pictures, saved under their names.
TEST(EditBoxes, LookRight) {
    Stage stage;
    Node* screen = Node::create();
    EditBox *empty = field(50, 550), *password = field(300, 550), *longer = field(50, 450),
            *composing = field(300, 450), *high = field(50, 200, {420, 160}),
            *full = field(500, 200, {300, 100});
    for (EditBox* box : {empty, password, longer, composing, high, full}) screen->addChild(box);
    empty->setPlaceholder("Your name 名字");
    password->setSecret(true);
    password->setString("secret");
    longer->setString("A text that is longer than its field 很长");
    high->setString("A high field wraps its text 高的输入框会自动换行，直到写满为止。");
    full->setString(
        "More lines than fit: the end is shown while it is typed. 写不下的时候，显示正在输入的最后几行。"
        "One more line, and another one.");
    stage.show(screen);
    stage.save("fields");
    stage.tap(longer);
    // More than the text has characters, as is the 1000 below, so the cursor lands at the end.
    EditBox::move(100);
    stage.save("field-typing");
    stage.tap(full);
    EditBox::move(1000);
    stage.save("field-scrolled");
    stage.tap(composing);
    stage.type("你");
    EditBox::compose("hao ma");
    stage.save("field-composing");
}
