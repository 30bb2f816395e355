// While it lives no file can grow, as on a full disk.
#pragma once

#include <csignal>
#include <sys/resource.h>

class FullDisk {
public:
    FullDisk() {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &room_);
        const rlimit none{0, room_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &room_); }
    FullDisk(const FullDisk&) = delete;

private:
    rlimit room_{};
};
