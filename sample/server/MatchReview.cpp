#include "sample/server/MatchReview.h"

#include <algorithm>
#include <cstdlib>

#include "game/masterdata/match/MasterBrifReviewWinDatabase.h"

namespace sample {

using namespace game;

namespace {

// Returns the first sentence that the player hasn't read lately, or else the one that he read longest ago.
std::string ChooseText(const std::vector<std::string>& textKeys, const List<Text>& readLately) {
    if (textKeys.empty()) return "";
    auto lastRead = [&](const std::string& key) {
        const auto found = std::ranges::find(readLately, key);
        return found == readLately.end() ? -1 : found - readLately.begin();
    };
    return *std::ranges::min_element(textKeys, {}, lastRead);
}

// Returns the text keys of all sentences that suit the goal difference `lead` and the ball possession, in
// random order.
std::vector<std::string> ResultTexts(int lead, int possession, std::mt19937& random) {
    enum { Won = 1, Lost = 2, Drawn = 3 };
    int result = Drawn;
    if (lead > 0) result = Won;
    if (lead < 0) result = Lost;
    const int goalDifference = std::min(3, std::abs(lead));

    std::vector<std::string> textKeys;
    for (const auto& row : MasterBrifReviewWinDatabase::GetAll()) {
        if (row.GameResult != result || row.Score != goalDifference) continue;
        const std::pair<int, const MasterText*> texts[] = {
            {row.ControlPower1, &row.TextKey1}, {row.ControlPower2, &row.TextKey2},
            {row.ControlPower3, &row.TextKey3}, {row.ControlPower4, &row.TextKey4},
            {row.ControlPower5, &row.TextKey5}, {row.ControlPower6, &row.TextKey6},
            {row.ControlPower7, &row.TextKey7}};
        auto distance = [&](const auto& text) { return std::abs(text.first - possession); };
        textKeys.emplace_back(*std::ranges::min_element(texts, {}, distance)->second);
    }
    std::ranges::shuffle(textKeys, random);
    return textKeys;
}

// The numbers of several sentences in Review.json.
struct TextRange {
    int first, last;
};

// Returns the text keys of all sentences of this kind that suit a footballer: first those about his role or
// performance, then general ones. Both are in random order. `specificTexts` is {0, 0} if there are none.
std::vector<std::string> FootballerTexts(const std::string& kind, TextRange specificTexts,
                                         std::mt19937& random) {
    constexpr TextRange generalTexts = {1, 4};
    std::vector<std::string> textKeys;
    for (const TextRange texts : {specificTexts, generalTexts}) {
        const auto previousCount = std::ssize(textKeys);
        for (int number = std::max(1, texts.first); number <= texts.last; number++)
            textKeys.push_back("BRIEF_REVIEW_" + kind + "_" + std::to_string(number));
        std::shuffle(textKeys.begin() + previousCount, textKeys.end(), random);
    }
    return textKeys;
}

// Returns the sentences that praise a footballer for his role or performance, or {0, 0} if there are none. If
// his team has conceded many goals, defenders and goalkeepers are only praised for their effort.
TextRange PraiseTexts(const FootballerStats& footballer, int conceded) {
    const bool isBeaten = conceded > 2;
    if (footballer.goals) return {5, 7};
    if (footballer.role == FootballerPositionType::Gk)
        return isBeaten ? TextRange{14, 14} : TextRange{14, 16};
    if (footballer.role == FootballerPositionType::Df)
        return isBeaten ? TextRange{12, 12} : TextRange{11, 13};
    return footballer.assists ? TextRange{8, 10} : TextRange{};
}

// Returns the sentences that criticise a footballer for his performance, or {0, 0} if there are none.
TextRange CriticismTexts(const FootballerStats& footballer) {
    if (footballer.bookings) return {12, 12};
    if (footballer.role == FootballerPositionType::Gk)
        return footballer.conceded > 1 ? TextRange{13, 14} : TextRange{};
    if (footballer.isOutOfPosition) return {11, 11};
    // Sentences 5 and 7 exaggerate if it happened only once.
    if (footballer.missedChances) return footballer.missedChances > 1 ? TextRange{5, 6} : TextRange{6, 6};
    if (footballer.lostDuels) return footballer.lostDuels > 1 ? TextRange{7, 8} : TextRange{8, 8};
    return footballer.isTired ? TextRange{9, 10} : TextRange{};
}

}  // namespace

MatchReview WriteReview(int scored, int conceded, int possession, const std::vector<FootballerStats>& stats,
                        const List<Text>& readLately, std::mt19937& random) {
    MatchReview review;
    review.result_text_key = ChooseText(ResultTexts(scored - conceded, possession, random), readLately);
    if (stats.empty()) return review;

    // If several footballers have the highest rating, the first one is also the star of the match.
    const auto best = std::ranges::max_element(stats, {}, &FootballerStats::rating);
    const auto worst = std::ranges::min_element(stats, {}, &FootballerStats::rating);
    review.good_text_key =
        ChooseText(FootballerTexts("GOOD", PraiseTexts(*best, conceded), random), readLately);
    review.bad_text_key = ChooseText(FootballerTexts("BAD", CriticismTexts(*worst), random), readLately);
    review.good_footballer_id = best->cardId;
    review.bad_footballer_id = worst->cardId;
    return review;
}

}  // namespace sample
