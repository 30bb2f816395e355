// The base of every window: the hub screens, the framed forms, the dialogs and the small panels. The open
// windows stand in one list in the order in which they were opened; the back key closes the uppermost that
// can be seen.
#pragma once

#include "engine/scene/layer.h"

class CCWinForm : public engine::Layer {
public:
    enum Listing { Listed, PartOfAnother };

    explicit CCWinForm(Listing listing = Listed); // listed: on top of all windows that are open

    // Closes it, also for the back key.
    virtual void closeCCWinForm() { removeFromParent(); }

    // The main screens lie below all others, and the back key asks there whether to leave the game.
    bool getisMainScrene() const { return isMainScrene_; }
    void setisMainScrene(bool isMain) { isMainScrene_ = isMain; }

    void putOnTop(); // also for a form that is opened by itself, as a window of its own
    void putAtBottom();
    int getindex() const; // 0 at the bottom, -1 when it is not in the list

    static CCWinForm* uppermost(); // that can be seen; else the lowest; else nothing

private:
    bool isMainScrene_ = false;
};
