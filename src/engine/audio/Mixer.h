#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Sounds that are made louder and softer together, with all groups below this one.
struct MixerGroup {
    std::string Path;       ///< "Master/SFX/Effects"
    float Volume = 0;       ///< decibels, -80 to 20
    std::string Parameter;  ///< the name under which the game sets the volume
    // While something sounds in it, others are softer.
    std::vector<std::string> Lowers;
    float LowersBy = 12;  ///< decibels
    float DownTime = 0.1f, UpTime = 0.5f;

    FIELDS(MixerGroup, Path, Volume, Parameter, Lowers, LowersBy, DownTime, UpTime)
};

/// Volumes and filters of some groups that belong together.
struct MixerSnapshot {
    std::string Name;
    std::map<std::string, float> Volumes;  ///< decibels, by group
    std::map<std::string, float> Muffled;  ///< how far a group sounds as through a door, 0 to 1

    FIELDS(MixerSnapshot, Name, Volumes, Muffled)
};

/// How loud everything is: the asset "AudioMixer". Names that it doesn't know are accepted and change nothing.
class Mixer final : public AssetObject {
public:
    std::vector<MixerGroup> Groups;        ///< parents before children
    std::vector<MixerSnapshot> Snapshots;  ///< at first the first one holds

    /// The game's, or none.
    static Mixer* Main();

    /// What was set by code holds through every change of snapshot.
    void SetFloat(std::string_view parameter, float decibels);
    float GetFloat(std::string_view parameter) const;

    /// The first whose path has this in it; none when there is no such group.
    const MixerGroup* FindGroup(std::string_view path) const;
    const MixerSnapshot* FindSnapshot(std::string_view name) const;
    /// From how loud everything is now. Of two pieces of music one takes the other's place without a gap.
    void TransitionTo(const MixerSnapshot* snapshot, float seconds);
    void TransitionTo(std::string_view snapshot, float seconds) { TransitionTo(FindSnapshot(snapshot), seconds); }

    /// What a source in that group is multiplied with, and how muffled it is.
    struct Level {
        float Gain = 1;
        float Muffled = 0;
    };
    Level LevelOf(std::string_view group) const;
    /// Moves all fades on. Something plays in the groups that are named.
    void Step(float seconds, const std::vector<std::string>& sounding);

private:
    /// Of one group, as its snapshot wants it.
    struct Fade {
        Level from, to;
        float lowering = 0;  ///< how far it has others lowered, 0 to 1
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
