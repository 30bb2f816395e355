// A screen without a display: an OpenGL ES 2.0 context that draws into memory. For tests, measurements and
// machines without a window.
#pragma once

namespace platform {

class Screen {
public:
    Screen(int width, int height);
    ~Screen();
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;

    bool isReady() const { return context_; }
    // In this size from now on. False when another screen was in use: nothing that it has loaded is here.
    bool use(int width, int height);
    void renew(); // a new context: everything drawn or loaded in the old one is lost, as on a phone

private:
    void open();
    void addSurface();
    void close();

    int width_, height_;
    void *display_ = nullptr, *config_ = nullptr, *surface_ = nullptr, *context_ = nullptr;
};

} // namespace platform
