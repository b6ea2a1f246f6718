#pragma once
#include <map>
#include <string>

#include "content/tools/sound/Mix.h"

namespace content {

// One sound of an instrument: a note, a stroke, a noise.
struct Stroke {
    double at = 0, seconds = 0.2;
    double pitch = 440;  // in hertz
    float loud = 1, pan = 0;
    std::map<std::string, double> more = {};  // what only some instruments know

    double More(const std::string& name, double otherwise) const {
        auto found = more.find(name);
        return found == more.end() ? otherwise : found->second;
    }
};

// Plays it into the mix; throws when there is no such instrument.
void Play(const std::string& instrument, const Stroke& stroke, Mix& mix);

}  // namespace content
