// An image from the web, such as a player's avatar.
#pragma once

#include <memory>

#include "engine/ui/image.h"
#include "ui/framework/controls/ui_control.h"

class UIRawImage : public engine::Component, public IWidget {
  public:
    engine::Color color1{0, 0, 0, 0};  // colour while no image is loaded
    engine::Color color2{1, 1, 1, 1};  // colour while an image is shown

    engine::Signal<const engine::Texture&> onShown;  // called when a downloaded image appears

    // Return and set the URL of the image. Another URL replaces the current download. The old image
    // stays visible until the new one is loaded.
    const std::string& Path() const { return path_; }
    void SetPath(const std::string& path);
    void Reset();  // clears the URL and the image

    // If `isPrepareLoad` is true, the next image is downloaded but not shown. Call TrySetImg() to
    // show it. Until its download has ended, no other URL is downloaded.
    void SettingPrepareLoad(bool isPrepareLoad) { isAutoLoad_ = !isPrepareLoad; }
    void TrySetImg();

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIRawImage, (engine::Component, IWidget),
                         (color1, color2, SetPath, Reset, TrySetImg), (), ())

  private:
    void Download();
    void OnDownloaded(const engine::AssetRef<engine::Texture>& texture);

    engine::Ref<engine::RawImage> rawImage_;
    std::string path_;
    bool isAutoLoad_ = true;
    engine::AssetRef<engine::Texture> prepareTexture_;
    std::unique_ptr<engine::CancellationSource> download_;  // null: no download
};
