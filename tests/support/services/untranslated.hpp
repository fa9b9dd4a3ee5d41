#pragma once

#include <string>
#include <vector>

namespace Orvessa::Testing {

/// The texts on show that would keep Vietnamese letters in English, whichever language is on, and
/// in English also those with Vietnamese words that have none: each needs a line in
/// content/translations/. `except` are names and the like.
///
///     EXPECT_THAT(Testing::UntranslatedTexts({"Lý Thường"}), testing::IsEmpty());
std::vector<std::string> UntranslatedTexts(const std::vector<std::string>& except = {});

}  // namespace Orvessa::Testing
