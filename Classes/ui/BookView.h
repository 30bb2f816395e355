// A window that is a page of a book: what the game explains and what its operators announce. It lies over
// everything and has a button back.
#pragma once

#include "Classes/ui/CCWinForm.h"

class BookView : public CCWinForm {
public:
    bool init() override { return init(1); }

protected:
    bool init(float size); // in parts of the layout's window
    engine::Node* getPage() const { return page_; }

private:
    engine::Ref<engine::Node> page_;
};
