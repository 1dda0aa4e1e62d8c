/*
 * `Awake` decides once whether the button applies and hooks up its click; `Revoke` undoes both
 * before it calls the publisher, so one showing yields one withdrawal.
 */
#include "game/economy/ads/RevokeGdprConsentButtonModule.h"

#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/Publisher.h"

namespace game {

REGISTER_TYPE(RevokeGdprConsentButtonModule)

void RevokeGdprConsentButtonModule::Awake() {
    TryAssignMainComponent();
    // An unknown answer counts as no, so the button then stays hidden.
    const bool applies = engine::Publisher::Current().NeedsConsent().value_or(false);
    if (applies && Button()) Button()->Clicked.Add(this, &RevokeGdprConsentButtonModule::Revoke);
    SetVisible(applies);
}

void RevokeGdprConsentButtonModule::Revoke() {
    Button()->Clicked.Remove(this, &RevokeGdprConsentButtonModule::Revoke);
    SetVisible(false);
    engine::Publisher::Current().RevokeConsent();
}

void RevokeGdprConsentButtonModule::SetVisible(bool visible) {
    Owner().SetActive(visible);
    if (_buttonHolder) _buttonHolder->SetActive(visible);
}

}  // namespace game
