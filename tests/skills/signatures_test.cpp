/*
 * Checks the ids of the skills with effects of their own against the server's skill table. The ids
 * in skills.json go into a set, and each id from the code is then looked up there.
 */
#include "skills/signatures.hpp"

#include <set>

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "core/files.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright::Skills;

TEST(Signatures, EachBelongsToASkillThatSomeRouteTeaches) {
    std::set<std::string> taught;
    for (const auto& row :
         nlohmann::json::parse(*Files::ReadText(ServerTablesFolder() / "skills.json"))) {
        taught.insert(row.at("id").get<std::string>());
    }
    std::vector<std::string> ids{"SKILL_NM_96",  "SKILL_DM_72",  "SKILL_CB_128", "SKILL_CB_131",
                                 "SKILL_CB_134", "SKILL_TN_148", "SKILL_DT_216", "SKILL_DT_219"};
    for (const char* sect :
         {"CB", "CL", "DM", "ND", "DT", "VD", "SL", "TN", "MG", "TV", "NM", "TY"}) {
        std::ranges::move(SigsOf(sect), std::back_inserter(ids));
    }
    // The twelve sects give 84 ids and the list above adds 8, so a signature added or removed
    // changes this number too.
    EXPECT_EQ(ids.size(), 84u + 8);
    for (const std::string& id : ids) {
        EXPECT_TRUE(taught.contains(id)) << id;
    }
    EXPECT_TRUE(HasSig("SKILL_CB_140"));
    EXPECT_FALSE(HasSig("SKILL_NM_96")) << "it has a way of its own";
}

}  // namespace
}  // namespace Orvessa::Testing
