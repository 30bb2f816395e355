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
    void renew(); // a new context: everything drawn or loaded in the old one is lost, as on a phone

private:
    void open();
    void close();

    int width_, height_;
    void *display_ = nullptr, *surface_ = nullptr, *context_ = nullptr;
};

} // namespace platform
