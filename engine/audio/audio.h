// Music and effects, MP3 by file name. Missing files are silent, and so is all on a machine without sound.
// Playing and volumes outlive a reset. Short effects are decoded on another thread from the first sound on,
// so that no frame waits for one.
#pragma once

#include "engine/base/names.h"

#include <future>

struct Mix_Chunk;
struct _Mix_Music;

namespace engine {

class Audio {
public:
    void playMusic(std::string_view file, bool loop); // replaces what plays
    void stopMusic();
    void pauseMusic();
    void resumeMusic();
    bool isMusicPlaying() const;
    void playEffect(std::string_view file); // may overlap

    void setMusicVolume(float volume); // 0 to 1
    void setEffectVolume(float volume);
    float getMusicVolume() const { return musicVolume_; }
    float getEffectVolume() const { return effectVolume_; }

private:
    bool open(); // the device, on the first sound

    enum { Closed, Open, Silent } device_ = Closed;
    float musicVolume_ = 1, effectVolume_ = 1;
    _Mix_Music* music_ = nullptr;
    std::future<NameMap<Mix_Chunk*>> short_; // effects, until all of them are there
    NameMap<Mix_Chunk*> effects_;
};

Audio& audio();

} // namespace engine
