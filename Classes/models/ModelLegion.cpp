/*
 * Holds the player's own legion and membership, the technologies, and three lists that grow page
 * by page. The header's requests ask for the records after those already held, and loadPage()
 * appends what comes. A reply about the player's own legion can also show that his application was
 * accepted, which is announced at once. Names and colours are looked up by number, with a neutral
 * result for numbers out of range.
 */
#include "Classes/models/ModelLegion.h"

#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/Messages.h"

std::string LegionInfo::kindomName(int kingdom) {
    constexpr const char* kNames[] = {"LegionInfo_wei", "LegionInfo_shu", "LegionInfo_wu"};
    // The cast turns a negative kingdom into a huge number, so one comparison covers both ends.
    return size_t(kingdom) < std::size(kNames) ? text(kNames[kingdom]) : "";
}

engine::Colour LegionInfo::getColorByKindomId(int kingdom) {
    constexpr engine::Colour kColours[] = {{142, 162, 255}, {97, 168, 60}, {213, 84, 57}};
    return size_t(kingdom) < std::size(kColours) ? kColours[kingdom] : engine::Colour{255, 255, 255};
}

std::string MemberInfo::officeName(int office) {
    constexpr const char* kKeys[] = {
        "LegionInfo_JunTuanZhang", "LegionInfo_DuJun",   "LegionInfo_YingZhang", "LegionInfo_QianfuZhang",
        "LegionInfo_BaifuZhang",   "LegionInfo_WuZhang", "LegionInfo_TuanYuan",
    };
    // The leader has office 0, so nextOfficeName() asks for -1 on his behalf and gets an empty
    // name.
    return size_t(office) < std::size(kKeys) ? text(kKeys[office]) : "";
}

void LegionTechnologyData::load(const Json::Value& source) {
    const int today = getTodayDonation(); // the only one that a reply may leave out
    *this = {};
    // Put back before the fields are read, so that a number in the reply still wins. The other
    // fields start from their defaults, such as -1 for CurrentIndex.
    TodayDonation_ = today;
    loadFields(source);
}

ModelLegion* SFGameWorld::getModelLegion() {
    return getModel<ModelLegion, "legion">();
}

namespace {

// Null says that the player has none; without the member all stays as it was.
template <class T>
void loadOwn(std::optional<T>& own, const Json::Value& source, const char* key) {
    if (!source.isObject() || !source.isMember(key)) return;
    // The old record goes first, so a null leaves the player without one, and a new object doesn't
    // inherit fields from the former legion.
    own.reset();
    if (source[key].isObject()) own.emplace().load(source[key]);
}

} // namespace

void ModelLegion::processActionEvent(SFActionEvent* event) {
    const Json::Value& first = event->getArgument(0);
    switch (event->getSourceMsgId()) {
    case messages.legion: {
        // Taken before the reply is read, because "ai" may overwrite the application and "ji" may
        // bring the legion. If he had applied to 7 and legion 7 now comes, the news is shown; if
        // he was in a legion already, -1 stands for no application.
        const int asked = legion_ ? -1 : appliedLegion_;
        if (const Json::Value& applied = json::member(first, "ai"); !applied.isNull())
            appliedLegion_ = json::as<Id>(applied);
        loadOwn(legion_, first, "ji");
        loadOwn(member_, first, "si");
        if (legion_ && legion_->getId() == asked) // he has waited for that, and may be anywhere
            FlyWordView::showNews(text("ModelLegion_Accepted", legion_->getName()));
        break;
    }
    case messages.legions: loadPage(legions_, event); break;
    case messages.legionMembers: loadPage(members_, event); break;
    case messages.legionApplicants: loadPage(applicants_, event); break;
    case messages.legionArts: technology_.load(first); break;
    case messages.expelled: FlyWordView::showFlyWord(event); break; // expelled, wherever the player is
    }
}

template <class T>
void ModelLegion::loadPage(Pages<T>& pages, const SFActionEvent* event) {
    // Without a total the reply isn't a page, and the list stays untouched.
    if (event->getArgument(3).isNull()) return;
    const Json::Value& rows = event->getArgument(4); // some servers write an empty page as null or {}
    pages.total = json::as<Count>(event->getArgument(3));
    // A page with at least as many rows as the total is the whole list and replaces what is held:
    // 8 rows of 8 do so, 10 rows of 30 are appended. A total of 0 empties the list.
    if (int(rows.size()) >= pages.total) pages.list.clear();
    for (const Json::Value& row : rows) {
        // Stops at the first record already held and drops the rest of the page. The list then
        // stays shorter than the total, so isOver() doesn't report it as complete.
        if (row.isNull() || pages.list.has(pages.list.idOf(row))) break; // the server's list has moved on
        pages.list.add(*this, row);
    }
}

const LegionApplicantInfo* ModelLegion::getApplicantInfo(size_t index) const {
    // An index beyond the pages that have come gives a null pointer, which callers must expect.
    return index < applicants_.list.size() ? &applicants_.list.at(index) : nullptr;
}
