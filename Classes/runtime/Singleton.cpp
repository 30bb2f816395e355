#include "Classes/runtime/Singleton.h"

SingletonMgr* SingletonMgr::shared() {
    static SingletonMgr* const manager = new SingletonMgr;
    return manager;
}

// In no order that means anything: none may rely on another one's still being there, or having gone.
void SingletonMgr::destoryAllSingleton() {
    while (!living_.empty()) (*living_.begin())->destory();
}
