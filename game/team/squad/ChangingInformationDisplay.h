#pragma once
#include "game/team/squad/ChangingFootballerInfo.h"
#include "game/team/squad/InfoType.h"

namespace game {

// A panel on the squad screen that compares two footballers, one above the other: the dragged footballer and
// the one under the finger, the outgoing footballer and his substitute, or the old and the new captain.
class ChangingInformationDisplay : public engine::Component {
public:
    using InfoPtr = engine::Ptr<ChangingFootballerInfo>;
    enum class Purpose { None, Dragging, Substitution, Captain };

    void Show(Purpose purpose);  // Purpose::None hides the panel
    // Displays a footballer in one half of the panel.
    void SetUpInfoByType(InfoType type, int userFootballerID, FootballerGridPositionType position,
                         TeamType teamType);
    void ClearInfo(InfoType type);  // displays a request to select a footballer
    void Refresh();  // call this when the data of a footballer has changed, for example after training
    const InfoPtr& Info(InfoType type) const {
        return type == InfoType::Up ? UpFootballerInfo : DownFootballerInfo;
    }

private:
    InfoPtr UpFootballerInfo, DownFootballerInfo;
    Purpose purpose = Purpose::None;

    BOOST_DESCRIBE_CLASS(ChangingInformationDisplay, (engine::Component), (), (),
                         (UpFootballerInfo, DownFootballerInfo))
};

}  // namespace game
