#pragma once

#include "engine/core/Event.h"
#include "engine/input/Pointer.h"
#include "engine/ui/controls/Control.h"

#include <string>
#include <vector>

namespace engine {

class Text;

/// A drop-down list. A tap opens a copy of the list template, an inactive child that holds one sample item.
class Dropdown : public Control, public IPointerClick {
public:
    Event<int> Changed;
    /// Before the list is built: the last moment to update the options.
    Event<> Opening;

    /// Can be changed in place; what is added later shows at the next opening.
    std::vector<std::string>& Options() { return _options; }
    /// -1: nothing is chosen.
    int Value() const { return _value; }
    void SetValue(int index);
    /// Follows the choice, but anything can be written there.
    Text* Caption() const { return _caption.Get(); }

    /// The list, with one item in it: an object with a Button. It stands inactive until it is copied.
    void SetTemplate(SceneObject* list);
    void Open();
    void Close();
    bool IsOpen() const { return static_cast<bool>(_list); }

    void OnPointerClick(PointerData& pointer) override;

protected:
    void Awake() override;
    void OnDisable() override;

private:
    void ShowCaption();

    std::vector<std::string> _options;
    int _value = -1;
    Ref<Text> _caption;
    Ref<SceneObject> _template;
    Ref<SceneObject> _list;

    FIELDS(Dropdown, _options, _value, _caption, _template)
};

}  // namespace engine
