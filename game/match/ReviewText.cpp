#include "game/match/ReviewText.h"

#include "engine/core/Prefab.h"
#include "engine/ui/Text.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/ui/dialog/CommonListDialog.h"

namespace game {
namespace {

const std::string TemplatePath = "UI/Dialog/Templates/ReviewText";
const std::string HeadingPath = "UI/Dialog/Templates/ReviewHeading";

std::string NameOf(int footballerID) {
    if (footballerID == 0) return "";
    return FootballerDatabaseExtension::GetVisibleName(FootballerDatabase::Get(footballerID), true);
}

}  // namespace

std::vector<engine::Ptr<engine::SceneObject>> ReviewText::GenerateReviewTextArray(
    const std::string& resultKey, const std::string& goodKey, int goodFootballerID, const std::string& badKey,
    int badFootballerID) {
    auto source = engine::Prefab::Find(TemplatePath);
    if (!source) {
        Debug::LogError("not found template path=[", TemplatePath, "]");
        return {};
    }
    std::vector<engine::Ptr<engine::SceneObject>> rows;
    auto add = [&rows](const auto& from, const std::string& line) {
        rows.push_back(engine::Instantiate(from));
        rows.back()->GetInChildren<engine::Text>()->SetText(line);
    };
    add(source, TextOf(resultKey));
    add(HeadingPath, TextOf("BRIEF_REVIEW_HEADER_GOOD"));
    add(source, TextOf(goodKey, NameOf(goodFootballerID)));
    add(HeadingPath, TextOf("BRIEF_REVIEW_HEADER_BAD"));
    add(source, TextOf(badKey, NameOf(badFootballerID)));
    return rows;
}

engine::Routine ReviewText::Show(MatchReviewData review) {
    auto rows = GenerateReviewTextArray(review.ResultTextKey, review.GoodTextKey, review.GoodFootballerID,
                                        review.BadTextKey, review.BadFootballerID);
    auto dialog = CommonListDialog::GenerateForHistroyList(TextOf("MATCH_REVIEW"), rows);
    dialog->SetupButtonOK();
    co_await dialog->Show();
}

}  // namespace game
