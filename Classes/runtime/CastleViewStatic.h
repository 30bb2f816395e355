// What the next castle opens at once, for screens that send the player home to do something there. One at a
// time, in this order; the others wait for the castle after it.
#pragma once

#include "Classes/runtime/Singleton.h"

class CastleViewStatic : public Singleton<CastleViewStatic> {
public:
    bool getIsOpenStrong() const { return isOpenStrong_; }
    bool getIsOpenScience() const { return isOpenScience_; }
    bool getIsOpenFormation() const { return isOpenFormation_; }
    void setIsOpenStrong(bool open) { isOpenStrong_ = open; }
    void setIsOpenScience(bool open) { isOpenScience_ = open; }
    void setIsOpenFormation(bool open) { isOpenFormation_ = open; }

private:
    bool isOpenStrong_ = false, isOpenScience_ = false, isOpenFormation_ = false;
};
