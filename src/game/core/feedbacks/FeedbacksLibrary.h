#pragma once

#include "engine/assets/Asset.h"
#include "engine/audio/SoundClip.h"
#include "engine/data/FieldMacros.h"
#include "framework/device/HapticService.h"
#include "framework/device/SoundBriselger.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class SoundSource;
}

namespace game {

/// A sound and a vibration for one game event. Either may be missing.
struct Feedback {
    /// Plays through `source`, or as an ordinary sound effect when that is null.
    void Play(engine::SoundSource* source = nullptr, bool playHaptics = true) const;

private:
    engine::Asset<engine::SoundClip> _sfx;
    framework::DuckType _duckType = framework::DuckType::None;
    framework::HapticEmphasisOptions _customImpact;  ///< unused
    framework::HapticFeedbackType _hapticFallback = framework::HapticFeedbackType::None;
    float _baseDelay = 0;  ///< seconds from the sound to the vibration
    mutable std::int64_t _lastFrame = -1;

    FIELDS(Feedback, _sfx, _duckType, _customImpact, _hapticFallback, _baseDelay)
};

/// The game's named feedbacks, and the music of its locations.
class FeedbacksLibrary final : public engine::AssetObject {
public:
    static FeedbacksLibrary& Instance();

    engine::Asset<engine::SoundClip> CityMusic;

    Feedback FlyingCurrency;
    Feedback GiftProgressComplete;
    Feedback UseHint;
    Feedback BoxClick, BoxOpen, BoxClose, BoxHide, BoxKnife, BoxSkotch;
    Feedback BoxPackStuff;
    Feedback ShowFurnitureBox;
    Feedback RemoveFurniture;
    Feedback RemoveBoxPlank;
    Feedback ReelClick;
    Feedback SuccessPurchase;
    Feedback GetStar;
    Feedback BoxLand;
    Feedback StuffPickUp;
    Feedback StuffReturn;   ///< an item is let go where it has no place
    Feedback WrongPlace;    ///< an item is put down where it doesn't belong
    Feedback SkipStuff;     ///< the skip button clears one old item away
    Feedback ApplySurface;  ///< a floor or wallpaper is laid
    Feedback StageTitle;
    Feedback SpeechBubble;
    /// A random feedback of the list; null when the list is empty.
    const Feedback* StuffSnaps() const { return GetRandom(StuffSnapFeedbacks); }
    static const Feedback* GetRandom(const std::vector<Feedback>& feedbacks);

    void PlayHomeMusicList() const;
    void PlayMusicList() const;
    /// Plays a button's click, for tappable objects that aren't buttons.
    static void SimulateButtonClick();
    static void PlayHaptic_LightImpact();

private:
    std::vector<std::string> HomeMusicList, MusicList;
    std::vector<Feedback> StuffSnapFeedbacks;

    static void FieldRules(engine::FieldTable& fields);
    SETTINGS(FeedbacksLibrary, CityMusic, HomeMusicList, MusicList, FlyingCurrency, GiftProgressComplete, UseHint,
             BoxClick, BoxOpen, BoxClose, BoxHide, BoxKnife, BoxSkotch, BoxPackStuff, ShowFurnitureBox, RemoveFurniture,
             StuffSnapFeedbacks, RemoveBoxPlank, ReelClick, SuccessPurchase, GetStar, BoxLand, StuffPickUp, StuffReturn,
             WrongPlace, SkipStuff, ApplySurface, StageTitle, SpeechBubble)
};

}  // namespace game
