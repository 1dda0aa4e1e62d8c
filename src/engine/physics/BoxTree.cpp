/*
 * Keeps boxes in a binary tree whose leaves hold the values and whose inner nodes enclose their
 * two children. Insert, Remove and Move come down to Attach and Detach, which splice a leaf in or
 * out together with one inner node and then refit and rebalance the ancestors. Nodes refer to each
 * other by index, and released ones form a free list.
 */
#include "engine/physics/BoxTree.h"

#include <algorithm>

namespace engine {

static BoxTree::Box Around(const BoxTree::Box& a, const BoxTree::Box& b) {
    return {Min(a.Min, b.Min), Max(a.Max, b.Max)};
}

/// Half the surface area: the cost of a node in the surface area heuristic.
static float SizeOf(const BoxTree::Box& box) {
    const Vector3 size = box.Max - box.Min;
    return size.x * size.y + size.y * size.z + size.z * size.x;
}

// May grow the vector, so references to nodes don't survive this call; indices do.
int BoxTree::Take() {
    if (_free < 0) {
        _nodes.emplace_back();
        return static_cast<int>(_nodes.size()) - 1;
    }
    const int node = _free;
    _free = _nodes[node].parent;
    _nodes[node] = {};
    return node;
}

int BoxTree::Insert(const Box& box, int value) {
    const int leaf = Take();
    _nodes[leaf].box = box;
    _nodes[leaf].value = value;
    Attach(leaf);
    return leaf;
}

// Detach has already released the leaf's parent. The handle may be given out again by a later
// Insert.
void BoxTree::Remove(int handle) {
    Detach(handle);
    _nodes[handle].parent = _free;
    _free = handle;
}

void BoxTree::Move(int handle, const Box& box) {
    Detach(handle);
    _nodes[handle].box = box;
    Attach(handle);
}

// The tree must not be empty.
int BoxTree::BestNeighbour(const Box& box) const {
    // Descends while inserting below a child costs less than pairing with this node.
    int at = _root;
    while (!_nodes[at].IsLeaf()) {
        const Node& node = _nodes[at];
        const float grown = SizeOf(Around(node.box, box));
        const float pairHere = 2 * grown;
        // The growth of this node, which is paid whichever child is chosen.
        const float passOn = 2 * (grown - SizeOf(node.box));
        std::array<float, 2> below;
        for (int side = 0; side < 2; ++side) {
            const Node& child = _nodes[node.children[side]];
            // Pairing with a leaf creates a node of the full joint size, while an inner child only
            // grows by the difference.
            below[side] = passOn + SizeOf(Around(child.box, box)) - (child.IsLeaf() ? 0 : SizeOf(child.box));
        }
        if (pairHere < below[0] && pairHere < below[1]) break;
        at = node.children[below[1] < below[0]];
    }
    return at;
}

void BoxTree::Attach(int leaf) {
    _nodes[leaf].parent = -1;
    if (_root < 0) {
        _root = leaf;
        return;
    }
    const int neighbour = BestNeighbour(_nodes[leaf].box);
    const int pair = Take();
    const int above = _nodes[neighbour].parent;
    _nodes[pair].parent = above;
    _nodes[pair].children = {neighbour, leaf};
    _nodes[neighbour].parent = _nodes[leaf].parent = pair;
    if (above < 0)
        _root = pair;
    else
        _nodes[above].children[_nodes[above].children[1] == neighbour] = pair;
    RefitUpwards(pair);
}

void BoxTree::Detach(int leaf) {
    const int pair = _nodes[leaf].parent;
    if (pair < 0) {
        _root = -1;
        return;
    }
    // The comparison yields the index of the other child: if the leaf is child 0, it is 1.
    const int neighbour = _nodes[pair].children[_nodes[pair].children[0] == leaf];
    const int above = _nodes[pair].parent;
    _nodes[neighbour].parent = above;
    _nodes[pair].parent = _free;
    _free = pair;
    if (above < 0) {
        _root = neighbour;
        return;
    }
    _nodes[above].children[_nodes[above].children[1] == pair] = neighbour;
    RefitUpwards(above);
}

void BoxTree::Refit(int index) {
    Node& node = _nodes[index];
    const auto [a, b] = node.children;
    node.box = Around(_nodes[a].box, _nodes[b].box);
    node.value = 1 + std::max(HeightOf(a), HeightOf(b));
}

void BoxTree::RefitUpwards(int node) {
    for (; node >= 0; node = _nodes[node].parent) {
        // A rotation may put another node in this place, and the walk must go on from that one.
        node = Balance(node);
        Refit(node);
    }
}

int BoxTree::Balance(int index) {
    const auto [a, b] = _nodes[index].children;
    const int lean = HeightOf(b) - HeightOf(a);
    if (std::abs(lean) < 2) return index;
    // An AVL rotation: the taller child takes this node's place, and this node the place of its shorter child.
    const int high = lean > 0 ? b : a;
    const int above = _nodes[index].parent;
    // The shorter grandchild moves down and the taller stays up. With child heights 0 and 2, and
    // grandchildren 1 and 0, both sides end at height 1.
    const int lower = HeightOf(_nodes[high].children[0]) > HeightOf(_nodes[high].children[1]);
    const int moved = _nodes[high].children[lower];
    _nodes[index].children[lean > 0] = moved;
    _nodes[moved].parent = index;
    _nodes[high].children[lower] = index;
    _nodes[index].parent = high;
    _nodes[high].parent = above;
    if (above < 0)
        _root = high;
    else
        _nodes[above].children[_nodes[above].children[1] == index] = high;
    // Now the lower of the two, so it is refitted first; RefitUpwards then refits the returned
    // node from it.
    Refit(index);
    return high;
}

}  // namespace engine
