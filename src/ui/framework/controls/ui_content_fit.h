// Frames that adapt to their content, such as a speech bubble around a text.
#pragma once

#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"

// Gives its node the size of the content plus the padding, and centres the content in it.
class UIContentFit : public UIRect {
  public:
    engine::Ref<engine::Rectangle> m_Content;
    engine::Padding m_Padding;
    bool isChild = false;  // the content is a child of this node, not a sibling

    virtual void Fit();
    void Preview() { Fit(); }

    static void FitContent(engine::Rectangle& frame, engine::Rectangle* content,
                           const engine::Padding& padding, bool isChild);
    // Sets the width of a text so that the frame, text plus padding, is between minWidth and
    // maxWidth wide. Then sets the height that the text needs at this width.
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
