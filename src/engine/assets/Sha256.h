#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace engine {

/// SHA-256, to verify a download against the catalogue.
class Sha256 {
public:
    Sha256();
    ~Sha256();
    Sha256(Sha256&&) noexcept = default;
    Sha256& operator=(Sha256&&) noexcept = default;

    void Add(std::span<const std::uint8_t> bytes);
    /// 64 lower-case hexadecimal digits; nothing can be added afterwards.
    std::string Finish();

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
