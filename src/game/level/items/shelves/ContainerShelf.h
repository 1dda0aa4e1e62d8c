#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "framework/extensions/HashedString.h"
#include "game/level/items/shelves/AbstractShelf.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace engine {
class ParticleSystem;
}

namespace game {

/// A place made of slots: a dish rack, a cutlery tray. Each slot is a child with a mesh, and takes items with the same
/// mesh. Slots form groups, whose items must match for full quality.
class ContainerShelf final : public AbstractShelf {
public:
    struct Content {
        framework::HashedString meshNameHash;
        engine::Ref<engine::Transform> transfrom;
        engine::Ref<Stuff> currentStuff;
        bool IsStuffPositionValid = true;

        bool IsFree() const { return !currentStuff; }
        bool IsValidForStuff(const Stuff& stuff, bool checkScale) const;

        FIELDS(Content, meshNameHash, transfrom)
    };
    /// What the items of a group have to have in common.
    enum class QualityType { SameMesh = 0, SameMaterial = 1, ExactPlaces = 2, SameNamePrefix = 3 };
    struct QualityGroup {
        std::vector<engine::Ref<engine::Transform>> transforms;
        QualityType type = QualityType::SameMesh;
        bool AllGroupValidationMode = false;  ///< valid only when full, with all items matching

        FIELDS(QualityGroup, transforms, type, AllGroupValidationMode)
    };

    int StuffCountToPlayFx = -1;   ///< filled slots; below 0: all of them
    int StuffIdxToPlayFx = -1;     ///< or this one
    bool AllowUserChoice = false;  ///< any free slot will do
    bool RespectContentScale = false;
    bool UserCanDragContent = false;  ///< items can be taken out of their slots again

    bool IsContainerShelf() const override { return true; }
    std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) override;
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult& snap, Stuff& stuff) override;
    void FreeCells(const SnapResult& snap, Stuff& stuff) override;
    bool CanReceiveStuff(Stuff& stuff) override;
    bool IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) override;
    bool ContainsArea(const CellsArea& area) const override;

    // Slots are identified by their index in the list; -1 means none.
    const std::vector<Content>& Contents() const { return contents; }  ///< for tests
    /// A slot with the item's mesh, a free one if possible.
    int GetContentForStuff(const Stuff& stuff) const;
    /// The free slot that is closest on the screen: a finger that aims at a slot hits the front of the rack.
    int GetClosestFreeContent(const engine::Vector3& position) const { return GetClosest(position, true); }
    int GetClosestContent(const engine::Vector3& position) const { return GetClosest(position, false); }  ///< unused
    int FindContentForStuff(const Stuff& stuff) const;
    int FindContentSlot(const engine::Ref<engine::Transform>& place) const;
    bool ContainsInAllowedMeshes(const framework::HashedString& meshName) const;

    // For the sorting of whole groups.
    bool IsCompleted() const;
    /// Whether the item's group is full, and all of its items are valid.
    bool StuffGroupIsCompleteAndValid(const Stuff& stuff) const;
    const QualityGroup* FindQualityGroup(const Content& slot) const;
    const QualityGroup* FindFreeQualityGroup(int size, QualityType type) const;
    std::optional<SnapResult> GetSnappingResult(Stuff& stuff, const QualityGroup& group);

protected:
    void Awake() override;

private:
    void FillShelfContent();
    int GetClosest(const engine::Vector3& position, bool onlyFree) const;
    std::optional<SnapResult> SnapTo(int slot, Stuff& stuff);
    void RecalculateValidStates();
    void PlayFxIfFilled();

    std::vector<Content> contents;
    std::vector<QualityGroup> qualtyGroups;
    std::vector<framework::HashedString> allowMeshes;  ///< accepted in addition to the slots' own meshes
    engine::Ref<engine::ParticleSystem> FX;
    bool _shouldRecalculateValidStates = true;

    FIELDS(ContainerShelf, contents, qualtyGroups, FX, StuffCountToPlayFx, StuffIdxToPlayFx, AllowUserChoice,
           RespectContentScale, allowMeshes, UserCanDragContent)
};
ENUM_NAMES(ContainerShelf::QualityType, SameMesh, SameMaterial, ExactPlaces, SameNamePrefix)

}  // namespace game
