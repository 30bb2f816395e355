/*
 * Shows up to three past wars in columns, each with its two battles and the outcome. Entering the
 * layer sends the request, and the reply makes receiveWars build the columns anew from the shared
 * model. A column then needs the model no longer: a tap on a battle goes to play with the battle's
 * index, which finds the report in the column itself.
 */
#include "Classes/kingdomwar/KindomFightBattleHistoryView.h"

#include "Classes/kingdomwar/BattleHistoryModelData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Listing.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

constexpr size_t kWars = 3;
constexpr Size kWindow{kWindowWidth * 0.8f, kWindowHeight}, kGround{kWindow.width - 20, kWindow.height - 95};
constexpr float kColumn = kGround.width / kWars;
constexpr Style kWords{.font = "font1", .size = "size18px", .box = {kColumn - 30, 0}, .align = Align::Centre};

Label* kingdomName(int kingdom) {
    constexpr const char* kColours[] = {"kindom_color1", "kindom_color2", "kindom_color3"};
    Style style = kWords;
    // A kingdom outside 0 to 2, such as -1, keeps the default colour; without the test it would
    // read beyond the array.
    if (kingdom >= 0 && kingdom < int(std::size(kColours))) style.colour = kColours[kingdom];
    return label(TarroShare::getKingdomName(kingdom), style);
}

// One war. It keeps the reports, whatever the list becomes.
class WarColumn : public Node {
public:
    bool init(const BattleHistoryItem& war) {
        // The reports have to be copied before addBattle runs, since it looks at them to choose
        // between a button and plain words.
        reports_[0] = war.getfirstBattleId();
        reports_[1] = war.getsecondBattleId();
        const std::string end =
            text("KindomFightBattleHistory_End", TarroShare::getKingdomName(war.getfinalWinKindomId()),
                 war.getbattleYear(), war.getkingName());
        add(this, label(text("KindomFightBattleHistory_Year", war.getbattleYear()), kWords),
            {.at = {0, -40}, .anchor = Centre});
        addBattle(0, -110, war.getfirstBattleWinKindomId(), war.getfirstBattleFailKindomId());
        addBattle(1, -250, war.getsecondBattleWinKindomId(), war.getsecondBattleFailKindomId());
        add(this, label(end, kWords), {.at = {0, -420}, .anchor = Centre});
        return true;
    }

private:
    void addBattle(int battle, float y, int winner, int loser) {
        constexpr const char* kBeat[] = {"KindomFightBattleHistory_First", "KindomFightBattleHistory_Second"};
        constexpr float kLine = 34;
        constexpr Style kLink{.font = kWords.font, .size = kWords.size};
        Node* words = label(kBeat[battle], kLink);
        // Without a report there is nothing to play, so the words remain a label that can't be
        // tapped.
        if (!reports_[battle].empty())
            words = smallButton(kBeat[battle], {this, &WarColumn::play, battle}, kColumn - 16);
        // Winner, words and loser stand 34 apart: the first battle at -110, -144 and -178, the
        // second at -250, -284 and -318.
        add(this, {{kingdomName(winner), {.at = {0, y}, .anchor = Centre}},
                   {words, {.at = {0, y - kLine}, .anchor = Centre}},
                   {kingdomName(loser), {.at = {0, y - 2 * kLine}, .anchor = Centre}}});
    }
    void play(int battle) { hooks::FightMgr::play(reports_[battle]); }

    std::string reports_[2];
};

} // namespace

bool KindomFightBattleHistoryView::init() {
    if (!Layer::init()) return false;
    setContentSize(kWindow);
    Node* const ground =
        add(this, panel("bg1.webp", kGround), {.at = {0, -10}, .from = Centre, .anchor = Centre});
    // Hangs from the upper left corner of the ground, which is why everything inside it has a y of
    // zero or below.
    wars_ = add(ground, Node::create(), {.from = UpLeft});
    notify_.addObserver(messages.pastWars, this, &KindomFightBattleHistoryView::receiveWars);
    return true;
}

void KindomFightBattleHistoryView::onEnter() {
    Layer::onEnter();
    // Sent on every entry, so a layer that is put back on the scene asks again. Until the reply
    // comes nothing is drawn, even if the model has wars from before.
    SFGameSimulator::shared()->sendActionRequest(messages.pastWars);
}

void KindomFightBattleHistoryView::receiveWars() {
    const auto& wars = BattleHistoryModelData::shared()->getBattleHistoryItems();
    wars_->removeAllChildren();
    // Takes the first three in the order of the list. The half puts a column's middle at its x:
    // the second war stands at 1.5 column widths.
    for (size_t i = 0; i < std::min(kWars, wars.size()); ++i)
        add(wars_.get(), make<WarColumn>(wars.at(i)), {{kColumn * (float(i) + 0.5f), 0}});
    if (wars.empty())
        add(wars_.get(), nobodyHere("KindomFightBattleHistory_None"),
            {.at = {kGround.width / 2, -kGround.height / 2}, .anchor = Centre});
}
