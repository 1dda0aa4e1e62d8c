#pragma once

#include "engine/materials/ShaderValues.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class Blending { None, Alpha, Add };
enum class Faces { Front, Back, Both };

/// A shader from content/shaders/: its pragmas declare the render state and the uniforms, and the rest is GLSL.
class Shader : public std::enable_shared_from_this<Shader> {
public:
    /// None when the file is missing or invalid, which is logged.
    static std::shared_ptr<const Shader> Find(std::string_view name);

    const std::string& Name() const { return _name; }
    int RenderQueue() const { return _renderQueue; }
    engine::Blending Blending() const { return _blending; }
    engine::Faces Faces() const { return _faces; }
    /// Whether light and shadow fall on it.
    bool IsLit() const { return _isLit; }
    /// Whether it displaces vertices.
    bool Moves() const { return _moves; }
    /// Whether its output depends on time.
    bool IsAnimated() const { return _isAnimated; }

    struct Value {
        ShaderProperty Property;
        std::string Type;  ///< the GLSL type
        int Count;
        ShaderInput::Value Default;
    };
    const std::vector<Value>& Values() const { return _values; }
    const Value* Find(ShaderProperty property) const;
    const std::string& Code() const { return _code; }

private:
    Shader(std::string name, std::string code);
    void ReadLine(std::string_view line);

    std::string _name, _code;
    int _renderQueue = 2000;
    engine::Blending _blending = engine::Blending::None;
    engine::Faces _faces = engine::Faces::Front;
    bool _isLit = false;
    bool _moves = false;
    bool _isAnimated = false;
    std::vector<Value> _values;
};

}  // namespace engine
