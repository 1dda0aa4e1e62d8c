#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/core/TypeNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/maths/Color.h"
#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>
#include <utility>

namespace devconsole {

class ConsoleView;
class ToolbarToggleButton;

/// The console's own content. All of it lies in folders called `ResourcesRoot`, which a player's build leaves out.
class InternalResources final : public engine::AssetObject {
public:
    static constexpr std::string_view ResourcesRoot = "Talvor.DevConsole";

    engine::Asset<devconsole::ConsoleView> ConsoleView;
    engine::Asset<ToolbarToggleButton> DashboardToolbarToggle;
    engine::Asset<engine::Sprite> InfoIcon, WarningIcon, ErrorIcon;
    engine::Color InfoIconColor, WarningIconColor, ErrorIconColor;

    static InternalResources& Instance();
    /// False in content that was packed for players.
    static bool Exist();

    /// Throws FileNotFound when the resource is missing.
    template <class T>
    static engine::Asset<T> Load(std::string_view path) {
        const std::string fullPath = std::string(ResourcesRoot).append("/").append(path);
        engine::Asset<T> resource = engine::Resources::Load<T>(fullPath);
        if (!resource) throw engine::FileNotFound(fullPath);
        return resource;
    }

    /// Clones a template. Without a name the clone is called like its type.
    template <class T>
    static T& CreateFromResource(std::string_view path, std::string name = {}) {
        T& clone = engine::Clone(*Load<T>(path));
        clone.SetName(name.empty() ? engine::SimpleTypeName(typeid(T)) : std::move(name));
        return clone;
    }

    FIELDS(InternalResources, ConsoleView, DashboardToolbarToggle, InfoIcon, WarningIcon, ErrorIcon, InfoIconColor,
           WarningIconColor, ErrorIconColor)
};

}  // namespace devconsole
