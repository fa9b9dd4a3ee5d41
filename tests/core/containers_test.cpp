/*
 * Checks that an ordered map keeps insertion order through edits and copies, and that hooks
 * dispatch by order number and report which of them are unfilled.
 */
#include <gtest/gtest.h>

#include "core/hook.hpp"
#include "core/ordered_map.hpp"

namespace Orvessa {
namespace {

TEST(OrderedMap, WalksInInsertionOrderAndCopiesStandAlone) {
    OrderedMap<char, int> map = {{'z', 1}, {'a', 2}, {'m', 3}};
    map['z'] = 9;
    map.Erase('a');
    // Assigning to an existing key keeps its place, so z stays first; a key erased and set again
    // goes to the end, behind m.
    map['a'] = 4;
    OrderedMap<char, int> copy = map;
    map.Clear();
    copy.Erase('m');

    std::string walk;
    for (const auto& [key, value] : copy) {
        walk += key + std::to_string(value);
    }
    EXPECT_EQ(walk, "z9a4");
    EXPECT_EQ(copy.ValueOr('m', -1), -1);
}

TEST(Hook, AnEmptyOneIsOffAndAChainStopsAtItsFirstTaker) {
    static Hook<bool(int)> blocks{"test.blocks"};
    static HookChain<std::string&> chain{"test.chain"};
    Hooks::Declare({&blocks, &chain});
    // Added as 3, 1, 2 but run as 1, 2, 3: the first declines, the second takes it, and "c" is
    // never appended.
    chain.Add(3, [](std::string& seen) { return (seen += "c", true); });
    chain.Add(1, [](std::string& seen) { return (seen += "a", false); });
    chain.Add(2, [](std::string& seen) { return (seen += "b", true); });

    std::string seen;
    EXPECT_TRUE(chain.Offer(seen));
    EXPECT_EQ(seen, "ab");
    EXPECT_FALSE(blocks(1));
    EXPECT_EQ(Hooks::Empty(), std::vector<std::string_view>{"test.blocks"});
}

}  // namespace
}  // namespace Orvessa
