#pragma once

#include "engine/assets/Asset.h"
#include "engine/audio/SoundClip.h"
#include "engine/data/FieldMacros.h"

#include <string>
#include <vector>

namespace engine {

/// An instrument: the partials, envelope and noise of its notes.
struct Timbre {
    struct Tone {
        float Pitch = 1;  ///< times the note's own
        float Volume = 1;
        float Fade = 0;  ///< seconds to decay to silence; 0: sustained for the note's length

        FIELDS(Tone, Pitch, Volume, Fade)
    };
    std::vector<Tone> Tones;
    float Attack = 0.004f;  ///< seconds until it has its full volume
    float Release = 0.1f;   ///< seconds to silence after a sustained note
    float Bend = 0;         ///< semitones from which it slides to its pitch

    // Filtered noise; the filter sweeps from one frequency to another.
    float Air = 0;
    float AirFrom = 800, AirTo = 800;
    float AirFade = 0;  ///< as for tones; sustained noise swells and fades

    FIELDS(Timbre, Tones, Attack, Release, Bend, Air, AirFrom, AirTo, AirFade)
};

/// A file in instruments/.
class Instrument final : public AssetObject, public Timbre {
    FIELDS(Instrument)
};

/// The notes and instruments of a sound: a file in sounds/.
///
///     { "beat": 0.4, "parts": [{ "on": "Kalimba", "notes": ["C5 E5 . G4+E5:2"] }] }
///
/// Notes follow each other; those joined by + begin together, a point is a rest, and :2 lasts two beats. A part that is
/// shorter than the longest is repeated.
struct Score {
    struct Part {
        Asset<Instrument> on;
        float volume = 1;
        std::vector<std::string> notes;

        FIELDS(Part, on, volume, notes)
    };
    float beat = 0.5f;
    float volume = 0.5f;  ///< peak amplitude, 0 to 1
    std::vector<Part> parts;

    FIELDS(Score, beat, volume, parts)
};

/// Parses the notes; throws FormatError, naming `source`, for an invalid one.
SoundClip* MakeSound(const Score& score, const std::string& source);

}  // namespace engine
