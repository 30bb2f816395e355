// How the game's surface stands, for whoever asks. What a screen is to do or to show it is told by a hook or
// a message, never by a value that is left here. The clear-up only resets it.
#pragma once

#include "Classes/runtime/Adapter.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/base/object.h"

#define SHARED(Type, Name, start)                                                                            \
public:                                                                                                      \
    const Type& get##Name() const {                                                                          \
        return Name##_;                                                                                      \
    }                                                                                                        \
    void set##Name(const Type& value) {                                                                      \
        Name##_ = value;                                                                                     \
    }                                                                                                        \
                                                                                                             \
private:                                                                                                     \
    Type Name##_ = start

class GlobalData {
    SHARED(DeviceType, DeviceType, 0); // not reset

    SHARED(bool, IsShowGameNotice, true); // the notice of this start is still to be shown
    SHARED(int, ChatNodeViewTouchPriority, TouchPriority::Buttons);
    SHARED(bool, cancleTalk, false); // the finger left the talk button while recording

public:
    static GlobalData* shared();
    void reset();

    // The framed forms that are open, and the tab forms among them.
    int getformCount() const { return formCount_; }
    void formOpened() { ++formCount_; }
    void formClosed() { formCount_ = formCount_ > 0 ? formCount_ - 1 : 0; } // may outlive a reset
    bool getopenSFtableView() const { return tabForms_ > 0; }
    void tabFormOpened() { ++tabForms_; }
    void tabFormClosed() { tabForms_ = tabForms_ > 0 ? tabForms_ - 1 : 0; }

private:
    int formCount_ = 0, tabForms_ = 0;
};

#undef SHARED
