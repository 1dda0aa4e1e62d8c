/*
 * Opens a list by cloning an inactive template and filling it with one button per option, and
 * destroys that clone on a choice, a second click or when disabled. Choosing closes the list
 * before the value is set, so listeners to Changed find it closed. The value is an index into the
 * options, or -1 for none.
 */
#include "engine/ui/controls/Dropdown.h"

#include "engine/data/Types.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"

namespace engine {

void Dropdown::SetValue(int index) {
    // Any index out of range becomes -1, which is reported as a change but leaves the old caption
    // standing.
    if (index < -1 || index >= static_cast<int>(_options.size())) index = -1;
    if (_value == index) return;
    _value = index;
    ShowCaption();
    Changed(index);
}

void Dropdown::ShowCaption() {
    if (_caption && _value >= 0) _caption->SetValue(_options[_value]);
}

void Dropdown::Awake() {
    if (_template) _template->SetActive(false);
    if (_value >= static_cast<int>(_options.size())) _value = -1;
    ShowCaption();
}

void Dropdown::SetTemplate(SceneObject* list) {
    _template = list;
    if (list) list->SetActive(false);
}

void Dropdown::OnDisable() { Close(); }

void Dropdown::Open() {
    if (IsOpen() || !_template) return;
    Opening();
    SceneObject& list = Clone(*_template, _template->Parent());
    _list = &list;
    // The one button in the template becomes the first item; the others are its copies.
    Button* first = list.Below<Button>(true);
    list.SetActive(true);
    if (!first) return;
    for (int i = 0; i < static_cast<int>(_options.size()); ++i) {
        Button& item = i == 0 ? *first : Clone(*first, first->Owner().Parent());
        if (Text* text = item.Owner().Below<Text>(true)) text->SetValue(_options[i]);
        // Later items are cloned from the first after it got its own handler, so each starts from
        // an empty event.
        item.Clicked.Clear();
        item.Clicked.Add(this, [this, i] {
            Close();
            SetValue(i);
        });
    }
    if (_options.empty()) first->Owner().SetActive(false);
}

void Dropdown::Close() {
    if (!_list) return;
    _list->SetActive(false);
    Destroy(_list);
    _list = nullptr;
}

void Dropdown::OnPointerClick(PointerData& pointer) {
    if (pointer.Dragged || !IsInteractableInHierarchy()) return;
    if (IsOpen())
        Close();
    else
        Open();
}

REGISTER_TYPE(Dropdown)

}  // namespace engine
