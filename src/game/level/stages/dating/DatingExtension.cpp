/*
 * Puts a couple into a level and lets them talk while the player unpacks.
 * `SelectCharacterForLevel()` picks the date, subscribes to the unpacking stage and sets up the
 * conversation canvas. When that stage is about to run, `Show()` reveals the couple and creates
 * the binding without which no line is spoken. From then on player actions run down a random
 * countdown, and at its end `Talk()` shows a conversation at one of the two. Completing the stage
 * ends the talking.
 */
#include "game/level/stages/dating/DatingExtension.h"

#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "framework/extensions/Chance.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/dating/OneFromSelection.h"
#include "game/level/stages/unpacking/UnpackingStage.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/home/conversations/ConversationBindings.h"
#include "meta/home/conversations/ConversationsController.h"
#include "ui/screens/UIScreenLayout.h"

namespace game {

void DatingExtension::SetCoupleActive(bool active) {
    _mainCharacter->Owner().SetActive(active);
    _anotherCharacter->Owner().SetActive(active);
}

void DatingExtension::SelectCharacterForLevel(Level& level) {
    const std::string& partner = GameSaveData::Instance()->PartnerID;
    // A partner in the save takes precedence over the candidate set for this level.
    _anotherCharacter->SelectCharacter(partner.empty() ? CharacterName : partner);
    for (const auto& stage : level.Stages()) {
        if (stage->StageName() != UnpackingStage::Name) continue;
        stage->BeforeRun.Add(this, &DatingExtension::OnBeforeRunUnpackingStage);
        stage->PlayerAction.Add(this, &DatingExtension::OnPlayerAction);
        stage->StageCompleted.Add(this, [this](AbstractStage&) { StopDatingConversations(); });
    }
    _conversationCanvas->SetWorldCamera(&GameManager::Instance()->UiCamera());
    _conversationsController->Initialize(*_conversationCanvas, level.RoomCamera()->RealCamera.Get());
}

void DatingExtension::OnBeforeRunUnpackingStage(AbstractStage&) {
    // A level that starts in this stage is still behind the loading splash, which the level must not hide.
    if (!Level::Current()->HasStarted()) return Show();
    // The couple appears behind the shadow, which is lifted only afterwards. The callback holds a
    // `Ref` and tests it, because the level may be gone by the time it runs.
    StageServices::Hud().ShowTransitShadow([self = engine::Ref<DatingExtension>(this)] {
        if (!self) return;
        self->Show();
        StageServices::Hud().HideTransitShadow();
    });
}

void DatingExtension::Show() {
    // The cast keeps the number, so the values of `DatingPose` must stay equal to those of the
    // matching `CustomerState`s.
    const auto pose = static_cast<city::CustomerState>(datingAnimationState);
    SetCoupleActive(true);
    _mainCharacter->SetState(pose);
    if (auto* date = _anotherCharacter->SelectedCharacter()) date->SetState(pose);
    RestartCountdown();
    // Also serves as the sign that the couple is shown: until it exists, `OnPlayerAction()` starts
    // no talk.
    _conversationBinding = std::make_shared<home::ConversationBindings>();
    _conversationBinding->DefaultOffset = engine::Vector3::Up;
}

void DatingExtension::RestartCountdown() {
    const GameSettings& settings = GameSettings::Instance();
    _reactionCountdown = engine::Random::Int(settings.DatingReactionIntervalMin, settings.DatingReactionIntervalMax);
}

void DatingExtension::OnPlayerAction(AbstractStage&, bool, bool isVeryImportant, engine::Vector3) {
    const GameSettings& settings = GameSettings::Instance();
    // Each action counts, and a very important one speaks at once. From a countdown of 3, the
    // first two ordinary actions leave 2 and 1 and return; the third reaches 0 and goes on.
    if (--_reactionCountdown >= 1 && !isVeryImportant) return;
    // Returns without a new countdown, so the next action tries again at once instead of waiting
    // out another interval.
    if (!_conversationBinding || settings.DatingConversations.empty() || !IsWorking()) return;
    const auto& speaker = framework::Probability(50) ? _mainCharacterBubblePoint : _anotherCharacterBubblePoint;
    // Ends the previous talk, which may still be waiting or showing its bubble, so that one
    // routine at most runs.
    StopRoutine(_talk);
    // The message source is bound anew for each talk, so the same conversation can come from
    // either of the two.
    _conversationBinding->BindMessageSource(home::MessageSource::Player, *speaker);
    _talk = StartRoutine(this, Talk());
    // The new countdown starts with the talk, not after it, so actions made while the bubble is up
    // already count.
    RestartCountdown();
}

engine::Routine DatingExtension::Talk() {
    // An item can be dropped during a pause. The bubble would take the back press that is to close the pause.
    while (ui::UIScreenLayout::Count() > 0) co_yield engine::NextFrame{};
    const GameSettings& settings = GameSettings::Instance();
    co_yield _conversationsController->ShowAutoConversation(settings.GetRandomDatingConversation(),
                                                            _conversationBinding, settings.DatingBubbleTimeMin,
                                                            settings.DatingBubbleTimeMax);
}

void DatingExtension::StopDatingConversations() {
    // Stopping the routine also covers a talk that is still waiting for a screen to close. The
    // couple itself stays in view.
    StopRoutine(_talk);
    _conversationsController->Owner().SetActive(false);
}

REGISTER_TYPE(DatingExtension)

}  // namespace game
