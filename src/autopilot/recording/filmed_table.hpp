// A film with a row of measures for each of its frames, so that what was seen can be laid beside
// what the battle did.
#pragma once

#include <optional>

#include "autopilot/driver/autopilot.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

/// While it films, every frame lasts a thirtieth of a second.
class FilmedTable {
public:
    struct Look {
        int digits = 3;
        int jpegQuality = 85;
        /// Without pictures there is only the table, and time runs freely.
        bool pictures = true;
    };

    /// The pictures are "<folder>/f000.jpg" and so on. Without columns the table has no header.
    FilmedTable(Autopilot& run, std::string_view folder, std::string_view columns, Look look);

    /// At the end of each frame. The row begins with the frame's number.
    void Add(std::string_view row);
    /// Frames so far.
    int Count() const { return count_; }

    /// Ends the film, and saves its table beside the pictures.
    void End(std::string_view table = "timing.csv");
    /// Another text in the same folder.
    void Save(std::string_view name, std::string_view text) const;

    static constexpr float kFramesPerSecond = 30;
    static constexpr float kStep = 1 / kFramesPerSecond;

private:
    Autopilot& run_;
    FrameSeries pictures_;
    std::optional<FixedStep> step_;
    std::string rows_;
    int count_ = 0;
};

}  // namespace Orvessa::Keepwright
