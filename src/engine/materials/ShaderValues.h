#pragma once

#include "engine/images/Texture.h"
#include "engine/maths/Color.h"
#include "engine/maths/Vector.h"

#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

/// The interned name of a shader value. Keep one instead of the text when setting a value in every frame.
class ShaderProperty {
public:
    ShaderProperty(std::string_view name);
    ShaderProperty(const char* name) : ShaderProperty(std::string_view(name)) {}
    ShaderProperty(const std::string& name) : ShaderProperty(std::string_view(name)) {}

    const std::string& Text() const;
    int Index() const { return _index; }
    bool operator==(const ShaderProperty&) const = default;

private:
    int _index;
};

/// Base of everything that holds shader values by name: materials, a renderer's overrides and the globals.
class ShaderInput {
public:
    using Value = std::variant<float, int, Vector4, Asset<Texture>, std::vector<Vector4>>;

    void SetFloat(ShaderProperty property, float value) { Set(property, value); }
    void SetInt(ShaderProperty property, int value) { Set(property, value); }
    void SetColor(ShaderProperty property, const Color& value) {
        Set(property, Vector4{value.r, value.g, value.b, value.a});
    }
    void SetVector(ShaderProperty property, const Vector4& value) { Set(property, value); }
    void SetVectors(ShaderProperty property, std::vector<Vector4> values) { Set(property, std::move(values)); }
    void SetTexture(ShaderProperty property, Texture* value) { Set(property, Asset<Texture>(value)); }

    /// Missing values read as 0, transparent black or null.
    float GetFloat(ShaderProperty property) const { return AsFloat(Find(property)); }
    int GetInt(ShaderProperty property) const { return AsInt(Find(property)); }
    Color GetColor(ShaderProperty property) const;
    Vector4 GetVector(ShaderProperty property) const;
    Texture* GetTexture(ShaderProperty property) const;

    virtual const Value* Find(ShaderProperty property) const = 0;
    virtual void Set(ShaderProperty property, Value value) = 0;

    /// Ints and floats convert into each other.
    static float AsFloat(const Value* value);
    static int AsInt(const Value* value);

protected:
    ~ShaderInput() = default;
};

/// A plain list of shader values. A renderer's own list overrides its materials.
class ShaderValues final : public ShaderInput {
public:
    const Value* Find(ShaderProperty property) const override;
    void Set(ShaderProperty property, Value value) override;
    void Clear() { _values.clear(); }
    bool IsEmpty() const { return _values.empty(); }

private:
    std::vector<std::pair<ShaderProperty, Value>> _values;
};

/// Seen by all shaders that know the name.
ShaderValues& GlobalShaderValues();

}  // namespace engine
