/*
 * Builds the rows of a match review and shows them in a list dialog. Show hands the text keys and
 * footballer IDs to GenerateReviewTextArray, which returns the rows in display order. It then
 * passes them to the dialog and waits for the dialog's routine.
 */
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
    // ID 0 stands for no footballer, so it gives an empty name without a lookup in the database.
    if (footballerID == 0) return "";
    return FootballerDatabaseExtension::GetVisibleName(FootballerDatabase::Get(footballerID), true);
}

}  // namespace

std::vector<engine::Ptr<engine::SceneObject>> ReviewText::GenerateReviewTextArray(
    const std::string& resultKey, const std::string& goodKey, int goodFootballerID, const std::string& badKey,
    int badFootballerID) {
    auto textPrefab = engine::Prefab::Find(TemplatePath);
    // Checked before the first row is created, so this early return leaves no rows behind in the
    // scene.
    if (!textPrefab) {
        Debug::LogError("not found template path=[", TemplatePath, "]");
        return {};
    }

    std::vector<engine::Ptr<engine::SceneObject>> rows;
    // `prefab` is generic because the text rows pass a loaded prefab and the headings pass a path.
    // Either must contain a Text.
    auto addRow = [&rows](const auto& prefab, const std::string& text) {
        const engine::Ptr<engine::SceneObject> row = engine::Instantiate(prefab);
        row->GetInChildren<engine::Text>()->SetText(text);
        rows.push_back(row);
    };
    addRow(textPrefab, TextOf(resultKey));
    addRow(HeadingPath, TextOf("BRIEF_REVIEW_HEADER_GOOD"));
    addRow(textPrefab, TextOf(goodKey, NameOf(goodFootballerID)));
    addRow(HeadingPath, TextOf("BRIEF_REVIEW_HEADER_BAD"));
    addRow(textPrefab, TextOf(badKey, NameOf(badFootballerID)));
    return rows;
}

// The coroutine keeps its own copy of `review`, so the caller's object needn't outlive the call.
engine::Routine ReviewText::Show(MatchReviewData review) {
    auto rows = GenerateReviewTextArray(review.ResultTextKey, review.GoodTextKey, review.GoodFootballerID,
                                        review.BadTextKey, review.BadFootballerID);
    auto dialog = CommonListDialog::GenerateForHistroyList(TextOf("MATCH_REVIEW"), rows);
    dialog->SetupButtonOK();
    co_await dialog->Show();
}

}  // namespace game
