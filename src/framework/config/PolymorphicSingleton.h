#pragma once

#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/core/TypeNames.h"

#include <memory>
#include <type_traits>

namespace framework {

/// The one object that everybody knows as a T, and that may be of any type derived from it: whoever asks first decides.
/// Who then asks for another type gets none.
///
///     PolymorphicSingleton<Rules>::GetInstance<PartyRules>();
///     PolymorphicSingleton<Rules>::GetInstance<Rules>([] { return AppHost::Services().GetService<Rules>(); });
///
/// An asset is that of the settings unless a function brings another one.
template <class T>
class PolymorphicSingleton {
    static constexpr bool isAsset = std::is_base_of_v<engine::AssetObject, T>;
    using Holder = std::conditional_t<isAsset, engine::Asset<T>, std::shared_ptr<T>>;

public:
    static bool HasInstance() { return static_cast<bool>(*Current()); }

    template <class Actual = T>
    static Actual* GetInstance() {
        if constexpr (isAsset)
            return GetInstance<Actual>([] { return &engine::Settings<Actual>(); });
        else
            return GetInstance<Actual>([] { return std::make_shared<Actual>(); });
    }
    /// `find` is asked while there is none. If it finds nothing, that is an error unless `allowNull` is set.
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
