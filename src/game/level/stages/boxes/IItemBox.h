#pragma once

namespace game {

class Stuff;

/// A box that items come out of.
class IItemBox {
public:
    virtual ~IItemBox() = default;
    /// Takes the item out without any show, for one that is put where it stood before.
    virtual void GiveOut(Stuff& stuff) = 0;
};

}  // namespace game
