// The page before a match. Shows both players and compares their attributes. Its template is
// pieces/VersusPage.prefab.
#pragma once

#include "config/tables/enums.h"
#include "engine/draw/camera.h"
#include "engine/scene/bound_nodes.h"
#include "engine/tasks/task.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/match/opponent/ui_match_vs_tip_item.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

struct ActorInfo;
class PlayAnimationSample;

// A player's name, avatar and rank.
class UIPlayerMatchItem : public engine::BoundComponent {
  public:
    void ShowSelf();
    void ShowRobotData(const std::string& name, const std::string& avatarUrl, int score);

  private:
    void ShowRank(const std::string& name, int score);

    NODES(engine::Text, nameText, rankName);
    NODES(PlayerHeadItem, headItem);
    NODES(engine::SceneObject, rankPlate);
    NODES(engine::Image, rankIcon);
};

// Calls `show` with 0, then with 1, 2 and so on up to `count`, at short intervals. Stops when
// `life` ends.
engine::Task<> RevealOneByOne(std::size_t count, std::function<void(std::size_t shown)> show,
                              engine::Life life);

// A scene with the characters of both players.
class VersusStage : public engine::Component {
  public:
    engine::Ref<engine::Camera> camera;
    engine::Ref<engine::SceneObject> left, right;  // where the player and the opponent stand

    void Show(const ActorInfo& rival);
    // Returns an image of the scene, or null until both characters wear all their clothes.
    engine::AssetRef<engine::RenderTexture> Picture() const;
    void OnDestroyed() override;
    BOOST_DESCRIBE_CLASS(VersusStage, (engine::Component), (camera, left, right), (), ())

  private:
    void Add(engine::SceneObject& place, const ActorInfo& actor, int sex,
             void (PlayAnimationSample::*move)());

    engine::AssetRef<engine::RenderTexture> picture_;
};

class Versus : public engine::BoundComponent {
  public:
    static constexpr float Seconds = 3.5f;  // how long the page is shown
    static constexpr Configs::Attribute Attributes[] = {
        Configs::Attribute::AttributeStamina, Configs::Attribute::AttributePower,
        Configs::Attribute::AttributeEndurance, Configs::Attribute::AttributeMove,
        Configs::Attribute::AttributeReaction};

    // Fills in both players. Call it a moment before the page is shown, because their avatars have
    // to be loaded: otherwise the page would first show the previous opponent's.
    void SetPlayers(const ActorInfo& rival);
    // Shows the characters, and the attributes one after another. Stops when `life` ends.
    void Show(const ActorInfo& rival, const engine::Life& life);
    void OnFrame() override;
    void OnDisabled() override;

  private:
    NODES(engine::RawImage, players);
    NODES(UIPlayerMatchItem, MyMatchInfo, OtherMatchInfo);
    NODES(PlayerTitleItem, myTitleItem, otherTitleItem);
    NODES(engine::SceneObject, MatchGroupParent, matchvstip);

    Copies<UIMatchVSTipItem> rows_;
    engine::Ref<VersusStage> stage_;
};
