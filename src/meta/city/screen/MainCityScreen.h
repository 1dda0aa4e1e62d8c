#pragma once

#include "meta/city/screen/CityScreen3DBase.h"

namespace city {

/// The town between the levels, with the orders of the main, sorting and VIP queues.
class MainCityScreen final : public CityScreen3DBase {
public:
    static constexpr const char* ScreenName = "CityScreen";

protected:
    void UpdateProgression() override;
};

}  // namespace city
