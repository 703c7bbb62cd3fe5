// The 3D scene in which ball bags are opened. The selected bag drops in and waits. When the server
// has opened it, it moves forward, and the player tears it open with a swipe. Init() shows the
// scene on a panel's image.
#pragma once

#include <functional>

#include "engine/anim/timeline_director.h"
#include "engine/anim/tween.h"
#include "engine/draw/camera.h"
#include "engine/scene/scene_object.h"

namespace engine {
class RawImage;
}

struct BallBagItem {
    int itemId = 0;
    engine::Ref<engine::SceneObject> itemPrefab;
};
BOOST_DESCRIBE_STRUCT(BallBagItem, (), (itemId, itemPrefab))

class BallBagAniPanel : public engine::Component {
  public:
    static constexpr const char* path = "AssetRaw/Prop/Bag/SinglePhotostudio_bag.prefab";

    engine::Ref<engine::Camera> mainCamera;
    engine::Ref<engine::TimelineDirector> downAni, idleAni, pushAni, pushIdleAni, openAni;
    std::vector<BallBagItem> bagItems;
    // Lights behind the bag: the first is for items of quality 1, the second for quality 2, and so
    // on.
    std::vector<engine::Ref<engine::SceneObject>> effItems;

    void Init(engine::RawImage& image);
    void SetCurItem(int itemId, bool isHave);
    // Moves the bag forward, with the light for `maxQuality`, the quality of its best item. Calls
    // `onWait` with true when the player can swipe and with false when they have, and `onComplete`
    // when the bag is open.
    void ShowReward(int maxQuality, std::function<void(bool isWaiting)> onWait,
                    std::function<void()> onComplete);
    void Close();

    void OnFrame() override;
    void OnDestroyed() override { ReleaseTexture(); }
    BOOST_DESCRIBE_CLASS(BallBagAniPanel, (engine::Component),
                         (mainCamera, downAni, idleAni, pushAni, pushIdleAni, openAni, bagItems,
                          effItems),
                         (), ())

  private:
    std::vector<engine::TimelineDirector*> Timelines() const;
    void Play(const engine::Ref<engine::TimelineDirector>& timeline);  // null: stops all timelines
    void OnEnd(engine::TimelineDirector& timeline);
    void ShowEff(int quality);
    void FitTexture();
    void Enlarge();
    void EndEnlarging();
    void ReleaseTexture();

    engine::AssetRef<engine::RenderTexture> renderTexture_;
    engine::Ref<engine::RawImage> image_;
    engine::Tween enlarging_;
    engine::Ref<engine::TimelineDirector> playing_;
    std::function<void(bool isWaiting)> onWait_;
    std::function<void()> onEndCall_;
    bool isSliding_ = false, isSwiping_ = false;
    engine::Vector2 startPos_;
};
