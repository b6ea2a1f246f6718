/*
 * Each struct describes one call to the server: its URL, the record it sends, if it has fields to
 * send, and the record it gets back. RECORD names the fields of a record, so a new field must be
 * added there too. Where a refusal is an expected outcome, OnNetworkFinishedContent pairs its
 * result code with a flag, which the caller reads once the request has finished. Server
 * information comes first, because it supplies the host for the rest.
 */
#pragma once
#include "game/core/GameDefinition.h"
#include "game/core/GameRegion.h"
#include "game/net/Message.h"
#include "game/net/PlayerRecords.h"

// Requests for startup and the player's account: server information, master tables, login, registration,
// transfer to another device, points and items.
namespace game {

// The platform and the client version are filled in by default, so the caller has nothing to set.
// The reply depends on both: a client that is too old gets no hostname and can't go on to the
// other requests.
struct MessageGetServerInfo : Request<MessageGetServerInfo> {
    static constexpr const char* URL = "//{0}/{1}/app/get_server_info";
    struct MessageSendData : DataBasis {
        int platform_type = static_cast<int>(ClientType::Now);
        Text client_version = BuildDefine::RevisionNumber;
        RECORD(MessageSendData, platform_type, client_version)
    };
    struct MessageReceiveData : DataBasis {
        Text release_version;
        Text hostname;  // host for all later requests; empty if this client version is too old
        Text assetbundle_hostname;
        Text store_url;
        RECORD(MessageReceiveData, release_version, hostname, assetbundle_hostname, store_url)
    };
};

// Lets the client find out whether its master tables are out of date before it downloads them with
// MessageGetMasterData. The total is enough for a first comparison; the list tells which tables
// differ.
struct MessageGetMasterVersion : Request<MessageGetMasterVersion> {
    static constexpr const char* URL = "//{0}/{1}/app/get_master_version";
    struct MessageSendData : DataBasis {
        int detail_flag = 0;  // 1 to include version_list in the reply, otherwise 0
        RECORD(MessageSendData, detail_flag)
    };
    // The name can be sent in MessageGetMasterData to fetch just this table.
    struct VersionObjcet : DataBasis {
        int version = 0;
        Text name;  // name of the master table
        RECORD(VersionObjcet, version, name)
    };
    struct MessageReceiveData : DataBasis {
        int version_total = 0;
        List<VersionObjcet> version_list;
        RECORD(MessageReceiveData, version_total, version_list)
    };
};

// Fetches all master tables as one archive, or a single table.
struct MessageGetMasterData : Request<MessageGetMasterData> {
    static constexpr const char* URL = "//{0}/{1}/app/get_master_data";
    struct MessageSendData : DataBasis {
        Text name;  // name of the table to fetch; if empty, all tables are fetched
        RECORD(MessageSendData, name)
    };
    // The reply is raw bytes instead of a record, which is why this request has no
    // MessageReceiveData. ProcessReply passes the bytes on to StoreTables.
    MessageGetMasterData() { IsBinaryReceive = true; }

    // Loads the received tables. Returns false if they are corrupt, so the player can retry the request.
    std::function<bool(const std::vector<std::uint8_t>&)> StoreTables;

protected:
    // Without StoreTables the reply is accepted unread, so set it before sending if the tables are
    // to be kept. Otherwise its result decides whether the reply counts as good.
    bool ProcessReply() override;
};

struct MessageUserLogin : Request<MessageUserLogin> {
    static constexpr const char* URL = "//{0}/{1}/user/login";
    // The numbers are those of ban_type in the reply, so they must not be rearranged. A ban
    // reaches the caller in two ways: as ban_type after a successful login, or as IsBannedType
    // after a refused one. A refused login yields only Pause or Suspension.
    enum class BanType { Non = 0, Warning = 1, Limit = 2, Pause = 3, Suspension = 4 };
    BOOST_DESCRIBE_NESTED_ENUM(BanType, Non, Warning, Limit, Pause, Suspension)

    struct MessageSendData : DataBasis {
        Text uuid = Empty;  // the device identifier
        int platform_type = static_cast<int>(ClientType::Now);
        Text facebook_account = Empty;
        Text device_token = Empty;  // for push notifications
        int language_id = 0;
        RECORD(MessageSendData, uuid, platform_type, facebook_account, device_token, language_id)
    };
    struct MessageReceiveData : DataBasis {
        Text session_id = Empty;
        std::shared_ptr<UserData> user;
        List<LoginBonusData> login_bonuses;
        int ban_type = 0;       // a BanType value; selects the notice that is shown after the login
        int interval_days = 0;  // days since the previous login
        int region_id = 0;
        RECORD(MessageReceiveData, session_id, user, login_bonuses, ban_type, interval_days, region_id)
    };

    // IsBannedUser is shared by three result codes; IsBannedType tells which kind of ban it was.
    // It stays Non if the login was not refused for a ban.
    bool IsNotFoundUser = false, IsAlreadyExist = false, IsBannedUser = false;
    BanType IsBannedType = BanType::Non;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        // The kind of ban is taken from the code first, while success and code still hold the
        // outcome from the server. USER_BANNED counts as a pause: it sets IsBannedType to Pause
        // and, through the table below, IsBannedUser.
        if (!success && (code == USER_BANNED || code == USER_BAN_ACCOUNT_PAUSE))
            IsBannedType = BanType::Pause;
        if (!success && code == USER_BAN_ACCOUNT_SUSPENSION) IsBannedType = BanType::Suspension;
        return AcceptExpectedCodes(success, code,
                                   {{USER_NOT_FOUND, &IsNotFoundUser},
                                    {USER_ALREADY_EXISTS_USER, &IsAlreadyExist},
                                    {USER_BANNED, &IsBannedUser},
                                    {USER_BAN_ACCOUNT_PAUSE, &IsBannedUser},
                                    {USER_BAN_ACCOUNT_SUSPENSION, &IsBannedUser}});
    }
};

// Creates the player's account for this device, with the club's name, emblem and kit. If the
// caller sets no emblem or kit, the club starts with the default ones.
struct MessageUserRegisterUser : Request<MessageUserRegisterUser> {
    static constexpr const char* URL = "//{0}/{1}/user/register_user";
    struct MessageSendData : DataBasis {
        Text uuid = Empty;
        int platform_type = static_cast<int>(ClientType::Now);
        Text name = Empty;  // name of the club
        Text device_country = Empty;
        Text facebook_account = Empty;
        int emblem_id = 1016, uniform_id = 1020;  // item IDs of the initial emblem and kit
        RECORD(MessageSendData, uuid, platform_type, name, device_country, facebook_account, emblem_id,
               uniform_id)
    };

    // Each refusal has a flag of its own, so the caller can tell a device that already has an
    // account from a club name that is taken or not allowed, and ask for another name only in the
    // latter cases.
    bool IsAlreadyExist = false, IsRegisteredSameName = false, IsNGWordIsUsedByClubNameChange = false,
         IsChanpionSipError = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        return AcceptExpectedCodes(success, code,
                                   {{USER_ALREADY_EXISTS_USER, &IsAlreadyExist},
                                    {USER_ALREADY_EXIST_USER_NAME, &IsRegisteredSameName},
                                    {NG_WORD_IS_USED_BY_CLUB_NAME_CHANGE, &IsNGWordIsUsedByClubNameChange},
                                    {CHANPIONSIP_ERROR, &IsChanpionSipError}});
    }
};

// Links a social account to the player.
struct MessageUserRegisterFacebook : Request<MessageUserRegisterFacebook> {
    static constexpr const char* URL = "//{0}/{1}/user/register_facebook";
    struct MessageSendData : DataBasis {
        Text uuid = Empty;
        int platform_type = static_cast<int>(ClientType::Now);
        Text facebook_account = Empty;
        RECORD(MessageSendData, uuid, platform_type, facebook_account)
    };

    // True if the server has no player to whom the social account could be linked.
    bool IsNotFoundUser = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        return AcceptExpectedCodes(success, code, {{MessageResultCode::USER_NOT_FOUND, &IsNotFoundUser}});
    }
};

// Transfers an account from another device to this one. Requires the ID and password that
// MessageSetUserChangePass returned on the other device.
struct MessageUserChangeUser : Request<MessageUserChangeUser> {
    static constexpr const char* URL = "//{0}/{1}/user/change_user";
    // The uuid is that of this device, which takes over; change_id and change_password stand for
    // the account that is taken over.
    struct MessageSendData : DataBasis {
        Text uuid = Empty;
        int platform_type = static_cast<int>(ClientType::Now);
        Text change_id = Empty, change_password = Empty;
        RECORD(MessageSendData, uuid, platform_type, change_id, change_password)
    };

    // IsWrongInputValue and IsEmptyUserID concern what was typed in, so the player can correct it.
    // IsAlreadyExist comes from the same result code as in the registration.
    bool IsAlreadyExist = false, IsWrongInputValue = false, IsEmptyUserID = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        return AcceptExpectedCodes(success, code,
                                   {{USER_ALREADY_EXISTS_USER, &IsAlreadyExist},
                                    {WRONG_INPUT_VALUE_USER_CHANGE, &IsWrongInputValue},
                                    {EMPTY_USER_ID, &IsEmptyUserID}});
    }
};

// Fetches the ID and password that another device needs to take over this account.
struct MessageSetUserChangePass : Request<MessageSetUserChangePass> {
    static constexpr const char* URL = "//{0}/{1}/user/set_user_change_pass";
    // Both texts go into the fields of the same names in MessageUserChangeUser on the other
    // device. There is no MessageSendData, because the caller has nothing to choose.
    struct MessageReceiveData : DataBasis {
        Text change_id, change_password;
        RECORD(MessageReceiveData, change_id, change_password)
    };
};

struct MessageUserGetUser : Request<MessageUserGetUser> {
    static constexpr const char* URL = "//{0}/{1}/user/get_user";
    struct MessageSendData : DataBasis {
        // Optional, so that a missing ID can be told from an ID of 0.
        std::optional<int> user_id;
        RECORD(MessageSendData, user_id)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserData> user;
        RECORD(MessageReceiveData, user)
    };

    // Set when the server answers that the user ID is empty.
    bool IsUserIdEmpty = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        return AcceptExpectedCodes(success, code, {{MessageResultCode::EMPTY_USER_ID, &IsUserIdEmpty}});
    }
};

// Fetches the points alone, for when the full UserData of MessageUserGetUser isn't needed.
struct MessageUserGetUserPoint : Request<MessageUserGetUserPoint> {
    static constexpr const char* URL = "//{0}/{1}/user/get_user_point";
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserPoint> user_point;
        RECORD(MessageReceiveData, user_point)
    };
};

struct MessageUserGetUserItem : Request<MessageUserGetUserItem> {
    static constexpr const char* URL = "//{0}/{1}/user/get_user_item";
    struct MessageReceiveData : DataBasis {
        List<UserItem> user_items;
        RECORD(MessageReceiveData, user_items)
    };
};

struct MessageUserRecoverUserVitality : Request<MessageUserRecoverUserVitality> {
    // After a lost connection the client can't know whether the server has already used the item.
    // An automatic repeat could use up a second one, so the request isn't sent again by itself.
    MessageUserRecoverUserVitality() { IsRetryWithConnectionError = false; }
    static constexpr const char* URL = "//{0}/{1}/user/recover_user_vitality";
    struct MessageSendData : DataBasis {
        int item_id = 0;
        RECORD(MessageSendData, item_id)
    };
    // Carries both the points and the items, because the recovery changes the one and uses up the
    // other. The caller can update both without further requests.
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserPoint> user_point;
        List<UserItem> user_items = Empty;
        RECORD(MessageReceiveData, user_point, user_items)
    };

    // True if the vitality needed no recovery. This is an expected outcome and not a network
    // error.
    bool IsMaxVitality = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        return AcceptExpectedCodes(success, code,
                                   {{MessageResultCode::USER_NOT_NEED_VITALITY_RECOVERY, &IsMaxVitality}});
    }
};

// Increases the number of footballers that the player can own.
struct MessageAddInventory : Request<MessageAddInventory> {
    // Not repeated by itself for the same reason as the recovery of vitality: if only the reply
    // was lost, a second request could expand the inventory twice.
    MessageAddInventory() { IsRetryWithConnectionError = false; }
    static constexpr const char* URL = "//{0}/{1}/user/add_inventory";
    // Returns the items, the points and the user together, so that the caller can replace all
    // three with the state after the expansion.
    struct MessageReceiveData : DataBasis {
        List<UserItem> user_items;
        std::shared_ptr<UserPoint> user_point;
        std::shared_ptr<UserData> user;
        RECORD(MessageReceiveData, user_items, user_point, user)
    };

    bool IsOverLimit = false;  // true if the inventory can't be expanded any further

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        return AcceptExpectedCodes(success, code, {{MessageResultCode::OVER_BUY_LIMIT_COUNT, &IsOverLimit}});
    }
};

// Marks the first tutorial as completed. Identifies the player by the device ID, because the tutorial takes
// place before the login.
struct MessageSetUserInitTutorial : Request<MessageSetUserInitTutorial> {
    static constexpr const char* URL = "//{0}/{1}/user/set_user_init_tutorial";
    // Unlike MessageSetUserTutorial, this has to carry the uuid and the platform, as there is no
    // login yet from which the server could know the player.
    struct MessageSendData : DataBasis {
        Text uuid = Empty;
        int platform_type = static_cast<int>(ClientType::Now);
        int tutorial_id = 0;
        RECORD(MessageSendData, uuid, platform_type, tutorial_id)
    };
};

// Records progress in the later tutorials. It sends no device ID, so it is meant for a player who
// has logged in.
struct MessageSetUserTutorial : Request<MessageSetUserTutorial> {
    static constexpr const char* URL = "//{0}/{1}/user/set_user_tutorial";
    struct MessageSendData : DataBasis {
        int tutorial_id = 0;
        RECORD(MessageSendData, tutorial_id)
    };
};

// Has neither fields to send nor a reply record: the call itself is the whole message.
struct MessageFinishUserInitTutorial : Request<MessageFinishUserInitTutorial> {
    static constexpr const char* URL = "//{0}/{1}/user/finish_user_initial_tutorial";
};

}  // namespace game
