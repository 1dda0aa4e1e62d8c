/*
 * Gives the grass shader the places of the grass agents in each update, and keeps an object
 * playing random clips. The end of a clip calls PlayNext again, so the chain continues until the
 * player, the clips or a working component is missing; enabling the component starts it anew.
 */
#include "game/core/scene/AmbientAnimations.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/data/Types.h"
#include "engine/materials/ShaderValues.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Chance.h"

namespace game {

void Grass::Update() {
    std::vector<engine::Vector4> positions;
    for (const GrassAgent* agent : engine::FindAll<GrassAgent>()) {
        if (positions.size() == ArraySize) break;
        const engine::Vector3 place = agent->GetTransform().Position();
        positions.push_back({place.x, place.y + 1, place.z, 0});
    }
    engine::GlobalShaderValues().SetInt("_NumberOfGrassAgents", static_cast<int>(positions.size()));
    // Without agents only the count changes, to 0, and the old positions stay set.
    if (!positions.empty()) engine::GlobalShaderValues().SetVectors("_Positions", std::move(positions));
}

engine::Ref<engine::AnimationClip> LoopAnimations::GetNextAnimation() {
    constexpr int picks = 5;
    engine::Ref<engine::AnimationClip> next;
    // The limit ends the loop when the list holds a single clip, which then simply repeats.
    for (int i = 0; i < picks && (!next || next == _last); ++i) next = framework::GetRandom(_clips);
    return _last = next;
}

void LoopAnimations::PlayNext() {
    auto* player = Get<engine::ClipPlayer>();
    if (!player || _clips.empty() || !IsWorking()) return;
    player->Play(GetNextAnimation()).OnEnd(this, &LoopAnimations::PlayNext);
}

REGISTER_TYPE(GrassAgent)
REGISTER_TYPE(Grass)
REGISTER_TYPE(LoopAnimations)

}  // namespace game
