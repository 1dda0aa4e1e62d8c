/*
 * Wraps OpenGL ES objects and builds render targets, texture copies and depth maps from them. A
 * GpuObject remembers the context it was made in; once that is gone it counts as empty, and
 * GpuTexture makes a replacement on the next request. A GpuTarget is used in the order Bind, draw,
 * Resolve, after which its colour texture can be sampled, read or shown. Bindings changed here are
 * not restored, so callers must bind what they need afterwards.
 */
#include "engine/gpu/Gpu.h"

#include "engine/images/Texture.h"
#include "engine/render/Window.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace engine {

namespace {

// Works on the texture that is bound at the time. The filter for shrinking must be set even
// without smaller copies: OpenGL's default expects mipmaps, and a texture uploaded without them
// would be incomplete.
void SetSampling(bool isSmooth, bool repeats, bool hasSmallerCopies) {
    GLint far = hasSmallerCopies ? GL_LINEAR_MIPMAP_LINEAR : isSmooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, far);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isSmooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

// Zero `samples` gives ordinary storage.
GpuObject NewRenderbuffer(GLenum format, int width, int height, int samples) {
    GpuObject buffer(GpuObject::Type::Renderbuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer.Name());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    return buffer;
}

}  // namespace

GpuObject::GpuObject(Type type) : _type(type), _context(Window::Context()) {
    switch (type) {
        case Type::Nothing: break;
        case Type::Buffer: glGenBuffers(1, &_name); break;
        case Type::VertexArray: glGenVertexArrays(1, &_name); break;
        case Type::Texture: glGenTextures(1, &_name); break;
        case Type::Renderbuffer: glGenRenderbuffers(1, &_name); break;
        case Type::Framebuffer: glGenFramebuffers(1, &_name); break;
        case Type::Program: _name = glCreateProgram(); break;
    }
}

// Compares contexts because a name has a meaning only in the context that issued it.
GpuObject::operator bool() const { return _type != Type::Nothing && _context == Window::Context(); }

GpuObject::~GpuObject() {
    // In a new context the same number may belong to another object, which must not be deleted.
    if (!*this) return;
    switch (_type) {
        case Type::Nothing: break;
        case Type::Buffer: glDeleteBuffers(1, &_name); break;
        case Type::VertexArray: glDeleteVertexArrays(1, &_name); break;
        case Type::Texture: glDeleteTextures(1, &_name); break;
        case Type::Renderbuffer: glDeleteRenderbuffers(1, &_name); break;
        case Type::Framebuffer: glDeleteFramebuffers(1, &_name); break;
        case Type::Program: glDeleteProgram(_name); break;
    }
}

GpuTarget::GpuTarget(int width, int height, int depthBits, int samples)
    : _width(width),
      _height(height),
      _samples(samples),
      _color(GpuObject::Type::Texture),
      _frame(GpuObject::Type::Framebuffer) {
    glBindTexture(GL_TEXTURE_2D, _color.Name());
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    SetSampling(true, false, false);
    glBindFramebuffer(GL_FRAMEBUFFER, _frame.Name());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _color.Name(), 0);

    GLint most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    // Asking for more samples than the device offers is an OpenGL error. _samples keeps the number
    // that was requested.
    samples = std::min(samples, static_cast<int>(most));
    if (samples > 1) {
        _sampledFrame = GpuObject(GpuObject::Type::Framebuffer);
        _sampledColor = NewRenderbuffer(GL_RGBA8, width, height, samples);
        glBindFramebuffer(GL_FRAMEBUFFER, _sampledFrame.Name());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _sampledColor.Name());
    }
    if (depthBits > 0) {
        // Attached to the framebuffer bound last, the one that is drawn to: _sampledFrame if there
        // is one, otherwise _frame. Its sample count has to match the colour buffer, or the
        // framebuffer is incomplete; a count of 1 therefore becomes 0, to go with the plain
        // texture.
        _depth = NewRenderbuffer(depthBits > 16 ? GL_DEPTH_COMPONENT24 : GL_DEPTH_COMPONENT16, width, height,
                                 samples > 1 ? samples : 0);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _depth.Name());
    }
}

void GpuTarget::Bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, _sampledFrame ? _sampledFrame.Name() : _frame.Name());
    glViewport(0, 0, _width, _height);
}

// Only colour is resolved. A multisample blit needs equal rectangles, so scaling is left to
// ShowInWindow. _frame stays bound for drawing; call Bind before drawing more.
void GpuTarget::Resolve() const {
    if (!_sampledFrame) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _sampledFrame.Name());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _frame.Name());
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Reads the resolved texture, so Resolve must come first on a multisample target. The origin is
// the lower left corner, and the bottom row comes first.
std::vector<Color32> GpuTarget::ReadPixels(int x, int y, int width, int height) const {
    std::vector<Color32> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _frame.Name());
    // Rows of four-byte pixels end on a multiple of 4, so they are packed without gaps: 3 pixels
    // take 12 bytes.
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

void GpuTarget::ShowInWindow(int width, int height) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _frame.Name());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // Stretches the picture if the window's size differs from the target's, hence the linear
    // filter.
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

unsigned GpuTexture::Of(const Texture* texture) {
    if (!texture) texture = &Texture::Plain();
    if (auto target = dynamic_cast<const RenderTexture*>(texture)) return TargetOf(*target).ColorTexture();
    std::unique_ptr<GpuTexture>& copy = texture->_gpu;
    // The copy serves as long as its context lives and the pixels have not changed. This path
    // binds nothing, so callers must bind the returned name themselves.
    if (copy && copy->_texture && copy->_version == texture->_version) return copy->_texture.Name();

    // Replacing the whole copy also deletes the old OpenGL texture if its context still exists.
    copy = std::make_unique<GpuTexture>();
    copy->_texture = GpuObject(GpuObject::Type::Texture);
    copy->_version = texture->_version;
    glBindTexture(GL_TEXTURE_2D, copy->_texture.Name());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture->Width(), texture->Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 texture->_pixels.data());
    // Mipmaps are made from the level just uploaded, so the order matters. Without IsSmooth,
    // IsMipmapped has no effect.
    bool hasSmallerCopies = texture->IsSmooth && texture->IsMipmapped;
    if (hasSmallerCopies) glGenerateMipmap(GL_TEXTURE_2D);
    SetSampling(texture->IsSmooth, texture->Repeats, hasSmallerCopies);
    return copy->_texture.Name();
}

std::uint32_t GpuTexture::VersionOf(const Texture& texture) { return texture._version; }

GpuTarget& GpuTexture::TargetOf(const RenderTexture& texture) {
    std::unique_ptr<GpuTexture>& copy = texture._gpu;
    if (!copy) copy = std::make_unique<GpuTexture>();
    // Made on first use and again after the context was lost; the new target does not have the old
    // picture.
    if (!copy->_target || !copy->_target->Exists())
        copy->_target =
            std::make_unique<GpuTarget>(texture.Width(), texture.Height(), texture.DepthBits(), texture.Samples());
    return *copy->_target;
}

GpuDepthMap::GpuDepthMap(int width, int height, bool compares)
    : _width(width), _height(height), _depth(GpuObject::Type::Texture), _frame(GpuObject::Type::Framebuffer) {
    glBindTexture(GL_TEXTURE_2D, _depth.Name());
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, width, height);
    // With comparison, linear filtering blends the results of neighbouring comparisons. Without it
    // OpenGL ES allows only nearest sampling of a depth texture; a linear filter would make it
    // incomplete.
    SetSampling(compares, false, false);
    if (compares) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glBindFramebuffer(GL_FRAMEBUFFER, _frame.Name());
    // There is no colour attachment: a pass into this map leaves nothing but depth.
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _depth.Name(), 0);
}

void GpuDepthMap::Bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, _frame.Name());
    glViewport(0, 0, _width, _height);
}

}  // namespace engine
