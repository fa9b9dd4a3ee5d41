// Counts the sounds that effects ask for. What is heard comes from `ZARN_SkillAudio`.
#pragma once

#include <map>
#include <string>

namespace Orvessa::Keepwright {

class ZARN_VfxSound {
public:
    static void Play(const std::string& id) {
        if (!id.empty()) {
            ++calls;
            ++byId[id];
        }
    }

    static inline int calls = 0;
    static inline std::map<std::string, int> byId;
};

}  // namespace Orvessa::Keepwright
