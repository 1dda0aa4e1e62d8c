#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
class Canvas;
class Image;
class Text;
}  // namespace engine

namespace game {

class ScreenTapDetector;
class Stuff;

/// Base of the HUD badges that follow an item in the room.
class StuffBadge : public engine::Component {
public:
    void ShowForStuff(Stuff& stuff, engine::Canvas& canvas);
    virtual void Hide();
    bool IsShown() const;  ///< unused

protected:
    void LateUpdate() override { PlaceOnTopOfStuff(); }
    /// The distance from the item's top to the badge, in world units.
    virtual float Distance() const = 0;
    virtual void OnShown() {}

    engine::Ref<engine::Image> _image;

private:
    void PlaceOnTopOfStuff();

    engine::Ref<Stuff> _linkedStuff;
    engine::Ref<engine::Canvas> _canvas;

    FIELDS(StuffBadge, _image)
};

/// Marks a misplaced item. It fades after a while, or at the next touch.
class InvalidStuffBadge final : public StuffBadge {
public:
    void Hide() override;

protected:
    void Awake() override;
    void OnDestroy() override;
    float Distance() const override { return 0.5f; }
    void OnShown() override;

private:
    engine::Ref<engine::Text> _text;
    engine::Ref<ScreenTapDetector> _tapDetector;

    FIELDS(InvalidStuffBadge, _text, _tapDetector)
};

/// Shows which item to move.
class MoveHint final : public StuffBadge {
protected:
    float Distance() const override { return 0.001f; }

private:
    FIELDS(MoveHint)
};

}  // namespace game
