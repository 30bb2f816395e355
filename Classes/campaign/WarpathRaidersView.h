// Who has beaten an army of the campaign on this server: the first, the best and the latest victors, each
// with his battle to watch.
#pragma once

#include "Classes/ui/SFForm.h"

class ModelRaidersFirstDownData;

class WarpathRaidersView : public CCWinForm {
public:
    static WarpathRaidersView* create() { return engine::make<WarpathRaidersView>(); }

    void setInfo(int map, int army); // the one of whom the campaign's model has just been told; once

private:
    // Their battles' names: five of the latest, by their places in the server's ring, and these.
    enum Report { kFirst = 5, kBest };

    void addSection(const char* caption, const ModelRaidersFirstDownData& victor, int report, float top);
    void addVictor(const ModelRaidersFirstDownData& victor, int report, float y);
    void askForReport(int report);

    int map_ = 0, army_ = 0;
    engine::Ref<SFForm> form_;
};
