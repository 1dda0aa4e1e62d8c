#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A mixer group: sounds whose volume is set together, including the groups below it.
struct MixerGroup {
    std::string Path;       ///< "Master/SFX/Effects"
    float Volume = 0;       ///< decibels, -80 to 20
    std::string Parameter;  ///< the name under which the game sets the volume
    // Ducking: the groups that are turned down while this one plays.
    std::vector<std::string> Lowers;
    float LowersBy = 12;  ///< decibels
    float DownTime = 0.1f, UpTime = 0.5f;

    FIELDS(MixerGroup, Path, Volume, Parameter, Lowers, LowersBy, DownTime, UpTime)
};

/// A named set of volumes and filters for some groups.
struct MixerSnapshot {
    std::string Name;
    std::map<std::string, float> Volumes;  ///< decibels, by group
    std::map<std::string, float> Muffled;  ///< low-pass strength by group, 0 to 1

    FIELDS(MixerSnapshot, Name, Volumes, Muffled)
};

/// The volumes of all sound groups: the asset "AudioMixer". Unknown names are accepted and ignored.
class Mixer final : public AssetObject {
public:
    std::vector<MixerGroup> Groups;        ///< parents before children
    std::vector<MixerSnapshot> Snapshots;  ///< the first one is active at the start

    /// The game's mixer, or null.
    static Mixer* Main();

    /// A value set by code overrides every snapshot.
    void SetFloat(std::string_view parameter, float decibels);
    float GetFloat(std::string_view parameter) const;

    const MixerSnapshot* FindSnapshot(std::string_view name) const;
    /// Cross-fades from the current volumes to the snapshot.
    void TransitionTo(const MixerSnapshot* snapshot, float seconds);
    void TransitionTo(std::string_view snapshot, float seconds) { TransitionTo(FindSnapshot(snapshot), seconds); }

    /// The gain and low-pass strength of a source in a group.
    struct Level {
        float Gain = 1;
        float Muffled = 0;
    };
    Level LevelOf(std::string_view group) const;
    /// Advances all fades. `sounding` names the groups in which something is playing.
    void Step(float seconds, const std::vector<std::string>& sounding);

private:
    /// The fade of one group towards its snapshot.
    struct Fade {
        Level from, to;
        float lowering = 0;  ///< how far it is ducking other groups, 0 to 1
    };
    std::vector<Fade>& Fades() const;
    Level Faded(std::size_t group) const;
    Level Wanted(std::size_t group, const MixerSnapshot* snapshot) const;

    std::map<std::string, float, std::less<>> _parameters;  ///< set by code
    mutable std::vector<Fade> _fades;                       ///< of each group
    float _fadeTime = 0, _fadeLength = 0;

    FIELDS(Mixer, Groups, Snapshots)
};

}  // namespace engine
