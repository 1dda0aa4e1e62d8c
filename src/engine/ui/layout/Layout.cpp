/*
 * Keeps a list of rectangles whose layout is out of date and lays them out in rounds. MarkDirty
 * climbs to the outermost group that a change can reach and lists it; UpdateAll takes the list,
 * outer rectangles first, and gives the active ones a LayoutRun. The IsStale flags on the path let
 * a run skip what hasn't changed, and SizesOf combines the wishes of an object's components.
 */
#include "engine/ui/layout/Layout.h"

#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/ui/UiNode.h"
#include "engine/ui/layout/LayoutFitter.h"
#include "engine/ui/layout/LayoutGroup.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace {

struct LayoutState {
    // A rectangle can be destroyed while it waits here; UpdateAll skips the empty references.
    std::vector<Ref<RectTransform>> dirty;
    std::int64_t placed = 0;
};
StaticState<LayoutState> state;

constexpr int mostRounds = 10;

RectTransform* ParentOf(const RectTransform& rect) { return dynamic_cast<RectTransform*>(rect.Parent()); }

int DepthOf(const Transform& transform) {
    int depth = 0;
    for (const Transform* at = transform.Parent(); at; at = at->Parent()) ++depth;
    return depth;
}

}  // namespace

/// One layout pass over a rectangle and its nested groups: measure widths, place widths, measure heights, place
/// heights. Unchanged subtrees are skipped.
class LayoutRun {
public:
    static void Over(RectTransform& root) {
        RectTransform::Writing writing;
        // Heights come second, because they can depend on the widths just placed.
        for (LayoutAxis axis : {LayoutAxis::Horizontal, LayoutAxis::Vertical}) {
            Measure(root, axis);
            if (LayoutFitter* fitter = root.Node().LayoutFitter) fitter->Fit(axis);
            Place(root, axis);
        }
    }

private:
    static void Measure(RectTransform& rect, LayoutAxis axis) {
        UiNode& node = rect.Node();
        if (!node.IsStale) return;
        if (LayoutGroup* group = node.LayoutGroup) {
            // Members are measured first, so that the group works with their new sizes.
            for (RectTransform* member : group->Members()) Measure(*member, axis);
            group->_sizes[static_cast<int>(axis)] = group->Measure(axis);
        }
        node.MeasuredSizes[static_cast<int>(axis)] = Layout::SizesOf(rect, axis);
    }

    /// True when a width has changed, so that heights must be asked for again.
    static bool Place(RectTransform& rect, LayoutAxis axis) {
        UiNode& node = rect.Node();
        const int i = static_cast<int>(axis);
        const bool isResized = rect.Size()[i] != node.InnerSize[i];
        // A rectangle that isn't stale is still placed when its size differs from the one its
        // contents were last laid out for.
        if (!node.IsStale && !isResized) return false;
        // Counts per axis, so a rectangle placed in both passes adds 2.
        ++state->placed;
        node.InnerSize[i] = rect.Size()[i];
        if (LayoutGroup* group = node.LayoutGroup) {
            const std::vector<RectTransform*> members = group->Members();
            // Fitters set the members' sizes before the group places them.
            for (RectTransform* member : members)
                if (LayoutFitter* fitter = member->Node().LayoutFitter) fitter->Fit(axis);
            group->Place(axis);
            for (RectTransform* member : members) member->Node().PlacedSize[i] = member->Size()[i];
            for (RectTransform* member : members) Place(*member, axis);
            group->_placedPadding = group->_padding;
        }
        // Stale between the two axes, so that the height pass doesn't skip a rectangle whose width
        // was the sole change; the height pass then clears the flag.
        node.IsStale = axis == LayoutAxis::Horizontal;
        return node.IsStale;
    }
};

LayoutSizes Layout::SizesOf(const RectTransform& rect, LayoutAxis axis) {
    LayoutSizes sum;
    int heard[3] = {INT32_MIN, INT32_MIN, INT32_MIN};
    for (Component* component : rect.Owner().Components()) {
        auto* element = dynamic_cast<ILayoutElement*>(component);
        if (!element || !component->IsEnabled()) continue;
        const LayoutSizes wish = element->Sizes(axis);
        const int priority = element->LayoutPriority();
        int which = 0;
        for (auto part : {&LayoutSizes::Minimum, &LayoutSizes::Preferred, &LayoutSizes::Flexible}) {
            int& highest = heard[which++];
            // A negative wish is no wish. If priority 0 prefers 80 and priority 1 prefers 50, the
            // result is 50; another wish of 60 at priority 1 makes it 60.
            if (wish.*part < 0 || priority < highest) continue;
            sum.*part = priority > highest ? wish.*part : std::max(sum.*part, wish.*part);
            highest = priority;
        }
    }
    if (sum.Minimum > sum.Preferred) sum.Preferred = sum.Minimum;
    return sum;
}

void Layout::MarkDirty(RectTransform& rect) {
    // A rectangle's preferred size affects its group, and so on upwards.
    RectTransform* root = &rect;
    root->Node().IsStale = true;
    // The whole path is marked, because Measure stops at a rectangle that isn't stale.
    for (RectTransform* parent = ParentOf(rect); parent && parent->Node().LayoutGroup; parent = ParentOf(*parent)) {
        root = parent;
        root->Node().IsStale = true;
    }
    UiNode& node = root->Node();
    if (node.IsListed || (!node.LayoutGroup && !node.LayoutFitter)) return;
    node.IsListed = true;
    state->dirty.push_back(root);
}

void Layout::UpdateAll() {
    LayoutGroup::MarkChangedPaddings();
    for (int round = 0; round < mostRounds && !state->dirty.empty(); ++round) {
        std::vector<std::pair<int, Ref<RectTransform>>> roots;
        // The list is taken out as a whole, so that what a layout marks on the way lands in the
        // next round.
        for (const Ref<RectTransform>& rect : std::exchange(state->dirty, {})) {
            if (!rect) continue;
            rect->Node().IsListed = false;
            roots.emplace_back(DepthOf(*rect), rect);
        }
        std::stable_sort(roots.begin(), roots.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
        for (const auto& [depth, rect] : roots)
            if (rect && rect->Owner().IsActiveInHierarchy()) LayoutRun::Over(*rect);
    }
}

// Also lays out whatever else is dirty, since UpdateAll works on the whole list.
void Layout::Rebuild(RectTransform& rect) {
    MarkDirty(rect);
    UpdateAll();
}

std::int64_t Layout::PlaceCount() { return state->placed; }

}  // namespace engine
