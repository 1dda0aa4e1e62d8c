#pragma once

#include "meta/home/actions/PurchaseObjectAction.h"

namespace home {

/// A visit to the skin shop. An object's first purchase earns experience and, if the step has one, a conversation.
/// Complete when something was bought.
class PurchaseObjectDefaultAction : public PurchaseObjectAction {
public:
    engine::Routine Run() override;

protected:
    // Where the player and the partner stand to talk.
    virtual const MapPoint* PlayerPoint() const;
    virtual const MapPoint* PlayerPoint2() const;

    virtual engine::Routine PreShopActions();
    virtual engine::Routine PostShopActions();

private:
    engine::Routine CelebrateFirstPurchase();
    static engine::Routine ShowStarsTutorial();
};

}  // namespace home
