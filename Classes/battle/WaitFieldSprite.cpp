/*
 * Draws one side's waiting armies as figures with names, and keeps them in step with a team
 * battle's roster or a siege's gathering team. setData() and setSeigeData() both turn their source
 * into Fighters, from which show() rebuilds the whole field through add(). The order of armies_
 * carries the meaning: an army's index gives its place and z when it is added, and the end of the
 * list is who fights next. Later calls find an army by its name and change it where it stands. The
 * nodes belong to the scene tree; armies_ watches them through weak pointers.
 */
#include "Classes/battle/WaitFieldSprite.h"

#include "Classes/battle/MultiFightGrouping.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Shade.h"
#include "rules/CampaignRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kBoost = 1;          // a tag
constexpr int kOverFigures = 1000; // z

// The rows of both sides, the first one in the corner: where each begins, on a map of 800 x 480 with y
// downwards.
struct Row {
    // The counts add up to 50, as many places as a siege has, and those of the first three rows to
    // a team's 9.
    int count;
    // By side: 0 for the attackers, 1 for the defenders.
    Point starts[2];
};
constexpr Row kRows[] = {
    {1, {{10, 425}, {740, 0}}},    {3, {{10, 385}, {650, 0}}},   {5, {{10, 345}, {560, 0}}},
    {7, {{80, 280}, {436, 29}}},   {9, {{100, 240}, {353, 33}}}, {12, {{100, 190}, {253, 33}}},
    {13, {{100, 140}, {197, 53}}},
};

// Takes each full row's count off until the place falls within a row. Place 2 passes the row of 1
// and becomes 1 in the row of 3: for side 0 that is {10, 385} + {44, 20} = {54, 405}. The map is
// then stretched by 6/5 and 4/3 and y turned upwards, so x is 64.8 and y lies 540 below the
// window's top.
Point placeOf(int side, size_t place) {
    for (const Row& row : kRows) {
        if (place < size_t(row.count)) {
            const Point at = row.starts[side] + Point{44, 20} * float(place);
            return {at.x * 6 / 5, kWindowHeight - at.y * 4 / 3};
        }
        place -= size_t(row.count);
    }
    return {};
}

Cloth clothOf(int kingdom) {
    // A number outside the cloths' range, such as a negative one, gives no colour instead of an
    // invalid enum value.
    return kingdom >= 0 && kingdom <= int(Cloth::Red) ? Cloth(kingdom) : Cloth::None;
}

} // namespace

// The last ones stand in front, by the names that they have in the battle.
std::vector<WaitFieldSprite::Fighter> WaitFieldSprite::garrisonOf(int map) {
    const std::vector<ModelWarpathArmyRaw> armies =
        gameWorld()->getModelWarpath()->getWarpathRaw(map).getArmyDatas2();
    std::vector<std::string> names;
    for (const ModelWarpathArmyRaw& army : armies) names.push_back(army.getName());
    // The whole list goes in at once, and the result is read with the armies' own indices below,
    // so both must agree in order and length.
    names = campaign::getGarrisonNames(names);
    std::vector<Fighter> all;
    // Counts down within the condition, as a size_t can't fall below 0: three armies give 2, 1, 0.
    for (size_t i = armies.size(); i-- > 0;) {
        const ModelHeroRaw& captain =
            gameWorld()->getModelGeneral()->getHeroRaw(armies[i].getLeaderGeneralRawId());
        all.push_back({names[i], 0, armies[i].getLevel(),
                       TarroShare::getGeneralHeadImage(captain.getHeadId()), armies[i].getMen()});
    }
    return all;
}

bool WaitFieldSprite::init(int side, int places) {
    side_ = side;
    places_ = size_t(places);
    return true;
}

// Who leads them, in a frame of his men's colour, and his level.
void WaitFieldSprite::addFace(Node* figure, const Fighter& fighter) const {
    constexpr float kFace = 28, kFrame = 2, kWhole = kFace + 2 * kFrame;
    Node* const frame = ui::add(figure, ColourLayer::create(colourOf(cloth_), 255, {kWhole, kWhole}),
                                {.at = {0, 4}, .from = UpLeft, .anchor = UpCentre});
    Node* const face = ui::add(frame, picture(fighter.portrait), {.from = Centre, .anchor = Centre});
    // Any picture ends up 28 wide; the lower bound of 1 keeps one without a width from dividing by
    // zero.
    face->setScale(kFace / std::max(1.0f, face->getContentSize().width));
    if (fighter.level)
        ui::add(frame,
                label(fighter.level, {.size = "size3", .colour = "gold", .outline = "form_title_stroke"}),
                {.from = DownCentre, .anchor = Centre})
            ->setScale(0.7f);
}

void WaitFieldSprite::add(const Fighter& fighter) {
    const std::string& name = fighter.name;
    const int boosts = fighter.boosts;
    // Whoever comes after the last place is left out silently.
    if (armies_.size() >= places_) return;
    Sprite* figure = Sprite::createWithFrame(dyed(formatString("battle_sys_wa_%d.webp", side_), cloth_));
    // Made even without boosts, because updateAndCheckBoost() finds it by its tag and writes into
    // it.
    ui::add(figure,
            label(boosts > 0 ? Text(boosts) : "", {.font = "font3", .size = "size3", .colour = "green"}),
            {.at = {0, 16}, .from = Centre, .anchor = Centre, .tag = kBoost});
    if (!fighter.portrait.empty()) addFace(figure, fighter);
    keepShape(figure);
    // The army isn't in armies_ yet, so the size is its index to be. As z it lets later figures
    // cover earlier ones.
    ui::add(this, figure, {.at = placeOf(side_, armies_.size()), .anchor = UpLeft, .z = int(armies_.size())});

    // The names lie over all figures.
    constexpr float kLetters = 0.8f;
    const bool isOwn = name == gameWorld()->getModelPlayerInfo()->getNickName();
    Label* const words =
        label(fighter.men ? name + "\n" + text("SeigeTeamView_Men", grouped(fighter.men)) : name,
              {.size = "size3",
               .colour = isOwn ? "gold" : "color_white",
               .align = Align::Centre,
               .outline = "form_title_stroke"});
    words->setScale(kLetters);
    Node* const plate = onShade(words);
    const Rect stands = figure->getBoundingBox();
    const float half = plate->getContentSize().width / 2;
    // A long name near the edge is pushed inwards by half its width, so that it stays within the
    // window.
    ui::add(this, plate,
            {.at = {std::clamp(stands.centre().x, half, kWindowWidth - half), stands.bottom()},
             .anchor = UpCentre,
             .z = kOverFigures});
    if (places_ == kSiege) {
        // The index that choose() gets is the one at which the army is appended below.
        MenuItem* const touched = MenuItem::create({this, &WaitFieldSprite::choose, int(armies_.size())});
        touched->setContentSize(figure->getContentSize());
        ui::add(figure, touched, {.from = Centre, .anchor = Centre});
    }
    armies_.push_back({name, boosts, figure, plate});
}

void WaitFieldSprite::choose(int army) {
    // The name is kept rather than the index, so the choice outlives a rebuild by show().
    chosen_ = armies_[size_t(army)].name;
    showNames();
}

void WaitFieldSprite::show(const std::vector<Fighter>& armies) {
    // Emptied before anything is added, since add() takes the place from the size of armies_. The
    // old numbers tell who has gained: 2 boosts before and 3 now make a cheer, while a newcomer
    // gets none.
    const std::vector<Army> before = std::exchange(armies_, {});
    removeAllChildren();
    for (const Fighter& fighter : armies) {
        add(fighter);
        const bool isEncouraged = std::ranges::any_of(before, [&](const Army& army) {
            return army.name == fighter.name && army.boosts < fighter.boosts;
        });
        if (isEncouraged) cheer(armies_.back());
    }
    showNames();
}

void WaitFieldSprite::setData(const Roster& armies, Cloth cloth) {
    cloth_ = cloth;
    std::vector<Fighter> all;
    // Read backwards, so the roster's first army comes last in armies_, where showNames() looks
    // for those who fight next.
    for (auto army = armies.rbegin(); army != armies.rend(); ++army)
        all.push_back({army->getName(), army->getboostNum()});
    show(all);
}

void WaitFieldSprite::removeWaitArmy(const std::string& name) {
    const auto army = std::ranges::find(armies_, name, &Army::name);
    if (army == armies_.end()) return;
    // The captain stands in a holder node of his own, made by showCaptain(), and it is the holder
    // that has to go.
    Node* const captain = army->captain ? army->captain->getParent() : nullptr;
    for (Node* const part : {army->figure.get(), army->words.get(), captain}) {
        if (part) part->removeFromParent();
    }
    // Erased last, since army points into the list. The others keep their places, but the end of
    // the list may have changed, and with it the names to show.
    armies_.erase(army);
    showNames();
}

// Below his feet, and below the names that are there already.
void WaitFieldSprite::placeName(const Army& army) const {
    constexpr float kAtFeet = 12;
    const Point place = army.words->getPosition();
    float top = army.figure->getBoundingBox().bottom() + kAtFeet;
    for (const Army& other : armies_) {
        // Just the armies before this one are heeded, which is why showNames() has to place the
        // names from the first to the last.
        if (&other == &army) break;
        // The plate is moved first, so that its box is tested at the height in question. With top
        // at 212 and a visible name from 190 to 215 in its way, it goes on from 189.
        army.words->setPosition(place.x, top);
        const Rect taken = other.words->getBoundingBox();
        if (other.words->isVisible() && taken.meets(army.words->getBoundingBox())) top = taken.bottom() - 1;
    }
    army.words->setPosition(place.x, top);
}

void WaitFieldSprite::showNames() {
    const size_t next = places_ == kSiege ? 1 : 2;
    for (size_t i = 0; i < armies_.size(); ++i) {
        const std::string& name = armies_[i].name;
        const bool isOwn = name == gameWorld()->getModelPlayerInfo()->getNickName();
        // Of five armies in a team battle the indices 3 and 4 pass, in a siege just 4. placeName()
        // may follow at once, as the visibility of all earlier names is already settled.
        armies_[i].words->setVisible(isOwn || name == chosen_ || i + next >= armies_.size());
        if (armies_[i].words->isVisible()) placeName(armies_[i]);
    }
}

std::vector<std::string> WaitFieldSprite::getUnknown() const {
    std::vector<std::string> names;
    for (const Army& army : armies_) {
        if (!army.captain) names.push_back(army.name);
    }
    return names;
}

void WaitFieldSprite::showCaptain(const std::string& name, int hero) {
    constexpr float kSize = 0.56f; // of the large battlefield's soldiers
    const auto army = std::ranges::find(armies_, name, &Army::name);
    // A second call for the same army changes nothing while its captain stands there.
    if (army == armies_.end() || army->captain) return;
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(hero);
    FightSoldierSprite* const captain = FightSoldierSprite::create(row, side_ == 0, cloth_);
    captain->setMen(0);
    captain->arrive();
    const Rect stands = army->figure->getBoundingBox();
    // Hidden, not removed: placeName() still measures from the figure's box.
    army->figure->setVisible(false);
    Node* const place = Node::create();
    keepShape(place);
    place->addChild(captain);
    captain->setScale(kSize);
    // The lower he stands, the higher his z, so nearer captains cover those behind them: a bottom
    // at 300 gives 699.
    ui::add(this, place,
            {.at = {stands.centre().x, stands.bottom() + 10}, .z = kOverFigures - 1 - int(stands.bottom())});
    army->captain = captain;
}

void WaitFieldSprite::cheer() {
    for (const Army& army : armies_) {
        if (army.captain) army.captain->playCheer();
    }
}

void WaitFieldSprite::hideNames() {
    for (const Army& army : armies_) army.words->setVisible(false);
}

void WaitFieldSprite::setSeigeData(const ModelSeigeTeamInfo& team) {
    std::vector<Fighter> all;
    const bool isAttack = side_ == 0;
    const int garrison = team.getDefenderNpcCorpsId();
    const auto [attacker, defender] = team.getKingdoms();
    // The colours of both sides are worked out together, whichever side this is, and the side
    // picks its own. A negative garrison number means that players defend.
    cloth_ = clothsFor(clothOf(attacker),
                       garrison < 0 ? clothOf(defender) : clothOfChapter(garrison))[size_t(side_)];
    if (isAttack || garrison < 0) {
        const auto& names = isAttack ? team.getAttackerNames() : team.getDefenderNames();
        for (size_t i = 0; i < names.size(); ++i) {
            const int portrait =
                isAttack ? team.getAttackerPortraitsItem(i) : team.getDefenderPortraitsItem(i);
            all.push_back({names[i],
                           isAttack ? team.getAttackerBoostNumsItem(i) : team.getDefenderBoostNumsItem(i),
                           isAttack ? team.getAttackerLevelsItem(i) : team.getDefenderLevelsItem(i),
                           portrait ? TarroShare::getGeneralHeadImage(portrait) : ""});
        }
        std::ranges::reverse(all); // whoever joins stands behind all others
    } else {
        all = garrisonOf(garrison);
        for (size_t i = 0; i < all.size(); ++i) all[i].boosts = team.getDefenderBoostNumsItem(i);
    }
    show(all);
}

void WaitFieldSprite::updateAndCheckBoost(const std::string& name, int boosts) {
    const auto army = std::ranges::find(armies_, name, &Army::name);
    // An equal or lower number is ignored, so hearing the same news twice cheers once. The stored
    // number also keeps the next show() from cheering for it again.
    if (army == armies_.end() || army->boosts >= boosts || !army->figure) return;
    army->boosts = boosts;
    army->figure->getChildByTag<Label>(kBoost)->setString(convertToString(boosts));
    cheer(*army);
}

// The animation hangs on the figure and is placed in the figure's own coordinates, so it goes away
// together with it.
void WaitFieldSprite::cheer(const Army& army) {
    Node* cheers = screens::create("BoostAnimView");
    if (!cheers || !army.figure) return;
    const Size size = army.figure->getContentSize();
    cheers->setPosition(size.width / 2 + 5, size.height / 2);
    army.figure->addChild(cheers, 10);
}
