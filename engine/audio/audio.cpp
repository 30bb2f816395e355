#include "engine/audio/audio.h"

#include "engine/system/files.h"
#include "engine/system/log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

namespace engine {

namespace {

int mixerVolume(float volume) {
    return int(volume * MIX_MAX_VOLUME + 0.5f);
}

NameMap<Mix_Chunk*> readShort(const std::vector<std::string>& paths) {
    constexpr size_t kLongest = 100'000; // bytes of a file
    NameMap<Mix_Chunk*> effects;
    for (const std::string& path : paths) {
        std::error_code error;
        if (std::filesystem::file_size(path, error) > kLongest) continue;
        if (Mix_Chunk* const effect = Mix_LoadWAV(path.c_str()))
            effects.emplace(std::filesystem::path(path).filename().string(), effect);
    }
    SDL_TLSCleanup(); // of a thread that SDL didn't begin
    return effects;
}

} // namespace

bool Audio::open() {
    if (device_ != Closed) return device_ == Open;
    device_ = Silent;
    // Asked first, because opening what is not there makes some drivers talk a lot. On a phone SDL says no
    // until the application has set up its Java classes (GameRenderer.java): without them it would crash.
    const bool isThere = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && SDL_GetNumAudioDevices(0) != 0;
    if (!isThere || Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
        log("no sound on this machine");
        return false;
    }
    Mix_AllocateChannels(24);
    Mix_Init(MIX_INIT_MP3); // here, and not by two threads at once
    short_ = std::async(std::launch::async, readShort, files().findAll(".mp3"));
    device_ = Open;
    setMusicVolume(musicVolume_);
    setEffectVolume(effectVolume_);
    return true;
}

void Audio::playMusic(std::string_view file, bool loop) {
    stopMusic();
    const std::string path = files().find(file);
    if (path.empty() || !open()) return;
    music_ = Mix_LoadMUS(path.c_str());
    if (!music_ || Mix_PlayMusic(music_, loop ? -1 : 0) != 0) log("%s: %s", file, Mix_GetError());
}

void Audio::stopMusic() {
    if (music_) Mix_FreeMusic(music_); // stops it too
    music_ = nullptr;
}

void Audio::pauseMusic() {
    if (music_) Mix_PauseMusic();
}

void Audio::resumeMusic() {
    if (music_) Mix_ResumeMusic();
}

bool Audio::isMusicPlaying() const {
    return music_ && Mix_PlayingMusic() && !Mix_PausedMusic();
}

void Audio::playEffect(std::string_view file) {
    const std::string path = files().find(file);
    if (path.empty() || !open()) return;
    if (short_.valid() && short_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
        for (const auto& [name, effect] : short_.get()) {
            if (!effects_.emplace(name, effect).second) Mix_FreeChunk(effect); // it was wanted earlier
        }
    }
    auto place = effects_.find(file);
    if (place == effects_.end()) {
        Mix_Chunk* effect = Mix_LoadWAV(path.c_str());
        if (!effect) log("%s: %s", file, Mix_GetError());
        place = effects_.emplace(file, effect).first;
    }
    if (place->second) Mix_PlayChannel(-1, place->second, 0);
}

void Audio::setMusicVolume(float volume) {
    musicVolume_ = std::clamp(volume, 0.f, 1.f);
    if (device_ == Open) Mix_VolumeMusic(mixerVolume(musicVolume_));
}

void Audio::setEffectVolume(float volume) {
    effectVolume_ = std::clamp(volume, 0.f, 1.f);
    if (device_ == Open) Mix_Volume(-1, mixerVolume(effectVolume_));
}

Audio& audio() {
    static Audio& audio = *new Audio; // lives as long as the process
    return audio;
}

} // namespace engine
