// A window that is a page of a book: what the game explains and what its operators announce. It lies over
// everything and has a button back.
#pragma once

#include "Classes/ui/CCWinForm.h"

class BookView : public CCWinForm {
public:
    bool init() override;

protected:
    engine::Node* getPage() const { return page_; } // as large as the layout's window

private:
    engine::Ref<engine::Node> page_;
};
