#pragma once
#include "engine/core/FieldTraits.h"
#include "engine/models/Model.h"

namespace engine {

// Which motion a trigger and the number "AnimationState" lead to, laid out in a content file "NAME.motions":
//
//   { "model": "Match/footballer",  // the file that holds the motions
//     "root": "root",               // the node whose way is the way of the whole object; none by default
//     "feet": ["toes_l", "toes_r"],  // nodes that don't slip on the ground while a motion takes over
//     "fade": 0.15,                 // seconds in which a motion takes over from the one before
//     "triggers": {
//       "Shoot": ["shot", "volley"],                             // for the states 1, 2 and so on
//       "Gk": [{ "motion": "gk_dive_right", "fade": 0.08 },
//              { "motion": "gk_dive_right", "mirrored": true }],
//       "Reset": "idle" } }                                       // in any state
class MotionTable {
public:
    struct Entry {
        std::shared_ptr<const Motion> motion;
        float fade = 0;
        bool isMirrored = false;
    };

    std::string name;
    ModelRef model;
    std::string root;
    std::vector<std::string> feet;
    float fade = 0.15f;

    // Nothing when the trigger leads nowhere in this state.
    const Entry* Find(std::string_view trigger, int state) const;

    // Errors are thrown as ContentError.
    static MotionTable Read(const ContentNode& from, std::string name);
    // The built-in resource, read once; nothing, with a line in the log, when it is missing or wrong.
    static std::shared_ptr<const MotionTable> Load(const std::string& path);

private:
    Entry ReadEntry(const ContentNode& from) const;

    std::map<std::string, std::vector<Entry>, std::less<>> triggers;
};

using MotionTableRef = std::shared_ptr<const MotionTable>;

template <>
struct FieldTraits<MotionTableRef> {
    static void Read(const ContentNode& from, MotionTableRef& field, PrefabReader& reader);
};

}  // namespace engine
