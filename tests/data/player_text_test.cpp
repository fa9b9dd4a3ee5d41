/*
 * Checks the text helpers for player data: Base64 strings, e-mail addresses, digests and random
 * codes.
 */
#include "data/player_text.hpp"

#include <gtest/gtest.h>

namespace Orvessa::Keepwright::Data {
namespace {

TEST(PlayerText, DecodesOnlyTheBase64OfValidText) {
    EXPECT_EQ(EncodeString("Lê"), "TMOq");
    for (const char* text : {"", "a", "Trần Hưng Đạo"}) {
        EXPECT_EQ(DecodeString(EncodeString(text)), text);
    }
    // Each of these comes back unchanged. "Test" is well-formed Base64, but its bytes 4D EB 2D are
    // not valid UTF-8; "77+9" decodes to U+FFFD itself and is left alone too.
    for (const char* plain : {"Player", "Test", "a-b!", "/w==", "77+9"}) {
        EXPECT_EQ(DecodeString(plain), plain);
    }
}

TEST(PlayerText, AcceptsOneBareAddress) {
    for (const char* valid :
         {"a@b", " an.le+x@example.org\n", R"("an \"le\" @"@example.org)", "a@[127.0.0.1]"}) {
        EXPECT_TRUE(IsEmailValid(valid)) << valid;
    }
    // Display names, lists and comments are refused, though spaces around a lone address are
    // accepted.
    for (const char* invalid :
         {"", "a", "@b", "a@", "a@b.", "a..b@c", "a b@c", "a@b@c", "An <a@b>", "a@b,c@d", "a(x)@b",
          R"("a\"@b)", R"("a"b"@c)", "\"a\r\nb\"@c", "a@[b]]"}) {
        EXPECT_FALSE(IsEmailValid(invalid)) << invalid;
    }
}

TEST(PlayerText, MakesDigestsAndCodes) {
    EXPECT_EQ(EncrypteToMD5("a"), "0cc175b9c0f1b6a831c399e269772661");
    EXPECT_EQ(RandomCode(-1), "");
    const std::string code = RandomCode(200);
    EXPECT_EQ(code.size(), 200u);
    EXPECT_EQ(code.find_first_not_of("0123456789"), std::string::npos);
    // Two codes of 200 digits practically never coincide.
    EXPECT_NE(code, RandomCode(200));
}

}  // namespace

}  // namespace Orvessa::Keepwright::Data
