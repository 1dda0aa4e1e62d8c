/*
 * Pops a localized phrase up with a bounce, fades its outline in, and takes both away again after
 * a time or on request. Show cancels what the previous message left running before it starts its
 * own tweens and timer. Hide plays the reverse and then deactivates the object, which Show
 * activates again.
 */
#include "game/core/feedbacks/Announcer.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/tasks/Routine.h"
#include "engine/ui/MeshEffects.h"
#include "engine/ui/Text.h"
#include "framework/extensions/Chance.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/localization/LocalizedTextModule.h"

namespace game {

namespace Tweens = engine::Tweens;
using engine::Vector2;

static constexpr float praiseTime = 0.8f;
static constexpr float popUpTime = 0.4f;

void Announcer::Awake() {
    _text->SetAlpha(0);
    if (!_outline) return;
    // The width set up in the scene is read before the outline is collapsed to zero; Show grows
    // the outline back to it.
    _outlineWidth = _outline->Distance().x;
    _outline->SetAlpha(0);
    _outline->SetDistance({});
}

void Announcer::Show(const Phrase& phrase, float seconds, std::optional<engine::Color> outline) {
    Owner().SetActive(true);
    // Drops the previous message's pending Hide, which would otherwise cut this one short.
    StopRoutines(this);
    Tweens::Kill(*_text);
    _localizedText->SetInactiveServiceText(phrase.InactiveServiceText.empty() ? phrase.Key
                                                                              : phrase.InactiveServiceText);
    _localizedText->SetKey(phrase.Key, true);

    _text->GetTransform().SetLocalScale(engine::Vector3::One);
    ui::TweenExtensions::ShowBounce(*_text, popUpTime, 1.2f);
    if (_outline) {
        // Starts transparent, so that ChangeOutline can fade the new colour in.
        _outline->SetColor(outline.value_or(_goodOutlineColor).WithAlpha(0));
        ChangeOutline(1, _outlineWidth, engine::Ease::InQuad, 0.1f);
    }
    // The pop-up time comes on top: 0.8 seconds of praise hides after 1.2. UntilHidden is
    // negative, so it sets no timer.
    if (seconds > 0) Delayed(this, seconds + popUpTime, [this] { Hide(); });
}

void Announcer::Hide() {
    Tweens::Kill(*_text);
    ui::TweenExtensions::HideBounce(*_text, 0.2f).Scale.OnComplete(this, [this] { Owner().SetActive(false); });
    if (_outline) ChangeOutline(0, 0, engine::Ease::OutQuad, 0);
}

void Announcer::ChangeOutline(float alpha, float width, engine::Ease ease, float delay) {
    Tweens::Kill(*_outline);
    // The outline serves as the tweens' id, so the Kill above can find them at the next change.
    const auto start = [&](engine::Tween tween) { tween.SetEase(ease).SetDelay(delay).SetUnscaled().SetId(*_outline); };
    using engine::Outline;
    start(Tweens::To<&Outline::Alpha, &Outline::SetAlpha>(*_outline, alpha, 0.2f));
    start(Tweens::To<&Outline::Distance, &Outline::SetDistance>(*_outline, Vector2{width, width}, 0.2f));
}

// Returns a reference into the list, so the list must outlive its use.
const Announcer::Phrase& Announcer::AnyOf(const std::vector<Phrase>& phrases) {
    if (phrases.empty()) throw engine::InvalidOperation("There is nothing to announce.");
    return framework::GetRandom(phrases);
}

void Announcer::ShowGood() { Show(AnyOf(_good), praiseTime, _goodOutlineColor); }
void Announcer::ShowGoodInfinite() { Show(AnyOf(_good), UntilHidden, _goodOutlineColor); }
void Announcer::ShowBad() { Show(AnyOf(_bad), praiseTime, _badOutlineColor); }

REGISTER_TYPE(Announcer)

}  // namespace game
