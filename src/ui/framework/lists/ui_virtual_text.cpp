/*
 * Splits a long text into lines and shows them as rows of a virtual list, whose row template
 * supplies the font. Refresh() finds the list, determines the width, splits the text, measures a
 * line and sets the row count; the list then calls ProvideItem() for the lines it needs. If a part
 * is missing, isPending_ makes OnLateFrame() try again until Refresh() succeeds.
 */
#include "ui/framework/lists/ui_virtual_text.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "ui/framework/lists/rich_text_lines.h"

using engine::Rectangle;

void UIVirtualText::FindList() {
    if (!m_VirtualList) m_VirtualList = Object().GetInParents<UIVirtualList>();
    if (!m_VirtualList) return;
    // The list may outlive this component, so the handler checks a reference instead of using a
    // bare pointer.
    m_VirtualList->ItemProvideHandler = [self = engine::Ref<UIVirtualText>(this)](
                                            engine::SceneObject& item, int index) {
        if (self) self->ProvideItem(item, index);
    };
}

engine::Text* UIVirtualText::LineTemplate() const {
    const auto& row = m_VirtualList->itemPrefab;
    return row ? row->GetInChildren<engine::Text>(true) : nullptr;
}

std::string UIVirtualText::FindMissingPart() const {
    if (!m_VirtualList || !m_VirtualList->ScrollView())
        return "needs a UIVirtualList with a ScrollView on its node or a parent";
    return LineTemplate() ? "" : "itemPrefab must contain a Text component.";
}

void UIVirtualText::SetText(std::string text) {
    // An unchanged text keeps the scroll position, which Refresh() would reset.
    if (text == text_) return;
    text_ = std::move(text);
    Refresh();
}

void UIVirtualText::Refresh() {
    FindList();
    if (const std::string missing = FindMissingPart(); !missing.empty()) {
        // Only the first failed attempt is logged. The retries in the following frames stay
        // silent.
        if (!std::exchange(isPending_, true))
            engine::Log::Error("UIVirtualText", "{}: {}", Object().Name(), missing);
        return;
    }
    isPending_ = false;
    wrapWidth_ = WrapWidth();
    // The cached widths depend on the template's font and size, so they must be cleared before the
    // text is split again.
    advances_.clear();
    lines_ = SplitIntoLines(
        text_, m_WrapMode == VirtualTextWrapMode::Character ? wrapWidth_ : 0,
        [this](char32_t character, bool isBold) { return Advance(character, isBold); });

    engine::Text& line = *LineTemplate();
    // Measures two lines and halves the result: 72 gives rows of 36. The template's own text is
    // put back afterwards.
    const std::string original = std::exchange(line.text, "A\nA");
    lineHeight_ = std::max(line.PreferredHeight(std::max(wrapWidth_, 1.0f)) / 2, 1.0f);
    line.text = original;
    // The height must be set before SetItemCount(), which takes the default row size from the
    // template.
    m_VirtualList->itemPrefab->GetOrAdd<Rectangle>().SetHeight(lineHeight_);
    m_VirtualList->SetItemCount(LineCount());
}

void UIVirtualText::ScrollToTop() {
    FindList();
    if (m_VirtualList) m_VirtualList->RefillCells(0);
}

float UIVirtualText::WrapWidth() const {
    m_VirtualList->PrepareRow();
    const Rectangle* own = Rectangle::Of(Object());
    // The first positive width wins: the template's, then this node's, then the viewport's.
    for (const float width : {LineTemplate()->Rectangle().Width(), own ? own->Width() : 0})
        if (width > 0) return width;
    return m_VirtualList->Viewport().Width();
}

float UIVirtualText::Advance(char32_t character, bool isBold) {
    if (character == '\t') return Advance(' ', isBold) * static_cast<float>(m_TabSpaces);
    const auto [advance, isNew] = advances_.try_emplace({character, isBold});
    if (isNew) {
        const engine::Text& line = *LineTemplate();
        const float perUnit = line.Rectangle().PixelsPerUnit();
        const auto size = static_cast<float>(line.fontSize);
        engine::Font& font = Exists(line.font) ? *line.font : *engine::Font::Default();
        isBold = isBold || line.fontStyle == engine::FontStyle::Bold ||
                 line.fontStyle == engine::FontStyle::BoldAndItalic;
        // The font is asked in pixels and the result converted back to canvas units. Size 30 at
        // 1.5 pixels per unit asks for 45 pixels; an advance of 27 pixels is then 18 units.
        const int pixels = std::max(1, static_cast<int>(size * perUnit + 0.5f));
        advance->second = font.Get(character, pixels, isBold).advance / perUnit;
        // A character without a width counts as half the font size, so that it still adds to the
        // length of its line.
        if (advance->second <= 0) advance->second = std::max(size * 0.5f, 1.0f);
    }
    return advance->second;
}

void UIVirtualText::ProvideItem(engine::SceneObject& item, int index) const {
    auto* text = item.GetInChildren<engine::Text>(true);
    if (!text || index < 0 || index >= LineCount()) return;
    text->text = lines_[index];
    // A reused row may still have the height of an earlier font or size.
    Rectangle::Of(item)->SetHeight(lineHeight_);
}

void UIVirtualText::OnEnabled() {
    if (m_RebuildOnEnable) Refresh();
}

void UIVirtualText::OnLateFrame() {
    if (isPending_) Refresh();
}

void UIVirtualText::OnRectangleResized() {
    if (isPending_ || !FindMissingPart().empty()) return;
    const float width = WrapWidth();
    // Differences of up to half a unit are ignored, because Refresh() splits the whole text again
    // and scrolls to its beginning.
    if (width > 0 && std::abs(width - wrapWidth_) > 0.5f) Refresh();
}

COMPONENT(UIVirtualText);
