/*
 * Lends out copies of templates by type index and takes them back for reuse. Create prefers an
 * idle product and otherwise clones a template; either way the product is listed as active.
 * Products don't know their factory: they raise events, and the factory's handlers move them
 * between the active list and the pool, or destroy them.
 */
#include "game/core/effects/TypedFactory.h"

#include "engine/core/Errors.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Tween.h"

#include <algorithm>

namespace game {

void TypedFactoryProduct::Destroy() {
    // Tweens are stopped before the event, because its handler may pool or destroy the product.
    engine::Tweens::Kill(this);
    ReturnedToFactory(this);
}

// A product that is inactive in the hierarchy goes back at once, without the wait.
void TypedFactoryProduct::DestroyWithDelay(float seconds) {
    if (Owner().IsActiveInHierarchy())
        engine::StartRoutine(this, DestroyAfter(seconds));
    else
        Destroy();
}

engine::Routine TypedFactoryProduct::DestroyAfter(float seconds) {
    co_yield engine::Seconds{seconds};
    Destroy();
}

void TypedFactoryProduct::Unload() {
    engine::Tweens::Kill(this);
    Unloaded(this);
}

TypedFactoryProduct& TypedFactory::Create(int typeIndex, engine::Transform* parent) {
    TypedFactoryProduct* product = TakeIdle(typeIndex);
    // Make throws for an unknown type, in which case the active list stays unchanged.
    if (!product) product = &Make(typeIndex, parent ? parent->Owner() : Owner());
    _activeProducts.emplace_back(product);
    return *product;
}

TypedFactoryProduct* TypedFactory::TakeIdle(int typeIndex) {
    auto found = std::find_if(_pool.begin(), _pool.end(),
                              [&](const auto& idle) { return idle && idle->TypeIndex() == typeIndex; });
    if (found == _pool.end()) return nullptr;
    TypedFactoryProduct* product = found->Get();
    _pool.erase(found);
    product->Owner().SetActive(true);
    return product;
}

TypedFactoryProduct& TypedFactory::Make(int typeIndex, engine::SceneObject& parent) {
    // The first template with the index wins; empty entries and objects without a product
    // component are passed over.
    for (const auto& object : _products) {
        auto* pattern = object ? object->Get<TypedFactoryProduct>() : nullptr;
        if (!pattern || pattern->TypeIndex() != typeIndex) continue;
        TypedFactoryProduct& product = engine::Clone(*pattern, &parent);
        // Subscribed once per copy. A reused product keeps these handlers, so TakeIdle must not
        // add them again.
        product.ReturnedToFactory.Add(this, &TypedFactory::TakeBack);
        product.Unloaded.Add(this, &TypedFactory::Forget);
        return product;
    }
    throw engine::InvalidOperation(Name() + " has no template of type " + std::to_string(typeIndex));
}

void TypedFactory::TakeBack(TypedFactoryProduct* product) {
    if (std::erase(_activeProducts, product) == 0) return;  // already returned
    if (DontUsePool()) return engine::Destroy(&product->Owner());
    product->GetTransform().SetParent(&GetTransform());  // otherwise it would be destroyed with its temporary parent
    product->Owner().SetActive(false);
    _pool.emplace_back(product);
}

// Erases from both lists, since a product may be unloaded while in use or while idle.
void TypedFactory::Forget(TypedFactoryProduct* product) {
    std::erase(_activeProducts, product);
    std::erase(_pool, product);
    engine::Destroy(&product->Owner());
}

void TypedFactory::ReturnAllProducts() {
    // Destroy leads through the event to TakeBack, which removes the entry; that is what shortens
    // the list and ends the loop.
    while (!_activeProducts.empty())
        if (TypedFactoryProduct* last = _activeProducts.back().Get())
            last->Destroy();
        else
            _activeProducts.pop_back();  // it was destroyed with its temporary parent
}

void TypedFactory::UnloadInactiveProducts() {
    if (_pullType != FactoryPoolType::Unloadable) return;
    // The pool is emptied before the loop, because each Unload calls Forget, which erases from
    // _pool and would invalidate an iteration over it.
    for (const auto& product : std::exchange(_pool, {}))
        if (product) product->Unload();
}

}  // namespace game
