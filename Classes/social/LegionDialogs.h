// The forms over the legion's list and its information: to apply, to found a legion, to give it another name
// or another declaration.
#pragma once

#include "Classes/social/LegionDialog.h"
#include "engine/scene/editbox.h"

class LegionApplyInLayer : public LegionDialog {
public:
    static LegionApplyInLayer* create(LegionOrder* apply, const LegionInfo& legion) {
        return engine::make<LegionApplyInLayer>(apply, legion);
    }
    bool init(LegionOrder* apply, const LegionInfo& legion);

private:
    bool confirm() override;

    engine::Weak<LegionOrder> apply_;
    int legion_ = 0;
    engine::Ref<engine::EditBox> words_;
};

// The name service must know a name as free before the server is asked for it.
class LegionNameDialog : public LegionDialog {
protected:
    void getData(const std::string& name);

private:
    void getDataResult();
    virtual void take(const std::string& name) = 0; // it is free, and the form closes

    std::string name_;
};

class LegionFoundLayer : public LegionNameDialog {
public:
    static LegionFoundLayer* create(LegionOrder* found) { return engine::make<LegionFoundLayer>(found); }
    bool init(LegionOrder* found);
    static bool isAllowed(); // else he reads what it takes, before he has thought of a name

private:
    bool confirm() override;
    void take(const std::string& name) override;

    engine::Weak<LegionOrder> found_;
    std::string proposal_;
    engine::Ref<engine::EditBox> name_, declaration_;
};

class LegionChangeNameLayer : public LegionNameDialog {
public:
    static LegionChangeNameLayer* create(LegionOrder* rename) {
        return engine::make<LegionChangeNameLayer>(rename);
    }
    bool init(LegionOrder* rename);

private:
    bool confirm() override;
    void requestChangeName(std::string name) { getData(name); }
    void take(const std::string& name) override;

    engine::Weak<LegionOrder> rename_;
    engine::Ref<engine::EditBox> name_;
};

class LegionDecChangeLayer : public LegionDialog {
public:
    static LegionDecChangeLayer* create(LegionOrder* declare) {
        return engine::make<LegionDecChangeLayer>(declare);
    }
    bool init(LegionOrder* declare);

private:
    bool confirm() override;

    engine::Weak<LegionOrder> declare_;
    engine::Ref<engine::EditBox> declaration_;
};
