// The tutorial. Screens tell what happens (hooks::GuideMgr::triggerGuideEvent); here the step is found that
// begins with it. One step is shown at a time: what happens meanwhile waits, until its screen has gone.
//
// A tap ends a step, and the game does what the button under the finger would have done. The back key puts it
// aside: it comes again with its event, and then not before the next start.
#pragma once

#include "Classes/models/ModelGuide.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/node.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <set>

class GuideView;
class SFActionEvent;

class GuideMgr : public engine::Object, public Singleton<GuideMgr> {
public:
    static constexpr int kView = 800, kArrow = 1800; // tags
    static GuideView* getView();                     // the step on the screen, or nothing

    void initInstance() override;

    int getGameStep() const; // how far he has come, also where the server tells it only at the login
    void reach(int gameStep) { gameStep_ = std::max(gameStep_, gameStep); }

    void triggerGuideEvent(int event);
    const ModelGuideItem* findLesson(int event) const; // that would begin with it now

    void closeGuide(const ModelGuideItem& step);
    void goOnAfter(const ModelGuideItem& step); // he has done himself what it would have done
    void endDemonstration(); // that closing a step has begun: the player has seen all of it
    void closeArrowGuide(const ModelGuideItem& step);
    void pointAt(const std::string& button); // somebody has sent him there: no lesson turns him away
    void stopPointingAt(const std::string& button);
    void putAside(const ModelGuideItem& step);

private:
    // What is to be shown as soon as there is room for it: the lesson that begins with an event, or the next
    // step of one that he is in.
    struct Waiting {
        int event = 0;
        const ModelGuideItem* next = nullptr;
        int reply = 0;  // of the server, on which it depends
        float time = 0; // so long it has waited
        bool hasAsked = false;
        std::optional<engine::Weak<engine::Node>> window = {}; // in which the event has happened
    };
    // Why something isn't shown now. What passes by itself is waited for.
    struct Hindrance {
        const char* why = nullptr; // nothing: it is shown
        bool passes = false;
    };

    void logWhyNone(int event) const;
    const char* whyNot(const ModelGuideItem& lesson, int event) const;
    bool isPossible(const ModelGuideItem& lesson) const;
    bool isBehindHim(int lesson) const;
    const ModelGuideItem* firstOpen(const ModelGuideItem& lesson) const;
    const ModelGuideItem& resume(const ModelGuideItem& lesson) const;

    void update(float dt);
    void showNext();
    const ModelGuideItem* lessonOf(const Waiting& waiting) const; // nothing when it has become pointless
    const ModelGuideItem& stepOf(const Waiting& waiting, const ModelGuideItem& lesson) const;
    Hindrance whyNotNow(Waiting& waiting) const;
    void open(const ModelGuideItem& step);
    void follow(const ModelGuideItem& step, bool isAnswered = false);
    void hear(SFActionEvent* event);

    int gameStep_ = 0; // that victories of this run have brought
    std::deque<Waiting> waiting_;
    int lesson_ = 0;       // in which he is, or was last
    int demonstrated_ = 0; // the step that is learned when its demonstration ends
    std::set<int> shown_;  // the lessons of this run,
    std::set<int> aside_;  // those that the player has put aside once,
    std::set<int> failed_; // and those that couldn't go on: they begin anew in the next one
    float time_ = 0;
    double lastLessonAt_ = -1e9; // seconds of engine::clock::monotonic; when it closed
    ViewNotify notify_;
};
