// How a conversion of records fails, and the bounds on what it accepts from outside.
#pragma once

#include <cstddef>
#include <stdexcept>

namespace Orvessa::Keepwright::Data {

/// A record, text or payload could not be converted. No partial result exists.
class RecordError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The most text that a payload may inflate to, and the most memory that its lists may take.
inline constexpr std::size_t kMaxPayloadBytes = 64 * 1024 * 1024;
/// The deepest nesting of elements; real records stay under ten.
inline constexpr int kMaxNestingDepth = 64;

}  // namespace Orvessa::Keepwright::Data
