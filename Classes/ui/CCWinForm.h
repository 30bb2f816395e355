// The base of every window: the hub screens, the framed forms, the dialogs and the small panels. The back key
// closes the one that lies uppermost on the screen, as its own button would.
#pragma once

#include "engine/scene/layer.h"

class CCWinForm : public engine::Layer {
public:
    enum Kind { Window, PartOfAnother }; // a part leaves the back key to the window that it stands in

    explicit CCWinForm(Kind kind = Window);

    virtual void closeCCWinForm() { removeFromParent(); }
    bool keyBackClicked() override;

    // The main screens are never closed: the back key asks there whether to leave the game.
    bool getisMainScrene() const { return isMainScrene_; }
    void setisMainScrene(bool isMain) { isMainScrene_ = isMain; }

    bool isWindow() const { return kind_ == Window; }
    void becomeWindow(); // for a form that is opened by itself

    static CCWinForm* uppermost(); // that can be seen; else nothing

    // The window that something stands in, or else itself. What is put there lies over all of it, the tabs
    // and the close button included.
    static engine::Node* around(engine::Node* part);

private:
    Kind kind_;
    bool isMainScrene_ = false;
};
