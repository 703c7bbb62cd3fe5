// Counts how many users need a state, such as a pause. The state lasts until the last of them has
// destroyed its Subscription.
#pragma once

#include <functional>
#include <memory>

#include "engine/tasks/life.h"

class Holds {
  public:
    // `changed` is called after each change of the count.
    explicit Holds(std::function<void(int count)> changed) : list_(Make(std::move(changed))) {}

    engine::Subscription Take() {
        list_->Add(1);
        return {list_, 0};
    }
    int Count() const { return list_->count; }
    // Sets the count to 0. Existing subscriptions have no effect any more.
    void Reset() {
        list_ = Make(list_->changed);
        list_->Add(0);
    }

  private:
    struct List : engine::Subscription::Source {
        void Remove(std::uint64_t) override { Add(-1); }
        void Add(int more) {
            count += more;
            changed(count);
        }

        std::function<void(int count)> changed;
        int count = 0;
    };

    static std::shared_ptr<List> Make(std::function<void(int count)> changed) {
        auto list = std::make_shared<List>();
        list->changed = std::move(changed);
        return list;
    }

    std::shared_ptr<List> list_;
};
