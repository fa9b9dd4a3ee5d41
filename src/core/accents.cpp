/*
 * Splits letters from their accents, drops the marks and joins the rest.
 */
#include "core/accents.hpp"

#include "core/unicode.hpp"

namespace Orvessa {

std::string WithoutAccents(std::string_view text) {
    std::string plain;
    for (const char32_t letter : Unicode::Decode(Unicode::Decompose(text))) {
        if (!Unicode::IsMark(letter)) {
            // Decomposition leaves đ whole, so it is replaced by hand.
            Unicode::Append(plain, letter == U'đ' ? U'd' : letter == U'Đ' ? U'D' : letter);
        }
    }
    return Unicode::Compose(plain);
}

}  // namespace Orvessa
