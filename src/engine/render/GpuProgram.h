#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/Gpu.h"
#include "engine/render/Shader.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A shader in the graphics card's own form.
class GpuProgram {
public:
    /// Fit for an item and a texture that is given with it. Made at its first use; one that the card refuses is logged,
    /// and draws nothing.
    static const GpuProgram& Of(const Shader& shader, const DrawItem& item, const Texture* texture = nullptr);
    /// A step of the engine's own that fills the whole picture: "Occlusion".
    static const GpuProgram& Step(const std::string& name);

    void Use() const;
    /// What this item's renderer says, its material, everybody, or else the shader itself. A texture given here comes
    /// first.
    void SetValues(const DrawItem& item, const Texture* texture = nullptr) const;
    void SetBones(std::span<const Matrix4x4> bones) const;

    /// The units of the textures that the engine itself provides; those of materials come after them.
    enum Unit { DepthUnit, OcclusionUnit, FirstMaterialUnit };

private:
    GpuProgram(const std::string& name, const std::string& features, const std::string& code);

    struct Slot {
        int location;
        const Shader::Value* value;
        int unit;
    };
    GpuObject _program;
    std::shared_ptr<const Shader> _shader;  ///< the slots point into it
    std::vector<Slot> _slots;
    int _bones = -1;
};

}  // namespace engine
