/*
 * Checks the text helpers: number formatting and parsing, splitting, protected passages, Unicode
 * handling, Base64 and digests. Most tests run a table of inputs against exact expected strings,
 * so a changed rounding or edge rule shows up as one named case. The tests share no state and can
 * run in any order.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "core/bytes.hpp"
#include "core/digest.hpp"
#include "core/format.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "core/verbatim.hpp"

namespace Orvessa {
namespace {

TEST(Format, FollowsItsPattern) {
    const struct {
        float value;
        const char* pattern;
        const char* text;
    } cases[] = {
        {2.675f, "0.00", "2.68"},  {0.5f, "0", "1"},
        {-0.004f, "0.00", "0.00"}, {-0.005f, "0.00", "-0.01"},
        {9.96f, "0.#", "10"},      {1.25f, "0.#", "1.3"},
        {7, "00", "07"},           {999.5f, "N0", "1,000"},
        {1e-9f, "0.###", "0"},     {0, "F1", "0.0"},
        {NAN, "0.0", "NaN"},       {1e10f, "0", "10000000000"},
    };
    // Halves round away from zero, judged on the decimal digits: 2.675f is stored slightly below
    // 2.675 and still gives 2.68. A negative value that rounds to zero loses its sign, as -0.004
    // does.
    for (const auto& c : cases) {
        EXPECT_EQ(Format::Number(c.value, c.pattern), c.text) << c.value << " " << c.pattern;
    }
    // The magnitude of INT64_MIN does not fit in an int64_t, so simply negating it before
    // formatting would overflow.
    EXPECT_EQ(Format::Number(INT64_MIN, "N0"), "-9,223,372,036,854,775,808");
    EXPECT_EQ(Format::Number(0.1f), "0.1");
}

TEST(Parse, TakesAWholeNumberOrNothing) {
    EXPECT_EQ(Parse::Int(" +12 "), 12);
    EXPECT_EQ(Parse::Float("-1.5e1"), -15.0f);
    // 2147483648 is one more than an int can hold; it is refused, not wrapped or clamped.
    for (const char* bad : {"", "1.5", "12x", "+-1", "2147483648", "1,000"}) {
        EXPECT_FALSE(Parse::Int(bad)) << bad;
    }
}

TEST(Strings, SplitKeepsEmptyPiecesAndWordsDropsThem) {
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(Strings::Split("a,,b,", ','), (Pieces{"a", "", "b", ""}));
    EXPECT_EQ(Strings::Words(" a \t b\n"), (Pieces{"a", "b"}));
    EXPECT_EQ(Strings::Replace("it's 'x'", "'", "''"), "it''s ''x''");
}

TEST(Verbatim, IsLeftAloneByWhateverRewritesTheSentence) {
    const auto shout = [](std::string_view words) { return Unicode::ToUpper(words); };
    const std::string_view cut = "\u2068lan";  // the end of a long sentence may be missing
    const std::pair<std::string, std::string> cases[] = {
        {"hi " + Verbatim("Lan") + " and " + Verbatim("bob"),
         "HI \u2068Lan\u2069 AND \u2068bob\u2069"},
        {Verbatim("a\u2069b\u202E") + "c", "\u2068ab\u2069C"},
        {Verbatim("") + "c", "C"},
        {"x" + std::string(cut), "X" + std::string(cut)},
    };
    // A protected passage sits between U+2068 and U+2069. Such controls inside the text are
    // removed, so it cannot close its own passage early, and an empty text gets no markers.
    // Without a closing marker, everything to the end stays unchanged.
    for (const auto& [sentence, rewritten] : cases) {
        EXPECT_EQ(RewriteAroundVerbatim(sentence, shout), rewritten);
    }
}

TEST(Unicode, CountsUtf16UnitsAndNeverCutsACharacter) {
    EXPECT_EQ(Unicode::Length("Việt😀"), 6);
    // The emoji takes two UTF-16 units, so a limit of 5 would split it; it is dropped whole and
    // four units remain.
    EXPECT_EQ(Unicode::Truncate("Việt😀", 5), "Việt");
    EXPECT_EQ(Unicode::Truncate("Việt😀", 6), "Việt😀");
    EXPECT_EQ(Unicode::ToUpper("đường"), "ĐƯỜNG");
    EXPECT_EQ(Unicode::Compose("e\u0323\u0302"), "ệ");
    EXPECT_EQ(Unicode::Repair("a\xFFz"), "a\uFFFDz");
}

TEST(Bytes, Base64RefusesWhatIsNotBase64) {
    EXPECT_EQ(ToBase64(AsBytes("Lý")), "TMO9");
    // Line breaks inside Base64 are skipped, while an empty input is a valid empty result and not
    // a failure.
    EXPECT_EQ(AsText(FromBase64("YW\nI=").value()), "ab");
    EXPECT_EQ(FromBase64(""), Bytes());
    for (const char* bad : {"abc", "a===", "a=bc", "Lý!"}) {
        EXPECT_FALSE(FromBase64(bad)) << bad;
    }
    EXPECT_EQ(ToHex(Digest::Sha256(AsBytes("abc"))).substr(0, 16), "ba7816bf8f01cfea");
}

}  // namespace
}  // namespace Orvessa
