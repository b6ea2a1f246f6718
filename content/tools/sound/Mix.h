#pragma once
#include <filesystem>
#include <vector>

namespace content {

constexpr int SampleRate = 44100;

// A stereo buffer into which all instruments are mixed. In a loop, sounds that extend beyond the end continue
// at the beginning, so that the loop has no audible seam.
class Mix {
public:
    Mix(double seconds, bool isLoop);

    void Add(std::size_t at, float left, float right) {
        if (isLoop) at %= left_.size();
        if (at < left_.size()) left_[at] += left, right_[at] += right;
    }
    void Add(const Mix& other, float loud);

    void Room(float size);  // replaces the content with its reverberation in a small room
    void RemoveRumble();
    void FadeEnds(double in, double out);
    // Normalizes the loudness to `average` and limits the level to `peak`, both in decibels.
    void Master(float peak, float average);
    void Write(const std::filesystem::path& file) const;  // .ogg

    double Seconds() const { return double(left_.size()) / SampleRate; }

private:
    std::vector<float> left_, right_;
    bool isLoop;
};

}  // namespace content
