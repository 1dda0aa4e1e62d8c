#include "engine/materials/Shader.h"

#include "engine/assets/ContentFiles.h"
#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"

#include <algorithm>
#include <map>
#include <sstream>

namespace engine {

namespace {

// Also holds null for names that failed to load. The transparent comparison lets Find search by
// string_view without building a string.
StaticState<std::map<std::string, std::shared_ptr<const Shader>, std::less<>>> shaders;

template <class T>
T OneOf(const std::string& word, std::initializer_list<std::pair<std::string_view, T>> choices) {
    for (const auto& [name, value] : choices)
        if (word == name) return value;
    throw FormatError("\"" + word + "\" is not understood.");
}

}  // namespace

std::shared_ptr<const Shader> Shader::Find(std::string_view name) {
    auto found = shaders->find(name);
    if (found != shaders->end()) return found->second;
    std::shared_ptr<const Shader> shader;
    Guarded("shader " + std::string(name), [&] {
        auto code = ContentFiles::ReadText("shaders/" + std::string(name) + ".glsl");
        // The constructor is private, which rules out std::make_shared.
        if (code)
            shader.reset(new Shader(std::string(name), *std::move(code)));
        else
            Log::Error("There is no shader \"" + std::string(name) + "\".");
    });
    // Failures are stored as well, so a missing file is read and logged once and not at every
    // lookup.
    return shaders->emplace(name, std::move(shader)).first->second;
}

Shader::Shader(std::string name, std::string code) : _name(std::move(name)), _code(std::move(code)) {
    // The stream has its own copy of the text, so a "like" line may put code in front of _code
    // while the loop goes on through this file's lines only.
    std::istringstream lines(_code);
    constexpr std::string_view mark = "#pragma ";
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(mark)) ReadLine(std::string_view(line).substr(mark.size()));
    // Searched after the loop, so that code taken over by "like" counts too.
    _isAnimated = _code.find("viewport.z") != std::string::npos;  // the time; see View.glsl
}

void Shader::ReadLine(std::string_view line) {
    std::istringstream words{std::string(line)};
    std::string word;
    words >> word;
    if (word == "like") {
        words >> word;
        auto other = Find(std::string_view(word));
        if (!other) throw FormatError("There is no shader \"" + word + "\".");
        // The other shader's code goes in front, so this one can use its functions. State and
        // values are overwritten, not merged, so "like" must precede the lines that change them: a
        // "queue 3000" above it would be lost.
        _code = other->_code + _code;
        _renderQueue = other->_renderQueue;
        _blending = other->_blending;
        _faces = other->_faces;
        _isLit = other->_isLit;
        _moves = other->_moves;
        _values = other->_values;
    } else if (word == "lit") {
        _isLit = true;
    } else if (word == "moves") {
        _moves = true;
    } else if (word == "queue") {
        words >> _renderQueue;
    } else if (word == "blend") {
        words >> word;
        // Only these two words are accepted. No blending is what a shader gets by leaving the line
        // out, as with front faces below.
        _blending = OneOf<engine::Blending>(word, {{"alpha", Blending::Alpha}, {"add", Blending::Add}});
    } else if (word == "faces") {
        words >> word;
        _faces = OneOf<engine::Faces>(word, {{"back", Faces::Back}, {"both", Faces::Both}});
    } else if (word == "value") {
        std::string kind;
        words >> word >> kind;
        // Starts as a single vec4, which "vector", "color" and "vectors" keep. For example, "value
        // _Tint color 1 0 0 1" gives type vec4, count 1 and default (1, 0, 0, 1).
        Value value{word, "vec4", 1, Vector4::Zero};
        if (kind == "float") {
            float number = 0;
            words >> number;
            value.Type = "float";
            value.Default = number;
        } else if (kind == "int") {
            int number = 0;
            words >> number;
            value.Type = "int";
            value.Default = number;
        } else if (kind == "vector" || kind == "color") {
            Vector4 vector;
            words >> vector.x >> vector.y >> vector.z >> vector.w;
            value.Default = vector;
        } else if (kind == "vectors") {
            // The number is the length of the array, not a default; the default is an empty list.
            words >> value.Count;
            value.Default = std::vector<Vector4>();
        } else if (kind == "texture") {
            value.Type = "sampler2D";
            value.Default = Asset<Texture>();
        } else {
            throw FormatError("\"" + kind + "\" is no kind of value.");
        }
        _values.push_back(std::move(value));
    } else {
        throw FormatError("\"" + word + "\" is not understood.");
    }
}

// The pointer stays valid as long as the shader lives, as the list is filled only during
// construction.
const Shader::Value* Shader::Find(ShaderProperty property) const {
    auto found = std::find_if(_values.begin(), _values.end(), [=](const Value& v) { return v.Property == property; });
    return found == _values.end() ? nullptr : &*found;
}

}  // namespace engine
