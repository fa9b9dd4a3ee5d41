/*
 * Looks a part's name up in a comma list from the launch options, and narrows that for the sect
 * skills by testing the id against a fixed table before asking for the part "sk1".
 */
#include "skills/entry/particle_parts.hpp"

#include <algorithm>
#include <iterator>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The skills and hits that are drawn with particle files: names with commas between, or "all".
constexpr TextOption ParticleParts{"-zarnefknc"};

}  // namespace

bool ZARN_EfkNC::On(std::string_view part) {
    const std::string parts = ParticleParts();
    static bool logged = false;
    if (!std::exchange(logged, true)) {
        Log::Info("[ZARN_EFKNC] co -zarnefknc = '{}' (hoi {})", parts, part);
    }
    // "all" counts as this only when it is the whole option. "all,edge" goes through the split
    // below instead, and there turns on "edge" but not "sk1".
    if (parts == "all") {
        return part != "edge" && part != "water";
    }
    return std::ranges::count(Strings::Split(parts, ','), part) > 0;
}

bool ZARN_EfkNC::IsSectSkill1(std::string_view skillId) {
    constexpr std::string_view SK1[] = {"SKILL_DM_72",  "SKILL_DM_74",  "SKILL_CB_128",
                                        "SKILL_CB_131", "SKILL_MG_194", "SKILL_MG_202"};
    return std::ranges::count(SK1, skillId) > 0 && On("sk1");
}

}  // namespace Orvessa::Keepwright
