/*
 * Turns a written score into sound. Reader converts the words of each part into notes with
 * absolute times, and MakeSound packs these into a function that the clip keeps. When samples are
 * needed, that function has a Player synthesize note after note into one buffer and scale the sum;
 * the clip then caches it in 16 bits. Errors in the notes therefore show while loading, long
 * before the synthesis runs.
 */
#include "engine/audio/Score.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/tasks/Job.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <sstream>

namespace engine {

namespace {

constexpr float rate = SoundClip::SampleRate;
constexpr float inaudible = 6.9f;  ///< exp(-6.9) is a thousandth

// A note at its absolute time in the clip. It shares ownership of its timbre, so it stays valid
// without the score or the instrument.
struct Note {
    std::shared_ptr<const Timbre> on;
    float volume;
    float frequency;
    float start, length;  ///< seconds
};

// Reading.

/// "C#5" in hertz; A4 is 440.
std::optional<float> FrequencyOf(std::string_view name) {
    static constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};  // of A to G above C
    if (name.size() < 2 || name[0] < 'A' || name[0] > 'G') return {};
    // "C#5" gives 0 for C and 1 with the sharp; 1 - 9 + 12 * (5 - 4) is 4 semitones above A4,
    // about 554 hertz.
    int key = steps[name[0] - 'A'];
    name.remove_prefix(1);
    if (name[0] == '#') ++key;
    if (name[0] == 'b') --key;
    if (name[0] == '#' || name[0] == 'b') name.remove_prefix(1);
    // The size is tested first, as nothing may be left after the sharp or flat.
    if (name.size() != 1 || name[0] < '0' || name[0] > '9') return {};
    return 440 * std::pow(2.0f, static_cast<float>(key - 9 + 12 * (name[0] - '4')) / 12);
}

// Refers to the score and the source name, so it must not outlive them. Length is final once Read
// has returned.
class Reader {
public:
    Reader(const Score& score, const std::string& source) : _score(score), _source(source) {}

    std::vector<Note> Read() {
        std::vector<std::pair<std::vector<Note>, float>> parts;
        for (const Score::Part& part : _score.parts) {
            if (!part.on) throw FormatError(_source + ": a part has no instrument");
            parts.push_back(ReadPart(part));
            Length = std::max(Length, parts.back().second);
        }
        std::vector<Note> all;
        // Needs the final Length, hence a second pass. If the longest part lasts 5 seconds, one of
        // 2 seconds starts at 0, 2 and 4, and its notes from 5 on are dropped. The small margin
        // stops rounding from adding a repeat at the very end; a part without words has length 0
        // and would repeat forever.
        for (const auto& [notes, length] : parts)
            for (float start = 0; start < Length - 0.001f && length > 0; start += length)
                for (Note note : notes) {
                    note.start += start;
                    if (note.start < Length) all.push_back(note);
                }
        return all;
    }

    float Length = 0;

private:
    std::pair<std::vector<Note>, float> ReadPart(const Score::Part& part) const {
        // Copies the Timbre out of the instrument, once for all notes of the part.
        const auto on = std::make_shared<const Timbre>(*part.on);
        std::vector<Note> notes;
        float at = 0;
        std::string all;
        // The space keeps the last word of a line apart from the first of the next; line breaks
        // have no other meaning.
        for (const std::string& line : part.notes) all += line + " ";
        std::istringstream words(all);
        for (std::string word; words >> word;) {
            float beats = 1;
            if (const auto colon = word.find(':'); colon != std::string::npos) {
                // Without a number after the colon this gives 0, which is rejected below. The
                // negated comparison there also catches NaN.
                beats = std::strtof(word.c_str() + colon + 1, nullptr);
                word.resize(colon);
            }
            if (!(beats > 0)) throw FormatError(_source + ": \"" + word + "\" lasts no time");
            std::istringstream together(word);
            for (std::string name; word != "." && std::getline(together, name, '+');) {
                const auto frequency = FrequencyOf(name);
                if (!frequency) throw FormatError(_source + ": \"" + name + "\" is no note");
                notes.push_back({on, part.volume, *frequency, at, beats * _score.beat});
            }
            // Rests move the time too. With a beat of 0.4, "C5 E5 . G4+E5:2" starts notes at 0,
            // 0.4 and, both together, 1.2; the part ends at 2.
            at += beats * _score.beat;
        }
        return {std::move(notes), at};
    }

    const Score& _score;
    const std::string& _source;
};

// Playing.

/// The audible length of a note, in seconds.
float TimeOf(const Note& note) {
    // Must agree with the lengths that PlayTone and PlayAir pass to Begin: MakeSound sizes the
    // clip by it, and Add cuts off what goes beyond.
    const Timbre& on = *note.on;
    float time = on.Air > 0 ? (on.AirFade > 0 ? on.AirFade : note.length) : 0;
    for (const Timbre::Tone& tone : on.Tones)
        time = std::max(time, tone.Fade > 0 ? tone.Fade : note.length + on.Release);
    return time;
}

// Mixes notes into one buffer whose size is fixed at the start. Finish comes last, because it
// moves the buffer out.
class Player {
public:
    explicit Player(float length) : _all(static_cast<std::size_t>(length * rate)) {}

    void Play(const Note& note) {
        _note = &note;
        for (const Timbre::Tone& tone : note.on->Tones) PlayTone(tone);
        if (note.on->Air > 0) PlayAir();
    }
    SoundClip::Samples Finish(float loudest) {
        float peak = 0;
        for (float sample : _all) peak = std::max(peak, std::abs(sample));
        // Brings the highest peak to `loudest`: with a peak of 2 and 0.5 wanted, the factor is
        // 0.25. Part volumes thus only matter relative to each other. Pure silence stays as it is.
        for (float& sample : _all) sample *= peak > 0 ? loudest / peak : 0;
        return std::move(_all);
    }

private:
    /// A buffer for one tone, to be filled.
    SoundClip::Samples& Begin(float seconds) {
        // Rounded down to whole blocks, since PlayTone writes 8 samples at a time: 323 become 320.
        // Old contents remain, so the caller must overwrite the whole buffer.
        _tone.resize(static_cast<std::size_t>(seconds * rate) / points * points);
        return _tone;
    }
    /// Applies the envelope to the tone and mixes it into the result.
    void Add(float release) {
        // Multiplies one end of the tone by a smooth curve from 0 to 1, so that it doesn't click.
        // A time longer than the tone is cut to its length.
        auto soften = [this](float seconds, bool isEnd) {
            const std::size_t count = std::min(static_cast<std::size_t>(seconds * rate), _tone.size());
            for (std::size_t i = 0; i < count; ++i) {
                const float rise = static_cast<float>(i) / static_cast<float>(count);
                _tone[isEnd ? _tone.size() - 1 - i : i] *= rise * rise * (3 - 2 * rise);
            }
        };
        soften(_note->on->Attack, false);
        soften(release, true);
        const auto start = std::min(static_cast<std::size_t>(_note->start * rate), _all.size());
        const std::size_t count = std::min(_tone.size(), _all.size() - start);
        for (std::size_t i = 0; i < count; ++i) _all[start + i] += _tone[i] * _note->volume;
    }

    void PlayTone(const Timbre::Tone& tone) {
        const Timbre& on = *_note->on;
        const float frequency = _note->frequency * tone.Pitch;
        // Above half the sample rate a sine would fold back to a wrong, lower pitch; this leaves
        // out partials from 14400 hertz.
        if (frequency > rate * 0.45f) return;
        SoundClip::Samples& samples = Begin(tone.Fade > 0 ? tone.Fade : _note->length + on.Release);
        // A decaying sine as a rotating phasor. Several phasors, one sample apart, advance together so that the loop
        // vectorises.
        constexpr std::size_t renewal = 8 * points;
        // The factor per sample that brings the volume down to the inaudible level after exactly
        // `Fade` seconds.
        const float shrink = tone.Fade > 0 ? std::exp(-inaudible / (tone.Fade * rate)) : 1;
        std::array<float, points> x{}, y{};
        float right = 0, up = 0;
        float phase = 0, volume = tone.Volume;
        for (std::size_t i = 0; i < samples.size(); i += points) {
            // With a steady pitch the phasors are set up once. A bend changes the pitch, so they
            // are set up anew every 64 samples.
            if (i == 0 || (on.Bend != 0 && i % renewal == 0)) {
                // The bend dies away exponentially: about 37 % of it is left after 0.03 seconds. A
                // Bend of 12 starts an octave above the note.
                const float bend = on.Bend * std::exp(-static_cast<float>(i) / (0.03f * rate));
                const float angle = 2 * Pi * frequency * std::pow(2.0f, bend / 12) / rate;
                for (std::size_t point = 0; point < points; ++point) {
                    x[point] = volume * std::cos(phase);
                    y[point] = volume * std::sin(phase);
                    phase += angle;
                    volume *= shrink;
                }
                // Each phasor jumps 8 samples per round, so its rotation and decay are those of 8
                // samples together.
                const float step = std::pow(shrink, static_cast<float>(points));
                right = step * std::cos(angle * points);
                up = step * std::sin(angle * points);
                // The loop above has moved the phase by 8 samples; the other 56 bring it to the
                // next renewal, so the wave continues without a break. The remainder keeps the
                // angle small and thus precise. The volume catches up likewise, by 7 more blocks.
                phase = std::fmod(phase + angle * (renewal - points), 2 * Pi);
                volume *= std::pow(step, static_cast<float>(renewal / points - 1));
            }
            for (std::size_t point = 0; point < points; ++point) {
                samples[i + point] = y[point];
                // The rotation needs the old x for both results.
                const float before = x[point];
                x[point] = x[point] * right - y[point] * up;
                y[point] = before * up + y[point] * right;
            }
        }
        // A fading tone is nearly silent at its end and needs just a short edge.
        Add(tone.Fade > 0 ? edge : on.Release);
    }

    void PlayAir() {
        const Timbre& on = *_note->on;
        const bool fades = on.AirFade > 0;
        SoundClip::Samples& samples = Begin(fades ? on.AirFade : _note->length);
        const auto count = static_cast<float>(samples.size());
        const float shrink = fades ? std::exp(-inaudible / count) : 1;
        float volume = on.Air, done = 0;
        // The same seed for each note, so synthesizing a score again gives the same noise.
        std::uint32_t noise = 1;
        BandPass first, second;
        for (float& sample : samples) {
            const float way = done++ / count;
            // The sweep covers equal ratios in equal times: from 400 to 1600 hertz it passes 800
            // halfway. The limit keeps `pace` at 1 or below, as this kind of filter becomes
            // unstable at large values.
            const float frequency = std::min(on.AirFrom * std::pow(on.AirTo / on.AirFrom, way), rate / 6);
            const float pace = 2 * std::sin(Pi * frequency / rate);
            noise = noise * 1664525u + 1013904223u;
            volume *= shrink;
            // Sustained noise rises from 0 to its full volume in the middle and falls back to 0.
            const float swell = fades ? 1 : std::sin(Pi * way) * std::sin(Pi * way);
            const float white = static_cast<float>(noise) / 2147483648.0f - 1;
            sample = second.Pass(first.Pass(white, pace), pace) * volume * swell;
        }
        Add(edge);
    }

    /// A band-pass filter.
    struct BandPass {
        // Both values carry over from sample to sample, so each filter in the chain needs its own
        // object.
        float low = 0, band = 0;
        float Pass(float sample, float pace) {
            low += pace * band;
            band += pace * (sample - low - 0.7f * band);
            return band;
        }
    };

    static constexpr float edge = 0.01f;
    static constexpr std::size_t points = 8;  ///< samples of a tone that are computed at once
    const Note* _note = nullptr;
    SoundClip::Samples _all, _tone;
};

const bool soundsAreKnown = Resources::AddKind(typeid(SoundClip), "sounds", {".json"}, [](const ContentFile& file) {
    Score score;
    AssetReader reader(file.Path);
    ValueTypeOf<Score>().Read(&score, ReadJson(file.Text(), file.Path), reader);
    return MakeSound(score, file.Path);
});
const bool instrumentsAreKnown = Resources::AddRecords(typeid(Instrument), "instruments");

}  // namespace

static SoundClip::Pcm ToPcm(const SoundClip::Samples& samples) {
    SoundClip::Pcm pcm(samples.size());
    std::ranges::transform(samples, pcm.begin(), [](float sample) {
        // Clamped first, because a value out of range would not fit into 16 bits.
        return static_cast<std::int16_t>(std::clamp(sample, -1.0f, 1.0f) * 32767);
    });
    return pcm;
}

const SoundClip::Pcm& SoundClip::Made() const {
    if (_samples.empty()) _samples = ToPcm(_make());
    return _samples;
}

// Meant to be polled. A clip of 3 seconds is made within the call, which then returns true; for
// one of 60 seconds the first call starts the job, and the flag keeps later calls from starting
// another.
bool SoundClip::IsReady() const {
    constexpr float LongestOnMainThread = 4;  // seconds; shorter clips are synthesized on the main thread
    if (_length < LongestOnMainThread) Made();
    if (_samples.empty() && !std::exchange(_isBeingMade, true)) const Task<> detached = MakeOnWorker();
    return !_samples.empty();
}

Task<> SoundClip::MakeOnWorker() const {
    // The job gets its own copy of the function and doesn't touch the clip. The clip must still
    // exist when the job ends, since the result is stored in it.
    _samples = co_await RunJob([make = _make] { return ToPcm(make()); });
}

SoundClip* MakeSound(const Score& score, const std::string& source) {
    Reader reader(score, source);
    std::vector<Note> notes = reader.Read();
    float length = reader.Length;
    // Notes may ring on after the last beat: one that starts at 1.6 and fades for 1 second extends
    // a score of 2 seconds to 2.6.
    for (const Note& note : notes) length = std::max(length, note.start + TimeOf(note));
    return new SoundClip(length, [notes = std::move(notes), length, loudest = score.volume] {
        Player player(length);
        for (const Note& note : notes) player.Play(note);
        return player.Finish(loudest);
    });
}

REGISTER_TYPE(Instrument)

}  // namespace engine
