#pragma once

#include "engine/core/Geometry.h"

#include <array>
#include <limits>
#include <utility>
#include <vector>

namespace engine {

/// Finds those of many axis-aligned boxes that an area or a ray meets, without looking at the others. Boxes come, go
/// and move one at a time.
class BoxTree {
public:
    struct Box {
        Vector3 Min, Max;

        static constexpr Box Of(const Bounds& bounds) { return {bounds.Min(), bounds.Max()}; }
        constexpr bool Meets(const Box& b) const {
            return Min.x <= b.Max.x && b.Min.x <= Max.x && Min.y <= b.Max.y && b.Min.y <= Max.y && Min.z <= b.Max.z &&
                   b.Min.z <= Max.z;
        }
    };

    /// Answers the box's handle; `value` is what the searches tell of it.
    int Insert(const Box& box, int value);
    void Remove(int handle);
    void Move(int handle, const Box& box);
    void Clear() { *this = {}; }

    /// Calls `visit(value)` for each box that meets the area, until it answers false.
    template <class Visit>
    void Search(const Box& area, Visit&& visit) const {
        Walk([&](const Node& node) { return node.box.Meets(area); }, visit);
    }

    /// Calls `visit(value, length)` for the boxes on the way, roughly the nearest first. It answers how much of the ray
    /// is still of interest.
    template <class Visit>
    void Along(const Ray& ray, float length, Visit&& visit) const {
        if (_root < 0) return;
        // Adding 0 makes a negative zero positive: the infinities below need their sign.
        const Vector3 direction = ray.Direction + Vector3::Zero;
        const Vector3 perDistance{1 / direction.x, 1 / direction.y, 1 / direction.z};
        struct Step {
            int node;
            float at;
        };
        std::array<Step, Depth> waiting;
        int count = 0;
        auto meet = [&](int index) { return Step{index, Entry(_nodes[index].box, ray.Origin, perDistance)}; };
        waiting[count++] = meet(_root);
        while (count > 0) {
            const Step step = waiting[--count];
            if (!(step.at <= length)) continue;
            const Node& node = _nodes[step.node];
            if (node.IsLeaf()) {
                length = visit(node.value, length);
                continue;
            }
            Step near = meet(node.children[0]), far = meet(node.children[1]);
            if (far.at < near.at) std::swap(near, far);
            if (far.at <= length) waiting[count++] = far;
            if (near.at <= length) waiting[count++] = near;
        }
    }

private:
    /// Far more than a balanced tree of all the memory's boxes would need.
    static constexpr int Depth = 64;

    struct Node {
        Box box;
        int parent = -1;
        std::array<int, 2> children{-1, -1};
        int value = 0;  ///< of an inner node: the height of what hangs below
        bool IsLeaf() const { return children[0] < 0; }
    };

    /// Where the ray enters the box; infinite when it misses.
    static float Entry(const Box& box, const Vector3& origin, const Vector3& perDistance) {
        float in = 0, out = std::numeric_limits<float>::infinity();
        for (int axis = 0; axis < 3; ++axis) {
            float a = (box.Min[axis] - origin[axis]) * perDistance[axis];
            float b = (box.Max[axis] - origin[axis]) * perDistance[axis];
            // Along a side that the ray only touches, these are not numbers, and the comparisons leave the range as it
            // is.
            if (a > b) std::swap(a, b);
            if (a > in) in = a;
            if (b < out) out = b;
        }
        constexpr float Rounding = 1 + 4e-7f;  // or a ray through the common corner of two boxes could miss both
        return in <= out * Rounding ? in : std::numeric_limits<float>::infinity();
    }

    template <class Test, class Visit>
    void Walk(Test&& test, Visit&& visit) const {
        if (_root < 0) return;
        std::array<int, Depth> waiting;
        int count = 0;
        waiting[count++] = _root;
        while (count > 0) {
            const Node& node = _nodes[waiting[--count]];
            if (!test(node)) continue;
            if (node.IsLeaf()) {
                if (!visit(node.value)) return;
                continue;
            }
            waiting[count++] = node.children[1];
            waiting[count++] = node.children[0];
        }
    }

    int Take();
    int HeightOf(int node) const { return _nodes[node].IsLeaf() ? 0 : _nodes[node].value; }
    int BestNeighbour(const Box& box) const;
    void Attach(int leaf);
    void Detach(int leaf);
    void RenewUpwards(int node);
    void Renew(int node);
    int Balance(int node);

    std::vector<Node> _nodes;
    int _root = -1;
    int _free = -1;  ///< the first of a chain through `parent`
};

}  // namespace engine
