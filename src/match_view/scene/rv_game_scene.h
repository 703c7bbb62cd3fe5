// Where the views of a match find the things that they show: shuttle, trails, effects, markers. Its
// template, "AssetRaw/Prefabs/Map/RVGameView.prefab", says what they look like.
#pragma once

#include "engine/draw/line.h"
#include "engine/draw/particles.h"
#include "engine/scene/template.h"
#include "match/records/shot_type.h"
#include "match/tuning/view_tuning.h"
#include "match_view/crowd/audience_regional_manager.h"
#include "match_view/match_hud.h"
#include "match_view/rings/draw_cylinder_outline.h"
#include "match_view/scene/gradient_line.h"

class MapLoader;
class RVGameView;

// How a shot looks and feels, by its kind and quality.
struct HitType2Asset {
    ShotType shotType = ShotType::None;
    int qualityLevel = 0;
    engine::Gradient gradient;  // of the trail
    bool isShowTrail = false, isShotGhostShadow = false, isShowHitEff = false;
    ShakeType shakeType = ShakeType::None;
    bool showParticle = false;
    int selectTrailIndex = 0;
    float sharkDuration = 0, sharkPower = 0;  // of the camera's shake
};
BOOST_DESCRIBE_STRUCT(HitType2Asset, (),
                      (shotType, qualityLevel, gradient, isShowTrail, isShotGhostShadow,
                       isShowHitEff, shakeType, showParticle, selectTrailIndex, sharkDuration,
                       sharkPower))
BOOST_DESCRIBE_ENUM(ShakeType, None, Short, Long)

// Keeps abreast of a character, for the camera to follow.
class followActor : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> target;

    void UpdatePos();
    BOOST_DESCRIBE_CLASS(followActor, (engine::Component), (), (), ())
};

// The area into which a serve has to go, all that lies between its middle and the net, or its far
// half.
enum class ServeAssistType { Normal, HalfNear, HalfFar };

class RVGameScene : public engine::Component {
  public:
    engine::AssetRef<engine::ViewTemplate> player;  // a character
    engine::Ref<engine::SceneObject> playerRoot, extentRoot;
    engine::Ref<engine::SceneObject> badminton, badmintonShadow;
    engine::Ref<engine::SceneObject> clickDownTran;            // marks where the player pointed
    engine::Ref<engine::SceneObject> downShowGo, downPointGo;  // mark where the shuttle will land
    engine::Ref<followActor> followTrans;
    engine::Ref<GradientLine> gadientLine;
    engine::Ref<engine::ParticleSystem> hitEff, smashEff, ghostEffect;
    std::vector<engine::Ref<engine::TrailRenderer>> trailList;
    std::vector<HitType2Asset> showAsset;
    engine::Gradient color;                        // of the drawn flight line
    engine::AssetRef<engine::Material> movingMat;  // the same
    engine::Ref<engine::SceneObject> lineLayer;    // such lines come below it
    engine::Ref<RVGameView> gameView;              // of the match that is shown

    // From its creation on.
    std::unique_ptr<AudienceRegionalManager> audienceRegionalManager;
    std::unique_ptr<DrawCylinderOutline> drawMgr;

    // The latest one; null when there is none.
    static RVGameScene* GetInstance();
    // Of the match that it shows, or null.
    static RVGameView* CurView();
    MapLoader* GetMapLoader() const;

    void ShowBadminton(bool isShow);
    // One trail alone; the first stands in for an index that is too high.
    engine::TrailRenderer* SelectTrail(int index);
    void CloseAllTrail() { SelectTrail(-1); }
    // The one of that quality, else the best of that kind, else null.
    const HitType2Asset* GetAsset(int qualityLevel, ShotType shotType) const;
    void ChangeCameraType(CameraType type);
    void OnAllFinish();
    void EnterGame(bool isEnterGame);

    // Marks the area of the player's serve, until it is hidden.
    void ShowServeAssist(bool isLeftServe, ServeAssistType type);
    void ShowServeAssist(engine::Vector3 size, engine::Vector3 position);
    void HideServeAssist();

    static constexpr engine::Vector3 maxDisPosition{999, 999, 999};  // out of sight

    void OnCreated() override;
    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(RVGameScene, (engine::Component),
                         (player, playerRoot, extentRoot, badminton, badmintonShadow, clickDownTran,
                          downShowGo, downPointGo, followTrans, gadientLine, hitEff, smashEff,
                          ghostEffect, trailList, showAsset, color, movingMat, lineLayer),
                         (), ())

  private:
    struct Marker {
        engine::Vector3 size, position;
    };

    void UpdateMarker();

    engine::Ref<engine::SceneObject> serveAssistGo_;
    std::optional<Marker> serveAssist_;  // what is to be seen
    bool isServeAssistLoading_ = false;
};
