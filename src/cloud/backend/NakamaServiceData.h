#pragma once

#include <map>
#include <string>

namespace cloud {

/// The session as the device keeps it between starts: JSON in the preferences.
class NakamaServiceData {
public:
    static constexpr auto NakamaServiceDataKey = "NakamaServiceData";

    /// An empty record when none is stored, or the stored one can't be read.
    static NakamaServiceData LoadOrCreate();
    void Save() const;
    static void Remove();

    std::string AuthToken;
    std::string RefreshToken;

    // Values of the authenticators. They reach the preferences with the next stored session.
    std::string GetString(const std::string& key, const std::string& defaultValue = {}) const;
    void SetString(const std::string& key, const std::string& value) { _customData[key] = value; }

private:
    std::map<std::string, std::string> _customData;
};

}  // namespace cloud
