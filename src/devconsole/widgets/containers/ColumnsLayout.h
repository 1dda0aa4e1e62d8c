#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/LayoutParts.h"
#include "engine/ui/layout/RectTransform.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace devconsole {

enum class ColumnsLayoutFillMode { ByRows, ByColumns };
ENUM_NAMES(ColumnsLayoutFillMode, ByRows, ByColumns)

/// A table with a fixed number of columns. Each column is as wide, and each row as high, as its largest child asks for.
class ColumnsLayout final : public engine::LayoutGroup {
public:
    int ColumnsCount() const { return std::max(_columns, 1); }
    /// At least 1.
    void SetColumnsCount(int count) { Set(_columns, std::max(count, 1)); }
    /// As of the last layout pass.
    int RowsCount() const { return _rowsCount; }
    ColumnsLayoutFillMode FillMode() const { return _fillMode; }
    void SetFillMode(ColumnsLayoutFillMode mode) { Set(_fillMode, mode); }

    // As in engine::LinearLayout.
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing) { Set(_spacing, spacing); }
    bool ControlsSize(engine::LayoutAxis axis) const {
        return axis == engine::LayoutAxis::Horizontal ? _controlChildWidth : _controlChildHeight;
    }
    void SetControlsSize(bool width, bool height);
    bool ForcesExpand(engine::LayoutAxis axis) const {
        return axis == engine::LayoutAxis::Horizontal ? _expandChildWidth : _expandChildHeight;
    }
    void SetForcesExpand(bool width, bool height);

protected:
    engine::LayoutSizes Measure(engine::LayoutAxis axis) override;
    void Place(engine::LayoutAxis axis) override;

private:
    template <class T>
    void Set(T& field, T value) {
        if (std::exchange(field, value) != value) MarkDirty();
    }

    // A *track* is a column on the horizontal axis and a row on the vertical one.
    int TrackOf(int childIndex, engine::LayoutAxis axis) const;
    std::vector<engine::LayoutSizes> MeasureTracks(engine::LayoutAxis axis) const;
    engine::LayoutSizes SizeOf(const engine::RectTransform& child, engine::LayoutAxis axis) const;
    float GapsBetween(std::size_t tracks) const;

    int _columns = 2;
    float _spacing = 0;
    bool _controlChildWidth = true, _controlChildHeight = true;
    bool _expandChildWidth = true, _expandChildHeight = true;
    ColumnsLayoutFillMode _fillMode = ColumnsLayoutFillMode::ByRows;
    int _rowsCount = 0;

    FIELDS(ColumnsLayout, _columns, _spacing, _controlChildWidth, _controlChildHeight, _expandChildWidth,
           _expandChildHeight, _fillMode)
};

}  // namespace devconsole
