/*
 * Checks how records are written to and read from JSON. A small nested record stands for the real
 * ones; its defaults differ from zero and empty, so a kept default can be told from a cleared
 * value. Bad input of every listed form must throw a RecordError.
 */
#include "data/json.hpp"

#include <gtest/gtest.h>

#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

struct Recipe {
    struct Step {
        float seconds = 0.1f;
        // A step can hold further steps, which lets the last test nest as deeply as it likes.
        std::vector<Step> then;
    };

    std::string class_ = "plain";
    UnitID unit = UnitID::archer;
    int count = 1;
    std::optional<std::int64_t> seed;
    std::vector<bool> flags = {true};
    std::vector<Step> steps;
};
RECORD(Recipe::Step, seconds, then);
RECORD(Recipe, class_, unit, count, seed, flags, steps);

TEST(Json, WritesMembersInFieldOrder) {
    // The trailing underscore of class_ is dropped in the key, and the unset seed is left out
    // altogether.
    EXPECT_EQ(ToJson(Recipe{.class_ = "nỏ \"A\"", .steps = {{}}}),
              R"({"class":"nỏ \"A\"","unit":"archer","count":1,"flags":[true],)"
              R"("steps":[{"seconds":0.1,"then":[]}]})");
    EXPECT_EQ(ToJson(Recipe::Step{}, JsonLayout::Pretty),
              "{\n    \"seconds\": 0.1,\n    \"then\": []\n}");
}

TEST(Json, KeepsDefaultsSkipsTheUnknownAndReplacesLists) {
    // The seed is 2^53 + 1, which a double cannot hold, so integers must not pass through one. The
    // count inside "other" must not reach the recipe's own, null keeps the default, and flags
    // replaces its default list instead of adding to it.
    const auto recipe =
        FromJson<Recipe>(R"({"steps": [{"then": [{"seconds": 2}]}], "other": {"count": 9},
        "class": null, "count": 3.0, "unit": "ysu", "seed": 9007199254740993, "flags": [false, false]})");
    EXPECT_EQ(recipe.class_, "plain");
    EXPECT_EQ(recipe.unit, UnitID::ysu);
    EXPECT_EQ(recipe.count, 3);
    EXPECT_EQ(recipe.seed, 9007199254740993);
    EXPECT_EQ(recipe.flags, (std::vector{false, false}));
    EXPECT_EQ(recipe.steps.at(0).seconds, 0.1f);
    EXPECT_EQ(recipe.steps.at(0).then.at(0).seconds, 2.0f);
}

TEST(Json, RefusesWhatDoesNotFit) {
    // Numbers must be whole and in range, enumerators match by case, and 1 is no boolean.
    for (const char* text : {"", "{", "[]", "null", R"({"count": "3"})", R"({"count": 3.5})",
                             R"({"count": 3000000000})", R"({"unit": "Archer"})",
                             R"({"steps": {}})", R"({"flags": [1]})"}) {
        EXPECT_THROW(FromJson<Recipe>(text), RecordError) << text;
    }
    std::string opening;
    std::string closing;
    // Balanced input 20,000 levels deep must be refused with an error before recursion can exhaust
    // the stack.
    for (int depth = 0; depth < 20'000; ++depth) {
        opening += R"({"then":[)";
        closing += "]}";
    }
    EXPECT_THROW(FromJson<Recipe::Step>(opening + closing), RecordError);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Data
