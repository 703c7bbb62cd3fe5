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
    // Returns the item at this distance from the top, or the oldest one if there are fewer items.
    const T& Peek(int index = 0) const {
        return index < Length() ? items_[Length() - 1 - index] : items_.front();
    }
    void Clear() { items_.clear(); }

  private:
    int capacity_;
    std::deque<T> items_;
};
