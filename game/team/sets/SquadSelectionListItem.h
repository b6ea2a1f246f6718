#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/masterdata/competition/TeamType.h"

namespace game {

// The data of a squad in the squad list. The player owns the squad (Unlock), can unlock it now (Unlockable),
// or can't unlock it yet (Locked).
struct TeamSelectionNodeInfo {
    enum class LockState { Unlock, Unlockable, Locked };
    enum class UnlockConditionType { None, ClubLevel, Coin };

    TeamType Type = TeamType::None;
    int TeamID = -1, SetID = 0;
    LockState Lock = LockState::Unlock;
    UnlockConditionType ConditionType = UnlockConditionType::None;
    int ConditionValue = 0;  // required club level or price in coins, depending on ConditionType
    bool IsCurrentSelecting = false;
    int CaptainID = 0, TeamPower = 0;
    std::string TeamName, LastUpDataTime;  // formatted for display

    // Returns the squads for a type of match. Those that the player owns come first, sorted by name.
    static std::vector<TeamSelectionNodeInfo> GetNodeInfoList(TeamType type, bool onlyOwned);
};

// A row of the squad list. Squads that the player doesn't own show the condition for unlocking them.
class SquadSelectionListItem : public engine::Component {
public:
    using Info = TeamSelectionNodeInfo;

    void SetupSquadItem(const Info& info, engine::Action<Info> onPress);
    void OnClick() { onPress(info); }

private:
    void SetupUnlockSquadItem();  // for a squad that the player owns
    void SetuplockedSquadItem();  // for a squad that the player doesn't own

    engine::Ptr<engine::SceneObject> UnLockedBase, LockedBase, CurrentFrame, LockedIcon;
    engine::Ptr<engine::Text> Title, TotalPower, Date, LockedText;
    engine::Ptr<FootballerIcon> Footballer;
    engine::Ptr<ItemIcon> Coins;
    engine::Ptr<engine::Button> SelectButton, UnlockButton, LockedButton;

    Info info;
    engine::Action<Info> onPress;

    BOOST_DESCRIBE_CLASS(SquadSelectionListItem, (engine::Component), (OnClick), (),
                         (UnLockedBase, LockedBase, CurrentFrame, LockedIcon, Title, TotalPower, Date,
                          LockedText, Footballer, Coins, SelectButton, UnlockButton, LockedButton, onPress))
};

}  // namespace game
