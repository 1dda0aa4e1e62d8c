/*
 * Registers the settings asset of common sounds, and defines its constructor and destructor where
 * SoundClip's header is included.
 */
#include "framework/device/AudioLibrary.h"

#include "engine/assets/Resources.h"
#include "engine/audio/SoundClip.h"
#include "engine/data/Types.h"

namespace framework {

REGISTER_TYPE(AudioLibrary)

AudioLibrary::AudioLibrary() = default;
AudioLibrary::~AudioLibrary() = default;

AudioLibrary& AudioLibrary::Instance() { return engine::Settings<AudioLibrary>(); }

}  // namespace framework
