#pragma once
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

namespace game {

struct MatchReviewData;

// The short review shown after a match: the result, and the best and worst footballer.
struct ReviewText {
    // Creates the five text rows of a review, without positioning them. Pass 0 as the footballer ID if no
    // footballer was especially good or bad. Returns no rows if their prefab is missing.
    static std::vector<engine::Ptr<engine::SceneObject>> GenerateReviewTextArray(const std::string& resultKey,
                                                                                 const std::string& goodKey,
                                                                                 int goodFootballerID,
                                                                                 const std::string& badKey,
                                                                                 int badFootballerID);
    // Shows the review in a dialog.
    static engine::Routine Show(MatchReviewData review);
};

}  // namespace game
