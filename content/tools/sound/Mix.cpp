#include "content/tools/sound/Mix.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>

#include "content/tools/Run.h"

namespace content {
namespace {

// A comb filter: a repeating echo that loses high frequencies with each repetition.
struct CombFilter {
    std::vector<float> delayLine;
    std::size_t position = 0;
    float filtered = 0, feedback;

    CombFilter(int length, float feedback) : delayLine(length), feedback(feedback) {}
    float Process(float in) {
        float out = delayLine[position];
        filtered = out * 0.6f + filtered * 0.4f;
        delayLine[position] = in + filtered * feedback;
        position = (position + 1) % delayLine.size();
        return out;
    }
};

// An approximate all-pass filter: smears a sound in time, with little effect on its frequency spectrum.
struct AllPassFilter {
    std::vector<float> delayLine;
    std::size_t position = 0;

    explicit AllPassFilter(int length) : delayLine(length) {}
    float Process(float in) {
        float delayed = delayLine[position];
        float out = delayed - in * 0.5f;
        delayLine[position] = in + delayed * 0.5f;
        position = (position + 1) % delayLine.size();
        return out;
    }
};

// Replaces a channel with its reverberation. `additionalDelay` lengthens all echoes by a number of samples.
void ReverberateChannel(std::vector<float>& channel, float roomSize, int additionalDelay, bool isLoop) {
    std::vector<CombFilter> combs;
    for (int delay : {1116, 1277, 1422, 1557, 1617})
        combs.emplace_back(delay + additionalDelay, 0.62f + 0.3f * roomSize);
    AllPassFilter first(556 + additionalDelay), second(341 + additionalDelay);

    // If the sound is a loop, its reverberation must carry over from the end to the start. The first pass
    // only prepares the filters for this; its result is discarded.
    const int passCount = isLoop ? 2 : 1;
    std::vector<float> reverberated(channel.size());
    for (int pass = 0; pass < passCount; ++pass)
        for (std::size_t i = 0; i < channel.size(); ++i) {
            float sum = 0;
            for (CombFilter& comb : combs) sum += comb.Process(channel[i]);
            reverberated[i] = second.Process(first.Process(sum * 0.2f));
        }
    channel = std::move(reverberated);
}

float AmplitudeFromDecibels(float decibels) { return std::pow(10.0f, decibels / 20); }

// Returns the average power of a stereo sound in each tenth of a second. Low frequencies count less, because
// they sound less loud.
std::vector<double> BlockPowers(const std::vector<float>& left, const std::vector<float>& right) {
    constexpr std::size_t blockSize = SampleRate / 10;
    double low = 0, rumble = 0;  // states of two low-pass filters
    std::vector<double> powers;
    for (std::size_t start = 0; start < left.size(); start += blockSize) {
        const std::size_t end = std::min(start + blockSize, left.size());
        double sum = 0;
        for (std::size_t i = start; i < end; ++i) {
            double in = (left[i] + right[i]) / 2;
            low += (in - low) * 0.02;
            rumble += (in - low - rumble) * 0.004;
            double weighted = in - low * 0.7 - rumble;
            sum += weighted * weighted;
        }
        powers.push_back(sum / (end - start));
    }
    return powers;
}

// Returns the perceived loudness of a stereo sound as an average amplitude. Silent passages are ignored.
float AverageLoudness(const std::vector<float>& left, const std::vector<float>& right) {
    const std::vector<double> powers = BlockPowers(left, right);
    double maxPower = 0;
    for (double power : powers) maxPower = std::max(maxPower, power);

    double sum = 0;
    int count = 0;
    for (double power : powers) {
        const bool isAudible = power > maxPower / 100;
        if (!isAudible) continue;
        sum += power;
        ++count;
    }
    return count ? float(std::sqrt(sum / count)) : 0;
}

}  // namespace

Mix::Mix(double seconds, bool isLoop)
    : left_(std::size_t(seconds * SampleRate + 0.5)), right_(left_.size()), isLoop(isLoop) {}

void Mix::Add(const Mix& other, float loudness) {
    for (std::size_t i = 0; i < std::min(left_.size(), other.left_.size()); ++i) {
        left_[i] += other.left_[i] * loudness;
        right_[i] += other.right_[i] * loudness;
    }
}

void Mix::Reverberate(float roomSize) {
    constexpr int stereoDelay = 23;  // different delays in both channels make the room sound wide
    ReverberateChannel(left_, roomSize, 0, isLoop);
    ReverberateChannel(right_, roomSize, stereoDelay, isLoop);
}

void Mix::FadeEnds(double fadeInSeconds, double fadeOutSeconds) {
    auto scale = [&](std::size_t i, double factor) {
        left_[i] *= factor;
        right_[i] *= factor;
    };
    const std::size_t inLength = std::min(left_.size(), std::size_t(fadeInSeconds * SampleRate));
    const std::size_t outLength = std::min(left_.size(), std::size_t(fadeOutSeconds * SampleRate));
    for (std::size_t i = 0; i < inLength; ++i) scale(i, double(i) / inLength);
    for (std::size_t i = 0; i < outLength; ++i) scale(left_.size() - 1 - i, double(i) / outLength);
}

void Mix::RemoveRumble() {
    for (auto* channel : {&left_, &right_}) {
        double rumble = 0;
        auto updateRumble = [&](float sample) { rumble += (sample - rumble) * 0.004; };

        // At the start of a loop, the filter must be in the same state as at its end.
        if (isLoop)
            for (float sample : *channel) updateRumble(sample);
        for (float& sample : *channel) {
            updateRumble(sample);
            sample -= float(rumble);
        }
    }
}

void Mix::Master(float maxAmplitude, float loudness) {
    const float currentLoudness = AverageLoudness(left_, right_);
    const float gain = currentLoudness > 0 ? AmplitudeFromDecibels(loudness) / currentLoudness : 1;

    // A soft limiter: amplitudes up to two thirds of the limit are unchanged, higher ones are compressed.
    const float limit = AmplitudeFromDecibels(maxAmplitude);
    constexpr float knee = 0.66f;
    auto amplify = [&](float sample) {
        float level = std::abs(sample * gain) / limit;
        if (level > knee) level = knee + (1 - knee) * std::tanh((level - knee) / (1 - knee));
        return std::copysign(level * limit, sample);
    };
    for (auto* channel : {&left_, &right_})
        for (float& sample : *channel) sample = amplify(sample);
}

void Mix::Write(const std::filesystem::path& file) const {
    std::vector<std::int16_t> samples;
    for (std::size_t i = 0; i < left_.size(); ++i)
        for (float value : {left_[i], right_[i]})
            samples.push_back(std::int16_t(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767)));

    const std::filesystem::path rawFile = file.string() + ".raw";
    std::ofstream(rawFile, std::ios::binary)
        .write(reinterpret_cast<const char*>(samples.data()), std::streamsize(samples.size() * 2));

    // The option -R makes the output of SoX reproducible, so clients don't download unchanged sounds again.
    Run({"sox", "-R", "-D", "-t", "raw", "-r", std::to_string(SampleRate), "-e", "signed", "-b", "16", "-c",
         "2", rawFile.string(), "-t", "ogg", "-C", "3", file.string()});
    std::filesystem::remove(rawFile);
}

}  // namespace content
