#pragma once
#include <filesystem>
#include <vector>

namespace content {

constexpr int SampleRate = 44100;

// Two channels of sound that everything is played into. In a loop, what rings on beyond the end is heard at
// the beginning, so that nobody hears the seam.
class Mix {
public:
    Mix(double seconds, bool isLoop);

    void Add(std::size_t at, float left, float right) {
        if (isLoop) at %= left_.size();
        if (at < left_.size()) left_[at] += left, right_[at] += right;
    }
    void Add(const Mix& other, float loud);

    void Room(float size);  // replaces what is there by its echo in a small room
    void RemoveRumble();
    void FadeEnds(double in, double out);
    void Master(float peak,
                float average);  // in decibels: never above the first, and about as loud as the second
    void Write(const std::filesystem::path& file) const;  // .ogg

    double Seconds() const { return double(left_.size()) / SampleRate; }

private:
    std::vector<float> left_, right_;
    bool isLoop;
};

}  // namespace content
