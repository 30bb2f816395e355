// Legions: the list of all, and the player's own with its members, applicants and technologies. Lists come a
// page at a time; a record that a screen holds ends with the next page, so it keeps a copy.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"
#include "engine/base/geometry.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

#include <optional>

class LegionInfo : public Model<LegionInfo> {
public:
    ID(Id, "id");
    FIELD(Line, Name, "na");
    FIELD(Level, Level, "lv");
    FIELD(Level, EmblemLevel, "ll");
    FIELD(Count, MemberCount, "mn");
    FIELD(Id, Kingdom, "ki");
    FIELD(Line, Leader, "ln");
    FIELD(bool, IsLeaderAwake, "la");
    FIELD(Line, Declaration, "dc");
    FIELD(Line, Founder, "fn");
    FIELD(Time, FoundingTime, "ft");

    static std::string kindomName(int kingdom);
    static engine::Colour getColorByKindomId(int kingdom); // of all that tells of it; white without one
};

class MemberInfo : public Model<MemberInfo> {
public:
    ID(PlayerId, "pi");
    FIELD(Line, Name, "na");
    FIELD(Line, LeaveWord, "lw");
    FIELD(Id, Office, "lo"); // from 0, the leader, to 6
    FIELD(Count, Contribution, "co");
    FIELD(Id, Rank, "rk"); // by contribution; 0 for none
    FIELD(Level, Level, "lv");
    FIELD(bool, IsOnline, "ol");

    std::string officeName() const { return officeName(getOffice()); }
    static std::string nextOfficeName(int office) { return officeName(office - 1); } // the next one up

private:
    static std::string officeName(int office);
};

class LegionApplicantInfo : public Model<LegionApplicantInfo> {
public:
    ID(PlayerId, "ai");
    FIELD(Line, Name, "na");
    FIELD(Level, Level, "lv");
    FIELD(Line, LeaveWord, "lw"); // why he applies
    FIELD(Count, Prestige, "ww");
    FIELD(Time, ApplyTime, "at");
    FIELD(Count, GameStep, "mi");
};

class LegionTechnologyData : public Model<LegionTechnologyData> {
public:
    FIELD(Id, CurrentIndex, "di", -1); // the one that the legion promotes, -1 for none
    VALUES(Level, Levels, "lv");       // by technology
    VALUES(Count, Donations, "cv");    // toward the next level of each
    FIELD(Count, TodayDonation, "td"); // the player's own

    void load(const Json::Value& source) override;
};

class LegionTechnologyRaw : public Row<LegionTechnologyRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(std::string, Gain, "gain"); // from each level, in a few words; not every table has them
    FIELD(int, ComeoutLevel, "comeoutLevel");
    FIELD(int, LevelUpPar, "levelUpPar"); // times the base of its level: what that level costs
};

class ModelLegion : public ModelDataBase {
    // A list and how many records the server has of it, -1 before it has said so.
    template <class T>
    struct Pages {
        ModelList<T> list;
        int total = -1;
        bool isOver() const { return int(list.size()) == total; }
    };

public:
    void processActionEvent(SFActionEvent* event) override;

    int getLegionModelData() const { return appliedLegion_; } // which the player wants to join, -1 for none
    const LegionInfo* getMyLegionInfo() const { return legion_ ? &*legion_ : nullptr; } // nothing without one
    const MemberInfo* getMyMemberInfo() const { return member_ ? &*member_ : nullptr; }

    const ModelList<LegionInfo>& getLegionVec() const { return legions_.list; }
    const ModelList<MemberInfo>& getLegionMemberVec() const { return members_.list; }
    const ModelList<LegionApplicantInfo>& getLegionApplicantVec() const { return applicants_.list; }
    const LegionApplicantInfo* getApplicantInfo(size_t index) const;
    bool isLegionListOver() const { return legions_.isOver(); } // all pages are here
    bool isLegionMemberListOver() const { return members_.isOver(); }
    bool isLegionApplicantListOver() const { return applicants_.isOver(); }
    void clearLegionInfoList() { legions_.list.clear(); }
    void clearLegionMemberList() { members_.list.clear(); }
    void clearLegionApplicantList() { applicants_.list.clear(); }

    const LegionTechnologyData& getTechnologyData() const { return technology_; }
    int getArt(legion::Art art) const { return legion_ ? technology_.getLevelsItem(art) : 0; } // its level
    const std::vector<LegionTechnologyRaw>& technologyRawInfoVecotor() { return technologies_.getRows(); }
    const std::vector<int>& technologyUpBaseVector() { return technologyCosts_.getRows(); } // by level

    // Up to that many records more.
    void requestLegion(int count) { requestPage(messages.legions, legions_.list.size(), count); }
    void requestMemberInfo(int count) { requestPage(messages.legionMembers, members_.list.size(), count); }
    void requestApplicantList(int count) {
        requestPage(messages.legionApplicants, applicants_.list.size(), count);
    }

    using Text = std::string;
    void requestLegionMenberInfo(const Text& player) { request(messages.lookUpPlayer, player); }
    void requesetModelData() { request(messages.legion); }
    void requestTechnologyList() { request(messages.legionArts); }
    void requestLegionFound(const Text& name, const Text& declaration) {
        request(messages.foundLegion, name, declaration);
    }
    void requestLegionApplyIn(int legion, const Text& why) { request(messages.applyToLegion, legion, why); }
    void requestLegionApplyCancel() { request(messages.withdrawApplication); }
    void requestLegionExit() { request(messages.leaveLegion); }
    void requestLegionUpadte() { request(messages.raiseEmblem); }
    void requestModifyLeaveWord(const Text& word) { request(messages.leaveWord, word); }
    void requestPromote() { request(messages.riseInLegion); }
    void requestLegionDonate(int technology, int silver) { request(messages.donate, technology, silver); }
    void requestApplicantAgree(int player) { request(messages.acceptApplicant, player); }
    void requestApplicantReject(int player) { request(messages.refuseApplicant, player); }
    void requestKickOut(int player) { request(messages.expelMember, player); }
    void requestLegionleader(int player) { request(messages.handOverLegion, player); }
    void requestChangeDelcaration(const Text& declaration) { request(messages.declareLegion, declaration); }
    void requestMailAll(const Text& title, const Text& content) {
        request(messages.writeToLegion, title, content);
    }
    void requestChangeName(const Text& name) { request(messages.renameLegion, name); }

private:
    void requestPage(RequestId id, size_t held, int count) {
        request(id, 0, int(held) + 1, int(held) + count);
    }
    template <class T>
    void loadPage(Pages<T>& pages, const SFActionEvent* event);

    int appliedLegion_ = -1;
    std::optional<LegionInfo> legion_;
    std::optional<MemberInfo> member_;
    Pages<LegionInfo> legions_{ModelList<LegionInfo>("legions")};
    Pages<MemberInfo> members_{ModelList<MemberInfo>("members")};
    Pages<LegionApplicantInfo> applicants_{ModelList<LegionApplicantInfo>("applicants")};
    LegionTechnologyData technology_;
    RawTable<LegionTechnologyRaw> technologies_{"lg_sc.json"};
    RawTable<int> technologyCosts_{"lg_up_par.json"};
};
