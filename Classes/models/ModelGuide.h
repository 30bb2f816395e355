// The steps of the tutorial: what opens each, what the tutor says, where she points, and what follows.
#pragma once

#include "Classes/models/ModelList.h"
#include "engine/base/geometry.h"

#include <unordered_map>

class ModelGuideItem : public Row<ModelGuideItem> {
public:
    ID(id_, "ID");
    FIELD(int, GameStep, "GameStep");             // how far the player must have come
    FIELD(int, Until, "Until");                   // from this game step on it has nothing to say; 0: never
    FIELD(int, TriggerEventId, "TriggerEventId"); // 0: only after another step
    FIELD(std::string, Screen, "Screen"); // where it may be said: a scene node, or "window" for the event's
    FIELD(int, FollowGuidId, "FollowGuidId"); // -1 for none
    FIELD(int, BrotherId, "BrotherId");       // opens together with this one; 0 for none
    VALUES(int, Function, "Function");        // what is done when the step closes
    FIELD(int, Novice, "Novice");             // the gift when it closes; 0 for none
    FIELD(std::string, Content, "Content");
    enum { Talk = 1, Bubble, Finger, Arrow }; // an arrow lets fingers through
    FIELD(int, Type, "type");
    FIELD(int, Special, "Special");     // -1, else the screen in front is asked where its target is
    FIELD(std::string, Title, "Title"); // the name of the button that is the target
    FIELD(int, pid, "pid");             // a picture in the middle; -1 for none
    FIELD(bool, Isleft, "Isleft");      // the tutor stands on the left
    FIELD(int, Arrows, "Arrows");       // the arrow's direction, 0 to 3
    FIELD(float, Radius, "Radius");     // of the ring
    FIELD(int, Alignment, "Alignment"); // the corner, edge or centre from which the target counts

    // The target in half pixels, for each kingdom.
    FIELD(float, ArrowX1, "ArrowX1");
    FIELD(float, ArrowY1, "ArrowY1");
    FIELD(float, ArrowX2, "ArrowX2");
    FIELD(float, ArrowY2, "ArrowY2");
    FIELD(float, ArrowX3, "ArrowX3");
    FIELD(float, ArrowY3, "ArrowY3");
    engine::Point getArrow(int kingdom) const;

    // A lesson is a step with all that follow it. One that an event can't begin any more, because the player
    // has left in between, comes again with another one, once in each run of the game.
    FIELD(int, AgainEventId, "AgainEventId"); // 0 for none
    FIELD(int, After, "After");               // only when this step is finished; 0: always
    FIELD(int, Level, "Level");               // only about when the player reaches this level; 0: at any
    VALUES(int, LeadsTo, "LeadsTo"); // also when it is finished, until the last of these steps is, too, which
                                     // windows begin on the way there; none: until "Until"
    FIELD(int, Reply, "Reply");      // follows only when the server has said yes, by this message; 0: at once
};

class ModelGuide : public Model<ModelGuide> {
public:
    LIST(ModelGuideItem, GuideData, "guideData");

    void fetch() override;

    using Steps = std::vector<const ModelGuideItem*>;
    const Steps& getStartedBy(int event) const;        // in the order in which they are tried
    Steps getSteps(const ModelGuideItem& first) const; // of a lesson, or of what is left of it

private:
    std::unordered_map<int, Steps> started_;
};
