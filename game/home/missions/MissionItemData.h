#pragma once
#include <optional>

#include "game/core/DateTime.h"
#include "game/net/ProfileMessages.h"

namespace game {

// A mission as displayed on the screen: description, progress, end date and rewards.
struct MissionItemData {
    enum class SelectTab { Daily, Normal, Event };
    enum class MissionState { ClearUnacquired, InProgress, ClearGet };  // in list order

    int MissionId = 0;
    SelectTab MissionType = SelectTab::Daily;
    MissionState State = MissionState::InProgress;
    std::string MissionName, MissionDescriptionText;
    int MissionProgress = 0, MaxMissionProgress = 0;
    std::optional<DateTime> End;
    List<RewardData> Rewards;

    float ProgressRatio() const;   // 0 to 1
    std::string TimeText() const;  // end date, or the remaining hours and minutes on the last day
    // Returns true if the reward has been received, even if the mission is no longer listed.
    bool IsReceived(const MessageGetUserMissions::MessageReceiveData& reply) const;

    // Returns the missions that are available to the player. Some missions only become available when the
    // reward of another one has been received.
    static std::vector<MissionItemData> CreateDisplayList(
        const MessageGetUserMissions::MessageReceiveData& reply);
    static std::vector<MissionItemData> InTab(const std::vector<MissionItemData>& all, SelectTab tab);
    static int CountReceivable(const std::vector<MissionItemData>& all, SelectTab tab);
};

}  // namespace game
