#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

#include <memory>
#include <string>

namespace engine {
class Canvas;
}

namespace city {
class PredefinedCustomerController;
}

namespace home {
class ConversationBindings;
class ConversationsController;
}  // namespace home

namespace game {

class AbstractStage;
class Level;
class OneFromSelection;

/// The character states in which a couple can pose.
enum class DatingPose { DatingIdleSpa = 4, DatingIdleStand = 5, DatingIdleSit = 6 };
ENUM_NAMES(DatingPose, DatingIdleSpa, DatingIdleStand, DatingIdleSit)

/// Makes a level a date: a couple appears when the unpacking stage begins, and after every few moves of the player one
/// of the two says a line. Template: `stages/Date`.
class DatingExtension final : public engine::Component {
public:
    std::string CharacterName;  ///< the id of the candidate who comes while no partner has moved in
    DatingPose datingAnimationState = DatingPose::DatingIdleSpa;

    /// Once, when the level has loaded and before its stages run.
    void SelectCharacterForLevel(Level& level);
    void Show();
    void StopDatingConversations();

protected:
    void Awake() override { SetCoupleActive(false); }

private:
    void SetCoupleActive(bool active);
    void OnBeforeRunUnpackingStage(AbstractStage& stage);
    void OnPlayerAction(AbstractStage& stage, bool isGood, bool isVeryImportant, engine::Vector3 position);
    void RestartCountdown();
    engine::Routine Talk();

    engine::Ref<home::ConversationsController> _conversationsController;
    engine::Ref<engine::Canvas> _conversationCanvas;
    engine::Ref<city::PredefinedCustomerController> _mainCharacter;
    engine::Ref<OneFromSelection> _anotherCharacter;
    engine::Ref<engine::Transform> _mainCharacterBubblePoint, _anotherCharacterBubblePoint;

    int _reactionCountdown = 0;                                        ///< player actions until the next line
    std::shared_ptr<home::ConversationBindings> _conversationBinding;  ///< none until the couple is shown
    engine::RoutineHandle _talk;

    FIELDS(DatingExtension, _conversationsController, _conversationCanvas, _mainCharacter, _anotherCharacter,
           _mainCharacterBubblePoint, _anotherCharacterBubblePoint, CharacterName, datingAnimationState)
};

}  // namespace game
