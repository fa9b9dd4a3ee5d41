/*
 * Turns a text into clusters of glyphs and remembers the results. On a cache miss the text is
 * parsed into styled characters and cut into paragraphs at line feeds; each paragraph is cut into
 * runs of equal face, style and direction level, and the face shapes one run at a time. The glyphs
 * are then gathered into clusters that follow the order of reading. The cache and its key buffer
 * are shared by all calls without a lock, so calls must not overlap.
 */
#include "engine/text/shaped_text.hpp"

#include <algorithm>
#include <unordered_map>

#include <fribidi.h>

#include "engine/text/characters.hpp"
#include "engine/text/font.hpp"

namespace Orvessa {
namespace {

/// What decides how a character is shaped. Neighbours that agree on it are shaped together.
struct RunKey {
    const FontFace* face = nullptr;
    std::uint32_t style = 0;
    std::int8_t level = 0;

    bool operator==(const RunKey&) const = default;
};

struct Directions {
    std::vector<FriBidiLevel> levels;
    std::int8_t paragraph = 0;
};

/// A paragraph reads in the direction of its first letter.
Directions FindDirections(std::u32string_view text) {
    Directions directions{.levels = std::vector<FriBidiLevel>(text.size())};
    // Text without such characters skips FriBidi and keeps level 0 throughout, which is left to
    // right.
    if (std::ranges::none_of(text, AffectsDirection)) {
        return directions;
    }
    const auto* characters = reinterpret_cast<const FriBidiChar*>(text.data());
    const auto length = static_cast<FriBidiStrIndex>(text.size());
    std::vector<FriBidiCharType> types(text.size());
    std::vector<FriBidiBracketType> brackets(text.size());
    fribidi_get_bidi_types(characters, length, types.data());
    fribidi_get_bracket_types(characters, length, types.data(), brackets.data());
    // FRIBIDI_PAR_ON leaves the direction open, and the call below replaces it with the one it
    // finds. A result of 0 means failure, and the paragraph then counts as left to right.
    FriBidiParType base = FRIBIDI_PAR_ON;
    if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &base,
                                            directions.levels.data()) != 0) {
        directions.paragraph = FRIBIDI_IS_RTL(base) ? 1 : 0;
    }
    return directions;
}

Cluster::Kind KindOf(char32_t character) {
    if (IsBreakingSpace(character)) {
        return Cluster::Kind::Space;
    }
    return character == U'-' ? Cluster::Kind::Hyphen : Cluster::Kind::Ink;
}

class Shaper {
public:
    Shaper(const Font& font, StyledText text, bool bold)
        : font_(font), text_(std::move(text)), bold_(bold) {
        std::ranges::replace(text_.characters, U'\t', U' ');
    }

    ShapedText Shape() && {
        const std::u32string& characters = text_.characters;
        shaped_.clusters.reserve(characters.size());
        shaped_.glyphs.reserve(characters.size());
        for (std::size_t first = 0; first < characters.size();) {
            // With no line feed left, `find` gives npos and the minimum is the end of the text. A
            // line feed at the very end closes its paragraph but starts no further one.
            const std::size_t end = std::min(characters.find(U'\n', first), characters.size());
            AddParagraph(first, end);
            first = end + 1;
        }
        shaped_.characterCount = characters.size();
        // Moved only now, because FaceAt reads the styles while paragraphs are being added. The
        // moves leave the shaper empty, so it serves for one call.
        shaped_.styles = std::move(text_.styles);
        return std::move(shaped_);
    }

private:
    void AddParagraph(std::size_t first, std::size_t end) {
        const Directions directions =
            FindDirections(std::u32string_view(text_.characters).substr(first, end - first));
        paragraphLevel_ = directions.paragraph;
        // This starting key has no face, so the first character always differs from it; AddRun
        // then gets an empty range and ignores it.
        RunKey run;
        std::size_t runStart = first;
        for (std::size_t i = first; i < end; ++i) {
            const RunKey key{.face = FaceAt(i, run.face),
                             .style = text_.styleOf[i],
                             .level = directions.levels[i - first]};
            if (key != run) {
                AddRun(run, runStart, i);
                run = key;
                runStart = i;
            }
        }
        AddRun(run, runStart, end);
        if (end < text_.characters.size()) {
            // A line feed is not shaped: its cluster has no face, glyphs or advance. An empty line
            // therefore still leaves a cluster.
            BeginCluster({.style = text_.styleOf[end], .level = paragraphLevel_}, end).kind =
                Cluster::Kind::LineFeed;
        }
    }

    const FontFace* FaceAt(std::size_t index, const FontFace* previous) {
        const char32_t character = text_.characters[index];
        // Invisible characters, and marks that the previous face has, stay with that face, because
        // a change of face ends the run and would shape a mark apart from its letter.
        if (previous != nullptr &&
            (IsInvisible(character) || (IsAttached(character) && previous->Has(character)))) {
            return previous;
        }
        const bool bold = bold_ || text_.styles[text_.styleOf[index]].bold;
        const Ref<FontFace>& face = font_.FaceFor(character, bold);
        // Clusters hold bare pointers, so each face is also kept here, once, by an owning
        // reference.
        if (std::ranges::find(shaped_.faces, face) == shaped_.faces.end()) {
            shaped_.faces.push_back(face);
        }
        return face.get();
    }

    void AddRun(const RunKey& run, std::size_t first, std::size_t end) {
        if (first == end) {
            return;
        }
        const bool rightToLeft = run.level % 2 != 0;
        const std::vector<FaceGlyph> glyphs =
            run.face->Shape(text_.characters, first, end - first, rightToLeft);
        const auto firstCluster = static_cast<std::ptrdiff_t>(shaped_.clusters.size());
        for (std::size_t i = 0; i < glyphs.size(); ++i) {
            if (i == 0 || glyphs[i].character != glyphs[i - 1].character) {
                BeginCluster(run, glyphs[i].character);
            }
            AddGlyph(glyphs[i], shaped_.clusters.back());
        }
        // Glyphs of a right-to-left run come with the last character first, so the clusters are
        // turned round into reading order. The glyphs stay in place, since each cluster carries
        // its own `firstGlyph`.
        if (rightToLeft) {
            std::reverse(shaped_.clusters.begin() + firstCluster, shaped_.clusters.end());
        }
    }

    Cluster& BeginCluster(const RunKey& run, std::size_t index) {
        const char32_t character = text_.characters[index];
        return shaped_.clusters.emplace_back(
            Cluster{.firstCharacter = static_cast<std::uint32_t>(index),
                    .firstGlyph = static_cast<std::uint32_t>(shaped_.glyphs.size()),
                    .style = run.style,
                    .face = run.face,
                    .level = run.level,
                    .paragraphLevel = paragraphLevel_,
                    .kind = KindOf(character),
                    .spaced = !IsInvisible(character) && !AffectsDirection(character)});
    }

    void AddGlyph(const FaceGlyph& glyph, Cluster& cluster) {
        // Glyph 0 stands for a character that the face lacks. For an invisible one it is dropped
        // along with its advance, or a placeholder could show.
        if (glyph.id == 0 && IsInvisible(text_.characters[glyph.character])) {
            return;
        }
        // A glyph without ink, such as a space, is not stored but still widens the cluster.
        if (const InkBox ink = cluster.face->Ink(glyph.id); !ink.Empty()) {
            const Vec2 offset = glyph.offset + Vec2(cluster.advance, 0);
            shaped_.glyphs.push_back({.id = glyph.id, .offset = offset, .ink = ink});
            ++cluster.glyphCount;
        }
        cluster.advance += glyph.advance;
    }

    const Font& font_;
    StyledText text_;
    bool bold_;
    std::int8_t paragraphLevel_ = 0;
    ShapedText shaped_;
};

/// Two generations: what was not asked for while one filled up is forgotten.
class ShapeCache {
public:
    std::shared_ptr<const ShapedText>& Slot(const std::string& key) {
        if (const auto found = recent_.find(key); found != recent_.end()) {
            return found->second;
        }
        // Taken out before the generations change places, because the change discards whatever is
        // left in the older one. An entry that is asked for again thus returns to the recent
        // generation.
        auto earlier = older_.extract(key);
        if (recent_.size() >= kGeneration) {
            older_ = std::exchange(recent_, {});
        }
        return earlier ? recent_.insert(std::move(earlier)).position->second : recent_[key];
    }

private:
    static constexpr std::size_t kGeneration = 2048;
    using Map = std::unordered_map<std::string, std::shared_ptr<const ShapedText>>;

    Map recent_;
    Map older_;
};

}  // namespace

std::shared_ptr<const ShapedText> ShapeText(const Font& font, std::string_view text,
                                            ShapeOptions options) {
    static ShapeCache cache;
    static std::string key;
    // The letters end the digits of the revision, so the parts cannot run together: revision 12,
    // rich, not bold, with the text "3" gives "12Rb3". A new revision makes new keys, and shapes
    // stored under the old one are left to age out.
    key = std::to_string(font.Revision());
    key += options.richText ? 'R' : 'r';
    key += options.bold ? 'B' : 'b';
    key += text;

    std::shared_ptr<const ShapedText>& slot = cache.Slot(key);
    if (!slot) {
        StyledText styled = options.richText ? ParseRichText(text) : ParsePlainText(text);
        slot = std::make_shared<ShapedText>(Shaper(font, std::move(styled), options.bold).Shape());
    }
    return slot;
}

}  // namespace Orvessa
