#pragma once

#include <string>

/// The addresses of the content server.
namespace Orvessa::Keepwright::PatchSite {

/// The base address, without a final "/". Empty when this client does not patch.
std::string Url();
/// The name of this platform's folder there.
std::string Platform();
/// Where a bundle with the `url` of its manifest is downloaded.
std::string Combine(const std::string& base, const std::string& platform, const std::string& url);
/// Both are plain http or https addresses, and name the same host.
bool IsOnSameHost(const std::string& url, const std::string& site);

}  // namespace Orvessa::Keepwright::PatchSite
