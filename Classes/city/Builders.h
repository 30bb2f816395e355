// The builders of the castle: they take on one work after the other until they have had enough.
#pragma once

namespace builders {

int getRestAfter(int work); // seconds for which nobody builds after one of so many more

// As far as a building rises at once: nobody has to rest then, and half of his silver stays.
struct Rise {
    int level = 0;
    int silver = 0; // for all of it
};
Rise findRise(int building);

} // namespace builders
