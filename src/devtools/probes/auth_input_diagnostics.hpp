// A probe of the login's text fields that is off for good.
#pragma once

#include <string_view>

#include "engine/ui/input_field.hpp"

namespace Orvessa::Keepwright {

/// Both do nothing: what somebody types to sign in belongs into no log.
struct ZARN_AuthInputDiagnostics {
    static void Log(std::string_view /*name*/, std::string_view /*detail*/) {}
    static void Attach(Handle<InputField> /*field*/, std::string_view /*key*/, bool /*password*/) {}
};

}  // namespace Orvessa::Keepwright
