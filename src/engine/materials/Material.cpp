/*
 * Builds materials from JSON files and keeps each one's own values in front of its shader's
 * defaults. The shader has to be known before any value is read, because its declarations decide
 * which names are accepted and how each value is parsed. Find looks at the own values first and
 * then at the shader, while Set drops names that the shader lacks.
 */
#include "engine/materials/Material.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/Resources.h"
#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/data/FieldTypes.h"
#include "engine/data/Json.h"
#include "engine/materials/Shader.h"
#include "engine/models/Palette.h"

namespace engine {

namespace {

/// A value as a material's file writes it: colours and plain textures may be names of the palette.
ShaderInput::Value ReadValue(const DataValue& data, const ShaderInput::Value& usual, AssetReader& reader) {
    // The type comes from the shader's usual value, not from the data, so the same colour name can
    // become a one-colour texture or a vector.
    auto* text = data.As<std::string>();
    auto color = text ? FindColor(*text) : std::nullopt;
    if (std::holds_alternative<Asset<Texture>>(usual)) {
        if (color) return Asset<Texture>(&Texture::Plain(*color));
        Asset<Texture> texture;
        ValueTypeOf<Asset<Texture>>().Read(&texture, data, reader);
        return texture;
    }
    if (std::holds_alternative<Vector4>(usual)) {
        if (color) return Vector4{color->r, color->g, color->b, color->a};
        Vector4 vector;
        ValueTypeOf<Vector4>().Read(&vector, data, reader);
        return vector;
    }
    // An int value is stored as a float too; ShaderInput converts it when it is read.
    float number = 0;
    ValueTypeOf<float>().Read(&number, data, reader);
    return number;
}

Object* LoadMaterial(const ContentFile& file) {
    DataValue data = ReadJson(file.Text(), file.Path);
    AssetReader reader(file.Path);
    const DataValue* shader = data.Find("shader");
    // The shader is looked up ahead of the loop, wherever it stands in the file, since Find and
    // Set below depend on it.
    Material& material = Material::New(shader ? shader->ToText().value_or("") : "Lit");
    for (const auto& [name, value] : MembersOf(data, reader)) {
        if (name == "shader") continue;
        // Each member is guarded by itself, so a bad one keeps the shader's default and the others
        // still load.
        Guarded(file.Path, [&] {
            FieldReader::Step step(reader, name);
            if (name == "queue")
                return material.SetRenderQueue(value.As<std::int32_t>() ? *value.As<std::int32_t>() : -1);
            const ShaderInput::Value* usual = material.Find(name);
            if (!usual) reader.Fail("the shader has no such value");
            material.Set(name, ReadValue(value, *usual, reader));
        });
    }
    return &material;
}

// The constant exists for its initialiser, which registers the loader during static
// initialisation.
const bool materialsAreKnown = Resources::AddKind(typeid(Material), "materials", {".json"}, &LoadMaterial);

}  // namespace

Material::Material(std::string name, std::shared_ptr<const Shader> shader) : _shader(std::move(shader)) {
    SetName(std::move(name));
}

Material& Material::New(std::string_view shader, std::string name) {
    // The shader is null only until the next line. Most other methods dereference it unchecked, so
    // SetShader has to come before them.
    auto* material = new Material(std::move(name), nullptr);
    material->SetShader(shader);
    return *material;
}

Material& Material::Copy() const {
    // The shader is shared, being constant, but the list of values is copied, so setting a value
    // on the copy leaves this material's list alone.
    auto* copy = new Material(Name(), _shader);
    copy->_values = _values;
    copy->_renderQueue = _renderQueue;
    return *copy;
}

const std::string& Material::ShaderName() const { return _shader->Name(); }

// Own values survive the change, even those that the new shader does not declare. When "Lit" is
// missing too, this throws before the old shader is replaced.
void Material::SetShader(std::string_view name) {
    auto shader = Shader::Find(name);
    if (!shader) shader = Shader::Find("Lit");
    if (!shader) throw FileNotFound("shaders/Lit.glsl");
    _shader = std::move(shader);
}

// Every negative queue defers to the shader: -1 with a shader at 3000 gives 3000, while 0 is a
// queue of its own.
int Material::RenderQueue() const { return _renderQueue >= 0 ? _renderQueue : _shader->RenderQueue(); }

bool Material::Has(ShaderProperty property) const { return _shader->Find(property) != nullptr; }

ShaderProperty Material::MainTextureProperty() {
    static const ShaderProperty property("_MainTex");
    return property;
}

void Material::Set(ShaderProperty property, ShaderInput::Value value) {
    if (Has(property)) _values.Set(property, std::move(value));
}

const ShaderInput::Value* Material::Find(ShaderProperty property) const {
    if (auto value = _values.Find(property)) return value;
    auto known = _shader->Find(property);
    return known ? &known->Default : nullptr;
}

}  // namespace engine
