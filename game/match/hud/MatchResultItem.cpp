/*
 * Turns match statistics and substitutions into sorted rows, and displays one row per component.
 * CreateList filters the footballers and has CreateRow pack cards, injuries and substitutions into
 * the bits of `flags`. Initialize later writes such a row into the widgets, where SetActionIcon
 * translates the bits back into sprites. An entry's index in iconFlags also selects its sprite in
 * ActionSprites, so both lists must be changed together.
 */
#include "game/match/hud/MatchResultItem.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/match/hud/MatchFootballerView.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

using MatchApiReceiveData::UserFootballeGameResult;
using Result = std::shared_ptr<UserFootballeGameResult>;

namespace {

// The events that have an icon, such as cards and substitutions. Combinations, such as YellowRed, come before
// their parts, because they are displayed as a single icon.
constexpr int iconFlags[] = {MatchResultItem::YellowRed,  MatchResultItem::Yellow, MatchResultItem::Red,
                             MatchResultItem::EntryLeave, MatchResultItem::Entry,  MatchResultItem::Leave,
                             MatchResultItem::Damage};

int CardFlagsOf(const UserFootballeGameResult& result) {
    if (result.yellow_card_count == 1) return MatchResultItem::Yellow;
    // YellowRed is 12, the sum of Yellow (4) and Red (8), so this sets both bits at once.
    if (result.yellow_card_count == 2) return MatchResultItem::YellowRed;
    if (result.is_red_card >= 1) return MatchResultItem::Red;
    return MatchResultItem::None;
}

const char* GroundColorOf(bool isManOfTheMatch, bool isOddRow) {
    if (isManOfTheMatch) return "#52216EA0";
    return isOddRow ? "#2E123FE0" : "#1C0927E0";
}

}  // namespace

std::vector<MatchResultItem::RowData> MatchResultItem::CreateList(const Players& players,
                                                                  const Changes& changes) {
    std::vector<RowData> rows;
    for (const auto& player : players)
        if (player->is_participated != 0 && player->user_footballer)
            rows.push_back(CreateRow(player, changes));
    // Starters come first, then higher position values. The stable sort keeps footballers with
    // equal keys in the order of `players`.
    std::stable_sort(rows.begin(), rows.end(), [](const RowData& a, const RowData& b) {
        if (a.isStarting != b.isStarting) return a.isStarting;
        return a.info.Position() > b.info.Position();
    });
    return rows;
}

// Needs a result with a `user_footballer`, which is dereferenced unchecked. CreateList filters out
// the others before it calls this; other callers must do the same.
MatchResultItem::RowData MatchResultItem::CreateRow(const Result& result, const Changes& changes) {
    const auto* footballer = MatchManager().FindFootballer(result->user_footballer->id);
    // A footballer the manager can't find still gets a row, with an info built from the result
    // itself.
    RowData row{.info = footballer ? *footballer : MatchFootballerInfo(result->user_footballer, 0, 0),
                .result = result,
                .flags = CardFlagsOf(*result)};
    if (result->is_injured >= 1) row.flags |= Damage;

    // The changes must be in match order. Entry followed by Leave gives flags 3 and a substitute;
    // Leave followed by Entry also gives 3, but the footballer remains a starter.
    for (const auto& change : changes) {
        if (!change.FootballerData || change.FootballerData->id != result->user_footballer->id) continue;
        if (change.IsExit) row.flags |= Leave;
        if (change.IsEntry) {
            // Footballers who left before they came on were in the starting line-up.
            const bool hasLeftBefore = (row.flags & Leave) != 0;
            if (!hasLeftBefore) row.isStarting = false;
            row.flags |= Entry;
        }
    }
    return row;
}

void MatchResultItem::Initialize(const RowData& data, bool isOdd) {
    const auto& result = *data.result;
    const bool isManOfTheMatch = result.is_mom > 0;
    Name->SetText(data.info.ShortName());
    MatchFootballerView::ShowPosition(Pos, data.info.Position());
    Goal->SetText(std::to_string(result.shoot_count));  // counts goals, not shots
    Foul->SetText(std::to_string(result.foul_count));
    Rating->SetText(Format("{0:f1}", result.rating));
    CaptainIcon->SetActive(data.info.isCaptain);
    const auto groundColor = engine::Color::FromHex(GroundColorOf(isManOfTheMatch, isOdd));
    // A colour string that can't be parsed falls back to a default Color.
    Ground->SetColor(groundColor.value_or(engine::Color()));
    SetActionIcon(data.flags);

    // Place the icon of the man of the match behind his name.
    constexpr float margin = 10;
    // A name wider than its box counts only up to the box's edge. With x = 50 and a box of 200, a
    // name of 120 puts the icon at 180, and a name of 260 puts it at 260.
    const float nameWidth = std::min(Name->PreferredWidth(), Name->transform().Size().x);
    const float iconX = Name->transform().AnchoredPosition().x + nameWidth + margin;
    MoMIcon->transform.SetAnchoredPosition({iconX, MoMIcon->transform.AnchoredPosition().y});
    MoMIcon->SetActive(isManOfTheMatch);
}

// Shows an icon for each event in `flags`.
void MatchResultItem::SetActionIcon(int flags) {
    std::vector<engine::SpriteRef> sprites;
    for (std::size_t i = 0; i < std::size(iconFlags); ++i) {
        // All bits of an entry must be set: Yellow alone (4) doesn't match YellowRed (12). Matched
        // bits are then cleared, so the parts don't get icons of their own. For example, 13
        // matches YellowRed, leaves 1, and then matches Entry, which makes two sprites.
        if ((flags & iconFlags[i]) != iconFlags[i]) continue;
        flags &= ~iconFlags[i];
        sprites.push_back(ActionSprites[i]);
    }

    // Icons without a sprite are hidden, and sprites beyond the number of icons are dropped. Rows
    // from CreateRow need three icons at most: one each for cards, substitutions and injury.
    for (std::size_t i = 0; i < ActionIcons.size(); ++i) {
        const bool isUsed = i < sprites.size();
        if (isUsed) ActionIcons[i]->SetSprite(sprites[i]);
        ActionIcons[i]->Object()->SetActive(isUsed);
    }
}

REGISTER_COMPONENT(MatchResultItem)

}  // namespace game
