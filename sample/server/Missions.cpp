#include "sample/server/Missions.h"

#include <algorithm>

namespace sample {

using namespace game;

namespace {

enum MissionMode { Normal = 1, Daily = 2, Event = 3 };
enum MissionState { InProgress = 0, Achieved = 1, Received = 2 };  // Received: the club has the rewards
enum Span { Always = 0, Day = 1, Week = 7 };  // restart interval of a mission in days; 0: never

constexpr int Item = ObjectType::Item, Footballer = ObjectType::Footballer;

// clang-format off
// `count`: how often the event must happen. `requiredMission`: the mission that must be completed first, or 0.
constexpr struct Mission {
    int id, mode; Span span; MissionEvent event; int count, requiredMission;
    struct { int type, id, count; } rewards[4];
} missions[] = {
    // The id of the first mission must stay 1, because the tutorial refers to it.
    {  1, Normal, Always, MissionEvent::Recruit,        1,  0, {{Item, ItemId::Coins, 50}, {Item, ItemId::Ticket, 1}}},
    {  2, Normal, Always, MissionEvent::SaveTeam,       1,  0, {{Item, ItemId::Cash, 1000}}},
    {  3, Normal, Always, MissionEvent::Train,          1,  0, {{Item, ItemId::Cash, 2000}}},
    {  4, Normal, Always, MissionEvent::PlayMatch,     10,  0, {{Item, ItemId::Drink, 5}}},
    {  5, Normal, Always, MissionEvent::WinMatch,      10,  0, {{Item, ItemId::Coins, 30}, {Item, ItemId::Ticket, 1}, {Item, ItemId::Cash, 2000}}},
    {  6, Normal, Always, MissionEvent::WinMatch,      50,  5, {{Footballer, 10411, 1}, {Item, ItemId::GoldenTicket, 1}, {Item, ItemId::Cash, 5000}}},
    {  7, Normal, Always, MissionEvent::AddFriend,      1,  0, {{Item, ItemId::Cash, 3000}}},
    {  8, Normal, Always, MissionEvent::Login,          7,  0, {{Item, ItemId::Coins, 20}}},
    {  9, Normal, Always, MissionEvent::Recruit,       10,  1, {{Item, ItemId::Ticket, 2}, {Item, ItemId::Coins, 30}}},
    { 10, Normal, Always, MissionEvent::Train,         20,  3, {{Item, ItemId::LamplighterBoots, 1}, {Item, ItemId::Cash, 5000}}},
    { 11, Normal, Always, MissionEvent::PlayMatch,     50,  4, {{Item, ItemId::Coins, 50}, {Item, ItemId::Drink, 10}, {Item, ItemId::PhysioKit, 3}, {Item, ItemId::CaptainsTalk, 1}}},
    { 12, Normal, Always, MissionEvent::AddFriend,      5,  7, {{Item, ItemId::GoldenTicket, 1}, {Item, ItemId::Coins, 20}}},
    { 13, Normal, Always, MissionEvent::Login,         30,  8, {{Item, ItemId::Coins, 100}}},
    { 14, Normal, Always, MissionEvent::WinMatch,     200,  6, {{Item, ItemId::GoldenTicket, 2}, {Item, ItemId::Coins, 100}}},
    { 15, Normal, Always, MissionEvent::PlayMatch,    300, 11, {{Item, ItemId::Coins, 100}, {Item, ItemId::GoldenDrink, 5}, {Item, ItemId::EnergyPack, 2}}},
    { 16, Normal, Always, MissionEvent::Train,        100, 10, {{Item, ItemId::TideBoots, 1}, {Item, ItemId::Cash, 20000}}},
    { 17, Normal, Always, MissionEvent::Login,        100, 13, {{Item, ItemId::GoldenTicket, 3}, {Item, ItemId::Coins, 200}}},
    {101, Daily,  Day,    MissionEvent::Login,          1,  0, {{Item, ItemId::Cash, 500}}},
    {102, Daily,  Day,    MissionEvent::PlayMatch,      3,  0, {{Item, ItemId::Drink, 1}, {Item, ItemId::Cash, 500}}},
    {103, Daily,  Day,    MissionEvent::SpendVitality, 30,  0, {{Item, ItemId::EnergyBar, 1}}},
    {104, Daily,  Day,    MissionEvent::WinMatch,       1,  0, {{Item, ItemId::Cash, 500}}},
    {105, Daily,  Day,    MissionEvent::Train,          3,  0, {{Item, ItemId::Drink, 2}}},
    {106, Daily,  Day,    MissionEvent::Recruit,        1,  0, {{Item, ItemId::TeamTalk, 1}}},
    {201, Event,  Week,   MissionEvent::WinMatch,       5,  0, {{Item, ItemId::NightTicket, 1}}},
    {202, Event,  Week,   MissionEvent::PlayMatch,     10,  0, {{Item, ItemId::Coins, 40}, {Item, ItemId::Drink, 5}, {Item, ItemId::EnergyPack, 1}}},
    {203, Event,  Day,    MissionEvent::WinMatch,       3,  0, {{Item, ItemId::NightTicket, 1}, {Item, ItemId::Cash, 3000}}},
};
// clang-format on

const Mission* FindMission(int id) {
    auto found = std::ranges::find(missions, id, &Mission::id);
    return found == std::end(missions) ? nullptr : found;
}

// Returns the club's progress in a mission. `records` is one of the club's two lists: `missions` for missions
// that never restart, and `daily_missions` for all others. Adds a record if there is none.
template <class Progress>
Progress& ProgressOf(List<Progress>& records, int userId, int missionId) {
    for (auto& record : records)
        if (record->mission_id == missionId) return *record;
    auto record = std::make_shared<Progress>();
    record->user_id = userId;
    record->mission_id = missionId;
    records.push_back(record);
    return *record;
}

int& StateOf(Club& club, const Mission& mission) {
    if (mission.span == Always) return ProgressOf(club.missions, club.Id(), mission.id).state;
    return ProgressOf(club.daily_missions, club.Id(), mission.id).state;
}

std::int64_t StartOf(Span span, std::int64_t now) {
    return span == Week ? StartOfWeek(now) : StartOfDay(now);
}
std::int64_t EndOf(Span span, std::int64_t now) { return span == Week ? EndOfWeek(now) : EndOfDay(now); }

// Return how many of the required events the club has achieved.
int& CountOf(UserMission& progress) { return progress.conditional_count; }
int& CountOf(UserDailyMission& progress) { return progress.progress_count; }

// Adds `count` events to the progress in a mission.
template <class Progress>
void AddProgress(const Mission& mission, Progress& progress, int count, std::int64_t now) {
    if (progress.state != InProgress) return;
    CountOf(progress) = std::min(CountOf(progress) + count, mission.count);
    if (CountOf(progress) < mission.count) return;
    progress.state = Achieved;
    progress.last_achieved_dt = FormatDate(now);
}

std::shared_ptr<MissionData> MakeMissionRecord(const Mission& mission, std::int64_t now) {
    auto record = std::make_shared<MissionData>();
    record->id = mission.id;
    record->mode = mission.mode;
    record->achieved_count = mission.count;
    record->required_mission_id = mission.requiredMission;
    record->name_tk = "MISSION_NAME_" + std::to_string(mission.id);
    record->description_tk = "MISSION_DESCRIPTION_" + std::to_string(mission.id);
    record->reason_tk = "PRESENT_REASON_MISSION";
    record->icon_name = "icon/item/trophy";

    record->start_dt = "2020-01-01 00:00:00";
    if (mission.span != Always) {
        record->start_dt = FormatDate(StartOf(mission.span, now));
        record->end_dt = FormatDate(EndOf(mission.span, now));
    }

    for (const auto& reward : mission.rewards) {
        if (!reward.count) continue;
        auto rewardRecord = std::make_shared<RewardData>();
        rewardRecord->obj_type = reward.type;
        rewardRecord->obj_id = reward.id;
        rewardRecord->obj_num = reward.count;
        record->rewards.push_back(rewardRecord);
    }
    return record;
}

// Converts the progress in an event mission to the record type of normal missions.
std::shared_ptr<UserMission> AsUserMission(const UserDailyMission& progress) {
    auto record = std::make_shared<UserMission>();
    record->user_id = progress.user_id;
    record->mission_id = progress.mission_id;
    record->state = progress.state;
    record->conditional_count = progress.progress_count;
    record->last_achieved_dt = progress.last_achieved_dt;
    return record;
}

// Adds the record of a mission that never restarts if the club has none. Clubs from older versions lack the
// latest missions. These begin with the progress in the required mission, which has counted the same events.
void AddRecord(Club& club, const Mission& mission) {
    int& count = CountOf(ProgressOf(club.missions, club.Id(), mission.id));
    if (!mission.requiredMission) return;
    count = std::max(count, CountOf(ProgressOf(club.missions, club.Id(), mission.requiredMission)));
}

// Resets the missions whose day or week is over, and adds the records of missions that the club doesn't have
// yet.
void RestartMissions(Club& club, std::int64_t now) {
    for (const Mission& mission : missions) {
        if (mission.span == Always) {
            AddRecord(club, mission);
            continue;
        }

        UserDailyMission& progress = ProgressOf(club.daily_missions, club.Id(), mission.id);
        const std::int64_t start = StartOf(mission.span, now);
        const bool hasStarted = IsSamePeriod(ParseDate(progress.mission_dt), start);
        if (hasStarted) continue;

        progress = UserDailyMission();
        progress.user_id = club.Id();
        progress.mission_id = mission.id;
        progress.mission_dt = FormatDate(start);
    }
}

}  // namespace

// Returns all missions and the club's progress. The client expects the progress of event missions in
// `user_mission`, together with that of normal missions.
MessageGetUserMissions::MessageReceiveData MissionsOf(Club& club, std::int64_t now) {
    RestartMissions(club, now);
    MessageGetUserMissions::MessageReceiveData reply;
    reply.mission_data = Empty;
    reply.user_daily_mission = Empty;
    reply.user_mission = club.missions;

    for (const Mission& mission : missions) {
        reply.mission_data.push_back(MakeMissionRecord(mission, now));
        if (mission.span == Always) continue;

        const UserDailyMission& progress = ProgressOf(club.daily_missions, club.Id(), mission.id);
        if (mission.mode == Daily)
            reply.user_daily_mission.push_back(Clone(progress));
        else
            reply.user_mission.push_back(AsUserMission(progress));
    }
    return reply;
}

// Counts an event that happened at the time `now`. Past matches are counted late, when they are simulated.
// This must not reset the missions of the current day.
void AddMissionProgress(Club& club, MissionEvent event, std::int64_t now, int count) {
    const std::string date = FormatDate(now);
    const bool isLate = std::ranges::any_of(
        club.daily_missions, [&](const auto& progress) { return std::string(progress->mission_dt) > date; });
    if (!isLate) RestartMissions(club, now);

    for (const Mission& mission : missions) {
        if (mission.event != event) continue;
        if (mission.span == Always) {
            AddProgress(mission, ProgressOf(club.missions, club.Id(), mission.id), count, now);
            continue;
        }
        UserDailyMission& progress = ProgressOf(club.daily_missions, club.Id(), mission.id);
        if (IsSamePeriod(ParseDate(progress.mission_dt), StartOf(mission.span, now)))
            AddProgress(mission, progress, count, now);
    }
}

void AddDailyLogin(Club& club, std::int64_t now) {
    constexpr int dailyLogin = 101;
    RestartMissions(club, now);
    if (ProgressOf(club.daily_missions, club.Id(), dailyLogin).state == InProgress)
        AddMissionProgress(club, MissionEvent::Login, now);
}

void ReceiveRewards(Club& club, const List<int>& missionIds, std::int64_t now) {
    RestartMissions(club, now);
    for (int id : missionIds) {
        const Mission* mission = FindMission(id);
        if (!mission || StateOf(club, *mission) != Achieved) continue;
        StateOf(club, *mission) = Received;
        for (const auto& reward : mission->rewards)
            if (reward.count)
                club.AddPresent(reward.type, reward.id, reward.count, "PRESENT_REASON_MISSION", now);
    }
}

void FinishFirstMissions(Club& club, std::int64_t now) {
    const std::pair<MissionEvent, int> pastEvents[] = {
        {MissionEvent::Recruit, static_cast<int>(club.drawn.size())},
        {MissionEvent::SaveTeam, 9},
        {MissionEvent::Train, 14},
        {MissionEvent::PlayMatch, 96},
        {MissionEvent::WinMatch, 58},
        {MissionEvent::AddFriend, 3},
        {MissionEvent::Login, 41}};
    static constexpr int missionsWithReceivedRewards[] = {1, 2, 3, 4, 7, 8};

    for (const Mission& mission : missions) {
        if (mission.span != Always) continue;
        UserMission& progress = ProgressOf(club.missions, club.Id(), mission.id);
        for (const auto& [event, count] : pastEvents)
            if (event == mission.event) AddProgress(mission, progress, count, now - 20 * secondsPerDay);
    }
    for (int id : missionsWithReceivedRewards) ProgressOf(club.missions, club.Id(), id).state = Received;
}

}  // namespace sample
