/*
 * Closes each frame's drawing counts and turns the running counters into two one-line reports.
 * Vertices pile up in catFrame while effects are drawn; EndFrame moves them into totals and peaks
 * and leaves zeros for the next frame. Stats and CatStats only read the shared counts, so neither
 * report includes vertices of a frame that has not been closed.
 */
#include "skills/spear/counts.hpp"

#include "core/format.hpp"
#include "core/strings.hpp"
#include "world3d/view/cameras.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

// Indexed by Category, so the order must follow the enum. A category added without a name here
// still compiles and leaves the last name empty.
constexpr std::array<std::string_view, NCAT> CAT_NAME{"lance(ap luc giao)",
                                                      "burst(chop+tia)",
                                                      "shockwave(vong)",
                                                      "spear projectile(giao ao)",
                                                      "lightning ribbon",
                                                      "dragon body",
                                                      "dragon head",
                                                      "chains(xich)",
                                                      "dust",
                                                      "ground crack",
                                                      "light pool",
                                                      "chien y aura",
                                                      "khac"};

// The cast keeps the fraction, so 7 over 2 frames is formatted from 3.5 and not 3. Before the
// first frame there is nothing to divide by.
std::string Mean(std::int64_t sum, int count, std::string_view pattern) {
    return count > 0 ? Format::Number(static_cast<double>(sum) / count, pattern) : "0";
}

}  // namespace

void Counts::EndFrame(int draws) {
    for (int category = 0; category < NCAT; ++category) {
        // Read and cleared in one step, or the next frame would count these vertices again. Frames
        // of 100 and 40 give a total of 140 and a peak of 100.
        const int vertices = std::exchange(catFrame[category], 0);
        CatVerts[category] += vertices;
        CatPeak[category] = std::max(CatPeak[category], vertices);
    }
    DrawFxSum += draws;
    DrawFxMax = std::max(DrawFxMax, draws);
    DrawDepthSum += EffectCamera::DepthDraws;
    ++DrawFrames;
    ++Frames;
}

std::string Stats() {
    const Counts& c = counts;
    // The values fill the braces by position: two integers swapped here would still compile and
    // appear under each other's label.
    return fmt::format(
        "spawn {} | peak items {} verts {} inst {} | fx frames {} | so: giu {} cham {} het han {} "
        "ngay {} khong don {} cat {} | react {} thuong {} glow {} | an VFX cu {} | draw VFX tb {} "
        "max {} | depth chon loc tb {} max {} / ung vien {} | dau rong dinh {}",
        c.Spawned, c.PeakItems, c.PeakVerts, c.PeakInst, c.Frames, c.NumQueued, c.NumOnContact,
        c.NumTimeout, c.NumJustAfter, c.NumNoClip, c.NumCut, c.Reacts, c.NormalReacts, c.Glows,
        c.Suppressed, Mean(c.DrawFxSum, c.DrawFrames, "0.00"), c.DrawFxMax,
        Mean(c.DrawDepthSum, c.DrawFrames, "0.0"), EffectCamera::DepthDrawsMax,
        EffectCamera::DepthCandidates, c.HeadPeak);
}

std::string CatStats() {
    std::vector<std::string> parts;
    for (int category = 0; category < NCAT; ++category) {
        parts.push_back(fmt::format("{}={}/{}", CAT_NAME[category], counts.CatVerts[category],
                                    counts.CatPeak[category]));
    }
    return Strings::Join(parts, "; ");
}

}  // namespace Orvessa::Keepwright::SpearSect
