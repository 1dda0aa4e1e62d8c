#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <functional>

namespace ui {

/// An overlay that says "loading". Once it is shown it stays for a while, so that it never just flashes.
class OverlayLoadingController : public engine::Component {
public:
    void Activate();
    /// The callback comes when the overlay is gone.
    void Deactivate(std::function<void()> callback = {});

private:
    int _minimumTime = 2000;  ///< milliseconds
    float _startedIn = 0;

    FIELDS(OverlayLoadingController, _minimumTime)
};

}  // namespace ui
