#include "ui/widgets/award_cells.h"

#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "ui/panels/lobby.h"

std::vector<CommonAwardItem> Awards(const std::vector<int>& ids, const std::vector<int>& counts) {
    std::vector<CommonAwardItem> items;
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
        items.push_back({ids[i], counts[i]});
    return items;
}

void ShowAward(UICommonAwardItem& cell, const CommonAwardItem& item, bool taken) {
    cell.Show(item, taken);
    cell.SetClickCallback(item.id, [](UICommonAwardItem& tapped) {
        App::Instance->audioManager->PlaySfx("sfx_general_btn");
        UiGeneralItemTips::OpenTips(tapped.id, &tapped.Object());
    });
}

void AwardCells::Show(engine::SceneObject& original, engine::SceneObject& parent,
                      const std::vector<CommonAwardItem>& items, bool taken) {
    Copies::Show(original, parent, items.size(),
                 [&](UICommonAwardItem& cell, int i) { ShowAward(cell, items[i], taken); });
}
