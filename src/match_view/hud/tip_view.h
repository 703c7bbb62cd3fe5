// Small signs that follow players and shuttle: which shot that was, in or out.
#pragma once

#include "engine/anim/animator.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match_view/match_hud.h"

// How a sign looks that says this.
struct TipLook {
    ShowImgType type{};
    std::string text;
    engine::Color color;
    engine::AssetRef<engine::Sprite> image;
};
BOOST_DESCRIBE_STRUCT(TipLook, (), (type, text, color, image))

class TipsItem : public engine::Component {
  public:
    engine::Ref<engine::Text> tipText;
    engine::Ref<engine::Image> imgUI, picture;  // its ground, and what stands before the text
    engine::Ref<engine::Animator> anim;         // "show" is set for smashes
    std::vector<TipLook> showList;
    engine::Vector3 homeOffset, awayOffset;  // from a player, in the world
    engine::Vector2 badmintonOffset;         // from the shuttle, on the HUD

    // Hides itself when it has no such look.
    void SetImg(ShowImgType type);

    BOOST_DESCRIBE_CLASS(TipsItem, (engine::Component),
                         (tipText, imgUI, picture, anim, showList, homeOffset, awayOffset,
                          badmintonOffset),
                         (), ())
};

// On the node that the signs stand in. It uses them again and again.
class TipView : public engine::Component {
  public:
    engine::AssetRef<engine::ViewTemplate> tipItem;  // with a TipsItem on its root

    static constexpr float Endless = -1;

    // For so many seconds, of real time. A player has one at a time: the latest.
    void AddActorTip(ShowImgType type, std::int64_t actorId, float duration);
    void AddActorHitTip(ShotType type, std::int64_t actorId, float duration);
    void AddBadmintonTip(ShowImgType type, float duration);
    // Those of that player that say this.
    void RemoveActorTip(ShowImgType type, std::int64_t actorId);
    void RemoveAll();

    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(TipView, (engine::Component), (tipItem), (), ())

  private:
    struct Tip {
        engine::Ref<TipsItem> item;
        ShowImgType type{};
        std::optional<std::int64_t> actorId;  // none: the shuttle's
        float left = 0;
        bool isFree = false;
    };

    void Add(ShowImgType type, std::optional<std::int64_t> actorId, float duration);
    static bool Place(const Tip& tip);  // false when there is nothing to follow
    static void Free(Tip& tip);

    std::vector<Tip> tips_;
};
