#include "ui/framework/controls/ui_progressbar.h"

#include "engine/scene/component_type.h"
#include "engine/text/text_pattern.h"

void UIProgressbar::SetValue(float value) {
    value_ = value;
    if (m_Fill && m_Fill->type != engine::ImageType::Simple) m_Fill->fillAmount = value;
    if (!m_progress || formatter.empty()) return;
    // The percentage is rounded up, but 0.07f * 100 is slightly above 7 and must not become 8.
    const float percent = std::ceil(value * 100 - 0.001f);
    m_progress->text = engine::FillPattern(formatter, {static_cast<int>(percent)});
}

COMPONENT(UIProgressImage);
COMPONENT(UIProgressbar);
