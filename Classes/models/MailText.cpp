/*
 * Turns a mail from the server into the sender, type, text and battle report that are stored and
 * shown. Mails of a type other than System keep their own words. For a System mail the constructor
 * chooses by its team, which says here what the report is about, and the helpers pick a text by
 * who attacked and who won. Battles also change their type to Attack or Defence, which puts them
 * on those pages of MailStore.
 */
#include "Classes/models/MailText.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/MailStore.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Listing.h"
#include "rules/ThroneRules.h"

namespace {

int typeOf(bool hasAttacked) {
    return hasAttacked ? MailStore::Attack : MailStore::Defence;
}

// The win is the attacker's, so for a defender a true value means defeat. A failed attack is dealt
// with first, since its texts name no building; after a success, building -1 means that none is to
// be named.
std::string attackOnCastle(const ModelMail& mail) {
    const std::string &lord = mail.getplayer_nick_name(), gain = ui::grouped(mail.getgain());
    const bool hasAttacked = mail.getis_atk_player();
    if (!mail.getis_atk_win())
        return hasAttacked ? text("MailView_System_AttackEnemyFailure", lord, gain)
                           : text("MailView_System_EnemyFAttackailure", lord, lord, gain);
    if (mail.getbuildingId() == -1)
        return hasAttacked ? text("MailView_System_AttackEnemySuccess", lord, gain)
                           : text("MailView_System_EnemyAttackSuccess", lord, gain);
    const std::string& building =
        gameWorld()->getModelMainCastle()->getBuildingRaw(mail.getbuildingId()).getName();
    return hasAttacked ? text("MailView_System_AttackEnemyAndBildSuccess", lord, building, gain)
                       : text("MailView_System_EnemyAttackAndBildSuccess", lord, building, gain);
}

// Of a farm or a silver mine: its harvest, or who fought for it.
void rush_type_result(MailText& shown, const ModelMail& mail) {
    constexpr struct {
        const char *place, *goods;
    } kFields[] = {{"MailView_Farmland", "MailView_Food"}, {"MailView_Silvermine", "MailView_Silver"}};
    const int field = mail.getrush_type();
    // The value is an index into the table above: 0 is farmland with food, 1 a mine with silver.
    // Any other leaves the content empty and the type System.
    if (field != 0 && field != 1) return;
    const std::string &lord = mail.getplayer_nick_name(), place = text(kFields[field].place),
                      harvest = ui::grouped(mail.getgain()) + text(kFields[field].goods);
    const bool isRushed = mail.getis_def_rushing(), isWon = mail.getis_atk_win();
    // A finished harvest is no battle, so it returns before the type is changed and stays a System
    // mail.
    if (mail.getis_hole_time_finish()) {
        shown.content = isRushed ? text("MailView_RushingOverAndReceive", place, harvest)
                                 : text("MailView_OverAndReceive", place, harvest);
        return;
    }
    shown.type = typeOf(mail.getis_atk_player());
    // For an attacker the texts give only lord and place. The harvest appears just when the player
    // has lost his field, in one of two texts depending on whether he was rushing.
    if (mail.getis_atk_player())
        shown.content = isWon ? text("MailView_getisAtkPlayerWin", lord, place)
                              : text("MailView_getisAtkPlayerFailture", lord, place);
    else if (!isWon)
        shown.content = text("MailView_getisPlayerAtkFailture", lord, place);
    else
        shown.content = isRushed ? text("MailView_getisPlayerAtkWinRushing1", place, lord, harvest)
                                 : text("MailView_getisPlayerAtkWinRushing0", place, lord, harvest);
}

// The win flag chooses the Success text for attackers and defenders alike, unlike in
// attackOnCastle, where it counts for the attacker alone.
std::string siege(const ModelMail& mail) {
    const std::string &legion = mail.getlegionName(), merit = ui::grouped(mail.getgetReward());
    const std::string& city =
        ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(mail.getdefendCity()).getName();
    const bool isWon = mail.getis_atk_legion_win();
    if (mail.getis_atk_legion())
        return isWon ? text("MailView_SeigeAttackSuccess", legion, city, merit)
                     : text("MailView_SeigeAttackFail", legion, city, merit);
    return isWon ? text("MailView_SeigeDefectSuccess", legion, city, merit)
                 : text("MailView_SeigeDefectFail", legion, city, merit);
}

// Office 0 is shown without a title. Salaries are looked up only for offices from 0 to below
// kOffices, so an id outside that range never reaches getSalaries and shows 1.
std::string appointment(const ModelMail& mail) {
    const int office = mail.getofficerID();
    const bool isKnown = office >= 0 && office < throne::kOffices;
    return text("MailView_APPOINT_OFFICER", mail.getkingName(), // who makes nobody king
                office == 0 ? "" : getOffcialTitle(office), isKnown ? throne::getSalaries(office) : 1);
}

} // namespace

// The report stays empty unless a case below sets it, so mails without a battle have none.
MailText::MailText(const ModelMail& mail)
    : type(mail.gettype()), sender(mail.getsenderName()), content(mail.getcontent()) {
    // These are values of the server's team. In a mail read back from MailStore the same field
    // holds the folder, so an unchanged System mail from the inbox, folder 0, would be taken for a
    // Castle report. Build this from the server's mail only.
    enum Kind { Castle, Field, Goods, Siege, Appointment = 5, AboutBattle = 6, Words = 10 };
    if (type != MailStore::System) return;
    sender = text("MailView_System");
    // Cleared first, so that a kind without a case below shows no text.
    content.clear();
    switch (mail.getteam()) {
    case Castle:
        type = typeOf(mail.getis_atk_player());
        content = attackOnCastle(mail);
        report = mail.getbattle_adress();
        break;
    case Field:
        rush_type_result(*this, mail);
        report = mail.getbattle_adress();
        break;
    case Goods:
        content = text("MailView_GoodsCanReceive",
                       gameWorld()->getModelEquipment()->getEquipmentRaw(mail.getequmentId()).getName());
        break;
    case Siege:
        type = typeOf(mail.getis_atk_legion());
        content = siege(mail);
        report = mail.getbattle_adress();
        break;
    case Appointment: content = appointment(mail); break;
    // A battle told in the server's own words: it gets its type and report here, then shares the
    // content with Words.
    case AboutBattle:
        type = typeOf(mail.getis_atk_player());
        report = mail.getbattle_adress();
        [[fallthrough]];
    case Words: content = mail.getcontent(); break;
    }
}
