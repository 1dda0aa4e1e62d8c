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

/// Base of what the HUD shows above an item in the room, wherever item and view go.
class StuffBadge : public engine::Component {
public:
    void ShowForStuff(Stuff& stuff, engine::Canvas& canvas);
    virtual void Hide();
    bool IsShown() const;

protected:
    void LateUpdate() override { PlaceOnTopOfStuff(); }
    /// From the item's top to the badge, in the world.
    virtual float Distance() const = 0;
    virtual void OnShown() {}

    engine::Ref<engine::Image> _image;

private:
    void PlaceOnTopOfStuff();

    engine::Ref<Stuff> _linkedStuff;
    engine::Ref<engine::Canvas> _canvas;

    FIELDS(StuffBadge, _image)
};

/// Tells that an item doesn't belong where it stands. It fades by itself, or goes with the next touch.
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
