#pragma once

#include "engine/tasks/Routine.h"

namespace home {

struct OpenZoneActionContext;
struct ProgressionStepActionContext;
struct PurchaseObjectActionContext;

/// A *map action script* is one scripted scene on the home map: a zone opens, an object is bought, the partner arrives.
///
/// - The *host* (`HomeScreen`) creates a script by its *id* from the settings, initializes it with a *context* and
///   hands it to the *queue* (`MapActionScriptsController`), which runs one script at a time.
/// - A script saves its progress in the home's record under its *data key*, which need not equal its id.
/// - A script runs once. The queue reports its end to the host and then destroys it.
class IMapActionScript {
public:
    virtual ~IMapActionScript() = default;

    /// The script has reached its goal. A script can end without that: the player left the shop, for example.
    virtual bool IsComplete() const = 0;
    /// An empty routine lasts one frame.
    virtual engine::Routine Run() = 0;
};

class IOpenZoneAction : public virtual IMapActionScript {
public:
    virtual void Initialize(OpenZoneActionContext context) = 0;
};

class IProgressionStepAction : public virtual IMapActionScript {
public:
    virtual void Initialize(ProgressionStepActionContext context) = 0;
};

class IPurchaseObjectAction : public virtual IMapActionScript {
public:
    virtual bool MadePurchase() const = 0;
    /// The purchase was the object's first, so it moves the progression on.
    virtual bool MadeFirstPurchase() const = 0;
    virtual void Initialize(PurchaseObjectActionContext context) = 0;
};

}  // namespace home
