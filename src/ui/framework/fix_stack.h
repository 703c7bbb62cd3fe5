// A stack with a maximum size. When it is full, Push() drops the oldest item.
#pragma once

#include <cstddef>
#include <deque>

template <class T>
class FixStack {
  public:
    explicit FixStack(int capacity = 8) : capacity_(capacity) {}

    int Length() const { return static_cast<int>(items_.size()); }
    void Push(T item) {
        if (Length() == capacity_) items_.pop_front();
        items_.push_back(std::move(item));
    }
    T Pop() {
        T top = std::move(items_.back());
        items_.pop_back();
        return top;
    }
    // Returns an item by its distance from the top: 0 is the top item. If there are too few items,
    // returns the oldest one.
    const T& Peek(int index = 0) const {
        return index < Length() ? items_[Length() - 1 - index] : items_.front();
    }
    void Clear() { items_.clear(); }

  private:
    int capacity_;
    std::deque<T> items_;
};
