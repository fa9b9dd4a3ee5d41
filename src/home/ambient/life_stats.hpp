// What the town's life amounts to, for scenarios' reports.
#pragma once

#include <string>

namespace Orvessa::Keepwright {

struct ZARN_LifeStats {
    // Of the town on show.
    static inline int Flags = 0;
    static inline int Smokes = 0;   ///< from workshops
    static inline int Eaters = 0;   ///< at a meal now
    static inline int Resters = 0;  ///< wiping their brow now
    static inline int Props = 0;    ///< stays when the town is cleared

    static inline int Birds = 0;  ///< since the start

    static std::string Describe();
};

}  // namespace Orvessa::Keepwright
