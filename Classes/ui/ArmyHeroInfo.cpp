/*
 * Builds the panel from nothing each time a hero is chosen. updateHeroInfoById looks up the hero's
 * fixed row and, if the player has him, his own state; addHead then sets the cursor next_, and
 * each later row is hung there and moves it down. The parts mask decides which rows appear, the
 * mode whether they stand beside the portrait or below it. The screen's callback comes last, when
 * next_ is below everything.
 */
#include "Classes/ui/ArmyHeroInfo.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Style kCaption{.font = "font2", .colour = "yellow_1"}, kValue{};
constexpr float kTop = 6, kHead = 96; // points of the portrait

Label* caption(const char* key) {
    return label(key, kCaption);
}
Label* number(int value) {
    return label(text("ArmyTrainningModeChoice_Xlevel", value), kValue);
}

} // namespace

bool ArmyHeroInfo::init(Mode mode, unsigned parts, const Callback& otherInfo) {
    if (!Layer::init()) return false;
    mode_ = mode;
    parts_ = parts;
    otherInfo_ = otherInfo;
    setContentSize({kWindowWidth * (mode == Wide ? 3.0f : 2.0f) / 7, kWindowHeight * 0.84f});
    return true;
}

Rect ArmyHeroInfo::getHeroHeadImgRect() const {
    const Size size = getContentSize();
    // The origin is the lower left corner, so the top margin and the portrait's height are both
    // taken from the panel's height.
    return {{mode_ == Wide ? 30 : (size.width - kHead) / 2, size.height - kTop - kHead}, {kHead, kHead}};
}

// The first thing alone decides how far the cursor moves: with a height of 20 it is 25 in Wide and
// 30 in Narrow. The list must not be empty.
void ArmyHeroInfo::addRow(const std::vector<Node*>& things) {
    const float rowHeight = things.front()->getContentSize().height * (mode_ == Wide ? 1.25f : 1.5f);
    add(this, line(things, 6), {.at = next_, .anchor = UpLeft});
    next_.y -= rowHeight;
}

Node* ArmyHeroInfo::attribute(int which, int value) { // a tap names it
    Node* const shown =
        line({picture(formatString("hero_attribute_%d.png", which)), label(value, kValue)}, 6);
    MenuItem* const item = MenuItem::create({this, &ArmyHeroInfo::tellAttribute, which});
    // The item takes the size of picture and number together, so that a tap on either counts.
    item->setContentSize(shown->getContentSize());
    add(item, shown, {.from = Centre, .anchor = Centre});
    return item;
}

void ArmyHeroInfo::tellAttribute(int attribute) {
    constexpr const char *kNames[] = {"ArmyEducateView_Collectively", "ArmyEducateView_Yong",
                                      "ArmyEducateView_Chile"},
                         *kUses[] = {"showHero_LeadershipUse", "showHero_CourageUse",
                                     "showHero_IntelligenceUse"};
    FlyWordView::showFlyWord(text(kNames[attribute]) + " " + text(kUses[attribute]));
}

void ArmyHeroInfo::updateHeroInfoById(int heroId) {
    heroId_ = heroId;
    // This also removes what the screen added through its callback, which therefore has to add it
    // again each time.
    removeAllChildren();
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(heroId);
    // Null for a hero whom the player does not have; his levels are then shown as 1 and his
    // attributes without additions.
    const ModelHero* const hero = gameWorld()->getModelGeneral()->findHero(heroId);
    addHead(row, hero);
    if (shows(TroopLv)) {
        constexpr float kWidest = 170; // beside the caption
        addRow(
            {caption("ArmyTrainningModeChoice_Force"),
             fitWidth(label(ModelHeroRaw::getLevelName(hero ? hero->getSoldierLv() : 1), kValue), kWidest)});
    }
    if (shows(Reborn))
        addRow({caption("ArmyTrainningModeChoice_Reincarnation"),
                number(hero ? hero->getRebornLvCorrect() : 1)});
    if (shows(Soldier)) addRow({caption("ArmyTrainningModeChoice_Arms")});
    if (shows(Skill))
        addRow({caption("ArmyTrainningModeChoice_Tactics"), label(row.getSkillRaw().getName(), kValue)});
    addAttributes(row, hero);
    otherInfo_(this);
}

void ArmyHeroInfo::addHead(const ModelHeroRaw& row, const ModelHero* hero) {
    const Size size = getContentSize();
    // The place is reckoned even if the portrait is left out, so the rows keep their position: in
    // Wide they begin at 30 + 96 + 18 = 144.
    const Rect head = getHeroHeadImgRect();
    if (shows(Head)) {
        add(this, {{picture("bg.png"), {.at = head.centre()}},
                   {picture(TarroShare::getGeneralHeadImage(row.getHeadId())), {.at = head.centre()}}});
    }
    Label* const name = shows(Name) ? label(row.getName(), kValue) : nullptr;
    // The level goes with Head and not with Name, so a panel without the portrait shows no level
    // either.
    Label* const level = shows(Head) ? number(hero ? hero->getHeroLv() : 1) : nullptr;
    if (mode_ == Wide) {
        next_ = {head.right() + 18, size.height - kTop};
        std::vector<Node*> title;
        if (name) title.push_back(name);
        if (level) title.push_back(level);
        if (!title.empty()) addRow(title);
    } else {
        next_ = {30, head.bottom() - 12};
        if (name) {
            add(this, name, {.at = {size.width / 2, next_.y}, .anchor = UpCentre});
            // The name is centred and so does not go through addRow; the cursor has to be moved by
            // hand.
            next_.y -= name->getContentSize().height * 1.5f;
        }
        if (level) addRow({caption("ArmyTrainningModeChoice_Level"), level});
    }
}

void ArmyHeroInfo::addAttributes(const ModelHeroRaw& row, const ModelHero* hero) {
    std::vector<Node*> attributes;
    if (shows(AttributeKey)) attributes.push_back(caption("ArmyTrainningModeChoice_Attributes"));
    // In Narrow the caption gets a row to itself, and the exchange leaves an empty list for the
    // values. In Wide they follow the caption in the same row.
    if (shows(AttributeKey) && mode_ == Narrow) addRow(std::exchange(attributes, {}));
    if (shows(AttributeInfo)) {
        const int values[] = {row.getLeadership(), row.getCourage(), row.getIntelligence()};
        for (size_t i = 0; i < std::size(values); ++i) {
            // The index i counts leadership, courage and intelligence, in the order that attribute
            // and tellAttribute use for pictures and names.
            const int added = hero ? hero->getAddAttributeItem(i) : 0;
            attributes.push_back(attribute(int(i), values[i] + added));
        }
    }
    // The cursor rises even if no attributes follow, so it also shifts what the screen adds below.
    next_.y += 4; // pictures are taller than words
    if (!attributes.empty()) addRow(attributes);
}
