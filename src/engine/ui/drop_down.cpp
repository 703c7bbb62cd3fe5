/*
 * Shows the selected option in a label and, when clicked, builds the list of options as new scene
 * objects under the root canvas. Open() creates a full-screen cover, a bordered panel and a
 * scrolling column, which AddRow() fills with one button per option. Tapping a row closes the list
 * and passes the row's index to SetValue(), which calls the listeners if the value changes. The
 * field and its open list are linked by list_, which Close() clears.
 */
#include "engine/ui/drop_down.h"

#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/mask.h"
#include "engine/ui/scroll_view.h"

namespace engine {
namespace {

constexpr int InFront = 30000;  // a sortingOrder above all panels
constexpr float Margin = 8;

void Stretch(Rectangle& rectangle, float margin) {
    rectangle.anchorMin = {0, 0};
    rectangle.anchorMax = {1, 1};
    rectangle.SetOffsets({margin, margin}, {-margin, -margin});
}

// Places the rectangle at this distance from its parent's top, as wide as the parent minus margins.
void HangFromTop(Rectangle& rectangle, float top, float height, float margin) {
    rectangle.anchorMin = {0, 1};
    rectangle.anchorMax = {1, 1};
    rectangle.pivot = {0.5f, 1};
    rectangle.anchoredPosition = {0, -top};
    rectangle.sizeDelta = {-2 * margin, height};
}

}  // namespace

void DropDown::SetValue(int choice) {
    // Without options the upper limit is 0 and not -1, because std::clamp() needs limits in order.
    // With 3 options, a choice of 7 becomes 2.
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

// The list is a child of the root canvas and not of this field, so disabling the field alone would
// leave it open.
void DropDown::OnDisabled() {
    Close();
    Widget::OnDisabled();
}

void DropDown::Open() {
    Canvas* canvas = Object().GetInParents<Canvas>();
    if (IsOpen() || options.empty() || !canvas) return;
    Rectangle& place = *Rectangle::Of(Object());
    const auto count = static_cast<float>(options.size());
    const float rows = std::min(count, static_cast<float>(maxRows));

    // An invisible button that covers the whole screen. A tap beside the list hits this button and
    // closes the list.
    SceneObject& cover = SceneObject::Create("DropDownList", &canvas->Root().Object());
    list_ = &cover;
    // With a canvas of its own, the list counts as a separate page in EventSystem, which ignores a
    // quick second tap at the same place.
    Canvas& front = cover.AddComponent<Canvas>();
    front.overrideSorting = true;
    front.sortingOrder = InFront;
    Stretch(*Rectangle::Of(cover), 0);
    cover.AddComponent<HitTarget>();
    cover.AddComponent<Button>().onClick.Add(GetLife(), [this] { Close(); });

    // The list opens below the field, or above it if there is no room below.
    const Rect& field = place.Rect();
    const Vector2 size{field.width, field.height * rows + 2 * Margin};
    // Tests whether the list's lower edge would still be on the screen. For a field 40 units high
    // and 6 rows, the list is 40 * 6 + 16 = 256 units high.
    const bool isBelow = place.LocalToScreen({0, field.y - Margin - size.y}).y > 0;
    Image& edge = SceneObject::Create("Edge", &cover).AddComponent<Image>();
    edge.color = {0.80f, 0.85f, 0.86f};
    edge.cornerRadius = 17;
    Rectangle& frame = edge.Rectangle();
    frame.pivot = {0.5f, isBelow ? 1.0f : 0.0f};
    frame.sizeDelta = size + Vector2{2, 2};
    frame.Refresh();
    frame.Transform().SetPosition(
        place.LocalToScreen({field.Center().x, isBelow ? field.y - Margin : field.Top() + Margin}));

    Image& paper = SceneObject::Create("Paper", &frame.Object()).AddComponent<Image>();
    paper.cornerRadius = 16;
    Stretch(paper.Rectangle(), 1);

    Rectangle& view = SceneObject::Create("View", &paper.Object()).AddComponent<Rectangle>();
    Stretch(view, Margin);
    view.Object().AddComponent<Mask>();
    Rectangle& content = SceneObject::Create("Content", &view.Object()).AddComponent<Rectangle>();
    // The view is as high as the visible rows, the content as high as all rows. Ten options of 40
    // units with maxRows 6 put 400 units of content into a view of 240.
    HangFromTop(content, 0, field.height * count, 0);
    ScrollView& scroll = view.Object().AddComponent<ScrollView>();
    scroll.content = &content;
    scroll.movement = ScrollMovement::Clamped;
    for (int i = 0; i < static_cast<int>(options.size()); ++i) AddRow(content.Object(), i);
}

void DropDown::AddRow(SceneObject& content, int index) {
    const Rectangle& field = *Rectangle::Of(Object());
    const float height = field.Height();
    Image& back = SceneObject::Create("Row", &content).AddComponent<Image>();
    HangFromTop(back.Rectangle(), height * static_cast<float>(index), height, 0);
    back.cornerRadius = 10;
    back.color = index == value ? Color{0.91f, 0.95f, 0.95f} : Color{1, 1, 1};
    // Closes the list first, so that IsOpen() is already false when SetValue() calls the
    // listeners, and they can open it again.
    back.Object().AddComponent<Button>().onClick.Add(GetLife(), [this, index] {
        Close();
        SetValue(index);
    });

    Text& text = SceneObject::Create("Label", &back.Object()).AddComponent<Text>();
    text.text = options[index];
    text.alignment = TextAlignment::MiddleLeft;
    text.raycastTarget = false;
    text.color = {0.2f, 0.25f, 0.3f};
    float left = 2 * Margin;
    if (label) {
        text.font = label->font;
        text.fontSize = label->fontSize;
        text.color = label->color;
        left = field.ScreenToLocal(label->Rectangle().WorldCorners()[0].XY()).x - field.Rect().x;
    }
    Stretch(text.Rectangle(), 0);
    // The list is as wide as the field, but its rows start one margin further in. Subtracting that
    // margin lines up the row's text with the field's label.
    text.Rectangle().SetOffsets({left - Margin, 0}, {});
}

void DropDown::Close() {
    if (list_) list_->Destroy();
    list_ = {};
}

COMPONENT(DropDown);

}  // namespace engine
