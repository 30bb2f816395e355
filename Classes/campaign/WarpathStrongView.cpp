#include "Classes/campaign/WarpathStrongView.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Named.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

constexpr int kBeginner = 10; // the last level of one

const char* hint(int level, int step) {
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    const int heroes = formation->getHeroNum();
    if (step >= 1000 && level <= kBeginner) return "WarpathStrongView_11UpgradeTechnology";
    if (step >= 250 && step < 2000 && formation->haveNakeHero()) return "WarpathStrongView_EquipmentEnhance";
    if (step < 400) return "";
    if (heroes < 2) return "WarpathStrongView_ImproveEffectiveness";
    if (step >= 1000 && heroes == 2) return "WarpathStrongView_UpgradeMatrix";
    return formation->haveLv1Hero() ? "WarpathStrongView_EnhanceLevel " : "";
}

// --- the ways

void buyGear() {
    ActiveOption::openShop();
    if (auto* const shelf = dynamic_cast<MenuItem*>(named("shelf 3"))) shelf->activate();
}

// The heroes and what they wear; the shop, when there is nothing that one of them can put on.
void dress() {
    const auto canWear = [](const ModelEquipmentData& item) {
        return std::ranges::any_of(gameWorld()->getModelGeneral()->getActiveList(), [&](const auto& hero) {
            return hero.getHeroLv() >= item.getEquipmentRawData().getRequireLevel();
        });
    };
    const auto items = gameWorld()->getModelEquipment()->getEquipListCanUse();
    if (std::ranges::any_of(items, canWear))
        hooks::EnhanceView::switchWashView();
    else
        buyGear();
}

void callUp() {
    constexpr int kOverBars = 135;
    ActiveOption::openOver("ConscriptionView", kOverBars);
}

enum Way {
    Train,
    Formation,
    Strengthen,
    Dress,
    Buy,
    CallUp,
    Build,
    Recruit,
    Study,
    Help,
    Orders,
    Food,
    Targets
};
struct Look {
    ButtonLook picture;
    const char* caption; // when the picture has none
    void (*open)();
};
const Look kLooks[] = {
    {{"button_xunlian_n.webp", "button_xunlian_t.webp"},
     "",
     [] { ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training"); }},
    {{"button_buzheng_n.webp", "button_buzheng_t.webp"},
     "",
     [] { ActiveOption::openInForm("ArmyFormationView", "ArmyView_Lineup"); }},
    {{"button_qianghua_n.webp", "button_qianghua_t.webp"},
     "",
     [] { hooks::EnhanceView::switchViewStrengthen(); }},
    {kRedButton, "ArmyView_Equipment", dress},
    {kRedButton, "ArmyView_Equipment", buyGear},
    {{"button_zhengbing_n.webp", "button_zhengbing_t.webp"}, "", callUp},
    {{"button_shengji_n.webp", "button_shengji_t.webp"}, "", ActiveOption::openBrrackView},
    {kRedButton, "ArmyView_Recruit", [] { hooks::ArmyView::switchTableViewRecruit(); }},
    {{"button_keji_n.webp", "button_keji_t.webp"}, "", [] { hooks::ArmyView::switchTableViewScience(); }},
    {{"button_strongs_n.webp"}, "", [] { hooks::PlayerInfoView::callHelpView(1019); }},
    {kRedButton, "SuperMarket_Buy", [] { SFGameSimulator::sendLocal(LocalMessage::OfferOrders); }},
    {kRedButton, "FoodMarketView_BuyForage", ActiveOption::openFoodMarketView},
    {kRedButton, "MissionView_MainlineTarget", [] { hooks::MissionView::switchToMainTargetView(); }},
};

constexpr struct {
    std::string_view advice;
    Way way;
} kWays[] = {
    {"FightView_Tip_Soldiers", CallUp},
    {"FightView_Tip_Reserve", Formation},
    {"FightView_Tip_Gear", Dress},
    {"FightView_Tip_Levels", Train},
    {"FightView_Tip_Shop", Buy},
    {"FightView_Tip_Heroes", Recruit},
    {"FightView_Tip_Places", Formation},
    {"FightView_Tip_Barracks", Build},
    {"FightView_Tip_Smiths", Strengthen},
    {"FightView_Tip_Science", Study},
    {"FightView_Tip_Formation", Study},
    {"FightView_Tip_Targets", Targets},
    {"FightView_Lack_Order", Orders},
    {"FightView_Lack_Soldiers", CallUp},
    {"FightView_Lack_Call", Build},
    {"FightView_Lack_Market", Food},
    {"WarpathStrongView_EquipmentEnhance", Dress},
    {"WarpathStrongView_ImproveEffectiveness", Recruit},
    {"WarpathStrongView_UpgradeMatrix", Study},
    {"WarpathStrongView_EnhanceLevel ", Train},
};

} // namespace

// The ways that the advice speaks of come first and shine.
bool WarpathStrongView::init(const std::string& known, const std::string& words) {
    if (!DialogueBaseView::init()) return false;
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    const int step = gameWorld()->getModelPlayerInfo()->getGameStep();
    const Size form = getContainer()->getContentSize();
    getForm()->setTitle("WarpathStrongView_CampaignFailure");
    const std::string advice = known.empty() ? hint(level, step) : known;
    const float middle = form.width / 2,
                lift = advice.empty() ? 60 : 0; // without advice the rest stands alone
    add(getContainer(), {{label(known.empty() ? Text(advice.c_str()) : Text(words),
                                {.font = "font3", .box = {form.width - 80, 0}, .align = Align::Centre}),
                          {{middle, 280}}},
                         {label("WarpathStrongView_EnhanceStrength", {.font = "font3", .colour = "yellow_1"}),
                          {{middle, 190 + lift}}}});

    constexpr size_t kMost = 3;
    std::vector<Way> ways;
    for (size_t from = 0, end = 0; from < advice.size(); from = end + 1) {
        end = known.empty() ? advice.size() : std::min(advice.find(' ', from), advice.size());
        const auto* const row = std::ranges::find(kWays, advice.substr(from, end - from),
                                                  [](const auto& row) { return row.advice; });
        if (row != std::end(kWays) && !std::ranges::count(ways, row->way)) ways.push_back(row->way);
    }
    const size_t advised = ways.size();
    for (const Way way : {step < 2000 ? Train : Formation,
                          gameWorld()->getModelFormation()->haveNakeHero() ? Dress : Strengthen, Help}) {
        const bool isOpen = way != Help || level > kBeginner;
        if (isOpen && ways.size() < kMost && !std::ranges::count(ways, way)) ways.push_back(way);
    }
    std::vector<Node*> buttons;
    for (const Way way : ways) {
        const Look& look = kLooks[way];
        const Callback go(this, &WarpathStrongView::go, look.open);
        SFMenuItemImage* const item =
            *look.caption ? button(look.picture, look.caption, go) : button(look.picture, go);
        if (buttons.size() < advised) item->showBtnEffect(SFMenuItemImage::Light);
        buttons.push_back(item);
    }
    add(getContainer(), line(buttons, 30), {.at = {middle, 100 + lift}, .anchor = Centre});
    return true;
}

void WarpathStrongView::go(void (*open)()) {
    closeCCWinForm();
    open();
}
