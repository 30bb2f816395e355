// What the hosts show until the game has its first screen: a duel in the hall of swords.

#include "engine/engine.h"

using namespace engine;

namespace {

// A fighter does one of two things: it idles in an endless loop, or it runs a single tagged attack
// whose last step starts the idle loop again.
class Soldier : public Sprite {
public:
    static Soldier* create(int kind, bool looksLeft) { return make<Soldier>(kind, looksLeft); }
    bool init(int kind, bool looksLeft) {
        frames().loadSheet(format("sa_%d.plist", kind));
        // Must be set before wait(), which builds its frame names from it.
        kind_ = kind;
        setFlipX(looksLeft);
        setScale(1.25f);
        wait();
        return Sprite::init();
    }
    void attack() {
        // A press during an attack changes nothing. Cutting one off halfway would skip the step
        // back and leave the soldier away from its place for good.
        if (getAction(kAttack)) return;
        // Ends the idle loop, which would go on changing pictures beside those of the attack.
        stopAllActions();
        // Towards the enemy: whoever is flipped to look left lunges by -80, the others by 80.
        const float way = isFlipX() ? -80 : 80;
        // The two moves cancel each other out, so each attack ends where it began. The tag is what
        // the test above finds while the sequence runs.
        Action* attack =
            act::sequence(act::easeOut(act::moveBy(0.25f, {way, 0}), 2), act::animate(movement("sa", 6)),
                          act::moveBy(0.3f, {-way, 0}), act::call({this, &Soldier::wait}));
        attack->setTag(kAttack);
        runAction(attack);
    }

private:
    static constexpr int kAttack = 1;

    void wait() { runAction(act::forever(act::animate(movement("sw", 4)))); }
    Animation* movement(const char* name, int count) const {
        // The doubled percent sign survives the first formatting as the place for the frame
        // number: "sa" with kind 2 gives "sa2_%d.png", and a count of 6 asks for frames 0 to 5.
        return Animation::create(format("%s%d_%%d.png", name, kind_), 0, count - 1, 0.12f);
    }

    int kind_ = 0;
};

class Hall : public Layer {
public:
    static Hall* create() { return make<Hall>(); }
    bool init() override {
        if (!Layer::init()) return false;
        frames().loadSheet("sk_10.plist");
        add(Sprite::create("arenview_bg.webp"), {480, 320}, 0);
        add(makeLabel("Tarroquin", 96, 4), {480, 500}, 1);
        // Three pairs, mirrored about the middle of 960: the left ones stand at x 330, 220 and
        // 110, the right ones at 630, 740 and 850. Kinds 1 to 3 are on the left, 4 to 6 on the
        // right. As y falls from 190 to 160, the order rises from 2 to 4, so the outer ones are
        // drawn over the inner ones.
        for (int i = 0; i < 3; ++i) {
            const float x = 330 - 110 * float(i), y = 190 - 15 * float(i);
            soldiers_.push_back(add(Soldier::create(1 + i, false), {x, y}, 2 + i));
            soldiers_.push_back(add(Soldier::create(4 + i, true), {960 - x, y}, 2 + i));
        }

        ColourLayer* field = ColourLayer::create({20, 10, 5}, 160);
        name_ = add(EditBox::create({250, 44}, field), {480, 400}, 6);
        name_->setPlaceholder("Your name, general");
        name_->setMaxLength(14);

        Callback attack(this, &Hall::attack);
        MenuItem* button = MenuItemImage::create("button_gongji_n.webp", "button_gongji_t.webp", attack);
        button->setPosition(480, 50);
        addChild(Menu::create(button), 6);
        return true;
    }

private:
    template <class T>
    T* add(T* node, Point place, int z) {
        if (node) node->setPosition(place);
        addChild(node, z);
        return node;
    }
    static Label* makeLabel(const std::string& text, float size, float outline) {
        Label* label = Label::create(text, "title.ttf", size);
        label->setColor({255, 214, 120});
        label->setOutline({60, 20, 10}, outline);
        return label;
    }

    void attack() {
        audio().playEffect("se_fight_attack.mp3");
        for (Soldier* soldier : soldiers_) soldier->attack();

        // Starts without a picture and gets its first from the animation after 0.3 s, just when
        // the lunge of 0.25 s is over. It removes itself, so repeated presses leave nothing
        // behind.
        Sprite* lightning = add(Sprite::create(), {480, 270}, 5);
        Animation* flash = Animation::create("sk10_%d.png", 0, 10, 0.08f);
        lightning->runAction(act::sequence(act::wait(0.3f), act::animate(flash), act::removeSelf()));

        const std::string& name = name_->getString();
        Label* cry =
            add(makeLabel(format("For %s!", name.empty() ? "the realm" : name), 40, 3), {480, 300}, 7);
        // Rises by 60 while it fades, both in 1.2 s, and is then removed.
        cry->runAction(
            act::sequence(act::together(act::moveBy(1.2f, {0, 60}), act::fadeOut(1.2f)), act::removeSelf()));
    }

    // The soldiers are children of this layer; these pointers are only for reaching them in
    // attack().
    std::vector<Soldier*> soldiers_;
    EditBox* name_ = nullptr;
};

class Demo : public Application {
public:
    bool launch() override {
        std::string device;
        java().callText("com/velmoran/rnvt/android/chs/ostrel/Zorta_ostrel", "getMyIme", device);
        // The hall's positions are written for this size, whatever the window has.
        director().setResolution({960, 640});
        Node* scene = Node::create();
        scene->addChild(Hall::create());
        director().runScene(scene);
        audio().playMusic("bgm_login.mp3", true);
        return true;
    }
    void enterBackground() override {
        director().pause();
        director().stopAnimation();
        audio().pauseMusic();
    }
    void enterForeground() override {
        director().resume();
        director().startAnimation();
        audio().resumeMusic();
    }
};

} // namespace

// The way into this file for the engine, which owns what it gets.
std::unique_ptr<Application> engine::makeApplication() {
    return std::make_unique<Demo>();
}
