/*
 * Runs the partner choice from entrance to exit. OnLoaded copies the ids, wires the buttons,
 * starts the entrance tweens and selects the first character; the arrows then go through Select,
 * which hides the old model and shows the next from a cache. Screen tweens carry the screen as
 * their id and a model's pop carries the model's object, so each group can be killed without the
 * other. Close plays the exit and closes the base screen only when the shade has faded.
 */
#include "meta/home/characters/ChooseCharacterScreen.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/data/GameSettings.h"
#include "game/core/effects/Vfx.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/localization/LocalizedTextModule.h"

namespace home {

using city::PredefinedCustomerController;
using engine::Coordinate;
using engine::Ease;
using engine::Vector3;
namespace Tweens = engine::Tweens;

constexpr float SlideTime = 0.3f;
// Seconds before the choose button begins to slide in.
constexpr float ChooseDelay = 0.7f;
constexpr float CharacterScale = 135;  ///< canvas units per world unit
constexpr Vector3 Upwards{0, 200, 0};
constexpr Vector3 Rightwards{200, 0, 0};

void ChooseCharacterScreen::OnLoaded() {
    _charactersSet = game::GameSettings::Instance().PartnerIds;
    // Select divides by the number of ids, so an empty list must not get past this point.
    if (_charactersSet.empty()) throw engine::InvalidOperation("The settings name no partner to choose.");
    _leftButton->Clicked.Add(this, [this] { Select(_selectedIndex - 1); });
    _rigthButton->Clicked.Add(this, [this] { Select(_selectedIndex + 1); });
    // The index is read at the click, so the id is that of the character shown then.
    _chooseButton->Clicked.Add(this, [this] { CloseWith(_charactersSet[static_cast<std::size_t>(_selectedIndex)]); });

    Tweens::Fade(*_shade, 1, SlideTime).From(0.0f).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
    const auto slideIn = [this](const ui::Fadeable& element, const Vector3& from, float delay = 0) {
        return ui::TweenExtensions::Show(element, from, SlideTime, Ease::OutBack, delay).SetId(this);
    };
    slideIn(*_characterName->Get<engine::Text>(), Upwards);
    slideIn(*_rigthButton, -Rightwards);
    slideIn(*_leftButton, Rightwards);
    slideIn(*_description->Get<engine::Text>(), -Upwards);
    // Who taps quickly through the talk before this screen must not choose by accident.
    _chooseButton->SetInteractable(false);
    // The button accepts taps once its fade ends, about a second after loading: 0.7 of delay and
    // 0.3 of sliding.
    slideIn(*_chooseButton, -Upwards, ChooseDelay).Fade.OnComplete(this, [this] {
        _chooseButton->SetInteractable(true);
    });

    Select(0);
    Tweens::Fade(*_characterShadow, 0.3f, SlideTime).From(0.0f).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
    if (_heartFX) _heartFX->Play();
    UIScreen::OnLoaded();
}

void ChooseCharacterScreen::Select(int index) {
    if (_selectedCharacter) {
        // Stops a pop that is still running. Otherwise it would go on scaling the hidden model and
        // compete with a new pop if the player came back quickly.
        Tweens::Kill(_selectedCharacter->Owner());
        _selectedCharacter->Owner().SetActive(false);
    }
    const int count = static_cast<int>(_charactersSet.size());
    // Adding the count keeps a step below zero positive: with three characters, -1 becomes 2 and 3
    // becomes 0. This holds for the single steps of the arrows, not for an index below minus the
    // count.
    _selectedIndex = (index + count) % count;
    _selectedCharacter = &GetCharacter(_charactersSet[static_cast<std::size_t>(_selectedIndex)]);
    _characterName->SetKey(_selectedCharacter->NameKey());
    ShowCharacter(*_selectedCharacter);
}

PredefinedCustomerController& ChooseCharacterScreen::GetCharacter(const std::string& id) {
    // Indexing creates an empty entry for an unknown id, which the clone then fills. Later visits
    // reuse that model, which Select only deactivates.
    engine::Ref<PredefinedCustomerController>& character = _charactersCache[id];
    if (!character) {
        character =
            &engine::Clone(city::CharactersLibrary::Instance().GetPredefinedCustomer(id), _characterHolder.Get());
        character->SetLayer(engine::Layer::UI);
    }
    return *character;
}

/// The model pops up squashed, stretches, and settles.
void ChooseCharacterScreen::ShowCharacter(PredefinedCustomerController& character) {
    engine::Transform& model = character.GetTransform();
    character.Owner().SetActive(true);
    model.SetLocalPosition({0, 0, -170});
    model.SetLocalEulerAngles({8, 180, 0});
    // The starting scale is 162 wide and 40.5 high, with the depth already at its final 135.
    model.SetLocalScale(Vector3{1.2f, 0.3f, 1} * CharacterScale);
    // Each axis gets its own sequence, so both run at the same time. The width goes from 162 to 81
    // and back to 135 in 0.12 seconds, the height from 40.5 to 148.5 and down to 135 in 0.2.
    const auto settle = [&](Coordinate axis, float overshoot, float settleTime) {
        engine::Sequence::New()
            .Append(Tweens::Scale(model, axis, overshoot * CharacterScale, 0.06f).SetEase(Ease::OutSine))
            .Append(Tweens::Scale(model, axis, CharacterScale, settleTime).SetEase(Ease::InSine))
            .SetUnscaled()
            .SetId(character.Owner());
    };
    settle(Coordinate::X, 0.6f, 0.06f);
    settle(Coordinate::Y, 1.1f, 0.14f);
}

void ChooseCharacterScreen::Close() {
    if (_heartFX) _heartFX->Stop();
    ClosingStarted();
    // Must come before the exit tweens, which use the same id and would be killed with the
    // entrance.
    Tweens::Kill(this);
    const auto slideOut = [this](const ui::Fadeable& element, const Vector3& to) {
        ui::TweenExtensions::Hide(element, to, SlideTime, Ease::OutQuad).SetId(this);
    };
    slideOut(*_characterName->Get<engine::Text>(), Upwards);
    slideOut(*_rigthButton, Rightwards);
    slideOut(*_leftButton, -Rightwards);
    slideOut(*_description->Get<engine::Text>(), -Upwards);
    slideOut(*_chooseButton, -Upwards);

    if (_selectedCharacter) {
        // The pop runs under the model's own id, so killing the screen's tweens did not stop it,
        // and it would work against the shrinking.
        Tweens::Kill(_selectedCharacter->Owner());
        Tweens::Scale(_selectedCharacter->GetTransform(), 0, 0.15f).SetEase(Ease::OutQuad).SetUnscaled();
    }
    Tweens::Fade(*_characterShadow, 0, 0.15f).SetEase(Ease::InQuad).SetUnscaled().SetId(this);
    // The fade lasts as long as the slides, so the base screen closes when the exit has played
    // out.
    Tweens::Fade(*_shade, 0, SlideTime).SetEase(Ease::InQuad).SetUnscaled().SetId(this).OnComplete(this, [this] {
        UIScreen::Close();
    });
}

REGISTER_TYPE(ChooseCharacterScreen)

}  // namespace home
