// What lists are made of, so that all of them look alike:
//
//     add(row, {{rowGround(size, index, isOwn), {.from = Centre}},
//               {nameButton(lord.getName(), {this, &Row::openProfile}, 150), {{200, 30}}},
//               {label(grouped(lord.getPrestige())), {.at = {500, 30}, .anchor = MiddleRight}}});
//
// In an empty one lies the cat: nobodyHere("legion_legionApplyNobody").
#pragma once

#include "Classes/ui/Layout.h"

#include <concepts>

namespace ui {

// The lacquered strip below a row. They take turns, so that the eye stays in its line; the player's own is
// green.
SFScale9Sprite* rowGround(Size size, int index, bool isOwn = false);

// Behind all rows together, so that between them nobody sees faces and flags of what the window shows behind
// everything. SFGrideTableView has it by itself.
SFScale9Sprite* listGround(Size size);

// The band above a list with the titles of its columns. Each stands where its thing does: with the middle,
// the left or the right end at "x".
struct Heading {
    Text title;
    float x;
    Point9 anchor = Centre;
};
Node* headings(float width, const std::vector<Heading>& titles);

// Buttons for a row, as wide as their words or, with a width, all alike; longer words are made smaller. One
// leads away or does something, the other shows who bears that name.
engine::MenuItemSprite* smallButton(const Text& words, const Callback& callback, float width = 0);
engine::MenuItemSprite* nameButton(const Text& name, const Callback& callback, float width = 0,
                                   const Style& style = {});

std::string grouped(int64_t number); // "1,234,567"
template <std::floating_point T> std::string grouped(T) = delete; // would lose its fraction

Node* kingdomFlag(int kingdom); // an empty node for none
Node* placeOf(int place,
              const Style& style = {}); // in a ranking: a medal for the first three, else the number

Node* nobodyHere(const Text& words, float width = 560);

} // namespace ui
