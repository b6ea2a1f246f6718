/*
 * Describes server calls as types: a URL plus, where a call has them, the record to send and the
 * record expected back, which DescribeRequest finds by their nested names at compile time. A
 * caller fills in the send record and, after the reply, reads the receive record and the flags
 * that some requests raise for refusals in OnNetworkFinishedContent. Some requests switch off the
 * retry after a connection error, whereas FootballerConsumingRequest recognizes a repeated attempt
 * by its result code.
 */
#pragma once
#include "game/net/Message.h"
#include "game/net/PlayerRecords.h"
#include "game/net/club/MatchTeam.h"
#include "game/net/club/UserFootballer.h"
#include "game/net/club/UserTeam.h"

// Requests for the player's footballers and saved squads. Footballers are identified by UserFootballer::id.
namespace game {

struct MessageUserGetUserFootballerList : Request<MessageUserGetUserFootballerList> {
    // DescribeRequest checks at compile time that the URL starts with //{0}/{1}/ and keeps the
    // rest, here user/get_user_footballer_list, as the path.
    static constexpr const char* URL = "//{0}/{1}/user/get_user_footballer_list";
    struct MessageReceiveData : DataBasis {
        List<UserFootballer> footballers;
        RECORD(MessageReceiveData, footballers)
    };
};

// Fetches the IDs of all footballer cards that the player has ever owned.
struct MessageGetUserFootballerHistory : Request<MessageGetUserFootballerHistory> {
    static constexpr const char* URL = "//{0}/{1}/user/get_user_footballer_history";
    struct UserFootballerHistory : DataBasis {
        // footballer_id is the card's ID. Don't pass it where a request here expects a
        // UserFootballer::id, which identifies one footballer of the player.
        int id = 0, footballer_id = 0;
        RECORD(UserFootballerHistory, id, footballer_id)
    };
    struct MessageReceiveData : DataBasis {
        List<UserFootballerHistory> user_footballer_histories;
        RECORD(MessageReceiveData, user_footballer_histories)
    };
};

struct MessageSetLockStateUserFootballer : Request<MessageSetLockStateUserFootballer> {
    static constexpr const char* URL = "//{0}/{1}/user/set_lock_state_user_footballer";
    struct MessageSendData : DataBasis {
        int user_footballer_id = 0;
        int lock_state = 0;  // 1: lock, 0: unlock
        RECORD(MessageSendData, user_footballer_id, lock_state)
    };
    struct MessageReceiveData : DataBasis {
        // May be null, because a reply without this key isn't rejected when the field is a
        // std::shared_ptr. Check it before use.
        std::shared_ptr<UserFootballer> user_footballer;
        RECORD(MessageReceiveData, user_footballer)
    };
};

// Removes the "new" marks from footballers.
struct MessageSetUserFootballerNewFlag : Request<MessageSetUserFootballerNewFlag> {
    static constexpr const char* URL = "//{0}/{1}/user/set_user_footballer_new_flag";
    enum class NewFlagType { NewOff = 0, NewOn = 1 };
    // Carries only IDs, since being listed is what clears a footballer's mark. There is no
    // MessageReceiveData, so DescribeRequest leaves receiveType null.
    struct MessageSendData : DataBasis {
        List<int> user_footballer_ids;
        RECORD(MessageSendData, user_footballer_ids)
    };
};

struct MessageSetUserFootballerEquipment : Request<MessageSetUserFootballerEquipment> {
    static constexpr const char* URL = "//{0}/{1}/user/set_user_footballer_equipment";
    // No retry is offered, because equipping may consume an item, and a retry could consume another one.
    MessageSetUserFootballerEquipment() { IsRetryWithConnectionError = false; }
    struct MessageSendData : DataBasis {
        int set_type = 0;  // 1: equip, 2: unequip
        int target_id = 0;
        // An unset value is sent as null, which is not the same as 0.
        std::optional<int> item_id;  // the new gloves or boots; 0: the default ones
        RECORD(MessageSendData, set_type, target_id, item_id)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserFootballer> user_footballer;
        List<UserItem> user_items;
        RECORD(MessageReceiveData, user_footballer, user_items)
    };
};

struct MessageUserAssignUserFootballerParameters : Request<MessageUserAssignUserFootballerParameters> {
    static constexpr const char* URL = "//{0}/{1}/user/assign_user_footballer_parameters";
    // The reply to a first attempt can get lost after the server has applied it, so no retry is
    // offered here either.
    MessageUserAssignUserFootballerParameters() { IsRetryWithConnectionError = false; }
    struct MessageSendData : DataBasis {
        int user_footballer_id = 0;
        std::shared_ptr<FootballerAssignParameter> assign_parameters;
        RECORD(MessageSendData, user_footballer_id, assign_parameters)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserFootballer> user_footballer;
        RECORD(MessageReceiveData, user_footballer)
    };
};

// Base class of requests that use up or sell footballers. The server refuses them if a selected footballer is
// in a championship squad.
template <class Derived>
struct FootballerConsumingRequest : Request<Derived> {
    bool IsAlreadyExist = false;    // true if a selected footballer is in a championship squad
    bool IsAlreadyApplied = false;  // true if an earlier attempt has probably succeeded

protected:
    // On a retry, two further codes are expected. Suppose a sale of footballers 5 and 7 succeeds
    // but its reply gets lost: if the retry is answered with USER_FOOTBALLER_IS_NOT_FOUND,
    // IsAlreadyApplied is raised. On a first attempt that code isn't in the table, because no
    // earlier sale can explain it. The prefixes this-> and Message:: are needed because the base
    // class depends on Derived, so the compiler doesn't look up unqualified names in it.
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        // If the first attempt has succeeded, a retry no longer finds the footballers.
        if (this->IsRetry)
            Message::AcceptExpectedCodes(success, code,
                                         {{USER_FOOTBALLER_IS_NOT_FOUND, &IsAlreadyApplied},
                                          {USER_ALREADY_REMOVED_FOOTBALLER, &IsAlreadyApplied}});
        // Only this call's return value is passed on; the one above acts through success, code and
        // its flag. Both get the same variables, so this call sees what the first has left in
        // them.
        return Message::AcceptExpectedCodes(success, code,
                                            {{USER_FOOTBALLER_IS_CONTAINED_CS_TEAM, &IsAlreadyExist}});
    }
};

// Trains a footballer by consuming other footballers.
struct MessageUserExecReinforce : FootballerConsumingRequest<MessageUserExecReinforce> {
    static constexpr const char* URL = "//{0}/{1}/user/exec_reinforce";
    struct MessageSendData : DataBasis {
        int base_id = 0;
        // Starts present but empty, so that it is sent as an empty list and not as null if no ID
        // is added.
        List<int> target_ids = Empty;  // IDs of the footballers that are used up and leave the club
        RECORD(MessageSendData, base_id, target_ids)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserPoint> user_point;
        // Tell the trained footballer from the consumed ones by comparing UserFootballer::id with
        // the base_id that was sent.
        List<UserFootballer> user_footballers;  // the trained footballer and the consumed ones
        int success_result = 0;  // degree of success from 0 to 2; higher values grant more experience
        RECORD(MessageReceiveData, user_point, user_footballers, success_result)
    };
};

// Raises a footballer's level cap by consuming other footballers.
struct MessageUserExecLimitBreak : FootballerConsumingRequest<MessageUserExecLimitBreak> {
    static constexpr const char* URL = "//{0}/{1}/user/exec_limit_break";
    using MessageSendData = MessageUserExecReinforce::MessageSendData;
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserPoint> user_point;
        List<UserFootballer> user_footballers;
        RECORD(MessageReceiveData, user_point, user_footballers)
    };
};

struct MessageUserSellUserFootballer : FootballerConsumingRequest<MessageUserSellUserFootballer> {
    static constexpr const char* URL = "//{0}/{1}/user/sell_user_footballer";
    struct MessageSendData : DataBasis {
        List<int> user_footballer_ids;
        RECORD(MessageSendData, user_footballer_ids)
    };
    struct MessageReceiveData : DataBasis {
        List<UserFootballer> user_footballers;
        std::shared_ptr<UserPoint> user_point;
        RECORD(MessageReceiveData, user_footballers, user_point)
    };
};

struct MessageRecoverUserFootballerStamina : Request<MessageRecoverUserFootballerStamina> {
    // Recovering stamina spends the item item_id, and a retry could use up a second one if only
    // the reply to the first attempt was lost.
    MessageRecoverUserFootballerStamina() { IsRetryWithConnectionError = false; }
    static constexpr const char* URL = "//{0}/{1}/user/recover_user_footballer_stamina";
    struct MessageSendData : DataBasis {
        List<int> user_footballer_ids;
        int item_id = 0;
        RECORD(MessageSendData, user_footballer_ids, item_id)
    };
    struct MessageReceiveData : DataBasis {
        // With Empty, HasValue() is true from the start, while a List without an initializer
        // counts as absent until it gets elements or is assigned.
        List<UserFootballer> user_footballers = Empty;
        List<UserItem> user_items = Empty;
        RECORD(MessageReceiveData, user_footballers, user_items)
    };
};

struct MessageUseFootballerItem : Request<MessageUseFootballerItem> {
    MessageUseFootballerItem() { IsRetryWithConnectionError = false; }
    static constexpr const char* URL = "//{0}/{1}/item/use_footballer_item";
    struct MessageSendData : DataBasis {
        // Starts with one element, the ID 0, and is sent that way if left alone. Assign a whole
        // new list: push_back would leave the 0 in front of the real IDs.
        List<int> user_footballer_ids = {0};
        int item_id = 0;
        RECORD(MessageSendData, user_footballer_ids, item_id)
    };
    using MessageReceiveData = MessageRecoverUserFootballerStamina::MessageReceiveData;
};

struct MessageUserGetUserTeam : Request<MessageUserGetUserTeam> {
    static constexpr const char* URL = "//{0}/{1}/user/get_user_team";
    struct MessageSendData : DataBasis {
        int user_id = 0;
        int team_type = 0;  // a TeamManager::TeamType value
        int team_set_id = 0;
        int footballer_flag = 0;  // 1 to include the squad's footballers in the reply, otherwise 0
        int random_flag = 0;      // 1 to fetch the squad of a random opponent, otherwise 0
        RECORD(MessageSendData, user_id, team_type, team_set_id, footballer_flag, random_flag)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserTeam> user_team;
        // The key is required whatever footballer_flag was; the squad's footballers are requested
        // only if it was 1.
        List<UserFootballer> user_footballer_list;
        RECORD(MessageReceiveData, user_team, user_footballer_list)
    };
};

struct MessageUserGetAllUserTeam : Request<MessageUserGetAllUserTeam> {
    static constexpr const char* URL = "//{0}/{1}/user/get_all_user_team";
    // The changes of all squads come in two flat lists, whereas MessageSetUserTeamMemberChange and
    // MessageSetUserTeamTacticChange write them for one squad at a time.
    struct MessageReceiveData : DataBasis {
        List<UserTeam> user_teams;
        List<UserTeamMemberChange> user_team_member_changes;
        List<UserTeamTacticChange> user_team_tactic_changes;
        RECORD(MessageReceiveData, user_teams, user_team_member_changes, user_team_tactic_changes)
    };
};

struct MessageUserAddUserTeam : Request<MessageUserAddUserTeam> {
    static constexpr const char* URL = "//{0}/{1}/user/add_user_team";
    // No retry is offered, because adding a squad may cost coins, and a retry could charge them twice.
    MessageUserAddUserTeam() { IsRetryWithConnectionError = false; }
    struct MessageSendData : DataBasis {
        int team_type = 0;  // a TeamManager::TeamType value
        int set_id = 0;
        RECORD(MessageSendData, team_type, set_id)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserTeam> user_team;
        List<UserItem> user_items;
        std::shared_ptr<UserPoint> user_point;
        RECORD(MessageReceiveData, user_team, user_items, user_point)
    };
};

struct MessageUserSaveUserTeam : Request<MessageUserSaveUserTeam> {
    static constexpr const char* URL = "//{0}/{1}/user/save_user_team";
    struct MessageSendData : DataBasis {
        int team_id = 0;
        std::shared_ptr<MatchTeam> team;
        RECORD(MessageSendData, team_id, team)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserTeam> user_team;
        // Saving one squad can change others, so update the local squads from this map and not
        // only from user_team. The entries are std::shared_ptr, and an absent map differs from an
        // empty one.
        Dictionary<int, UserTeam> update_teams;  // all squads changed by this request, by team ID
        RECORD(MessageReceiveData, user_team, update_teams)
    };

    // These tell the caller why the squad was refused. A reply has a single result code, so it
    // raises at most one of them.
    bool IsIncludeSameFootballer = false, IsIncludeTradingFootballer = false,
         IsIncludeRemovedFootballer = false, IsNotIncludeRuledFootballer = false;

protected:
    // Each expected refusal is paired with the address of a member, so the reason outlives this
    // call and can be read from the request afterwards.
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        return AcceptExpectedCodes(success, code,
                                   {{USER_SAME_FOOTBALLER, &IsIncludeSameFootballer},
                                    {USER_TRADING_FOOTBALLER, &IsIncludeTradingFootballer},
                                    {USER_ALREADY_REMOVED_FOOTBALLER, &IsIncludeRemovedFootballer},
                                    {USER_NOT_INCLUDE_RULED_FOOTBALLER, &IsNotIncludeRuledFootballer}});
    }
};

struct MessageSetUserTeamMemberChange : Request<MessageSetUserTeamMemberChange> {
    static constexpr const char* URL = "//{0}/{1}/user/set_user_team_member_change";
    struct MessageSendData : DataBasis {
        int user_team_id = 0;
        // A list that was never assigned or filled is sent as null. To send an empty list, assign
        // Empty.
        List<UserTeamMemberChange> user_team_member_changes;
        RECORD(MessageSendData, user_team_id, user_team_member_changes)
    };
    struct MessageReceiveData : DataBasis {
        List<UserTeamMemberChange> user_team_member_changes;
        RECORD(MessageReceiveData, user_team_member_changes)
    };
};

struct MessageSetUserTeamTacticChange : Request<MessageSetUserTeamTacticChange> {
    static constexpr const char* URL = "//{0}/{1}/user/set_user_team_tactic_change";
    // Built like the send data of MessageSetUserTeamMemberChange: one squad ID, followed by the
    // changes that go with it.
    struct MessageSendData : DataBasis {
        int user_team_id = 0;
        List<UserTeamTacticChange> user_team_tactic_changes;
        RECORD(MessageSendData, user_team_id, user_team_tactic_changes)
    };
    struct MessageReceiveData : DataBasis {
        List<UserTeamTacticChange> user_team_tactic_changes;
        RECORD(MessageReceiveData, user_team_tactic_changes)
    };
};

}  // namespace game
