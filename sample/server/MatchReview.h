#pragma once
#include <random>
#include <string>
#include <vector>

namespace sample {

// What the papers write about a match from one club's side.
struct MatchReview {
    std::string result_text_key, good_text_key, bad_text_key;
    int good_footballer_id = 0, bad_footballer_id = 0;  // cards
};

// What is remembered of a footballer's match.
struct MatchNotes {
    enum Role { Forward = 1, Midfielder, Defender, Keeper };

    int card = 0;
    Role role = Forward;
    float rating = 6;
    int goals = 0, missedChances = 0, lostDuels = 0, passes = 0, cards = 0, conceded = 0;
    bool isTired = false, isOutOfPosition = false;
};

// Possession in percent. The best and the worst of the notes are written about.
MatchReview WriteReview(int scored, int conceded, int possession, const std::vector<MatchNotes>& notes,
                        std::mt19937& random);

}  // namespace sample
