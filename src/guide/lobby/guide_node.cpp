#include "guide/lobby/guide_node.h"

#include "data/guide/guide_data.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "guide/lobby/lobby_guides.h"

using engine::Log;
using enum GuideNodeState;

static constexpr int Forced = 1;

static GuideData& Data() {
    return *Datas().guideData;
}

GuideNode::GuideNode(const Configs::GuideStepGroup& row) : row_(row) {
    NextStep();
}

GuideNodeState GuideNode::Update() {
    if (state_ == None) Start();
    if (state_ != Running && state_ != Paused) return state_;
    state_ = Running;
    const GuideNodeState step = step_->Update();
    if (step == Error && row_.GuideType == Forced) return state_ = Error;
    if (step == Error)
        Log::Warning("Guide", "引导:弱引导步骤执行错误: GuideID={}, StepIndex={}，跳过当前步骤",
                     Id(), index_);
    if (step == Running) return state_;
    hasTaught_ |= step_->IsShown();
    NextStep();
    // If the next step has IsAutoComplete, report to the server that the guide is completed,
    // although the remaining steps still follow.
    if (step_ && step_->row.IsAutoComplete == 1) Data().EndGuideReq(Id());
    return state_;
}

void GuideNode::Start() {
    state_ = GuideNodeState::Start;
    starting_ = std::make_unique<engine::CancellationSource>();
    engine::Detach(AskServer(), "GuideNode", starting_->GetLife());
}

engine::Task<> GuideNode::AskServer() {
    const bool isStarted = co_await Data().StartGuideReq(Id());
    const bool isOpen = Data().HasGuide(Id());
    if (!isStarted && isOpen)
        Log::Error("Guide", "引导:开始引导失败 服务端返回错误: GuideID={}", Id());
    state_ = isStarted ? Running : isOpen ? Error : Completed;
    LobbyGuides::GetInstance().UpdateSoon();
}

// Begins the next step. Completes the guide after the last step, or if a step can't be created.
void GuideNode::NextStep() {
    const int next = ++index_;
    step_.reset();
    if (next < std::ssize(row_.StepId)) {
        const int id = row_.StepId[static_cast<std::size_t>(next)];
        const Configs::GuideStep* const step = GuideStepManager::Get(id);
        using Click = GuideStepNode::Click;
        if (step && (step->ConditionType == Click::Button || step->ConditionType == Click::Screen ||
                     step->ConditionType == Click::ScreenThrough)) {
            step_ = std::make_unique<GuideStepNode>(Id(), row_.GuideType == Forced, *step);
            return;
        }
        Log::Warning("Guide", "引导: {} 没有成功创建任何引导步骤节点: {}", Id(), id);
    }
    Log::Info("Guide", "引导:完成 ID={}", Id());
    state_ = Completed;
}

void GuideNode::Stop() {
    if (state_ != GuideNodeState::Start && state_ != Running) return;
    // While the guide is hidden, the player may do what it teaches. So the guide starts from the
    // beginning: it first asks the server whether it is still needed.
    if (!hasTaught_) return Reset();
    misses_ = 0;
    state_ = Paused;
    starting_.reset();
    step_->Stop();
}

void GuideNode::Reset() {
    if (state_ == None) return;
    misses_ = 0;
    state_ = None;
    starting_.reset();
    hasTaught_ = false;
    index_ = -1;
    NextStep();
}
