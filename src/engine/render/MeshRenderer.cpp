/*
 * Hands meshes to the draw list one submesh at a time, each with its own material slot. A plain
 * mesh comes from the object's MeshFilter and is placed by one matrix, a skinned one by a matrix
 * per bone. ShowMesh prepares an object for either kind and makes bone objects at the very paths
 * by which Draw later looks them up.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"
#include "engine/render/DrawList.h"
#include "engine/scene/Transform.h"

namespace engine {

REGISTER_TYPE(MeshFilter)
REGISTER_TYPE(MeshRenderer)
REGISTER_TYPE(SkinnedRenderer)

const Mesh* MeshRenderer::FindMesh() const {
    // As long as none is found, each call searches again, so a filter added later is picked up.
    if (!_filter) _filter = Get<MeshFilter>();
    return _filter ? _filter->SharedMesh.Get() : nullptr;
}

engine::Bounds MeshRenderer::LocalBounds() const {
    const Mesh* mesh = FindMesh();
    return mesh ? mesh->Bounds() : engine::Bounds();
}

void MeshRenderer::Draw(DrawList& list) const {
    const Mesh* mesh = FindMesh();
    if (!mesh) return;
    for (int i = 0; i < mesh->SubmeshCount(); ++i) list.Add(*mesh, i, MaterialOf(i), GetTransform().LocalToWorld());
}

engine::Bounds SkinnedRenderer::LocalBounds() const { return SharedMesh ? SharedMesh->Bounds() : engine::Bounds(); }

void SkinnedRenderer::Draw(DrawList& list) const {
    if (!SharedMesh) return;
    const auto& meshBones = SharedMesh->Bones();
    // Searching by path is done once per mesh. The list keeps the order of meshBones, since both
    // are read with the same index below.
    if (_bonesOf != SharedMesh) {
        _bonesOf = SharedMesh;
        _bones.clear();
        const Transform& skeleton = Skeleton ? *Skeleton : GetTransform();
        for (const Mesh::Bone& bone : meshBones) _bones.emplace_back(skeleton.FindPath(bone.Path));
    }
    std::vector<Matrix4x4> places;
    for (std::size_t i = 0; i < meshBones.size(); ++i) {
        // A bone that wasn't found follows the renderer's own object, which keeps the later
        // matrices at their right index.
        const Transform& bone = _bones[i] ? *_bones[i] : GetTransform();
        places.push_back(bone.LocalToWorld() * meshBones[i].MeshToBone);
    }
    for (int i = 0; i < SharedMesh->SubmeshCount(); ++i) list.Add(*SharedMesh, i, MaterialOf(i), places);
}

/// The object that moves a bone, standing where the bone is at rest.
static Transform& BoneAt(Transform& root, const std::string& path, const Vector3& rest) {
    if (Transform* present = root.FindPath(path)) return *present;
    // "arm/hand" gives the parent "arm" and the name "hand". Without a slash, npos + 1 wraps to 0
    // and the whole path is the name.
    std::size_t slash = path.rfind('/');
    Transform* above = slash == std::string::npos ? &root : root.FindPath(path.substr(0, slash));
    SceneObject& bone = SceneObject::NewTemplate(path.substr(slash + 1));
    bone.GetTransform().SetParent(above ? above : &root, false);
    // Set after the parent, because rest is measured from root and not from the bone above.
    bone.GetTransform().SetPositionAndRotation(root.PointToWorld(rest), root.Rotation());
    return bone.GetTransform();
}

void ShowMesh(SceneObject& object, Mesh& mesh, Material* material) {
    Renderer* renderer = nullptr;
    if (mesh.Bones().empty()) {
        object.GetOrAdd<MeshFilter>().SharedMesh = &mesh;
        renderer = &object.GetOrAdd<MeshRenderer>();
    } else {
        // Bones are sorted by path, so parents come first.
        for (const Mesh::Bone& bone : mesh.Bones())
            BoneAt(object.GetTransform(), bone.Path, -bone.MeshToBone.Position());
        auto& skinned = object.GetOrAdd<SkinnedRenderer>();
        skinned.SharedMesh = &mesh;
        renderer = &skinned;
    }
    renderer->Materials = {material ? Asset<Material>(material) : Resources::Load<Material>("Plain")};
}

}  // namespace engine
