// Small signs that follow the players and the shuttle, for example with the name of a shot, or
// whether the shuttle landed inside the court.
#pragma once

#include "engine/anim/animator.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match_view/match_hud.h"

// The text, colour and image of one type of sign.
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
    engine::Ref<engine::Image> imgUI, picture;  // the background, and the image before the text
    engine::Ref<engine::Animator> anim;         // animates the signs of smashes
    std::vector<TipLook> showList;
    engine::Vector3 homeOffset, awayOffset;  // from the player to the sign, in metres
    engine::Vector2 badmintonOffset;         // from the shuttle to the sign, in units of the HUD

    // Shows the text, the colour and the image that showList has for this type. Hides the sign if
    // the list has no entry for this type.
    void SetImg(ShowImgType type);

    BOOST_DESCRIBE_CLASS(TipsItem, (engine::Component),
                         (tipText, imgUI, picture, anim, showList, homeOffset, awayOffset,
                          badmintonOffset),
                         (), ())
};

// Shows signs above the players and the shuttle. The signs are children of this component's node
// and are reused.
class TipView : public engine::Component {
  public:
    // The template of a sign. Its root node has the component TipsItem.
    engine::AssetRef<engine::ViewTemplate> tipItem;

    static constexpr float Endless = -1;

    // Show a sign above a player or above the shuttle, for some seconds of real time (Endless:
    // until it is removed). A new sign replaces the previous sign of the same player.
    void AddActorTip(ShowImgType type, std::int64_t actorId, float duration);
    void AddActorHitTip(ShotType type, std::int64_t actorId, float duration);
    void AddBadmintonTip(ShowImgType type, float duration);
    // Removes the player's signs of this type.
    void RemoveActorTip(ShowImgType type, std::int64_t actorId);
    void RemoveAll();

    void OnLateFrame() override;
    BOOST_DESCRIBE_CLASS(TipView, (engine::Component), (tipItem), (), ())

  private:
    struct Tip {
        engine::Ref<TipsItem> item;
        ShowImgType type{};
        std::optional<std::int64_t> actorId;  // empty: the sign is above the shuttle
        float left = 0;
        bool isFree = false;
    };

    void Add(ShowImgType type, std::optional<std::int64_t> actorId, float duration);
    static bool Place(const Tip& tip);  // returns false if the player or the match has gone
    static void Free(Tip& tip);

    std::vector<Tip> tips_;
};
