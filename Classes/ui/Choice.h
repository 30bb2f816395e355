// Whom the buttons beside a list mean when the list has come anew. Whoever was chosen stays so, wherever he
// stands now. When he has gone the one below him takes his place, or else the one above, and a finger that is
// still on its way to a button means the old one: it doesn't count.
//
//     const int place = followChoice(before, chosen_, now); // ids; in the new list, -1: nobody is left
//
// Where nobody was chosen it is the first one.
#pragma once

#include <vector>

int followChoice(const std::vector<int>& before, int chosen, const std::vector<int>& now);
