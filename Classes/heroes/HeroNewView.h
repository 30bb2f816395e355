// All heroes who lead the player's armies, side by side in a strip of portraits, and the chosen one at full
// length with what he wears and how strong he is. Beside each value stands how far it is from the one that
// stood there before: that of another hero, or his own before he trained. From here he is trained, educated
// and equipped, or hands on what he has learned.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/DialogueBaseView.h"
#include "Classes/ui/HeroFigure.h"
#include "Classes/ui/SFGrideTableView.h"

class HeroColumn;
class ModelHeroRaw;
class SFActionEvent;

// A portrait. The chosen one is marked and stands a little higher.
class HeroNewCell : public engine::Node {
public:
    static constexpr engine::Size kSize{92, 114};

    static HeroNewCell* heroNewCell(const ModelHeroRaw& hero, const engine::Callback& clicked) {
        return engine::make<HeroNewCell>(hero, clicked);
    }
    bool init(const ModelHeroRaw& hero, const engine::Callback& clicked);
    void setSelected(bool selected);

private:
    engine::Ref<Node> marks_, raised_;
};

class HeroNewView : public DialogueBaseView {
public:
    static HeroNewView* create() { return engine::make<HeroNewView>(); }
    bool init() override;

private:
    void initListContent();
    void initStartView();
    void ShowHeroEquipView();
    void initMainView(); // the strip

    void updateAllsView();
    void choose(int heroId);
    void follow(HeroColumn* column); // of another screen, where he is chosen
    void updateHeroViewEquip();
    void updateHeroInfoView(int before); // the hero who stood there
    void showRanks(int most);
    void showTitle();

    void showHeroInfoView();
    void openSubView(ptrdiff_t view);
    void receiveArenaUpdateResponse(SFActionEvent* event);

    struct Value {
        engine::Ref<engine::Label> label, difference;
        double number = 0, first = 0; // now, and when he was chosen
    };

    int hero_ = 0; // his row's id, 0 for nobody
    engine::Ref<SFGrideTableView> strip_;
    engine::Ref<HeroFigure> figure_;
    engine::Ref<Node> worn_, about_;
    engine::Ref<engine::Label> name_, troops_, ranks_, arms_, soldiers_, skill_, skillText_, comparison_;
    engine::Ref<engine::Sprite> kind_, betterGear_,
        freePlace_; // gear in the store house; a place in training
    std::vector<Value> values_;
    ViewNotify notify_;
};
