/*
 * Gathers a hero's data into the JSON card that a popup reads, and sorts heroes into kinds with
 * their icons. Table rows supply what is the same for everyone, the player's own hero his level,
 * troops and bonuses.
 */
#include "Classes/models/HeroCard.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"

Json::Value heroCard(int heroId) {
    ModelGeneral* roster = gameWorld()->getModelGeneral();
    const ModelHeroRaw& row = roster->getHeroRaw(heroId);
    const ModelHero* const hero = roster->findHero(heroId);
    // For a hero he doesn't have, an empty one stands in, so the getters below need no null check.
    // Where its values would mislead, the card asks for hero instead: level 1 and the row's
    // initial troops are shown.
    const ModelHero& own = hero ? *hero : emptyRow<ModelHero>();

    Json::Value card;
    card["ID"] = heroId;
    card["HI"] = row.getHeadId();
    card["HN"] = row.getName();
    card["LV"] = hero ? own.getHeroLv() : 1;
    card["HT"] = row.getHeroType();
    card["TC"] = hero ? own.getSoldierNum() : row.getInitalSoliderNum();
    card["TM"] = hero ? own.getSoldierNumMaxByCaclulateAtts() : row.getInitalSoliderNum();
    card["AS"] = ModelHeroRaw::getLevelName(hero ? own.getSoldierLv() : 1);
    card["SC"] = row.getSoldierRaw().getDescription();
    card["SN"] = row.getSkillRaw().getName();
    // The row's base value plus the hero's own bonus; the indices 0, 1 and 2 go with leadership,
    // courage and intelligence.
    card["LS"] = row.getLeadership() + own.getAddAttributeItem(0);
    card["CR"] = row.getCourage() + own.getAddAttributeItem(1);
    card["IL"] = row.getIntelligence() + own.getAddAttributeItem(2);
    card["NA"] = convertToString(own.getNormalDamage());
    card["ND"] = convertToString(own.getNormalDefence());
    card["SA"] = convertToString(own.getSkillDamage());
    card["SD"] = convertToString(own.getSkillDefence());
    card["SK"] = convertToString(own.getStratageAttack());
    card["SF"] = convertToString(own.getStratageDefence());
    // Rates are fractions and are shown in percent: 0.05 becomes 5. This one and the next go in as
    // numbers, the two after them as strings.
    card["DG"] = own.getDodgeRate() * 100;
    card["RS"] = own.getBlockRate() * 100;
    card["CA"] = convertToString(own.getCriticalRate() * 100);
    card["CT"] = convertToString(own.getCounterattackRate() * 100);
    card["Lever"] = row.getLever();
    // The popup's names for these two: what he does in battle is "heroDes".
    card["skillDes"] = row.getDescription();
    card["heroDes"] = row.getSkillRaw().getDescription();
    return card;
}

// The pointers lead to rows kept elsewhere, so callers must not delete them.
std::vector<const ModelHeroRaw*> getActiveHeroRows() {
    std::vector<const ModelHeroRaw*> rows;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (hero.getHeroRaw().getId() > 0) rows.push_back(&hero.getHeroRaw()); // else no table knows him
    }
    return rows;
}

// Compares with texts of the language bundle, so the type must be in the language now loaded.
// Whatever matches none of the three counts as Support.
HeroKind getHeroKind(const std::string& heroType) {
    if (heroType == text("RecuitViewList_SkillHero_Type")) return HeroKind::Skill;
    if (heroType == text("RecuitViewList_PhysicalHero_Type")) return HeroKind::Physical;
    if (heroType == text("RecuitViewList_SpellHero_Type")) return HeroKind::Spell;
    return HeroKind::Support;
}

const char* getHeroKindIcon(HeroKind kind) {
    // Indexed by the kind's value, so the order has to follow that of HeroKind.
    constexpr const char* kIcons[] = {"skill_icon.png", "physical_icon.png", "spell_icon.png",
                                      "support_icon.png"};
    return kIcons[size_t(kind)];
}
