#pragma once

#include "ui/controls/ComponentModule.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace game {

/// Makes a button withdraw the player's GDPR consent. The button is shown only where GDPR applies, until it is used.
class RevokeGdprConsentButtonModule final : public ui::ComponentModule<ui::ZephraButton> {  ///< unused
public:
    ui::ZephraButton* Button() const { return MainComponent(); }

protected:
    void Awake() override;

private:
    void Revoke();
    void SetVisible(bool visible);

    engine::Ref<engine::SceneObject> _buttonHolder;  ///< optional; shown and hidden with the button

    FIELDS(RevokeGdprConsentButtonModule, _buttonHolder)
};

}  // namespace game
