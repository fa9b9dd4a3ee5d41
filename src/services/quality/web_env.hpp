#pragma once

namespace Orvessa::Keepwright {

/// What the page that holds a web build says about its browser, through launch options.
class ZARN_WebEnv {
public:
    /// Bit 0 is `IOS`, and bits 1 and 2 are `Crash`.
    static int Flags();
    /// The browser of an iPhone or iPad.
    static bool IOS();
    /// 0 to 3: how far to step down, after this page was killed before.
    static int Crash();
    /// Touch controls are wanted.
    static bool Touch();
};

}  // namespace Orvessa::Keepwright
