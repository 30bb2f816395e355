// The framed ground that detail panels stand on, without a form around it.
#pragma once

#include "Classes/ui/Layout.h"

class SFscalBoxNode : public engine::Node {
public:
    static SFscalBoxNode* create(engine::Size size) { return engine::make<SFscalBoxNode>(size); }
    bool init(engine::Size size) {
        setContentSize(size);
        setAnchor(0.5f, 0.5f);
        setCascadeOpacity(true);
        setCovering(true);
        for (const char* picture : {"bg2.webp", "sbox_form.png"}) {
            engine::Node* part = ui::panel(picture, size);
            part->setPosition(size.width / 2, size.height / 2);
            addChild(part);
        }
        return true;
    }
};
