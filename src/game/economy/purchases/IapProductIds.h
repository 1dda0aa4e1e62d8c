/*
 * Holds the product identifiers that the catalogue, the purchase calls and the saved records
 * share, and groups them by kind. An identifier added here must also be added to the catalogue in
 * IapServiceHelper, or the store won't know it.
 */
#pragma once

#include <string_view>

/// The identifiers of the game's products.
namespace game::IapProductIds {

inline constexpr const char* NoAds = "noads";
inline constexpr const char* NoAds2 = "noads2";
inline constexpr const char* Tickets = "tickets";
inline constexpr const char* Tickets1 = "tickets1";
inline constexpr const char* Tickets2 = "tickets2";
inline constexpr const char* Tickets3 = "tickets3";
inline constexpr const char* Gems1 = "gems1";
inline constexpr const char* Gems2 = "gems2";
inline constexpr const char* Gems3 = "gems3";
inline constexpr const char* VipWeek = "vipweek";
inline constexpr const char* VipMonth = "vipmonth";
inline constexpr const char* VipYear = "vipyear";

/// The no-ads product that the settings want sold.
const char* CurrentNoAds();

// Comparing through string_view compares the text, not the pointers.
inline bool IsNoAds(std::string_view id) { return id == NoAds || id == NoAds2; }
inline bool IsSubscription(std::string_view id) { return id == VipWeek || id == VipMonth || id == VipYear; }

}  // namespace game::IapProductIds
