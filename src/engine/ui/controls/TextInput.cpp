/*
 * Edits one line of text while the field has the focus, which a shared reference gives to one
 * field at a time. Update feeds typed characters to Insert and handles the caret and erasing keys;
 * both change the text through Replace, which stores text and caret, raises Changed and redraws.
 * The caret counts characters, not bytes, so the text is unpacked into char32_t for an edit and
 * packed again.
 */
#include "engine/ui/controls/TextInput.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/input/Devices.h"
#include "engine/text/Text.h"
#include "engine/time/Time.h"
#include "engine/ui/Text.h"

#include <cmath>

namespace engine {

/// The field that has the keyboard focus.
static StaticState<Ref<TextInput>> focused;

static std::u32string Characters(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters += TakeCharacter(text);
    return characters;
}

static std::string ToText(std::u32string_view characters) {
    std::string text;
    for (char32_t character : characters) Append(text, character);
    return text;
}

void TextInput::SetValue(std::string value) {
    if (_value == value) return;
    // Counted in its own statement, before the text is moved away.
    const int end = static_cast<int>(Characters(value).size());
    Replace(std::move(value), end);
}

void TextInput::Replace(std::string value, int caret) {
    _caret = caret;
    if (_value != value) {
        _value = std::move(value);
        Changed(_value);  // a handler may change the text and the caret
    }
    Show();
}

// With limit 5, inserting "xy" into "abcd" at caret 2 gives "abxcd" and caret 3, and the y is
// dropped. Changed is raised at most once, at the end, however long the inserted text is.
void TextInput::Insert(std::string_view text) {
    std::u32string all = Characters(_value);
    int caret = std::min(_caret, static_cast<int>(all.size()));
    for (char32_t character : Characters(text)) {
        if (character < ' ' || character == Key::Delete) continue;
        if (_limit > 0 && static_cast<int>(all.size()) >= _limit) break;
        if (Filter) character = Filter(ToText(all), caret, character);
        if (character != 0) all.insert(all.begin() + caret++, character);
    }
    Replace(ToText(all), caret);
}

void TextInput::Focus() {
    if (_isFocused || !IsWorking() || !IsInteractableInHierarchy()) return;
    // Comes before the new focus is stored, because EndEdit clears the shared reference and closes
    // the keyboard.
    if (*focused) (*focused)->EndEdit();
    *focused = this;
    _isFocused = true;
    _caret = static_cast<int>(Characters(_value).size());
    ScreenKeyboard::Open();
    Show();
}

void TextInput::EndEdit() {
    // A second call does nothing, and a handler of EditEnded already finds the field without
    // focus.
    if (!std::exchange(_isFocused, false)) return;
    *focused = nullptr;
    ScreenKeyboard::Close();
    Show();
    EditEnded(_value);
}

void TextInput::OnPressedAnywhere(const SceneObject* pressed) {
    const Ref<TextInput> input = *focused;
    if (!input) return;
    // A press on the field or on something inside it keeps the focus; a null pointer, a press on
    // nothing, ends it.
    for (; pressed; pressed = pressed->Parent())
        if (pressed == &input->Owner()) return;
    input->EndEdit();
}

void TextInput::OnPointerClick(PointerData& pointer) {
    if (!pointer.Dragged) Focus();
}

void TextInput::Awake() { Show(); }
void TextInput::OnDisable() { EndEdit(); }

void TextInput::Update() {
    if (!_isFocused) return;
    const Keyboard* keyboard = Keyboard::Current();
    if (keyboard) {
        if (!keyboard->Typed().empty()) Insert(keyboard->Typed());
        std::u32string all = Characters(_value);
        const int length = static_cast<int>(all.size());
        if (keyboard->WentDown(Key::Left)) _caret = std::max(_caret - 1, 0);
        if (keyboard->WentDown(Key::Right)) _caret = std::min(_caret + 1, length);
        if (keyboard->WentDown(Key::Home)) _caret = 0;
        if (keyboard->WentDown(Key::End)) _caret = length;
        const int erased = keyboard->WentDown(Key::Backspace) ? _caret - 1
                           : keyboard->WentDown(Key::Delete)  ? _caret
                                                              : -1;
        // In "abc" with the caret at 2, Backspace erases index 1 and Delete index 2. Backspace at
        // the start gives -1 and Delete at the end gives the length, so neither erases.
        if (erased >= 0 && erased < length) {
            all.erase(all.begin() + erased);
            Replace(ToText(all), erased);
        }
        if (keyboard->WentDown(Key::Enter) || keyboard->WentDown(Key::Escape)) return EndEdit();
    }
    // Redrawn each frame for the caret's blinking, half a second on and half a second off.
    Show();
}

void TextInput::Show() {
    if (_text) _text->SetValue(_value);
    if (_placeholder) _placeholder->SetActive(_value.empty() && !_isFocused);
    if (!_caretMark) return;
    const bool isVisible = _isFocused && std::fmod(Time::UnscaledNow(), 1.0f) < 0.5f;
    if (_caretMark->IsActive() != isVisible) _caretMark->SetActive(isVisible);
    if (!isVisible || !_text || !_text->Font()) return;
    float x = 0, whole = 0;
    int index = 0;
    for (char32_t character : Characters(_value)) {
        const auto advance = static_cast<float>(_text->Font()->Advance(character, _text->Size()));
        if (index++ < _caret) x += advance;
        whole += advance;
    }
    const engine::Rect area = _text->Rect().Rect();
    // A text 40 wide, centred in an area of 100, starts 30 from the left, so a caret 10 into it
    // stands at 40.
    x += area.x + (area.width - whole) * FractionOf(_text->Alignment()).x;
    const Vector3 place = _text->GetTransform().PointToWorld({x, area.Center().y, 0});
    if (_caretMark->GetTransform().Position() != place) _caretMark->GetTransform().SetPosition(place);
}

REGISTER_TYPE(TextInput)

}  // namespace engine
