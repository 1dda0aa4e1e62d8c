#pragma once

#include "engine/scene/Component.h"

namespace game {

class Stuff;

/// Gives a level item an ability of its own: to hang, to fall, to be stacked. It stands beside the item on the same
/// object.
class AbstractStuffExtension : public engine::Component {
public:
    static constexpr bool OnePerObject = true;

    /// The item sets itself up and asks each of its extensions to do the same.
    virtual void Init(Stuff& baseStuff) { _baseStuff = &baseStuff; }
    virtual void JustShown() {}  ///< it has popped out of its box
    virtual void SnappedForTheFirstTime() {}
    virtual bool IsBaseStuffValid() const { return true; }

    Stuff& BaseStuff() const { return *_baseStuff; }

protected:
    bool HasBaseStuff() const { return static_cast<bool>(_baseStuff); }

private:
    engine::Ref<Stuff> _baseStuff;
};

}  // namespace game
