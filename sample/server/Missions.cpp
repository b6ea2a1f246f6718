#include "sample/server/Missions.h"

#include <algorithm>

namespace sample {

using namespace game;

namespace {

enum Mode { Normal = 1, Daily = 2, Event = 3 };
enum State { InProgress = 0, Achieved = 1, Received = 2 };

// clang-format off
constexpr struct Mission {
    int id, mode; Deed deed; int count, required;
    struct { int type, id, count; } rewards[2];
} missions[] = {
    {  1, Normal, Deed::Recruit,        1,  0, {{1, ItemId::Coins,  50}, {1, ItemId::Ticket, 1}}},  // tutorials ask for its number
    {  2, Normal, Deed::SaveTeam,       1,  0, {{1, ItemId::Cash, 1000}}},
    {  3, Normal, Deed::Train,          1,  0, {{1, ItemId::Cash, 2000}}},
    {  4, Normal, Deed::PlayMatch,     10,  0, {{1, ItemId::Drink,   5}}},
    {  5, Normal, Deed::WinMatch,      10,  0, {{1, ItemId::Coins,  30}, {1, ItemId::Ticket, 1}}},
    {  6, Normal, Deed::WinMatch,      50,  5, {{2, 10291,           1}, {1, 4002,           1}}},
    {  7, Normal, Deed::AddFriend,      1,  0, {{1, ItemId::Cash, 3000}}},
    {  8, Normal, Deed::Login,          7,  0, {{1, ItemId::Coins,  20}}},
    {101, Daily,  Deed::Login,          1,  0, {{1, ItemId::Cash,  500}}},
    {102, Daily,  Deed::PlayMatch,      3,  0, {{1, ItemId::Drink,   1}, {1, ItemId::Cash,  500}}},
    {103, Daily,  Deed::SpendVitality, 30,  0, {{1, 9001,            1}}},
    {201, Event,  Deed::WinMatch,       5,  0, {{1, 4003,            1}}},
};
// clang-format on

const Mission* FindMission(int id) {
    auto found = std::ranges::find(missions, id, &Mission::id);
    return found == std::end(missions) ? nullptr : found;
}

template <class T>
T& ProgressOf(List<T>& list, int userId, int missionId) {
    for (auto& entry : list)
        if (entry->mission_id == missionId) return *entry;
    auto entry = std::make_shared<T>();
    entry->user_id = userId, entry->mission_id = missionId;
    list.push_back(entry);
    return *entry;
}

std::string Day(std::int64_t now) { return DateText(now).substr(0, 10) + " 00:00:00"; }

void Count(const Mission& mission, int& progress, int& state, Text& achieved, int count, std::int64_t now) {
    if (state != InProgress) return;
    progress = std::min(progress + count, mission.count);
    if (progress < mission.count) return;
    state = Achieved;
    achieved = DateText(now);
}

}  // namespace

const List<MissionData>& AllMissions() {
    static const List<MissionData> all = [] {
        List<MissionData> result;
        for (const Mission& mission : missions) {
            auto data = std::make_shared<MissionData>();
            data->id = mission.id, data->mode = mission.mode;
            data->achieved_count = mission.count, data->required_mission_id = mission.required;
            data->name_tk = "MISSION_NAME_" + std::to_string(mission.id);
            data->description_tk = "MISSION_DESCRIPTION_" + std::to_string(mission.id);
            data->reason_tk = "PRESENT_REASON_MISSION";
            data->icon_name = "icon/item/trophy";
            data->start_dt = "2020-01-01 00:00:00";
            if (mission.mode == Event) data->end_dt = "2036-12-31 23:59:59";
            for (const auto& reward : mission.rewards) {
                if (!reward.count) continue;
                auto line = std::make_shared<RewardData>();
                line->obj_type = reward.type, line->obj_id = reward.id, line->obj_num = reward.count;
                data->rewards.push_back(line);
            }
            result.push_back(data);
        }
        return result;
    }();
    return all;
}

void StartMissionDay(Club& club, std::int64_t now) {
    for (const Mission& mission : missions) {
        if (mission.mode != Daily) {
            ProgressOf(club.missions, club.Id(), mission.id);
            continue;
        }
        UserDailyMission& daily = ProgressOf(club.daily_missions, club.Id(), mission.id);
        if (daily.mission_dt == Day(now)) continue;
        daily = UserDailyMission();
        daily.user_id = club.Id(), daily.mission_id = mission.id;
        daily.mission_dt = Day(now);
    }
}

void CountDeed(Club& club, Deed deed, std::int64_t now, int count) {
    StartMissionDay(club, now);
    for (const Mission& mission : missions) {
        if (mission.deed != deed) continue;
        if (mission.mode == Daily) {
            UserDailyMission& daily = ProgressOf(club.daily_missions, club.Id(), mission.id);
            Count(mission, daily.progress_count, daily.state, daily.last_achieved_dt, count, now);
        } else {
            UserMission& progress = ProgressOf(club.missions, club.Id(), mission.id);
            Count(mission, progress.conditional_count, progress.state, progress.last_achieved_dt, count, now);
        }
    }
}

void ReceiveRewards(Club& club, const List<int>& missionIds, std::int64_t now) {
    StartMissionDay(club, now);
    for (int id : missionIds) {
        const Mission* mission = FindMission(id);
        if (!mission) continue;
        int& state = mission->mode == Daily ? ProgressOf(club.daily_missions, club.Id(), id).state
                                            : ProgressOf(club.missions, club.Id(), id).state;
        if (state != Achieved) continue;
        state = Received;
        for (const auto& reward : mission->rewards)
            if (reward.count)
                club.AddPresent(reward.type, reward.id, reward.count, "PRESENT_REASON_MISSION", now);
    }
}

void FinishFirstMissions(Club& club, std::int64_t now) {
    for (int id : {1, 2, 3, 4}) {
        UserMission& mission = ProgressOf(club.missions, club.Id(), id);
        mission.conditional_count = FindMission(id)->count;
        mission.state = Received;
        mission.last_achieved_dt = DateText(now - 86400 * 20);
    }
    CountDeed(club, Deed::WinMatch, now, 10);
}

}  // namespace sample
