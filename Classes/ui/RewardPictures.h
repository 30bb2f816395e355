// What was won or lost: pictures below their amounts, in rows that stand in the middle of one another.
#pragma once

#include "Classes/ui/FlyWordView.h"

engine::Node* picturesOf(const std::vector<Reward>& rewards); // each of them is a child
engine::Node* lineOf(const std::vector<Reward>& rewards);     // small ones beside their amounts

engine::Sprite* pictureOf(const Reward& reward); // all are equally wide

// One picture with the mark of a gain, to stand by its amount.
engine::Sprite* gainPicture(const std::string& name);
