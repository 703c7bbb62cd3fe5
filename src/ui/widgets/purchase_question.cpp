#include "ui/widgets/purchase_question.h"

#include <fmt/format.h>

#include "config/tables/shop_goods.h"
#include "core/texts/language_client_manager.h"
#include "data/item_helper.h"
#include "engine/text/text_pattern.h"
#include "ui/panels/messages.h"

void AskBeforeBuying(const Configs::ShopGoods& goods, int currencyId, std::int64_t price,
                     std::function<void()> buy) {
    const auto& texts = LanguageClientManager::GetInstance();
    std::string name = ItemHelper::GetItemName(goods.RewardItemId);
    if (goods.RewardItemCount > 1) name += fmt::format("x{}", goods.RewardItemCount);
    const std::string question = engine::FillPattern(
        texts.GetText("purchase_confirmation"),
        {fmt::format("{}{}", ItemHelper::GetItemName(currencyId), price), name});
    UISelectConfirm::Open([title = texts.GetText("buying_tips"), question, buy = std::move(buy)] {
        UISelectConfirm::ShowConfirmView(title, question, "", buy);
    });
}
