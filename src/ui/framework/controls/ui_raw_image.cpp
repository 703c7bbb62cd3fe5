#include "ui/framework/controls/ui_raw_image.h"

#include "engine/draw/picture.h"
#include "engine/net/http.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"

COMPONENT(UIRawImage);

namespace {

// How many pixels a PNG or a JPEG says that it has; 0 for anything else. A small file can hold a
// picture that takes all memory.
std::uint64_t PixelsOf(std::span<const std::uint8_t> file) {
    const auto number = [&](std::size_t at) {
        return at + 1 < file.size() ? std::uint64_t{file[at]} << 8 | file[at + 1] : 0;
    };
    if (number(0) == 0x8950)
        return (number(16) << 16 | number(18)) * (number(20) << 16 | number(22));
    if (number(0) != 0xFFD8) return 0;
    // A JPEG is made of parts, each with its kind and length. Those of the frames say the size.
    for (std::size_t at = 2; at + 8 < file.size(); at += 2 + number(at + 2))
        if (const int kind = file[at + 1];
            kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC)
            return number(at + 5) * number(at + 7);
    return 0;
}

}  // namespace

void UIRawImage::OnCreated() {
    rawImage_ = Object().Get<engine::RawImage>();
    if (rawImage_) rawImage_->color = color1;
}

void UIRawImage::SetPath(const std::string& path) {
    if (path == path_) return;
    path_ = path;
    if (path.empty()) {
        download_.reset();
        if (rawImage_) rawImage_->color = color1;
    } else if (!download_ || isAutoLoad_) {
        Download();
    }
}

void UIRawImage::Reset() {
    SetPath("");
    if (rawImage_) rawImage_->texture = nullptr;
}

void UIRawImage::Download() {
    download_ = std::make_unique<engine::CancellationSource>();
    engine::SendHttp(
        {.url = path_}, download_->GetLife(),
        [this, name = path_.substr(0, path_.find('?'))](const engine::HttpResponse& response) {
            const auto ended = std::move(download_);
            if (!response)
                return engine::Log::Error("UI", "Image download failed: {}", response.error);
            const std::span bytes(reinterpret_cast<const std::uint8_t*>(response.body.data()),
                                  response.body.size());
            constexpr std::uint64_t Most = 2048 * 2048;
            if (const std::uint64_t pixels = PixelsOf(bytes); pixels == 0 || pixels > Most)
                return engine::Log::Error("UI", "{} is no picture that can be shown", name);
            if (const auto texture = engine::DecodePicture(bytes, name)) Take(texture);
        });
}

void UIRawImage::Take(const engine::AssetRef<engine::Texture>& texture) {
    if (!std::exchange(isAutoLoad_, true)) {
        prepareTexture_ = texture;
    } else if (rawImage_) {
        rawImage_->texture = texture;
        rawImage_->color = color2;
        onShown.Call(*texture);
    }
}

void UIRawImage::TrySetImg() {
    if (!rawImage_ || !prepareTexture_) return;
    if (isAutoLoad_) download_.reset();
    rawImage_->texture = prepareTexture_;
}
