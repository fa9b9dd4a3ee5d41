#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include <openssl/evp.h>

// What the signature check and the signing tool share of OpenSSL. For source files only.
namespace Orvessa::Keepwright {

template <auto Free>
struct FreeWith {
    void operator()(auto* object) const { Free(object); }
};

template <class T, auto Free>
using Owned = std::unique_ptr<T, FreeWith<Free>>;

using RsaKey = Owned<EVP_PKEY, EVP_PKEY_free>;
using DigestContext = Owned<EVP_MD_CTX, EVP_MD_CTX_free>;

inline void Require(bool holds, const std::string& complaint) {
    if (!holds) {
        throw std::runtime_error(complaint);
    }
}

}  // namespace Orvessa::Keepwright
