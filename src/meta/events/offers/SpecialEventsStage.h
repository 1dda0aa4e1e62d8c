#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Routine.h"
#include "engine/ui/Canvas.h"
#include "game/core/data/LevelSettings.h"
#include "game/level/stages/AbstractSnapStuffStage.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/city/orders/Order.h"
#include "meta/events/offers/SpecialEventCharacter.h"
#include "meta/home/conversations/ConversationsController.h"
#include "meta/home/map/points/MapPoint.h"

#include <memory>
#include <string>
#include <vector>

namespace events {

/// Turns a finished room into a meeting place. The level runs this stage only once it has been completed, and the stage
/// never ends: the player leaves by the HUD's exit button, or by accepting an event. The template is `stages/Meeting`.
///
/// - While *idle*, characters with something to offer have a pin, and the camera is free.
/// - A tap on a pin starts *offer mode*: the player's character walks over, the two talk, and the host makes the offer.
/// - The first visit with an offer is a *tutorial*: only the first character's pin can be tapped.
class SpecialEventsStage final : public game::AbstractSnapStuffStage {
public:
    static constexpr std::string_view Name = "special_events";
    std::string_view StageName() const override { return Name; }

    // For VIP characters.
    /// The order for the next VIP level; null when none remains.
    static std::shared_ptr<city::Order> GetVipLevelOrder(const std::string& characterId);  ///< unused
    static void StartVipLevel(std::shared_ptr<game::LevelSettings> level);                 ///< unused

protected:
    void OnAwakeStage() override;
    void OnRunStage() override;

private:
    void TryCreateSpecialEventCharacter();
    bool ShowTutorial();
    void ShowExitButton();
    void ShowPins();

    void OnOfferEvent(SpecialEventCharacter& character);
    void StartOfferEventMode();
    void ExitOfferEventMode();
    engine::Routine IntroduceSpecialEventRoutine(engine::Ref<SpecialEventCharacter> character);
    void ShowOffer(SpecialEventCharacter& host);

    engine::Ref<city::PredefinedCustomerController> _mainCharacter;
    engine::Ref<city::NavigationController> _navigation;
    engine::Ref<home::ConversationsController> _conversationsController;
    engine::Ref<engine::Canvas> _conversationCanvas;
    std::string _defaultSpecialEventCharacter;  ///< stands in the room while no event is unlocked
    engine::Ref<engine::SceneObject> _specialEventCharacterAnchor;
    engine::Ref<home::MapPoint> _specialEventCharacterMapPoint;

    std::vector<engine::Ref<SpecialEventCharacter>> _eventCharacters;
    bool _startOfferMode = false;

    FIELDS(SpecialEventsStage, _mainCharacter, _navigation, _conversationsController, _conversationCanvas,
           _defaultSpecialEventCharacter, _specialEventCharacterAnchor, _specialEventCharacterMapPoint)
};

}  // namespace events
