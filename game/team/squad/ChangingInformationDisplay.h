#pragma once
#include "game/team/squad/ChangingFootballerInfo.h"
#include "game/team/squad/InfoType.h"

namespace game {

// Compares two footballers for a place: the one who is carried or goes out above, below him the one whose
// place he would take, or who comes in.
class ChangingInformationDisplay : public engine::Component {
public:
    using Half = engine::Ptr<ChangingFootballerInfo>;
    enum class Purpose { None, Carrying, Substitution, Captain };

    void Show(Purpose purpose);  // none hides it
    void SetUpInfoByType(InfoType type, int userFootballerID, FootballerGridPositionType position,
                         TeamType teamType);
    void ClearInfo(InfoType type);
    void Refresh();  // after footballers have changed
    const Half& Info(InfoType type) const {
        return type == InfoType::Up ? UpFootballerInfo : DownFootballerInfo;
    }

private:
    Half UpFootballerInfo, DownFootballerInfo;
    Purpose purpose = Purpose::None;

    BOOST_DESCRIBE_CLASS(ChangingInformationDisplay, (engine::Component), (), (),
                         (UpFootballerInfo, DownFootballerInfo))
};

}  // namespace game
