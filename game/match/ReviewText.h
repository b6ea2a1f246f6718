#pragma once
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

namespace game {

struct MatchReviewData;

// The short review shown after a match: the result, and the best and worst footballer.
struct ReviewText {
    // Creates the five text rows without positioning them. Returns none if the row prefab is missing. A
    // footballer ID of 0 means that there is no such footballer.
    static std::vector<engine::Ptr<engine::SceneObject>> GenerateReviewTextArray(const std::string& resultKey,
                                                                                 const std::string& goodKey,
                                                                                 int goodFootballerID,
                                                                                 const std::string& badKey,
                                                                                 int badFootballerID);
    // Shows the review in a dialog.
    static engine::Routine Show(MatchReviewData review);
};

}  // namespace game
