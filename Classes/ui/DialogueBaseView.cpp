/*
 * Builds one SFForm in the given look, ties its close button to closeCCWinForm and adds it.
 */
#include "Classes/ui/DialogueBaseView.h"

bool DialogueBaseView::initWH(float width, float height, const FormLook& look) {
    if (!Layer::init()) return false;
    form_ = SFForm::formWithWidthAndHeight(width, height, look);
    form_->setCloseCallBack({this, &CCWinForm::closeCCWinForm});
    addChild(form_, 1);
    return true;
}
