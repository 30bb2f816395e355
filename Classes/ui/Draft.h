// What a player writes in a field is kept on his device until it is sent, whatever becomes of the game
// meanwhile. The field then begins with it again.
//
//     Draft::keep(words_, "letter");
//     ...
//     words_->setString("");   // the server has it
//     Draft::forget("letter"); // the same when the field has gone by then
#pragma once

#include "engine/scene/editbox.h"

class Draft : public engine::Node {
public:
    static void keep(engine::EditBox* field, const std::string& name);
    static void forget(const std::string& name);

    bool init(const std::string& key) { return key_ = key, true; }
    void onEnter() override;
    void onExit() override;

private:
    engine::EditBox* getField() const { return static_cast<engine::EditBox*>(getParent()); }
    void save();

    std::string key_;
    std::string kept_;  // as far as this field knows: another one may have gone on with it
    std::string words_; // in the field, when it was last looked at
};
