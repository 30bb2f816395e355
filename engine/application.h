// What the game gives to its host: one application, asked for when the first surface is there.
#pragma once

#include <memory>

namespace engine {

class Application {
public:
    virtual ~Application() = default;
    virtual bool launch() = 0; // sets the resolution and runs the first scene
    virtual void enterBackground() = 0;
    virtual void enterForeground() = 0;
};

// Written by the game, called by the hosts.
std::unique_ptr<Application> makeApplication();

// For the hosts. Each new drawing surface is reported, its size in pixels: the first one starts the
// application, a later one gets back all pictures and shaders. False when the launch failed.
bool surfaceReady(int width, int height);
void enterBackground();
void enterForeground();

} // namespace engine
