#pragma once

#include "engine/core/Event.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "game/level/stages/data/ILevelObjectID.h"
#include "game/level/stages/data/ISaveable.h"

#include <string>

namespace game {

class Pin;

/// Base of the parts of a room that the player restyles by tapping their pin, which is the first one below the object.
class AbstractCustomizableObject : public engine::Component, public ISaveable, public ILevelObjectID {
public:
    engine::Event<AbstractCustomizableObject&> OnStartCustomize;  ///< its pin was tapped
    engine::Event<AbstractCustomizableObject&> OnEndCustomize;    ///< its panel has closed

    virtual bool WasCustomized() const = 0;

    /// Null if the scene lacks the pin, which is an authoring error.
    game::Pin* Pin() const;
    void ShowPin(float delay);
    void HidePin();
    void HidePinWithAnimation();
    void RaiseShouldSaveEvent() { ShouldSave(*this); }

    const std::string& ID() const override { return _id; }
    void InitID() override { _id = Owner().Path(); }
    engine::Transform& LevelObjectTransform() const override { return GetTransform(); }
    void RemoveFromSaveData(LevelData&) override {}
    bool SaveDataIsValid(const LevelData&, const LevelObjects&) const override { return true; }

protected:
    void Awake() override;
    virtual void PinOnClicked() { OnStartCustomize(*this); }

private:
    engine::Ref<game::Pin> _pin;
    engine::Vector3 _pinPosition;  ///< its authored position
    std::string _id;
};

}  // namespace game
