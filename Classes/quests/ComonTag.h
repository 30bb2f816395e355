// The ways to where targets and quests are done, as their tables name them: a kind of way, and for buildings
// which one. Who can't go there yet is led to what opens it: the campaign, or the main hall.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/runtime/Singleton.h"
#include "rules/Messages.h"

class ComonTag : public engine::Object, public Singleton<ComonTag> {
public:
    enum Kind {
        Building,
        Campaign,
        Tavern,
        Science,
        World,
        Invest,
        Capital,
        Offices,
        Legion,
        Arena,
        School,
        Raid,
        Smiths,
        Market,
        Merchants,
        Wares,
        Soldiers,
        Drill
    };
    void doEventById(int openType, int openId);
    void openCapital(int order); // of TutorOrder, for the map

    struct First { // what opens such a way; neither when it is open
        bool isCampaign = false;
        int hall = 0; // the level that it needs
    };
    static First findWhatComesFirst(int openType, int openId);
    static std::string getSign(int openType, int openId); // a small picture; "" for an unknown way

private:
    void arrive();

    int order_ = 0;
    Answer cities_{messages.world, {this, &ComonTag::arrive}};
};
