#pragma once
#include <map>
#include <string>

#include "content/tools/sound/Mix.h"

namespace content {

// A single sound of an instrument, for example a note or a drum beat.
struct Stroke {
    double start = 0, seconds = 0.2;                // start time and duration in seconds
    double pitch = 440;                             // in hertz
    float loudness = 1;                             // factor for the amplitude
    float pan = 0;                                  // stereo position: -1 left, 1 right
    std::map<std::string, double> parameters = {};  // instrument-specific settings, such as "attack"

    double Parameter(const std::string& name, double fallback) const {
        auto found = parameters.find(name);
        return found == parameters.end() ? fallback : found->second;
    }
};

// Adds a sound of an instrument to the mix. Throws an exception if there is no instrument with this name.
void Play(const std::string& instrument, const Stroke& stroke, Mix& mix);

}  // namespace content
