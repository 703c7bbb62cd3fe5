#include "ui/framework/controls/ui_content_fit.h"

#include "engine/scene/component_type.h"

using engine::Padding;
using engine::Rectangle;
using engine::Vector2;

void UIContentFit::Fit() {
    if (Rectangle* frame = Rectangle::Of(Object()))
        FitContent(*frame, m_Content.Get(), m_Padding, isChild);
}

void UIContentFit::FitContent(Rectangle& frame, Rectangle* content, const Padding& padding,
                              bool isChild) {
    if (!content) return;
    frame.SetSize(content->Size() +
                  Vector2{padding.left + padding.right, padding.top + padding.bottom});
    const Vector2 middle =
        frame.Rect().Center() - content->Rect().Center() +
        Vector2{padding.left - padding.right, padding.bottom - padding.top} * 0.5f;
    if (isChild) content->Transform().SetPosition(frame.Transform().Position());
    content->anchoredPosition = (isChild ? content->anchoredPosition : Vector2()) + middle;
}

void UIContentFit::CalculateRectTransformSize(engine::Text* text, float minWidth, float maxWidth,
                                              const Padding& padding) {
    if (!text) return;
    const float beside = padding.left + padding.right;
    float width = text->PreferredWidth();
    if (width + beside < minWidth)
        width = std::max(minWidth - beside, static_cast<float>(text->fontSize));
    else if (width + beside > maxWidth)
        width = maxWidth - beside;
    text->Rectangle().SetSize({width, text->PreferredHeight(width)});
}

void UITextContentFit::SetText(const std::string& text) {
    if (!m_TextCmpt || m_TextCmpt->text == text) return;
    m_TextCmpt->text = text;
    Fit();
}

void UITextContentFit::Fit() {
    if (!m_TextCmpt) return;
    if (!m_Content) m_Content = &m_TextCmpt->Rectangle();
    CalculateRectTransformSize(m_TextCmpt.Get(), minWidth, maxWidth, m_Padding);
    UIContentFit::Fit();
}

COMPONENT(UIContentFit);
COMPONENT(UITextContentFit);
