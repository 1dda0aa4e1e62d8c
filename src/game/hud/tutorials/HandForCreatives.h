#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

namespace engine {
class Image;
}

namespace game {

class GameplayInputActions;

/// A hand that follows the player's finger, for recording footage. It answers touches in development builds only.
class HandForCreatives final : public engine::Component {
public:
    /// The index into `hands`.
    enum class HandType { White1, White2, RedNail1, RedNail2, RedNail3, Hand };

    HandForCreatives();
    ~HandForCreatives() override;

    /// A `HandType` as a number; one without an image leaves the finger without a hand.
    static void EnableHand(int type);
    static void DisableHand();

protected:
    void Start() override;
    void Update() override;

private:
    void OnFingerDown();
    void OnFingerUp();
    void Place();

    std::vector<engine::Ref<engine::Image>> hands;

    std::unique_ptr<GameplayInputActions> _input;
    engine::Ref<engine::Image> _currentHand;
    bool _touchDetected = false;

    FIELDS(HandForCreatives, hands)
};

}  // namespace game
