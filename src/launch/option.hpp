// Each launch option is declared once, beside what it changes and with a line on what it does. It
// is named and called like a function:
//
//     /// Blows that reach the ground throw up dust and stones.
//     constexpr OnUnlessZero ThrowsDust{"-zarn..."};
//
//     if (ThrowsDust()) { ... }
#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

/// A switch that only "1" turns on.
struct OnWhenOne {
    std::string_view word;
    bool usual = false;  ///< when the option is not given

    bool operator()() const { return Or(usual); }
    /// For a usual value that depends on the platform or on the moment.
    bool Or(bool fallback) const;
};

/// A switch that only "0" turns off.
struct OnUnlessZero {
    std::string_view word;
    bool usual = true;  ///< when the option is not given

    bool operator()() const;
};

/// A switch without a value. It is on when the word stands anywhere, even as another's value.
struct OnWhenGiven {
    std::string_view word;

    bool operator()() const;
};

template <class Number>
struct NumericOption {
    std::string_view word;
    Number usual = 0;           ///< when the option is not given
    Number unreadable = usual;  ///< when what is given is no such number

    Number operator()() const;
    /// The fallback stands for both.
    Number Or(Number fallback) const;
};
using IntegerOption = NumericOption<int>;
using NumberOption = NumericOption<float>;

struct TextOption {
    std::string_view word;
    std::string_view usual = "";  ///< when the option is not given

    std::string operator()() const { return Or(usual); }
    std::string Or(std::string_view fallback) const;
};

namespace TestRun {

/// The options of a test run that several modules read.

/// The autopilot's phase. The game then keeps its own notices and hints away.
constexpr TextOption Phase{"-zarnphase"};

/// The folder for the pictures and tables that the run writes.
constexpr TextOption OutputFolder{"-zarnout"};

/// The run makes no sound.
constexpr OnWhenOne IsMuted{"-zarnmute"};

}  // namespace TestRun

}  // namespace Orvessa::Keepwright
