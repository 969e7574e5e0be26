/*
 * Lends the mixer its echo and muffling while enabled.
 */
#include "engine/audio/AudioPlace.h"

#include "engine/audio/AudioMixer.h"

void AudioPlace::OnEnable() { AudioMixer::SetPlace(echo, muffled); }
void AudioPlace::OnDisable() { AudioMixer::SetPlace(0, 0); }

COMPONENTS(AudioPlace)
