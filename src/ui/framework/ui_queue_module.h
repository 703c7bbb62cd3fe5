// Queues of pop-ups, one for each panel. When the panel is on top, the next pop-up of its queue
// opens one frame later.
//
//   App::Instance->uiQueueModule->AddViewToQueue(UIStory::Uid, [] { ... }, UIMain::Uid);
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/tasks/life.h"
#include "engine/tasks/task.h"

struct UIQueueDefine {
    static constexpr int DEFAULT_PRIORITY = 9999;
    // Pass this instead of a panel's uid if the pop-up does not have to wait for a panel.
    static constexpr int IMMEDIATE_OPEN_VIEW = -1;

    static int GetUIPriority(int viewID);  // pop-ups with lower numbers open first
};

struct UIQueueNode {
    int viewID = 0;
    float priority = 0;
    std::function<void()> openCallback;
};

// A binary heap. Pop-ups of equal priority don't keep their order: A, B and C come out as A, C, B.
class UIQueue {
  public:
    int Count() const { return static_cast<int>(nodes_.size()); }
    void Enqueue(UIQueueNode node);
    UIQueueNode Dequeue() { return RemoveAt(0); }
    bool Remove(int viewID);

  private:
    UIQueueNode RemoveAt(std::size_t index);
    void MoveUp(std::size_t index);
    void MoveDown(std::size_t index);

    std::vector<UIQueueNode> nodes_;
};

class UIQueueModule : public engine::Owner {
  public:
    static constexpr int CHECK_WAIT_FRAME_COUNT = 1;

    UIQueueModule();

    // Adds a pop-up, which opens when the panel `formViewID` is on top. If the pop-up is in a queue
    // already, it is moved.
    void AddViewToQueue(int viewID, std::function<void()> openCallback, int formViewID);
    void RemoveViewFromQueue(int viewID);
    void ClearQueue();
    int GetQueueCountByUid(int uid) const;
    bool IsQueueEmptyByUid(int uid) const { return GetQueueCountByUid(uid) == 0; }

  private:
    void TriggerViewQueue(int triggerViewID);
    engine::Task<> OpenNext(int owner);

    std::map<int, UIQueue> queues_;  // the key is the uid of the panel that must be on top
    // Cancels the wait for the next frame. There is one wait at a time, for all queues.
    std::unique_ptr<engine::CancellationSource> waitToken_;
};
