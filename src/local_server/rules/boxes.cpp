// Rules for chests and ball bags: what they contain, and the chests that players get for points.
#include <algorithm>

#include "config/tables/box.h"
#include "config/tables/box_conf.h"
#include "config/tables/box_lv.h"
#include "config/tables/box_points.h"
#include "config/tables/box_upgrade.h"
#include "config/tables/drop.h"
#include "config/tables/pool.h"
#include "gameserver/box.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

void DrawItem(int dropId, std::vector<int>& ids, std::vector<int>& counts) {
    const Configs::Drop* drop = Row<DropManager>(dropId);
    if (!drop) return;
    const auto* entry = DrawRow(Rows<Configs::PoolManager>(), [&](const Configs::Pool& row) {
        return row.PoolId == drop->PoolId ? row.Weight : 0;
    });
    if (!entry) return;
    ids.push_back(entry->ItemId);
    counts.push_back(RandomNumber(entry->ItemNum, entry->ItemMax));
}

// Opens ball bags. Each contains one item: strings, soles or fragments. Better bags contain better
// items.
Code OpenBag(PlayerAccount& account, const Box::OpenBoxReq& request, Box::OpenBoxRsp& response) {
    const Configs::BoxConf* bag = Row<BoxConfManager>(request.boxid());
    if (!bag) return PARAM_INVALID;
    if (!account.Pay({{request.boxid(), request.num()}})) return ITEM_NOT_ENOUGH;
    std::vector<int> ids, counts;
    for (int i = 0; i < request.num(); ++i) DrawItem(static_cast<int>(bag->Drops1), ids, counts);
    *response.mutable_reward() = account.Give(ids, counts);
    return SUCCESS;
}

Code OpenBox(PlayerAccount& account, const Box::OpenBoxReq& request, Box::OpenBoxRsp& response) {
    Share::PlayerBox& progress = *account.Snapshot().mutable_playerbox();
    const Configs::Box* box = Row<BoxManager>(request.boxid());
    const auto* contents = First<BoxLvManager>([&](const Configs::BoxLv& row) {
        return row.BoxId == request.boxid() && row.Lv == progress.lv();
    });
    *response.mutable_data() = progress;
    if (request.num() < 1 || request.num() > 10) return PARAM_INVALID;
    if (!box || !contents) return OpenBag(account, request, response);
    if (!account.Pay({{box->Id, request.num()}})) return ITEM_NOT_ENOUGH;
    std::vector<int> ids, counts;
    for (int i = 0; i < request.num(); ++i) {
        DrawItem(contents->DropId1, ids, counts);
        DrawItem(contents->DropId2, ids, counts);
    }
    progress.set_score(progress.score() + box->Points * request.num());
    progress.set_exp(progress.exp() + box->Exp * request.num());
    for (const Configs::BoxUpgrade* step : Rows<BoxUpgradeManager>())
        if (step->Id == progress.lv() && progress.exp() >= step->Exp &&
            Row<BoxUpgradeManager>(step->Id + 1))
            progress.set_lv(progress.lv() + 1);
    *response.mutable_data() = progress;
    account.Give(ids, counts, "open_box");
    return SUCCESS;
}

// Returns the row of the table BoxPoints for the next chest that the player can get for points. The
// player gets these points for opening other chests. `received` is the number of chests that the
// player has already got for points. Some rows are used only once; after them, the other rows are
// used again and again.
const Configs::BoxPoints* PointsStep(int received) {
    const auto steps = Rows<BoxPointsManager>();
    const int count = static_cast<int>(steps.size());
    const auto singleSteps = static_cast<int>(
        std::count_if(steps.begin(), steps.end(), [](auto* step) { return step->IsCycle == 0; }));
    if (received < singleSteps || singleSteps == count) return steps[std::min(received, count - 1)];
    return steps[singleSteps + (received - singleSteps) % (count - singleSteps)];
}

Code OpenPointsBox(PlayerAccount& account, const Box::OpenPointsBoxReq&,
                   Box::OpenPointsBoxRsp& response) {
    Share::PlayerBox& progress = *account.Snapshot().mutable_playerbox();
    const Configs::BoxPoints* step = PointsStep(progress.score_box());
    *response.mutable_data() = progress;
    if (progress.score() < step->PointsNum) return ITEM_NOT_ENOUGH;
    progress.set_score(progress.score() - step->PointsNum);
    progress.set_score_box(progress.score_box() + 1);
    *response.mutable_data() = progress;
    account.Give({step->BoxId}, {1}, "open_points_box");
    return SUCCESS;
}

}  // namespace

void Rules::AddBoxes() {
    Register(OpenBox);
    Register(OpenPointsBox);
}

}  // namespace server
