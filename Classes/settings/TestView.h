// The developers' menu, offered by the castle when "debugOption.json" says so.
#pragma once

#include "Classes/ui/SFForm.h"

class TestView : public engine::Layer {
public:
    static TestView* create() { return engine::make<TestView>(); }
    bool init() override;

private:
    void addButton(const std::string& caption, const engine::Callback& callback);
    void backMainCity();
    void testInput();     // the story's talks after a lost battle, one after the other
    void testReconnect(); // as if the connection were lost

    engine::Ref<SFForm> form_;
    int buttons_ = 0, talks_ = 0;
};
