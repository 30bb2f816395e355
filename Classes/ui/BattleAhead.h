// The battle that he would fight if he attacked now, for the window that offers it: who stands there, how
// often he would win, and Formation against them. Whoever opens the window says where the server tells of it.
//
//     ahead_ = add(box, BattleAhead::create({this, &TeamNpcView::showFoes}));
//     ahead_->ask(messages.mines, page, grid); // now, and whenever his army has changed
//     ...
//     ahead_->openFormation(this);
#pragma once

#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/FoeKinds.h"
#include "Classes/ui/FoeLine.h"
#include "Classes/ui/Scout.h"

#include <functional>

class BattleAhead : public engine::Node {
public:
    static BattleAhead* create(const engine::Callback& heard = {}) {
        return engine::make<BattleAhead>(heard);
    }
    bool init(const engine::Callback& heard);

    // What shows a map also tells of a battle there, when the last argument says about which army, lord or
    // grid.
    template <class... Arguments>
    void ask(const Message& message, Arguments... arguments) {
        ((about_ = arguments), ...);
        ask_ = [=] { SFGameSimulator::shared()->sendActionRequestWithoutWaiting(message, arguments...); };
        ask_();
    }
    // Or his window asks in its own way, and hears the answer by itself.
    void askBy(const std::function<void()>& ask) {
        ask_ = ask;
        ask_();
    }
    // When he has heard of it in another way: a report of which nothing has happened yet.
    void hear(const Json::Value& battle);
    void seekAdvice(const engine::Callback& found) { advised_ = found; } // for each such battle

    // Where the window wants them. They are empty until somebody has told.
    FoeLine* createLine(float cell);
    void showIn(FoeKinds* kinds) { kinds_ = kinds; }
    // How often he wins, with how many stars, and what that costs him: in all windows in the same words,
    // order and size. Nothing without the battle's folder.
    Node* createForecast() const;
    Outlook* getOutlook() const { return outlook_.get(); }
    void reckonAnew(); // whoever attacks under Formation may have moved his heroes there
    void onTold(const engine::Callback& told) { told_ = told; } // how often he would win
    int getChance() const { return outlook_ ? outlook_->getChance() : 0; }

    ModelFormation::Battle getBattle() const { return scout_ ? scout_->getBattle() : nullptr; }
    int64_t getMen() const { return men_; } // whom he would meet
    std::string getAdvice() const { return scout_ ? scout_->getWords() : ""; }
    bool isScoutSeeking() const { return scout_ && scout_->isSeeking(); }  // a better order
    int getBeginner() const { return scout_ ? scout_->getBeginner() : 0; } // who should train first
    bool isOrderEnough() const { return scout_ && scout_->isOrderEnough(); }

    // The window's own button for it. Formation has one that does the same.
    void beginBy(engine::MenuItem* attack) { attack_ = attack; }
    void openFormation(Node* over);
    // Asks what would help, and is there for whoever would probably lose. It stays, whatever he changes.
    Node* createHelp(Node* over);
    void remember() const; // for other windows that lead to Formation, and to this battle

private:
    void receive(SFActionEvent* event);
    void askAgain();
    void watchWindow();
    void hearScout();
    void hearOutlook();
    void openHelp();
    engine::Callback getAttack() const; // nothing while the window has none

    int about_ = -1; // the last of them
    std::function<void()> ask_;
    ModelFormation::Line line_;
    int64_t men_ = 0;
    engine::Ref<Scout> scout_;
    engine::Ref<Outlook> outlook_;
    engine::Ref<FoeLine> foes_;
    engine::Ref<FoeKinds> kinds_;
    engine::Ref<Node> help_;
    engine::Weak<engine::MenuItem> attack_;
    engine::Weak<Node> helped_; // the window above which the answer opens
    bool isCovered_ = false;    // by another window
    engine::Callback heard_, advised_, told_;
    ViewNotify notify_;
};
