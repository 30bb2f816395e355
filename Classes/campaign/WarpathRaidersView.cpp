/*
 * Lays out a form of victors from the records that the campaign's model holds. setInfo() fills it
 * from top to bottom and keeps the map and the army, from which askForReport() later makes the
 * name of a battle's record. The rows go through addVictor() with a report number: kFirst or kBest
 * for the single records, a place below kFirst for the latest ones. That number decides both how
 * the row looks and which battle its button plays.
 */
#include "Classes/campaign/WarpathRaidersView.h"

#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Size kForm{768, 576};
constexpr float kLeft = 50;

} // namespace

void WarpathRaidersView::setInfo(int map, int army) {
    constexpr int kRing = 5;
    constexpr float kTop = 478, kSection = 90, kRow = 40;
    map_ = map;
    army_ = army;
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const ModelWarPathRaidersData& records = campaign->getRaidersData();
    form_ = SFForm::formWithWidthAndHeight(kForm.width, kForm.height, {.anim = false});
    form_->setTitle(campaign->getWarpathRaw(map).getArmyRawList().get(army).getName());
    form_->setCloseCallBack({static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm});
    addChild(form_);

    addSection("WarpathRaidersView_FirstFullService", records.getFirstDownModelData(), kFirst, kTop);
    addSection("WarpathRaidersView_BestRecord", records.getBestDownModelData(), kBest, kTop - kSection);
    const ModelRaidersNewestDownData& latest = records.getNewestDownModelData();
    float y = kTop - 2 * kSection;
    add(form_->getContainer(),
        label("WarpathRaidersView_RecentSlew", {.font = "font1", .colour = "yellow_1"}),
        startingAt(kLeft, y));
    // The row's number is its place in the ring, not in the list. With a start index of 3, the
    // fifth row (i = 4) is report (4 + 3) % 5 = 2.
    for (size_t i = 0; i < std::min<size_t>(kRing, latest.getNewestList().size()); ++i)
        addVictor(latest.getNewestList().at(i), int((i + size_t(latest.getNewestStartIndex())) % kRing),
                  y -= kRow);
    // The loop has not run then, so y still stands at the caption, and the vacant row goes where
    // the first victor would be.
    if (latest.getNewestList().empty()) addVictor(emptyRow<ModelRaidersFirstDownData>(), 0, y - kRow);
}

void WarpathRaidersView::addSection(const char* caption, const ModelRaidersFirstDownData& victor, int report,
                                    float top) {
    add(form_->getContainer(),
        {{label(caption, {.font = "font1", .colour = "yellow_1"}), startingAt(kLeft, top)},
         {panel("legion_wline.png", {kForm.width - 40, 3}), {{kForm.width / 2, top - 64}}}});
    addVictor(victor, report, top - 36);
}

void WarpathRaidersView::addVictor(const ModelRaidersFirstDownData& victor, int report, float y) {
    constexpr float kWidestName = 190;
    Node* const box = form_->getContainer();
    // A record without a name is a seat nobody has taken: one line says so, with no level and no
    // button.
    if (victor.getDefeatedName().empty())
        return void(add(box, label("WarpathRaidersView_LeaveASeatVacantForSB"), startingAt(kLeft, y)));
    // Places in the ring run from 0 to 4, so whatever lies below kFirst is one of the latest.
    // These get lines between their columns instead of a date.
    const bool isLatest = report < kFirst;
    Label* const name = label(victor.getDefeatedName(), {.colour = "gold"});
    MenuItem* const link =
        smallButton(isLatest ? "WarpathRaidersView_Results" : "WarpathRaidersView_ViewReport",
                    {this, &WarpathRaidersView::askForReport, report});
    add(box, {{fitWidth(name, kWidestName), startingAt(kLeft, y)},
              {label(text("WarpathRaidersView_XLevelX", victor.getDefeatedLevel(),
                          LegionInfo::kindomName(victor.getDefeatedKingdomId()))),
               startingAt(260, y)},
              {link, {{640, y}}}});
    if (!isLatest) add(box, label(TarroShare::getYearMonDay(victor.getDefeatedTimes())), startingAt(430, y));
    for (const float x : {250, 560}) {
        if (isLatest) add(box, picture("legion_hline.png"), {{x, y}});
    }
}

// The name joins map, army and kind without separators: map 3, army 12 and report 2 give
// "story_ranking/312nd2", the first victory there "story_ranking/312fd".
void WarpathRaidersView::askForReport(int report) {
    const std::string name = report == kFirst  ? "fd"
                             : report == kBest ? "bd"
                                               : "nd" + convertToString(report);
    hooks::FightMgr::playRecord(formatString("story_ranking/%d%d%s", map_, army_, name));
}
