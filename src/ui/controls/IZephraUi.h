#pragma once

namespace engine {
class Transform;
}

namespace ui {

/// A control that animations can fade and move as one: a button, toggle, bar or page.
class IZephraUi {
public:
    virtual float Alpha() const = 0;
    virtual void SetAlpha(float alpha) = 0;
    virtual engine::Transform& GetTransform() const = 0;

protected:
    ~IZephraUi() = default;
};

}  // namespace ui
