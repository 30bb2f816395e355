// A hero's card, over the whole window: who he is, what he can do and how strong he is. Over the player's own
// screens it also has buttons: to take his portrait, to show him in the chat, to recruit or dismiss him.
//
//     addChild(showHeroView::getHeroInfoView(heroCard(hero)), SceneOrder::OverWindows);
//
// Whoever shows somebody else's hero calls the hook showHeroView::open: that card has no buttons.
#pragma once

#include "Classes/heroes/Recruiter.h"
#include "Classes/runtime/ChatShow.h"
#include "Classes/ui/SFForm.h"

#include <json/value.h>

class showHeroView : public SFForm {
public:
    static showHeroView* getHeroInfoView(const Json::Value& card, bool hasActions = true) {
        return engine::make<showHeroView>(card, hasActions);
    }
    bool init(const Json::Value& card, bool hasActions);
    void ccTouchEnded(engine::Touch* touch) override; // beside the card closes it

    // What he is worth in battle, in the order in which all screens list it: what he himself brings, and what
    // his gear, the sciences and his troops add.
    struct Value {
        const char *caption, *key; // in his card
        bool isRate = false;       // per cent
    };
    static const Value kOwn[4], kValues[10];
    static std::string getValue(const Json::Value& card, const Value& value);

private:
    void updateHeroInfo();
    void addHero();
    void addSkill();
    void addValues();
    void addProspects(); // of a stranger, who has neither gear nor sciences yet
    void addActions();

    void clickButton();
    void setHeadMenuItemCallBack();
    void requestSendSetAvar();
    void showMenuItemCallBack();
    void updateModel(SFActionEvent* event); // his portrait
    void updateHeroModel();

    Json::Value card_;
    engine::Ref<Node> page_;           // all that tells of him
    engine::Ref<Recruiter> recruiter_; // nobody when there are no buttons
    ChatShow chat_;
    double nextShow_ = 0; // when the chat may see him again
    ViewNotify notify_;
};
