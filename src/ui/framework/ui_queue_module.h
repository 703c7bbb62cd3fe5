// Pop-ups that wait behind a panel and open one at a time, each a frame after that panel is on top
// again.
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
    static constexpr int IMMEDIATE_OPEN_VIEW = -1;  // an owner that is always on top

    static int GetUIPriority(int viewID);  // lower ones open first
};

struct UIQueueNode {
    int viewID = 0;
    float priority = 0;
    std::function<void()> openCallback;
};

// A binary heap. Among equals the first to come is the first to go, but after that the last one is:
// A, B and C go as A, C, B.
class UIQueue {
  public:
    int Count() const { return static_cast<int>(nodes_.size()); }
    void Enqueue(UIQueueNode node);
    UIQueueNode Dequeue() { return Take(0); }
    bool Remove(int viewID);

  private:
    UIQueueNode Take(std::size_t place);
    void MoveUp(std::size_t place);
    void MoveDown(std::size_t place);

    std::vector<UIQueueNode> nodes_;
};

class UIQueueModule : public engine::Owner {
  public:
    static constexpr int CHECK_WAIT_FRAME_COUNT = 1;

    UIQueueModule();

    // One that waits already moves to the new owner, with the new action.
    void AddViewToQueue(int viewID, std::function<void()> openCallback, int formViewID);
    void RemoveViewFromQueue(int viewID);
    void ClearQueue();
    int GetQueueCountByUid(int uid) const;
    bool IsQueueEmptyByUid(int uid) const { return GetQueueCountByUid(uid) == 0; }

  private:
    void TriggerViewQueue(int triggerViewID);
    engine::Task<> OpenNext(int owner);

    std::map<int, UIQueue> queues_;  // by their owners
    // One wait at a time, whoever asked for it.
    std::unique_ptr<engine::CancellationSource> waitToken_;
};
