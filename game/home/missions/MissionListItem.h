#pragma once
#include "engine/core/Action.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/home/missions/MissionItemData.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Shows the rewards of a mission in up to four slots: first items with their amounts, then footballers. The
// details of a mission also name the items. Its row in the list ends with the footballer, for whom the last
// slot is reserved. Footballers and all rewards that can be collected stand out in the list.
class MissionRewards : public engine::Component {
public:
    void Show(const MissionItemData& mission);

private:
    ItemIcon::ViewType ItemView(MissionItemData::MissionState state) const;
    void ShowItem(const RewardData& reward, MissionItemData::MissionState state, std::size_t slot);
    void ShowFootballer(const engine::Ptr<FootballerIcon>& card, const RewardData& reward,
                        MissionItemData::MissionState state, std::size_t slot);

    std::vector<engine::Ptr<ItemIcon>> ItemIconView;
    std::vector<engine::Ptr<FootballerIcon>> FootballerIconView;
    std::vector<engine::Ptr<engine::SceneObject>> ClearEffectObjects;  // one per slot, only in the list
    bool IsInList = false;

    BOOST_DESCRIBE_CLASS(MissionRewards, (engine::Component), (), (),
                         (ItemIconView, FootballerIconView, ClearEffectObjects, IsInList))
};

// Shows the progress of a mission and the time when it ends. Dims the mission's icon once it is completed.
class MissionDisplay : public engine::Component {
public:
    void Show(const MissionItemData& newMission);
    void OnFrame() override { ShowTime(); }

private:
    void ShowTime();

    MissionItemData mission;
    engine::Ptr<engine::SceneObject> MissionIconMask;
    engine::Ptr<engine::Text> MissionProgressText, MissionDateText;
    engine::Ptr<engine::Slider> Gauge;
    engine::Ptr<engine::Image> GaugeImage;
    std::vector<engine::SpriteRef> GageSprites;  // sprites for a partial and a full gauge
    engine::Ptr<engine::Image> DateIcon;
    std::vector<engine::SpriteRef> DateSprites;  // sprites for an end date and for a countdown

    BOOST_DESCRIBE_CLASS(MissionDisplay, (engine::Component), (), (),
                         (MissionIconMask, MissionProgressText, MissionDateText, Gauge, GaugeImage,
                          GageSprites, DateIcon, DateSprites))
};

// A row in the mission list. It glows while its reward can be collected, and is dimmed once the reward has
// been collected.
class MissionListItem : public engine::Component {
public:
    using Listener = engine::Action<int>;

    void SetupNode(const MissionItemData& mission, Listener listener);
    void OnClick() { onClick(ListIndex); }
    int ListIndex = 0;

private:
    engine::Ptr<engine::Text> MissionNameText, MissionDescriptionText;
    engine::Ptr<MissionDisplay> Display;
    engine::Ptr<MissionRewards> Rewards;
    engine::Ptr<engine::SceneObject> ReceiveMark;
    engine::Ptr<engine::SceneObject> MissionMask, ClearMark;  // dimming and check mark of received missions
    std::vector<engine::Ptr<engine::SceneObject>> ClearEffects;
    Listener onClick;

    BOOST_DESCRIBE_CLASS(MissionListItem, (engine::Component), (OnClick), (),
                         (MissionNameText, MissionDescriptionText, Display, Rewards, ReceiveMark, MissionMask,
                          ClearMark, ClearEffects, onClick))
};

// Shows the details of a mission. The rewards of a completed mission have a background of rays. They gleam if
// the player has just collected them.
class MissionDetailDialog : public ButtonDialog {
public:
    static engine::Ptr<MissionDetailDialog> GenerateForMissionDetail(const MissionItemData& mission);

private:
    engine::Ptr<engine::Text> MissionName, ExplanatoryText, Description;
    engine::Ptr<MissionDisplay> Display;
    engine::Ptr<MissionRewards> Rewards;
    ObjectPtr ClearEffect, Gleam, ClearMark;

    BOOST_DESCRIBE_CLASS(MissionDetailDialog, (ButtonDialog), (), (),
                         (MissionName, ExplanatoryText, Description, Display, Rewards, ClearEffect, Gleam,
                          ClearMark))
};

}  // namespace game
