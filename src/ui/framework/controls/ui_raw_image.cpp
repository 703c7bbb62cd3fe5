/*
 * Downloads the picture at a URL, decodes it in the background and puts it into the RawImage of
 * its node. SetPath() starts Download(), whose result goes to OnDownloaded(). There it is either
 * shown at once or kept in prepareTexture_ until TrySetImg(). While download_ is set, a request is
 * running, and replacing or resetting it cancels that request.
 */
#include "ui/framework/controls/ui_raw_image.h"

#include "engine/draw/picture.h"
#include "engine/net/http.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/background.h"
#include "engine/tasks/log.h"

COMPONENT(UIRawImage);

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
    // SetPath("") only changes the colour and leaves the old texture in place.
    if (rawImage_) rawImage_->texture = nullptr;
}

void UIRawImage::Download() {
    download_ = std::make_unique<engine::CancellationSource>();
    // The decoder gets the URL without its query as the name: "face.png?v=2" becomes "face.png".
    engine::SendHttp(
        {.url = path_}, download_->GetLife(),
        [this, name = path_.substr(0, path_.find('?'))](const engine::HttpResponse& response) {
            if (!response) {
                const auto ended = std::move(download_);
                return engine::Log::Error("UI", "Image download failed: {}", response.error);
            }
            // The image is decoded on another thread, because decoding a large image would delay
            // the frame.
            const auto texture = std::make_shared<engine::AssetRef<engine::Texture>>();
            engine::InBackground(
                download_->GetLife(),
                [=, file = response.body] {
                    const auto* const bytes = reinterpret_cast<const std::uint8_t*>(file.data());
                    *texture = engine::DecodeWebPicture({bytes, file.size()}, name);
                },
                [this, texture] {
                    // This makes download_ null before OnDownloaded() runs. A listener of onShown
                    // can then call SetPath(), and the download it starts isn't destroyed when
                    // this function ends.
                    const auto ended = std::move(download_);
                    if (*texture) OnDownloaded(*texture);
                });
        });
}

void UIRawImage::OnDownloaded(const engine::AssetRef<engine::Texture>& texture) {
    // Preparing applies to one image: the exchange returns the old false, so the texture is only
    // stored, and sets the flag to true for the next download.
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
    // A normal download still running would later replace the prepared image, so it is cancelled.
    if (isAutoLoad_) download_.reset();
    rawImage_->texture = prepareTexture_;
}
