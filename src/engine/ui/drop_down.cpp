#include "engine/ui/drop_down.h"

#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/mask.h"
#include "engine/ui/scroll_view.h"

namespace engine {
namespace {

constexpr int InFront = 30000;  // of every panel

void Stretch(Rectangle& rectangle) {
    rectangle.anchorMin = {0, 0};
    rectangle.anchorMax = {1, 1};
    rectangle.SetOffsets({}, {});
}

// At its parent's top, as wide as that.
void HangFromTop(Rectangle& rectangle, float top, float height) {
    rectangle.anchorMin = {0, 1};
    rectangle.anchorMax = rectangle.pivot = {1, 1};
    rectangle.anchoredPosition = {0, -top};
    rectangle.sizeDelta = {0, height};
}

}  // namespace

void DropDown::SetValue(int choice) {
    choice = std::clamp(choice, 0, std::max(0, static_cast<int>(options.size()) - 1));
    if (choice == value) return;
    value = choice;
    CallBound(calls, choice);
    onChanged.Call(choice);
}

void DropDown::Show() {
    Widget::Show();
    if (!label) return;
    const bool has = value >= 0 && value < static_cast<int>(options.size());
    const std::string& shown = has ? options[value] : std::string();
    if (label->text != shown) label->text = shown;
}

void DropDown::OnPointerClick(const PointerEvent&) {
    if (IsInteractable()) Open();
}

void DropDown::OnDisabled() {
    Close();
    Widget::OnDisabled();
}

void DropDown::Open() {
    Canvas* canvas = Object().GetInParents<Canvas>();
    if (IsOpen() || options.empty() || !canvas) return;
    Rectangle& place = *Rectangle::Of(Object());
    const Vector2 size = place.Size();
    const auto count = static_cast<float>(options.size());
    const float rows = std::min(count, static_cast<float>(mostRows));

    // Over everything, so that a tap beside the list closes it.
    SceneObject& cover = SceneObject::Create("DropDownList", &canvas->Root().Object());
    list_ = &cover;
    Canvas& front = cover.AddComponent<Canvas>();
    front.overrideSorting = true;
    front.sortingOrder = InFront;
    Stretch(*Rectangle::Of(cover));
    cover.AddComponent<HitTarget>();
    cover.AddComponent<Button>().onClick.Add(GetLife(), [this] { Close(); });

    Image& paper = SceneObject::Create("View", &cover).AddComponent<Image>();
    paper.color = {1, 1, 1};
    paper.cornerRadius = 10;
    paper.Object().AddComponent<Mask>();
    Rectangle& view = paper.Rectangle();
    const Rect& inside = place.Rect();
    // Below the field, or above where there is no room.
    const Vector2 low = place.LocalToScreen({inside.x, inside.y - 6 - size.y * rows});
    const bool isBelow = low.y > 0;
    view.pivot = {0, isBelow ? 1.0f : 0.0f};
    view.sizeDelta = {size.x, size.y * rows};
    view.Refresh();
    view.Transform().SetPosition(
        place.LocalToScreen({inside.x, isBelow ? inside.y - 6 : inside.Top() + 6}));

    Rectangle& content = SceneObject::Create("Content", &view.Object()).AddComponent<Rectangle>();
    HangFromTop(content, 0, size.y * count);
    ScrollView& scroll = view.Object().AddComponent<ScrollView>();
    scroll.content = &content;
    scroll.movement = ScrollMovement::Clamped;
    for (int i = 0; i < static_cast<int>(options.size()); ++i) AddRow(content.Object(), i, size.y);
}

void DropDown::AddRow(SceneObject& content, int index, float height) {
    Image& back = SceneObject::Create("Row", &content).AddComponent<Image>();
    HangFromTop(back.Rectangle(), height * static_cast<float>(index), height);
    back.color = index == value ? Color{0.90f, 0.95f, 0.95f} : Color{1, 1, 1};
    back.Object().AddComponent<Button>().onClick.Add(GetLife(), [this, index] {
        Close();
        SetValue(index);
    });
    Text& text = SceneObject::Create("Label", &back.Object()).AddComponent<Text>();
    Stretch(text.Rectangle());
    text.Rectangle().SetOffsets({20, 0}, {-20, 0});
    text.text = options[index];
    text.alignment = TextAlignment::MiddleLeft;
    text.raycastTarget = false;
    text.color = {0.2f, 0.25f, 0.3f};
    if (!label) return;
    text.font = label->font;
    text.fontSize = label->fontSize;
    text.color = label->color;
}

void DropDown::Close() {
    if (list_) list_->Destroy();
    list_ = {};
}

COMPONENT(DropDown);

}  // namespace engine
