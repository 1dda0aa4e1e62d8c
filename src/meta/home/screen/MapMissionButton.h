#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Image;
}  // namespace engine
namespace ui {
class LocalizedTextModule;
class ZephraButton;
}  // namespace ui

namespace home {

class MapObject;

/// A button that names one map object; a tap counts as a tap on that object's pin.
class MapMissionButton final : public engine::Component {
public:
    engine::Event<home::MapObject*> Click;

    home::MapObject* MapObject() const;
    void SetMapObject(home::MapObject* object);  ///< unused
    bool Interactable() const;
    void SetInteractable(bool interactable);

    void Show(bool animate);
    void Hide(bool animate);

protected:
    void Awake() override;

private:
    engine::Ref<ui::ZephraButton> _button;
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<ui::LocalizedTextModule> _text;
    engine::Ref<engine::Image> _icon;

    engine::Ref<home::MapObject> _mapObject;

    FIELDS(MapMissionButton, _button, _canvasGroup, _text, _icon)
};

}  // namespace home
