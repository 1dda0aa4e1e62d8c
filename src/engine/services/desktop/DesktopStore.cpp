/*
 * Plays a purchase through without payment. Start keeps the products and the listener, and Open
 * later fills in availability and prices, merges the stored file and reports what was left
 * unfinished. Buy asks through PhoneCard and writes the purchase to disk before the listener hears
 * of it; the listener's answer, or a later call of Complete, turns it into ownership. Start has to
 * come before Buy and Restore, whose callbacks use the listener it stores.
 */
#include "engine/services/desktop/DesktopStore.h"

#include "engine/assets/ContentFiles.h"
#include "engine/core/Callback.h"
#include "engine/core/Guid.h"
#include "engine/core/StaticState.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"
#include "engine/services/desktop/Answers.h"
#include "engine/services/desktop/PhoneCard.h"
#include "engine/services/desktop/PhoneLog.h"

#include <algorithm>

namespace engine {

namespace {

StaticState<DesktopStore> store;

/// What a real store knows about a player.
struct StoreMemory {
    std::set<std::string> Owned;
    std::map<std::string, std::string> Unfinished;  ///< products by transaction

    FIELDS(StoreMemory, Owned, Unfinished)
};
REGISTER_TYPE(StoreMemory)

/// What the publisher would enter in a real store's console.
struct StoreListing {
    std::map<std::string, std::string> Prices;  ///< by product id

    FIELDS(StoreListing, Prices)
};
REGISTER_TYPE(StoreListing)

constexpr const char* MemoryFile = "store.json";
constexpr const char* ListingFile = "texts/DesktopStore.json";

}  // namespace

Store& Store::Current() { return *store; }
DesktopStore& DesktopStore::Current() { return *store; }

void DesktopStore::Start(std::vector<Product> products, StoreListener& listener) {
    PhoneLog::Add("Store.Start", products.size());
    _products = std::move(products);
    // Only the address is kept, so the listener has to outlive the answers that are still to come.
    _listener = &listener;
    AnswerLater([this] { Open(); });
}

void DesktopStore::Open() {
    if (!CanStart) return _listener->OnStoreFailed("the store can't be reached");
    StoreListing listing;
    if (const auto text = ContentFiles::ReadText(ListingFile))
        LoadRecord(listing, ReadJson(*text, ListingFile), ListingFile);
    for (Product& product : _products) {
        product.IsAvailable = !NotForSale.contains(product.Id);
        // try_emplace keeps a listed price and falls back to the default otherwise: with only
        // "gems" listed at "$1.99", "gems" gets that and "hat" gets `PriceText`.
        product.PriceText = listing.Prices.try_emplace(product.Id, PriceText).first->second;
    }
    ReadFile();
    _listener->OnStoreReady();
    ReportUnfinished();
}

void DesktopStore::ReadFile() {
    StoreMemory memory;
    const auto read = [&] { LoadRecord(memory, ReadJson(Files::ReadText(MemoryFile), MemoryFile), MemoryFile); };
    // A missing file counts as read, since there is nothing to lose. After a failed read the
    // half-filled record is dropped, and the flag makes Remember try again.
    _isFileUnread = Files::Exists(MemoryFile) && !Guarded("reading what the player owns", read);
    if (_isFileUnread) return;
    // Ownership gained in this session stays, because Remember may call this long after the start.
    for (Product& product : _products) product.IsOwned |= memory.Owned.contains(product.Id);
    // Stored purchases go in front of those of this session. Buy relies on that: Remember may read
    // the file in the middle of a purchase, and the new one must still be the last.
    for (const auto& [transaction, productId] : memory.Unfinished)
        _unfinished.insert(_unfinished.begin(),
                           {.ProductId = productId, .Transaction = transaction, .Receipt = transaction});
}

void DesktopStore::ReportUnfinished() {
    for (Purchase& purchase : _unfinished) purchase.IsDeferred = false;
    // Walks over a copy, because Report may complete a purchase and so erase it from the list.
    for (const Purchase& purchase : std::vector(_unfinished)) Report(purchase);
}

void DesktopStore::Buy(const std::string& productId) {
    PhoneLog::Add("Store.Buy", productId);
    const Product* offered = Find(productId);
    const PhoneCard::Question question{"Purchase", productId, offered ? offered->PriceText : PriceText};
    PhoneCard::Ask(question, [this, productId](bool accepted) {
        if (!accepted) return _listener->OnPurchaseFailed(productId, PurchaseFailure::UserCancelled);
        // Looked up again by id, because Start may have replaced the products while the card was
        // open.
        const Product* product = Find(productId);
        if (!product || !product->IsAvailable)
            return _listener->OnPurchaseFailed(productId, PurchaseFailure::ProductUnavailable);
        if (product->IsOwned) return _listener->OnPurchaseFailed(productId, PurchaseFailure::DuplicateTransaction);
        if (Failure) return _listener->OnPurchaseFailed(productId, *Failure);
        std::string transaction = Guid::New().ToString();
        _unfinished.push_back({productId, transaction, transaction, AreDeferred});
        if (!Remember()) {  // stored at once, so that the purchase survives a kill
            // Taken back, or a purchase that was announced as failed would be reported later as a
            // success.
            _unfinished.pop_back();
            return _listener->OnPurchaseFailed(productId, PurchaseFailure::Other);
        }
        // Passes a copy: Complete erases the list's own element while it still reads the purchase
        // it was given.
        Report(Purchase(_unfinished.back()));
    });
}

void DesktopStore::Report(const Purchase& purchase) {
    if (_listener->OnPurchased(purchase) == PurchaseAnswer::Complete) Complete(purchase);
}

void DesktopStore::Complete(const Purchase& purchase) {
    PhoneLog::Add("Store.Complete", purchase.ProductId);
    std::erase_if(_unfinished, [&](const Purchase& other) { return other.Transaction == purchase.Transaction; });
    // A consumable ends up not owned, so that it can be bought again.
    for (Product& product : _products)
        if (product.Id == purchase.ProductId) product.IsOwned = product.Type != ProductType::Consumable;
    // After a failure, the purchase is reported again at the next start.
    (void)Remember();
}

void DesktopStore::Restore(std::function<void(bool)> done) {
    PhoneLog::Add("Store.Restore");
    AnswerLater([this, done = std::move(done)] {
        // These purchases carry no transaction, and the listener's answer is ignored: nothing in
        // the unfinished list waits for them.
        for (const Product& product : _products)
            if (CanRestore && product.IsOwned) _listener->OnPurchased({.ProductId = product.Id});
        done(CanRestore);
    });
}

bool DesktopStore::Remember() {
    if (_isFileUnread) ReadFile();  // what kept it from being read may have passed
    StoreMemory memory;
    for (const Product& product : _products)
        if (product.IsOwned) memory.Owned.insert(product.Id);
    for (const Purchase& purchase : _unfinished) memory.Unfinished[purchase.Transaction] = purchase.ProductId;
    return Guarded("remembering a purchase", [&] {
        // Still unreadable after the second try, the old file is moved out of the way before it
        // would be overwritten. The flag falls only afterwards, so a failure to move it leaves the
        // next call to try again.
        if (_isFileUnread) Files::SetAside(MemoryFile);
        _isFileUnread = false;
        Files::WriteText(MemoryFile, WriteJson(WriteRecord(memory)));
    });
}

}  // namespace engine
