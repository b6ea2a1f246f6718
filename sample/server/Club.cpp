/*
 * Implements the state of a club, from its footballers, teams and items to its currencies and
 * presents, and the rules for changing it. Replies can share these records, so methods such as
 * AddItem, Pay and SpendStamina put a changed copy in place of the old record. Goods arrive
 * through Give, or through Deliver, which moves whatever doesn't fit into the present box. No
 * timer restores vitality and stamina. Instead, RecoverVitality and RecoverStamina work out from a
 * stored time how many points are due, so they have to run before the values are used.
 */
#include "sample/server/Club.h"

#include <algorithm>
#include <limits>

#include "game/core/GameDefinition.h"
#include "game/masterdata/competition/ClubDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerGridPositionType.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerPrmupDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/match/TeamTacticDatabase.h"
#include "sample/server/MatchReview.h"

namespace sample {

using namespace game;

namespace {

constexpr int defaultFormation = 1;  // id in the table m_formation
constexpr int staminaPerMatch = 40;
// Seconds until a footballer recovers one point of stamina.
constexpr std::int64_t staminaRecoveryInterval = 20 * 60;

// Returns null if no entry has this id. The id is that of the record, not of the card or item that
// it refers to.
template <class T>
std::shared_ptr<T> FindById(const List<T>& list, int id) {
    auto found = std::ranges::find_if(list, [id](const auto& entry) { return entry->id == id; });
    return found == list.end() ? nullptr : *found;
}

// Replaces a record with a copy, which can then be changed. A reply can still refer to the old record.
template <class T>
std::shared_ptr<T> ReplaceWithCopy(std::shared_ptr<T>& record) {
    // `record` refers to the club's own pointer, so the assignment puts the copy into the club.
    // Changes through the returned pointer therefore apply to the club, too.
    record = Clone(*record);
    return record;
}

// Does the same for the footballer with this id. Returns null if there is none.
std::shared_ptr<UserFootballer> ReplaceWithCopy(List<UserFootballer>& footballers, int id) {
    // The loop variable must be a reference. With a copy of the pointer, the list would keep the
    // old record and the change would be lost.
    for (auto& footballer : footballers)
        if (footballer->id == id) return ReplaceWithCopy(footballer);
    return nullptr;
}

// Returns the number of limit breaks that a footballer needs to reach `level`.
int RequiredLimitBreaks(const FootballerMaster& card, int level) {
    // Tries one limit break after the other until the level cap is high enough. If the caps were
    // 40, 50 and 60, level 55 would need 2 limit breaks. The count stops at the maximum even if
    // the level is higher still.
    int count = 0;
    while (count < GameDefinition::Specification::LimitBreakMaxCount &&
           level > FootballerRarityDatabase::GetCurrentLimitBreakLevel(card.RarityId, count))
        ++count;
    return count;
}

// Records that the player hasn't assigned any bonus points to the footballer's abilities.
void ClearAssignedPoints(UserFootballer& footballer) {
    using F = UserFootballer;
    for (auto points : {&F::pas_point, &F::dri_point, &F::sho_point, &F::cut_point, &F::tkl_point,
                        &F::blk_point, &F::sav_point, &F::rsh_point, &F::fed_point, &F::sep_point,
                        &F::vsn_point, &F::men_point, &F::jdg_point, &F::rea_point})
        footballer.*points = 0;
}

}  // namespace

// An unknown item doesn't cause an error, but gets the type of a default ItemMaster.
ItemType TypeOf(int itemId) {
    return static_cast<ItemType>(ItemDatabase::TryGet(itemId).value_or(ItemMaster()).ItemType);
}

// Recalculates the base abilities from the card and the footballer's current level, so it has to
// be called again whenever the level changes. `percent` weakens or strengthens the result.
void SetAbilities(UserFootballer& footballer, int percent) {
    using F = UserFootballer;
    using enum FootballerAbilityType;
    static constexpr std::pair<std::optional<int> F::*, FootballerAbilityType> abilities[] = {
        {&F::pas_base, Pas}, {&F::dri_base, Dri}, {&F::sho_base, Sho}, {&F::cut_base, Cut},
        {&F::tkl_base, Tkl}, {&F::blk_base, Blk}, {&F::sav_base, Sav}, {&F::rsh_base, Rsh},
        {&F::sep_base, Set}, {&F::vsn_base, Vsn}, {&F::men_base, Men}, {&F::jdg_base, Jdg},
        {&F::rea_base, Rea}};

    const FootballerMaster card = FootballerDatabase::Get(footballer.footballer_id);
    // The result is stored as a whole number, without its fraction. An ability of 57 at 90 percent
    // becomes 51.
    for (auto [field, type] : abilities)
        footballer.*field =
            FootballerDatabaseExtension::GetAbility(card, footballer.level, type) * percent / 100;
    // This ability comes straight from the card's ability record, so neither the level nor
    // `percent` affects it.
    footballer.fed_base = FootballerAbilityDatabase::Get(card.AbilityId).Fed;
}

// Raises the footballer's experience, and as a result possibly its level, bonus points and
// abilities. It changes the given record itself and makes no copy.
void AddExperience(UserFootballer& footballer, int exp) {
    const FootballerMaster card = FootballerDatabase::Get(footballer.footballer_id);
    const int levelGroup = FootballerDatabaseExtension::GetLevelGroupID(card);
    // The limit breaks determine the highest level that the footballer can reach. A missing number
    // counts as none.
    const int levelCap = FootballerRarityDatabase::GetCurrentLimitBreakLevel(
        card.RarityId, footballer.limit_break_num.value_or(0));
    auto requiredExp = [levelGroup](int level) {
        return FootballerLevelDatabase::GetLevelExp(levelGroup, level);
    };

    const int oldLevel = footballer.level;
    footballer.exp += exp;
    // Experience is a running total that isn't reduced by a new level, so a large amount can raise
    // several levels at once.
    while (footballer.level < levelCap && footballer.exp >= requiredExp(footballer.level + 1))
        footballer.level++;
    // Discards the surplus at the level cap. Otherwise, it would pile up and be turned into levels
    // right after the next limit break.
    if (footballer.level == levelCap) footballer.exp = std::min(footballer.exp, requiredExp(levelCap));

    // Each level earns the footballer `FreePt` hundredths of a point. `bonus_point` has the same unit, but
    // only increases by whole points.
    const int bonusPerLevel = FootballerPrmupDatabase::Get(card.PrmUpId).FreePt;
    // Subtracts rounded totals instead of rounding each level's share, so no fractions are lost.
    // With `FreePt` 150, going from level 2 to 3 earns 4 - 3 = 1 point, and from 3 to 4 earns 6 -
    // 4 = 2 points.
    const int earnedPoints = footballer.level * bonusPerLevel / 100 - oldLevel * bonusPerLevel / 100;
    footballer.bonus_point = footballer.bonus_point.value_or(0) + earnedPoints * 100;
    SetAbilities(footballer);
}

// Copies the line-up, captain, formation and tactic. The target keeps the rest, such as its id,
// type and name, so it remains the same team with a different line-up.
void CopyTeam(const MatchTeam& from, UserTeam& to) {
    for (int slot = 0; slot < TeamMembers::SlotCount; slot++) to.FootballerId(slot) = from.FootballerId(slot);
    for (int slot = 0; slot < TeamMembers::FieldSlotCount; slot++) to.Cell(slot) = from.Cell(slot);
    to.user_footballer_captain_id = from.user_footballer_captain_id;
    to.formation_id = from.formation_id;
    to.tactic_id = from.tactic_id;
}

// Creates a club at level 1 with full vitality that owns the emblem and uniform it wears. It has
// no footballers or teams yet. Those are added with AddFootballer and AddTeams.
std::shared_ptr<Club> Club::Create(int id, const std::string& gameId, const std::string& name, int emblem,
                                   int uniform, std::int64_t now) {
    auto club = std::make_shared<Club>();

    UserData& user = *club->user;
    user.id = id;
    user.id_game = gameId;
    user.name = name;
    user.max_friend_count = 50;
    user.max_footballer_count = 100;
    user.base_emblem_id = user.equip_emblem_id = emblem;
    user.base_uniform_id = user.equip_uniform_id = uniform;
    user.last_login_dt = FormatDate(now);

    club->point->id = club->point->user_id = id;
    // Vitality starts out full, so the time from which its recovery is counted is the moment of
    // creation.
    club->vitality_time = now;
    club->SetLevel(1);

    // AddItem marks what it adds with NewFlag::After, which is undone for the initial equipment.
    // The returned item is used without a check, so the emblem and uniform must not be currencies,
    // for which AddItem returns null.
    club->AddItem(emblem, 1)->new_flag = UserItem::NewFlag::Before;
    club->AddItem(uniform, 1)->new_flag = UserItem::NewFlag::Before;
    return club;
}

// Paid and free coins count as one balance. An item that the club has never had counts as 0.
int Club::OwnedCount(int itemId) const {
    if (itemId == ItemId::Coins) return point->cash_point_paid + point->cash_point_free;
    if (itemId == ItemId::Cash) return point->game_point;
    auto item = Item(itemId);
    return item ? item->num : 0;
}

// Pays in full or not at all: if it returns false, nothing has changed. A negative count is
// refused, because subtracting it would increase the balance.
bool Club::Pay(int itemId, int count) {
    if (count < 0 || OwnedCount(itemId) < count) return false;

    if (itemId == ItemId::Coins) {
        auto points = ReplaceWithCopy(point);
        // Free coins are used up first. If 50 coins are due and the club has 30 free and 100 paid
        // ones, 0 free and 80 paid coins remain. The check above ensures that the paid coins cover
        // the rest.
        const int freeCoins = std::min(count, points->cash_point_free);
        points->cash_point_free -= freeCoins;
        points->cash_point_paid -= count - freeCoins;
    } else if (itemId == ItemId::Cash) {
        ReplaceWithCopy(point)->game_point -= count;
    } else {
        // An item that is used up stays in the list with a count of 0.
        AddItem(itemId, -count);
    }
    return true;
}

void Club::RecoverVitality(std::int64_t now) {
    // The setting is in minutes. The lower limit of 1 prevents a division by zero.
    const std::int64_t secondsPerPoint =
        std::max(1, ConfigDatabase::GetConfig<int>("VITALITY_RECOVER_MIN")) * 60;
    vitality_time = std::min(vitality_time, now);  // needed if the system clock was turned back
    const std::int64_t recoveredPoints = (now - vitality_time) / secondsPerPoint;

    auto updated = ReplaceWithCopy(point);
    // Vitality can exceed its maximum, for example after AddVitality. Nothing is missing then, and
    // the surplus is kept.
    const int missingPoints = std::max(0, updated->vitality_max - updated->vitality);
    // Once the vitality is full, the time is set to `now`. Otherwise, the time spent at full
    // vitality would count as recovery after the next match.
    if (recoveredPoints >= missingPoints) {
        updated->vitality += missingPoints;
        updated->vitality_recovered_dt = {};
        vitality_time = now;
        return;
    }

    updated->vitality += static_cast<int>(recoveredPoints);
    // Uses the old `vitality_time`, so it must come before the next line. With 300 seconds per
    // point, a stored time of 1000, 5 missing points and `now` at 1700, 2 points are recovered,
    // and the vitality will be full at 2500.
    updated->vitality_recovered_dt = FormatDate(vitality_time + missingPoints * secondsPerPoint);
    // Advances by whole points only. In the same example, the new time is 1600, so the remaining
    // 100 seconds count towards the next point.
    vitality_time += recoveredPoints * secondsPerPoint;
}

bool Club::SpendVitality(int count, std::int64_t now) {
    // Credits the recovered points first. Without this, a player could be refused although enough
    // time has passed.
    RecoverVitality(now);
    if (point->vitality < count) return false;

    ReplaceWithCopy(point)->vitality -= count;
    RecoverVitality(now);  // updates the time when the vitality will be full
    return true;
}

void Club::AddMatchStatistics(const PlayerResults& players) {
    for (const auto& player : players) {
        if (!player->is_participated) continue;
        // Footballers that the club doesn't own, such as those of the opponent, aren't found and
        // are skipped.
        if (auto footballer = ReplaceWithCopy(footballers, player->user_footballer->id)) {
            footballer->match_cnt++;
            footballer->goal_cnt += player->shoot_count;
            footballer->mom_cnt += player->is_mom;
        }
    }
}

void Club::RememberReview(const MatchReview& review) {
    constexpr std::size_t maxCount = 15;  // five matches
    for (const auto& textKey : {review.result_text_key, review.good_text_key, review.bad_text_key}) {
        // A text that is already in the list moves to the end. The list thus has no duplicates and
        // is ordered from the least to the most recently shown text.
        std::erase(read_reviews, textKey);
        read_reviews.push_back(textKey);
    }
    // Drops the texts that were shown longest ago. With 17 entries, the first 2 are removed.
    if (read_reviews.size() > maxCount)
        read_reviews.erase(read_reviews.begin(), read_reviews.end() - maxCount);
}

void Club::SpendStamina(const PlayerResults& players, int tactic) {
    // The tactic changes the cost in steps of 5. With `AddUseStamina` 2, a match costs 50 points
    // instead of 40.
    const int cost = staminaPerMatch + 5 * TeamTacticDatabase::Get(tactic).AddUseStamina;
    for (const auto& player : players) {
        if (!player->is_participated) continue;
        // Stamina never drops below 0, so an exhausted footballer pays less than the full cost.
        // Recovery isn't credited here, so RecoverStamina has to be called up to the kick-off
        // beforehand.
        if (auto footballer = ReplaceWithCopy(footballers, player->user_footballer->id))
            footballer->stamina = std::max(0, footballer->stamina.value_or(0) - cost);
    }
}

void Club::RecoverStamina(std::int64_t now) {
    // A time of 0 means that recovery has never been counted. In this case, and if the clock was
    // turned back, counting starts now and no points are credited.
    if (!stamina_time || stamina_time > now) stamina_time = now;
    const int recoveredPoints = static_cast<int>((now - stamina_time) / staminaRecoveryInterval);
    // Leaves `stamina_time` as it is, so that several calls within 20 minutes still add up to a
    // point.
    if (!recoveredPoints) return;

    // Only whole intervals are used up. After 50 minutes, 2 points are credited, the time advances
    // by 40 minutes, and the other 10 count towards the next point.
    stamina_time += recoveredPoints * staminaRecoveryInterval;
    for (auto& footballer : footballers) {
        // Footballers with full stamina don't need a new copy. All footballers share one time, so
        // it has to advance even if none of them is tired.
        if (footballer->IsStaminaMax()) continue;
        const int stamina = footballer->stamina.value_or(0) + recoveredPoints;
        ReplaceWithCopy(footballer)->stamina = std::min(footballer->GetStaminaMax(), stamina);
    }
}

// The maximum isn't applied, so the bonus is also usable when the vitality is full.
void Club::AddVitality(int count) { ReplaceWithCopy(point)->vitality += count; }

// A new level raises the maximum vitality and refills the vitality.
void Club::AddExperience(int exp) {
    auto updated = ReplaceWithCopy(user);
    const int oldLevel = updated->level;
    updated->exp += exp;
    // The table is first asked whether there is another level, which ends the loop at the highest
    // one. Experience is a running total, so several levels can be gained at once.
    while (ClubDatabase::TryGet(updated->level + 1) &&
           updated->exp >= ClubDatabase::GetLevelExp(updated->level + 1))
        updated->level++;
    if (updated->level == oldLevel) return;

    auto points = ReplaceWithCopy(point);
    points->vitality_max = ClubDatabase::Get(updated->level).VitalityMax;
    // Refills the vitality, but doesn't take away a surplus above the new maximum.
    points->vitality = std::max(points->vitality, points->vitality_max);
    points->vitality_recovered_dt = {};
}

// Sets the experience to the minimum for the level, so that AddExperience continues from a
// matching value. Vitality is set to the level's maximum, even if it was higher.
void Club::SetLevel(int level) {
    user->level = level;
    user->exp = ClubDatabase::GetLevelExp(level);
    point->vitality = point->vitality_max = ClubDatabase::Get(level).VitalityMax;
}

// Adds to a currency or an item, or takes away if `count` is negative. It doesn't check the
// balance, which is up to Pay. Added coins are free ones, and currencies return null because they
// have no item record.
std::shared_ptr<UserItem> Club::AddItem(int itemId, int count) {
    if (itemId == ItemId::Coins) {
        ReplaceWithCopy(point)->cash_point_free += count;
        return nullptr;
    }
    if (itemId == ItemId::Cash) {
        ReplaceWithCopy(point)->game_point += count;
        return nullptr;
    }

    auto found = std::ranges::find_if(items, [&](const auto& item) { return item->item_id == itemId; });
    if (found == items.end()) {
        auto newItem = std::make_shared<UserItem>();
        newItem->user_id = Id();
        newItem->item_id = itemId;
        // Inserting can move the list's contents, so `found` is set to the position of the new
        // entry and is valid in both cases.
        found = items.insert(items.end(), newItem);
    }

    auto item = ReplaceWithCopy(*found);
    item->num += count;
    // Taking items away doesn't mark the rest as new.
    if (count > 0) item->new_flag = UserItem::NewFlag::After;
    return item;
}

// Creates a footballer from a card at any level. Experience and limit breaks are derived from the
// level, so the result looks like a footballer who has been trained up to it. The capacity isn't
// checked.
std::shared_ptr<UserFootballer> Club::AddFootballer(int cardId, int level) {
    const FootballerMaster card = FootballerDatabase::Get(cardId);
    auto footballer = std::make_shared<UserFootballer>();
    footballer->id = NewId();
    footballer->footballer_id = cardId;
    footballer->user_id = Id();
    footballer->level = level;
    footballer->exp =
        FootballerLevelDatabase::GetLevelExp(FootballerDatabaseExtension::GetLevelGroupID(card), level);
    footballer->max_stamina = footballer->stamina = FootballerAbilityDatabase::Get(card.AbilityId).MaxStamina;

    const int limitBreaks = RequiredLimitBreaks(card, level);
    footballer->limit_break_num = limitBreaks;
    footballer->star_num = FootballerRarityDatabase::GetCurrentLimitBreakPts(card.RarityId, limitBreaks);
    footballer->bonus_point = 0;
    footballer->get_dt = FormatDate(Now());
    footballer->new_flag = 1;
    // Reads the card id and the level from the record, so both have to be set before.
    SetAbilities(*footballer);
    ClearAssignedPoints(*footballer);

    footballers.push_back(footballer);
    // The history contains each card once, no matter how many footballers the club gets from it.
    if (std::ranges::find(history, cardId) == history.end()) history.push_back(cardId);
    return footballer;
}

// Hands over goods without checking for free space, which Deliver does first. Everything that
// isn't a footballer is treated as an item, including currencies.
void Club::Give(int objectType, int objectId, int count) {
    if (objectType == ObjectType::Footballer)
        for (int i = 0; i < count; i++) AddFootballer(objectId);
    else
        AddItem(objectId, count);
}

// The result can be negative if the club already has more than the limit, so callers have to allow
// for that.
int Club::FreeCapacity(int objectType, int objectId) const {
    constexpr int maxItemCount = 9999;
    if (objectType == ObjectType::Footballer)
        return user->max_footballer_count - static_cast<int>(footballers.size());
    if (IsCurrency(objectId)) return std::numeric_limits<int>::max();
    return maxItemCount - OwnedCount(objectId);
}

std::shared_ptr<UserPresent> Club::Deliver(int objectType, int objectId, int count, std::string_view reason,
                                           std::int64_t now) {
    // Limits the count to the free space, and treats negative space as none. With space for 3 of 5
    // footballers, 3 join the club and 2 go into the present box.
    const int deliveredCount = std::clamp(FreeCapacity(objectType, objectId), 0, count);
    if (deliveredCount > 0) Give(objectType, objectId, deliveredCount);
    // Null tells the caller that everything has been handed over and no present was needed.
    if (deliveredCount == count) return nullptr;
    return AddPresent(objectType, objectId, count - deliveredCount, reason, now);
}

std::shared_ptr<UserPresent> Club::AddPresent(int objectType, int objectId, int count,
                                              std::string_view reason, std::int64_t now, int daysValid) {
    auto present = std::make_shared<UserPresent>();
    present->id = NewId();
    present->user_id = Id();
    present->obj_type = static_cast<UserPresent::ObjType>(objectType);
    present->obj_id = objectId;
    present->obj_count = count;
    present->user_id_from = std::nullopt;
    present->reason_tk = reason;
    present->state = UserPresent::PresentState::Unopened;
    present->create_dt = FormatDate(now);
    present->expire_date_state = UserPresent::ExpireDateState::NotExpire;
    // 0 days means that the present never expires.
    if (daysValid) {
        present->expire_date_state = UserPresent::ExpireDateState::Expire;
        // The client only displays the date, so the present must not expire in the middle of the day.
        present->expire_dt = FormatDate(EndOfDay(now + daysValid * secondsPerDay));
    }
    presents.push_back(present);
    return present;
}

std::shared_ptr<UserFootballer> Club::Footballer(int id) const { return FindById(footballers, id); }
std::shared_ptr<UserTeam> Club::Team(int id) const { return FindById(teams, id); }
// Searches by the id of the item in the master data. FindById would compare the id of the record
// instead.
std::shared_ptr<UserItem> Club::Item(int itemId) const {
    auto found = std::ranges::find_if(items, [itemId](const auto& item) { return item->item_id == itemId; });
    return found == items.end() ? nullptr : *found;
}

std::shared_ptr<UserTeam> Club::Team(TeamType type, int setId) const {
    auto found = std::ranges::find_if(teams, [=](const auto& team) {
        return team->team_type == static_cast<int>(type) && team->team_set_id == setId;
    });
    return found == teams.end() ? nullptr : *found;
}

// Returns the team marked as current, or the first one of this type if none is marked. If several
// are marked, the last one is used. Null means that there is no team of this type.
std::shared_ptr<UserTeam> Club::CurrentTeam(TeamType type) const {
    std::shared_ptr<UserTeam> current;
    for (const auto& team : teams)
        if (team->team_type == static_cast<int>(type) && (!current || team->current_flag)) current = team;
    return current;
}

List<UserFootballer> Club::FootballersOf(const UserTeam& team) const {
    List<UserFootballer> result = Empty;
    // Skips ids that don't belong to any of the club's footballers, so the result can be shorter
    // than the team.
    for (int id : team.GetUserFootballerIDList())
        if (auto footballer = Footballer(id)) result.push_back(footballer);
    return result;
}

std::shared_ptr<UserTeam> Club::AddTeam(TeamType type, int setId, std::span<const int> footballerIds,
                                        std::span<const int> cells) {
    auto team = std::make_shared<UserTeam>();
    team->id = NewId();
    team->user_id = Id();
    team->team_type = static_cast<int>(type);
    team->team_set_id = setId;
    // The first set of each type is the current one, so a club with a single set always has a
    // current team.
    team->current_flag = setId == 1;
    team->team_name = "TEAM_NAME_TEAM";
    team->formation_id = defaultFormation;
    team->tactic_id = balancedTactic;
    team->latest_save_team_dt = FormatDate(Now());

    // Either list may be shorter than the team, in which case the remaining slots keep their
    // default values. Extra entries are ignored.
    for (int slot = 0; slot < UserTeam::SlotCount && slot < std::ssize(footballerIds); slot++)
        team->FootballerId(slot) = footballerIds[static_cast<std::size_t>(slot)];
    for (int slot = 0; slot < UserTeam::FieldSlotCount && slot < std::ssize(cells); slot++)
        team->Cell(slot) = cells[static_cast<std::size_t>(slot)];

    // Has to follow the loop that fills the slots, because these roles are given to footballers of
    // the team: the third one and the first one.
    team->user_footballer_ck_id = team->user_footballer_fk_id = team->user_footballer3_id;
    team->user_footballer_pk_id = team->user_footballer_captain_id = team->user_footballer1_id;
    teams.push_back(team);
    return team;
}

// Gives the club the same line-up for all three competitions. Each team is a separate record, so
// the player can change one without affecting the others.
void Club::AddTeams(std::span<const int> footballerIds, std::span<const int> cells) {
    for (TeamType type : {TeamType::Challenge, TeamType::Championship, TeamType::Event})
        AddTeam(type, 1, footballerIds, cells);
}

// Adds up the power of the starting line-up, without the substitutes. A footballer's power depends
// on the position of the cell, so the same footballers can have a different total in another
// arrangement. Empty slots add nothing.
int Club::Power(const UserTeam& team) const {
    int power = 0;
    for (int slot = 0; slot < UserTeam::StartSlotCount; slot++)
        if (auto footballer = Footballer(team.FootballerId(slot)))
            power += footballer->GetTotalPower(GridFromDetailPosition(team.Cell(slot)));
    return power;
}

std::shared_ptr<UserTeam> Club::ProfileTeam() const { return CurrentTeam(TeamType::Championship); }

// Returns 0 if the club has no championship team, or if the captain isn't set or isn't in the
// club.
int Club::CaptainCardId() const {
    auto team = ProfileTeam();
    auto captain = team ? Footballer(team->user_footballer_captain_id.value_or(0)) : nullptr;
    return captain ? captain->footballer_id : 0;
}

// Collects what other players can see of the club. The division is passed in because it depends on
// the season, which the club itself doesn't know. Without a championship team, `ovr` keeps its
// default value.
UserProfile Club::Profile(int division) const {
    UserProfile profile;
    profile.user_id = Id();
    profile.id_game = user->id_game;
    profile.name = user->name;
    profile.base_emblem_id = user->base_emblem_id;
    profile.equip_emblem_id = user->equip_emblem_id;
    profile.base_uniform_id = user->base_uniform_id;
    profile.equip_uniform_id = user->equip_uniform_id;
    profile.level = user->level;
    if (auto team = ProfileTeam()) profile.ovr = Power(*team);
    profile.last_login_date = user->last_login_dt;
    profile.message = message;
    profile.division_rank = division;
    profile.captain_footballer_id = CaptainCardId();
    return profile;
}

}  // namespace sample
