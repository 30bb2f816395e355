// The player's cooldowns: each has an id that is its type times 10 and its index, a time when it is over, and
// a lock that blocks its action until then.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "engine/base/object.h"
#include "rules/Cooldowns.h"
#include "rules/Messages.h"

class CDinfo : public engine::Object {
public:
    explicit CDinfo(int id = 0) : id_(id) {}

    int getID() const { return id_; }
    void setID(int id) { id_ = id; }
    int64_t getFinishTime() const { return finishTime_; } // by the server's clock
    void setFinishTime(int64_t time) { finishTime_ = time; }
    bool getIsCDLocked() const { return isLocked_; }
    void setIsCDLocked(bool locked) { isLocked_ = locked; }

    void loadData(const Json::Value& source); // "id", "ft" and "lc", where present
    int getType() const { return cooldowns::Id(id_).getKind(); }
    int getIndexInType() const { return cooldowns::Id(id_).getIndex(); }
    bool getRealLockedFlag() const; // still locked at this moment

private:
    int id_;
    int64_t finishTime_ = 0;
    bool isLocked_ = true;
};

class ModelCD : public ModelDataBase {
public:
    using Type = cooldowns::Kind;
    using enum cooldowns::Kind;
    using List = std::vector<engine::Ref<CDinfo>>;

    void processActionEvent(SFActionEvent* event) override;

    const List& getAllCDList() const { return all_; }
    // One that the server has not told of is over.
    const CDinfo* getCDInfoById(int id) const;
    const CDinfo* getCDInfo(int type, int index) const {
        return getCDInfoById(cooldowns::Id(Type(type), index));
    }
    List getCdListByType(int type) const;
    int getBuildingCount() const { return int(getCdListByType(Build).size()); }
    // What the bar of cooldowns shows: among them one entry for all training, and one that offers another
    // building queue.
    List getShowCdList() const;

    void requestModelData() { request(messages.cooldowns); }
    void requestClearCD(int id) { request(messages.endCooldown, id); } // for gold
    void requestAddBuildQueue() { request(messages.addBuilder); }

private:
    void updateSingleCDInfo(const Json::Value& entry);

    List all_; // an entry that screens show stays the same object
};

class LimitDefine {
public:
    static int getVipLevelBuyBuild(int vipLevel); // the building queues that one may have
};
