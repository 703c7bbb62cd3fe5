#include "ui/lobby/system/message_view.h"

#include <fmt/format.h>

#include <ctime>

#include "data/player_helper.h"
#include "engine/draw/texture.h"
#include "engine/ui/layout.h"

void MessageViewProperties::ShowMessage(const std::string& heading, const std::string& content) {
    const TextWithPicture message = PlayerHelper::TryGetPngHttpUrl(content);
    title->text = heading;
    contentInfo1->text = message.before;
    contentInfo2->text = message.after;
    contentInfo2->Object().SetActive(!message.after.empty());
    uiRawImage->Object().SetActive(!message.url.empty());
    uiRawImage->Reset();  // removes the previous image, even if the new one can't be loaded
    FitImage(0);
    uiRawImage->onShown.Clear();
    uiRawImage->onShown.Add(GetLife(), [this](const engine::Texture& image) {
        FitImage(static_cast<float>(image.height) / static_cast<float>(image.width));
    });
    uiRawImage->SetPath(message.url);
    scrolled->anchoredPosition.y = 0;  // scroll to the top
}

// Makes the image as wide as the text. `aspectRatio` is its height divided by its width.
void MessageViewProperties::FitImage(float aspectRatio) const {
    engine::SceneObject& image = uiRawImage->Object();
    image.Get<engine::LayoutElement>()->preferredHeight =
        engine::Rectangle::Of(image)->Width() * aspectRatio;
}

std::string FormatMessageTime(std::int64_t unixSeconds) {
    const std::time_t time = unixSeconds;
    std::tm local{};
    localtime_r(&time, &local);
    return fmt::format("{}/{}/{} {:02}:{:02}", local.tm_year + 1900, local.tm_mon + 1,
                       local.tm_mday, local.tm_hour, local.tm_min);
}
