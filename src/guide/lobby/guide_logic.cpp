/*
 * Keeps the guides by id and moves at most one of them forward per Update(). running_ only points
 * into guides_, so it must be cleared before its node is erased. A guide that is over is removed,
 * and guideData is told only if it was completed.
 */
#include "guide/lobby/guide_logic.h"

#include "data/guide/guide_data.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"

using engine::Log;
using enum GuideNodeState;

void GuideLogic::Update() {
    if (running_) {
        if (running_->IsOver() || running_->CheckCondition()) return UpdateRunning();
        if (running_->State() != Paused && running_->CountMiss()) running_->Stop();
    }
    for (const auto& [id, guide] : guides_) {
        if (!guide->CheckCondition()) continue;
        Log::Info("Guide", "引导:开始新手引导 id: {}", id);
        SetRunningGuide(*guide);
        // Return at once, because UpdateRunning() can erase this entry and invalidate the loop.
        return UpdateRunning();
    }
}

void GuideLogic::SetRunningGuide(GuideNode& guide) {
    if (running_ && running_ != &guide) running_->Reset();
    running_ = &guide;
}

void GuideLogic::UpdateRunning() {
    const GuideNodeState state = running_->Update();
    if (!running_->IsOver()) return;
    // Copied because Remove() destroys the node.
    const int id = running_->Id();
    if (state == Error)
        Log::Error("Guide", "引导:新手引导错误：  id:{}, step: {}", id,
                   running_->CurrentStepIndex());
    Remove(id);
    if (state == Completed) Datas().guideData->EndGuideReq(id);
}

void GuideLogic::GenGuideTree(const Configs::GuideStepGroup& row) {
    // emplace() would keep an existing entry with this id, so the old guide goes first, even if it
    // is running.
    Remove(row.Id);
    auto guide = std::make_unique<GuideNode>(row);
    // A guide whose first step is missing or invalid is already completed here, so it is not added.
    if (guide->State() != Completed) guides_.emplace(row.Id, std::move(guide));
}

void GuideLogic::Remove(int guideId) {
    if (running_ && running_->Id() == guideId) running_ = nullptr;
    guides_.erase(guideId);
}

void GuideLogic::StopGuide() {
    // The stopped guide is not erased here, so Update() still checks its condition.
    if (running_) running_->Stop();
    running_ = nullptr;
}

void GuideLogic::ClearData() {
    running_ = nullptr;
    guides_.clear();
}
