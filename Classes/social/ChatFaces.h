// The faces that players put into their lines: "[smile]" stands for a picture.
#pragma once

#include "Classes/runtime/Singleton.h"

#include <string>
#include <string_view>
#include <vector>

class ChatFaces : public Singleton<ChatFaces> {
public:
    struct Face {
        std::string code, picture;
    };

    void initInstance() override;
    const std::vector<Face>& getAll() const { return faces_; }
    const Face* startOf(std::string_view text) const; // the one whose code the text begins with, or nothing

    // As many whole characters and faces as fit into so many bytes, and "..." for the rest. A face takes the
    // place of a Chinese character.
    std::string cut(std::string_view words, int bytes) const;

private:
    std::vector<Face> faces_;
};
