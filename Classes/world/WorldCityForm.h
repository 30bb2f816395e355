// The forms of the world map: what a city is like and what the player can do with it, and how much he gives
// for it. Their replies come to the map.
#pragma once

#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/SFForm.h"
#include "Classes/ui/SFRadioButton.h"

class SFActionEvent;

// Closes by its button and by the back key, and tells who waits below.
class MapForm : public SFForm {
public:
    bool init();
    void closeCCWinForm() override;
};

std::string tellWhoBars(int city); // who is still to be beaten in the campaign

class WorldCityForm : public MapForm {
public:
    // The function opens the form to invest.
    static WorldCityForm* worldCityFormWithWorldCityId(int city, const engine::Callback& invest) {
        return engine::make<WorldCityForm>(city, invest);
    }
    bool init(int city, const engine::Callback& invest);

    int getCity() const { return id_; }

    // Why the player cannot settle there, or that he can.
    enum Migration { IsClosed, OfAnotherKingdom, LivesThere, IsTooStrong, NeedsRest, Possible };
    Migration checkMigrate() const;
    bool checkInveset() const;

private:
    void reflash(); // what is possible now
    void enter();
    void migrate();
    void onMigrateOkClicked();
    void cmd_handder(SFActionEvent* event);
    std::string findGain() const;
    std::string findNeighbours() const;

    int id_ = 0;
    engine::Ref<SFMenuItemImage> enter_, migrate_, invest_;
    engine::Ref<engine::Label> reason_; // why he cannot move there, or should
    engine::Ref<engine::Label> hint_;
    engine::Ref<CountDownNode> rest_;
    ViewNotify notify_;
};

class WorldInvestCityForm : public MapForm {
public:
    // The function leads back to the city; none: he has come from elsewhere.
    static WorldInvestCityForm* node(int city, const engine::Callback& back) {
        return engine::make<WorldInvestCityForm>(city, back);
    }
    bool init(int city, const engine::Callback& back);
    void closeCCWinForm() override; // he gives nothing

    int getInvestLevel() const { return level_; } // chosen last, 0 before
    void leave();                                 // the city has answered

private:
    static int countLeft(); // today
    void confirm();

    int id_ = 0, level_ = 0;
    engine::Callback back_;
    engine::Ref<SFRadioButtonGroup> options_;
};
