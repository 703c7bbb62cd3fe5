// Removes elements from a list whose destructors can use the same list: a callback can own an
// object that, when it is destroyed, starts a tween or ends a subscription.
#pragma once

#include <algorithm>
#include <iterator>
#include <vector>

namespace engine {

// Removes the elements for which the test returns true. They are destroyed after the list has
// changed.
template <class T, class Test>
void EraseThenDestroy(std::vector<T>& list, Test test) {
    const auto first = std::find_if(list.begin(), list.end(), test);
    if (first == list.end()) return;
    const auto removed =
        std::stable_partition(first, list.end(), [&](const T& element) { return !test(element); });
    const std::vector<T> destroyed(std::make_move_iterator(removed),
                                   std::make_move_iterator(list.end()));
    list.erase(removed, list.end());
}

}  // namespace engine
