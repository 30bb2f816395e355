// The refining dialog of an item that a hero wears. A wash finds new values for its attributes; they stand
// beside the present ones until the player takes them or keeps what he has. For gold some attributes can be
// locked meanwhile, and further ones opened.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/DialogueBaseView.h"
#include "Classes/ui/SFCheckBox.h"
#include "Classes/ui/SFRadioButton.h"

class DialogueView;
class ModelEquipmentData;
class SFActionEvent;

class Show_Wash_View : public DialogueBaseView {
public:
    static constexpr size_t kMost = 3; // attributes of an item

    static Show_Wash_View* getHeroInfoView() { return engine::make<Show_Wash_View>(); }
    bool init() override;
    void load(int itemId, int heroId, int slot); // once, what he wears there
    void closeCCWinForm() override;

private:
    enum Mode { Normal, Direct };

    struct Row {
        engine::Ref<engine::Label> present, fresh;
        engine::Ref<engine::Sprite> arrow;
        engine::Ref<SFCheckBox> lock;
        engine::Ref<engine::MenuItemLabel> link; // locks it too, or opens one attribute more
    };

    void initHeroInfo(const ModelEquipmentData& item);
    void initRow(size_t index);
    void initChoices();
    void updateItem(); // from the model; closes the dialog when the hero no longer wears the item
    void updateRow(size_t index, const ModelEquipmentData& item);
    const ModelEquipmentData* getEuqipNewDate() const;

    void checkBoxControl(SFCheckBox* box);
    void clickLink(int row);
    void clickWasButton();
    void clickKeepButton() { decide(false); }
    void sendReplaceRequest() { decide(true); }
    void decide(bool takesNew);

    void getCheckBoxOnclick(const ModelEquipmentData& item); // one attribute more?
    void sendOpen(int price);
    void receiveOpenResponse(SFActionEvent* event);

    int item_ = -1, hero_ = 0, slot_ = 0;
    Row rows_[kMost];
    engine::Ref<engine::Node> stars_;
    engine::Ref<SFRadioButtonGroup> mode_;
    engine::Ref<SFMenuItemImage> wash_, keep_, replace_;
    engine::Weak<DialogueView> decision_;
    ViewNotify notify_;
};
