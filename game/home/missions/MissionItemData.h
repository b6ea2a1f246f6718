#pragma once
#include <optional>

#include "game/core/DateTime.h"
#include "game/net/ProfileMessages.h"

namespace game {

// A mission as displayed on the mission screen: description, progress, end date and rewards.
struct MissionItemData {
    enum class SelectTab { Daily, Normal, Event };
    // Missions whose reward can be collected (ClearUnacquired) are listed first, and those whose reward has
    // been collected (ClearGet) last.
    enum class MissionState { ClearUnacquired, InProgress, ClearGet };

    int MissionId = 0;
    SelectTab MissionType = SelectTab::Daily;
    MissionState State = MissionState::InProgress;
    std::string MissionName, MissionDescriptionText;
    int MissionProgress = 0, MaxMissionProgress = 0;
    std::optional<DateTime> End;
    List<RewardData> Rewards;

    float ProgressRatio() const;  // 0 to 1

    bool IsEndingSoon() const;  // true during the last day
    // Returns the end date, or the remaining hours and minutes if the mission ends soon.
    std::string TimeText() const;

    // Returns true if `reply` says that the player has received this mission's reward.
    bool IsReceived(const MessageGetUserMissions::MessageReceiveData& reply) const;

    // Returns the missions that are available to the player. Some missions only become available after the
    // player has collected the reward of another mission.
    static std::vector<MissionItemData> CreateDisplayList(
        const MessageGetUserMissions::MessageReceiveData& reply);
    static std::vector<MissionItemData> FilterByTab(const std::vector<MissionItemData>& all, SelectTab tab);
    static int CountReceivable(const std::vector<MissionItemData>& all, SelectTab tab);
};

}  // namespace game
