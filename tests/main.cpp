#include "platform/standin/java.h"

#include <gtest/gtest.h>

#include <cstdlib>

int main(int count, char** words) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    unsetenv("DBUS_SESSION_BUS_ADDRESS"); // the developer's own keyring stays as it is
    static platform::JavaStandIn java;
    engine::setJava(&java);
    testing::InitGoogleTest(&count, words);
    return RUN_ALL_TESTS();
}
