/*
 * Parses control paths, passes device events to the actions that are bound to them, and builds
 * sets of actions from JSON. An event enters through InputDispatch, which offers it to the actions
 * in one shared list; an action that hears the control then raises its own events. Enabling and
 * disabling keep that list up to date, so an action outside it gets no device events. Maps own
 * their actions, and a set owns its maps and copies its mask and device filter into each action.
 */
#include "engine/input/InputActions.h"

#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/data/Json.h"
#include "engine/input/Devices.h"
#include "engine/input/InputControl.h"
#include "engine/text/Text.h"

#include <algorithm>

namespace engine {

// Holds an action at most once, in the order of enabling, because Enable returns early for one
// that is already on.
static StaticState<std::vector<Ref<InputAction>>> enabled;

// Controls.

InputControl InputControl::Find(std::string_view path) {
    // Shortens the path only on a match, so a failed test leaves it whole for the next one.
    auto take = [&path](std::string_view start) {
        if (!path.starts_with(start)) return false;
        path.remove_prefix(start.size());
        return true;
    };
    if (path == "<Pointer>/press") return {Kind::AnyPointer};
    if (path == "<Mouse>/position") return {Kind::MousePosition};
    if (path == "<Mouse>/leftButton") return {Kind::MouseButton};
    if (take("<Keyboard>/")) {
        // A code of 0 means that no key has this name, and the result is then of kind None.
        const int key = Key::Find(path);
        return {key ? Kind::Key : Kind::None, key};
    }
    if (!take("<Touchscreen>/touch")) return {};
    // For "<Touchscreen>/touch12/press" the rest is "12/press": end is 2, the number 12, and
    // "press" remains. Without a second slash the number may still parse, so npos is rejected
    // separately.
    const std::size_t end = path.find('/');
    const std::optional<int> number = ParseInt(path.substr(0, end));
    if (!number || *number < 0 || end == path.npos) return {};
    path.remove_prefix(end + 1);
    if (path == "position") return {Kind::TouchPosition, *number};
    if (path == "press") return {Kind::TouchPress, *number};
    if (path == "tap") return {Kind::TouchTap, *number};
    return {};
}

template <class Call>
static void ForEnabled(Call&& call) {
    // Loops over a copy, since a handler may enable or disable actions and so change the list. An
    // action that an earlier handler switched off is skipped, and one switched on meanwhile first
    // hears the next event.
    for (const Ref<InputAction>& action : std::vector(*enabled))
        if (action && action->IsEnabled()) call(*action);
}

void InputDispatch::Moved(InputControl control) {
    ForEnabled([&](InputAction& action) { action.OnMoved(control); });
}
void InputDispatch::Pressed(InputControl control) {
    ForEnabled([&](InputAction& action) { action.OnPressed(control); });
}
void InputDispatch::Released(InputControl control) {
    ForEnabled([&](InputAction& action) { action.OnReleased(control); });
}

// Actions.

InputAction::InputAction() = default;
InputAction::InputAction(std::string name, std::string control) {
    SetName(std::move(name));
    Bind(Guid::New(), std::move(control));
}
InputAction::~InputAction() {
    // Leaves the list without raising Cancelled or Switched.
    std::erase_if(*enabled, [this](const Ref<InputAction>& action) { return action == this; });
}

// Throws before either list grows, so that _controls and _bindings keep matching indices, which
// Hears relies on.
void InputAction::Bind(Guid id, std::string path) {
    const InputControl control = InputControl::Find(path);
    if (control.Kind == InputControl::Kind::None) throw FormatError("No device has a control \"" + path + "\".");
    _controls.push_back(control);
    _bindings.push_back({id, std::move(path)});
}

void InputAction::Enable() {
    if (std::exchange(_isEnabled, true)) return;
    enabled->push_back(this);
    Switched(*this);
}

void InputAction::Disable() {
    if (!std::exchange(_isEnabled, false)) return;
    // Off the list and no longer pressed before handlers run, so they see the final state;
    // Cancelled comes before Switched.
    std::erase_if(*enabled, [this](const Ref<InputAction>& action) { return action == this; });
    if (std::exchange(_isPressed, false)) Cancelled(*this);
    Switched(*this);
}

std::vector<Ref<InputAction>> InputAction::AllEnabled() { return *enabled; }

Vector2 InputAction::Position() const {
    const InputControl* last = nullptr;
    // Only a later use replaces the choice, so the first binding wins while none has been used.
    // Without bindings the result is a default vector.
    for (const InputControl& control : _controls)
        if (!last || control.LastUse() > last->LastUse()) last = &control;
    return last ? last->Position() : Vector2();
}

// One binding must pass all three tests: same control, path within the mask, device listed. With
// the device "Mouse", "<Mouse>/position" passes and "<Keyboard>/z" does not.
bool InputAction::Hears(const InputControl& control) const {
    for (std::size_t i = 0; i < _controls.size(); ++i) {
        const std::string& path = _bindings[i].Path;
        if (!(_controls[i] == control) || !path.starts_with(_mask)) continue;
        auto isOn = [&path](const std::string& device) { return path.starts_with("<" + device + ">"); };
        if (_devices.empty() || std::any_of(_devices.begin(), _devices.end(), isOn)) return true;
    }
    return false;
}

void InputAction::OnMoved(const InputControl& control) {
    if (_kind == Kind::Value && Hears(control)) Performed(*this);
}

void InputAction::OnPressed(const InputControl& control) {
    // While one control holds the action down, presses of its other controls are ignored.
    if (_kind != Kind::Button || _isPressed || !Hears(control)) return;
    _isPressed = true;
    // Hears has just matched one of these controls, so the search succeeds and the index is in
    // range.
    _pressedBy = static_cast<int>(std::find(_controls.begin(), _controls.end(), control) - _controls.begin());
    Begun(*this);
    // A Begun handler may have disabled the action, which already raised Cancelled; Performed must
    // not follow then.
    if (_isPressed) Performed(*this);
}

void InputAction::OnReleased(const InputControl& control) {
    // Only the control that started the press ends it. Mask and devices are not asked again, so
    // changing them during a press cannot leave it stuck.
    if (!_isPressed || !(_controls[_pressedBy] == control)) return;
    _isPressed = false;
    Cancelled(*this);
}

// Maps and sets.

template <class T>
static T& FindIn(const std::vector<std::unique_ptr<T>>& all, std::string_view nameOrId, const char* what) {
    // Names are compared exactly, and the first match in list order wins.
    for (const auto& one : all)
        if (one->Name() == nameOrId || one->Identifier().ToString() == nameOrId) return *one;
    throw KeyNotFound("There is no " + std::string(what) + " \"" + std::string(nameOrId) + "\".");
}

InputAction& InputActionMap::Find(std::string_view nameOrId) const { return FindIn(_actions, nameOrId, "action"); }

void InputActionMap::Switch(bool on) {
    // Records the last switch of the whole map; its actions can still be switched one by one.
    _isEnabled = on;
    for (const auto& action : _actions) {
        if (on)
            action->Enable();
        else
            action->Disable();
    }
}

// A missing field and one that is not a string both give an empty text.
static std::string TextOf(const DataValue& record, std::string_view name) {
    const DataValue* value = record.Find(name);
    const std::string* text = value ? value->As<std::string>() : nullptr;
    return text ? *text : std::string();
}

static const DataValue::Array& ListOf(const DataValue& record, std::string_view name) {
    // Static, because the function returns a reference, which must outlive the call even when
    // there is no list.
    static const DataValue::Array none;
    const DataValue* value = record.Find(name);
    const DataValue::Array* list = value ? value->As<DataValue::Array>() : nullptr;
    return list ? *list : none;
}

static Guid IdOf(const DataValue& record) {
    const std::string id = TextOf(record, "id");
    // An entry without an id gets a new one on each load, so only ids written in the description
    // can be used for lookups across runs.
    return id.empty() ? Guid::New() : Guid::Parse(id);
}

InputActionSet::InputActionSet(std::string_view description) {
    const DataValue document = ReadJson(description, "input actions");
    _name = TextOf(document, "name");
    for (const DataValue& mapData : ListOf(document, "maps")) {
        InputActionMap& map = *_maps.emplace_back(std::make_unique<InputActionMap>());
        map._name = TextOf(mapData, "name");
        map._identifier = IdOf(mapData);
        for (const DataValue& actionData : ListOf(mapData, "actions")) {
            // The default constructor is private to InputAction and its friends, so make_unique
            // could not call it.
            InputAction& action = *map._actions.emplace_back(std::unique_ptr<InputAction>(new InputAction()));
            action.SetName(TextOf(actionData, "name"));
            action._identifier = IdOf(actionData);
            // Any other type, or none, makes a value action.
            action._kind = EqualsIgnoringCase(TextOf(actionData, "type"), "Button") ? InputAction::Kind::Button
                                                                                    : InputAction::Kind::Value;
        }
        // Bindings name their action by name or id, so all actions of the map must exist before
        // this loop.
        for (const DataValue& binding : ListOf(mapData, "bindings"))
            map.Find(TextOf(binding, "action")).Bind(IdOf(binding), TextOf(binding, "path"));
    }
}

void InputActionSet::Enable() {
    for (const auto& map : _maps) map->Enable();
}
void InputActionSet::Disable() {
    for (const auto& map : _maps) map->Disable();
}

// The pointers are owned by the maps and must not be kept longer than the set.
std::vector<InputAction*> InputActionSet::Actions() const {
    std::vector<InputAction*> all;
    for (const auto& map : _maps)
        for (const auto& action : map->Actions()) all.push_back(action.get());
    return all;
}

bool InputActionSet::Contains(const InputAction& action) const {
    const std::vector<InputAction*> all = Actions();
    // Compares addresses: an equally named action of another set is not contained.
    return std::find(all.begin(), all.end(), &action) != all.end();
}

InputActionMap& InputActionSet::FindMap(std::string_view nameOrId) const { return FindIn(_maps, nameOrId, "map"); }

InputAction& InputActionSet::Find(std::string_view nameOrId) const {
    // Searches across all maps in order, so for a name used in two maps the earlier map wins.
    for (InputAction* action : Actions())
        if (action->Name() == nameOrId || action->Identifier().ToString() == nameOrId) return *action;
    throw KeyNotFound("There is no action \"" + std::string(nameOrId) + "\".");
}

void InputActionSet::SetBindingMask(std::string mask) {
    _mask = std::move(mask);
    // Hears reads the action's own copy, so each one must be updated.
    for (InputAction* action : Actions()) action->_mask = _mask;
}

void InputActionSet::SetDevices(std::vector<std::string> devices) {
    _devices = std::move(devices);
    for (InputAction* action : Actions()) action->_devices = _devices;
}

}  // namespace engine
