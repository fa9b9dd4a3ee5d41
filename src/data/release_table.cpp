/*
 * Finds the release time of a skill by binary search, and condenses a table into a short text that
 * two programs can compare. The search relies on the order of `SKILL`, which the `static_assert`
 * below the table holds at compile time, so an entry put in the wrong place stops the build.
 * `Fingerprint` writes the entries out as text and hashes it with `Fnv1a64`, so it depends on
 * their order as well as on their values.
 */
#include "data/release_table.hpp"

#include <algorithm>
#include <cstdint>

#include <fmt/format.h>

namespace Orvessa::Keepwright::ZarnReleaseTable {
namespace {

// The FNV-1a hash. The exclusive-or comes before the multiplication, and the unsigned product
// wraps at 64 bits as the hash requires.
std::uint64_t Fnv1a64(std::string_view text) {
    constexpr std::uint64_t kOffsetBasis = 0xcbf29ce484222325;
    constexpr std::uint64_t kPrime = 0x100000001b3;
    std::uint64_t hash = kOffsetBasis;
    for (const char byte : text) {
        // Without the cast, a byte above 127 would be sign-extended where `char` is signed, and
        // would change the upper bits of the hash on some platforms.
        hash = (hash ^ static_cast<unsigned char>(byte)) * kPrime;
    }
    return hash;
}

}  // namespace

// clang-format off
constexpr std::array<Entry, 96> SKILL = {{
    {"SKILL_CB_128", 0.430f}, {"SKILL_CB_131", 0.500f}, {"SKILL_CB_132", 0.845f},
    {"SKILL_CB_134", 0.358f}, {"SKILL_CB_137", 0.525f}, {"SKILL_CB_140", 0.508f},
    {"SKILL_CB_141", 1.658f}, {"SKILL_CB_491", 0.492f},
    {"SKILL_CL_175", 0.628f}, {"SKILL_CL_177", 0.358f}, {"SKILL_CL_178", 0.508f},
    {"SKILL_CL_181", 0.475f}, {"SKILL_CL_188", 0.508f}, {"SKILL_CL_190", 0.650f},
    {"SKILL_CL_191", 0.292f}, {"SKILL_CL_192", 0.508f},
    {"SKILL_DM_59", 0.325f}, {"SKILL_DM_62", 0.542f}, {"SKILL_DM_66", 0.325f},
    {"SKILL_DM_69", 0.458f}, {"SKILL_DM_72", 0.292f}, {"SKILL_DM_73", 0.425f},
    {"SKILL_DM_74", 0.625f}, {"SKILL_DM_830", 0.693f},
    {"SKILL_DT_213", 0.392f}, {"SKILL_DT_216", 0.442f}, {"SKILL_DT_219", 0.408f},
    {"SKILL_DT_223", 0.425f}, {"SKILL_DT_226", 0.392f}, {"SKILL_DT_229", 0.475f},
    {"SKILL_DT_230", 0.292f}, {"SKILL_DT_232", 1.308f},
    {"SKILL_MG_194", 0.470f}, {"SKILL_MG_198", 0.492f}, {"SKILL_MG_199", 0.425f},
    {"SKILL_MG_202", 0.900f}, {"SKILL_MG_205", 0.508f}, {"SKILL_MG_208", 0.475f},
    {"SKILL_MG_211", 0.650f}, {"SKILL_MG_861", 0.292f},
    {"SKILL_ND_76", 0.350f}, {"SKILL_ND_80", 0.425f}, {"SKILL_ND_83", 0.492f},
    {"SKILL_ND_831", 0.442f}, {"SKILL_ND_833", 0.425f}, {"SKILL_ND_86", 0.408f},
    {"SKILL_ND_90", 0.475f}, {"SKILL_ND_93", 0.408f},
    {"SKILL_NM_103", 0.358f}, {"SKILL_NM_110", 0.492f}, {"SKILL_NM_835", 0.308f},
    {"SKILL_NM_837", 0.492f}, {"SKILL_NM_867", 0.650f}, {"SKILL_NM_96", 0.693f},
    {"SKILL_NM_98", 0.308f}, {"SKILL_NM_99", 0.242f},
    {"SKILL_SL_CON_25", 0.575f}, {"SKILL_SL_CON_29", 0.592f}, {"SKILL_SL_CON_31", 0.292f},
    {"SKILL_SL_CON_33", 0.708f}, {"SKILL_SL_CON_36", 1.550f}, {"SKILL_SL_CON_821", 0.492f},
    {"SKILL_SL_CON_822", 0.508f},
    {"SKILL_TN_143", 0.675f}, {"SKILL_TN_146", 0.458f}, {"SKILL_TN_148", 0.558f},
    {"SKILL_TN_149", 0.492f}, {"SKILL_TN_151", 0.358f}, {"SKILL_TN_153", 0.492f},
    {"SKILL_TN_154", 0.292f}, {"SKILL_TN_156", 0.650f},
    {"SKILL_TV_38", 0.267f}, {"SKILL_TV_41", 0.433f}, {"SKILL_TV_46", 0.275f},
    {"SKILL_TV_50", 0.458f}, {"SKILL_TV_53", 0.867f}, {"SKILL_TV_55", 0.292f},
    {"SKILL_TV_56", 0.492f}, {"SKILL_TV_823", 0.500f},
    {"SKILL_TY_111", 0.392f}, {"SKILL_TY_114", 0.492f}, {"SKILL_TY_115", 0.563f},
    {"SKILL_TY_117", 0.508f}, {"SKILL_TY_120", 0.392f}, {"SKILL_TY_122", 0.292f},
    {"SKILL_TY_123", 0.475f}, {"SKILL_TY_125", 0.558f}, {"SKILL_TY_839", 0.508f},
    {"SKILL_VD_159", 0.392f}, {"SKILL_VD_161", 0.292f}, {"SKILL_VD_162", 0.425f},
    {"SKILL_VD_165", 0.458f}, {"SKILL_VD_167", 0.392f}, {"SKILL_VD_169", 0.558f},
    {"SKILL_VD_171", 0.575f}, {"SKILL_VD_852", 0.650f},
}};
// clang-format on
static_assert(std::ranges::is_sorted(SKILL, {}, &Entry::skillId));

float Get(std::string_view skillId) {
    // Ids compare as text, not by number: SKILL_ND_831 stands before SKILL_ND_86, because '3' is
    // less than '6'.
    const auto entry = std::ranges::lower_bound(SKILL, skillId, {}, &Entry::skillId);
    // The search yields the first id that is not less than the wanted one. SKILL_CB_133 would land
    // on SKILL_CB_134, so the ids are compared before the entry is used; past the last id there is
    // no entry to read.
    return entry != SKILL.end() && entry->skillId == skillId ? entry->seconds : -1.0f;
}

std::string Fingerprint(std::span<const Entry> sortedEntries) {
    std::string text;
    for (const Entry& entry : sortedEntries) {
        // The first entry becomes "SKILL_CB_128=0.430;". Differences that vanish at three decimals
        // do not count, and a change to this format changes the fingerprint of an unchanged table.
        text += fmt::format("{}={:.3f};", entry.skillId, entry.seconds);
    }
    // Leading zeros keep the length at sixteen digits for small hashes too.
    return fmt::format("{:016x}", Fnv1a64(text));
}

}  // namespace Orvessa::Keepwright::ZarnReleaseTable
