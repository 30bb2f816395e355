/*
 * Shows ribbons with a hero's picture and words over the field and darkens the ground while a
 * great hero has his moment. announce notes each call in skills_ and decides from that list
 * whether a ribbon is due. It also turns the shade on, which stays until somebody calls brighten.
 */
#include "Classes/battle/FightHerald.h"

#include "Classes/battle/FightRibbon.h"
#include "Classes/battle/FightTroopSprites.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kLight = 1; // the tag of the shade's action

// Of a skill, or what is said of a hero who comes.
Node* wordsOf(const ModelHeroRaw& hero, Node* below) {
    Node* const words = Node::create();
    words->setCascadeOpacity(true);
    add(words, label(hero.getName(), {.font = "font2", .size = "size16", .colour = "yellow_1"}),
        {.at = {0, 74}, .anchor = Centre});
    add(words, below, {.at = {0, 33}, .anchor = Centre});
    return words;
}

const ModelHeroRaw& heroOf(int id) {
    return gameWorld()->getModelGeneral()->getHeroRaw(id);
}

} // namespace

bool FightHerald::isGreat(int hero) {
    constexpr int kGreat = 4; // stars
    return heroOf(hero).getLever() >= kGreat;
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
    constexpr float kToRead = 1.9f, kAside = 400, kWidest = 430; // who comes is seen beside it
    Node* const fame =
        fitWidth(label(heroOf(hero).getDescription(), {.size = "size8", .colour = "white_1"}), kWidest);
    // Both would stand in the same spot, so an earlier welcome goes first.
    if (welcome_) welcome_->removeFromParent();
    welcome_ = add(field_,
                   FightRibbon::create(hero, army == 0, cloths_[size_t(army)], wordsOf(heroOf(hero), fame),
                                       kToRead, kAside),
                   {.at = {480, 68}});
}

bool FightHerald::announce(int hero, int army, int grid) {
    constexpr size_t kMost = 3; // of an army: a long battle goes on without a herald
    std::vector<int>& skills = skills_[size_t(army)];
    skills.push_back(hero);
    // The hero is already in the list here, so a count of 2 means a repeat. Repeats fill the list
    // too: after A, A, B the next one, C, is the fourth and gets no ribbon.
    if (skills.size() > kMost || std::ranges::count(skills, hero) > 1) return false;
    const float y = grid % 3 == 2 ? 330 : 68; // not over him
    if (welcome_) welcome_->removeFromParent();
    Sprite* const skill = picture(formatString("sn_%d.webp", std::max(heroOf(hero).getSkillId(), 0)));
    skill->setScale(0.9f);
    ribbon_ = add(
        field_,
        FightRibbon::create(hero, army == 0, cloths_[size_t(army)], wordsOf(heroOf(hero), skill), kSeconds),
        {.at = {480, y}});
    shade_->setVisible(true);
    // A fade from brighten may still be running; left alone, its last step would hide the new
    // shade.
    shade_->stopAction(kLight);
    shade_->runAction(act::fadeTo(0.15f, 130))->setTag(kLight);
    return true;
}

bool FightHerald::brighten() {
    // Dark means visible, so this stays true during the fade, until hide has run.
    if (!isDark()) return false;
    shade_->stopAction(kLight);
    shade_->runAction(act::sequence(act::fadeTo(0.25f, 0), act::hide()))->setTag(kLight);
    return true;
}
