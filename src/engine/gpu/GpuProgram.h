#pragma once

#include "engine/gpu/Gpu.h"
#include "engine/materials/Shader.h"
#include "engine/render/DrawList.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A compiled and linked shader program.
class GpuProgram {
public:
    /// The variant for an item and an optional texture, compiled on first use. A program that fails to compile is
    /// logged and draws nothing.
    static const GpuProgram& Of(const Shader& shader, const DrawItem& item, const Texture* texture = nullptr);
    /// One of the engine's full-screen passes, such as "Occlusion".
    static const GpuProgram& Step(const std::string& name);

    void Use() const;
    /// Sets the uniforms from the renderer's overrides, the material, the globals or the shader's defaults. A texture
    /// given here takes precedence.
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
