#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector.h"
#include "engine/render/Texture.h"

#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

/// The name of a value that shaders read. Who sets one in every frame keeps this instead of the text.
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

/// Values for shaders, by name. On its own it is a renderer's property block: what is set here holds for that renderer
/// only, before the values of its materials.
class ShaderValues {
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

    /// What was never set reads as 0, transparent black or none.
    float GetFloat(ShaderProperty property) const;
    int GetInt(ShaderProperty property) const;
    Color GetColor(ShaderProperty property) const;
    Vector4 GetVector(ShaderProperty property) const;
    Texture* GetTexture(ShaderProperty property) const;

    void Clear() { _values.clear(); }
    bool IsEmpty() const { return _values.empty(); }
    const Value* Find(ShaderProperty property) const;
    void Set(ShaderProperty property, Value value);

    bool operator==(const ShaderValues&) const = default;

private:
    struct Entry {
        ShaderProperty Property;
        engine::ShaderValues::Value Value;
        bool operator==(const Entry&) const = default;
    };
    std::vector<Entry> _values;
};

/// Seen by all shaders that know the name.
ShaderValues& GlobalShaderValues();

}  // namespace engine
