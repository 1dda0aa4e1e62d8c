#pragma once

#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "meta/city/gallery/ContentLoader.h"

#include <memory>

namespace city {

/// A page of the gallery that holds its content only while its trigger touches the one tagged "Viewport". A page that
/// merely passes by loads nothing, and one that comes back soon keeps what it has.
class GalleryItem : public engine::Component {
public:
    enum class GalleryItemState { None, WaitForLoading, Loading, Loaded, WaitForUnloading, Unloading, Unloaded };
    static constexpr float LoadingDelay = 0.2f;
    static constexpr float UnloadingDelay = 1;

    void Initialize(std::shared_ptr<ContentLoader> contentLoader) { _contentLoader = std::move(contentLoader); }
    GalleryItemState State() const { return _state; }
    void LoadContent();
    void UnloadContent();

protected:
    virtual void OnStateChanged(GalleryItemState /*state*/) {}
    virtual engine::Routine LoadContentRoutine() = 0;
    virtual void ReleaseContent() = 0;

    void OnRectTriggerEnter(engine::RectTrigger& other) override;
    void OnRectTriggerLeave(engine::RectTrigger& other) override;
    void OnEnable() override;
    /// A closed gallery holds no content, and no page is left half loaded.
    void OnDisable() override;

private:
    engine::Routine LoadRoutine();
    engine::Routine UnloadRoutine();
    void StopWork();
    void Unload();
    void SetState(GalleryItemState state);

    std::shared_ptr<ContentLoader> _contentLoader;
    ContentLoader::Operation _operation;
    engine::RoutineHandle _routine;  ///< the pending unload
    GalleryItemState _state = GalleryItemState::None;
    bool _isInViewport = false;
};

}  // namespace city
