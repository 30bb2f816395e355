/*
 * Settles which form the back key closes: parts and main screens refuse it, other windows close
 * themselves. uppermost and around climb the parents to the nearest form that is a window.
 */
#include "Classes/ui/CCWinForm.h"

#include "engine/scene/director.h"

using namespace engine;

CCWinForm::CCWinForm(Kind kind) : kind_(kind) {
    setKeypadEnabled(isWindow());
}

void CCWinForm::becomeWindow() {
    kind_ = Window;
    setKeypadEnabled(true);
}

// False means that the key is not used up here.
bool CCWinForm::keyBackClicked() {
    if (!isWindow() || isMainScrene_) return false;
    closeCCWinForm();
    return true;
}

CCWinForm* CCWinForm::uppermost() {
    for (Node* node = director().getKeyTarget(); node; node = node->getParent()) {
        auto* const form = dynamic_cast<CCWinForm*>(node);
        if (form && form->isWindow()) return form;
    }
    return nullptr;
}

// The climb begins with the part itself, so a window yields itself.
Node* CCWinForm::around(Node* part) {
    for (Node* node = part; node; node = node->getParent()) {
        const auto* const form = dynamic_cast<const CCWinForm*>(node);
        if (form && form->isWindow()) return node;
    }
    return part;
}
