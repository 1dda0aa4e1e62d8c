#pragma once

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"

#include <cstdint>
#include <memory>
#include <span>
#include <utility>
#include <vector>

namespace engine {

class RenderTexture;
class Texture;

/// Something that the graphics card keeps for us. It goes with its owner, unless the card has lost it before.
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

    /// False when there is none, or the window that it belonged to was closed.
    explicit operator bool() const;
    unsigned Name() const { return _name; }

private:
    Type _type = Type::Nothing;
    unsigned _name = 0;
    int _context = 0;
};

/// What a camera draws into: a colour texture, depth, and the samples that are blended into the texture at the end.
class GpuTarget {
public:
    GpuTarget(int width, int height, int depthBits, int samples);

    /// False once the window that it belonged to was closed.
    bool Exists() const { return static_cast<bool>(_color); }
    int Width() const { return _width; }
    int Height() const { return _height; }
    int Samples() const { return _samples; }
    void Bind() const;
    /// Blends the samples; the texture is complete after this.
    void Resolve() const;
    std::vector<Color32> ReadPixels(int x, int y, int width, int height) const;
    unsigned ColorTexture() const { return _color.Name(); }
    void ShowInWindow(int width, int height) const;

private:
    int _width, _height, _samples;
    GpuObject _color, _depth, _frame;
    GpuObject _sampledColor, _sampledFrame;
};

/// The copy of a texture on the graphics card.
class GpuTexture {
public:
    /// The name by which the card knows the texture, brought up to date. None is white.
    static unsigned Of(const Texture* texture);
    static GpuTarget& TargetOf(const RenderTexture& texture);
    /// Raised whenever the texture's pixels have changed.
    static std::uint32_t VersionOf(const Texture& texture);

private:
    GpuObject _texture;
    std::unique_ptr<GpuTarget> _target;
    std::uint32_t _version = 0;
};

/// A texture of depths alone, to look up shadows or distances in.
class GpuDepthMap {
public:
    /// `compares`: looking it up answers how far a depth lies in the light, not the depth itself.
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
