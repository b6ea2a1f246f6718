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
//     "ease": "SineOut",  // default easing of all keys; Linear by default
//     "tracks": {
//       "": { "opacity": [[0, 0], [0.2, 1]] },            // object of the ClipPlayer: [time, value…]
//       "Panel/Title": {                                  // path of a child node
//         "position": [[0, -400, 0], [0.3, 0, 0, "QuadOut"]],  // easing up to this key
//         "rotation": [[0, 0], [0.3, 360]],               // degrees, counter-clockwise
//         "scale": [[0, 0.8], [0.3, 1]],                  // uniform, or one number per axis
//         "active": [[0, false], [0.1, true]],            // booleans change at the time of the key
//         "Text.Size": [[0, 30], [0.3, 40]],              // described fields of components: numbers,
//         "Image.Color": [[0, "#FFFFFF00"], [0.3, "#FFFFFFFF"]],  // colours,
//         "Image.Color.a": [[0, 0], [0.3, 1]] } } }       // or single channels (x y z w, r g b a)
struct UiClip {
    enum class Kind { Position, Rotation, Scale, Active, Opacity, Field };

    struct Key {
        double time = 0;
        std::array<float, 4> value{};
        int count = 0;
        bool isSwitch = false;
        Ease ease = Ease::Linear;
    };

    struct Track {
        std::string node;
        Kind kind = Kind::Field;
        std::string component, field;
        int part = -1;  // index of the vector or colour component; -1: all
        std::vector<Key> keys;
        std::string location;  // file and line for error messages

        std::array<float, 4> At(double time) const;
    };

    std::string name;
    double length = 0;
    bool isLooped = false;
    std::vector<Track> tracks;

    // Throws ContentError if the content is invalid.
    static UiClip Read(const ContentNode& from, std::string name);
    // Loads a built-in resource, or returns it from the cache. If it is missing or invalid, logs an error and
    // returns null.
    static std::shared_ptr<const UiClip> Load(const std::string& path);
};

}  // namespace engine
