/*
 * Sorts result codes into success and payment, and builds the text of both result types around the
 * shared Outcome.
 */
#include "game/economy/purchases/PurchaseResults.h"

namespace game {

using enum PurchaseProductResultCode;

static std::string Outcome(bool succeeded, const std::string& code) {
    return std::string("IsSucceeded = ") + (succeeded ? "True" : "False") + ", ResultCode = " + code;
}

bool PurchaseProductResult::IsSucceeded() const { return ResultCode == Ok || ResultCode == ProductAlreadyOwned; }
// Without a Product, IsConsumable is false, so ProductAlreadyOwned counts as paid there; for a
// known consumable only Ok does.
bool PurchaseProductResult::IsPaid() const { return IsConsumable() ? ResultCode == Ok : IsSucceeded(); }

std::string PurchaseProductResult::ToString() const {
    return "PurchaseProductResult: ProductId = '" + ProductId + "', " +
           Outcome(IsSucceeded(), engine::NameOf(ResultCode));
}

std::string RestorePurchasesResult::ToString() const {
    std::string text = "RestorePurchasesResult: " + Outcome(IsSucceeded(), engine::NameOf(ResultCode)) +
                       ", Restored products (" + std::to_string(Products.size()) + "):\n";
    for (const engine::Product* product : Products) text += "\t" + product->Id + "\n";
    return text;
}

}  // namespace game
