// A line to type into, or several. Letters are selected by dragging over them, with the shift key
// or by a double click; the usual keys copy, cut and paste.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/ui/bound_call.h"
#include "engine/ui/text.h"
#include "engine/ui/widget.h"

namespace engine {

enum class ContentType { Standard, Password };
enum class KeyboardType { Default, Number, Phone };  // what can be typed at all

class InputField : public Widget, public PointerClickHandler, public SelectHandler {
  public:
    std::string text;
    Ref<Text> label;           // shows it
    Ref<Graphic> placeholder;  // shows while there is none
    int characterLimit = 0;    // 0: none
    ContentType contentType = ContentType::Standard;
    KeyboardType keyboard = KeyboardType::Default;
    bool multiLine = false;  // else the return key ends the typing
    Listeners<const std::string&> onChanged{*this}, onSubmit{*this};
    Listeners<> onSelected{*this}, onDeselected{*this};
    std::vector<BoundCall> calls;  // when the text changes

    // As if it had been typed: cut to the limit, and tells the listeners if that changes it.
    void SetText(std::string_view wish);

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
    // From the first selected byte to the one after the last; both are the caret when there is
    // none.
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
    void ShowCaret(int letter);
    void ShiftLabel(float left);

    std::size_t caret_ = 0;   // a byte of the text, the first of a letter
    std::size_t anchor_ = 0;  // where the selection began
    double caretMoved_ = 0;
    bool isSelecting_ = false;  // with the finger
    Ref<Graphic> caretLine_;
    Ref<Graphic> selection_;
    float shift_ = 0;  // of the label, to the left
};
BOOST_DESCRIBE_ENUM(ContentType, Standard, Password)
BOOST_DESCRIBE_ENUM(KeyboardType, Default, Number, Phone)

}  // namespace engine
