#pragma once

#include "engine/scene/Component.h"

namespace game {

class Stuff;

/// Gives an item an extra ability, such as hanging, falling or stacking. It is a component on the item's object.
class AbstractStuffExtension : public engine::Component {
public:
    static constexpr bool OnePerObject = true;

    /// Called by the item during its own Init.
    virtual void Init(Stuff& baseStuff) { _baseStuff = &baseStuff; }
    virtual void JustShown() {}  ///< it has popped out of its box
    virtual void SnappedForTheFirstTime() {}
    virtual bool IsBaseStuffValid() const { return true; }  ///< unused

    Stuff& BaseStuff() const { return *_baseStuff; }

protected:
    bool HasBaseStuff() const { return static_cast<bool>(_baseStuff); }

private:
    engine::Ref<Stuff> _baseStuff;
};

}  // namespace game
