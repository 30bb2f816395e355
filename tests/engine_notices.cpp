/*
 * Checks who hears a notice, and in which order, while observers come and go. Each observer
 * appends its letter to heard_ and may then change the list of observers or post again; post()
 * starts with an empty string and returns the letters.
 */
#include "engine/system/notices.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

using namespace engine;

namespace {

class NoticesTest : public testing::Test {
protected:
    struct Observer : Object {
        std::function<void()> hears;
        void hear(Object*) { hears(); }
    };

    // The notices are shared by all tests, so none may leave observers behind.
    ~NoticesTest() override { notices().clear(); }

    // Writes its letter when it hears something, then does what it is told.
    Ref<Observer> observer(
        char letter, std::function<void()> then = [] {}) {
        Ref<Observer> made(new Observer);
        // Leaves the Ref as the only owner, so setting it to nullptr frees the observer.
        made->release();
        made->hears = [this, letter, then] {
            heard_ += letter;
            then();
        };
        return made;
    }
    static void observe(Observer* observer, uint64_t holder = 0) {
        notices().observe("10800", {observer, &Observer::hear}, holder);
    }
    std::string post() {
        heard_.clear();
        notices().post("10800");
        return heard_;
    }

    std::string heard_;
};

} // namespace

TEST_F(NoticesTest, ATargetStaysUntilItsLastHolderLetsGo) {
    const Ref<Observer> a = observer('a'), b = observer('b');
    observe(a, 1);
    observe(b, 1);
    observe(a, 2);
    // The same holder counts once, so a single ignore undoes both calls.
    observe(a, 2);
    EXPECT_EQ(post(), "ab");
    notices().ignore("10800", a, 2);
    EXPECT_EQ(post(), "ab");
    notices().ignore("10800", a, 1);
    EXPECT_EQ(post(), "b");
}

TEST_F(NoticesTest, AnythingMayChangeDuringAPost) {
    Ref<Observer> a, b, c, d;
    a = observer('a', [&] {
        b = nullptr; // freed before its turn
        notices().ignore("10800", c);
        observe(d); // hears the next one
    });
    b = observer('b');
    c = observer('c');
    d = observer('d');
    const Ref<Observer> e = observer('e', [&] {
        if (heard_.size() < 4) notices().post("10800");
    });
    observe(a);
    observe(b);
    observe(c);
    observe(e);
    // The outer post reaches a and e; e posts again and a, e and d hear that. At four letters e
    // stops, and the outer post does not reach d, which joined during it.
    EXPECT_EQ(post(), "aeaed");
    // This a writes no letter, and clearing stops the post before e.
    a->hears = [] { notices().clear(); };
    EXPECT_EQ(post(), "");
}
