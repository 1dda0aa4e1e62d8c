#pragma once

#include "engine/render/Renderer.h"
#include "meta/city/characters/CustomerController.h"

#include <vector>

namespace city {

enum class CustomerType { Boy, Girl, Man, Woman };
ENUM_NAMES(CustomerType, Boy, Girl, Man, Woman)
enum class CustomerGroup { Any, Man, Woman };
ENUM_NAMES(CustomerGroup, Any, Man, Woman)

/// A nameless character whose look is put together at random from interchangeable parts.
class SkinnedCustomerController final : public CustomerController {
public:
    city::CustomerType CustomerType() const { return _customerType; }
    const std::vector<CustomerGroup>& CustomerGroups() const { return _customerGroups; }

    /// Shows one part of each list, the glasses half of the time, and draws a material for each visible renderer.
    void RandomizeLook();

private:
    using Parts = std::vector<engine::Ref<engine::SceneObject>>;
    using Renderers = std::vector<engine::Ref<engine::Renderer>>;
    using Materials = std::vector<engine::Asset<engine::Material>>;

    static void ShowOneOf(const Parts& parts);
    static void Paint(const Renderers& renderers, const Materials& materials);

    city::CustomerType _customerType = city::CustomerType::Boy;
    std::vector<CustomerGroup> _customerGroups;
    Parts _brows, _noses, _hairs, _beards;
    engine::Ref<engine::SceneObject> _eyeGlasses;
    Renderers _skinRenderers, _bodyRenderers, _clothesRenderers;
    Materials _skinMaterials, _bodyMaterials, _clothesMaterials;

    FIELDS(SkinnedCustomerController, _customerType, _customerGroups, _brows, _noses, _hairs, _beards, _eyeGlasses,
           _skinRenderers, _skinMaterials, _bodyRenderers, _bodyMaterials, _clothesRenderers, _clothesMaterials)
};

}  // namespace city
