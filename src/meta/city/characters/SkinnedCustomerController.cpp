/*
 * Puts a random look together in two steps: parts are shown or hidden first, then the skin, body
 * and clothes are painted. Painting skips renderers on inactive objects, so it has to come second.
 */
#include "meta/city/characters/SkinnedCustomerController.h"

#include "engine/data/Types.h"
#include "framework/extensions/Chance.h"

namespace city {

void SkinnedCustomerController::RandomizeLook() {
    if (_eyeGlasses) _eyeGlasses->SetActive(framework::FlipCoin());
    for (const Parts* parts : {&_brows, &_noses, &_hairs, &_beards}) ShowOneOf(*parts);
    Paint(_skinRenderers, _skinMaterials);
    Paint(_bodyRenderers, _bodyMaterials);
    Paint(_clothesRenderers, _clothesMaterials);
}

void SkinnedCustomerController::ShowOneOf(const Parts& parts) {
    // If a null entry is drawn, no part matches it and the whole list is hidden.
    const auto shown = framework::RandomOrDefault(parts);
    for (const auto& part : parts)
        if (part) part->SetActive(part == shown);
}

void SkinnedCustomerController::Paint(const Renderers& renderers, const Materials& materials) {
    // Without materials to draw from, the renderers keep what they have.
    if (materials.empty()) return;
    for (const auto& renderer : renderers)
        if (renderer && renderer->Owner().IsActive()) renderer->Materials = {framework::GetRandom(materials)};
}

REGISTER_TYPE(SkinnedCustomerController)

}  // namespace city
