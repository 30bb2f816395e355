// What a player has done on a way that he was advised to go, told as done.
//
//     followed_ = Followed(Way::Levy);                  // when he leaves
//     if (followed_.isDone()) say(followed_.inWords()); // when he is back
#pragma once

#include "Classes/advice/Advice.h"

#include <string>
#include <vector>

class Followed {
public:
    explicit Followed(Way way = Way::None);
    bool isDone() const;
    std::string inWords() const;

private:
    Way way_;
    std::vector<int> before_; // what grows on this way; or where his heroes stood
};
