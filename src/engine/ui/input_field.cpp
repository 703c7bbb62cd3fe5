#include "engine/ui/input_field.h"

#include "engine/device/application.h"
#include "engine/draw/pen.h"
#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/text/utf8.h"
#include "engine/ui/event_system.h"
#include "engine/ui/fingerprint.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"

namespace engine {
namespace {

bool StartsCharacter(const std::string& text, std::size_t at) {
    return at == 0 || at >= text.size() || (static_cast<unsigned char>(text[at]) & 0xC0) != 0x80;
}
std::size_t Before(const std::string& text, std::size_t at) {
    while (at > 0 && !StartsCharacter(text, --at)) {
    }
    return at;
}
std::size_t After(const std::string& text, std::size_t at) {
    while (at < text.size() && !StartsCharacter(text, ++at)) {
    }
    return at;
}
int CountCharacters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) TakeCharacter(text);
    return count;
}
void Shorten(std::string& text, int length) {
    std::string_view rest = text;
    while (!rest.empty() && length-- > 0) TakeCharacter(rest);
    text.resize(text.size() - rest.size());
}
bool IsDown(std::string_view key) {
    return Input::KeyIsDown(fmt::format("Left {}", key)) ||
           Input::KeyIsDown(fmt::format("Right {}", key));
}

class SelectionMark : public Graphic {
  public:
    std::vector<Rect> rects;

    void Draw(Batch& mesh) override {
        for (const Rect& rect : rects) AddPicture(mesh, nullptr, rect, {}, Tinted());
    }
    std::uint64_t Hash() const override {
        Fingerprint print;
        print.Add(color);
        for (const Rect& rect : rects) {
            print.Add(Vector2{rect.x, rect.y});
            print.Add(Vector2{rect.width, rect.height});
        }
        return print.Value();
    }
    BOOST_DESCRIBE_CLASS(SelectionMark, (Graphic), (), (), ())
};
COMPONENT(SelectionMark);

}  // namespace

void InputField::SetText(std::string_view newText) {
    Replace({0, text.size()}, newText);
}

void InputField::Replace(Range range, std::string_view typed) {
    std::string next = ComposeCharacters(std::string_view(text).substr(0, range.first));
    const std::string rest = text.substr(range.last);
    const std::size_t first = next.size();
    const int lengthBefore = CountCharacters(next);
    while (!typed.empty()) {
        const std::string_view before = typed;
        const char32_t character = TakeCharacter(typed);
        const bool isDigit = character >= '0' && character <= '9';
        const bool onKeyboard = keyboard == KeyboardType::Default || isDigit ||
                                (keyboard == KeyboardType::Phone &&
                                 (character == '+' || character == '*' || character == '#'));
        const bool isInvalid = character == 0xFFFD;  // some programs copy invalid UTF-8
        const bool isLineEnd = character == '\r' || (character == '\n' && !multiLine);
        if (!onKeyboard || isInvalid || isLineEnd) continue;
        next += before.substr(0, before.size() - typed.size());
    }
    // Also composes the text before the caret, because some keyboards send an accent after its
    // letter.
    next = ComposeCharacters(next);
    if (characterLimit > 0 && keyboard == KeyboardType::Phone) {
        // Keeps the end of a number that is too long, because it may begin with a country code.
        const int excess = CountCharacters(next) + CountCharacters(rest) - characterLimit;
        if (excess > 0) next.erase(first, static_cast<std::size_t>(excess));
    }
    if (characterLimit > 0)
        Shorten(next, std::max(characterLimit - CountCharacters(rest), lengthBefore));
    // An accent after the caret joins the letter that is now before it.
    next = ComposeCharacters(next + rest);
    const auto sameEnd = std::mismatch(next.rbegin(), next.rend(), rest.rbegin(), rest.rend());
    std::size_t caret = sameEnd.first.base() - next.begin();
    while (!StartsCharacter(next, caret)) ++caret;
    MoveCaret(caret, false);
    if (next == text) return;
    text = next;
    CallBound(calls, text);
    onChanged.Call(next);
}

bool InputField::IsFocused() const {
    const EventSystem* events = EventSystem::Current();
    return events && events->Selected() == &Object();
}

void InputField::Focus() {
    EventSystem* events = EventSystem::Current();
    if (events && IsInteractable()) events->Select(&Object());
}

void InputField::Unfocus() {
    if (IsFocused()) EventSystem::Current()->Select(nullptr);
}

void InputField::MoveCaret(std::size_t to, bool selects) {
    caret_ = to;
    if (!selects) anchor_ = to;
    caretMoved_ = Clock::UnscaledTime();
}

std::size_t InputField::ByteAt(Vector2 screen) const {
    if (!label) return text.size();
    const Vector2 point = label->Rectangle().ScreenToLocal(screen);
    // Players tap the empty area below several lines to continue the text.
    if (multiLine && point.y < label->CaretRect(CountCharacters(text)).y) return text.size();
    std::size_t byte = 0;
    for (int i = label->CharacterAt(point); i > 0; --i) byte = After(text, byte);
    return byte;
}

void InputField::OnPointerDown(const PointerEvent& event) {
    Widget::OnPointerDown(event);
    // Without a label, the player can't see where the caret is. So a press keeps the selection.
    isSelecting_ = label && IsFocused() && IsPressed();
    if (isSelecting_) MoveCaret(ByteAt(event.position), IsDown("Shift"));
}

void InputField::OnPointerClick(const PointerEvent& event) {
    // With several lines, the end of the text may be far below the line that the player has tapped.
    const bool choosesLine = multiLine && !IsFocused();
    const std::size_t tapped = ByteAt(event.position);
    Focus();
    if (choosesLine) MoveCaret(tapped, false);
    // A double click selects everything, unless the player has just selected a part by dragging.
    if (event.clickCount >= 2 && caret_ == anchor_) SelectAll();
}

void InputField::SelectAll() {
    anchor_ = 0;
    MoveCaret(text.size(), true);
}

void InputField::OnSelect() {
    MoveCaret(text.size(), false);
    // A complete code is only changed if it was wrong, so the next digit replaces all of it.
    if (keyboard == KeyboardType::Number && CountCharacters(text) == characterLimit) SelectAll();
    onSelected.Call();
}

void InputField::OnDeselect() {
    isSelecting_ = false;
    onDeselected.Call();
}

void InputField::OnKey(const WindowEvent& event) {
    if (!IsInteractable()) return;
    // The text may have become shorter. Moves the caret and the start of the selection back into
    // the text.
    for (std::size_t* position : {&caret_, &anchor_}) {
        *position = std::min(*position, text.size());
        while (!StartsCharacter(text, *position)) --*position;
    }
    if (event.kind == WindowEvent::Kind::Text) Replace(Selected(), event.text);
    if (event.kind != WindowEvent::Kind::KeyDown) return;
    if (IsDown("Ctrl") || IsDown("GUI"))
        PressShortcut(event.text);
    else
        PressKey(event.text);
}

void InputField::PressShortcut(std::string_view key) {
    const auto [first, last] = Selected();
    if (key == "A") SelectAll();
    // Passwords are never copied to the clipboard.
    const bool copies = first < last && contentType != ContentType::Password;
    if ((key == "C" || key == "X") && copies) {
        if (const std::string error = Application::SetClipboard(text.substr(first, last - first));
            !error.empty())
            return Log::Warning("UI", "not copied: {}", error);
        if (key == "X") Replace({first, last}, "");
    }
    if (key != "V") return;
    // If the clipboard contains no text, for example after an image was copied, keeps the
    // selection.
    const std::string pasted = Application::Clipboard();
    if (!pasted.empty()) Replace({first, last}, pasted);
}

void InputField::PressKey(std::string_view key) {
    const Range range = Selected();
    const bool hasSelection = range.first < range.last, selects = IsDown("Shift");
    if (key == "Backspace")
        return Replace(hasSelection ? range : Range{Before(text, caret_), caret_}, "");
    if (key == "Delete")
        return Replace(hasSelection ? range : Range{caret_, After(text, caret_)}, "");
    if (key == "Return" || key == "Keypad Enter") {
        if (multiLine) return Replace(range, "\n");
        onSubmit.Call(std::string(text));
        return Unfocus();
    }
    if (key == "Escape") return Unfocus();
    // Without Shift, an arrow key removes the selection and moves the caret to the left or right
    // end of the text that was selected.
    const bool collapses = hasSelection && !selects;
    if (key == "Left") MoveCaret(collapses ? range.first : Before(text, caret_), selects);
    if (key == "Right") MoveCaret(collapses ? range.last : After(text, caret_), selects);
    if (key == "Home") MoveCaret(0, selects);
    if (key == "End") MoveCaret(text.size(), selects);
}

void InputField::Show() {
    Widget::Show();
    if (placeholder) placeholder->SetTint(Color().WithAlpha(text.empty() ? 1 : 0));
    if (!label) return;
    std::string shown = text;
    if (contentType == ContentType::Password) {
        shown.clear();
        for (int i = CountCharacters(text); i > 0; --i) shown += "•";
    }
    label->richText = false;
    label->wrap = multiLine;
    if (label->text != shown) label->text = shown;
    isSelecting_ = isSelecting_ && IsPressed();
    if (isSelecting_) caret_ = ByteAt(Input::MousePosition());
    ShowCaret(CountCharacters(std::string_view(text).substr(0, caret_)));
    ShowSelection();
}

void InputField::ShowSelection() {
    const auto [first, last] = Selected();
    const bool isSeen = IsFocused() && first < last && last <= text.size();
    if (!isSeen && !selection_) return;
    if (!selection_) {
        auto& mark =
            SceneObject::Create("Selection", &label->Object()).AddComponent<SelectionMark>();
        mark.raycastTarget = false;
        mark.color = {0.18f, 0.56f, 0.51f, 0.3f};
        Rectangle& rectangle = mark.Rectangle();
        rectangle.anchorMin = rectangle.anchorMax = label->Rectangle().pivot;
        rectangle.sizeDelta = {};
        selection_ = &mark;
    }
    std::vector<Rect> rects;
    if (isSeen) {
        const std::string_view all = text;
        const int from = CountCharacters(all.substr(0, first));
        rects = label->RectsOf(from, from + CountCharacters(all.substr(first, last - first)));
    }
    static_cast<SelectionMark&>(*selection_).rects = std::move(rects);
}

void InputField::ShiftLabel(Vector2 shift) {
    Vector2& position = label->Rectangle().anchoredPosition;
    position.x += shift_.x - shift.x;
    position.y += shift.y - shift_.y;
    shift_ = shift;
}

// Returns how far the text must be moved up to show the line of the caret. While that line is
// visible, the text stays where it is, as far as it still has lines below the field.
float InputField::HeightAbove(const Rect& caret) {
    const Rect area = label->Rectangle().Rect();
    const float below = area.y - label->CaretRect(CountCharacters(text)).y;
    const float least = std::max(area.y - caret.y, 0.0f);
    return std::clamp(std::min(shift_.y, below), least, std::max(area.Top() - caret.Top(), least));
}

// Shows the caret as a blinking line. If the text is too long for the field, moves the text so that
// the caret is visible.
void InputField::ShowCaret(int character) {
    if (!IsFocused()) {
        ShiftLabel({});
        if (caretLine_) caretLine_->SetTint({1, 1, 1, 0});
        return;
    }
    if (!caretLine_) {
        auto& image = SceneObject::Create("Caret", &label->Object()).AddComponent<Image>();
        image.raycastTarget = false;
        caretLine_ = &image;
    }
    const Rect rect = label->CaretRect(character);
    ShiftLabel({std::max(0.0f, rect.x - label->Rectangle().Rect().Right()),
                multiLine ? HeightAbove(rect) : 0});
    Rectangle& line = caretLine_->Rectangle();
    line.anchorMin = line.anchorMax = label->Rectangle().pivot;
    line.pivot = {0.5f, 0};
    line.anchoredPosition = {rect.x, rect.y};
    line.sizeDelta = {2, rect.height};
    Screen::SetCaretArea(line.ScreenRect());
    caretLine_->color = label->color;
    const double since = Clock::UnscaledTime() - caretMoved_;
    caretLine_->SetTint(Color().WithAlpha(std::fmod(since, 1.0) < 0.5 ? 1 : 0));
}

COMPONENT(InputField);

}  // namespace engine
