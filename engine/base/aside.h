// What lies on the disk and can't be read may still be mended, or wait for somebody who can read it. Before
// anything is written in its place it is put aside, under a name of its own.
#pragma once

#include <string>

namespace engine {

bool isThere(const std::string& path); // whoever may read it, and whatever it is

// The new name; empty when there is nothing, or when it can't be done: then nothing may be written there.
std::string putAside(const std::string& path);

} // namespace engine
