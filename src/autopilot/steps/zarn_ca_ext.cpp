/*
 * Turns a list of words into counted groups.
 */
#include "autopilot/steps/zarn_ca_ext.hpp"

#include <algorithm>

#include <fmt/format.h>

namespace Orvessa::Keepwright {

std::vector<std::string> ZarnCaExt::GroupByCount(const std::vector<std::string>& words) {
    std::vector<std::string> groups;
    for (auto word = words.begin(); word != words.end(); ++word) {
        // Only a word's first occurrence makes a group, so counting from there on finds them all.
        if (std::find(words.begin(), word, *word) == word) {
            groups.push_back(fmt::format("{} x{}", *word, std::count(word, words.end(), *word)));
        }
    }
    return groups;
}

}  // namespace Orvessa::Keepwright
