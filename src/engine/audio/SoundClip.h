#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Task.h"

#include <functional>
#include <vector>

namespace engine {

/// A sound or a piece of music. Its file in sounds/ holds the notes; Score.h shows how they are written.
class SoundClip final : public AssetObject {
public:
    static constexpr int SampleRate = 32000;
    /// One channel, from -1 to 1.
    using Samples = std::vector<float>;

    SoundClip(float length, std::function<Samples()> make) : _length(length), _make(std::move(make)) {}

    float Length() const { return _length; }  ///< seconds
    /// Made when first asked for, so where nothing can be heard it costs nothing.
    const Samples& Made() const;
    /// A long one takes a while: this has it made beside the main thread, and tells when that is done.
    bool IsReady() const;

private:
    Task<> MakeBeside() const;

    float _length;
    std::function<Samples()> _make;  ///< touches nothing that it doesn't own
    mutable Samples _samples;
    mutable bool _isBeingMade = false;
};

}  // namespace engine
