#include "platform/standin/java.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

int main(int count, char** words) {
    std::filesystem::current_path(std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path());
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1); // the same pictures on every machine
    unsetenv("DBUS_SESSION_BUS_ADDRESS"); // the developer's own keyring stays as it is
    static platform::JavaStandIn java;
    engine::setJava(&java);
    testing::InitGoogleTest(&count, words);
    return RUN_ALL_TESTS();
}
