#pragma once

#include "engine/assets/Asset.h"
#include "engine/tasks/Task.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace engine {

/// A sound or a piece of music. Its file in sounds/ holds the notes; Score.h shows how they are written.
class SoundClip final : public AssetObject {
public:
    static constexpr int SampleRate = 32000;
    /// One channel, from -1 to 1.
    using Samples = std::vector<float>;
    /// The same in 16 bits, as the sound device takes it.
    using Pcm = std::vector<std::int16_t>;

    SoundClip(float length, std::function<Samples()> make) : _length(length), _make(std::move(make)) {}

    float Length() const { return _length; }  ///< seconds
    Samples Synthesize() const { return _make(); }
    /// Synthesized on first use, so a silent run costs nothing.
    const Pcm& Made() const;
    /// Starts synthesizing a long clip on a worker thread, and tells whether it is finished.
    bool IsReady() const;

private:
    Task<> MakeOnWorker() const;

    float _length;
    std::function<Samples()> _make;  ///< runs on a worker thread, so it owns all that it uses
    mutable Pcm _samples;
    mutable bool _isBeingMade = false;
};

}  // namespace engine
