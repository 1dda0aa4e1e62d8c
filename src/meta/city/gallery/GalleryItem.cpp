/*
 * Moves a page through its states as it enters and leaves the viewport. Loading takes its turn in
 * the shared loader, while the delayed unload is a routine of the page itself; `StopWork` cancels
 * both before a new direction is taken. Only a loaded page gets the unloading delay, an unfinished
 * one is released at once.
 */
#include "meta/city/gallery/GalleryItem.h"

#include "engine/physics/RectTrigger.h"

namespace city {

using enum GalleryItem::GalleryItemState;

static bool IsViewport(const engine::RectTrigger& trigger) { return trigger.Owner().Tag() == "Viewport"; }

void GalleryItem::OnRectTriggerEnter(engine::RectTrigger& other) {
    if (!IsViewport(other)) return;
    _isInViewport = true;
    LoadContent();
}
void GalleryItem::OnRectTriggerLeave(engine::RectTrigger& other) {
    if (!IsViewport(other)) return;
    _isInViewport = false;
    UnloadContent();
}

void GalleryItem::OnEnable() {
    // Disabling doesn't clear the flag, so a page still in the viewport loads again without a new
    // enter event.
    if (_isInViewport) LoadContent();
}
void GalleryItem::OnDisable() {
    if (_state == None || _state == Unloaded) return;
    StopWork();
    Unload();
}

void GalleryItem::LoadContent() {
    if (_state == WaitForLoading || _state == Loading || _state == Loaded) return;
    StopWork();
    // The content is still there, since the cancelled routine releases it only after its delay.
    if (_state == WaitForUnloading) return SetState(Loaded);
    SetState(WaitForLoading);
    // The page dequeues the operation before it is disabled or destroyed.
    _operation = _contentLoader->Enqueue([this] { return LoadRoutine(); });
}

void GalleryItem::UnloadContent() {
    if (_state != WaitForLoading && _state != Loading && _state != Loaded) return;
    StopWork();
    if (_state == Loaded)
        _routine = engine::StartRoutine(this, UnloadRoutine());
    else
        Unload();
}

engine::Routine GalleryItem::LoadRoutine() {
    // The delay is part of the page's turn in the loader: three queued pages wait at least 0.6
    // seconds in all.
    co_yield engine::RealSeconds{LoadingDelay};
    SetState(Loading);
    co_yield LoadContentRoutine();
    SetState(Loaded);
    _operation = nullptr;
}

engine::Routine GalleryItem::UnloadRoutine() {
    SetState(WaitForUnloading);
    co_yield engine::RealSeconds{UnloadingDelay};
    Unload();
}

void GalleryItem::StopWork() {
    engine::StopRoutine(_routine);
    _contentLoader->Dequeue(std::exchange(_operation, nullptr));
}

void GalleryItem::Unload() {
    SetState(Unloading);
    // Also reached from `WaitForLoading`, so implementations must cope with content that was never
    // or only partly loaded.
    ReleaseContent();
    SetState(Unloaded);
}

void GalleryItem::SetState(GalleryItemState state) {
    _state = state;
    OnStateChanged(state);
}

}  // namespace city
