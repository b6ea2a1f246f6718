#pragma once
#include <cstdint>
#include <string>

#include "game/core/EnumNames.h"

namespace game {

// The result of a request. The server sends the codes below StartDefine. The client sets the other codes if
// it receives no valid reply.
enum class MessageResultCode : std::int32_t {
    Success = 0,
    INVALID_ARGUMENT = 3,
    SESSION_ERROR = 102,
    INVALID_MASTER_DATA = 104,
    USER_NOT_FOUND = 105,
    EMPTY_USER_ID = 108,
    MASTER_VERSION_ERROR = 109,
    MAINTENANCE_ALL = 199,
    USER_IS_NOT_FOUND = 201,
    USER_ALREADY_EXISTS_USER = 202,
    USER_ALREADY_EXIST_USER_NAME = 204,
    WRONG_INPUT_VALUE_USER_CHANGE = 206,
    USER_BANNED = 210,
    USER_TEAM_IS_NOT_FOUNT = 221,
    RANDOM_USER_TEAM_IS_NOT_FOUND = 222,
    USER_FOOTBALLER_IS_NOT_FOUND = 222,
    USER_SAME_FOOTBALLER = 223,
    USER_TRADING_FOOTBALLER = 232,
    USER_ALREADY_REMOVED_FOOTBALLER = 233,
    USER_NOT_INCLUDE_RULED_FOOTBALLER = 234,
    NOT_ENOUGH_POINT = 239,
    USER_NOT_NEED_VITALITY_RECOVERY = 240,
    NG_WORD_IS_USED_BY_CLUB_NAME_CHANGE = 243,
    USER_FOOTBALLER_IS_CONTAINED_CS_TEAM = 262,
    USER_BAN_ACCOUNT_PAUSE = 290,
    USER_BAN_ACCOUNT_SUSPENSION = 291,
    USER_PROFILE_DATA_IS_NOT_FOUND = 601,
    USER_SET_MESSAGE_NG_WORD = 602,
    OUT_OF_SALES_PERIOD = 701,
    OVER_BUY_LIMIT_COUNT = 702,
    FRIEND_SEARCH_USER_NOT_FOUND = 1105,
    FRIEND_ALREADY = 1102,
    FRIEND_ALREADY_APPLIED = 1101,
    FRIEND_PLAYER_FULL = 1106,
    FRIEND_OTHER_FULL = 1107,
    FRIEND_WAS_ALREADY = 1108,
    FRIEND_REQUEST_ID_PLAYER = 1109,
    FRIEND_REFUSED = 1110,
    FRIEND_REQUEST_NOT_FOUND = 1111,
    FRIEND_REFUSE_SUBMIT = 1112,
    FRIEND_OUT_OF_RESPONSE_TYPE = 1113,
    CHANPIONSIP_ERROR = 4001,
    CHAMPIONSHIP_ORDER_TIME_UP = 4021,
    CHAMPIONSHIP_NOT_JOIN_SEASON = 4052,
    CHAMPIONSHIP_FIXED_NUMBER = 4056,
    PURCHASE_DIRECTED_DIFFERENT_PLATFORM_TYPE = 5002,
    ERROR_OPEN_SSL_LIBRARY = 5003,
    INVALID_CONTAIN_RECEIPT_GOOGLE_STORE = 5004,
    FAILED_HTTP_REQUEST = 5100,
    NOT_CONTAIN_RECEIPT_APP_STORE = 5101,
    INVALID_CONTAIN_RECEIPT_APP_STORE = 5102,
    FAILED_CONNECTED_APPSTORE = 5103,
    StartDefine = 10000,
    Non = 10001,          // there is no result yet, or the server's code is out of range
    NothingHtml = 11000,  // the reply is empty
    WrongJson = 11010,    // the reply isn't a JSON object
    NothingResultCode = 11100,
    UndefinedResultCode = 11101,  // the reply's result code is outside the valid range, 0 to 9999
    NothingServerTime = 11110,
    JsonDecodeError = 11200,  // a value in the reply has the wrong type for its field
    NetworkManagerError = 19999,
    InternalServerError = 20500,
};
DESCRIBE_LONG_ENUM(MessageResultCode,
                   (Success, INVALID_ARGUMENT, SESSION_ERROR, INVALID_MASTER_DATA, USER_NOT_FOUND,
                    EMPTY_USER_ID, MASTER_VERSION_ERROR, MAINTENANCE_ALL, USER_IS_NOT_FOUND,
                    USER_ALREADY_EXISTS_USER, USER_ALREADY_EXIST_USER_NAME, WRONG_INPUT_VALUE_USER_CHANGE,
                    USER_BANNED, USER_TEAM_IS_NOT_FOUNT, RANDOM_USER_TEAM_IS_NOT_FOUND,
                    USER_FOOTBALLER_IS_NOT_FOUND, USER_SAME_FOOTBALLER, USER_TRADING_FOOTBALLER,
                    USER_ALREADY_REMOVED_FOOTBALLER, USER_NOT_INCLUDE_RULED_FOOTBALLER, NOT_ENOUGH_POINT,
                    USER_NOT_NEED_VITALITY_RECOVERY, NG_WORD_IS_USED_BY_CLUB_NAME_CHANGE,
                    USER_FOOTBALLER_IS_CONTAINED_CS_TEAM, USER_BAN_ACCOUNT_PAUSE, USER_BAN_ACCOUNT_SUSPENSION,
                    USER_PROFILE_DATA_IS_NOT_FOUND, USER_SET_MESSAGE_NG_WORD, OUT_OF_SALES_PERIOD,
                    OVER_BUY_LIMIT_COUNT, FRIEND_SEARCH_USER_NOT_FOUND),
                   (FRIEND_ALREADY, FRIEND_ALREADY_APPLIED, FRIEND_PLAYER_FULL, FRIEND_OTHER_FULL,
                    FRIEND_WAS_ALREADY, FRIEND_REQUEST_ID_PLAYER, FRIEND_REFUSED, FRIEND_REQUEST_NOT_FOUND,
                    FRIEND_REFUSE_SUBMIT, FRIEND_OUT_OF_RESPONSE_TYPE, CHANPIONSIP_ERROR,
                    CHAMPIONSHIP_ORDER_TIME_UP, CHAMPIONSHIP_NOT_JOIN_SEASON, CHAMPIONSHIP_FIXED_NUMBER,
                    PURCHASE_DIRECTED_DIFFERENT_PLATFORM_TYPE, ERROR_OPEN_SSL_LIBRARY,
                    INVALID_CONTAIN_RECEIPT_GOOGLE_STORE, FAILED_HTTP_REQUEST, NOT_CONTAIN_RECEIPT_APP_STORE,
                    INVALID_CONTAIN_RECEIPT_APP_STORE, FAILED_CONNECTED_APPSTORE, StartDefine, Non,
                    NothingHtml, WrongJson, NothingResultCode, UndefinedResultCode, NothingServerTime,
                    JsonDecodeError, NetworkManagerError, InternalServerError))

// The category of a failed request. Determines which error dialog is shown.
enum class MessageErrorType {
    Non = 0,
    Connect = 1,  // the connection failed, or the reply was unusable
    Etc = 2,      // any failure without its own category
    Maintenance = 3,
    Session = 4,
    Ban = 5,
    Master = 6,  // the master tables on this device are outdated
    Kind = 7
};
BOOST_DESCRIBE_ENUM(MessageErrorType, Non, Connect, Etc, Maintenance, Session, Ban, Master, Kind)

struct MessageResultCodeUtility {
    // Converts the number in a reply to a result code. Returns Non if the number isn't between 0 and
    // StartDefine. Numbers in this range are accepted even if they don't match an enumerator.
    static MessageResultCode Change(std::int64_t data);

    // Returns an error message that players can forward to support. It contains a digest of the session ID,
    // because the ID itself must remain secret. Debug builds append the names of the request and the error.
    static std::string MakeEtcErrorMessage(MessageResultCode resultCode);
    static std::string MakeEtcErrorMessage(MessageResultCode resultCode, const std::string& request,
                                           const std::string& info);

    // All errors are fatal.
    static constexpr bool IsFatal(MessageResultCode) { return true; }
    static constexpr bool IsNonFatal(MessageResultCode resultCode) { return !IsFatal(resultCode); }
};

}  // namespace game
