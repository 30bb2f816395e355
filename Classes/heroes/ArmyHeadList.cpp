/*
 * Shows the player's heroes as portraits in a scrolling roll, and keeps one of them marked.
 * updateHeadList() compares the roster with heroes_, the ids now in the roll, builds the roll anew
 * when they differ, then refreshes the heads and moves the marker. A tap goes through
 * updateHeroInfo(), which moves the marker and then calls the owner. A head draws its contents at
 * its first visit, so what it is told before that is kept and shown later.
 */
#include "Classes/heroes/ArmyHeadList.h"

#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "rules/RankGaps.h"

#include <climits>
#include <optional>
#include <utility>

using namespace engine;
using namespace ui;

namespace {
// Two cells side by side take 232 of the 236. Four rows take 496 of the 542, which leaves 46 for
// the fifth.
constexpr Size kView{236, 542}, kCell{116, 124}; // of a fifth row one sees the faces: there are more below
constexpr size_t kInView = 8;

// His face, beside it a flag while he stands in the field, and under it his name, his level and how many men
// he leads. The portrait is loaded when it comes into sight.
class Head : public MenuItem {
public:
    // Keeps a pointer to the row, not a copy, so the row must outlive the head. The size is set
    // here because fill() measures its parts by it.
    bool init(const ModelHeroRaw& hero, const Callback& chosen) {
        constexpr Size kCard{110, 118};
        hero_ = &hero;
        setContentSize(kCard);
        return MenuItem::init(chosen);
    }
    // An empty level_ marks a head that hasn't been filled yet, so fill() runs once, at the first
    // visit while it isn't hidden.
    void visit() override {
        if (!level_ && !isHidden()) fill();
        MenuItem::visit();
    }
    // Before fill() there are no labels to write to. Nothing is lost by leaving early, because
    // fill() ends with a call of its own.
    void update() {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->findHero(hero_->getId());
        if (!hero || !level_) return;
        const int most = hero->getSoldierNumMaxByCaclulateAtts();
        const bool hasGaps =
            standing_ && RankGaps::areMany(*standing_, most); // then his men need all the room
        level_->setString(hasGaps ? "" : text("ArmyHeadList_Level", hero->getHeroLv()));
        men_->setString(hasGaps ? formatString("%'d/%'d", *standing_, most) : grouped(most));
        men_->setColor(hasGaps ? Colour{255, 110, 90} : Colour{255, 255, 255});
        constexpr float kBeside = 84; // the little man between them takes the rest
        // Must come after the level's text is set, since the men get what it leaves of the 84.
        // With gaps the level is empty and they get it all.
        fitWidth(men_.get(), kBeside - level_->getContentSize().width);
        flag_->setVisible(standing_.has_value());
    }
    void setStanding(std::optional<int> men) {
        if (std::exchange(standing_, men) != men) update();
    }

private:
    void fill() {
        constexpr Style kNumber{.font = "font2", .size = "size16px"};
        constexpr float kFace = 0.74f, kMan = 0.6f, kFlag = 0.6f, kMargin = 8, kName = 35, kNumbers = 17;
        const float width = getContentSize().width - 2 * kMargin;
        Node* const face = picture(TarroShare::getGeneralHeadImage(hero_->getHeadId()));
        face->setScale(kFace);
        level_ = label("", {.font = "font2", .size = "size16px", .colour = "gold"});
        men_ = label("", kNumber);
        Node* const man = picture("chance_man.png");
        man->setScale(kMan);
        flag_ = Sprite::createWithFrame(ownFlag());
        flag_->setScale(kFlag);
        add(this, {{panel("name_ribbon.png", getContentSize()), {.from = Centre, .z = -1}},
                   {face, {.at = {-7, -5}, .from = UpCentre, .anchor = UpCentre}},
                   {flag_.get(), {.at = {-15, -24}, .from = UpRight}},
                   {fitWidth(label(hero_->getName(), {.size = "size16px", .colour = "color_white"}), width),
                    {.at = {0, kName}, .from = DownCentre, .anchor = Centre}},
                   {line({level_.get(), man, men_.get()}, 3),
                    {.at = {0, kNumbers}, .from = DownCentre, .anchor = Centre}}});
        update();
    }

    const ModelHeroRaw* hero_ = nullptr;
    Ref<Label> level_, men_; // nothing until then
    Ref<Sprite> flag_;
    std::optional<int> standing_; // in the field, with so many
};

} // namespace

bool ArmyHeadList::init(const Callback& chosen) {
    if (!Layer::init()) return false;
    setContentSize(kView);
    chosen_ = chosen;
    marker_ = picture("1select_role.png");
    // Stretched separately in width and height, so that it covers a cell whatever the shape of its
    // picture.
    marker_->setScale(kCell.width / marker_->getContentSize().width,
                      kCell.height / marker_->getContentSize().height);
    updateHeadList();
    return true;
}

bool ArmyHeadList::isLong() const {
    return heroes_.size() > kInView;
}

void ArmyHeadList::updateHeadList() {
    const auto rows = getActiveHeroRows();
    std::vector<int> heroes;
    for (const ModelHeroRaw* row : rows) heroes.push_back(row->getId());
    // Needs the old list as well as the new one, so it must run before heroes_ is overwritten. The
    // result is an index into the new list, below 0 for nobody.
    const int place = followChoice(heroes_, hero_, heroes);
    if (!roll_ || heroes != heroes_) {
        // This is the scroll position, not the index of the same name outside, which is used again
        // at the end. It is carried over so that a changed roster doesn't throw the player back to
        // the top.
        const Point place = roll_ ? roll_->getRollPosition() : Point{0, kView.height};
        if (roll_) roll_->removeFromParent();
        roll_ = SFRoll::rollWithViewSize(kView);
        roll_->setCellSize(kCell);
        roll_->setGivesThings(true);
        for (const ModelHeroRaw* row : rows) {
            const Callback choose(this, &ArmyHeadList::updateHeroInfo, row->getId());
            roll_->addNode(make<Head>(*row, choose), 0, row->getId());
        }
        roll_->setRollPosition(place);
        add(this, roll_.get());
        heroes_ = heroes;
    }
    for (const int hero : heroes_) static_cast<Head*>(getHead(hero))->update();
    // Needed even for the same hero: a rebuilt roll has new heads, and the marker must hang on one
    // of them.
    setCrtHeroId(place < 0 ? -1 : heroes_[size_t(place)]);
}

// Doesn't call chosen_, so the owner can set the hero without being called back. An id without a
// head leaves the marker off.
void ArmyHeadList::setCrtHeroId(int heroId) {
    hero_ = heroId;
    marker_->removeFromParent();
    if (Node* head = getHead(heroId)) add(head, marker_.get(), {.from = Centre, .z = 1});
}

void ArmyHeadList::showWhoStands(const ModelFormation::Places& places, bool isForHonour) {
    const std::vector<int> men = gameWorld()->getModelFormation()->getMen(places);
    for (const int hero : heroes_) {
        // The index in places is also the index in men. With places {5, 0, 9}, hero 9 gets men[2],
        // while hero 7 ends at 3, the size, and stands nowhere.
        const auto place = size_t(std::ranges::find(places, hero) - places.begin());
        const auto standing = place == places.size() ? std::nullopt
                              : isForHonour          ? std::optional(INT_MAX)
                                                     : std::optional(men[place]);
        static_cast<Head*>(getHead(hero))->setStanding(standing);
    }
}

int ArmyHeadList::getHeroUnder(const Touch* touch) const {
    // Heads that are scrolled out of sight still have a place on the screen, so the touch must
    // first be inside the roll.
    if (!roll_->holds(touch)) return -1;
    for (const int hero : heroes_) {
        if (getHead(hero)->holds(touch)) return hero;
    }
    return -1;
}

// The new hero is set before the call, so that the owner can ask getCrtHeroId() for him.
void ArmyHeadList::updateHeroInfo(int heroId) {
    setCrtHeroId(heroId);
    chosen_(this);
}
