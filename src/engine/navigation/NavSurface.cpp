#include "engine/navigation/NavSurface.h"

#include "engine/data/Types.h"
#include "engine/navigation/NavMesh.h"
#include "engine/scene/WorkingList.h"

namespace engine {

// Builds the mesh in the frame in which the scene loads, instead of at the first walk.
void NavSurface::Start() { NavMesh::Now(); }

void NavSurface::OnPresenceChanged() { WorkingList<NavSurface>::Note(*this); }
void NavLink::OnPresenceChanged() { WorkingList<NavLink>::Note(*this); }
void NavObstacle::OnPresenceChanged() { WorkingList<NavObstacle>::Note(*this); }

REGISTER_TYPE(NavSurface)
REGISTER_TYPE(NavLink)
REGISTER_TYPE(NavObstacle)

}  // namespace engine
