#include "Classes/runtime/Singleton.h"

SingletonMgr* SingletonMgr::shared() {
    static SingletonMgr* const manager = new SingletonMgr;
    return manager;
}

void SingletonMgr::destoryAllSingleton() {
    while (!living_.empty()) (*living_.begin())->destory();
}
