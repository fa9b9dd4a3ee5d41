/*
 * Answers whether a text was signed with the private key that belongs to a built-in public key.
 * VerifySig loads that key from its XML resource, turns it into an OpenSSL key, decodes the
 * signature and has OpenSSL check it against the data. The helpers report bad input by throwing,
 * and VerifySig turns that into a logged false.
 */
#include "services/patch/signature.hpp"

#include <openssl/core_names.h>
#include <openssl/param_build.h>
#include <pugixml.hpp>

#include "core/bytes.hpp"
#include "core/log.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/patch/openssl.hpp"

namespace Orvessa::Keepwright {
namespace {

Bytes Decode(std::string_view base64, const std::string& what) {
    const std::optional<Bytes> bytes = FromBase64(base64);
    Require(bytes && !bytes->empty(), what + " is not Base64");
    return *bytes;
}

// A missing element gives an empty text, which Decode turns down, so XML that did not parse also
// ends here. The digits are read with the highest byte first.
Owned<BIGNUM, BN_free> ReadNumber(const pugi::xml_node& key, const char* name) {
    const Bytes digits = Decode(key.child_value(name), name);
    return Owned<BIGNUM, BN_free>(
        BN_bin2bn(digits.data(), static_cast<int>(digits.size()), nullptr));
}

RsaKey ImportKey(const std::string& xml) {
    pugi::xml_document document;
    document.load_string(xml.c_str());
    const auto modulus = ReadNumber(document.child("RSAKeyValue"), "Modulus");
    const auto exponent = ReadNumber(document.child("RSAKeyValue"), "Exponent");

    const Owned<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, modulus.get());
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_E, exponent.get());
    // The builder keeps pointers to the two numbers until this call copies them, so both must live
    // until here.
    const Owned<OSSL_PARAM, OSSL_PARAM_free> numbers(OSSL_PARAM_BLD_to_param(builder.get()));

    const Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free> context(
        EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY* key = nullptr;
    EVP_PKEY_fromdata_init(context.get());
    EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_PUBLIC_KEY, numbers.get());
    // A failed import leaves the key null. From here on RsaKey owns it.
    Require(key != nullptr, "the key is no RSA key");
    return RsaKey(key);
}

}  // namespace

bool VerifySig(std::string_view data, std::string_view signature) {
    const Ref<TextAsset> keyText = Resources::Load<TextAsset>("ZARN_PATCH_PUBKEY");
    if (!keyText) {
        Log::Error("[PATCH] thieu khoa cong khai");
        return false;
    }
    try {
        const RsaKey key = ImportKey(keyText->text);
        const Bytes proof = Decode(signature, "the signature");
        const DigestContext context(EVP_MD_CTX_new());
        // OpenSSL can also return negative numbers on errors, hence the tests for exactly 1. A
        // well-formed signature that does not match gives false without a log line.
        return EVP_DigestVerifyInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) ==
                   1 &&
               EVP_DigestVerify(context.get(), proof.data(), proof.size(), AsBytes(data).data(),
                                data.size()) == 1;
    } catch (const std::exception& error) {
        Log::Error("[PATCH] kiem chu ky loi: {}", error.what());
        return false;
    }
}

}  // namespace Orvessa::Keepwright
