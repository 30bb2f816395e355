/*
 * Builds the formation picker in one of two layouts: small tabs in the title bar against a foe, or
 * else one large board. The method show() packs the order's state into two lists of numbers and
 * rebuilds a part when its list differs from the last one, so buttons stay put while nothing about
 * them has changed. A tap goes straight to the order and redraws nothing here, so show() has to be
 * called again afterwards.
 */
#include "Classes/heroes/FormationChoice.h"

#include "Classes/heroes/FormationButtons.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "engine/actions/action.h"
#include "rules/battle/FightRanks.h"

#include <utility>

using namespace engine;
using namespace ui;

namespace {

constexpr Size kArea{256, 537};

// In the title bar.
constexpr float kTab = 42, kTitleBar = 593, kFirstTab = -470, kLastTab = 128;

// From one tab's left edge to the next. The tabs share 598 units, but none gets more than 108:
// five stand 108 apart and leave a little room, ten stand 59.8 apart and fill the bar.
float stepOf(size_t tabs) {
    constexpr float kWidest = 108;
    return std::min(kWidest, (kLastTab - kFirstTab) / float(tabs));
}

std::vector<int> offered() {
    std::vector<int> all;
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        if (gameWorld()->getModelFormation()->isOffered(formation)) all.push_back(formation);
    }
    return all;
}

} // namespace

bool FormationChoice::init(FormationOrder* order) {
    order_ = order;
    setContentSize(kArea);
    return true;
}

// Neither a new chance nor a hint takes a tab from under a finger.
void FormationChoice::show(const std::string& words, const Outlook* outlook) {
    const bool hasFoes = gameWorld()->getModelFormation()->hasFoes();
    // The key for the tabs. Levels belong to it because the large board prints that of the chosen
    // formation; hasFoes is in both keys, so that a change of layout rebuilds both parts.
    std::vector<int> tabs = {order_->getFormation(), order_->getNamed(), hasFoes};
    for (const int formation : offered()) {
        tabs.push_back(formation);
        tabs.push_back(formations::levelOf(formation));
    }
    const std::vector<int> ways = {order_->getFormation(),   order_->isInUse(),     order_->hasAdvice(),
                                   order_->hasStoodBetter(), order_->canBeHelped(), hasFoes};
    // The exchange stands first so that it runs whatever the words are, and these are compared
    // before the next line overwrites them. Against a foe they don't count, as they aren't shown
    // here then.
    const bool areOthers = std::exchange(shownWays_, ways) != ways || (!hasFoes && words != words_);
    words_ = words;
    const auto clear = [this](Ref<Node>& page) {
        if (page) page->removeFromParent();
        page = add(this, Node::create());
    };
    // Without a foe the board holds the ways too, so a change in them rebuilds it as well.
    if (std::exchange(shownTabs_, tabs) != tabs || (areOthers && !hasFoes)) {
        clear(tabs_);
        // The marks belong to the old tabs. An empty marks_ makes showChances() draw them again
        // even when the chances are the same.
        if (marks_) marks_->removeFromParent();
        marks_ = {};
        hasFoes ? showTabs() : showLarge(words);
    }
    if (areOthers) {
        clear(ways_);
        if (hasFoes) showWays();
    }
    if (hasFoes && outlook) showChances(*outlook);
}

Node* FormationChoice::buttonOf(int formation) {
    constexpr float kStep = 18;
    Node* const item = button({"grid.png"}, {order_.get(), &FormationOrder::choose, formation});
    for (int place = 0; place < ranks::kAll; ++place) {
        const Point steps{float(1 - ranks::columnOf(place)), float(1 - ranks::rowOf(place))};
        add(item,
            picture(formations::isOpen(formation, place) ? "formation_grid_2.png" : "formation_grid.png"),
            {.at = steps * kStep, .from = Centre});
    }
    // One that is both chosen and named gets a single marker, which blinks; one that is merely
    // chosen has a steady one.
    const bool isNamed = formation == order_->getNamed();
    if (formation != order_->getFormation() && !isNamed) return item;
    Sprite* const marker = add(item, picture("1select_role.png"), {.from = Centre});
    marker->setScale((item->getContentSize().width + 8) / marker->getContentSize().width);
    if (isNamed)
        marker->runAction(
            act::scenery(act::forever(act::sequence(act::fadeTo(0.5f, 60), act::fadeTo(0.5f, 255)))));
    return item;
}

Node* FormationChoice::wayToUse() const {
    if (order_->isInUse())
        return label("ArmyFormationView_InUse", {.colour = "green_1", .outline = "color_black"});
    return formationButton(kRedButton, "ArmyFormationView_UseThisFormation",
                           {order_.get(), &FormationOrder::use});
}

// Advice goes before a hint. Each call overwrites hasHints_, which says whether a hint was
// possible at the last build, so call this once per build: a second call would take the first
// one's answer for the earlier state.
Node* FormationChoice::wayToAdvice() {
    constexpr float kRest = 0.8f; // whoever taps on for hints doesn't mean the advice that takes their place
    FormationOrder* const order = order_.get();
    const bool hadHints = std::exchange(hasHints_, order->canBeHelped());
    if (order->hasAdvice()) {
        advice_ = formationButton(kRedButton, "ArmyFormationView_AsAdvised",
                                  {order, &FormationOrder::standAsAdvised});
        // If the last build could offer a hint, the advice comes up disabled and wakes 0.8 seconds
        // later. The reference in advice_ still reaches the button if its page has been removed
        // meanwhile.
        advice_->setEnabled(!hadHints);
        if (hadHints) scheduleOnce({this, &FormationChoice::wakeAdvice}, kRest);
        return advice_.get();
    }
    if (!order->canBeHelped()) return nullptr;
    return formationButton(kGreenButton, "ArmyFormationView_Hint", {order, &FormationOrder::askForHelp});
}

void FormationChoice::showTabs() {
    const std::vector<int> all = offered();
    const float step = stepOf(all.size());
    for (size_t i = 0; i < all.size(); ++i) {
        Node* const tab = add(tabs_, buttonOf(all[i]), {{kFirstTab + kTab / 2 + step * float(i), kTitleBar}});
        tab->setScale(kTab / tab->getContentSize().width);
        giveName(tab, formatString("formation %d", all[i]));
    }
    constexpr float kLeast = 90;
    // The chosen one's name takes what is left after the last tab. Four tabs end at -38 and leave
    // 166 for it; five end at 70 and leave 58, less than kLeast, so there is no name.
    const float end = kFirstTab + step * float(all.size()), room = kLastTab - end;
    if (room < kLeast) return;
    const std::string& name = formations::scienceOf(order_->getFormation()).getName();
    add(tabs_, fitWidth(label(name, {.colour = "yellow_1"}), room), startingAt(end, kTitleBar));
}

void FormationChoice::showWays() {
    // The buttons' places are in the parent's coordinates; taking off this node's own position
    // makes them fit ways_.
    const auto put = [this](Node* way, FormationButton button) {
        if (way) add(ways_, way, {.at = placeOf(button) - getPosition(), .anchor = Centre});
    };
    put(wayToAdvice(), FormationButton::Advice);
    put(wayToUse(), FormationButton::Use);
    if (order_->hasStoodBetter())
        put(formationButton(kRedButton, "ArmyFormationView_BestSoFar",
                            {order_.get(), &FormationOrder::standAsBest}),
            FormationButton::Best);
}

void FormationChoice::showChances(const Outlook& outlook) {
    constexpr float kStar = 11, kNarrow = 40;
    const std::vector<int> all = offered();
    const int shown = order_->getFormation();
    const bool isEmpty = formations::countHeroes(order_->getPlaces(), shown) == 0;
    std::vector<std::optional<Prospect>> now;
    for (const int formation : all) {
        // What is recalled for a formation comes first. If there is nothing for the one shown, the
        // present outlook stands in, provided it is known and somebody stands there. The others go
        // without a mark.
        now.push_back(order_->recallBest(formation, outlook));
        if (!now.back() && formation == shown && !isEmpty && outlook.isKnown()) // he has just come there
            now.back() = outlook.getProspect();
    }
    if (marks_ && now == told_) return;
    told_ = now;
    if (marks_) marks_->removeFromParent();
    marks_ = add(this, Node::create());
    // What remains between two tabs: 56 at the widest step, about 47.7 with six tabs, about 33.4
    // with seven. Below 40 the bare number stands there, without "/10" and stars.
    const float step = stepOf(all.size()), room = step - kTab - 10;
    const bool isNarrow = room < kNarrow; // for more than a number
    for (size_t i = 0; i < now.size(); ++i) {
        if (!now[i]) continue;
        const int won = now[i]->won, stars = isNarrow ? 0 : now[i]->stars;
        Label* const chance = label(isNarrow ? Text(won) : formatString("%d/10", won),
                                    {.size = "size3", .colour = chancesColour(won)});
        std::vector<Node*> row;
        for (int star = 0; star < stars; ++star) {
            row.push_back(picture("image_star.png"));
            row.back()->setScale(kStar / row.back()->getContentSize().width);
        }
        const Point beside{kFirstTab + step * float(i) + kTab + 5, kTitleBar};
        add(marks_, fitWidth(chance, room), startingAt(beside.x, beside.y + (stars ? 7.0f : 0)));
        if (stars) add(marks_, line(row), startingAt(beside.x, beside.y - 13));
    }
}

void FormationChoice::showLarge(const std::string& words) {
    constexpr float kButton = 84, kFirst = 210;
    constexpr float kDescription = 422, kButtons = 256; // from the one down to the others there is room
    constexpr Size kBoard{kArea.width + 14, kArea.height + 8};
    constexpr Style kName{.colour = "yellow_1"};
    add(tabs_, panel("seige_box.png", kBoard), {.at = {kArea.width / 2, kArea.height / 2}, .anchor = Centre});
    int count = 0;
    for (const int formation : offered()) {
        add(tabs_, buttonOf(formation),
            {{kArea.width / 2 + kButton * float(count % 3 - 1), kFirst - kButton * float(count / 3)}});
        ++count;
    }
    const int current = order_->getFormation();
    const ModelScienceRaw& science = formations::scienceOf(current);
    Label* const description = label(science.getDescription(), {.box = {kArea.width - 8, 0}});
    std::vector<Node*> ways = {wayToUse()};
    if (Node* const advice = wayToAdvice()) ways.push_back(advice);
    add(tabs_, {{line(ways, 8), startingAt(4, 500)},
                {line({label(science.getName(), kName),
                       label(text("ArmyFormationView_Xlevel", formations::levelOf(current)), kName)},
                      10),
                 {4, 440}},
                {description, {.at = {4, kDescription}, .anchor = UpLeft}}});
    // The height between the description and the buttons. A description 60 high leaves 422 - 60 -
    // 8 - 256 = 98, so the words start at 354, 8 below its end.
    const float left = kDescription - description->getContentSize().height - 8 - kButtons;
    Label* const rule = label(words, {.size = "size8", .box = {kArea.width - 8, 0}});
    add(tabs_, fitHeight(rule, left), {.at = {4, kButtons + left}, .anchor = UpLeft});
}
