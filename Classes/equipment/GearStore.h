// The pieces of the store house that somebody could wear, the best ones first, and what each would change for
// the hero beside it.
#pragma once

#include "Classes/equipment/Fitting.h"
#include "Classes/ui/SFRoll.h"

class GearStore : public engine::Node {
public:
    static constexpr engine::Size kSize{272, 326};

    static GearStore* create() { return engine::make<GearStore>(); }
    bool init();

    void show(const ModelHero& hero); // again whenever he or the store has changed
    const std::vector<int>& getPieces() const { return pieces_; }
    engine::Node* getPicture(int piece) const { return roll_->getNode(piece); }
    int getPieceUnder(const engine::Touch* touch) const; // fitting::kNone for nothing
    bool isLong() const;                                 // it can be scrolled

private:
    void fill();

    engine::Ref<SFRoll> roll_;
    std::vector<int> pieces_;
};
