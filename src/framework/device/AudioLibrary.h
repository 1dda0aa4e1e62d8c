#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"

namespace engine {
class SoundClip;
}

namespace framework {

/// The sounds that all controls and screens have in common; any of them may be missing.
class AudioLibrary : public engine::AssetObject {
public:
    static AudioLibrary& Instance();

    AudioLibrary();
    ~AudioLibrary() override;

    engine::Asset<engine::SoundClip> DefaultButtonClick;
    engine::Asset<engine::SoundClip> DefaultToggleClick;
    engine::Asset<engine::SoundClip> DefaultScreenOpening;

    SETTINGS(AudioLibrary, DefaultButtonClick, DefaultToggleClick, DefaultScreenOpening)
};

}  // namespace framework
