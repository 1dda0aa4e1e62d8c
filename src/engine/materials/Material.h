#pragma once

#include "engine/materials/ShaderValues.h"

#include <memory>

namespace engine {

class Shader;

/// How a surface is drawn: a shader and the values that it gets. Setting a value that the shader doesn't have does
/// nothing.
class Material final : public AssetObject, public ShaderInput {
public:
    /// An unknown shader is logged, and "Lit" takes its place.
    static Material& New(std::string_view shader, std::string name = {});
    /// A copy that the caller owns and destroys.
    Material& Copy() const;

    const std::string& ShaderName() const;
    void SetShader(std::string_view name);

    Texture* MainTexture() const { return GetTexture(MainTextureProperty()); }
    void SetMainTexture(Texture* texture) { SetTexture(MainTextureProperty(), texture); }

    /// Up to 2999: opaque, depth-tested. Above: transparent, drawn afterwards from back to front.
    int RenderQueue() const;
    void SetRenderQueue(int queue) { _renderQueue = queue; }
    bool IsTransparent() const { return RenderQueue() > 2999; }

    bool Has(ShaderProperty property) const;
    /// The own value, or the shader's.
    const Value* Find(ShaderProperty property) const override;
    const Value* FindOwn(ShaderProperty property) const { return _values.Find(property); }
    void Set(ShaderProperty property, Value value) override;

    const Shader& UsedShader() const { return *_shader; }

private:
    Material(std::string name, std::shared_ptr<const Shader> shader);
    static ShaderProperty MainTextureProperty();

    std::shared_ptr<const Shader> _shader;
    ShaderValues _values;
    int _renderQueue = -1;  ///< the shader's own
};

}  // namespace engine
