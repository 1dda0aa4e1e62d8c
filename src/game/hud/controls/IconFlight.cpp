/*
 * Plays a burst of icons that fly to a target one by one. `Play` takes all icons from the pool
 * first, then `Launch` builds the timeline of each with a growing wait. Every arrival returns its
 * icon to the pool, and the last one lowers the counter and ends the flight.
 */
#include "game/hud/controls/IconFlight.h"

#include "engine/maths/Numbers.h"
#include "engine/maths/Random.h"
#include "engine/scene/Transform.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "game/hud/controls/ParticlesPools.h"
#include "ui/animation/TweenExtensions.h"

#include <cmath>
#include <vector>

namespace game {

using engine::Ease;
using engine::Sequence;
using engine::Vector3;
namespace Tweens = engine::Tweens;

namespace {

constexpr float burstTime = 0.2f;
constexpr float flyTime = 0.7f;
constexpr float fadeTime = 0.1f;
// The gap between two icons: the one at index 10 waits 0.3 seconds and arrives after 0.2 + 0.3 +
// 0.7 = 1.2.
constexpr float interval = 0.03f;

/// Returns the timeline, which ends with the icon's arrival.
Sequence Launch(engine::Image& icon, const IconFlight& flight, float wait) {
    engine::Transform& place = icon.GetTransform();
    const float radius = engine::Random::Float(30, 150);
    const float angle = engine::Random::Float(0, 2 * engine::Pi);
    const Vector3 burst = Vector3{std::sin(angle), std::cos(angle), 0} * radius;

    // The arc starts where the transform is when the tween is made.
    place.SetPosition(flight.SourcePosition + burst);
    // Icons that burst to the right bend the opposite way to the others, which spreads the swarm.
    engine::Tween arc = ui::TweenExtensions::FlyTo(place, *flight.TargetPosition, flyTime, burst.x > 0 ? -1 : 1);
    place.SetPosition(flight.SourcePosition);

    icon.SetColor(engine::Color::White.WithAlpha(0));
    // Fading out begins at 0.85 seconds plus the wait, so an icon is already half faded when it
    // arrives at 0.9 plus the wait.
    Sequence::New()
        .Append(Tweens::Fade(icon, 1, fadeTime))
        .Wait(wait + 0.75f)
        .Append(Tweens::Fade(icon, 0, fadeTime))
        .SetUnscaled()
        .SetId(icon);

    const float scale = engine::Random::Float(flight.StartingScaleMin, flight.StartingScaleMax);
    // The icon grows to full size during the flight only, ending with its arrival. A scale within
    // 0.01 of 1 isn't worth a tween.
    if (std::abs(scale - 1) > 0.01f) {
        place.SetLocalScale(Vector3::One * scale);
        Tweens::Scale(place, 1, flyTime).SetEase(Ease::InSine).SetDelay(burstTime + wait).SetUnscaled().SetId(icon);
    }

    return Sequence::New()
        .Append(Tweens::Position(place, flight.SourcePosition + burst, burstTime).SetEase(Ease::OutExpo))
        .Wait(wait)
        .Append(arc.SetEase(Ease::InOutQuad))
        .SetUnscaled()
        .SetId(icon);
}

}  // namespace

int IconFlight::GetParticlesCountFor(int amount, int amountPerIcon) {
    // With 10 per icon, 14 gives 14, 100 gives 10 raised to 15, and 500 gives 50 cut to 30. Zero
    // and negative amounts come back unchanged, and `Play` then launches nothing.
    return amount < 15 ? amount : engine::Clamp(amount / amountPerIcon, 15, 30);
}

void IconFlight::Play(const std::shared_ptr<IParticlesPool>& pool) const {
    std::vector<engine::Image*> icons;
    while (IsValid() && std::ssize(icons) < ParticlesCount) {
        engine::Image* icon = pool->Get(*Parent);
        // A pool that runs out early shortens the flight; the last icon it gave counts as the last
        // arrival.
        if (!icon) break;
        icons.push_back(icon);
    }
    // `SetOnTop` hasn't been called yet, so there is nothing to lower.
    if (icons.empty()) {
        if (Callback) Callback();
        return;
    }

    if (SetOnTop) SetOnTop(true);
    // The icons land long after this call, when the caller's `IconFlight` may be gone, so the
    // callbacks share a copy.
    const auto flight = std::make_shared<const IconFlight>(*this);
    for (std::size_t i = 0; i < icons.size(); ++i) {
        engine::Image* icon = icons[i];
        Launch(*icon, *this, static_cast<float>(i) * interval)
            .OnComplete(icon, [flight, pool, icon, isFirst = i == 0, isLast = i + 1 == icons.size()] {
                if (isFirst && flight->FirstHitCallback) flight->FirstHitCallback();
                // The fade is still running at this point and must not touch an icon that has been
                // returned.
                Tweens::Kill(icon);
                pool->Return(*icon);
                if (flight->FlyEndRepeatFx) flight->FlyEndRepeatFx();
                if (!isLast) return;
                if (flight->SetOnTop) flight->SetOnTop(false);
                if (flight->Callback) flight->Callback();
            });
    }
}

}  // namespace game
