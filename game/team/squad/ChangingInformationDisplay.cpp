#include "game/team/squad/ChangingInformationDisplay.h"

#include "engine/core/Register.h"

namespace game {

void ChangingInformationDisplay::Show(Purpose newPurpose) {
    purpose = newPurpose;
    Object()->SetActive(purpose != Purpose::None);
    if (purpose == Purpose::None) return;
    for (InfoType type : {InfoType::Up, InfoType::Down}) {
        ClearInfo(type);
        Info(type)->SetInformationButtonEnabled(purpose == Purpose::Substitution);
    }
    UpFootballerInfo->SetShowInOrOutImage(false, purpose == Purpose::Substitution);
    DownFootballerInfo->SetShowInOrOutImage(purpose == Purpose::Substitution, false);
}

void ChangingInformationDisplay::SetUpInfoByType(InfoType type, int userFootballerID,
                                                 FootballerGridPositionType position, TeamType teamType) {
    Info(type)->Object()->SetActive(true);
    if (Info(type)->UserFootballerID == userFootballerID && Info(type)->IsFilled())
        Info(type)->UpdateParameters(position);
    else
        Info(type)->InitByPosition(userFootballerID, position, teamType);
}

void ChangingInformationDisplay::ClearInfo(InfoType type) {
    using Empty = ChangingFootballerInfo::EmptyTextType;
    Info(type)->ShowEmpty(purpose == Purpose::Captain ? Empty::SelectCaptain : Empty::SelectNormal);
    Info(type)->Object()->SetActive(purpose != Purpose::Dragging);
}

void ChangingInformationDisplay::Refresh() {
    for (InfoType type : {InfoType::Up, InfoType::Down}) Info(type)->Refresh();
}

REGISTER_COMPONENT(ChangingInformationDisplay)

}  // namespace game
