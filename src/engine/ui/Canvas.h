#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/RectTransform.h"

#include <memory>
#include <vector>

namespace engine {

class Camera;
class CanvasContent;

/// A `World` canvas keeps the place and size of its own rectangle, and is seen by the main camera: a label on a box.
enum class CanvasMode { Camera, Overlay, World };
ENUM_NAMES(CanvasMode, Camera, Overlay, World)

/// The surface that a tree of graphics is painted on: a plane that fills a camera's view, or an overlay above all
/// cameras. A nested canvas is part of its parent, unless it has its own order.
class Canvas : public Component {
public:
    static constexpr bool OnePerObject = true;

    Canvas();
    ~Canvas() override;

    /// Mode, camera and plane are those of the uppermost canvas.
    CanvasMode Mode() const { return Root()._mode; }
    void SetMode(CanvasMode mode);
    /// None for overlays. A canvas whose camera is destroyed becomes an overlay.
    Camera* WorldCamera() const;
    void SetWorldCamera(Camera* camera);
    float PlaneDistance() const { return Root()._planeDistance; }
    void SetPlaneDistance(float distance);

    /// Lower ones are painted first; at equal order the farther plane, then the one that was activated first.
    int SortingOrder() const;
    void SetSortingOrder(int order);
    /// Gives a nested canvas its own sorting order.
    void SetHasOwnOrder(bool own);
    /// False when it is painted as part of the canvas above.
    bool IsPaintedAlone() const;

    /// Pixels per canvas unit.
    float ScaleFactor() const { return Root()._scaleFactor; }
    engine::Rect PixelRect() const;
    RectTransform& Rect() const { return RectOf(*this); }
    /// The uppermost canvas at or above this one.
    const Canvas& Root() const;

    /// The nearest one at or above an object, or none.
    static Canvas* Of(const SceneObject& object);
    /// All working canvases that aren't painted as part of a parent, in painting order: by camera, then the overlays.
    static std::vector<Canvas*> InPaintingOrder();
    /// Updates all canvases for the current screen size, camera and plane.
    static void RefreshAll();

    CanvasContent& Content() const { return *_content; }

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class CanvasScaler;
    void Refresh();

    CanvasMode _mode = CanvasMode::Camera;
    Ref<Camera> _worldCamera;
    float _planeDistance = 100;
    int _sortingOrder = 0;
    bool _hasOwnOrder = false;

    float _scaleFactor = 1;
    std::unique_ptr<CanvasContent> _content;

    FIELDS(Canvas, _mode, _worldCamera, _planeDistance, _sortingOrder, _hasOwnOrder)
};

/// Scales the canvas so that a reference area fits on any screen; what is left over is extra room.
class CanvasScaler : public Component {
public:
    static constexpr bool OnePerObject = true;

    Vector2 ReferenceSize() const { return _referenceSize; }
    /// Makes the orthographic camera of the canvas show just the canvas' height: one unit of it is one of the world.
    bool FitsCamera() const { return _fitsCamera; }
    void SetFitsCamera(bool fits);

private:
    Vector2 _referenceSize{1080, 1920};
    bool _fitsCamera = false;

    FIELDS(CanvasScaler, _referenceSize, _fitsCamera)
};

}  // namespace engine
