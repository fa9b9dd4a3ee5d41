// What the spear sect's effects have drawn since the start, for the test tools.
#pragma once

#include <array>
#include <cstdint>
#include <string>

namespace Orvessa::Keepwright::SpearSect {

/// What a piece of light is part of.
enum Category {
    CAT_LANCE,
    CAT_BURST,
    CAT_SHOCK,
    CAT_PHANTOM,
    CAT_LIGHTNING,
    CAT_BODY,
    CAT_HEAD,
    CAT_CHAIN,
    CAT_DUST,
    CAT_CRACK,
    CAT_POOL,
    CAT_AURA,
    CAT_OTHER,
    NCAT
};

struct Counts {
    int Spawned = 0;
    int PeakItems = 0;
    int PeakVerts = 0;
    int PeakInst = 0;
    int Frames = 0;

    std::int64_t DrawFxSum = 0;  ///< draws
    int DrawFxMax = 0;
    std::int64_t DrawDepthSum = 0;  ///< of buildings that may hide an effect
    int DrawFrames = 0;
    int HeadPeak = 0;

    int Reacts = 0;
    int NormalReacts = 0;
    int Glows = 0;
    int Suppressed = 0;  ///< effects of other kinds that gave way to these

    int NumQueued = 0;
    int NumOnContact = 0;
    int NumTimeout = 0;
    int NumJustAfter = 0;
    int NumNoClip = 0;
    int NumCut = 0;

    // Vertices by category: in this frame, in all, and the most in one frame.
    std::array<int, NCAT> catFrame{};
    std::array<std::int64_t, NCAT> CatVerts{};
    std::array<int, NCAT> CatPeak{};

    void EndFrame(int draws);
};
inline Counts counts;

// Each in one line.
std::string Stats();
std::string CatStats();

}  // namespace Orvessa::Keepwright::SpearSect
