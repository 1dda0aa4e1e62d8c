/*
 * Plays the sound and vibration of a game event, and starts the music lists. A Feedback picks its
 * route for the sound and then decides separately about the vibration, so one can happen without
 * the other. The library holds the configured feedbacks and is reached through Instance.
 */
#include "game/core/feedbacks/FeedbacksLibrary.h"

#include "engine/assets/Resources.h"
#include "engine/audio/SoundSource.h"
#include "engine/data/Fields.h"
#include "engine/data/Types.h"
#include "engine/tasks/Routine.h"
#include "engine/time/Time.h"
#include "framework/device/AudioLibrary.h"
#include "framework/extensions/Chance.h"
#include "framework/host/AppHost.h"

#include <utility>

namespace game {

using framework::HapticFeedbackType;
using framework::SoundBriselger;

void Feedback::Play(engine::SoundSource* source, bool playHaptics) const {
    SoundBriselger* sounds = SoundBriselger::Instance();
    // Copies that start in the same frame, such as those of a crate's planks, would add up and clip.
    const bool isNew = std::exchange(_lastFrame, engine::Time::Frame()) != engine::Time::Frame();
    // The frame check covers only the shared route; a given source plays each time. If three calls
    // without a source come in frame 120, the first finds an older number and plays, and the other
    // two find 120 and stay silent.
    if (_sfx && source)
        source->PlayOnce(_sfx);
    else if (_sfx && sounds && isNew)
        sounds->PlaySfx(_sfx.Get(), _duckType);

    // A scene that was started on its own has no services.
    if (!playHaptics || _hapticFallback == HapticFeedbackType::None || !framework::AppHost::Instance()) return;
    // Copies the type, so a delayed vibration doesn't depend on this Feedback still existing.
    const auto vibrate = [type = _hapticFallback] { framework::HapticService::Instance().DoFeedback(type); };
    if (_baseDelay > 0 && sounds)
        Delayed(sounds, _baseDelay, vibrate);
    else
        vibrate();
}

void FeedbacksLibrary::FieldRules(engine::FieldTable& fields) { fields["_stuffSnapFeedbacks"].Named("_stuffSnaps"); }

FeedbacksLibrary& FeedbacksLibrary::Instance() { return engine::Settings<FeedbacksLibrary>(); }

// The pointer leads into the list itself and is valid only while the list stays unchanged.
const Feedback* FeedbacksLibrary::GetRandom(const std::vector<Feedback>& feedbacks) {
    return feedbacks.empty() ? nullptr : &framework::GetRandom(feedbacks);
}

static void PlayMusic(const std::vector<std::string>& tracks) {
    if (SoundBriselger* sounds = SoundBriselger::Instance(); sounds && !tracks.empty()) sounds->PlayMusic(tracks);
}
void FeedbacksLibrary::PlayHomeMusicList() const { PlayMusic(HomeMusicList); }
void FeedbacksLibrary::PlayMusicList() const { PlayMusic(MusicList); }

void FeedbacksLibrary::SimulateButtonClick() {
    if (SoundBriselger* sounds = SoundBriselger::Instance())
        sounds->PlaySfx(framework::AudioLibrary::Instance().DefaultButtonClick.Get());
    // Vibrates even when there is no sound service.
    PlayHaptic_LightImpact();
}
void FeedbacksLibrary::PlayHaptic_LightImpact() {
    framework::HapticService::Instance().DoFeedback(HapticFeedbackType::LightImpact);
}

REGISTER_TYPE(FeedbacksLibrary)

}  // namespace game
