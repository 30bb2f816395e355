// Listens for what no screen answers: the end of a campaign's map, whose reward it claims, and the levels at
// which the tutorial has something new to show. It listens from the first castle on.
#pragma once

#include "Classes/models/ModelDataBase.h"

class GuideListener : public ModelDataBase {
public:
    void fetch() override { setModifty(); }
    void processActionEvent(SFActionEvent* event) override;

private:
    void armyBeaten(int map, int army);
    void levelReached(int level);
};
