/*
 * Keeps the sets of forced and weak guides in step with the server. The snapshot and the
 * notifications both pass through SetGuidsData() to Add(), which has the lobby build a tree for an
 * ID that is new. Ending a guide removes it at once and notes it in ended_, so that a list which
 * still names it can't bring it back before the server has confirmed the end.
 */
#include "data/guide/guide_data.h"

#include "common/errors.common.pb.h"
#include "config/tables/guide_step_group.h"
#include "data/ask_in_turn.h"
#include "data/guide/guide_helper.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"

bool GuideHelper::IsForceGuide(int guideId) {
    const Configs::GuideStepGroup* row = GuideStepGroupManager::Get(guideId);
    // A guide without a row in the table counts as weak.
    return row && row->GuideType == 1;
}

void GuideData::OnLogin() {
    ListenToServer(&GuideData::OnNotifyGuides);
}

void GuideData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    SetGuidsData(snapshot.guides());
}

void GuideData::OnNotifyGuides(const Guide::NotifyGuides& push) {
    SetGuidsData(push.guides());
}

void GuideData::Add(int guideId) {
    if (ended_.contains(guideId)) return;
    const bool isForced = GuideHelper::IsForceGuide(guideId);
    // insert() reports false for a known ID, so a repeated list doesn't build the same tree twice.
    if (!(isForced ? forceGuids : weakGuids).insert(guideId).second) return;
    GuideHelper::GetGuideModule().GenGuideTree(guideId);
    engine::Log::Info("Guide", "引导:构建{}引导_{}", isForced ? "强" : "弱", guideId);
}

void GuideData::RemoveGuideData(int guideId) {
    forceGuids.erase(guideId);
    weakGuids.erase(guideId);
}

engine::Task<bool> GuideData::StartGuideReq(int guideId) {
    // A guide that was interrupted may still wait for its response.
    co_await engine::WaitUntil([] { return IsRequestAllowed(Guide::StartGuideRsp::IDENTITY); });
    engine::Task<Protocol::AsyncResult<Guide::StartGuideRsp>> request;
    {
        // Destroyed at the end of this block, so it doesn't live on while the coroutine waits for
        // the response.
        const AutomaticAction action;
        request = Server().Guide().StartGuideAsync(guideId);
    }
    const auto response = co_await request;
    // The server says that the player has already done what this guide teaches.
    if (response.Result.code() == CommonProtocol::Commonerror::OPERATE_REPEAT)
        RemoveGuideData(guideId);
    if (!response.IsSuccess) co_return false;
    co_return response.Result.code() == Code{};
}

void GuideData::EndGuideReq(int guideId) {
    if (!HasGuide(guideId)) return;
    RemoveGuideData(guideId);
    ended_.insert(guideId);
    engine::Detach(End(guideId), "GuideData", GetLife());
}

engine::Task<> GuideData::End(int guideId) {
    const auto response = co_await Server().Guide().EndGuideAsync(guideId);
    if (!response.IsSuccess) co_return;
    // Must come before SetGuidsData(): after a confirmed end, the server's list counts in full
    // again. After a refusal the ID stays in ended_, and Add() skips it.
    if (response.Result.code() == Code{}) ended_.erase(guideId);
    SetGuidsData(response.Result.guides());
}
