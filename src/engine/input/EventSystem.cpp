/*
 * Finds what lies under a point of the screen and turns presses, moves and releases into events
 * for scene objects. PointerInput passes device events to the PointerTracker of the current
 * EventSystem, as long as its Pointing action is enabled. A press looks up its handlers and
 * remembers them until the release; moves are merely stored and become drag events once per frame,
 * in EndOfEvents. Handlers may switch input off in the middle of this, which cancels the pressed
 * pointers, so the tracker copies what it needs before it sends.
 */
#include "engine/input/EventSystem.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/input/InputActions.h"
#include "engine/input/InputControl.h"
#include "engine/input/Pointer.h"
#include "engine/input/WheelTouches.h"
#include "engine/input/WorldRaycaster.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/controls/TextInput.h"

#include <algorithm>
#include <map>
#include <optional>

namespace engine {

constexpr float dragThreshold = 10;     ///< pixels
constexpr float multiClickTime = 0.3f;  ///< seconds from one to the next

// Hit testing.

static bool CanBeTouched(const Canvas& canvas) {
    // The nearest raycaster on the canvas or above it decides, even if it isn't working; without
    // one the canvas can't be touched.
    for (const SceneObject* at = &canvas.Owner(); at; at = at->Parent())
        if (const auto* raycaster = at->Get<CanvasRaycaster>()) return raycaster->IsWorking();
    return false;
}

static SceneObject* HitOn(Canvas& canvas, Vector2 point) {
    const Camera* camera = canvas.WorldCamera();
    const auto& items = canvas.Content().Items(canvas);
    // Backwards, so that what is painted last, and thus on top, is asked first. A graphic that
    // fails one of the tests lets the touch fall to those beneath.
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        const Graphic& graphic = *item->Graphic;
        if (graphic.IsTouchable() && ContainsScreenPoint(graphic.Rect(), point, camera) &&
            canvas.Content().LetsTouchThrough(*item, point, camera) && graphic.AcceptsTouch(point, camera))
            return &graphic.Owner();
    }
    return nullptr;
}

// Canvases come before the world, so a touchable graphic hides the objects behind it whatever
// their camera's order.
EventSystem::Hit EventSystem::HitAt(Vector2 screenPoint) {
    const std::vector<Canvas*> canvases = Canvas::InPaintingOrder();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas)
        if (CanBeTouched(**canvas))
            if (SceneObject* object = HitOn(**canvas, screenPoint)) return {object, (*canvas)->WorldCamera()};

    // The camera that draws last is asked first.
    std::vector<WorldRaycaster*> worlds = FindAll<WorldRaycaster>();
    std::stable_sort(worlds.begin(), worlds.end(), [](const WorldRaycaster* a, const WorldRaycaster* b) {
        return a->ViewedBy().DrawOrder > b->ViewedBy().DrawOrder;
    });
    for (const WorldRaycaster* world : worlds)
        if (SceneObject* object = world->IsWorking() ? world->HitAt(screenPoint) : nullptr)
            return {object, &world->ViewedBy()};
    return {};
}

// Replaces an earlier span, even a longer one. Unscaled time keeps it running while the game's
// time is slowed or stopped.
void CanvasRaycaster::IgnoreTouchesFor(float seconds) { _ignoresUntil = Time::UnscaledNow() + seconds; }

bool CanvasRaycaster::IgnoresTouchesOn(const SceneObject& object) {
    const float now = Time::UnscaledNow();
    // Looks at each raycaster up to the root, unlike CanBeTouched, which stops at the nearest: one
    // ignoring ancestor is enough.
    for (const SceneObject* at = &object; at; at = at->Parent())
        if (const auto* raycaster = at->Get<CanvasRaycaster>(); raycaster && now < raycaster->_ignoresUntil)
            return true;
    return false;
}

// Pointer events.

class PointerTracker {
public:
    void Press(int id, Vector2 position) {
        const EventSystem::Hit hit = EventSystem::HitAt(position);
        TextInput::OnPressedAnywhere(hit.Object);
        Pressed& pointer = _pressed[id];
        pointer = {};
        pointer.data.Position = pointer.data.PressPosition = pointer.lastFrame = position;
        pointer.data.PointerId = id;
        pointer.data.TouchId = id + 1;
        pointer.data.PressCamera = hit.Camera;
        pointer.data.Pressed = hit.Object;
        // The pointer stays listed but has no handlers, so its moves and its release send nothing.
        if (hit && CanvasRaycaster::IgnoresTouchesOn(*hit.Object)) return;
        // A handler may disable input and erase this pointer, so its data is copied first.
        PointerData data = pointer.data;
        pointer.click = Pointer::HandlerOf(hit.Object, Pointer::Kind::Click);
        pointer.drag = Pointer::HandlerOf(hit.Object, Pointer::Kind::Drag);
        pointer.down = Pointer::HandlerOf(hit.Object, Pointer::Kind::Down);
        if (WheelTouches::IsActive() && pointer.down != pointer.drag) pointer.down = nullptr;  // it presses no button
        // Read before the first Send, after which `pointer` may refer to an erased entry.
        const Ref<SceneObject> drag = pointer.drag;
        if (pointer.down) Pointer::Send(*pointer.down, Pointer::Kind::Down, data);
        if (drag) Pointer::Send(*drag, Pointer::Kind::PotentialDrag, data);
    }

    // Several moves in one frame add up to a single drag event. A pointer that isn't pressed has
    // no entry and is ignored.
    void Move(int id, Vector2 position) {
        if (auto pointer = _pressed.find(id); pointer != _pressed.end()) pointer->second.data.Position = position;
    }

    /// No position means that the touch was cancelled, and nothing is clicked.
    void Release(int id, std::optional<Vector2> position) {
        auto found = _pressed.find(id);
        if (found == _pressed.end()) return;
        // Copied and erased before any handler runs. If one of them disables input, CancelAll no
        // longer finds this pointer and can't release it twice.
        const Pressed pointer = found->second;
        _pressed.erase(found);
        PointerData data = pointer.data;
        if (position) data.Position = *position;
        data.Delta = data.Position - pointer.lastFrame;
        data.Used = false;

        const Ref<SceneObject> released =
            position ? Pointer::HandlerOf(EventSystem::HitAt(*position).Object, Pointer::Kind::Click) : nullptr;
        if (pointer.down) Pointer::Send(*pointer.down, Pointer::Kind::Up, data);
        // Press and release must lead to the same click handler. After a drag it is a click only
        // if that object also handles the drag: a button inside a dragged list isn't clicked, but
        // an object that takes both is.
        const bool isClick = released && released == pointer.click && (!data.Dragged || pointer.click == pointer.drag);
        if (isClick) {
            const float now = Time::UnscaledNow();
            // The limit holds between neighbouring clicks: at 0, 0.2 and 0.4 seconds on one object
            // the counts are 1, 2 and 3, while a click at 1 second starts again at 1.
            _clicks = released == _lastClicked && now - _lastClick <= multiClickTime ? _clicks + 1 : 1;
            _lastClick = now;
            _lastClicked = released;
            data.ClickCount = _clicks;
            Pointer::Send(*released, Pointer::Kind::Click, data);
        }
        if (data.Dragged && pointer.drag) Pointer::Send(*pointer.drag, Pointer::Kind::EndDrag, data);
    }

    void Drag() {
        // The ids are collected first, since a handler may erase pointers while the loop runs.
        std::vector<int> ids;
        for (const auto& [id, pointer] : _pressed) ids.push_back(id);
        for (int id : ids) Drag(id);
    }

    void CancelAll() {
        while (!_pressed.empty()) Release(_pressed.begin()->first, std::nullopt);
    }

private:
    struct Pressed {
        PointerData data;
        Vector2 lastFrame;
        Ref<SceneObject> down, click, drag;
    };

    void Drag(int id) {
        auto found = _pressed.find(id);
        if (found == _pressed.end()) return;
        Pressed& pointer = found->second;
        PointerData& data = pointer.data;
        // Moves lastFrame along even when no drag follows, so Delta is the way of this frame
        // alone.
        data.Delta = data.Position - std::exchange(pointer.lastFrame, data.Position);
        data.Used = false;
        if (data.Delta == Vector2::Zero || !pointer.drag) return;
        // Measured from the press, not from the last frame. Two frames of 6 pixels in one
        // direction send nothing and then, at 12, BeginDrag and Drag together, with a Delta of 6.
        const bool begins = !data.Dragged && Distance(data.Position, data.PressPosition) > dragThreshold;
        data.Dragged |= begins;
        if (!data.Dragged) return;
        const Ref<SceneObject> handler = pointer.drag;
        PointerData shown = data;
        if (begins) Pointer::Send(*handler, Pointer::Kind::BeginDrag, shown);
        // The BeginDrag handler may have destroyed the object or cancelled the pointer, so both
        // are checked again.
        if (handler && _pressed.contains(id)) Pointer::Send(*handler, Pointer::Kind::Drag, shown);
    }

    std::map<int, Pressed> _pressed;
    Ref<SceneObject> _lastClicked;
    float _lastClick = 0;
    int _clicks = 0;
};

// The component.

static StaticState<std::vector<Ref<EventSystem>>> systems;

EventSystem::EventSystem()
    : _pointers(std::make_unique<PointerTracker>()),
      _pointing(std::make_unique<InputAction>("Pointing", "<Pointer>/press")) {
    // Covers each way of disabling the action: held pointers get their Up and EndDrag, but no
    // click.
    _pointing->Switched.Add([this](InputAction& pointing) {
        if (!pointing.IsEnabled()) _pointers->CancelAll();
    });
}
EventSystem::~EventSystem() = default;

// The system that was enabled first serves; others wait until it is disabled.
EventSystem* EventSystem::Current() { return systems->empty() ? nullptr : systems->front().Get(); }

void EventSystem::OnEnable() {
    systems->push_back(this);
    _pointing->Enable();
}

void EventSystem::OnDisable() {
    _pointing->Disable();
    std::erase_if(*systems, [this](const Ref<EventSystem>& system) { return !system || system == this; });
}

// While nobody listens, events are dropped. A press from that time leaves no entry, so its later
// release does nothing.
static PointerTracker* Listening() {
    EventSystem* current = EventSystem::Current();
    return current && current->Pointing().IsEnabled() ? &current->Pointers() : nullptr;
}

void PointerInput::Moved(int pointer, Vector2 position) {
    if (PointerTracker* pointers = Listening()) pointers->Move(pointer, position);
}
void PointerInput::Pressed(int pointer, Vector2 position) {
    if (PointerTracker* pointers = Listening()) pointers->Press(pointer, position);
}
void PointerInput::Released(int pointer, Vector2 position) {
    if (PointerTracker* pointers = Listening()) pointers->Release(pointer, position);
}
void PointerInput::Cancelled(int pointer) {
    if (PointerTracker* pointers = Listening()) pointers->Release(pointer, std::nullopt);
}
void PointerInput::EndOfEvents() {
    if (PointerTracker* pointers = Listening()) pointers->Drag();
}

REGISTER_TYPE(EventSystem)
REGISTER_TYPE(CanvasRaycaster)

}  // namespace engine
