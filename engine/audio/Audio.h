#pragma once

#include <string>

// Music on named channels and short effects, played by the Java layer.
namespace engine::audio {

void playMusic(const std::string& file, const std::string& channel, bool loop);
void stopMusic(const std::string& channel);
bool isMusicPlaying(const std::string& channel);
// 0 to 1
void setMusicVolume(const std::string& channel, float volume);

// Every channel.
void stopAllMusic();
void resumeAllMusic();

// Gives an id of the running effect.
int playEffect(const std::string& file);
void preloadEffect(const std::string& file);
void stopAllEffects();

// Releases everything; effects work again after recreateEffectPool.
void end();
void recreateEffectPool();

}
