/*
 * Turns an attack written as text into segments on one timeline, and tells for a given moment how
 * strongly each clip shows and at which time within it. Parsing lays the segments end to end, so a
 * start is the sum of the durations before it, while a blend runs past its segment's end, over the
 * beginning of the next. Sampling gives every segment a share, keeps the strongest for each clip
 * and scales the weights to a sum of 1.
 */
#include "heroes/figure/core_sequence.hpp"

#include <numeric>

#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kInstant = 0.0001f;
constexpr float kDefaultHold = 0.07f;
constexpr float kNone = -1;

/// Takes a segment's text apart from its end.
class SegmentText {
public:
    explicit SegmentText(std::string text) : rest_(std::move(text)) {}

    /// Cuts off the mark and what follows it.
    std::optional<std::string> Cut(char mark) {
        const std::size_t at = rest_.find(mark);
        if (at == std::string::npos) {
            return std::nullopt;
        }
        std::string tail = rest_.substr(at + 1);
        rest_.resize(at);
        return tail;
    }

    float CutNumber(char mark, float fallback) {
        const std::optional<std::string> tail = Cut(mark);
        return tail ? Number(*tail) : fallback;
    }

    float Number(std::string_view text) {
        const std::optional<float> value = Parse::Float(text);
        isSound = isSound && value && std::isfinite(*value);
        return value.value_or(0);
    }

    const std::string& Rest() const { return rest_; }

    bool isSound = true;  ///< every number has parsed

private:
    std::string rest_;
};

std::optional<CoreSeg> ParseSegment(std::string_view written) {
    // Marks are cut from the last to the first, because a tail runs to the end of what is left.
    // `#17:0.065` has to go before the `:` behind the clip letter is sought, and so does the `-`
    // between the frames.
    SegmentText text(Strings::Replace(written, "!", ""));
    const float followFrame = text.CutNumber('^', kNone);
    const float swingFrame = text.CutNumber('~', kNone);
    // Without a `#` the hit is frame -1. The first frame's text ends before the first `-`, so it
    // can't be negative, and `timeOf` turns -1 into none.
    const std::vector<std::string> hit = Strings::Split(text.Cut('#').value_or("-1"), ':');
    const float hitFrame = text.Number(hit.front());
    const float hold = hit.size() > 1 ? text.Number(hit[1]) : kDefaultHold;
    const float speed = text.CutNumber('@', 1);
    const float blendFrames = text.CutNumber('/', 0);
    const float last = text.Number(text.Cut('-').value_or(""));
    const float first = text.Number(text.Cut(':').value_or(""));
    const std::string letter = Unicode::ToUpper(Strings::Trim(text.Rest()));
    const bool isClip = letter == "A" || letter == "B" || letter == "C";
    if (!text.isSound || !isClip || speed <= 0) {
        return std::nullopt;
    }

    constexpr float kRate = CoreSequence::kFramesPerSecond;
    // Speed shortens the time on the timeline: frame 17, counted from 7.4 at speed 1.5, comes
    // after 9.6 / 24 / 1.5 = 0.267 s.
    const auto timeOf = [&](float frame) {
        return frame >= first ? (frame - first) / kRate / speed : kNone;
    };
    // Frame 1 is time 0 of the clip, so frame 7.4 begins at 6.4 / 24 = 0.267 s.
    CoreSeg segment{.clip = letter.front() - 'A',
                    .t0 = (first - 1) / kRate,
                    .blend = blendFrames / kRate,
                    .speed = speed,
                    .hitAt = timeOf(hitFrame),
                    .swingAt = timeOf(swingFrame),
                    .frozenOut = Strings::Contains(written, "!")};
    // Without a hit the default hold must not count, or it would lengthen a segment that never
    // stands still.
    segment.hold = segment.hitAt >= 0 ? hold : 0;
    segment.dur = (last - first) / kRate / speed + segment.hold;
    segment.followAt = followFrame >= first ? timeOf(followFrame) + segment.hold : kNone;
    return segment;
}

}  // namespace

float CoreSeg::SrcTime(float u) const {
    u = std::max(u, 0.0f);
    // The pose stays at the hit until the hold has passed, then runs on late by that hold. With a
    // hit at 0.267 and a hold of 0.065, `u` = 0.3 gives 0.267 and `u` = 0.4 gives 0.335.
    if (hitAt >= 0 && u > hitAt) {
        u = std::max(hitAt, u - hold);
    }
    return t0 + speed * u;
}

std::optional<CoreSequence> CoreSequence::ParseCore(std::string_view text) {
    CoreSequence sequence;
    for (const std::string& written : Strings::Split(text, ',')) {
        std::optional<CoreSeg> segment = ParseSegment(written);
        if (!segment) {
            return std::nullopt;
        }
        // The wait is as long as the frozen segment's fade, so this one shows its first pose until
        // the fade is over. It is added to the duration so that no frames are lost at the end.
        if (!sequence.coreSegs.empty() && sequence.coreSegs.back().frozenOut) {
            segment->holdIn = std::max(sequence.coreSegs.back().blend, 0.0f);
            segment->dur += segment->holdIn;
        }
        segment->start = sequence.coreLen;
        sequence.coreLen += segment->dur;
        sequence.coreSegs.push_back(*segment);
    }
    return sequence.coreSegs.empty() ? std::nullopt : std::optional(sequence);
}

CoreSequence::Mix CoreSequence::At(float time) const {
    Mix mix;
    for (std::size_t i = 0; i < coreSegs.size(); ++i) {
        const CoreSeg& segment = coreSegs[i];
        const float u = time - segment.start;
        const float share = ShareOf(i, u);
        // A clip can show only one time, so of two overlapping segments of the same clip the
        // stronger sets both weight and time.
        if (share > mix.weights.at(segment.clip)) {
            const float local = segment.frozenOut ? std::min(u, segment.dur) : u;
            mix.weights.at(segment.clip) = share;
            mix.times.at(segment.clip) = segment.SrcTime(local - segment.holdIn);
        }
    }
    // A dropped weaker share leaves the sum below 1. Where nothing shows, dividing by 1 keeps the
    // zeros.
    const float sum = std::reduce(mix.weights.begin(), mix.weights.end());
    for (float& weight : mix.weights) {
        weight /= sum < kInstant ? 1 : sum;
    }
    return mix;
}

float CoreSequence::ShareOf(std::size_t index, float u) const {
    const CoreSeg& segment = coreSegs[index];
    const bool isLast = index + 1 == coreSegs.size();
    if (u < 0 || u > segment.dur + (isLast ? 0 : segment.blend) + kInstant) {
        return 0;
    }
    // A fade that has passed through a frozen pose is eased.
    const auto fade = [](const CoreSeg& from, float seconds) {
        const float linear = Clamp01(seconds / std::max(from.blend, kInstant));
        return from.frozenOut ? SmoothStep(0, 1, linear) : linear;
    };
    // Both sides of a cross-fade use the earlier segment's blend and easing, so their shares add
    // up to 1. A blend of 0.25 s gives the next segment 0.4 after 0.1 s, or 0.352 when eased.
    const bool fadesIn = index > 0 && coreSegs[index - 1].blend > kInstant;
    return (fadesIn ? fade(coreSegs[index - 1], u) : 1) *
           (isLast ? 1 : 1 - fade(segment, u - segment.dur));
}

}  // namespace Orvessa::Keepwright
