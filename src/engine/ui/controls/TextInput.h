#pragma once

#include "engine/core/Event.h"
#include "engine/input/Pointer.h"
#include "engine/ui/controls/Control.h"

#include <functional>
#include <string>

namespace engine {

class Text;

/// A single-line text field. A tap gives it the focus and opens the phone's keyboard.
class TextInput : public Control, public IPointerClick {
public:
    Event<const std::string&> Changed;
    /// The focus is gone, or the text was submitted.
    Event<const std::string&> EditEnded;
    /// Called for each typed or pasted character, with the text so far and the position. Returns the character to
    /// insert, or 0 for none. Text set by code isn't checked.
    std::function<char32_t(const std::string& text, int index, char32_t character)> Filter;

    const std::string& Value() const { return _value; }
    /// The caret goes to the end.
    void SetValue(std::string value);

    bool IsFocused() const { return _isFocused; }
    void Focus();
    void EndEdit();

    /// A press anywhere else ends the editing.
    static void OnPressedAnywhere(const SceneObject* pressed);
    void Insert(std::string_view text);  ///< as if typed, at the caret
    void OnPointerClick(PointerData& pointer) override;

protected:
    void Awake() override;
    void OnDisable() override;
    void Update() override;

private:
    void Replace(std::string value, int caret);
    void Show();

    std::string _value;
    Ref<Text> _text;
    Ref<SceneObject> _placeholder;
    Ref<SceneObject> _caretMark;
    int _limit = 0;  ///< characters; 0: none

    int _caret = 0;  ///< in characters
    bool _isFocused = false;

    FIELDS(TextInput, _value, _text, _placeholder, _caretMark, _limit)
};

}  // namespace engine
