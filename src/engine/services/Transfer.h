#pragma once

#include "engine/services/Web.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <span>

namespace engine {

struct TransferOptions {
    int SilentSeconds = 15;  ///< fails after so long without a byte, and otherwise takes as long as it needs
    std::int64_t From = 0;   ///< asks for the rest of a body; a server may send all of it nevertheless
    /// Receives a successful body in chunks, each with its offset. An exception from it ends the transfer.
    std::function<void(std::span<const std::uint8_t>, std::int64_t offset)> OnBody;
};

/// One HTTP request in flight. IsOver advances it; destroying it aborts it.
class Transfer {
public:
    explicit Transfer(const WebRequest& request, TransferOptions options = {});
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;
    ~Transfer();

    bool IsOver();
    /// When it is over. Throws WebError if there was no answer, or what OnBody threw.
    WebAnswer& Answer();

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
