#pragma once

#include "engine/render/ShaderValues.h"

namespace engine {

class Shader;

/// How a surface is drawn: a shader and the values it gets. Setting a value that the shader doesn't have does nothing.
class Material final : public AssetObject {
public:
    /// An unknown shader is logged, and "Lit" takes its place.
    static Material& New(std::string_view shader, std::string name = {});
    /// A private copy; who makes it destroys it.
    Material& Copy() const;

    const std::string& ShaderName() const;
    void SetShader(std::string_view name);

    Texture* MainTexture() const { return _values.GetTexture(MainTextureProperty()); }
    void SetMainTexture(Texture* texture) { SetTexture(MainTextureProperty(), texture); }

    /// Up to 2999: opaque things, which hide each other by depth. Above: drawn after them, from far to near.
    int RenderQueue() const;
    void SetRenderQueue(int queue) { _renderQueue = queue; }
    bool IsTransparent() const { return RenderQueue() > 2999; }

    void SetFloat(ShaderProperty property, float value) { Set(property, value); }
    void SetInt(ShaderProperty property, int value) { Set(property, value); }
    void SetColor(ShaderProperty property, const Color& value) {
        Set(property, Vector4{value.r, value.g, value.b, value.a});
    }
    void SetVector(ShaderProperty property, const Vector4& value) { Set(property, value); }
    void SetTexture(ShaderProperty property, Texture* value) { Set(property, Asset<Texture>(value)); }

    bool Has(ShaderProperty property) const;
    float GetFloat(ShaderProperty property) const { return _values.GetFloat(property); }
    int GetInt(ShaderProperty property) const { return _values.GetInt(property); }
    Color GetColor(ShaderProperty property) const { return _values.GetColor(property); }
    Vector4 GetVector(ShaderProperty property) const { return _values.GetVector(property); }
    Texture* GetTexture(ShaderProperty property) const { return _values.GetTexture(property); }

    const Shader& GetShader() const { return *_shader; }
    const ShaderValues& Values() const { return _values; }

private:
    Material(const Shader& shader, std::string name);
    static ShaderProperty MainTextureProperty();
    void Set(ShaderProperty property, ShaderValues::Value value);

    const Shader* _shader;
    ShaderValues _values;
    int _renderQueue = -1;  ///< the shader's own
};

}  // namespace engine
