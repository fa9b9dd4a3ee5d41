#pragma once

#include <string_view>

namespace Orvessa::Keepwright {

/// Checks a Base64 RSA signature (PKCS#1 v1.5 over SHA-256) against the built-in text resource
/// "ZARN_PATCH_PUBKEY". A missing or damaged key, or a signature that is no Base64, is logged.
bool VerifySig(std::string_view data, std::string_view signature);

}  // namespace Orvessa::Keepwright
