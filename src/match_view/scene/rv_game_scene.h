// The objects that all matches share, such as the shuttle, trails, effects and markers. They are
// defined by the template "AssetRaw/Prefabs/Map/RVGameView.prefab".
#pragma once

#include "engine/anim/timeline_director.h"
#include "engine/draw/line.h"
#include "engine/draw/particles.h"
#include "engine/scene/template.h"
#include "match/records/shot_type.h"
#include "match/tuning/view_tuning.h"
#include "match_view/crowd/audience_regional_manager.h"
#include "match_view/match_hud.h"
#include "match_view/scene/draw_cylinder_outline.h"
#include "match_view/scene/gradient_line.h"

class MapLoader;
class RVGameView;

// The effects of a shot, by its type and quality.
struct HitType2Asset {
    ShotType shotType = ShotType::None;
    int qualityLevel = 0;
    engine::Gradient gradient;  // the colours of the trail
    bool isShowTrail = false, isShotGhostShadow = false, isShowHitEff = false;
    ShakeType shakeType = ShakeType::None;
    bool showParticle = false;
    int selectTrailIndex = 0;
    float sharkDuration = 0, sharkPower = 0;  // duration (seconds) and strength of the camera shake
};
BOOST_DESCRIBE_STRUCT(HitType2Asset, (),
                      (shotType, qualityLevel, gradient, isShowTrail, isShotGhostShadow,
                       isShowHitEff, shakeType, showParticle, selectTrailIndex, sharkDuration,
                       sharkPower))
BOOST_DESCRIBE_ENUM(ShakeType, None, Short, Long)

// A node that moves sideways with a character, and that the camera follows.
class followActor : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> target;

    void UpdatePos();
    BOOST_DESCRIBE_CLASS(followActor, (engine::Component), (), (), ())
};

// The area that is marked on the opponent's side: the whole service box, the part from its middle
// to the net, or its far half.
enum class ServeAssistType { Normal, HalfNear, HalfFar };

class RVGameScene : public engine::Component {
  public:
    engine::AssetRef<engine::ViewTemplate> player;  // the template of a character
    engine::Ref<engine::SceneObject> playerRoot, extentRoot;
    engine::Ref<engine::SceneObject> badminton, badmintonShadow;
    engine::Ref<engine::SceneObject> clickDownTran;            // marks where the player tapped
    engine::Ref<engine::SceneObject> downShowGo, downPointGo;  // mark where the shuttle will land
    engine::Ref<followActor> followTrans;
    engine::Ref<GradientLine> gadientLine;
    engine::Ref<engine::ParticleSystem> hitEff, smashEff, landEff, ghostEffect;
    // Played when the net stops the shuttle, when the player wins or loses a point, and after the
    // last point of the match.
    engine::Ref<engine::TimelineDirector> inNet, pointWon, pointLost, matchEnd;
    std::vector<engine::Ref<engine::TrailRenderer>> trailList;
    std::vector<HitType2Asset> showAsset;
    engine::Gradient color;                        // colours of the shuttle's flight line
    engine::AssetRef<engine::Material> movingMat;  // material of the flight line
    engine::Ref<engine::SceneObject> lineLayer;    // parent of the flight lines
    engine::Ref<RVGameView> gameView;              // the view of the current match

    // Created by OnCreated().
    std::unique_ptr<AudienceRegionalManager> audienceRegionalManager;
    std::unique_ptr<DrawCylinderOutline> drawMgr;

    // Returns the RVGameScene that was created last, or null.
    static RVGameScene* GetInstance();
    // Returns the view of the current match, or null.
    static RVGameView* CurView();
    MapLoader* GetMapLoader() const;

    void ShowBadminton(bool isShow);
    // Shows the trail with this index, hides the others, and returns the trail. If the index is too
    // high, uses the first trail. If it is negative, hides all trails and returns null.
    engine::TrailRenderer* SelectTrail(int index);
    void CloseAllTrail() { SelectTrail(-1); }
    // Returns the effects of this type of shot for this quality, or else for quality 0. Returns
    // null if there are none.
    const HitType2Asset* GetAsset(int qualityLevel, ShotType shotType) const;
    void ChangeCameraType(CameraType type);
    void OnAllFinish();
    void EnterGame(bool isEnterGame);

    // Mark the area where the player's serve or return should land, until HideServeAssist() is
    // called.
    void ShowServeAssist(bool isLeftServe, ServeAssistType type);
    void ShowServeAssist(engine::Vector3 size, engine::Vector3 position);
    void HideServeAssist();

    // A position that the camera never shows.
    static constexpr engine::Vector3 maxDisPosition{999, 999, 999};

    void OnCreated() override;
    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(RVGameScene, (engine::Component),
                         (player, playerRoot, extentRoot, badminton, badmintonShadow, clickDownTran,
                          downShowGo, downPointGo, followTrans, gadientLine, hitEff, smashEff,
                          landEff, ghostEffect, inNet, pointWon, pointLost, matchEnd, trailList,
                          showAsset, color, movingMat, lineLayer),
                         (), ())

  private:
    struct Marker {
        engine::Vector3 size, position;
    };

    void UpdateMarker();

    engine::Ref<engine::SceneObject> serveAssistGo_;
    std::optional<Marker> serveAssist_;  // the visible marker; empty: none
    bool isServeAssistLoading_ = false;
};
