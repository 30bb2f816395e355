#include "Classes/battle/FightHerald.h"

#include "Classes/battle/FightTroopSprites.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kLight = 1; // the tag of the shade's action

enum class Words { Skill, Fame }; // below his name

// Who casts it, and its name, on a ribbon across the field; or who comes, and what is said of him.
class Ribbon : public Node {
public:
    bool init(int id, bool isLeft, Cloth cloth, Words words);

private:
    void addGround(Cloth cloth);
    void addHero(const ModelHeroRaw& hero, Words words);
    void addWords(const ModelHeroRaw& hero, Words words);

    float ahead_ = 1; // where he charges: 1 to the right, -1 to the left
    float seconds_ = FightHerald::kSeconds;
};

bool Ribbon::init(int id, bool isLeft, Cloth cloth, Words words) {
    constexpr float kComes = 0.12f, kGoes = 0.14f, kToRead = 1.9f;
    const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(id);
    ahead_ = isLeft ? 1 : -1;
    if (words == Words::Fame) seconds_ = kToRead;
    setCascadeOpacity(true);
    addGround(cloth);
    addHero(hero, words);
    addWords(hero, words);
    setScale(1, 0.05f);
    runAction(act::sequence(act::easeOut(act::scaleTo(kComes, 1), 2), act::wait(seconds_ - kComes - kGoes),
                            act::together(act::scaleTo(kGoes, 1, 0.05f), act::fadeOut(kGoes)),
                            act::removeSelf()));
    return true;
}

void Ribbon::addGround(Cloth cloth) {
    constexpr float kHigh = 96, kEdge = 3;
    constexpr Colour kGold{226, 184, 98};
    const Colour light = colourOf(cloth);
    const auto deep = [](uint8_t part) { return uint8_t(part * part / 900); };
    const float wide = adapterGetScreenSize().width + 80;
    const auto stripe = [&](Colour colour, uint8_t opacity, float y, float high) {
        ColourLayer* const one = ColourLayer::create(colour, opacity, {wide, high});
        one->setPosition(-wide / 2, y);
        addChild(one);
    };
    stripe({deep(light.r), deep(light.g), deep(light.b)}, 225, 0, kHigh);
    stripe(kGold, 255, kHigh, kEdge);
    stripe(kGold, 255, -kEdge, kEdge);

    for (int i = 0; i < 7; ++i) { // the wind of his charge
        ColourLayer* const streak = ColourLayer::create({255, 255, 255}, 34, {260 + 40.0f * float(i % 3), 2});
        streak->setPosition(-wide / 2 + wide * float(i * 3 % 7) / 7, 8 + 14 * float(i));
        streak->runAction(act::moveBy(seconds_, {(500 + 130 * float(i % 4)) * ahead_, 0}));
        addChild(streak);
    }
}

// From the belt up; foes' captains have only a portrait.
void Ribbon::addHero(const ModelHeroRaw& hero, Words words) {
    constexpr float kComes = 0.18f;
    const bool hasFigure = hero.getHeadId() == hero.getId();
    Sprite* const who = picture(formatString(hasFigure ? "sa_%d.webp" : "general_%d.webp", hero.getHeadId()));
    if (hasFigure) who->setTextureRect({{0, 0}, {who->getContentSize().width, 175}});
    who->setScale(hasFigure ? 1.5f : 1.0f);
    who->setAnchor(0.5f, 0);
    const float aside = words == Words::Fame ? 400 : 270; // who comes is seen beside it
    const Point place{-aside * ahead_, hasFigure ? 0.0f : 4.0f};
    who->setPosition(place - Point{260 * ahead_, 0});
    who->runAction(act::sequence(act::easeOut(act::moveTo(kComes, place), 3),
                                 act::moveBy(seconds_ - kComes, {16 * ahead_, 0})));
    addChild(who);
}

void Ribbon::addWords(const ModelHeroRaw& hero, Words about) {
    constexpr float kWidest = 430;
    Node* const words = Node::create();
    words->setCascadeOpacity(true);
    add(words, label(hero.getName(), {.font = "font2", .size = "size16", .colour = "yellow_1"}),
        {.at = {0, 74}, .anchor = Centre});
    if (about == Words::Skill) {
        Sprite* const skill = picture(formatString("sn_%d.webp", std::max(hero.getSkillId(), 0)));
        skill->setScale(0.9f);
        add(words, skill, {.at = {0, 33}, .anchor = Centre});
    } else {
        add(words, fitWidth(label(hero.getDescription(), {.size = "size8", .colour = "white_1"}), kWidest),
            {.at = {0, 33}, .anchor = Centre});
    }
    words->setPosition(180 * ahead_, 0);
    words->runAction(act::easeOut(act::moveBy(0.22f, {-120 * ahead_, 0}), 3));
    addChild(words);
}

} // namespace

bool FightHerald::isGreat(int hero) {
    constexpr int kGreat = 4; // stars
    return gameWorld()->getModelGeneral()->getHeroRaw(hero).getLever() >= kGreat;
}

FightHerald::FightHerald(Node* field, Node* ground, Rect land, std::array<Cloth, 2> cloths)
    : field_(field), cloths_(cloths) {
    ColourLayer* const shade = ColourLayer::create({6, 8, 20}, 0, land.size);
    shade->setPosition(land.origin);
    shade->setVisible(false);
    ground->addChild(shade, FightOrder::Shade);
    shade_ = shade;
}

void FightHerald::welcome(int hero, int army) {
    if (welcome_) welcome_->removeFromParent();
    welcome_ =
        add(field_, make<Ribbon>(hero, army == 0, cloths_[size_t(army)], Words::Fame), {.at = {480, 68}});
}

bool FightHerald::announce(int hero, int army, int grid) {
    constexpr size_t kMost = 3; // of an army: a long battle goes on without a herald
    std::vector<int>& skills = skills_[size_t(army)];
    skills.push_back(hero);
    if (skills.size() > kMost || std::ranges::count(skills, hero) > 1) return false;
    const float y = grid % 3 == 2 ? 330 : 68; // not over him
    if (welcome_) welcome_->removeFromParent();
    ribbon_ =
        add(field_, make<Ribbon>(hero, army == 0, cloths_[size_t(army)], Words::Skill), {.at = {480, y}});
    shade_->setVisible(true);
    shade_->stopAction(kLight);
    shade_->runAction(act::fadeTo(0.15f, 130))->setTag(kLight);
    return true;
}

bool FightHerald::brighten() {
    if (!shade_->isVisible()) return false;
    shade_->stopAction(kLight);
    shade_->runAction(act::sequence(act::fadeTo(0.25f, 0), act::hide()))->setTag(kLight);
    return true;
}
