// Frames that fit what they hold: a bubble around a text.
#pragma once

#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"

// As large as its content and the padding, with the content in its middle.
class UIContentFit : public UIRect {
  public:
    engine::Ref<engine::Rectangle> m_Content;
    engine::Padding m_Padding;
    bool isChild = false;  // the content stands below this node, not beside it

    virtual void Fit();
    void Preview() { Fit(); }

    static void FitContent(engine::Rectangle& frame, engine::Rectangle* content,
                           const engine::Padding& padding, bool isChild);
    // The text between these widths, padding included, and as high as it is then.
    static void CalculateRectTransformSize(engine::Text* text, float minWidth, float maxWidth,
                                           const engine::Padding& padding);
    BOOST_DESCRIBE_CLASS(UIContentFit, (UIRect), (m_Content, m_Padding, isChild, Fit), (), ())
};

class UITextContentFit : public UIContentFit {
  public:
    float minWidth = 20, maxWidth = 300;
    engine::Ref<engine::Text> m_TextCmpt;

    std::string Text() const { return m_TextCmpt ? m_TextCmpt->text : ""; }
    void SetText(const std::string& text);
    void Fit() override;
    BOOST_DESCRIBE_CLASS(UITextContentFit, (UIContentFit),
                         (minWidth, maxWidth, m_TextCmpt, SetText), (), ())
};
