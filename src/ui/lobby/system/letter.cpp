#include "ui/lobby/system/letter.h"

#include <fmt/format.h>

#include <ctime>

#include "data/player_helper.h"
#include "engine/draw/texture.h"
#include "engine/ui/layout.h"

void LetterProperties::ShowLetter(const std::string& heading, const std::string& content) {
    const TextWithPicture letter = PlayerHelper::TryGetPngHttpUrl(content);
    title->text = heading;
    contentInfo1->text = letter.before;
    contentInfo2->text = letter.after;
    contentInfo2->Object().SetActive(!letter.after.empty());
    uiRawImage->Object().SetActive(!letter.url.empty());
    uiRawImage->Reset();  // otherwise the previous image stays if this one can't be loaded
    FitPicture(0);
    uiRawImage->onShown.Clear();
    uiRawImage->onShown.Add(GetLife(), [this](const engine::Texture& picture) {
        FitPicture(static_cast<float>(picture.height) / static_cast<float>(picture.width));
    });
    uiRawImage->SetPath(letter.url);
    scrolled->anchoredPosition.y = 0;  // scroll to the top
}

// Makes the image as wide as the text. `heightOfWidth` is its height divided by its width.
void LetterProperties::FitPicture(float heightOfWidth) const {
    engine::SceneObject& picture = uiRawImage->Object();
    picture.Get<engine::LayoutElement>()->preferredHeight =
        engine::Rectangle::Of(picture)->Width() * heightOfWidth;
}

std::string LetterTime(std::int64_t unixSeconds) {
    const std::time_t time = unixSeconds;
    std::tm local{};
    localtime_r(&time, &local);
    return fmt::format("{}/{}/{} {:02}:{:02}", local.tm_year + 1900, local.tm_mon + 1,
                       local.tm_mday, local.tm_hour, local.tm_min);
}
