#include "engine/ui/input_field.h"

#include "engine/draw/utf8.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"

namespace engine {
namespace {

bool StartsLetter(const std::string& text, std::size_t at) {
    return at >= text.size() || (static_cast<unsigned char>(text[at]) & 0xC0) != 0x80;
}
std::size_t Before(const std::string& text, std::size_t at) {
    while (at > 0 && !StartsLetter(text, --at)) {
    }
    return at;
}
std::size_t After(const std::string& text, std::size_t at) {
    while (at < text.size() && !StartsLetter(text, ++at)) {
    }
    return at;
}
int CountLetters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) TakeLetter(text);
    return count;
}

}  // namespace

void InputField::SetText(std::string_view wish) {
    Replace(0, text.size(), wish);
}

void InputField::Replace(std::size_t first, std::size_t last, std::string_view typed) {
    std::string next = text.substr(0, first);
    const std::string rest = text.substr(last);
    int room = characterLimit > 0 ? characterLimit - CountLetters(next) - CountLetters(rest)
                                  : std::numeric_limits<int>::max();
    while (!typed.empty() && room > 0) {
        const std::string_view before = typed;
        const char32_t letter = TakeLetter(typed);
        const bool isDigit = letter >= '0' && letter <= '9';
        const bool onKeyboard =
            keyboard == KeyboardType::Default || isDigit ||
            (keyboard == KeyboardType::Phone && (letter == '+' || letter == '*' || letter == '#'));
        if (!onKeyboard || letter == '\r' || (letter == '\n' && !multiLine)) continue;
        next += before.substr(0, before.size() - typed.size());
        --room;
    }
    caret_ = next.size();
    caretMoved_ = Clock::UnscaledTime();
    next += rest;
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

void InputField::OnSelect() {
    caret_ = text.size();
    caretMoved_ = Clock::UnscaledTime();
    onSelected.Call();
}

void InputField::OnDeselect() {
    onDeselected.Call();
}

void InputField::OnKey(const WindowEvent& event) {
    if (!IsInteractable()) return;
    caret_ = std::min(caret_, text.size());  // the text may have been set meanwhile
    while (!StartsLetter(text, caret_)) --caret_;
    if (event.kind == WindowEvent::Kind::Text) Replace(caret_, caret_, event.text);
    if (event.kind == WindowEvent::Kind::KeyDown) PressKey(event.text);
}

void InputField::PressKey(std::string_view key) {
    if (key == "Backspace") return Replace(Before(text, caret_), caret_, "");
    if (key == "Delete") return Replace(caret_, After(text, caret_), "");
    if (key == "Return" || key == "Keypad Enter") {
        if (multiLine) return Replace(caret_, caret_, "\n");
        onSubmit.Call(std::string(text));
        return Unfocus();
    }
    if (key == "Escape") return Unfocus();
    if (key == "Left") caret_ = Before(text, caret_);
    if (key == "Right") caret_ = After(text, caret_);
    if (key == "Home") caret_ = 0;
    if (key == "End") caret_ = text.size();
    caretMoved_ = Clock::UnscaledTime();
}

void InputField::Show() {
    Widget::Show();
    if (placeholder) placeholder->SetTint(Color().WithAlpha(text.empty() ? 1 : 0));
    if (!label) return;
    std::string shown = text;
    if (contentType == ContentType::Password) {
        shown.clear();
        for (int i = CountLetters(text); i > 0; --i) shown += "•";
    }
    label->richText = false;
    label->wrap = multiLine;
    if (label->text != shown) label->text = shown;
    ShowCaret(CountLetters(std::string_view(text).substr(0, caret_)));
}

void InputField::ShiftLabel(float left) {
    label->Rectangle().anchoredPosition.x += shift_ - left;
    shift_ = left;
}

// A line that blinks. Where the text is longer than the field it moves so that the line can be
// seen.
void InputField::ShowCaret(int letter) {
    if (!IsFocused()) {
        ShiftLabel(0);
        if (caretLine_) caretLine_->SetTint({1, 1, 1, 0});
        return;
    }
    if (!caretLine_) {
        auto& image = SceneObject::Create("Caret", &label->Object()).AddComponent<Image>();
        image.raycastTarget = false;
        caretLine_ = &image;
    }
    const Rect place = label->CaretPlace(letter);
    ShiftLabel(std::max(0.0f, place.x - label->Rectangle().Rect().Right()));
    Rectangle& line = caretLine_->Rectangle();
    line.anchorMin = line.anchorMax = label->Rectangle().pivot;
    line.pivot = {0.5f, 0};
    line.anchoredPosition = {place.x, place.y};
    line.sizeDelta = {2, place.height};
    caretLine_->color = label->color;
    const double since = Clock::UnscaledTime() - caretMoved_;
    caretLine_->SetTint(Color().WithAlpha(std::fmod(since, 1.0) < 0.5 ? 1 : 0));
}

COMPONENT(InputField);

}  // namespace engine
