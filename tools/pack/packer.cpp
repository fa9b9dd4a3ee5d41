/*
 * Builds a signed content site out of plain folders. Pack zips each folder into a file named after
 * its own hash and lists it in a manifest; the caller completes the manifest, and Publish writes
 * it as JSON beside a signature. MakeKeys creates the key pair once, beforehand, and Publish reads
 * its private half. Because files are named by hash, equal input has to give equal bytes, which
 * shapes the order and the times used when zipping.
 */
#include "tools/pack/packer.hpp"

#include <set>

#include <fmt/format.h>
#include <openssl/core_names.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>
#include <zip.h>

#include "core/digest.hpp"
#include "core/files.hpp"
#include "data/json.hpp"
#include "services/patch/openssl.hpp"

namespace Orvessa::Keepwright::Packer {
namespace {

namespace fs = std::filesystem;

constexpr unsigned kKeyBits = 2048;
// Every zip entry gets this one time. Real file times would change the bytes, and with them the
// hash and name of a bundle whose content is the same.
constexpr std::time_t kFileTime = 1'000'000'000;

void Write(const fs::path& file, std::string_view text,
           Files::Access access = Files::Access::Everyone) {
    Require(Files::WriteText(file, text, access), "cannot write " + file.string());
}

std::string NumberOf(const RsaKey& key, const char* name) {
    // Must start as null: OpenSSL then allocates the number itself, and Owned frees it.
    BIGNUM* raw = nullptr;
    Require(EVP_PKEY_get_bn_param(key.get(), name, &raw) == 1, "cannot read the key");
    const Owned<BIGNUM, BN_free> number(raw);
    Bytes digits(BN_num_bytes(raw));
    // Writes the bytes with the highest first and no leading zeros. The usual exponent 65537
    // becomes 01 00 01, which is "AQAB" in Base64.
    BN_bn2bin(raw, digits.data());
    return ToBase64(digits);
}

std::string Sign(std::string_view data, const fs::path& privateFile) {
    const Owned<BIO, BIO_free> file(BIO_new_file(privateFile.c_str(), "r"));
    const RsaKey key(file ? PEM_read_bio_PrivateKey(file.get(), nullptr, nullptr, nullptr)
                          : nullptr);
    Require(key != nullptr, "no private key in " + privateFile.string());
    const DigestContext context(EVP_MD_CTX_new());
    // This size is an upper bound, 256 bytes for a 2048-bit key. EvP_DigestSign puts the true
    // length into `length`, and only that many bytes are encoded.
    Bytes signature(EVP_PKEY_get_size(key.get()));
    std::size_t length = signature.size();
    Require(EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
                EVP_DigestSign(context.get(), signature.data(), &length, AsBytes(data).data(),
                               data.size()) == 1,
            "cannot sign");
    return ToBase64(ByteView(signature).first(length));
}

// The set sorts the paths, since a directory iterator promises no order and the order decides the
// bytes of the zip. Empty folders leave no trace.
std::set<fs::path> FilesBelow(const fs::path& folder) {
    std::set<fs::path> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file()) {
            files.insert(entry.path().lexically_relative(folder));
        }
    }
    return files;
}

void Zip(const fs::path& folder, const std::string& name, const fs::path& target) {
    // If a step below throws, zip_discard drops the archive unwritten. ZIP_TRUNCATE starts afresh
    // over a file left from an earlier run.
    Owned<zip_t, zip_discard> archive(zip_open(target.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr));
    Require(archive != nullptr, "cannot write " + target.string());
    // The name becomes part of the bytes, so two folders with the same files still get different
    // hashes and separate bundles.
    zip_set_archive_comment(archive.get(), name.data(), static_cast<zip_uint16_t>(name.size()));
    for (const fs::path& file : FilesBelow(folder)) {
        zip_source_t* source = zip_source_file(archive.get(), (folder / file).c_str(), 0, -1);
        const zip_int64_t index =
            zip_file_add(archive.get(), file.c_str(), source, ZIP_FL_ENC_UTF_8);
        Require(index >= 0, "cannot pack " + file.string());
        zip_file_set_mtime(archive.get(), index, kFileTime, 0);
    }
    // The files are read only now, so they must stay in place until here. A failed close does not
    // free the archive, so it is released only after success.
    Require(zip_close(archive.get()) == 0, "cannot write " + target.string());
    std::ignore = archive.release();  // closing freed it
}

BundleInfo PackBundle(const fs::path& folder, const fs::path& site) {
    // The final name is the hash of the finished zip, so it is written under a passing name first.
    // Two runs must not share a site at the same time.
    const fs::path packed = site / "packing.zip";
    BundleInfo bundle;
    bundle.name = folder.filename();
    Zip(folder, bundle.name, packed);
    bundle.size = static_cast<std::int64_t>(fs::file_size(packed));
    bundle.sha256 = ToHex(Digest::Sha256OfFile(packed));
    bundle.url = bundle.sha256 + ".bundle";
    fs::rename(packed, site / bundle.url);
    return bundle;
}

}  // namespace

void MakeKeys(const fs::path& privateFile, const fs::path& publicFile) {
    // An existing private key is never overwritten, as updates signed with a new one would not
    // match the public key already shipped. The public file is replaced without asking.
    Require(!fs::exists(privateFile), privateFile.string() + " exists already");
    const RsaKey key(EVP_RSA_gen(kKeyBits));
    const Owned<BIO, BIO_free> pem(BIO_new(BIO_s_mem()));
    Require(key && PEM_write_bio_PrivateKey(pem.get(), key.get(), nullptr, nullptr, 0, nullptr,
                                            nullptr) == 1,
            "cannot make a key");
    char* text = nullptr;
    // `text` points into the memory of `pem` and is valid only while that lives.
    const long length = BIO_get_mem_data(pem.get(), &text);
    Write(privateFile, std::string_view(text, length), Files::Access::OwnerOnly);
    Write(publicFile,
          fmt::format("<RSAKeyValue><Modulus>{}</Modulus><Exponent>{}</Exponent></RSAKeyValue>\n",
                      NumberOf(key, OSSL_PKEY_PARAM_RSA_N), NumberOf(key, OSSL_PKEY_PARAM_RSA_E)));
}

Manifest Pack(const fs::path& source, const fs::path& site) {
    fs::create_directories(site);
    Manifest manifest;
    for (const fs::path& folder : std::set<fs::path>(fs::directory_iterator(source), {})) {
        const std::string name = manifest.bundles.emplace_back(PackBundle(folder, site)).name;
        std::set<std::string> paths;
        for (fs::path file : FilesBelow(folder)) {
            // Files that differ only in their last extension share one entry: "ui/icon.png" and
            // "ui/icon.json" both become "ui/icon".
            paths.insert(file.replace_extension());
        }
        for (const std::string& path : paths) {
            manifest.catalog.push_back({.res = path, .asset = path, .bundle = name});
        }
    }
    return manifest;
}

void Publish(const Manifest& manifest, const fs::path& site, const fs::path& privateFile) {
    const std::string json = Data::ToJson(manifest, Data::JsonLayout::Pretty);
    // The signature covers these exact characters, so the same string must be written unchanged.
    // Signing comes before both writes, so a missing key leaves the published files untouched.
    const std::string signature = Sign(json, privateFile);
    Write(site / "version.json", json);
    Write(site / "version.json.sig", signature + "\n");
}

}  // namespace Orvessa::Keepwright::Packer
