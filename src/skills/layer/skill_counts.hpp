#pragma once

namespace Orvessa::Keepwright::Skills {

/// How often effects have played since the start, for the test tools.
struct SkillCounts {
    int SeqCasts = 0;
    int Frames = 0;     ///< in which something was drawn
    int PeakVerts = 0;  ///< the most vertices of quads in one frame

    // The sects.
    int R6Casts = 0;
    int CbcCasts = 0;
};

}  // namespace Orvessa::Keepwright::Skills
