// Lists what makes up the rating of a duel.
#include "config/tables/settlement_score_conf.h"
#include "data/match/battle_result_datas.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/match.h"

namespace {

// Turns the actions counted in a duel into points and lists them, one row for each scored action.
// When the panel opens, it hands the record list of the result to Points, which looks up each
// action in the score table and returns new rows. Copies then fills one cell per row, and the cell
// looks the action up again for its name. The meaning of the fields shifts on the way: a counted
// row carries its count in data, while a returned row carries the count as time and the points as
// data.
class UIResultRatingDescItem : public engine::BoundComponent {
  public:
    void Show(const ResultRatingDescItem& row) {
        const auto* const action = SettlementScoreConfManager::Get(row.id);
        ratingName->text = fmt::format("{} <color=#65CF46>（x {:.7g}）</color>",
                                       action ? action->ActionName : "", row.time);
        dataText->text = fmt::format("+ {:.7g}", row.data);
    }

  private:
    NODES(engine::Text, ratingName, dataText);
};
COMPONENT(UIResultRatingDescItem);

// Returns the points for each action. Actions of type 1 add a fixed number of points. Actions of
// type 2 add a share of the points that the type 1 actions before them have earned.
std::vector<ResultRatingDescItem> Points(const std::vector<ResultRatingDescItem>& counted) {
    std::vector<ResultRatingDescItem> rows;
    float sum = 0, multiplier = 1;
    for (const ResultRatingDescItem& row : counted) {
        const auto* const action = SettlementScoreConfManager::Get(row.id);
        // An action that never happened or that the table doesn't know gets no row, so the list
        // may be shorter than the input.
        if (row.data == 0 || !action) continue;
        float points = 0;
        if (action->ActionType == Configs::ResultAction::ResultActionType1) {
            points = action->ActionScore * row.data;
            sum += points;
        } else if (action->ActionType == Configs::ResultAction::ResultActionType2) {
            // With a sum of 30 so far, a score of 0.1 and a count of 2, this row gets 30 * 0.1 * 2
            // = 6 points and the multiplier rises from 1 to 1.2. The log then reports 30 * 1.2 =
            // 36, which matches the rows 30 and 6.
            points = sum * action->ActionScore * row.data;
            multiplier += action->ActionScore * row.data;
        }
        rows.push_back({row.id, row.data, points});
    }
    engine::Log::Info("Result", "[UIResultScoreDesc] 最终计算结果 {}", sum * multiplier);
    return rows;
}

struct UIResultScoreDescProperties : UIViewProperties {
    NODES(engine::Button, maskCloseBtn, closeBtn);
    NODES(engine::SceneObject, parent, ratingDescItemPrefab);
};

class UIResultScoreDescPanel
    : public UIViewBehaviour<UIResultScoreDesc, UIResultScoreDescProperties> {
    void Bind() override { CloseOnClick(Nodes().maskCloseBtn, Nodes().closeBtn); }
    void Internal_Initialize() override {
        const auto rows = Points(Datas().battleResultDatas->resultInfo.recordList);
        rows_.Show(*Nodes().ratingDescItemPrefab, *Nodes().parent, rows.size(),
                   [&](UIResultRatingDescItem& row, int i) {
                       row.Show(rows[static_cast<std::size_t>(i)]);
                   });
    }

    Copies<UIResultRatingDescItem> rows_;
};
PANEL(UIResultScoreDescPanel);

}  // namespace
