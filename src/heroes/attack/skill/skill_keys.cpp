#include "heroes/attack/skill/skill_keys.hpp"

#include <map>

#include "core/lookup.hpp"

namespace Orvessa::Keepwright {
namespace {

const std::map<std::string_view, std::string_view> SKILL_CLIP_ALIAS = {
    {"TN_156", "TN_148"}, {"TN_153", "TN_149"}, {"CL_188", "CL_178"},
    {"CL_192", "CL_181"}, {"VD_167", "VD_161"}, {"VD_169", "VD_162"},
    {"VD_171", "VD_159"}, {"VD_852", "VD_165"}, {"TY_839", "TY_117"},
};

// Looked up by the full id, whereas the aliases above are looked up by the key without its prefix.
const std::map<std::string_view, int> kFixedInputs = {
    {"SKILL_SL_DAO_21", 0}, {"SKILL_SL_DAO_24", 1}, {"SKILL_SL_DAO_1241", 2}};

}  // namespace

std::string_view SkillKeyOf(std::string_view skillId) {
    constexpr std::string_view kPrefix = "SKILL_";
    // The result is a view into the caller's text and must not outlive it.
    return skillId.starts_with(kPrefix) ? skillId.substr(kPrefix.size()) : skillId;
}

std::string_view SkillClipAlias(std::string_view key) {
    return ValueOr(SKILL_CLIP_ALIAS, key, "");
}

int SkillIndexOf(std::string_view skillId) {
    return ValueOr(kFixedInputs, skillId, -1);
}

}  // namespace Orvessa::Keepwright
