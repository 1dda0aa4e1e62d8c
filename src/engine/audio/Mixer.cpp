/*
 * Computes how loud and how muffled a sound is from the groups on its path. Volumes are written in
 * decibels but faded and multiplied as gains. TransitionTo sets a start and a target per group,
 * Step moves the clock and the ducking, and LevelOf combines the result with the values set by
 * code. Without calls of Step, fades and ducking stand still.
 */
#include "engine/audio/Mixer.h"

#include "engine/assets/Resources.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace engine {

static constexpr float silence = -80, loudest = 20;

// The bottom of the scale is exact silence, not a tiny gain: -80 gives 0, -6 about 0.5, 0 gives 1
// and 20 gives 10.
static float GainOf(float decibels) {
    return decibels <= silence ? 0 : std::pow(10.0f, std::min(decibels, loudest) / 20);
}
static float DecibelsOf(float gain) { return gain <= 0 ? silence : std::max(20 * std::log10(gain), silence); }

/// Whether the path is the group's own or a subgroup's.
static bool IsIn(std::string_view path, std::string_view group) {
    // The slash keeps "Master/SFX2" out of "Master/SFX".
    return path.starts_with(group) && (path.size() == group.size() || path[group.size()] == '/');
}

Mixer* Mixer::Main() {
    static StaticState<std::optional<Asset<Mixer>>> mixer;
    if (!*mixer) *mixer = Resources::Load<Mixer>("AudioMixer");
    return (*mixer)->Get();
}

// Names.

void Mixer::SetFloat(std::string_view parameter, float decibels) {
    _parameters.insert_or_assign(std::string(parameter), Clamp(decibels, silence, loudest));
}

// A value set by code wins. Otherwise this is the group's own gain at this moment of the fade,
// without its parents or ducking; an unknown name gives 0.
float Mixer::GetFloat(std::string_view parameter) const {
    if (const auto set = _parameters.find(parameter); set != _parameters.end()) return set->second;
    const auto group = std::ranges::find(Groups, parameter, &MixerGroup::Parameter);
    return group == Groups.end() ? 0 : DecibelsOf(Faded(static_cast<std::size_t>(group - Groups.begin())).Gain);
}

const MixerSnapshot* Mixer::FindSnapshot(std::string_view name) const {
    const auto found = std::ranges::find(Snapshots, name, &MixerSnapshot::Name);
    return found == Snapshots.end() ? nullptr : &*found;
}

// Fades.

Mixer::Level Mixer::Wanted(std::size_t group, const MixerSnapshot* snapshot) const {
    // What the snapshot doesn't mention falls back to the group's own volume and no muffling, not
    // to the previous snapshot.
    Level level{GainOf(Groups[group].Volume), 0};
    if (!snapshot) return level;
    const std::string& path = Groups[group].Path;
    if (const auto own = snapshot->Volumes.find(path); own != snapshot->Volumes.end()) level.Gain = GainOf(own->second);
    if (const auto own = snapshot->Muffled.find(path); own != snapshot->Muffled.end()) level.Muffled = own->second;
    return level;
}

std::vector<Mixer::Fade>& Mixer::Fades() const {
    const MixerSnapshot* first = Snapshots.empty() ? nullptr : &Snapshots.front();
    // Filled on demand, because the groups are set after construction. A new entry starts and ends
    // at the same level, so it is at rest.
    while (_fades.size() < Groups.size()) {
        const Level level = Wanted(_fades.size(), first);
        _fades.push_back({level, level});
    }
    return _fades;
}

Mixer::Level Mixer::Faded(std::size_t group) const {
    const Fade& fade = Fades()[group];
    const float part = _fadeLength > 0 ? Clamp01(_fadeTime / _fadeLength) : 1;
    // Equal-power cross-fade: two pieces of music keep the same total loudness while one replaces the other.
    const float power = Lerp(fade.from.Gain * fade.from.Gain, fade.to.Gain * fade.to.Gain, part);
    // Halfway from gain 1 to 0 this is the root of 0.5, about 0.71. A group that rises from 0 to 1
    // meanwhile has the same.
    return {std::sqrt(power), Lerp(fade.from.Muffled, fade.to.Muffled, part)};
}

void Mixer::TransitionTo(const MixerSnapshot* snapshot, float seconds) {
    if (!snapshot) return;
    std::vector<Fade> fades = Fades();
    for (std::size_t i = 0; i < fades.size(); ++i) {
        fades[i].from = Faded(i);
        fades[i].to = Wanted(i, snapshot);
    }
    _fades = std::move(fades);
    // Reset after the loop, since Faded still needs the old clock there. A transition that
    // interrupts another thus starts from the levels reached so far, without a jump.
    _fadeTime = 0;
    _fadeLength = seconds;
}

void Mixer::Step(float seconds, const std::vector<std::string>& sounding) {
    _fadeTime += seconds;
    std::vector<Fade>& fades = Fades();
    for (std::size_t i = 0; i < Groups.size(); ++i) {
        const MixerGroup& group = Groups[i];
        if (group.Lowers.empty()) continue;
        const bool isHeard = std::ranges::any_of(sounding, [&](const auto& path) { return IsIn(path, group.Path); });
        // The minimum avoids a division by zero. With a DownTime of 0.1, a step of 0.02 seconds
        // moves the ducking by 0.2.
        const float time = std::max(isHeard ? group.DownTime : group.UpTime, 1e-3f);
        fades[i].lowering = MoveTowards(fades[i].lowering, isHeard ? 1.0f : 0.0f, seconds / time);
    }
}

Mixer::Level Mixer::LevelOf(std::string_view path) const {
    Level level;
    for (std::size_t i = 0; i < Groups.size(); ++i) {
        const MixerGroup& group = Groups[i];
        if (IsIn(path, group.Path)) {
            const Level own = Faded(i);
            const auto set = group.Parameter.empty() ? _parameters.end() : _parameters.find(group.Parameter);
            // The set value replaces this group's gain but not its muffling. Gains multiply down
            // the path, so 0.5 in "Master" and 0.5 in "Master/SFX" give 0.25, while the strongest
            // muffling wins.
            level.Gain *= set == _parameters.end() ? own.Gain : GainOf(set->second);
            level.Muffled = std::max(level.Muffled, own.Muffled);
        }
        // Ducking scales in decibels: with LowersBy 12 and lowering at 0.5, the gain is multiplied
        // by that of -6, about 0.5.
        if (std::ranges::any_of(group.Lowers, [path](const auto& lowered) { return IsIn(path, lowered); }))
            level.Gain *= GainOf(-group.LowersBy * Fades()[i].lowering);
    }
    return level;
}

REGISTER_TYPE(Mixer)

}  // namespace engine
