/*
 * Draws the player's team as rows in the order of march, and below them how likely it is to win
 * and what is to be done next. show() throws everything away and builds it again from the model,
 * so what must outlast that lives in members: when each lord came, who stood where, and whom the
 * founder has sent away. The chances come with the list of teams and may be missing, for which -1
 * stands throughout. The founder's orders go to the server as requests and change no row here.
 */
#include "Classes/campaign/RaidLords.h"

#include "Classes/campaign/Raid.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Scout.h"
#include "engine/actions/action.h"
#include "engine/system/clock.h"
#include "rules/Messages.h"
#include "rules/RaidRules.h"

#include <ranges>

using namespace engine;
using namespace ui;

namespace {

constexpr int kGreetings = 24;                   // of lords who join
constexpr Size kFirst{572, 62}, kLater{286, 50}; // of who meets a foe at once, and of who steps in later
constexpr float kOrders = 98;                    // below them
constexpr Style kCaption{.colour = "yellow_1"}, kSmall{.size = "size2", .colour = "yellow_2"};

// A kingdom without a flag gets an empty node, so that the caller can scale and place it all the
// same.
Node* flag(int kingdom) {
    const std::string flag = TarroShare::getKingdomFlag(kingdom);
    return flag.empty() ? Node::create() : picture(flag);
}

// Each team hears others, in another order, and nothing twice.
int greetingAt(int place) {
    constexpr int kSteps[] = {5, 7, 11, 13, 17, 19}; // share no factor with their number
    const int team = raid()->getTeamId();
    // Team 50 takes the step 11, as 50 / 24 is 2, and its places hear 3, 14, 1 and so on. With a
    // step that shared a factor with 24, a greeting would come again before all 24 were heard.
    return 1 + (team + place * kSteps[team / kGreetings % int(std::size(kSteps))]) % kGreetings;
}

int chanceOf(int lord, int place) { // of ten duels; -1: unknown
    const ModelTeamInfo* const team = ownTeam();
    const ModelTeamDuel& duel = team ? team->getDuelsItem(size_t(place)) : emptyRow<ModelTeamDuel>();
    return duel.getPlayerId() == lord ? duel.getVictories() : -1; // else they have just changed places
}

Size sizeOf(int place) {
    return place < raids::kLines ? kFirst : kLater;
}

Size cardOf(int place) { // in it
    return {sizeOf(place).width - 4, sizeOf(place).height - 4};
}

Node* freePlace(int place) {
    Node* const line = Node::create();
    line->setContentSize(sizeOf(place));
    SFScale9Sprite* const ground = panel("bg1.webp", cardOf(place));
    ground->setOpacity(110);
    const float portrait = sizeOf(place).height - 14;
    Sprite* const nobody = picture("kindomfight_singlebattle_left.png");
    nobody->setScale(portrait / nobody->getContentSize().height);
    nobody->setOpacity(120);
    add(line, {{ground, {.from = Centre}}, {nobody, {.at = {portrait / 2 + 6, 0}, .from = MiddleLeft}}});
    return line;
}

} // namespace

Size RaidLords::getSize() {
    // Those behind the first lines stand two abreast, and an odd one needs a row too: five of them
    // take three rows, 150 high. A smaller team still gets the height of all the first lines.
    const int later = raidRow().getTeamMemberMaxNum() - raids::kLines;
    return {kWidth, kOrders + kFirst.height * float(raids::kLines) +
                        kLater.height * float((std::max(0, later) + 1) / 2)};
}

void RaidLords::show() {
    removeAllChildren();
    setContentSize(getSize());
    // Asked before the rows are made, since greetingOf() fills arrivals_. Without a team it is
    // emptied below, so that the next team is a first look again.
    isFirstLook_ = arrivals_.empty();
    if (raid()->getMemberList().empty())
        arrivals_.clear();
    else
        showTeam();
}

void RaidLords::showTeam() {
    const auto& members = raid()->getMemberList();
    // Compares the new order with the one drawn last, which it then replaces in shown_.
    noteMoves(shown_, members | std::views::transform(&ModelTeamMember::getPlayerId), getParent());
    const int room = std::max(int(members.size()), raidRow().getTeamMemberMaxNum());
    Point corner{7, getContentSize().height - 6};
    for (int place = 0; place < room; ++place) { // in the order of march
        const Size size = sizeOf(place);
        Node* const lord =
            place < int(members.size()) ? createRow(members.at(size_t(place)), place) : freePlace(place);
        add(this, lord, {.at = corner, .anchor = UpLeft});
        // Two later cards are as wide as a first one: 286 and 286 make 572. After a left one the
        // corner moves 286 to the right; after a right one it goes back to 7 and down by 50.
        const bool isLeft = size.width < kFirst.width && (place - raids::kLines) % 2 == 0;
        corner = isLeft ? corner + Point{size.width, 0} : Point{7, corner.y - size.height};
    }
    const std::string lords = formatString(" %d/%d", int(members.size()), raidRow().getTeamMemberMaxNum());
    add(this, label(text("TeamNpcView_NumPeople") + lords, kCaption), startingAt(16, 32));
    float width = kWidth - 32;
    // It is -1 until the list has told of the team, and then nothing is written here. Otherwise
    // the words on the left lose the width of this label and 20 more, so that the two don't run
    // into each other.
    if (const int won = ownTeam() ? ownTeam()->getVictories() : -1; won >= 0) {
        const int beaten = ownTeam()->getBeaten(); // how near they are
        // Until then it is reckoned with those who will still come.
        const bool isComplete = isFull() || ownTeam()->getIsComplete();
        const std::string words =
            isHard(won) && beaten
                ? text(isComplete ? "TeamNpcView_TeamBeats" : "TeamNpcView_FullTeamBeats", beaten,
                       raidRow().getArmyNum())
                : text(isComplete ? "TeamNpcView_TeamWins" : "TeamNpcView_FullTeamWins", won);
        Label* const wins = label(words, {.colour = chancesColour(won)});
        add(this, wins, {.at = {kWidth - 16, 79}, .anchor = MiddleRight});
        width -= wins->getContentSize().width + 20;
    }
    const std::string danger = warning();
    const Style words{
        .size = "size8", .colour = danger.empty() ? "yellow_1" : "gold", .box = {width, 0}}; // two lines
    // One of three fills this place: the warning, else the countdown to the march, else the
    // prospect, which also steps in when createMarch() gives nothing.
    if (Node* const march = danger.empty() ? createMarch() : nullptr)
        add(this, fitWidth(march, width), startingAt(16, 76));
    else
        add(this, fitHeight(label(danger.empty() ? prospect() : danger, words), 38), startingAt(16, 79));
    if (!isFounder()) showWhyTheyMayLose();
}

// Each may win his duel, and all of them lose. The founder reads it in his warning.
void RaidLords::showWhyTheyMayLose() {
    constexpr float kLeftOfIt = 296;
    const int won = ownTeam() ? ownTeam()->getVictories() : -1;
    // For those who aren't the founder, warning() is empty while the team is full or still below
    // its least number; just then this is shown.
    if (won < 0 || isLikely(won) || !warning().empty()) return;
    const std::string words =
        text("TeamNpcView_SoMany", raidRow().getArmyNum(), raidRow().getContinuousWinMaxNum());
    const Style style{.size = "size8", .colour = "yellow_2", .box = {kWidth - kLeftOfIt - 16, 0}};
    add(this, fitHeight(label(words, style), 44), startingAt(kLeftOfIt, 32));
}

Node* RaidLords::createRow(const ModelTeamMember& member, int place) {
    const int id = member.getPlayerId();
    const Size size = sizeOf(place);
    const bool isFirst = place < raids::kLines;
    // In a first row, 62 high, the two lines of words stand at 43 and 19, the portrait is 48 wide
    // and the words begin at 64. In a later one, 50 high, it is 34, 16, 36 and 52.
    const float middle = size.height / 2, apart = isFirst ? 12 : 9, upper = middle + apart,
                lower = middle - apart, portrait = size.height - 14, left = portrait + 16,
                wide = isFirst ? 190 : 160;
    const int won = chanceOf(id, place);
    const Style name{.size = isFirst ? "size3" : "size8", .colour = "gold"},
        small{.size = isFirst ? kSmall.size : "size16px", .colour = kSmall.colour};
    Node* const line = Node::create();
    line->setContentSize(size);
    Node* const banner = flag(member.getKindomId());
    banner->setScale(0.44f);
    Label* const about = label(text("TeamNpcView_XLevels", member.getLevel()) +
                                   (place == 0 ? text("TeamNpcView_Leads")
                                    : isFirst  ? ""
                                    : won < 0  ? text("TeamNpcView_Waits")
                                               : ", " + text("TeamNpcView_Duels", won)),
                               small);
    add(line, {{rowGround(cardOf(place), 0, id == player()->getPlayerId()), {.from = Centre}},
               {faceOf(member.getPortrait(), portrait), {{portrait / 2 + 6, middle}}},
               {banner, {{portrait + 2, 15}}},
               {fitWidth(label(member.getName(), name), wide), startingAt(left, upper)},
               {fitWidth(about, wide), startingAt(left, lower)}});
    if (isFirst) add(line, foesOf(place, won), startingAt(262, middle));
    // The greeting covers for the line about him, and they change over after the same time. If the
    // rows are built again meanwhile, both start with the seconds that are left.
    if (const float seconds = greetingOf(id); seconds > 0) {
        Label* const words = label(formatString("TeamNpcView_Says%d", greetingAt(place)).c_str(), kSmall);
        add(line, fitWidth(words, wide), startingAt(left, lower));
        words->runAction(act::sequence(act::wait(seconds), act::removeSelf()));
        about->setVisible(false);
        about->runAction(act::sequence(act::wait(seconds), act::show()));
    }
    if (isFounder()) addOrders(line, id, place);
    return line;
}

// Whom he meets first, and how often he beats them.
Node* RaidLords::foesOf(int place, int won) const {
    constexpr float kFace = 36, kRoom = 244;
    std::vector<Node*> things;
    if (won >= 0)
        things.push_back(
            label(text("TeamNpcView_Duels", won), {.size = "size2", .colour = chancesColour(won)}));
    things.push_back(label("TeamNpcView_Against", kSmall));
    // The captains are listed by place, and createRow() asks for them in the first lines alone.
    for (const int captain : raidRow().getCaptainsItem(size_t(place)))
        things.push_back(faceOf(gameWorld()->getModelGeneral()->getHeroRaw(captain).getHeadId(), kFace));
    return fitWidth(ui::line(things, 5), kRoom);
}

// How long he still speaks who has just come. Those whom the player finds there have done so.
float RaidLords::greetingOf(int lord) {
    constexpr double kSeconds = 2.5;
    const double now = engine::clock::monotonic();
    // An entry that is there already keeps its time, so a lord who came a second ago has 1.5 left
    // at the next drawing. On a first look, and for the player himself, the time is set back by
    // the full 2.5, which leaves nothing to say.
    const auto [known, isNew] = arrivals_.try_emplace(lord, now, raid()->getMemberList().get(lord).getName());
    double& since = known->second.at;
    if (isNew && (isFirstLook_ || lord == player()->getPlayerId())) since = now - kSeconds;
    return float(since + kSeconds - now);
}

// Holds the lords remembered against the list as it is now. Who is missing from it is forgotten,
// so that he greets again should he come back. With an empty list nobody is named, and show()
// forgets them all.
void RaidLords::tellWhoLeft() { // but for whom he has sent away himself
    if (raid()->getMemberList().empty()) return;
    std::erase_if(arrivals_, [this](const auto& arrival) {
        const auto& [lord, one] = arrival;
        if (raid()->getMemberList().has(lord)) return false;
        if (lord == kicked_)
            kicked_ = 0;
        else
            FlyWordView::showFlyWord(text("TeamNpcView_HasLeft", one.name));
        return true;
    });
}

std::string RaidLords::prospect() const {
    const auto& members = raid()->getMemberList();
    const int count = int(members.size());
    const int missing = getLeastRaiders() - count;
    const ModelTeamInfo* const team = ownTeam();
    if (missing > 0 && team && team->getIsComplete()) return text("TeamNpcView_NobodyComes");
    if (isFounder())
        return missing > 0 ? text("TeamNpcView_YouNeedMore", missing)
                           : text(isFull() ? "TeamNpcView_YouAreFull" : "TeamNpcView_YouMayAttack");
    // Until the list has come the first member counts as the founder, as in isFounder(). There is
    // one, since show() doesn't get here with an empty team.
    const std::string& founder = team ? team->getFounderName() : members.at(0).getName();
    return missing > 0 ? text("TeamNpcView_HeNeedsMore", founder, missing)
                       : text(isFull() ? "TeamNpcView_HeIsFull" : "TeamNpcView_HeMayAttack", founder);
}

Node* RaidLords::createMarch() {
    const ModelTeamInfo* const team = ownTeam();
    const int seconds = team ? getSecondsUntil(team->getMarch()) : 0,
              count = int(raid()->getMemberList().size());
    // Without a team the seconds are 0, so this line also keeps a null pointer from those below.
    // Too small a team has no march to wait for. When the countdown ends, show() builds everything
    // again and all this is asked anew.
    if (isFounder() || seconds <= 0 || count < getLeastRaiders()) return nullptr;
    const Style words{.size = "size8", .colour = "yellow_1"};
    return line(
        {label(text(isFull() ? "TeamNpcView_HeMarches" : "TeamNpcView_HeWaits", team->getFounderName()),
               words),
         CountDownNode::countDownNode(seconds, {.size = "size8", .colour = "color_green1"},
                                      {this, &RaidLords::show})},
        8);
}

// What can be done for a team that might lose: the move that helps, or something about who falls first.
// Where each wins his duel, they run out before the host does.
std::string RaidLords::warning() const {
    const auto& members = raid()->getMemberList();
    const ModelTeamInfo* const team = ownTeam();
    // There is nothing to warn of while the chances are unknown or good, or the team is still too
    // small to attack.
    if (!team || team->getVictories() < 0 || isLikely(team->getVictories()) ||
        int(members.size()) < getLeastRaiders())
        return {};
    if (isFull() && !isFounder()) return {}; // he hears that they are about to march
    // The move that helps comes before any complaint, and the founder alone is told, as he alone
    // can make it; addOrders() lets the same lord's arrow beat.
    if (const ModelTeamMember* const forward = members.find(team->getForward()); forward && isFounder())
        return text("TeamNpcView_Forward", forward->getName(), team->getThenWins());
    const ModelTeamMember* weakest = nullptr;
    // Starts at ten, so that a lord who wins all his duels isn't taken. With 7, 4 and 4 it is the
    // second: an equal chance further back doesn't replace him, and an unknown one is passed over.
    int least = 10;
    for (int place = 0; place < int(members.size()); ++place) {
        const ModelTeamMember& member = members.at(size_t(place));
        const int won = chanceOf(member.getPlayerId(), place);
        if (won < 0 || won >= least) continue;
        least = won;
        weakest = &member;
    }
    const bool isOwn = weakest && weakest->getPlayerId() == player()->getPlayerId();
    // The founder hears of anybody, another player of himself; otherwise the words below name no
    // lord.
    if (weakest && !isLikely(least) && (isOwn || isFounder()))
        return isOwn ? text("TeamNpcView_YouWouldLose") : text("TeamNpcView_HeWouldLose", weakest->getName());
    return text(isFull() ? "TeamNpcView_NobodyMayFall" : "TeamNpcView_TooFew",
                raidRow().getContinuousWinMaxNum(), raidRow().getArmyNum());
}

// --- what the founder does

void RaidLords::addOrders(Node* row, int lord, int place) {
    const Size size = sizeOf(place);
    // The second has no arrow, as he would take the place at the head.
    if (place > 1) { // after the founder
        SFMenuItemImage* const forward =
            add(row, button({"kingcompetition_arrow.png"}, {this, &RaidLords::moveUp, lord}),
                {{size.width - 50, size.height / 2}});
        constexpr float kSize = 0.36f, kLarger = 0.5f;
        forward->setScale(kSize);
        giveName(forward, "forward");
        if (ownTeam() && ownTeam()->getForward() == lord) // the move that helps most
            forward->runAction(
                act::forever(act::sequence(act::scaleTo(0.4f, kLarger), act::scaleTo(0.4f, kSize))));
    }
    if (lord != player()->getPlayerId())
        add(row,
            button({"btn_closebyteam_n.png", "btn_closebyteam_t.png"}, {this, &RaidLords::askToKick, lord}),
            {.at = {size.width - 22, size.height / 2}, .tag = lord});
}

void RaidLords::moveUp(int member) {
    const auto& members = raid()->getMemberList();
    // His place is sought now and not when the arrow was drawn, since others may have moved
    // meanwhile. From 3 he asks for 2.
    const int place =
        int(std::ranges::find(members, member, &ModelTeamMember::getPlayerId) - members.begin());
    SFGameSimulator::shared()->sendActionRequest(messages.placeInTeam, raid()->getTeamId(), member,
                                                 place - 1);
}

void RaidLords::askToKick(int member) {
    constexpr int kOverTeam = 10;
    const std::string& name = raid()->getMemberList().get(member).getName();
    DialogueView* const question = DialogueView::create();
    question->addMessage(text("TeamNpcView_SureKick", name));
    question->setAnswer(this, &RaidLords::kick, member);
    question->addButtons();
    CCWinForm::around(this)->addChild(question, kOverTeam); // it stays when somebody else comes
}

void RaidLords::kick(int member) {
    // Noted before the request goes out, so that tellWhoLeft() finds it once the list comes
    // without him, and keeps silent.
    kicked_ = member;
    SFGameSimulator::shared()->sendActionRequest(messages.expelFromTeam, raid()->getTeamId(), member);
}
