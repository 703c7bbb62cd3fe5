// Counts the requests to keep a state active, such as a pause. Each call of Add() returns a
// Subscription, which is one such request. The state ends when all Subscriptions are destroyed.
#pragma once

#include <functional>
#include <memory>

#include "engine/tasks/life.h"

class SubscriptionCounter {
  public:
    // `changed` is called after each change of the count.
    explicit SubscriptionCounter(std::function<void(int count)> changed)
        : source_(MakeSource(std::move(changed))) {}

    // Increases the count until the returned Subscription is destroyed.
    engine::Subscription Add() {
        source_->Add(1);
        return {source_, 0};
    }
    int Count() const { return source_->count; }
    // Sets the count to 0. When existing Subscriptions are destroyed later, the count does not
    // change.
    void Reset() {
        source_ = MakeSource(source_->changed);
        source_->Add(0);
    }

  private:
    struct Source : engine::Subscription::Source {
        void Remove(std::uint64_t) override { Add(-1); }
        void Add(int change) {
            count += change;
            changed(count);
        }

        std::function<void(int count)> changed;
        int count = 0;
    };

    static std::shared_ptr<Source> MakeSource(std::function<void(int count)> changed) {
        auto source = std::make_shared<Source>();
        source->changed = std::move(changed);
        return source;
    }

    std::shared_ptr<Source> source_;
};
