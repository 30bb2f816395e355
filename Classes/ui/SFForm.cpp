/*
 * Builds windows out of a mask and a container that carries the ground, the title and the close
 * button, and lets a page change the picture behind it. A Scenery node carries the name of a
 * place: on entering it climbs to the window that has a picture tagged kScenery and changes its
 * frame, on leaving it puts the mountains back. Grounds search the same tree for a Scenery to
 * learn their lacquer. The count of forms in GlobalData, kept by constructor and destructor,
 * decides in init about the mask and the opening animation.
 */
#include "Classes/ui/SFForm.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFscalBoxNode.h"
#include "Classes/ui/Scenery.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

constexpr int kMostMasks = 2; // more of them would leave nothing to see
constexpr int kGuideTag = 800;
constexpr float kTitleBar = 56;
constexpr int kScenery = 90210, kPlace = 90211; // tags: what is shown of a place, and what tells it
constexpr char kMountains[] = "window_scenery.webp";

bool isGuideShown() {
    const Node* scene = scenes()->getCurrentScene();
    return scene && scene->getChildByTag(kGuideTag);
}

// The places whose panels aren't blue.
constexpr struct {
    std::string_view picture;
    Lacquer lacquer;
} kPlaces[] = {
    {"hero_background.webp", Lacquer::Jade}, {"place_training.webp", Lacquer::Jade},
    {"place_offices.webp", Lacquer::Jade},   {"tavern.webp", Lacquer::Plum},
    {"place_science.webp", Lacquer::Plum},   {"place_levy.webp", Lacquer::Ochre},
    {"place_food.webp", Lacquer::Ochre},     {"place_workshop.webp", Lacquer::Ochre},
    {"place_market.webp", Lacquer::Ochre},   {"place_mail.webp", Lacquer::Red},
    {"place_quests.webp", Lacquer::Red},     {"arenview_bg.webp", Lacquer::Crimson},
    {"place_war.webp", Lacquer::Crimson},
};

Lacquer lacquerOf(std::string_view place) {
    constexpr Lacquer kKingdoms[] = {Lacquer::Iron, Lacquer::Jade, Lacquer::Crimson}; // Wei, Shu, Wu
    // The id is an index into three entries, so one outside the range takes the nearest: -1 the
    // first, 7 the last.
    if (place == "place_legion.webp")
        return kKingdoms[std::clamp(gameWorld()->getModelPlayerInfo()->getKindomId(), 0, 2)];
    const auto* const known =
        std::ranges::find(kPlaces, place, [](const auto& each) { return each.picture; });
    // A place that isn't in the table gets Iron, as does a thing without any place.
    return known == std::end(kPlaces) ? Lacquer::Iron : known->lacquer;
}

Sprite* stretched(std::string_view name, Size size) {
    Sprite* sprite = picture(name);
    const Size own = sprite->getContentSize();
    // A picture 200 wide stretched to 600 gets scale 3. One without a width keeps its scale, which
    // avoids dividing by zero.
    if (own.width > 0) sprite->setScale(size.width / own.width, size.height / own.height);
    return sprite;
}

// Of a window: in the lacquer of its place, as the panels on it.
class Ground : public Sprite {
public:
    bool init(Size size) {
        if (!Sprite::init()) return false;
        // The scale below needs the picture's own size, so some picture must be shown already. Its
        // place can't be known yet, as the node has no parent during init.
        show(Lacquer::Iron);
        const Size own = getContentSize();
        if (own.width > 0) setScale(size.width / own.width, size.height / own.height);
        return true;
    }
    void onEnter() override {
        // Only now is the node in the tree, where the search through the parents can find a place.
        show(Scenery::getLacquer(this));
        Sprite::onEnter();
    }

private:
    void show(Lacquer lacquer) {
        if (Texture* const blue = textures().load("window_silk.webp"))
            setFrame(Frame::create(lacquered(blue, lacquer)));
    }
};

} // namespace

bool Scenery::init(std::string_view picture, Cloth cloth) {
    picture_ = picture;
    cloth_ = cloth;
    setTag(kPlace);
    return Node::init();
}

Lacquer Scenery::getLacquer(const Node* thing) {
    // Begins with the thing itself and climbs, looking at the direct children of each node, so the
    // nearest place wins over one further out.
    for (; thing; thing = thing->getParent())
        if (const auto* const place = thing->getChildByTag<Scenery>(kPlace))
            return lacquerOf(place->picture_);
    return Lacquer::Iron;
}

void Scenery::onEnter() {
    Node::onEnter();
    show(picture_, cloth_);
}

void Scenery::onExit() {
    show(kMountains, Cloth::Blue); // another tab is shown
    Node::onExit();
}

void Scenery::show(std::string_view picture, Cloth cloth) {
    const Node* window = getParent();
    // The loop tests for the picture before the kind of node, so a form that has one is found,
    // while a form without one ends the search.
    while (window && !window->getChildByTag(kScenery)) {
        if (dynamic_cast<const SFForm*>(window)) return; // a smaller one, perhaps over another place
        window = window->getParent();
    }
    Frame* const frame = dyed(picture, cloth);
    // If the picture can't be had, the old one stays; a window that isn't running is left as it
    // is.
    if (frame && window && window->isRunning()) window->getChildByTag<Sprite>(kScenery)->setFrame(frame);
}

SFForm* SFForm::formWithWidthAndHeight(float width, float height, const FormLook& look) {
    return make<SFForm>(Size{width, height}, look);
}

SFForm* SFForm::formWithWidthAndHeightAndWithOutCloseButton(float width, float height, FormLook look) {
    // The look is a copy, so the caller's own keeps its type. A Tip matches none of the button
    // cases in init, and closeItem_ stays null.
    look.type = FormLook::Tip;
    return formWithWidthAndHeight(width, height, look);
}

SFForm::SFForm() : CCWinForm(PartOfAnother) {
    // Counted here and not in init, so that the destructor balances it even when init fails.
    GlobalData::shared()->formOpened();
}

SFForm::~SFForm() {
    GlobalData::shared()->formClosed();
}

bool SFForm::init(Size size, const FormLook& look) {
    if (!Layer::init()) return false;
    textures().removeUnused(); // the pictures of windows that have closed
    setAnchorPlaces(true);
    setModal(look.priority);
    // This form is already in the count, so the first one open reads 1. With kMostMasks at 2 the
    // first and the second may darken what lies behind them, the third doesn't.
    const int forms = GlobalData::shared()->getformCount();
    const bool isTip = look.type == FormLook::Tip || look.type == FormLook::TipWithClose;

    mask_ = ColourLayer::create({0, 0, 0}, 160);
    mask_->setVisible(!isTip && forms <= kMostMasks && !isGuideShown());
    container_ = Node::create();
    container_->setContentSize(size);
    // The fade below works on the container alone and reaches its parts through this.
    container_->setCascadeOpacity(true);
    add(this, mask_);
    add(this, container_, {.from = Centre, .anchor = Centre});

    if (isTip)
        addTipGround(size, look.framed);
    else
        addWindowGround(size, look.framed);
    if (look.type == FormLook::TipWithClose) {
        addCloseButton(kCloseButton, look.framed ? Point{-56, -62} : Point{-60, -108});
    } else if (look.type == FormLook::BackButton) {
        addCloseButton(kBackButton, {-60, -56});
    } else if (look.type == FormLook::Window) {
        addCloseButton(kCloseButton, look.framed ? Point{-60, -56} : Point{-64, -110});
    }

    // Without force only the first form grows and fades in; one opened over another is there at
    // once.
    if (look.anim && (look.force || forms <= 1)) {
        container_->setScale(0.9f);
        container_->setOpacity(0);
        container_->runAction(act::together(act::fadeIn(0.2f), act::scaleTo(0.2f, 1)));
    }
    return true;
}

void SFForm::addWindowGround(Size size, bool framed) {
    const Size inside{size.width - 6, size.height - kTitleBar};
    // In a framed window of 960 by 640 the inside is 954 by 584 and its middle lies at 480, 296,
    // so it reaches from 4 to 588 in height.
    const Point middle{size.width / 2, inside.height / 2 + 4};
    // Without a frame there is neither a title bar nor a scenery picture, so setTitle has to test
    // titleBar_.
    if (!framed) return void(add(container_, stretched("cardviewbg.png", inside), {middle}));

    titleBar_ = picture("form_top_bg.png");
    titleBar_->setTextureRect({0, 0, size.width - 10, kTitleBar});
    titleBar_->setFlipX(true); // without a title its ornament hides below the close button
    // Over the whole window nothing of the screen shows through, not even where the frame has gaps.
    Node* const ground = add(container_, make<Ground>(inside), {middle});
    // Only a form of exactly the window's size gets the picture that Scenery::show looks for; in a
    // smaller one a Scenery changes nothing.
    const bool isLarge = size == adapterGetWindowSize();
    (isLarge ? container_.get() : ground)->setCovering(true);
    if (isLarge)
        add(container_, picture(kMountains),
            {.at = {0, 8}, .from = DownCentre, .anchor = DownCentre, .tag = kScenery});
    add(container_, panel("sbox_form.png", {size.width, size.height - 52}),
        {.from = DownCentre, .anchor = DownCentre});
    add(container_, titleBar_.get(), {.from = UpLeft, .anchor = UpLeft});
    add(container_, picture("top_close_bg.png"), {.from = UpRight, .anchor = UpRight});
}

void SFForm::addTipGround(Size size, bool framed) {
    add(container_, framed ? static_cast<Node*>(SFscalBoxNode::create(size)) : stretched("bg2.webp", size),
        {.from = Centre});
}

// What reacts to a tap reaches beyond the picture, up and to the right.
void SFForm::addCloseButton(const ButtonLook& look, Point fromUpRight) {
    constexpr float kReach = 20;
    closeItem_ = button(look, {this, &CCWinForm::closeCCWinForm});
    giveName(closeItem_->getNormal(), "close");
    const Size own = closeItem_->getContentSize();
    closeItem_->setContentSize({own.width + kReach, own.height + kReach});
    add(container_, closeItem_, {.at = fromUpRight, .from = UpRight, .anchor = DownLeft, .z = 1});
}

void SFForm::setTitle(const Text& title) {
    constexpr float kOrnament = 76, kClose = 110;
    // A second title replaces the first. It must fit between the ornament and the close button: a
    // form 960 wide leaves it 774.
    if (title_) title_->removeFromParent();
    if (titleBar_) titleBar_->setFlipX(false);
    const float room = container_->getContentSize().width - kOrnament - kClose;
    title_ = add(container_, fitWidth(label(title, kFormTitle), room),
                 {.at = {kOrnament, -24}, .from = UpLeft, .anchor = MiddleLeft, .z = 100});
}

void SFForm::setCloseCallBack(const Callback& callback) {
    // The callback takes the place of closeCCWinForm, so the button then no longer closes the form
    // by itself. Without a button the call does nothing.
    if (closeItem_) closeItem_->setCallback(callback);
}

bool SFForm::keyBackClicked() {
    // The back key goes through the close button, so it runs the same callback as a tap, also one
    // given by setCloseCallBack. With the button absent or hidden the base class decides.
    if (!closeItem_ || !closeItem_->isShown()) return CCWinForm::keyBackClicked();
    closeItem_->activate();
    return true;
}

void SFForm::onEnter() {
    // The centre of the screen is turned into the parent's coordinates, so a parent that is itself
    // moved doesn't shift the form. It needs a parent, which is why it waits until the form
    // enters.
    setPosition(getParent()->toLocal(adapterGetScreenCenter())); // whatever it was added to
    CCWinForm::onEnter();
}

// --- SFSubForm

SFSubForm* SFSubForm::initLayer(const Text& title, FormLook::Type type) {
    SFSubForm* form = make<SFSubForm>(type);
    // The title comes after make, because setTitle uses the container and the title bar that init
    // builds.
    form->setTitle(title);
    return form;
}

bool SFSubForm::init(FormLook::Type type) {
    // As large as the whole window, so a framed one that isn't a tip gets the picture that the
    // Scenery of its pages can change.
    if (!SFForm::init(adapterGetWindowSize(), {.type = type})) return false;
    showMarkLayer(false);
    return true;
}
