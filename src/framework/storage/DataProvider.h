#pragma once

#include "engine/data/Records.h"
#include "framework/storage/DataStore.h"

#include <functional>
#include <memory>
#include <string>

namespace framework {

/// The type-independent interface of a stored record.
class IDataProvider {
public:
    virtual ~IDataProvider() = default;
    virtual bool HasData() const = 0;
    /// Whether anything is stored, readable or not.
    virtual bool Exists() const = 0;
    virtual void Load() = 0;
    /// Does nothing without data.
    virtual void Save() = 0;
    /// Deletes the stored copy; the record in memory stays.
    virtual void Delete() = 0;
    virtual void Create() = 0;
    /// Never fails: unreadable data is logged, and a new record is created.
    virtual void LoadOrCreate() = 0;
    virtual void Clear() = 0;
};

/// Holds a record of type T, or of a type derived from it that `make` returns.
template <class T>
class DataProvider final : public IDataProvider {
public:
    using Maker = std::function<std::shared_ptr<T>()>;

    explicit DataProvider(
        std::unique_ptr<DataStore> store, Maker make = [] { return std::make_shared<T>(); })
        : _store(std::move(store)), _make(std::move(make)) {}

    const std::shared_ptr<T>& Data() const { return _data; }
    void SetData(std::shared_ptr<T> data) { _data = std::move(data); }

    bool HasData() const override { return _data != nullptr; }
    bool Exists() const override { return _store->Exists(); }
    void Load() override {
        _store->Load([this](const engine::DataValue& document) {
            std::shared_ptr<T> data = _make();
            engine::LoadRecord(*data, document, _store->Name());
            _data = std::move(data);
        });
    }
    void Save() override {
        if (_data) _store->Save(engine::WriteRecord(*_data));
    }
    void SaveInBackground(const std::string& activity) {
        if (_data) _store->SaveInBackground(engine::WriteRecord(*_data), activity);
    }
    void Delete() override { _store->Delete(); }
    void Create() override { _data = _make(); }
    void LoadOrCreate() override {
        try {
            if (Exists()) return Load();
        } catch (...) {
            _store->LogFailedLoad();
        }
        Create();
    }
    void Clear() override { _data.reset(); }

private:
    std::unique_ptr<DataStore> _store;
    Maker _make;
    std::shared_ptr<T> _data;
};

}  // namespace framework
