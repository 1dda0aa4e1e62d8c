#pragma once

#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/core/TypeNames.h"

#include <memory>
#include <type_traits>

namespace framework {

/// A singleton of type T or of any derived type. The first request decides the type; later requests for another type
/// get none.
///
///     PolymorphicSingleton<Rules>::GetInstance<PartyRules>();
///     PolymorphicSingleton<Rules>::GetInstance<Rules>([] { return AppHost::Services().GetService<Rules>(); });
///
/// An asset is that of the settings unless a function brings another one.
template <class T>
class PolymorphicSingleton {  ///< unused
    static constexpr bool isAsset = std::is_base_of_v<engine::AssetObject, T>;
    using Holder = std::conditional_t<isAsset, engine::Asset<T>, std::shared_ptr<T>>;

public:
    static bool HasInstance() { return static_cast<bool>(*Current()); }  ///< unused

    template <class Actual = T>
    static Actual* GetInstance() {
        if constexpr (isAsset)
            return GetInstance<Actual>([] { return &engine::Settings<Actual>(); });
        else
            return GetInstance<Actual>([] { return std::make_shared<Actual>(); });
    }
    /// Calls `find` while there is no instance. Finding nothing is an error unless `allowNull` is set.
    template <class Actual = T, class Find>
    static Actual* GetInstance(const Find& find, bool allowNull = false) {
        Holder& instance = *Current();
        if (!instance) instance = find();
        if (instance) return dynamic_cast<Actual*>(&*instance);
        if (allowNull) return nullptr;
        throw engine::NullReference("Failed to create singleton instance of " + engine::FullTypeName(typeid(Actual)) +
                                    ".");
    }

private:
    static engine::StaticState<Holder>& Current() {
        static engine::StaticState<Holder> current;
        return current;
    }
};

}  // namespace framework
