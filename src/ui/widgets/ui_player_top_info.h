// Who the player is and what he has, at the upper end of the lobby: the piece PlayerTopInfo. It
// follows his data by itself from when its panel calls Register.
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
    // In the shop: what can be paid with there.
    void ShowMoney(const std::set<int>& items);

    void OnCreated() override;
    void OnFrame() override;

    // Where his money stands, for what flies there.
    engine::Vector3 CoinPlace() const { return PlaceOf(coin->Object(), *shopCoin); }
    engine::Vector3 DiamondPlace() const { return PlaceOf(diamond->Object(), *shopDiamond); }
    engine::Vector3 LevelPlace() const { return levelText->Transform().Position(); }

  private:
    // Calls with each event and what hears it.
    template <class Function>
    void EachListener(Function&& function);
    void RefreshAll();
    void RefreshExpAnim();
    // Whether the bar is full.
    bool SetLevelProgress(int curLevel, std::int64_t curExp);
    void ShowLevel(int level);
    void ShowResourcesOf(Tab tab);
    void ShowVouchers(bool isShown);
    void WearAvatar(int id) { avatarItem->InitById(id); }
    void WearTitle(int id);
    void OnClickHead();
    engine::Vector3 PlaceOf(const engine::SceneObject& money,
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
    NODES(engine::Button, btnHead, stamina, coin, diamond);  // all but the head lead to more
    NODES(RedPointShowItem, redPHeadItem);

    int preLevel_ = 0;         // as shown
    std::int64_t preExp_ = 0;  // the same
    engine::Tween expAnim_;
};
