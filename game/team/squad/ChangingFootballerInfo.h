#pragma once
#include "engine/core/Action.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/cards/FootballerIcon.h"
#include "game/cards/FootballerSkillIcon.h"

namespace game {

// One half of the panel that compares two footballers on the squad screen. Displays a footballer's card, and
// his power and abilities in a given position.
class ChangingFootballerInfo : public engine::Component {
public:
    enum class EmptyTextType { SelectNormal, SelectCaptain };

    // Displays a footballer, with his power and abilities in `position`.
    void InitByPosition(int userFootballerID, FootballerGridPositionType position, game::TeamType teamType);
    // Displays the power and abilities of the same footballer in another position.
    void UpdateParameters(FootballerGridPositionType position);
    void Refresh();  // call this when the footballer's data has changed, for example after training
    void ShowEmpty(EmptyTextType type);
    // Shows the mark for the footballer who joins the squad, the mark for the one who leaves it, or neither.
    void SetShowInOrOutImage(bool isShowIn, bool isShowOut);
    void SetInformationButtonEnabled(bool isShown) { InformationButtonObject->SetActive(isShown); }

    void OnClickInformation() { OnInformation(); }

    bool IsFilled() const { return Content->ActiveSelf(); }

    engine::Action<> OnInformation;

    int UserFootballerID = 0;
    FootballerGridPositionType GridPositionType = FootballerGridPositionType::None;

private:
    game::TeamType TeamType = game::TeamType::None;
    engine::Ptr<engine::SceneObject> EmptyContent, Content, InImageParentObject, OutImageParentObject,
        InformationButtonObject;
    engine::Ptr<engine::Text> EmptyText, TotalPowerText, PositionText, BackNumberText;
    engine::Ptr<FootballerIcon> Card;
    std::vector<engine::Ptr<engine::Text>> ParameterNames, ParameterTexts;
    std::vector<engine::Ptr<FootballerSkillIcon>> SkillIconList;

    BOOST_DESCRIBE_CLASS(ChangingFootballerInfo, (engine::Component), (OnClickInformation, OnInformation), (),
                         (EmptyContent, Content, InImageParentObject, OutImageParentObject,
                          InformationButtonObject, EmptyText, TotalPowerText, PositionText, BackNumberText,
                          Card, ParameterNames, ParameterTexts, SkillIconList))
};

}  // namespace game
