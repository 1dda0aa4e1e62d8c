#pragma once

#include "engine/core/Event.h"
#include "engine/core/Guid.h"
#include "engine/maths/Vector.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class DataValue;
struct InputControl;

/// Something that the player can do, whichever device it comes from. It starts disabled.
class InputAction final : public Object {
public:
    enum class Kind { Button, Value };
    struct Binding {
        Guid Id;
        std::string Path;  ///< "<Touchscreen>/touch0/press", "<Mouse>/position", "<Keyboard>/z"
    };

    /// A button outside of any set.
    InputAction(std::string name, std::string control);
    ~InputAction() override;

    // A button action begins and is performed on the press, and is cancelled on the release. A value action is
    // performed on every change.
    Event<InputAction&> Begun;
    Event<InputAction&> Performed;
    Event<InputAction&> Cancelled;
    /// Raised when the action is enabled or disabled.
    Event<InputAction&> Switched;

    bool IsEnabled() const { return _isEnabled; }
    void Enable();
    /// Ends a running press. A control that is still held when the action is enabled again starts no new press.
    void Disable();

    bool IsPressed() const { return _isPressed; }
    /// Of the bound control that was used last, in pixels.
    Vector2 Position() const;

    const Guid& Identifier() const { return _identifier; }
    enum Kind Kind() const { return _kind; }
    const std::vector<Binding>& Bindings() const { return _bindings; }  ///< unused

    // For the devices.
    void OnMoved(const InputControl& control);
    void OnPressed(const InputControl& control);
    void OnReleased(const InputControl& control);

    /// All that are enabled now, of any set or of none.
    static std::vector<Ref<InputAction>> AllEnabled();

private:
    friend class InputActionSet;
    InputAction();
    void Bind(Guid id, std::string path);
    bool Hears(const InputControl& control) const;

    Guid _identifier;
    enum Kind _kind = Kind::Button;
    std::vector<Binding> _bindings;
    std::vector<InputControl> _controls;  ///< one for each binding
    std::string _mask;
    std::vector<std::string> _devices;
    bool _isEnabled = false;
    bool _isPressed = false;
    int _pressedBy = 0;  ///< index of the binding that is pressed
};

/// Actions that are switched together.
class InputActionMap {
public:
    const std::string& Name() const { return _name; }
    const Guid& Identifier() const { return _identifier; }
    bool IsEnabled() const { return _isEnabled; }
    void Enable() { Switch(true); }
    void Disable() { Switch(false); }

    const std::vector<std::unique_ptr<InputAction>>& Actions() const { return _actions; }
    /// By name or identifier; throws KeyNotFound.
    InputAction& Find(std::string_view nameOrId) const;

private:
    friend class InputActionSet;
    void Switch(bool on);

    std::string _name;
    Guid _identifier;
    bool _isEnabled = false;
    std::vector<std::unique_ptr<InputAction>> _actions;
};

/// The maps of one description. Each set works by itself, also beside another one of the same text.
class InputActionSet {
public:
    /// From JSON text; throws FormatError.
    explicit InputActionSet(std::string_view description);
    InputActionSet(const InputActionSet&) = delete;
    InputActionSet& operator=(const InputActionSet&) = delete;

    const std::string& Name() const { return _name; }
    void Enable();
    void Disable();

    const std::vector<std::unique_ptr<InputActionMap>>& Maps() const { return _maps; }  ///< unused
    std::vector<InputAction*> Actions() const;
    bool Contains(const InputAction& action) const;
    /// By name or identifier; both throw KeyNotFound.
    InputActionMap& FindMap(std::string_view nameOrId) const;
    InputAction& Find(std::string_view nameOrId) const;

    /// Only bindings whose path has this prefix are active: "<Keyboard>"; empty: all.
    const std::string& BindingMask() const { return _mask; }  ///< unused
    void SetBindingMask(std::string mask);                    ///< unused
    /// Only these devices are listened to: "Keyboard", "Mouse"; empty: all.
    const std::vector<std::string>& Devices() const { return _devices; }  ///< unused
    void SetDevices(std::vector<std::string> devices);                    ///< unused

private:
    std::string _name;
    std::string _mask;
    std::vector<std::string> _devices;
    std::vector<std::unique_ptr<InputActionMap>> _maps;
};

}  // namespace engine
