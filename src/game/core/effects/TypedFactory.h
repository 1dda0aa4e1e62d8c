#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

#include <vector>

namespace game {

/// A pooled object of a `TypedFactory`.
class TypedFactoryProduct : public engine::Component {
public:
    engine::Event<TypedFactoryProduct*> ReturnedToFactory;
    engine::Event<TypedFactoryProduct*> Unloaded;

    int TypeIndex() const { return _typeIndex; }

    /// Returns the product to its factory, at once or after some seconds of game time.
    void Destroy();
    void DestroyWithDelay(float seconds);
    /// Also waits in game time, so that an effect doesn't vanish during a pause.
    void DestroyWithRealtimeDelay(float seconds) { DestroyWithDelay(seconds); }  ///< unused
    /// Destroys the object, whether it is in use or not.
    void Unload();

private:
    engine::Routine DestroyAfter(float seconds);

    int _typeIndex = 0;

    FIELDS(TypedFactoryProduct, _typeIndex)
};

/// What a factory does with a returned product.
enum class FactoryPoolType {
    Default,     ///< pooled for reuse
    Unloadable,  ///< pooled until UnloadInactiveProducts
    Disabled     ///< destroyed; the next one is a new copy
};
ENUM_NAMES(FactoryPoolType, Default, Unloadable, Disabled)

/// An object pool with one template for each type index.
class TypedFactory : public engine::Component {
public:
    int ProductCount() const { return static_cast<int>(_products.size()); }  ///< unused
    bool DontUsePool() const { return _pullType == FactoryPoolType::Disabled; }

    /// A new product is created under `parent`, or under the factory. A reused one keeps its parent.
    TypedFactoryProduct& Create(int typeIndex, engine::Transform* parent = nullptr);
    void ReturnAllProducts();  ///< unused
    /// Does nothing unless the pool type is `Unloadable`.
    void UnloadInactiveProducts();  ///< unused

private:
    using Products = std::vector<engine::Ref<TypedFactoryProduct>>;

    TypedFactoryProduct* TakeIdle(int typeIndex);
    TypedFactoryProduct& Make(int typeIndex, engine::SceneObject& parent);
    void TakeBack(TypedFactoryProduct* product);
    void Forget(TypedFactoryProduct* product);

    FactoryPoolType _pullType = FactoryPoolType::Default;
    std::vector<engine::Asset<engine::SceneObject>> _products;  ///< the templates
    Products _activeProducts;
    Products _pool;

    FIELDS(TypedFactory, _pullType, _products)
};

}  // namespace game
