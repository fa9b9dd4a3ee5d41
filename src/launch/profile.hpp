#pragma once

#include "launch/launch_words.hpp"

namespace Orvessa::Keepwright {

/// The launch options in force: the command line, then the platform's words, then those of the
/// named profile. Look-ups take the first occurrence, so what is given beats the profile.
/// The list is built on first use and never changes. Most code reads it through `ZARN_Device`.
class ZARN_Profile {
public:
    /// The profile that players get.
    static constexpr std::string_view PRODUCTION = "PRODUCTION_V1";

    static const Words& Args();
    /// As it was chosen: also "NONE", or a name that is no profile.
    static const std::string& Name();
    /// The chosen name is neither a profile nor "NONE".
    static bool Missing();

    static Words Names();
    /// Empty for a name that is no profile.
    static Words FlagsOf(const std::string& profile);

    /// The word is anywhere in the list, even as a value.
    static bool Has(std::string_view word);
    /// The word after the first `key`; "0" when there is none.
    static std::string Val(std::string_view key);

    /// The one-line summary of the profile and its main layers.
    static std::string Line();

    /// Before the first scene: logs the summary, and shows the profile's label if asked to.
    static void Boot();

    /// Reports that a layer which the profile requires cannot start.
    static void RequiredFail(std::string_view feature, std::string_view why);

    /// For tests: the next use builds the list again.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
