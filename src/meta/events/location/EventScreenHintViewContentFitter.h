#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/RectTransform.h"

namespace events {

/// Pushes a speech bubble sideways into its viewport, while the tail keeps pointing at the speaker. The bubble's root
/// has to be anchored at the viewport's pivot.
class EventScreenHintViewContentFitter final : public engine::Component {
public:
    void Initialize(engine::RectTransform& root, engine::RectTransform& viewport);

protected:
    void OnRectChanged() override;

private:
    engine::Ref<engine::RectTransform> _contentFitter;  ///< is shifted, with body and tail below it
    engine::Ref<engine::RectTransform> _content, _tail, _tailBase;
    engine::Ref<engine::RectTransform> _root, _viewport;

    FIELDS(EventScreenHintViewContentFitter, _contentFitter, _content, _tail, _tailBase)
};

}  // namespace events
