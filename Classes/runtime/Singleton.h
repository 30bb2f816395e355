// One object of a class, made on its first use and gone at the clear-up; the next use makes a new one.
//
//     class AudioManager : public Singleton<AudioManager> { ... };
//     AudioManager::shared()->playEffect(...);
#pragma once

#include "engine/base/object.h"

#include <set>

class iSingleton {
public:
    virtual ~iSingleton() = default;
    virtual void destory() = 0;
};

// The living singletons. Outlives every clear-up itself.
class SingletonMgr {
public:
    static SingletonMgr* shared();

    void sign(iSingleton* singleton) { living_.insert(singleton); }
    void unsign(iSingleton* singleton) { living_.erase(singleton); }
    void destoryAllSingleton(); // also those that the end of another one brings back

private:
    std::set<iSingleton*> living_;
};

template <class T>
class Singleton : public iSingleton {
public:
    static T* shared() {
        if (!instance_) {
            instance_ = new T;
            SingletonMgr::shared()->sign(instance_);
            instance_->initInstance();
        }
        return instance_;
    }

    void destory() override {
        T* const last = instance_;
        if (!last) return;
        instance_ = nullptr;
        SingletonMgr::shared()->unsign(last);
        // A node of the scene tree may be held by others as well: only our own hold is given up.
        if constexpr (std::is_base_of_v<engine::Object, T>) {
            last->release();
        } else {
            delete last;
        }
    }

    virtual void initInstance() {}

private:
    inline static T* instance_ = nullptr;
};
