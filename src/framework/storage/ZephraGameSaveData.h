#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"

#include <memory>
#include <string>
#include <vector>

namespace framework {

template <class T>
class DataProvider;

/// The framework's part of the player's save: switches and currencies. The game derives its own record from it. The
/// provider can replace the record at any time, so don't keep a pointer to it.
class ZephraGameSaveData {
public:
    using Provider = framework::DataProvider<ZephraGameSaveData>;

    virtual ~ZephraGameSaveData() = default;
    /// Null until start-up has set a provider.
    static ZephraGameSaveData* Instance();
    static std::shared_ptr<Provider> DataProvider();
    /// Loads the save unless the provider holds it already, and registers the provider for auto-save.
    static void SetDataProvider(std::shared_ptr<Provider> provider);
    /// Saves now; throws on failure.
    static void Save();
    /// Saves the present state without making the frame wait for the disk. A failure is logged under the name
    /// `activity`.
    static void SaveInBackground(const std::string& activity);
    /// Deletes the save and quits, so that the next start is a new game.
    static void DeleteAndCloseApplication();

    bool MuteMusic = false;
    bool MuteSfx = false;
    bool IsHapticEnabled = true;

    /// Currency, new amount, difference and placement. Also raised when the difference is 0.
    engine::Event<int, int, int, const std::string&> CurrencyChanged;
    int GetCurrency(int index) const;
    /// False for a negative index.
    bool SetCurrency(int index, int value, const std::string& placement);
    /// Returns the new amount, which saturates at the limits of int.
    int ChangeCurrency(int index, int difference, const std::string& placement);

    /// Whether the save was created in this run.
    bool IsFirstLaunch() const { return _isFirstLaunch; }
    /// Until the player has got the starting amounts; also after a first start that was cut short.
    bool NeedsStartingAmounts() const { return _currencies.empty(); }

    /// Called after every load.
    virtual void AfterRead() { _isFirstLaunch = false; }

protected:
    ZephraGameSaveData() = default;

private:
    bool _isFirstLaunch = true;
    std::vector<int> _currencies;

    FIELDS(ZephraGameSaveData, MuteMusic, MuteSfx, IsHapticEnabled, _currencies)
};

}  // namespace framework
