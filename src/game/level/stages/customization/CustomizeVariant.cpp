/*
 * Applies one variant to an object and lends its icon to a panel cell. Init settles which object
 * serves as the icon and gathers its renderers; ShowVariantIconUI then moves that icon into the
 * cell, and HideVariantIconUI puts it back. The place, scale and layers saved on showing are what
 * hiding restores, so the two calls must alternate, which _isInCell enforces.
 */
#include "game/level/stages/customization/CustomizeVariant.h"

#include "engine/data/Types.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "game/level/items/shelves/ContainerShelf.h"
#include "game/level/stages/customization/CustomizePanelItem.h"

#include <algorithm>

namespace game {

using engine::SceneObject;

/// Copies what is seen of an object and its children, without any behaviour. Shelves are invisible surfaces and are
/// left out, apart from racks.
static SceneObject& CopyMeshes(const SceneObject& source, SceneObject& parent) {
    SceneObject& copy = SceneObject::New(source.Name(), parent);
    copy.GetTransform().CopyPlace(source.GetTransform());
    const auto* filter = source.Get<engine::MeshFilter>();
    const auto* renderer = source.Get<engine::MeshRenderer>();
    // An object without a visible mesh still gets an empty copy, so that its children keep their
    // place in the hierarchy.
    if (filter && renderer && renderer->IsEnabled()) {
        copy.Add<engine::MeshFilter>().SharedMesh = filter->SharedMesh;
        copy.Add<engine::MeshRenderer>().Materials = renderer->Materials;
    }
    for (const engine::Transform* child : source.GetTransform().Children())
        if (child->Owner().IsActive() && (!child->Get<IShelf>() || child->Get<ContainerShelf>()))
            CopyMeshes(child->Owner(), copy);
    return copy;
}

void CustomizeVariant::CreateUIIcon() {
    // The copy is a sibling of the variant, so switching the variant off in NotApply does not
    // affect it.
    Icon = &CopyMeshes(Owner(), *Owner().Parent()).GetTransform();
    Icon->SetName(Name() + "_icon");
}

void CustomizeVariant::Init() {
    // An icon that is already set wins; otherwise a material variant serves as its own icon, and
    // an object variant gets a copy.
    if (!Icon && Type == CustomizeType::ReplaceMaterial) Icon = &GetTransform();
    if (!Icon) CreateUIIcon();
    _iconParrent = Icon->Parent();
    Icon->Owner().SetActive(true);
    _allRenderers.clear();
    for (auto* renderer : Icon->Owner().AllBelow<engine::Renderer>(true))
        if (renderer->Owner().IsActive()) _allRenderers.emplace_back(renderer);
    // The icon stays hidden until a cell shows it. A material variant may be hidden along with it,
    // but ApplyTo only reads its materials.
    Icon->Owner().SetActive(false);
}

void CustomizeVariant::ApplyTo(SceneObject* content) {
    if (Type == CustomizeType::ReplaceObject) {
        if (content) content->SetActive(false);
        Owner().SetActive(true);
        return;
    }
    // Only the node's own renderer is repainted, not those below it. Null content, or a missing
    // renderer on either side, changes nothing.
    const auto* own = Get<engine::MeshRenderer>();
    if (auto* target = content ? content->Get<engine::MeshRenderer>() : nullptr; target && own)
        target->Materials = own->Materials;
}

void CustomizeVariant::NotApply() {
    // Materials need no undoing, as the next material variant overwrites them.
    if (Type == CustomizeType::ReplaceObject) Owner().SetActive(false);
}

void CustomizeVariant::ShowVariantIconUI(const CustomizePanelItem& cell) {
    // A second call would save the pose inside the cell as the original one.
    if (!Icon || std::exchange(_isInCell, true)) return;
    _savedLocalScale = Icon->LocalScale();
    _savedRotation = Icon->Rotation();
    _savedPosition = Icon->Position();

    engine::Bounds bounds;
    _allRenderersLayers.clear();
    for (const auto& renderer : _allRenderers) {
        bounds.Join(renderer->Bounds());
        // Layers are stored in the order of _allRenderers, because hiding matches them by index.
        _allRenderersLayers.push_back(renderer->Owner().Layer());
        renderer->Owner().SetLayer(engine::Layer::UI);
    }
    const float extent = std::max(bounds.Size.x, bounds.Size.y);
    // Bounds of 2 by 4 in a cell with a content size of 90 give 90 / 4 = 22.5. Depth is ignored,
    // and empty bounds keep the scale.
    const float factor = extent > 0 ? cell.ContentSize() / extent : 1;

    // Set in the cell's own space, because the cell may be scaled to zero right now.
    const engine::Vector3 scale = Icon->Scale();
    Icon->SetParent(&cell.ContentContainer(), false);
    Icon->SetLocalRotation(_savedRotation);
    // Subtracting the centre puts the middle of the bounds, not the icon's pivot, at the
    // container's origin.
    Icon->SetLocalPosition((_savedPosition - bounds.Center) * factor);
    Icon->SetLocalScale(scale * factor);
    Icon->Owner().SetActive(true);
}

void CustomizeVariant::HideVariantIconUI() {
    if (!std::exchange(_isInCell, false) || !Icon) return;
    Icon->Owner().SetActive(false);
    // The parent comes first, since the local scale restored next is relative to it.
    Icon->SetParent(_iconParrent.Get(), false);
    Icon->SetLocalScale(_savedLocalScale);
    Icon->SetPositionAndRotation(_savedPosition, _savedRotation);
    for (std::size_t i = 0; i < _allRenderers.size(); ++i) _allRenderers[i]->Owner().SetLayer(_allRenderersLayers[i]);
}

REGISTER_TYPE(CustomizeVariant)

}  // namespace game
