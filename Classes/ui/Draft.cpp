/*
 * Ties an edit field to a stored setting through a child node. Entering the stage brings the
 * stored words back; after that a timer, typing and leaving all lead to save, which writes only
 * what has changed.
 */
#include "Classes/ui/Draft.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/system/settings.h"

using engine::settings;

namespace {

std::string keyOf(const std::string& name) { // each player has his own
    return gameWorld()->getModelPlayerInfo()->settingKey("draft_" + name + "_");
}

void store(const std::string& key, const std::string& words) {
    if (words.empty())
        settings().remove(key);
    else
        settings().setString(key, words);
}

} // namespace

void Draft::keep(engine::EditBox* field, const std::string& name) {
    field->addChild(engine::make<Draft>(keyOf(name)));
}

void Draft::forget(const std::string& name) {
    store(keyOf(name), "");
}

void Draft::onEnter() {
    constexpr float kSeconds = 1; // that he may lose
    Node::onEnter();
    const std::string kept = settings().getString(key_);
    // Kept words that are no news to this node leave the field alone, so coming back doesn't undo
    // its text.
    if (kept != kept_) getField()->setString(kept);
    kept_ = kept;
    words_ = getField()->getString();
    schedule({this, &Draft::save}, kSeconds);
    getField()->setTyped({this, &Draft::save}); // the phone may end what he has left
}

void Draft::onExit() {
    save();
    Node::onExit();
}

void Draft::save() {
    const std::string& words = getField()->getString();
    // An untouched field writes nothing and so can't overwrite what another one has stored under
    // the same key.
    if (words == words_) return;
    store(key_, words);
    kept_ = words_ = words;
}
