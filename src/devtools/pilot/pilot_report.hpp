#pragma once

#include <string>
#include <vector>

namespace Orvessa::Keepwright {

/// What the frames of a benchmark scene cost, and what is loaded meanwhile.
class PilotReport {
public:
    void AddFrame();
    /// Three lines, each of which begins with the label.
    std::string Text(const std::string& label) const;

private:
    std::string DescribeFrames() const;
    std::string DescribeWork() const;
    static std::string DescribeMemory();

    // One value a frame.
    std::vector<float> dts;  ///< seconds of real time
    std::vector<float> sDraw;
    std::vector<float> sSetPass;
    std::vector<float> sTris;
};

}  // namespace Orvessa::Keepwright
