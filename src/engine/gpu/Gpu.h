#pragma once

#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"

#include <cstdint>
#include <memory>
#include <span>
#include <utility>
#include <vector>

namespace engine {

class RenderTexture;
class Texture;

/// Owns an OpenGL object, and deletes it unless its context is already gone.
class GpuObject {
public:
    enum class Type { Nothing, Buffer, VertexArray, Texture, Renderbuffer, Framebuffer, Program };

    GpuObject() = default;
    explicit GpuObject(Type type);
    GpuObject(GpuObject&& other) noexcept
        : _type(std::exchange(other._type, Type::Nothing)), _name(other._name), _context(other._context) {}
    GpuObject& operator=(GpuObject other) noexcept {
        std::swap(_type, other._type);
        std::swap(_name, other._name);
        std::swap(_context, other._context);
        return *this;
    }
    ~GpuObject();

    /// False when empty, or when its context is gone.
    explicit operator bool() const;
    unsigned Name() const { return _name; }

private:
    Type _type = Type::Nothing;
    unsigned _name = 0;
    int _context = 0;
};

/// A render target: a colour texture, a depth buffer, and multisample buffers that are resolved into the texture.
class GpuTarget {
public:
    GpuTarget(int width, int height, int depthBits, int samples);

    /// False once its context is gone.
    bool Exists() const { return static_cast<bool>(_color); }
    int Width() const { return _width; }
    int Height() const { return _height; }
    int Samples() const { return _samples; }
    void Bind() const;
    /// Resolves the multisample buffers into the texture.
    void Resolve() const;
    std::vector<Color32> ReadPixels(int x, int y, int width, int height) const;
    unsigned ColorTexture() const { return _color.Name(); }
    void ShowInWindow(int width, int height) const;

private:
    int _width, _height, _samples;
    GpuObject _color, _depth, _frame;
    GpuObject _sampledColor, _sampledFrame;
};

/// The GPU copy of a texture.
class GpuTexture {
public:
    /// The OpenGL name of the texture, uploaded if it has changed. Null gives white.
    static unsigned Of(const Texture* texture);
    static GpuTarget& TargetOf(const RenderTexture& texture);
    /// Incremented whenever the texture's pixels change.
    static std::uint32_t VersionOf(const Texture& texture);

private:
    GpuObject _texture;
    std::unique_ptr<GpuTarget> _target;
    std::uint32_t _version = 0;
};

/// A depth texture, for shadow maps and ambient occlusion.
class GpuDepthMap {
public:
    /// With `compares`, sampling returns the result of a depth comparison (hardware PCF) instead of the depth.
    GpuDepthMap(int width, int height, bool compares);

    int Width() const { return _width; }
    int Height() const { return _height; }
    void Bind() const;
    unsigned Texture() const { return _depth.Name(); }

private:
    int _width, _height;
    GpuObject _depth, _frame;
};

}  // namespace engine
