#pragma once

namespace engine {
class Transform;
}

namespace ui {

/// What the animations know of a button, toggle, bar or page: it can be faded and moved as one.
class IZephraUi {
public:
    virtual float Alpha() const = 0;
    virtual void SetAlpha(float alpha) = 0;
    virtual engine::Transform& GetTransform() const = 0;

protected:
    ~IZephraUi() = default;
};

}  // namespace ui
