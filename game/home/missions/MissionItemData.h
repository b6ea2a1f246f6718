#pragma once
#include <optional>

#include "game/core/DateTime.h"
#include "game/net/ProfileMessages.h"

namespace game {

// A mission as the player sees it: its terms, how far he has come, and until when he can go on.
struct MissionItemData {
    enum class SelectTab { Daily, Normal, Event };
    enum class MissionState { ClearUnacquired, InProgress, ClearGet };  // also their order in lists

    int MissionId = 0;
    SelectTab MissionType = SelectTab::Daily;
    MissionState State = MissionState::InProgress;
    std::string MissionName, MissionDescriptionText;
    int MissionProgress = 0, MaxMissionProgress = 0;
    std::optional<DateTime> End;
    List<RewardData> Rewards;

    float Share() const;           // of the way
    std::string TimeText() const;  // until its end: hours and minutes on the last day, the date before
    // Whether the reward has come, also when the mission isn't listed any more.
    bool IsReceived(const MessageGetUserMissions::MessageReceiveData& reply) const;

    // Those that are open to the player: some follow others, whose rewards must have been received.
    static std::vector<MissionItemData> CreateDisplayList(
        const MessageGetUserMissions::MessageReceiveData& reply);
    static std::vector<MissionItemData> InTab(const std::vector<MissionItemData>& all, SelectTab tab);
    static int Receivable(const std::vector<MissionItemData>& all, SelectTab tab);
};

}  // namespace game
