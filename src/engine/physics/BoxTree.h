#pragma once

#include "engine/maths/Geometry.h"

#include <array>
#include <limits>
#include <utility>
#include <vector>

namespace engine {

/// A dynamic bounding-volume hierarchy of axis-aligned boxes, for overlap and ray queries.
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

    /// Returns the box's handle; queries report the box by `value`.
    int Insert(const Box& box, int value);
    void Remove(int handle);
    void Move(int handle, const Box& box);
    void Clear() { *this = {}; }

    /// Calls `visit(value)` for each box that overlaps the area, until it returns false.
    template <class Visit>
    void Search(const Box& area, Visit&& visit) const {
        Walk([&](const Node& node) { return node.box.Meets(area); }, visit);
    }

    /// Calls `visit(value, length)` for the boxes along the ray, roughly nearest first. `visit` returns the ray length
    /// that is still of interest.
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
    /// The traversal stack; far deeper than any balanced tree can be.
    static constexpr int Depth = 64;

    struct Node {
        Box box;
        int parent = -1;
        std::array<int, 2> children{-1, -1};
        int value = 0;  ///< for an inner node: the height of its subtree
        bool IsLeaf() const { return children[0] < 0; }
    };

    /// Where the ray enters the box; infinite when it misses.
    static float Entry(const Box& box, const Vector3& origin, const Vector3& perDistance) {
        float in = 0, out = std::numeric_limits<float>::infinity();
        for (int axis = 0; axis < 3; ++axis) {
            float a = (box.Min[axis] - origin[axis]) * perDistance[axis];
            float b = (box.Max[axis] - origin[axis]) * perDistance[axis];
            // For a ray that grazes a side these are NaN, and the comparisons leave the range unchanged.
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
    void RefitUpwards(int node);
    void Refit(int node);
    int Balance(int node);

    std::vector<Node> _nodes;
    int _root = -1;
    int _free = -1;  ///< head of the free list, linked through `parent`
};

}  // namespace engine
