#include "game/match/hud/MatchResultItem.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/match/hud/MatchFootballerView.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

using Result = std::shared_ptr<MatchApiReceiveData::UserFootballeGameResult>;

// In order of precedence: an icon for a combination of flags comes before the icons for the individual flags.
static constexpr int iconFlags[] = {
    MatchResultItem::YellowRed, MatchResultItem::Yellow, MatchResultItem::Red,   MatchResultItem::EntryLeave,
    MatchResultItem::Entry,     MatchResultItem::Leave,  MatchResultItem::Damage};

std::vector<MatchResultItem::Line> MatchResultItem::CreateList(const Players& players,
                                                               const Changes& changes) {
    std::vector<Line> lines;
    for (const auto& player : players)
        if (player->is_participated != 0 && player->user_footballer)
            lines.push_back(Describe(player, changes));
    std::stable_sort(lines.begin(), lines.end(), [](const Line& a, const Line& b) {
        return a.isStarting != b.isStarting ? a.isStarting : a.info.Position() > b.info.Position();
    });
    return lines;
}

MatchResultItem::Line MatchResultItem::Describe(const Result& result, const Changes& changes) {
    const auto* known = MatchManager().FindFootballer(result->user_footballer->id);
    Line line{known ? *known : MatchFootballerInfo(result->user_footballer, 0, 0), result};
    line.flags = result->yellow_card_count == 1   ? Yellow
                 : result->yellow_card_count == 2 ? YellowRed
                 : result->is_red_card >= 1       ? Red
                                                  : None;
    if (result->is_injured >= 1) line.flags |= Damage;
    for (const auto& change : changes) {
        if (!change.FootballerData || change.FootballerData->id != result->user_footballer->id) continue;
        if (change.IsExit) line.flags |= Leave;
        if (!change.IsEntry) continue;
        if (!(line.flags & Leave)) line.isStarting = false;
        line.flags |= Entry;
    }
    return line;
}

void MatchResultItem::Initialize(const Line& line, bool isOdd) {
    const auto& result = *line.result;
    Name->SetText(line.info.ShortName());
    MatchFootballerView::SetPosition(Pos, line.info.Position());
    Goal->SetText(std::to_string(result.shoot_count));
    Foul->SetText(std::to_string(result.foul_count));
    Rating->SetText(Format("{0:f1}", result.rating));
    CaptainIcon->SetActive(line.info.isCaptain);
    MoMIcon->SetActive(result.is_mom > 0);
    MoMIcon->transform.SetAnchoredPosition({Name->transform().AnchoredPosition().x +
                                                std::min(Name->PreferredWidth(), Name->transform().Size().x) +
                                                10,
                                            MoMIcon->transform.AnchoredPosition().y});
    Ground->SetColor(engine::Color::FromHex(result.is_mom > 0 ? "#52216EA0"
                                            : isOdd           ? "#2E123FE0"
                                                              : "#1C0927E0")
                         .value_or(engine::Color()));
    SetActionIcon(line.flags);
}

void MatchResultItem::SetActionIcon(int flags) {
    std::size_t used = 0;
    for (std::size_t i = 0; i < std::size(iconFlags) && used < ActionIcons.size(); ++i) {
        if ((flags & iconFlags[i]) != iconFlags[i]) continue;
        flags &= ~iconFlags[i];
        ActionIcons[used]->SetSprite(ActionSprites[i]);
        ActionIcons[used++]->Object()->SetActive(true);
    }
    for (; used < ActionIcons.size(); ++used) ActionIcons[used]->Object()->SetActive(false);
}

REGISTER_COMPONENT(MatchResultItem)

}  // namespace game
