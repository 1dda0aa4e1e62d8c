#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class MeshFilter;
class Renderer;
}  // namespace engine

namespace home {

class HomeData;
class HomeMap;
class MapObjectSkinIcon;
class SkinnedMapObject;

/// One look of a skinned map object. It is made of its own scene object, or of a list of part objects.
class MapObjectSkin final : public engine::Component {
public:
    void Initialize(HomeMap& map, SkinnedMapObject& owner);

    /// "zone/object/skin".
    const std::string& Id() const { return _id; }
    /// Null before Initialize.
    SkinnedMapObject* MapObject() const;
    bool IsDefault() const { return _isDefault; }
    /// Won in a special event, never sold.
    bool IsSpecialEventSkin() const { return _isSpecialEventSkin; }
    /// The shop may offer it: always, unless it is an event skin that the player hasn't won.
    bool IsAvailable() const;
    bool IsPurchased() const;
    /// Records the ownership and writes the save file at once.
    void SetSkinPurchased();

    bool IsVisible() const { return Owner().IsActive(); }  ///< unused
    /// Animated, it appears with a short pop.
    void Show(bool animated) { SwitchState(true, animated); }
    void Hide() { SwitchState(false, false); }
    void SwitchState(bool state, bool animated);
    /// Ends a pop, and restores the scale.
    void KillTweens();

    /// Null when the icon is the look itself.
    MapObjectSkinIcon* Icon() const;
    /// For the shop's copy of a skin: shows what the icon consists of.
    void ShowIcon();

    bool IsSelfContained() const { return _objects.empty(); }
    /// The part objects, or the skin's own object.
    std::vector<engine::SceneObject*> Parts() const;
    /// Without those of particle systems.
    std::vector<engine::Renderer*> GetRenderers(bool includeInactive) const;
    std::vector<engine::MeshFilter*> GetMeshFilters(bool includeInactive) const;  ///< unused
    engine::Bounds CalculateWorldBounds() const;

private:
    std::string _id;  ///< empty: the object's id, a slash and the name of the skin's scene object
    bool _isDefault = false;
    bool _isSpecialEventSkin = false;
    bool _isAnimatedSwitchDisabled = false;
    std::vector<engine::Ref<engine::SceneObject>> _objects;

    engine::Ref<SkinnedMapObject> _mapObject;
    std::shared_ptr<HomeData> _data;
    engine::Vector3 _defaultScale = engine::Vector3::One;

    FIELDS(MapObjectSkin, _id, _isDefault, _isSpecialEventSkin, _isAnimatedSwitchDisabled, _objects)
};

}  // namespace home
