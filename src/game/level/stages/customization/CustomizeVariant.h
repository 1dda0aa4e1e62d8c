#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class Renderer;
}

namespace game {

class CustomizePanelItem;

enum class CustomizeType { ReplaceMaterial, ReplaceObject };
ENUM_NAMES(CustomizeType, ReplaceMaterial, ReplaceObject)

/// One look of a customizable object or furniture box, and the 3D icon that shows it in the panel.
class CustomizeVariant final : public engine::Component {
public:
    static constexpr bool OnePerObject = true;

    /// Whether the variant applies its materials to the content, or replaces the content.
    CustomizeType Type = CustomizeType::ReplaceObject;
    /// Optional. Without it, a material variant is its own icon, and an object variant copies its meshes.
    engine::Ref<engine::Transform> Icon;
    int IconIdx = 0;

    /// Takes or makes the icon, and hides it.
    void Init();
    void ApplyTo(engine::SceneObject* content);
    void NotApply();

    /// Moves the icon into the cell, turned as it is now and scaled to fit.
    void ShowVariantIconUI(const CustomizePanelItem& cell);
    void HideVariantIconUI();

private:
    void CreateUIIcon();

    engine::Ref<engine::Transform> _iconParrent;
    std::vector<engine::Ref<engine::Renderer>> _allRenderers;
    std::vector<int> _allRenderersLayers;
    engine::Vector3 _savedLocalScale, _savedPosition;
    engine::Quaternion _savedRotation;
    bool _isInCell = false;

    FIELDS(CustomizeVariant, Type, Icon)
};

}  // namespace game
