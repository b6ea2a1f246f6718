/*
 * Controls the two halves of the comparison panel. Show selects the purpose and empties both
 * halves, after which SetUpInfoByType fills them one at a time. The stored purpose also determines
 * which request an empty half displays.
 */
#include "game/team/squad/ChangingInformationDisplay.h"

#include "engine/core/Register.h"

namespace game {

void ChangingInformationDisplay::Show(Purpose newPurpose) {
    // The purpose must be stored before the loop, because ClearInfo chooses its text by it.
    purpose = newPurpose;
    Object()->SetActive(purpose != Purpose::None);
    if (purpose == Purpose::None) return;

    const bool isSubstitution = purpose == Purpose::Substitution;
    for (InfoType type : {InfoType::Up, InfoType::Down}) {
        ClearInfo(type);
        Info(type)->SetInformationButtonEnabled(isSubstitution);
    }
    UpFootballerInfo->SetShowInOrOutImage(false, isSubstitution);
    DownFootballerInfo->SetShowInOrOutImage(isSubstitution, false);
}

void ChangingInformationDisplay::SetUpInfoByType(InfoType type, int userFootballerID,
                                                 FootballerGridPositionType position, TeamType teamType) {
    const InfoPtr& info = Info(type);
    // The ID alone isn't enough: an emptied half still has the ID of its last footballer, and only
    // InitByPosition makes the content visible again.
    const bool isDisplayed = info->IsFilled() && info->UserFootballerID == userFootballerID;
    if (isDisplayed)
        info->UpdateParameters(position);
    else
        info->InitByPosition(userFootballerID, position, teamType);
}

void ChangingInformationDisplay::ClearInfo(InfoType type) {
    using Empty = ChangingFootballerInfo::EmptyTextType;
    Info(type)->ShowEmpty(purpose == Purpose::Captain ? Empty::SelectCaptain : Empty::SelectNormal);
}

void ChangingInformationDisplay::Refresh() {
    for (InfoType type : {InfoType::Up, InfoType::Down}) Info(type)->Refresh();
}

REGISTER_COMPONENT(ChangingInformationDisplay)

}  // namespace game
