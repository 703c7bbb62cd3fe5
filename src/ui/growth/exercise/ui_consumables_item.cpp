/*
 * Shows one drink of the list and reacts to its two buttons. Show derives the state from the
 * drink's level, its shop id and the drink in use, and ShowState stores it in consumeType_. A
 * later click on the second button acts on that stored state, so Show must run again whenever the
 * player's drinks or equipment change.
 */
#include "ui/growth/exercise/ui_consumables_item.h"

#include "config/tables/consumable.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/texts/language_client_manager.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equips_data.h"
#include "data/player_datas.h"
#include "engine/scene/component_type.h"
#include "ui/growth/exercise/drink_texts.h"
#include "ui/panels/growth.h"
#include "ui/panels/messages.h"
#include "ui/widgets/button_look.h"

COMPONENT(UIConsumablesItem);

void UIConsumablesItem::OnCreated() {
    selectedBtn->onClick.Add(GetLife(), [this] {
        App::Instance->audioManager->PlaySfx("sfx_general_btn");
        Dispatch(EventsDef::ON_CONSUME_SELECT, curConsumableId_);
    });
    interactBtn->onClick.Add(GetLife(), [this] {
        App::Instance->audioManager->PlaySfx("sfx_general_btn");
        Interact();
    });
}

void UIConsumablesItem::Show(int consumableId, bool isSelected) {
    curConsumableId_ = consumableId;
    selectedGo->SetActive(isSelected);
    const Configs::Consumable* const drink = FindDrink(consumableId);
    // An unknown drink still changes the id and the selection mark, but the rest of the item keeps
    // its earlier content.
    if (!drink) return;
    ShowDrink(*drink, *rareImg, *icon);
    showName->text = drink->Name;
    const int level = Datas().consumableData->GetDrinkLevel(consumableId);
    // Level 0 means that the player doesn't own the drink. It is shown as level 1, under the mask.
    lv->text = fmt::format("{}{}", ConsumableData::lv, std::max(level, 1));
    maskGo->SetActive(level == 0);
    const int worn = Datas().equipsData->GetCurEquipId(Configs::EquipPart::Juice);
    // An unowned drink is for sale if it has a shop id. Otherwise, a click only tells how to get
    // it.
    ShowState(level == 0             ? drink->ShopId != 0 ? ConsumeType::Buy : ConsumeType::Jump
              : consumableId == worn ? ConsumeType::Equiped
                                     : ConsumeType::Equip);
    RefreshRedPoints();
    RefreshCountDown();
}

void UIConsumablesItem::ShowState(ConsumeType type) {
    // Indexed by ConsumeType, so the rows must keep the order of that enum: Jump is 3 and takes
    // lockStr.
    static constexpr struct {
        const char *words, *look;
    } States[] = {{ConsumableData::equipedStr, "off"},
                  {ConsumableData::equipStr, "quiet"},
                  {ConsumableData::buyStr, "gain"},
                  {ConsumableData::lockStr, "quiet"}};
    consumeType_ = type;
    const auto& state = States[static_cast<int>(type)];
    tip->text = state.words;
    SetButtonLook(*interactBtn, state.look);
}

void UIConsumablesItem::RefreshRedPoints() {
    const bool canUpgrade = Datas().consumableData->NeedRedPoint(RPLevel::UpID, curConsumableId_);
    redPointShowItem_Common->Show(canUpgrade);
    // A possible upgrade goes before the mark for a new drink, so at most one of the two red
    // points shows.
    redPointShowItem_New->Show(
        !canUpgrade && Datas().consumableData->NeedRedPoint(RPLevel::NewID, curConsumableId_));
}

void UIConsumablesItem::RefreshCountDown() {
    const auto& owned = Datas().consumableData->allMap;
    const auto drink = owned.find(curConsumableId_);
    // With upgradeAt 1000 and server time 940, 60 seconds are left. A drink that isn't owned
    // counts as 0, and zero or less hides the countdown.
    const std::int64_t left =
        drink == owned.end() ? 0 : drink->second.upgradeAt - Datas().GetServerTime();
    countDownTime->Object().SetActive(left > 0);
    if (left > 0) countDownTime->text = UpgradeTimeText(left);
}

void UIConsumablesItem::Interact() const {
    switch (consumeType_) {
        case ConsumeType::Equiped:
            return UITips::Show(ConsumableData::equipedTip);
        case ConsumeType::Equip:
            // Otherwise, players would upgrade the drink that they have just replaced.
            Dispatch(EventsDef::ON_CONSUME_SELECT, curConsumableId_);
            return Datas().consumableData->UseConsumableReq(curConsumableId_);
        case ConsumeType::Buy:
            // The callback holds its own copy of the id, so it needs nothing from this item when
            // it runs.
            return uiconsumablespurchase::Open(
                [id = curConsumableId_] { uiconsumablespurchase::Show(id); });
        case ConsumeType::Jump:
            return UITips::Show(LanguageClientManager::GetInstance().GetText(
                ConsumableManager::Get(curConsumableId_)->GetDesc));
    }
}
