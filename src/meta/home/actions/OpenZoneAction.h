#pragma once

#include "meta/home/actions/BaseMapActionScript.h"

namespace home {

/// Base of the scenes that open a zone. The host activates the zone when the script has ended complete.
class OpenZoneAction : public BaseMapActionScript, public IOpenZoneAction {
public:
    static constexpr const char* BeforeOpenZoneConversationId = "before-open-zone";
    static constexpr const char* AfterOpenZoneConversationId = "after-open-zone";

    std::string DataKey() const override { return _dataKey; }
    void Initialize(OpenZoneActionContext context) override;

protected:
    home::MapZone& MapZone() const;

private:
    std::string _dataKey;
    engine::Ref<home::MapZone> _zone;
};

}  // namespace home
