#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace game {

/// Base of the HUD's buttons that advertise a product. The button stays hidden until the publisher and the store are
/// ready and the player is past the rating prompt. It is updated whenever a subscription begins or ends.
class OfferButtonController : public engine::Component {
public:
    void UpdateView();

protected:
    void OnEnable() override { UpdateView(); }
    void Update() override;

    /// Runs once, when the wait is over.
    virtual void OnReady() {}
    virtual bool IsOffered() const = 0;

private:
    engine::Ref<engine::SceneObject> _container;
    bool _isReady = false;

    FIELDS(OfferButtonController, _container)
};

}  // namespace game
