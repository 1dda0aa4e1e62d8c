#pragma once

#include "meta/home/actions/IMapActionScript.h"

#include <memory>
#include <string>
#include <utility>

namespace engine {
struct TypeInfo;
}

namespace home {

/// An entry of the script registry: an id, and how to create its script.
class IMapActionScriptEntity {
public:
    explicit IMapActionScriptEntity(std::string id) : _id(std::move(id)) {}
    virtual ~IMapActionScriptEntity() = default;

    const std::string& Id() const { return _id; }
    /// Null when the entry does not yield a script.
    virtual std::shared_ptr<IMapActionScript> Create() const = 0;

private:
    std::string _id;
};

/// A script that is a plain class.
template <class Script>
class ClassActionEntity final : public IMapActionScriptEntity {
public:
    using IMapActionScriptEntity::IMapActionScriptEntity;
    std::shared_ptr<IMapActionScript> Create() const override { return std::make_shared<Script>(); }
};

/// A script that is a component. It gets a scene object of its own, which is destroyed with the script.
class EngineComponentActionEntity final : public IMapActionScriptEntity {  ///< unused
public:
    EngineComponentActionEntity(std::string id, const engine::TypeInfo& type)
        : IMapActionScriptEntity(std::move(id)), _type(type) {}
    std::shared_ptr<IMapActionScript> Create() const override;

private:
    const engine::TypeInfo& _type;
};

/// A script that is a component on the root of a template. The copy is destroyed with the script.
class EngineResourceActionEntity final : public IMapActionScriptEntity {  ///< unused
public:
    EngineResourceActionEntity(std::string id, std::string resourcePath)
        : IMapActionScriptEntity(std::move(id)), _resourcePath(std::move(resourcePath)) {}
    std::shared_ptr<IMapActionScript> Create() const override;

private:
    std::string _resourcePath;
};

}  // namespace home
