/*
 * Keeps one table from script id to the entry that creates the script. It is filled with the
 * game's own classes on first use, and lookups, additions and clearing all work on that same
 * table. An id that is taken is passed over while the table is being built, but is an error when
 * it is added later.
 */
#include "meta/home/actions/MapActionScriptsRepository.h"

#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/core/TypeNames.h"
#include "meta/home/actions/steps/R01_OpenZone.h"
#include "meta/home/actions/steps/RemoveOldStuffAction.h"
#include "meta/home/actions/steps/RepairObjectAction.h"
#include "meta/home/actions/story/H02_CatPurchasing.h"
#include "meta/home/actions/story/H02_ForcePlayButtonTutorial.h"
#include "meta/home/actions/story/H02_PartnerArrival.h"
#include "meta/home/actions/story/H02_PinProposals.h"
#include "meta/home/actions/story/H02_R01_OpenZone.h"
#include "meta/home/actions/story/H02_R01_WaitForFirstLevelComplete.h"

namespace home::MapActionScriptsRepository {
namespace {

/// A script's id is its class name. Of two classes with the same name the first wins.
template <class... Scripts>
EntityMap TableOf() {
    EntityMap table;
    const auto add = [&table](std::shared_ptr<const IMapActionScriptEntity> entity) {
        // `emplace` leaves an existing entry alone, and the fold below adds the classes in list
        // order, which is why the first one wins.
        table.emplace(entity->Id(), entity);
    };
    (add(std::make_shared<ClassActionEntity<Scripts>>(engine::SimpleTypeName(typeid(Scripts)))), ...);
    return table;
}

EntityMap BuildActionsRepository() {
    return TableOf<RemoveOldStuffAction, RepairObjectAction, R01_OpenZone, H02_R01_OpenZone,
                   H02_R01_WaitForFirstLevelComplete, H02_CatPinProposal, H02_CatPurchasing,
                   H02_ForcePlayButtonTutorial, H02_PartnerArrival, H02_PartnerPinProposal>();
}

// A local static is built on the first call, so the table does not depend on the order in which
// source files are initialized.
EntityMap& Table() {
    static engine::StaticState<EntityMap> table(BuildActionsRepository);
    return *table;
}

}  // namespace

const EntityMap& Entities() { return Table(); }

// The table keeps ownership, so the pointer must not be used after `Clear`.
const IMapActionScriptEntity* GetEntityOrDefault(const std::string& id) {
    const auto found = Table().find(id);
    return found == Table().end() ? nullptr : found->second.get();
}

void AddEntity(std::shared_ptr<const IMapActionScriptEntity> entity) {
    // `emplace` gets a copy of the pointer, so `entity` can still be read for the message when the
    // insertion fails.
    if (!Table().emplace(entity->Id(), entity).second)
        throw engine::ArgumentError("A map action script with the id '" + entity->Id() + "' exists already.", "entity");
}

void Clear() { Table().clear(); }

}  // namespace home::MapActionScriptsRepository
