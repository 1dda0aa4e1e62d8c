#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

namespace engine {
class CanvasGroup;
}

namespace ui {
class LocalizedTextModule;
}

namespace home {

/// A toast for short notices such as "not enough stars". Template: `home/ui/Toast`.
class MessageView final : public engine::Component {
public:
    /// Seconds of popping in or out.
    static constexpr float Duration = 0.3f;

    /// Pops in after `delay`, stays for `duration` seconds, and calls back when it is gone. A new hint replaces the
    /// shown one and drops its callback.
    void ShowHint(const std::string& key, float duration, float delay = 0, std::function<void()> callback = {});

private:
    engine::Ref<engine::CanvasGroup> _rootCanvasGroup;
    engine::Ref<ui::LocalizedTextModule> _localizedText;

    FIELDS(MessageView, _rootCanvasGroup, _localizedText)
};

}  // namespace home
