// Music and effects, with the volumes that the player sets.
//
//     AudioManager::shared()->playMusic(sound::kCity, true);
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/audio/audio.h"

class AudioManager : public Singleton<AudioManager> {
public:
    void playMusic(std::string_view file, bool loop) {
        music_ = file;
        engine::audio().playMusic(file, loop);
    }
    void stopMusic() {
        music_.clear();
        engine::audio().stopMusic();
    }
    const std::string& getMusic() const { return music_; } // that was begun last; "" after a stop
    void playEffect(std::string_view file) { engine::audio().playEffect(file); }

    // From 0 to 1.
    float getMusicVolumn() const { return engine::audio().getMusicVolume(); }
    void setMusicVolumn(float volume) { engine::audio().setMusicVolume(volume); }
    float getEffectVolumn() const { return engine::audio().getEffectVolume(); }
    void setEffectVolumn(float volume) { engine::audio().setEffectVolume(volume); }

private:
    std::string music_;
};

// The game's sounds. A wrong file name would only be silent.
namespace sound {

// Music.
inline constexpr char kCity[] = "bgm_city.mp3", kCity2[] = "bgm_city2.mp3";
inline constexpr char kLogin[] = "bgm_login.mp3", kLogin2[] = "bgm_login2.mp3";
inline constexpr char kMap[] = "bgm_map.mp3";
inline constexpr char kFight[] = "bgm_fight.mp3", kWar[] = "bgm_war.mp3";
inline constexpr char kWin[] = "bgm_win.mp3", kFail[] = "bgm_fail.mp3";

// Effects.
inline constexpr char kClick[] = "click_btn.mp3";
inline constexpr char kLevelUp[] = "se_ui_level_up.mp3";
inline constexpr char kOpenDoor[] = "se_open_door.mp3";

inline constexpr char kLotteryLamps[] = "choujiang_deng.mp3", kLotteryMusic[] = "choujiang_bg.mp3";
inline constexpr char kLotteryStart[] = "choujiang_start.mp3";

// Of a battle; rules/battle/FightActions.cpp names the others.
inline constexpr char kAttack[] = "se_fight_attack.mp3", kBlood[] = "se_fight_attack_blood.mp3";
inline constexpr char kHit[] = "se_fight_attack_hit.mp3", kHit2[] = "se_fight_attack_hit2.mp3";

} // namespace sound
