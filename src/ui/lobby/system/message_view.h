// The view of a mail or an announcement: plain text, optionally with an image from the web in the
// middle. Tags in the text are shown as they are.
#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/text.h"
#include "ui/framework/controls/ui_raw_image.h"
#include "ui/framework/ui_view_behaviour.h"

struct MessageViewProperties : UIViewProperties {
    NODES(engine::Button, btnMask, cancle);
    NODES(engine::Text, title, contentInfo1, contentInfo2);
    NODES(UIRawImage, uiRawImage);
    NODES(engine::Rectangle, scrolled);

    void ShowMessage(const std::string& heading, const std::string& content);

  private:
    void FitImage(float aspectRatio) const;
};

// Formats a time in the device's time zone, such as "2025/5/12 10:00".
std::string FormatMessageTime(std::int64_t unixSeconds);
