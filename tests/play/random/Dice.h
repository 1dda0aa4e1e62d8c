#pragma once

#include <iterator>
#include <random>
#include <vector>

namespace game {

/// The random numbers of a test. They are apart from the game's, which are seeded again at every start.
class Dice {
public:
    explicit Dice(unsigned seed) : _generator(seed) {}

    int Below(int limit) { return static_cast<int>(_generator() % static_cast<unsigned>(limit)); }
    bool OneIn(int count) { return Below(count) == 0; }

    /// One of the pointers, or null when there are none.
    template <class T>
    T Pick(const std::vector<T>& pointers) {
        return pointers.empty() ? T() : pointers[Below(static_cast<int>(pointers.size()))];
    }

    template <class T>
    std::vector<T> Shuffled(std::vector<T> items) {
        for (int i = static_cast<int>(items.size()); i > 1; --i) std::swap(items[i - 1], items[Below(i)]);
        return items;
    }

private:
    std::mt19937 _generator;
};

}  // namespace game
