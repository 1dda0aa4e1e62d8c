/*
 * Gives each name of a shader value a small number and stores values under it. Constructing a
 * ShaderProperty looks its name up in one shared table, so later comparisons are between integers.
 * The getters of ShaderInput go through the virtual Find and then unpack the variant, so they work
 * alike for every kind of holder.
 */
#include "engine/materials/ShaderValues.h"

#include "engine/core/StaticState.h"

#include <algorithm>
#include <deque>
#include <map>

namespace engine {

namespace {

/// Interned names live for the whole run, so callers may keep them.
struct Names {
    // A deque does not move its strings when it grows at the end. The map's keys are views into
    // them and Text() returns references, and both would dangle with a vector.
    std::deque<std::string> texts;
    std::map<std::string_view, int> indices;
};
Names& AllNames() {
    // Created on first use, so properties may be constructed during the static initialisation of
    // other files.
    static Names names;
    return names;
}

StaticState<ShaderValues> globalValues;

}  // namespace

ShaderProperty::ShaderProperty(std::string_view name) {
    Names& names = AllNames();
    auto found = names.indices.find(name);
    if (found == names.indices.end()) {
        std::string& text = names.texts.emplace_back(name);
        // The key must view the stored text, since the caller's may be temporary. The index is the
        // position in the deque: the third new name gets 2.
        found = names.indices.emplace(text, static_cast<int>(names.texts.size()) - 1).first;
    }
    _index = found->second;
}

const std::string& ShaderProperty::Text() const { return AllNames().texts[static_cast<std::size_t>(_index)]; }

// The pointer holds only until the list changes: adding a value may move the entries, and Clear
// removes them.
const ShaderInput::Value* ShaderValues::Find(ShaderProperty property) const {
    auto found =
        std::find_if(_values.begin(), _values.end(), [=](const auto& entry) { return entry.first == property; });
    return found == _values.end() ? nullptr : &found->second;
}

void ShaderValues::Set(ShaderProperty property, Value value) {
    if (auto* present = const_cast<Value*>(Find(property)))
        *present = std::move(value);
    else
        _values.emplace_back(property, std::move(value));
}

float ShaderInput::AsFloat(const Value* value) {
    // A missing value, vector or texture ends as 0, and so does AsInt, which falls back on this
    // function.
    if (auto whole = value ? std::get_if<int>(value) : nullptr) return static_cast<float>(*whole);
    auto number = value ? std::get_if<float>(value) : nullptr;
    return number ? *number : 0;
}

int ShaderInput::AsInt(const Value* value) {
    auto whole = value ? std::get_if<int>(value) : nullptr;
    return whole ? *whole : ToInt(AsFloat(value));
}

Vector4 ShaderInput::GetVector(ShaderProperty property) const {
    const Value* value = Find(property);
    auto vector = value ? std::get_if<Vector4>(value) : nullptr;
    return vector ? *vector : Vector4::Zero;
}

Color ShaderInput::GetColor(ShaderProperty property) const {
    Vector4 value = GetVector(property);
    return {value.x, value.y, value.z, value.w};
}

Texture* ShaderInput::GetTexture(ShaderProperty property) const {
    const Value* value = Find(property);
    auto texture = value ? std::get_if<Asset<Texture>>(value) : nullptr;
    return texture ? texture->Get() : nullptr;
}

ShaderValues& GlobalShaderValues() { return *globalValues; }

}  // namespace engine
