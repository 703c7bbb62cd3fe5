/*
 * Holds pop-ups back until their panel is the one opened last, then opens them one at a time.
 * AddViewToQueue() puts a pop-up into the heap of its panel and calls TriggerViewQueue(), which
 * also runs on focus events and starts OpenNext() if the panel qualifies. OpenNext() waits a
 * frame, takes one pop-up out and calls its callback. The queues share waitToken_, so a trigger
 * that passes the checks replaces a wait that is still running.
 */
#include "ui/framework/ui_queue_module.h"

#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "ui/framework/ui_mgr.h"

int UIQueueDefine::GetUIPriority(int) {
    return DEFAULT_PRIORITY;  // all pop-ups have the same priority
}

void UIQueue::Enqueue(UIQueueNode node) {
    nodes_.push_back(std::move(node));
    MoveUp(nodes_.size() - 1);
}

bool UIQueue::Remove(int viewID) {
    const auto found = std::find_if(nodes_.begin(), nodes_.end(),
                                    [=](const UIQueueNode& node) { return node.viewID == viewID; });
    if (found == nodes_.end()) return false;
    RemoveAt(static_cast<std::size_t>(found - nodes_.begin()));
    return true;
}

// Removes the node at an index and returns it. The last node of the heap takes its place.
UIQueueNode UIQueue::RemoveAt(std::size_t index) {
    // The index must be valid, so callers check for an empty queue first. If the node is the last
    // one, it is swapped with itself and nothing has to be reordered.
    std::swap(nodes_[index], nodes_.back());
    UIQueueNode taken = std::move(nodes_.back());
    nodes_.pop_back();
    if (index < nodes_.size()) {
        // The node that fills the gap may come from another branch, so it can be too low or too
        // high here. At most one of the two calls moves it.
        MoveUp(index);
        MoveDown(index);
    }
    return taken;
}

void UIQueue::MoveUp(std::size_t index) {
    while (index > 0) {
        const std::size_t parent = (index - 1) / 2;
        // Parents never have a higher number than their children. A node at index 4 is compared
        // with index 1, then with index 0, and stops at an equal priority.
        if (nodes_[parent].priority <= nodes_[index].priority) return;
        std::swap(nodes_[parent], nodes_[index]);
        index = parent;
    }
}

void UIQueue::MoveDown(std::size_t index) {
    for (std::size_t child; (child = 2 * index + 1) < nodes_.size(); index = child) {
        // If both children have the same priority, the right one is moved up.
        if (child + 1 < nodes_.size() && nodes_[child + 1].priority <= nodes_[child].priority)
            ++child;
        if (nodes_[child].priority >= nodes_[index].priority) return;
        std::swap(nodes_[child], nodes_[index]);
    }
}

UIQueueModule::UIQueueModule() {
    Events().Register(EventsDef::MESSAGE_VIEW_FOCUS, this, &UIQueueModule::TriggerViewQueue);
}

void UIQueueModule::AddViewToQueue(int viewID, std::function<void()> openCallback, int formViewID) {
    // Keeps a view in at most one queue, which is why RemoveViewFromQueue() can stop at the first
    // match.
    RemoveViewFromQueue(viewID);
    queues_[formViewID].Enqueue({viewID, static_cast<float>(UIQueueDefine::GetUIPriority(viewID)),
                                 std::move(openCallback)});
    // The panel may be on top already, in which case no focus event would start the queue.
    TriggerViewQueue(formViewID);
}

void UIQueueModule::RemoveViewFromQueue(int viewID) {
    for (auto& [owner, queue] : queues_)
        if (queue.Remove(viewID)) return;
}

void UIQueueModule::ClearQueue() {
    queues_.clear();
    waitToken_.reset();
    engine::Log::Info("UI", "[UIQueue] 队列已清空");
}

int UIQueueModule::GetQueueCountByUid(int uid) const {
    const auto queue = queues_.find(uid);
    return queue == queues_.end() ? 0 : queue->second.Count();
}

void UIQueueModule::TriggerViewQueue(int triggerViewID) {
    const bool isOnTop =
        triggerViewID == UIQueueDefine::IMMEDIATE_OPEN_VIEW || UIMgr::IsTopView(triggerViewID);
    if (!isOnTop || IsQueueEmptyByUid(triggerViewID)) return;
    // Must be set before OpenNext() starts, because that reads its Life from here.
    waitToken_ = std::make_unique<engine::CancellationSource>();
    engine::Detach(OpenNext(triggerViewID), "UIQueueModule", waitToken_->GetLife());
}

engine::Task<> UIQueueModule::OpenNext(int owner) {
    const engine::Life life = waitToken_->GetLife();
    for (int i = 0; i < CHECK_WAIT_FRAME_COUNT; ++i) co_await engine::NextFrame(life);
    // The pop-up may have been removed during the wait.
    if (!IsQueueEmptyByUid(owner)) {
        // Taken out before the call, so that the callback can change the queues.
        const UIQueueNode next = queues_[owner].Dequeue();
        try {
            if (next.openCallback) next.openCallback();
        } catch (const std::exception& error) {
            engine::Log::Error("UI", "[UIQueue] 打开界面 {} 时发生异常: {}", next.viewID,
                               error.what());
        }
    }
    // Opens the next pop-up without a panel. It has no focus event, and this queue may have
    // cancelled its wait.
    TriggerViewQueue(UIQueueDefine::IMMEDIATE_OPEN_VIEW);
}
