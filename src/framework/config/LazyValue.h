#pragma once

#include <functional>
#include <utility>

namespace framework {

/// A value that is created on first use:
///
///     auto version = LazyValue<Version>::Create(&ReadVersion);
template <class T>
class LazyValue {
public:
    LazyValue() = default;
    /// With `allowReinitialization` the value can be made anew later.
    static LazyValue Create(std::function<T()> factory, bool allowReinitialization = false) {
        LazyValue lazy;
        lazy._factory = std::move(factory);
        lazy._allowReinitialization = allowReinitialization;
        return lazy;
    }

    const T& Value() {
        InitializeIfRequired();
        return _value;
    }
    void SetValue(T value) {
        _value = std::move(value);
        _isValueCreated = true;
    }
    bool IsValueCreated() const { return _isValueCreated; }  ///< unused
    void InitializeIfRequired() {
        if (!_isValueCreated) Reinitialize();
    }
    void Reinitialize() {
        if (!_factory) return;
        SetValue(_factory());
        if (!_allowReinitialization) _factory = nullptr;
    }

private:
    T _value{};
    std::function<T()> _factory;
    bool _isValueCreated = false;
    bool _allowReinitialization = false;
};

}  // namespace framework
