#include "content/generator/raid/raid.hpp"

#include "content/generator/raid/tables.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateRaid(Output& output) {
    Paint::WriteSprites(output, Paint::RaidMarks());
    Paint::WriteRaidFrames(output);
}

}  // namespace Orvessa::Keepwright::Content
