#pragma once

#include "engine/core/Object.h"
#include "meta/home/data/Conversation.h"

#include <functional>
#include <vector>

namespace engine {
class Transform;
}
namespace city {
class NavigationController;
}

namespace home {

class CharacterPinsController;
class ConversationsController;
class HomeMap;
class MapObject;
class MapObjectModifier;
class MapProgressBar;
class MapZone;
class RepairObjectController;
class SkinnedMapObject;

/// The context that the host passes to every script.
struct BaseMapActionScriptContext {
    engine::Ref<HomeMap> Map;
    engine::Ref<MapProgressBar> ProgressBar;
    engine::Ref<engine::Transform> ActionsRootObject;  ///< parent of the objects that a script creates
    engine::Ref<city::NavigationController> NavigationController;
    engine::Ref<home::ConversationsController> ConversationsController;
    std::vector<Conversation> Conversations;  ///< of this step; a copy, as remote config can replace the settings
    std::function<bool(MapZone&)> OpenZone;   ///< asks the host to open a zone
};

struct OpenZoneActionContext : BaseMapActionScriptContext {
    engine::Ref<home::MapZone> MapZone;
};

struct ProgressionStepActionContext : BaseMapActionScriptContext {
    engine::Ref<home::MapZone> MapZone;      ///< null for a main step without an object
    engine::Ref<home::MapObject> MapObject;  ///< null for a step without an object
    engine::Ref<home::MapObjectModifier> MapObjectModifier;
    bool StartedByUser = false;  ///< the player tapped the object's pin
    engine::Ref<home::RepairObjectController> RepairObjectController;
    engine::Ref<home::CharacterPinsController> CharacterPinsController;
};

struct PurchaseObjectActionContext : BaseMapActionScriptContext {
    engine::Ref<SkinnedMapObject> MapObject;
    engine::Ref<home::MapObjectModifier> MapObjectModifier;
    engine::Ref<home::CharacterPinsController> CharacterPinsController;
};

}  // namespace home
