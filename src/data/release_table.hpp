// How long after the start of its cast each hero skill releases its effect.
#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

namespace Orvessa::Keepwright::ZarnReleaseTable {

struct Entry {
    std::string_view skillId;
    float seconds = 0.0f;
};

/// Sorted bytewise by id.
extern const std::array<Entry, 96> SKILL;

/// Seconds, or -1 when the skill has no entry.
float Get(std::string_view skillId);

/// Sixteen hexadecimal digits by which client and server tell that their tables agree.
std::string Fingerprint(std::span<const Entry> sortedEntries = SKILL);

}  // namespace Orvessa::Keepwright::ZarnReleaseTable
