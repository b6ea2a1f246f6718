#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Ease.h"

namespace engine {

class ContentNode;

// A keyframe animation for UI, which is played by a ClipPlayer. Read from a content file "NAME.clip":
//
//   { "length": 0.3,      // in seconds; time of the last key by default
//     "loop": true,       // false by default
//     "ease": "SineOut",  // easing of keys without their own; Linear by default
//     "tracks": {                                 // a track is a list of keys: [time, value…]
//       "": { "opacity": [[0, 0], [0.2, 1]] },    // "" stands for the object of the ClipPlayer
//       "Panel/Title": {                          // path of an animated child node
//         "position": [[0, -400, 0], [0.3, 0, 0, "QuadOut"]],  // QuadOut: easing from the previous key
//         "rotation": [[0, 0], [0.3, 360]],       // degrees, counter-clockwise
//         "scale": [[0, 0.8], [0.3, 1]],          // one number for all axes, or one per axis
//         "active": [[0, false], [0.1, true]],    // booleans change at the time of the key
//         "Text.Size": [[0, 30], [0.3, 40]],      // a field of a component
//         "Image.Color": [[0, "#FFFFFF00"], [0.3, "#FFFFFFFF"]],
//         "Image.Color.a": [[0, 0], [0.3, 1]] } } }  // a single channel: x, y, z, w, r, g, b or a
struct UiClip {
    enum class Kind { Position, Rotation, Scale, Active, Opacity, Field };

    struct Key {
        double time = 0;
        std::array<float, 4> value{};
        int numberCount = 0;      // number of used elements in `value`
        bool isDiscrete = false;  // for booleans, which aren't interpolated but change at `time`
        Ease ease = Ease::Linear;
    };

    struct Track {
        std::string node;
        Kind kind = Kind::Field;
        std::string component, field;
        int channel = -1;  // index of the animated vector component or colour channel; -1: all
        std::vector<Key> keys;
        std::string location;  // file and line for error messages

        std::array<float, 4> ValueAt(double time) const;
    };

    std::string name;
    double length = 0;
    bool isLooped = false;
    std::vector<Track> tracks;

    // Throws ContentError if the content is invalid.
    static UiClip Read(const ContentNode& from, std::string name);
    // Loads a built-in clip, or returns it from the cache. If the clip is missing or invalid, logs an error
    // and returns null.
    static std::shared_ptr<const UiClip> Load(const std::string& path);
};

}  // namespace engine
