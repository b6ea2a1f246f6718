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

    void Add(std::size_t sample, float left, float right) {
        if (isLoop) sample %= left_.size();
        if (sample < left_.size()) {
            left_[sample] += left;
            right_[sample] += right;
        }
    }
    void Add(const Mix& other, float loudness);

    void Reverberate(float roomSize);  // replaces the content with its reverberation; `roomSize` is 0 to 1
    void RemoveRumble();               // removes inaudible low frequencies
    void FadeEnds(double fadeInSeconds, double fadeOutSeconds);
    // Normalizes the perceived loudness and limits the amplitude, both in decibels.
    void Master(float maxAmplitude, float loudness);
    void Write(const std::filesystem::path& file) const;  // in Ogg Vorbis format

    double Seconds() const { return double(left_.size()) / SampleRate; }

private:
    std::vector<float> left_, right_;
    bool isLoop;
};

}  // namespace content
