// What the makers of the game write to the players: a text, perhaps with a picture from the web in
// its middle. Mails and announcements are shown so, letter by letter: their tags mean nothing.
#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/text.h"
#include "ui/framework/controls/ui_raw_image.h"
#include "ui/framework/ui_view_behaviour.h"

struct LetterProperties : UIViewProperties {
    NODES(engine::Button, btnMask, cancle);
    NODES(engine::Text, title, contentInfo1, contentInfo2);
    NODES(UIRawImage, uiRawImage);
    NODES(engine::Rectangle, scrolled);

    void ShowLetter(const std::string& heading, const std::string& content);

  private:
    void FitPicture(float heightOfWidth) const;
};

// 2025/5/12 10:00, where the device is.
std::string LetterTime(std::int64_t unixSeconds);
