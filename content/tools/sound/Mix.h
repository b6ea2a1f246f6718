#pragma once
#include <filesystem>
#include <vector>

namespace content {

constexpr int SampleRate = 44100;

// A stereo buffer into which sounds are mixed. If the result is played in a loop, sounds that extend beyond
// the end of the buffer continue at its beginning, so the loop is seamless.
class Mix {
public:
    Mix(double seconds, bool isLoop);

    void Add(std::size_t at, float left, float right) {
        if (isLoop) at %= left_.size();
        if (at < left_.size()) {
            left_[at] += left;
            right_[at] += right;
        }
    }
    void Add(const Mix& other, float loudness);

    // Replaces the content with its reverberation. `size` is the size of the room, from 0 to 1.
    void Reverberate(float size);
    void RemoveRumble();                   // removes inaudible low frequencies
    void FadeEnds(double in, double out);  // durations of the fade-in and the fade-out, in seconds
    // Normalizes the perceived loudness to `average` and limits the amplitude to `peak`, both in decibels.
    void Master(float peak, float average);
    void Write(const std::filesystem::path& file) const;  // in Ogg Vorbis format

    double Seconds() const { return double(left_.size()) / SampleRate; }

private:
    std::vector<float> left_, right_;
    bool isLoop;
};

}  // namespace content
