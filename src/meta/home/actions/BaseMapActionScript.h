#pragma once

#include "engine/maths/Quaternion.h"
#include "engine/tween/Tween.h"
#include "meta/home/actions/IMapActionScript.h"
#include "meta/home/actions/MapActionScriptContext.h"
#include "meta/home/data/HomeData.h"

#include <functional>
#include <optional>
#include <string>

namespace engine {
class Component;
class SceneObject;
}  // namespace engine
namespace city {
class CustomerController;
class INavMeshCharacter;
}  // namespace city

namespace home {

class MapCharactersController;
class MapPoint;

/// Base of the game's map action scripts: keeps the context and the saved record, and offers the moves that scenes are
/// written with. Destroying a script stops the camera from following anybody.
class BaseMapActionScript : public virtual IMapActionScript {
public:
    BaseMapActionScript() = default;
    BaseMapActionScript(const BaseMapActionScript&) = delete;
    BaseMapActionScript& operator=(const BaseMapActionScript&) = delete;
    ~BaseMapActionScript() override;

    bool IsComplete() const override { return _isComplete; }
    /// The key of the saved record; empty: the script keeps none.
    virtual std::string DataKey() const = 0;

protected:
    using Character = engine::Ref<city::INavMeshCharacter>;

    /// Reads the saved completion, so `DataKey` must be final by now.
    void Initialize(BaseMapActionScriptContext context);

    // The context.
    HomeMap& Map() const;
    MapProgressBar& ProgressBar() const;
    city::NavigationController& NavigationController() const;
    MapCharactersController& Characters() const;
    city::CustomerController& Player() const;
    /// Null until the partner has arrived.
    city::CustomerController* Partner() const;
    bool OpenZone(MapZone& zone) const { return _context.OpenZone(zone); }  ///< unused

    // The saved record. It reaches the file with the game's next save.
    void SetComplete(bool complete);
    bool HasStage() const { return Record().Stage.has_value(); }
    int Stage() const { return Record().Stage.value_or(0); }  ///< unused
    void SetStage(int stage);
    bool HasLevel() const { return Record().Level.has_value(); }
    int Level() const { return Record().Level.value_or(0); }
    void SetLevel(int level);
    void RemoveData();  ///< unused

    // Conversations. One that the step's settings lack is skipped.
    bool HasConversation(const std::string& id) const;
    engine::Routine ShowConversation(std::string id, bool changeZoom = true);

    // Characters. A walk first ends what the character was doing on its own; speed 0 is the character's own.
    engine::Routine MoveCharacter(Character character, engine::Vector3 point, float speed = 0);
    engine::Routine MoveCharacterAndRotate(Character character, engine::Vector3 point, engine::Quaternion rotation,
                                           float speed = 0);
    /// Empty without a character or a point.
    engine::Routine MoveCharacterAndRotate(Character character, const MapPoint* point, float speed = 0);
    /// The player and the partner, if there is one, side by side.
    engine::Routine MoveCharactersAndRotate(const MapPoint* playerPoint, const MapPoint* partnerPoint);
    /// Like `MoveCharactersAndRotate`; the camera follows unless the player is there already.
    engine::Routine WalkCharactersToObject(const MapPoint* playerPoint, const MapPoint* partnerPoint);
    void StopCharacterMovement(city::INavMeshCharacter& character) const;  ///< unused
    void SetCharacterPosition(city::INavMeshCharacter& character, const engine::Vector3& point) const;
    void SetCharacterPositionAndRotation(city::INavMeshCharacter& character, const MapPoint& point) const;
    /// Plays the reaction clip of the player and the partner, and then returns them to idle.
    void PlayCharactersReaction() const;

    // The camera.
    void FocusOn(const MapObject& object) const;

    // Experience.
    /// Stars fly from `effectStart`, a point of the map, into the bar.
    engine::Routine IncreaseExperiencePoints(int value, std::optional<engine::Vector3> effectStart = {});
    /// Does nothing on the first point of a level.
    engine::Routine FillToTheNextLevel();

    // Other objects.
    /// A copy of a template below the context's root; null when there is no such template.
    engine::SceneObject* CreateObjectFromResource(const std::string& path) const;  ///< unused
    /// In a straight line; `speed` is in units per second and positive.
    static engine::Routine MoveObject(engine::Ref<engine::Transform> transform, engine::Vector3 point,
                                      float speed);  ///< unused
    /// Waits frame by frame, so it also waits inside `WaitForRoutines`.
    static engine::Routine WaitForTween(engine::Tween tween);  ///< unused
    /// Opens a panel through `show`, and waits until the panel has told `paid` whether the player paid.
    static engine::Routine WaitForPanel(std::function<void(std::function<void(bool)>)> show,
                                        std::reference_wrapper<bool> paid);

private:
    MapActionScriptData Record() const;

    BaseMapActionScriptContext _context;
    std::optional<DataRef<MapActionScriptData>> _data;
    bool _isComplete = false;
};

}  // namespace home
