// A picture from the web, such as a player's own face.
#pragma once

#include <memory>

#include "engine/ui/image.h"
#include "ui/framework/controls/ui_control.h"

class UIRawImage : public engine::Component, public IWidget {
  public:
    engine::Color color1{0, 0, 0, 0};  // without a picture
    engine::Color color2{1, 1, 1, 1};  // with one

    engine::Signal<const engine::Texture&> onShown;  // a picture that has come

    // Its address. Another one takes the place of what still loads; the picture that is seen stays
    // until the new one is there.
    const std::string& Path() const { return path_; }
    void SetPath(const std::string& path);
    void Reset();  // shows nothing

    // The next picture waits until it is asked for.
    void SettingPrepareLoad(bool isPrepareLoad) { isAutoLoad_ = !isPrepareLoad; }
    void TrySetImg();

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIRawImage, (engine::Component, IWidget),
                         (color1, color2, SetPath, Reset, TrySetImg), (), ())

  private:
    void Download();
    void Take(const engine::AssetRef<engine::Texture>& texture);

    engine::Ref<engine::RawImage> rawImage_;
    std::string path_;
    bool isAutoLoad_ = true;
    engine::AssetRef<engine::Texture> prepareTexture_;
    std::unique_ptr<engine::CancellationSource> download_;  // ends it
};
