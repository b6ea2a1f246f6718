/*
 * Turns the server's mission reply into the entries of the mission screen. CreateDisplayList joins
 * each available mission with the player's progress, which ProgressOf looks up in the reply.
 * FilterByTab and CountReceivable then work on the finished list, and the other methods derive the
 * gauge value and the time text from a single entry. An entry is a snapshot, so IsReceived takes a
 * reply as its argument to check the current state.
 */
#include "game/home/missions/MissionItemData.h"

#include <algorithm>

#include "game/core/Debug.h"
#include "game/core/Format.h"
#include "game/core/TextManager.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

// These values are compared with plain integers from the reply, so they must not be renumbered.
enum Mode { Normal = 1, Daily = 2, Event = 3 };
enum ReceiveMissionState { InProgress = 0, ClearUnacquired = 1, ClearGet = 2 };

struct Progress {
    int state = InProgress, count = 0;
};

using Reply = MessageGetUserMissions::MessageReceiveData;

// Daily missions have their own list and counter field, while the other modes share user_mission.
// A mission without a record counts as in progress with a count of 0.
Progress ProgressOf(const Reply& reply, int mode, int missionId) {
    if (mode == Daily) {
        for (const auto& mission : reply.user_daily_mission)
            if (mission->mission_id == missionId) return {mission->state, mission->progress_count};
    } else {
        for (const auto& mission : reply.user_mission)
            if (mission->mission_id == missionId) return {mission->state, mission->conditional_count};
    }
    return {};
}

// A mission with an unknown mode is never available. The required mission is looked up with the
// mode of the mission itself, so a daily mission can only depend on another daily one. Completing
// the required mission isn't enough while its state is still ClearUnacquired.
bool IsAvailable(const MissionData& mission, const Reply& reply) {
    if (mission.mode < Normal || mission.mode > Event) return false;
    if (mission.required_mission_id == 0) return true;
    return ProgressOf(reply, mission.mode, mission.required_mission_id).state == ClearGet;
}

MissionItemData::SelectTab TabFor(int mode) {
    if (mode == Daily) return MissionItemData::SelectTab::Daily;
    return mode == Normal ? MissionItemData::SelectTab::Normal : MissionItemData::SelectTab::Event;
}

// A cast would give wrong results, because MissionState is in display order: ClearUnacquired is 1
// in the reply but 0 there. Unknown values count as in progress.
MissionItemData::MissionState ConvertState(int state) {
    if (state == ClearUnacquired) return MissionItemData::MissionState::ClearUnacquired;
    return state == ClearGet ? MissionItemData::MissionState::ClearGet
                             : MissionItemData::MissionState::InProgress;
}

}  // namespace

float MissionItemData::ProgressRatio() const {
    // Without a positive maximum the gauge is full, which also avoids a division by zero.
    // Otherwise, 3 of 5 gives 0.6, and 7 of 5 is limited to 1.
    if (MaxMissionProgress <= 0) return 1;
    return std::clamp(static_cast<float>(MissionProgress) / static_cast<float>(MaxMissionProgress), 0.0f,
                      1.0f);
}

bool MissionItemData::IsEndingSoon() const {
    using enum MenuUtility::ExpirationStatus;
    return End && MenuUtility::GetRemainingTimeStatus(*End, MenuUtility::CurrentTime()) == Soon;
}

std::string MissionItemData::TimeText() const {
    if (!End) return "";
    if (!IsEndingSoon()) return End->ToString(TextOf("COMMON_DATETIME_MDHM"));
    // Rounds down to whole minutes: 3930 seconds are 65 minutes, displayed as 1:05.
    const int minutes = static_cast<int>((*End - MenuUtility::CurrentTime()) / 60);
    return Format("{0}:{1:00}", minutes / 60, minutes % 60);
}

bool MissionItemData::IsReceived(const MessageGetUserMissions::MessageReceiveData& reply) const {
    // The progress of event missions is in the same list as that of permanent ones.
    const int mode = MissionType == SelectTab::Daily ? Daily : Normal;
    return ProgressOf(reply, mode, MissionId).state == ClearGet;
}

std::vector<MissionItemData> MissionItemData::CreateDisplayList(
    const MessageGetUserMissions::MessageReceiveData& reply) {
    std::vector<MissionItemData> items;
    for (const auto& mission : reply.mission_data) {
        if (!IsAvailable(*mission, reply)) continue;
        // A mission without reward data is logged and left out, and the rest of the list is still
        // built.
        if (!mission->rewards.HasValue()) {
            Debug::LogError("Recive reward data not found.");
            continue;
        }

        const Progress progress = ProgressOf(reply, mission->mode, mission->id);
        MissionItemData item;
        item.MissionId = mission->id;
        item.MissionType = TabFor(mission->mode);
        item.State = ConvertState(progress.state);
        item.MissionName = TextOf(mission->name_tk);
        item.MissionDescriptionText = TextOf(mission->description_tk);
        item.MissionProgress = progress.count;
        item.MaxMissionProgress = mission->achieved_count;
        item.Rewards = mission->rewards;
        item.End = MenuUtility::ConvertServerTimeToClientTime(mission->end_dt);
        items.push_back(std::move(item));
    }
    return items;
}

std::vector<MissionItemData> MissionItemData::FilterByTab(const std::vector<MissionItemData>& all,
                                                          SelectTab tab) {
    std::vector<MissionItemData> missions;
    for (const auto& mission : all)
        if (mission.MissionType == tab) missions.push_back(mission);
    // Relies on the order of the MissionState enumerators, then on the lower id. Missions 2
    // (ClearGet), 4 (InProgress) and 9 (ClearUnacquired) are listed as 9, 4, 2.
    std::ranges::stable_sort(missions, {},
                             [](const auto& mission) { return std::pair(mission.State, mission.MissionId); });
    return missions;
}

int MissionItemData::CountReceivable(const std::vector<MissionItemData>& all, SelectTab tab) {
    return static_cast<int>(std::ranges::count_if(all, [tab](const auto& mission) {
        return mission.MissionType == tab && mission.State == MissionState::ClearUnacquired;
    }));
}

}  // namespace game
