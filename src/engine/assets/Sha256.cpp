/*
 * Wraps an OpenSSL digest context: the constructor starts it, Add feeds it in pieces and Finish
 * ends it and spells out the 32 bytes.
 */
#include "engine/assets/Sha256.h"

#include <openssl/evp.h>

#include <array>

namespace engine {

struct Sha256::State {
    EVP_MD_CTX* context = EVP_MD_CTX_new();
    ~State() { EVP_MD_CTX_free(context); }
};

Sha256::Sha256() : _state(std::make_unique<State>()) { EVP_DigestInit_ex(_state->context, EVP_sha256(), nullptr); }
// Defined here because State is incomplete in the header.
Sha256::~Sha256() = default;

void Sha256::Add(std::span<const std::uint8_t> bytes) { EVP_DigestUpdate(_state->context, bytes.data(), bytes.size()); }

std::string Sha256::Finish() {
    std::array<std::uint8_t, 32> hash{};
    EVP_DigestFinal_ex(_state->context, hash.data(), nullptr);
    std::string text;
    for (std::uint8_t byte : hash) {
        constexpr const char* digits = "0123456789abcdef";
        // The high half comes first: 0x3f becomes "3f".
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

}  // namespace engine
