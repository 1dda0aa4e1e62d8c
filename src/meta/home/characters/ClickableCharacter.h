/*
 * Passes a click from the input interface on to whoever listens to its event; pressing and
 * releasing alone do nothing.
 */
#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/level/items/input/TouchInterfaces.h"

namespace home {

/// Reports taps on a character's collider.
class ClickableCharacter final : public engine::Component, public game::IClickable {  ///< unused
public:
    // Carries no arguments, so a listener on several characters must remember itself which one it
    // subscribed to.
    engine::Event<> Clicked;

    void OnPointerDown(engine::Vector2 /*screenPosition*/) override {}
    void OnPointerUp(engine::Vector2 /*screenPosition*/) override {}
    void OnClick(engine::Vector2 /*screenPosition*/) override { Clicked(); }
    bool CanBeClicked() const override { return true; }
    engine::Transform& ClickableTransform() const override { return GetTransform(); }

private:
    FIELDS(ClickableCharacter)
};

}  // namespace home
