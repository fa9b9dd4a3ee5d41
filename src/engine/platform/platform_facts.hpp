#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace Orvessa {

enum class PlatformKind { Linux, Windows, MacOS, Android, IPhone, Web };

/// Pixels lost to notches and rounded corners on each side of the screen.
struct ScreenInsets {
    float left = 0;
    float right = 0;
    float bottom = 0;
    float top = 0;
};

/// Everything that game code may ask about the machine. The application fills it in at start;
/// a test sets it to walk the phone and web branches.
struct PlatformFacts {
    PlatformKind kind = PlatformKind::Linux;
    bool mobileBrowser = false;  ///< a web build on a phone or tablet
    bool touchScreen = false;
    bool wayland = false;  ///< the window is there without X11

    ScreenInsets safeInsets;
    float dpi = 96;
    int displayWidth = 1920;  ///< of the whole display, in pixels
    int displayHeight = 1080;
    int displayRate = 0;  ///< pictures a second; 0 where the display does not tell
    bool fullScreen = false;

    std::string appIdentifier = "com.orvessa.keepwright";
    std::string pageAddress;  ///< of the web page that holds a web build

    std::string deviceId;  ///< the same at every start, and meaningless outside this game
    std::string deviceModel;
    std::string operatingSystem;
    std::string processor;
    int processorCount = 1;
    int memoryMb = 0;

    std::string graphicsInterface = "OpenGLES3";
    std::string graphicsVersion;
    std::string graphicsDevice;
    int graphicsMemoryMb = 0;  ///< 0 where the driver does not tell

    bool IsWeb() const { return kind == PlatformKind::Web; }
    bool IsPhoneApp() const {
        return kind == PlatformKind::Android || kind == PlatformKind::IPhone;
    }
    bool IsMobile() const { return IsPhoneApp() || (IsWeb() && mobileBrowser); }
    bool IsDesktop() const { return !IsPhoneApp() && !IsWeb(); }

    /// "Linux", "Android", "Web" and so on, for logs and reports.
    std::string_view KindName() const;
};

/// The facts in force.
PlatformFacts& Platform();

/// Fills in what the operating system tells of the machine. The device id is drawn at random on
/// the first start and kept in `dataFolder`, so each data folder is a device of its own.
void DescribeMachine(PlatformFacts& facts, const std::filesystem::path& dataFolder);

}  // namespace Orvessa
