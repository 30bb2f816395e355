// The road of a message from the simulator to the screens, and that of a model's change.
#include "Classes/runtime/Duzor.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ViewNotify.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

#include <thread>

using namespace engine;

namespace {

using Notes = std::vector<std::string>;

// Writes down what it hears, and does something about it.
class Ear : public Node {
public:
    explicit Ear(Notes& notes, const char* name) : notes_(notes), name_(name) {}
    void hear(SFActionEvent* event) {
        notes_.push_back(name_ + event->getType());
        if (action) action();
    }
    void see(DuzorChange* change) { notes_.push_back(name_ + change->getValue().asString()); }
    void nod() { notes_.push_back(name_ + "nods"); }

    ViewNotify notify;
    std::function<void()> action;

private:
    Notes& notes_;
    const std::string name_;
};

struct Counter : public ModelDataBase {
    void processActionEvent(SFActionEvent* event) override {
        if (notes) notes->push_back(keyAll() + event->getType());
    }
    // Static because the world makes the models itself and cannot hand them a test's notes. While
    // it is null they stay silent, and it must not outlast the notes it points to.
    static inline Notes* notes = nullptr;
};

class RuntimeEvents : public testing::Test {
protected:
    // Runs while notes and stage still exist, since members go only after the destructor's body,
    // so the game is taken down before what it may still use.
    ~RuntimeEvents() override { GameFramework::shared()->clearupAll(); }

    // The ear is born with one reference, which autorelease hands to the frame, and the returned
    // Ref adds its own. Until the frame is released, dropping the Ref alone does not destroy the
    // ear.
    Ref<Ear> ear(const char* name) {
        Ear* ear = new Ear(notes, name);
        ear->autorelease();
        return ear;
    }
    // sendLocal only puts the message in the queue; the tick delivers it, along with whatever was
    // queued before. No time passes, as the tick is given 0.
    void send(int id) {
        SFGameSimulator::sendLocal(id);
        SFGameSimulator::shared()->tick(0);
    }

    Stage stage;
    Notes notes;
};

} // namespace

TEST_F(RuntimeEvents, reachModelsThenScreens) {
    Counter::notes = &notes;
    const Ref<Ear> screen = ear("screen");
    screen->notify.addObserver(LocalMessage::ClockKnown, screen.get(), &Ear::hear);
    // The three models answer in the byte order of their keys, capitals first, hence Zoo before
    // ape, and the observers come after them.
    send(-940);
    EXPECT_EQ(notes, (Notes{".Zoo-940", ".ape-940", ".zebra-940", "screen-940"}))
        << "nobody has asked for them";
    Counter::notes = nullptr;
    EXPECT_EQ((gameWorld()->getModel<Counter, "zebra">()->keyAll()), ".zebra");
}

// That somebody may ask for them is what makes them known.
[[maybe_unused]] static void askForOthers() {
    gameWorld()->getModel<Counter, "ape">();
    gameWorld()->getModel<Counter, "Zoo">();
}

TEST_F(RuntimeEvents, fetchWhatIsWantedAndNeededOnce) {
    static Notes fetched;
    fetched.clear();
    struct Needed : public ModelDataBase {
        void fetch() override { fetched.push_back("needed"); }
    };
    struct Needing : public ModelDataBase {
        void fetch() override { fetched.push_back("needing"); }
    };
    const auto needed = [](SFGameWorld* world) { world->getModel<Needed, "needed">(); };
    // The function passed along runs before the model's own fetch, so "needed" is noted first.
    Needing* const made = gameWorld()->getModel<Needing, "needing">(needed);
    EXPECT_EQ((gameWorld()->getModel<Needing, "needing">(needed)), made);
    EXPECT_EQ(fetched, (Notes{"needed", "needing"}));
}

TEST_F(RuntimeEvents, waitForTheNextTick) {
    const Ref<Ear> first = ear("1"), second = ear("2");
    first->notify.addObserver(LocalMessage::ClockKnown, first.get(), &Ear::hear, LocalMessage::AskForQuests,
                              first.get(), &Ear::hear);
    // What a handler sends or registers counts from the next tick on, and so does its farewell.
    first->action = [&] {
        first->action = nullptr;
        SFGameSimulator::sendLocal(-941);
        second->notify.addObserver(LocalMessage::ClockKnown, second.get(), &Ear::hear);
        second->notify.addObserver(LocalMessage::AskForQuests, second.get(), &Ear::hear);
        first->notify.destory();
    };
    // Two messages wait for one tick. The first makes the handler say farewell, yet the second
    // still reaches it, which gives "1-940" twice; the other ear, registered during that tick,
    // hears neither.
    SFGameSimulator::sendLocal(-940);
    send(-940);
    EXPECT_EQ(notes, (Notes{"1-940", "1-940"}));
    // The -941 from the handler has been waiting in front of this -940, so the second ear hears
    // them in that order and the first hears nothing.
    send(-940);
    EXPECT_EQ(notes, (Notes{"1-940", "1-940", "2-941", "2-940"}));
}

TEST_F(RuntimeEvents, forgetWhoCameAndWentBetweenTwoTicks) {
    const Ref<Ear> screen = ear("");
    screen->notify.addObserver(LocalMessage::ClockKnown, screen.get(), &Ear::hear);
    screen->notify.destory();
    screen->notify.addObserver(LocalMessage::AskForQuests, screen.get(), &Ear::hear);
    send(-940);
    send(-941);
    EXPECT_EQ(notes, Notes{"-941"});
}

// A screen that is left and entered again in one frame.
TEST_F(RuntimeEvents, reachWhoLeftAndCameBackBetweenTwoTicks) {
    const Ref<Ear> screen = ear("");
    for (int visit = 0; visit < 2; ++visit) {
        screen->notify.destory();
        screen->notify.addObserver(LocalMessage::ClockKnown, screen.get(), &Ear::hear);
        screen->notify.attention(".playerInfo.gl", screen.get(), &Ear::see);
    }
    send(-940);
    // post tells its listeners within the call, with no tick needed, unlike a message.
    Duzor::shared()->post(".playerInfo.gl", 5);
    EXPECT_EQ(notes, (Notes{"-940", "5"}));
}

// A list that builds its rows anew: the new row often lives where the old one did.
TEST_F(RuntimeEvents, tellRowsAtTheSameAddressApart) {
    Ref<Ear> row = ear("old");
    row->notify.addObserver(LocalMessage::ClockKnown, row.get(), &Ear::hear);
    row->notify.attention(".playerInfo.gl", row.get(), &Ear::see);
    // Its tick takes the old row's registration in; the row itself does not listen for -941, so no
    // note is made.
    send(-941);
    for (int i = 0; i < 50; ++i) { // one of them is sure to get the address
        row = nullptr;
        // Gives up the frame's reference too. Without this the old row would live on, and its
        // memory could not go to the new one.
        Object::releaseFrame();
        row = ear("new");
        row->notify.addObserver(LocalMessage::ClockKnown, row.get(), &Ear::hear);
        row->notify.attention(".playerInfo.gl", row.get(), &Ear::see);
    }
    send(-940);
    Duzor::shared()->post(".playerInfo.gl", 5);
    Duzor::shared()->post(".playerInfo.other", 6);
    EXPECT_EQ(notes, (Notes{"new-940", "new5"}));
}

// A screen may have two things to do about the same news.
TEST_F(RuntimeEvents, reachEachFunctionOfAScreenOnce) {
    const Ref<Ear> screen = ear("");
    for (int time = 0; time < 2; ++time) {
        // Registered twice over, each pair of screen and function still counts once: the message
        // gives "-940" and "nods", not four notes.
        screen->notify.addObserver(LocalMessage::ClockKnown, screen.get(), &Ear::hear,
                                   LocalMessage::ClockKnown, screen.get(), &Ear::nod);
        screen->notify.attention(".playerInfo.gl", screen.get(), &Ear::see, ".playerInfo.gl", screen.get(),
                                 &Ear::nod);
    }
    send(-940);
    Duzor::shared()->post(".playerInfo.gl", 5);
    EXPECT_EQ(notes, (Notes{"-940", "nods", "5", "nods"}));
    screen->notify.destory();
    send(-940);
    Duzor::shared()->post(".playerInfo.gl", 5);
    EXPECT_EQ(notes.size(), 4u);
}

TEST_F(RuntimeEvents, skipWhoIsGoneWithinTheTick) {
    const Ref<Ear> killer = ear("1");
    Ref<Ear> victim = ear("2");
    killer->notify.addObserver(LocalMessage::ClockKnown, killer.get(), &Ear::hear);
    victim->notify.addObserver(LocalMessage::ClockKnown, victim.get(), &Ear::hear);
    Object::releaseFrame(); // only we hold them
    // The killer registered first and so is called first. Its action drops the last reference to
    // the victim, whose turn in the same tick must then be passed over.
    killer->action = [&] { victim = nullptr; };
    send(-940);
    EXPECT_EQ(notes, Notes{"1-940"});
}

// The voice kit and the Java side speak from threads of their own, whatever the game is doing.
TEST_F(RuntimeEvents, comeFromOtherThreadsAtAnyTime) {
    GameFramework::shared()->gameStart();
    std::atomic<bool> isOver = false;
    std::thread other([&] {
        while (!isOver) {
            SFGameSimulator::sendLocal(-9000, "name", 1);
            std::this_thread::sleep_for(std::chrono::microseconds(20));
        }
    });
    for (int i = 0; i < 10; ++i) {
        GameFramework::shared()->gameRestart();
        stage.frame();
        stage.frame();
    }
    isOver = true;
    other.join();
    // Delivers what the thread left in the queue while nobody listens; otherwise those messages
    // would reach the screen as well and there would be more than one note.
    stage.frame();
    const Ref<Ear> screen = ear("");
    screen->notify.addObserver(LocalMessage::Id(-9000), screen.get(), &Ear::hear);
    send(-9000);
    EXPECT_EQ(notes, Notes{"-9000"});
}
