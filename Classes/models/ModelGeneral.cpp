/*
 * Keeps the player's heroes up to date from the server's messages: active ones and dismissed ones
 * in two lists, and plain row ids for those recruited or on offer. Other models look heroes up in
 * the active list, so a hero taken out of it at once stops counting for them.
 */
#include "Classes/models/ModelGeneral.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

#include <algorithm>

constinit const std::initializer_list<ReplyId> ModelGeneral::kNews = {messages.heroes, messages.heroChanged,
                                                                      messages.heroMoved};

ModelGeneral* SFGameWorld::getModelGeneral() {
    return getModel<ModelGeneral, "general">(&SFGameWorld::getModelScience, &SFGameWorld::getModelEquipment);
}

void ModelGeneral::fetch() {
    request(messages.heroes);
}

int ModelGeneral::getHighestLevel() const {
    // Also the answer when there is no active hero.
    int level = 0;
    for (const ModelHero& hero : getActiveList()) level = std::max(level, hero.getHeroLv());
    return level;
}

void ModelGeneral::processActionEvent(SFActionEvent* event) {
    const Json::Value &first = event->getArgument(0), &hero = event->getArgument(1);
    // Read ahead for all cases, but it means nothing for messages.heroes, whose first argument is
    // the whole model.
    const int rid = json::as<Id>(first);
    switch (event->getSourceMsgId()) {
    case messages.heroes: learn(first); break;
    case messages.dismissedHeroChanged: getRecruitedList().upsert(*this, hero, rid); break;
    case messages.heroChanged: getActiveList().upsert(*this, hero, rid); break;
    case messages.heroMoved:
        // Without a hero's data the message says that he has left; with it, he joins or is
        // updated.
        if (hero.isNull())
            getActiveList().remove(rid);
        else
            getActiveList().upsert(*this, hero, rid);
        break;
    case messages.heroRecruited: RecruitedRawList_.push_back(rid); break;
    case messages.heroOffered: CanRecruiteRawList_.push_back(rid); break;
    }
}
