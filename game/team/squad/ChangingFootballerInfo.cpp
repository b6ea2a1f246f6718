/*
 * Fills one half of the comparison panel and switches it between a footballer and a request to
 * select one. InitByPosition sets what doesn't depend on the position, then leaves the power and
 * abilities to UpdateParameters, which can also run alone. Whether Content is active is the only
 * record that a footballer is displayed, and Refresh relies on it.
 */
#include "game/team/squad/ChangingFootballerInfo.h"

#include "engine/core/Register.h"
#include "game/cards/SkillDatabaseExtension.h"
#include "game/core/TextManager.h"
#include "game/footballers/AbilityTable.h"
#include "game/net/club/UserFootballerManager.h"

namespace game {

void ChangingFootballerInfo::InitByPosition(int userFootballerID, FootballerGridPositionType position,
                                            game::TeamType teamType) {
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(userFootballerID);
    // An unknown ID changes nothing, so a footballer displayed before stays on the panel.
    if (!footballer) return;
    // This must precede UpdateParameters, which looks up the footballer by this member.
    UserFootballerID = userFootballerID;
    TeamType = teamType;

    Card->SetupWithUserData(FootballerIcon::ViewType::SquadRoster, userFootballerID, FootballerSortType::Non,
                            position, teamType);
    BackNumberText->SetText(std::to_string(footballer->GetFootballerMaster().OrgBackNumber));
    SkillDatabaseExtension::SetAllIconSprites(footballer->GetFootballerMaster(), SkillIconList);
    UpdateParameters(position);
    EmptyContent->SetActive(false);
    Content->SetActive(true);
}

void ChangingFootballerInfo::UpdateParameters(FootballerGridPositionType position) {
    auto footballer = UserFootballerManager::Instance()->GetUserFootbalerByKey(UserFootballerID);
    if (!footballer) return;
    GridPositionType = position;
    const int power = footballer->GetTotalPower(position);
    Card->ShowTotal(power);
    TotalPowerText->SetText(std::to_string(power));
    PositionText->SetText(position == FootballerGridPositionType::None ? "" : TextOf(GetLabel(position)));

    const bool isKeeper = footballer->GetBasePosition() == FootballerPositionType::Gk;
    const auto& abilities = AbilityTable::AbilitiesOf(isKeeper);
    // The loop runs over the text fields, not the abilities, so that surplus fields are cleared.
    // With 8 fields and 6 abilities, the last two become empty instead of keeping values of the
    // previous footballer. ParameterNames needs at least as many entries as ParameterTexts.
    for (std::size_t i = 0; i < ParameterTexts.size(); ++i) {
        std::string name, value;
        if (i < abilities.size()) {
            name = TextOf(GetLabel(abilities[i]));
            value = std::to_string(footballer->GetAbilityCurrent(abilities[i], position));
        }
        ParameterNames[i]->SetText(name);
        ParameterTexts[i]->SetText(value);
    }
}

void ChangingFootballerInfo::Refresh() {
    if (IsFilled()) InitByPosition(UserFootballerID, GridPositionType, TeamType);
}

// UserFootballerID keeps its old value here, so it is meaningful only while IsFilled returns true.
void ChangingFootballerInfo::ShowEmpty(EmptyTextType type) {
    EmptyText->SetText(TextOf(type == EmptyTextType::SelectCaptain
                                  ? "SELECT_CAPTAIN_FOOTBALLER_CHANGIN_INFO_FRAME"
                                  : "SELECT_FOOTBALLER_CHANGIN_INFO_FRAME"));
    EmptyContent->SetActive(true);
    Content->SetActive(false);
}

void ChangingFootballerInfo::SetShowInOrOutImage(bool isShowIn, bool isShowOut) {
    InImageParentObject->SetActive(isShowIn);
    OutImageParentObject->SetActive(isShowOut);
}

REGISTER_COMPONENT(ChangingFootballerInfo)

}  // namespace game
