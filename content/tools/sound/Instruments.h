#pragma once
#include <map>
#include <string>

#include "content/tools/sound/Mix.h"

namespace content {

// A single sound of an instrument: a note, a drum beat, a noise.
struct Stroke {
    double at = 0, seconds = 0.2;
    double pitch = 440;  // in hertz
    float loud = 1, pan = 0;
    std::map<std::string, double> parameters = {};  // parameters that only some instruments have

    double Parameter(const std::string& name, double fallback) const {
        auto found = parameters.find(name);
        return found == parameters.end() ? fallback : found->second;
    }
};

// Adds the sound to the mix. Throws if there is no such instrument.
void Play(const std::string& instrument, const Stroke& stroke, Mix& mix);

}  // namespace content
