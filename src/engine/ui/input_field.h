// A text field with one or more lines. The player selects text by dragging or with the shift key,
// and all of it by a double click. The usual shortcuts copy, cut and paste.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/ui/bound_call.h"
#include "engine/ui/text.h"
#include "engine/ui/widget.h"

namespace engine {

enum class ContentType { Standard, Password };
// The accepted characters. `Number` is for codes: if the player selects a field that is full, the
// next digit replaces the whole code, which was probably wrong. `Phone` keeps the end of a number
// that is too long, because it may begin with a country code.
enum class KeyboardType { Default, Number, Phone };

class InputField : public Widget, public PointerClickHandler, public SelectHandler {
  public:
    std::string text;
    Ref<Text> label;           // shows the text
    Ref<Graphic> placeholder;  // visible while the text is empty
    int characterLimit = 0;    // 0: no limit
    ContentType contentType = ContentType::Standard;
    KeyboardType keyboard = KeyboardType::Default;
    bool multiLine = false;  // false: the return key submits the text and ends the input
    Listeners<const std::string&> onChanged{*this}, onSubmit{*this};
    Listeners<> onSelected{*this}, onDeselected{*this};
    std::vector<BoundCall> calls;  // methods to call when the text changes

    // Replaces the text as if the player had typed it: drops characters that are not accepted or
    // exceed the limit, and calls the listeners if the text has changed.
    void SetText(std::string_view newText);
    // Selects the text, so that the next typed character replaces it.
    void SelectAll();

    bool IsFocused() const;
    void Focus();
    void Unfocus();

    void Show() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnKey(const WindowEvent& event) override;
    BOOST_DESCRIBE_CLASS(InputField, (Widget),
                         (text, label, placeholder, characterLimit, contentType, keyboard,
                          multiLine, calls, SetText),
                         (), ())

  private:
    // The selected part of the text, as bytes [first, last). If nothing is selected, both are the
    // position of the caret.
    struct Range {
        std::size_t first, last;
    };
    Range Selected() const { return {std::min(caret_, anchor_), std::max(caret_, anchor_)}; }
    void Replace(Range range, std::string_view typed);
    void PressKey(std::string_view key);
    void PressShortcut(std::string_view key);
    void MoveCaret(std::size_t to, bool selects);
    std::size_t ByteAt(Vector2 screen) const;
    void ShowSelection();
    void ShowCaret(int character);
    void ShiftLabel(Vector2 shift);
    float HeightAbove(const Rect& caret);

    std::size_t caret_ = 0;     // byte index in the text, at the start of a character
    std::size_t anchor_ = 0;    // byte index where the selection began
    double caretMoved_ = 0;     // when the caret was last moved; it blinks from then on
    bool isSelecting_ = false;  // true while the player drags to select text
    Ref<Graphic> caretLine_;
    Ref<Graphic> selection_;
    Vector2 shift_;  // how far the text is moved to show the caret: x to the left, y up
};
BOOST_DESCRIBE_ENUM(ContentType, Standard, Password)
BOOST_DESCRIBE_ENUM(KeyboardType, Default, Number, Phone)

}  // namespace engine
