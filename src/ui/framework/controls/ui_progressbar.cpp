#include "ui/framework/controls/ui_progressbar.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/text_pattern.h"

void UIProgressbar::SetValue(float value) {
    value_ = value;
    if (m_Fill && m_Fill->type != engine::ImageType::Simple) m_Fill->fillAmount = value;
    if (!m_progress || formatter.empty()) return;
    // As a float, 0.07 * 100 is slightly above 7, but must not become 8 percent.
    const float percent = std::ceil(value * 100 - 0.001f);
    m_progress->text = engine::FillPattern(formatter, {static_cast<int>(percent)});
}

COMPONENT(UIProgressImage);
COMPONENT(UIProgressbar);
