// A few things that are worth doing with what a grown lord has, below the castle's card: each with its price
// or what it brings in a second line, and a tap leads there.
#pragma once

#include "Classes/runtime/Worthwhile.h"
#include "engine/scene/node.h"

class WorthwhileList : public engine::Node {
public:
    static WorthwhileList* create() { return engine::make<WorthwhileList>(); }
    void show(const std::vector<Worthwhile>& all); // the best for each of his means

private:
    void open(int line);

    std::vector<Worthwhile> shown_;
};
