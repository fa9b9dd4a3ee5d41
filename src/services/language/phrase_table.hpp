#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Orvessa::Keepwright {

/// Vietnamese phrases with their English, and the rewriting of a text by them.
class PhraseTable {
public:
    PhraseTable() = default;
    /// `lines` are "Vietnamese TAB English"; any other line is skipped, and the first of a key
    /// wins.
    explicit PhraseTable(std::string_view lines);

    /// By the line for the whole text if there is one, else phrase by phrase, longest first.
    /// Names that stand in it verbatim stay as they are.
    std::string Translate(std::string_view text) const;
    /// Counts the upper-case variants, too.
    std::size_t Size() const { return exact.size(); }

    /// The text holds a letter beyond ASCII.
    static bool HasVi(std::string_view text);
    /// Undoes `\t`, then `\n`, then `\\`.
    static std::string Unesc(std::string_view cell);

private:
    struct Phrase {
        std::string vietnamese;
        std::string english;
    };

    std::string TranslateWords(std::string_view text) const;
    void Add(const Phrase& phrase);
    void AddUpperCaseVariants();

    std::unordered_map<std::string, std::string> exact;
    std::vector<Phrase> frags;  ///< what is also replaced inside longer texts
};

}  // namespace Orvessa::Keepwright
