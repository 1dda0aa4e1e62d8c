#pragma once

#include <string>

namespace home {

class HomeMap;
class MapCharactersController;
class MapZone;

/// The interface of the home screen that character pins use.
class ICharacterPinsHandler {
public:
    virtual HomeMap& GetHomeMap() const = 0;
    virtual MapCharactersController& GetCharactersController() const = 0;
    // Each queues the script of a manual-running step; other ids are ignored. The zone may be null.
    virtual void RunIndependentProgressionAction(const std::string& actionId, MapZone* zone) = 0;
    virtual void RunIndependentPurchaseObjectAction(const std::string& actionId, MapZone* zone) = 0;

protected:
    ~ICharacterPinsHandler() = default;
};

}  // namespace home
