// The player's avatar, name, level and money at the top of the lobby. Its template is
// pieces/PlayerTopInfo.prefab. The panel that contains it has to call Register() once. After that,
// this component updates itself.
#pragma once

#include <set>

#include "core/red_dots/red_point_module.h"
#include "engine/anim/tween.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

enum class Tab : int;

class UIPlayerTopInfo : public engine::BoundComponent, public IWidget {
  public:
    void Register();
    void UnRegister();

    void Refresh(const std::string& nickName, const std::string& avatarUrl);
    void RefreshResources();
    void RefreshExp();
    void RefreshPower();
    // Sets which currencies are visible on the shop tab.
    void ShowMoney(const std::set<int>& items);

    void OnCreated() override;
    void OnFrame() override;

    // Return where the player's money and level are shown. New rewards fly to these positions.
    engine::Vector3 CoinPosition() const { return PositionOf(coin->Object(), *shopCoin); }
    engine::Vector3 DiamondPosition() const { return PositionOf(diamond->Object(), *shopDiamond); }
    engine::Vector3 LevelPosition() const { return levelText->Transform().Position(); }

  private:
    // Calls `function` for each event that this component listens to. Passes the event and the
    // method that handles it.
    template <class Function>
    void EachListener(Function&& function);
    void RefreshAll();
    void RefreshExpAnim();
    // Shows the progress to the next level. Returns whether the progress bar is full.
    bool SetLevelProgress(int curLevel, std::int64_t curExp);
    void ShowLevel(int level);
    void ShowResourcesOf(Tab tab);
    void ShowVouchers(bool isShown);
    void WearAvatar(int id) { avatarItem->InitById(id); }
    void WearTitle(int id);
    void OnClickHead();
    engine::Vector3 PositionOf(const engine::SceneObject& money,
                               const engine::SceneObject& inShop) const {
        return (shopGO->ActiveSelf() ? inShop : money).Transform().Position();
    }

    NODES(PlayerHeadItem, avatarItem);
    NODES(PlayerTitleItem, titleItem);
    NODES(engine::Text, playerName, levelText, levelProcessText, pid, power);
    NODES(engine::Text, coinCount, diamondCount, staminaCount, staminaTimeText, exchangeCoinCount,
          shopCoinCount, shopDiamondCount, racketCount, dressCount);
    NODES(engine::Slider, levelProgress);
    NODES(engine::SceneObject, mainGO, shopGO, exchangeCoinObj, shopCoin, shopDiamond, racket,
          dress);
    NODES(engine::Button, btnHead, stamina, coin, diamond);
    NODES(RedPointShowItem, redPHeadItem);

    int preLevel_ = 0;         // the level that is shown at the moment
    std::int64_t preExp_ = 0;  // the experience that is shown at the moment
    engine::Tween expAnim_;
};
