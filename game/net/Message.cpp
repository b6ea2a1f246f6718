#include "game/net/Message.h"

#include <algorithm>
#include <boost/json.hpp>

#include "engine/device/Device.h"
#include "game/core/DebugLogWriter.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/EncryptUtility.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/ErrorDialog.h"
#include "game/net/JsonUtility.h"
#include "game/net/NetworkDefinition.h"
#include "game/net/NetworkManager.h"
#include "game/net/RecordType.h"
#include "game/net/RequestCatalogue.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/screens/FatalError.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using Code = MessageResultCode;

// Longer texts are cut off in the log.
constexpr std::size_t maxLoggedRecordLength = 10240, maxLoggedReplyLength = 1000;

MessageErrorType ErrorTypeOf(MessageResultCode code) {
    switch (code) {
        case Code::SESSION_ERROR:
            return MessageErrorType::Session;
        case Code::MASTER_VERSION_ERROR:
            return MessageErrorType::Master;
        case Code::MAINTENANCE_ALL:
            return MessageErrorType::Maintenance;
        case Code::USER_BANNED:
        case Code::USER_BAN_ACCOUNT_PAUSE:
        case Code::USER_BAN_ACCOUNT_SUSPENSION:
            return MessageErrorType::Ban;
        default:
            return MessageErrorType::Etc;
    }
}

// Returns true if the error message of a request indicates an internal server error (HTTP status 500).
bool IsServerFailure(std::string error) {
    std::transform(error.begin(), error.end(), error.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    return error.find("500") != error.npos || error.find("internal") != error.npos;
}

// `dialog` is the open error dialog that leads back to the title screen. While it is open, other failed
// requests don't open another one. `screen` is the screen that was most recently closed by such a dialog.
struct {
    engine::Ptr<engine::RefCounted> dialog, screen;
} returnToTitle;

// The open dialog that offers a retry, and all requests that it retries. They share one dialog, because a
// lost connection usually makes several requests fail at once.
using Requests = std::vector<std::shared_ptr<Message>>;
struct {
    engine::Ptr<engine::RefCounted> dialog;
    std::shared_ptr<Requests> requests;
} lostConnection;

engine::Ptr<engine::RefCounted> CurrentScreen() {
    return GameSceneManager::Instance()->GetMainScene<SceneBase>();
}

// Returns the error message for a lost connection. If the game server runs on this device and has reported a
// full disk (HTTP status 507), returns a separate message.
std::string ConnectionErrorText() {
    if (NetworkManager::LastError().starts_with("507")) return TextOf("ERROR_STORAGE_FULL");

    const std::string language = engine::TheDevice().language->Code();
    if (language.starts_with("zh")) return TextOf("NETWORK_ERROR_RETRY_CN");
    if (language.starts_with("ja")) return TextOf("NETWORK_ERROR_RETRY_JP");
    return TextOf("NETWORK_ERROR_RETRY");
}

// Returns a text for a banned player. `part` is CAPTION, MESSAGE0 or MESSAGE1. The text keys also contain the
// type of ban, as in MessageUserLogin::BanType.
std::string BanText(MessageResultCode code, std::string_view part) {
    const int banType = code == Code::USER_BAN_ACCOUNT_SUSPENSION ? 4 : 3;
    return TextOf(Format("NETWORK_ERROR_USER_BANNED_LV{0}_{1}", banType, part));
}

// Returns a button action that ends the shared dialog of the requests and calls `callback` for each of them.
std::function<void()> ActionForAll(std::shared_ptr<Requests> requests, void (Message::*callback)()) {
    return [requests, callback] {
        // Copy both variables first, because a callback can destroy the dialog and thus this lambda.
        const Requests requestsToCall = *requests;
        const auto callbackToCall = callback;
        if (lostConnection.requests == requests) lostConnection = {};
        for (const auto& request : requestsToCall) std::invoke(callbackToCall, *request);
    };
}

}  // namespace

Message::Message() = default;
Message::~Message() = default;

std::string Message::GetServerName() {
    return PackageAttributeExtensions::GetHostName(NetworkDefinition::CurrentServer(), GameRegion::ja);
}

void Message::SetMode(RequestMode mode) {
    isInBackground = mode != RequestMode::Foreground;
    if (mode != RequestMode::Silent) return;

    // Treats errors as handled, so they don't open a dialog.
    OnMessageFinished = [](Message& finished) {
        finished.IsSuccess = finished.IsSuccessConvertJsonToObject;
        return true;
    };
}

engine::Routine Message::Send() { return SendAndWait(shared_from_this()); }

// Sends the request in a coroutine owned by GameManager, so it completes even if the screen that awaits it is
// closed.
engine::Routine Message::SendAndWait(std::shared_ptr<Message> message) {
    // Destroyed together with this coroutine, which tells IsAbandoned that no caller is waiting any more.
    const auto waiter = std::make_shared<bool>();
    message->waiter = waiter;

    message->IsRetry = false;
    engine::RoutineHandle sending = GameManager::Instance()->StartRoutine(SendProcess(message));
    co_await sending;
}

// Sends the request and waits until it has ended, including its error dialog and all retries.
engine::Routine Message::SendProcess(std::shared_ptr<Message> message) {
    co_await engine::WhenEnded(message->StartSend());  // resumes in the frame in which the reply arrives
    co_await engine::Until([message = message.get()] {
        return (message->IsDone || message->IsErrorDialogUnanswered()) && !message->IsScreenBeingReplaced();
    });
    message->IsDone = true;
}

// Returns true if a scene change has closed the error dialog before the player answered. In that case, the
// request must end, or its caller would wait forever.
bool Message::IsErrorDialogUnanswered() const { return errorDialog.Raw() && !errorDialog; }

// Returns true if the title screen is replacing the screen that sent this request. In that case, the caller
// must not resume, or its dialogs would appear on top of the title screen.
bool Message::IsScreenBeingReplaced() const { return screen && screen.Raw() == returnToTitle.screen.Raw(); }

bool Message::IsRefused() const {
    const bool isServerCode = ResultCode < Code::StartDefine || ResultCode == Code::InternalServerError;
    return ErrorType == MessageErrorType::Etc && isServerCode;
}

void Message::ClearState() {
    IsSuccess = true;
    IsSuccessConvertJsonToObject = false;
    IsDone = false;
    ErrorType = MessageErrorType::Non;
    ResultCode = Code::Non;
    ServerTime = DateTime();
    ReceiveDataValue = nullptr;
    errorDialog = nullptr;

    try {
        OnClearState();
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Clear, "type=" + Name(), &error);
    }
}

std::string Message::Name() const {
    return requestInfo ? std::string(requestInfo->name) : typeid(*this).name();
}

// Builds the request and sends it. The returned coroutine ends when the reply has been evaluated. The handle
// is empty if the request can't be sent.
engine::RoutineHandle Message::StartSend() {
    if (!requestInfo) requestInfo = FindRequest(*this);
    ClearState();
    screen = CurrentScreen();
    if (!requestInfo) {
        FatalError::Report(GameErrorCode::Message_Unknown, "not found URL type=" + Name());
        EndAsFailure();
        return {};
    }

    if (!isInBackground) loadingMask = std::make_shared<LoadingScope>();
    SetUrl();
    boost::json::object data;
    if (SendDataValue) data = requestInfo->sendType->Write(SendDataValue.get());
    if (!CallSendContent(data)) {
        Debug::LogWarning("Message#Send not prepared");
        EndAsFailure();
        return {};
    }
    return SendToServer(boost::json::serialize(data));
}

// Returns false if the request class has cancelled the request. An error in OnSendContent doesn't cancel it.
bool Message::CallSendContent(boost::json::object& data) {
    try {
        return OnSendContent(Url, data);
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Send, "type=" + Name(), &error);
        return true;
    }
}

engine::RoutineHandle Message::SendToServer(const std::string& body) {
    NetworkManager::ReqWork request;
    request.idnt = Name();
    request.url = Url;
    request.postData = body;
    request.contentType = "application/json";
    request.isBinaryReceive = IsBinaryReceive;
    request.isIdempotent = IsReadOnly(requestInfo->path);
    request.isInBackground = isInBackground;

    if (const auto& session = GameManager::Instance()->SessionID)
        request.headers.emplace_back("X-Oxu-SessionId", *session);
    request.headers.emplace_back("X-Oxu-RequestHash", RequestHash(body));
    request.headers.emplace_back("X-Oxu-MASTERDATAVERSIONHASH",
                                 SaveDataUtility::GetString(SaveDataUtility::KeyMasterHash));

    request.onFinish = [message = shared_from_this()](const std::string&, bool success,
                                                      const std::optional<std::string>& reply) {
        message->OnNetworkFinished(success, reply.value_or(""));
        return true;  // errors have already been handled
    };
    return NetworkManager::StartSend(std::move(request));
}

// Uses the host from the reply to MessageGetServerInfo. Until that reply arrives, uses the configured host.
void Message::SetUrl() {
    const std::string& hostName = GameManager::Instance()->HostName;
    std::string host = NetworkDefinition::WithScheme(hostName.empty() ? GetServerName() : hostName);
    hostLength = host.size();

    // `host` already contains the slashes at the beginning of the pattern.
    const std::string pattern(requestInfo->url);
    Url = Format(pattern.substr(pattern.find("{0}")), host, NetworkDefinition::ApiVersionUrl);
    Url += Format("?client_type={0}&client_version={1}", static_cast<int>(NetworkDefinition::ClientType),
                  NetworkDefinition::ClientVersion);
    Url += "&time_stamp=" + std::to_string(DateTime::Now().Ticks());
    if (const auto& user = UserDataManager::Instance()->UserData)
        Url += "&user_id=" + std::to_string(user->id);
}

// Returns a hash that proves to the server that the request was sent by this client and hasn't been modified.
std::string Message::RequestHash(const std::string& body) const {
    std::string text = Url.substr(hostLength) + " " + body;
    if (const auto& session = GameManager::Instance()->SessionID) text += " " + *session;
    text += " " + DeploymentSettings::GetString("requestKey");

    if (IsServerErrorForced()) {
        Debug::Log("DEBUG FORCE ERROR - SERVER");
        text.clear();  // makes the hash invalid, so the server rejects the request
    }
    return Utility::BytesToHexString(EncryptUtility::CalcSha256(AsBytes(text)));
}

bool Message::IsServerErrorForced() const {
    const auto& network = NetworkManager::Instance();
    return network->DebugForceErrorServer != Code::Non && network->IsErrorForced(Name());
}

// Evaluates the reply and calls the callbacks. If the request has failed and no callback handles this, opens
// an error dialog.
void Message::OnNetworkFinished(bool isReceived, const std::string& body) {
    std::string errorMessage;
    Code code = isReceived ? EvaluateReply(body, errorMessage) : Code::Non;
    if (code == Code::Success && !ProcessReply()) {
        isReceived = false;
        code = Code::Non;
    }

    ResultCode = code;
    const bool success = CallNetworkFinishedContent(code == Code::Success);
    IsSuccessConvertJsonToObject = success;
    IsDone = true;
    if (!success) ClassifyError(isReceived);
    loadingMask = nullptr;

    const bool isHandled = OnMessageFinished ? CallFinishedCallback() : success;
    if (isHandled) return;
    // The callback can also reject a request that has succeeded.
    if (success) ErrorType = MessageErrorType::Etc;
    ShowError(errorMessage);
}

// Lets the request class accept error codes or reject the reply. Returns true if the request has succeeded.
bool Message::CallNetworkFinishedContent(bool success) {
    try {
        const bool isAccepted = OnNetworkFinishedContent(success, ResultCode);
        return success && isAccepted;
    } catch (const std::exception& error) {
        Debug::LogWarning("Message#OnNetworkFinished call fail OnNetworkFinishedContent e=", error.what());
        return false;
    }
}

// Sets ErrorType, and also ResultCode if the server has failed without sending one.
void Message::ClassifyError(bool isReceived) {
    if (isReceived) {
        Debug::LogWarning("Message#OnNetworkFinished error idnt=[", Name(),
                          "] resultCode=", EnumName(ResultCode));
        ErrorType = ErrorTypeOf(ResultCode);
    } else if (IsServerFailure(NetworkManager::LastError())) {
        ResultCode = Code::InternalServerError;
        ErrorType = MessageErrorType::Etc;
    } else {
        ErrorType = MessageErrorType::Connect;
    }
}

bool Message::CallFinishedCallback() {
    try {
        return OnMessageFinished(*this);
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Finish, "type=" + Name(), &error);
        return false;
    }
}

// Parses a reply and returns the code of its first error, or Success. `errorMessage` receives the server's
// description of the error, if the reply contains one.
MessageResultCode Message::EvaluateReply(const std::string& body, std::string& errorMessage) {
    if (IsDebugLogTextOutput) DebugLogWriter::LogWrite(body, "json_" + Name(), false);

    if (body.empty()) {
        Debug::LogWarning("Message#OnNetworkFinished nothing html idnt=[", Name(), "]");
        return Code::NothingHtml;
    }
    boost::json::error_code error;
    boost::json::value reply = boost::json::parse(body, error);
    if (error || !reply.is_object()) {
        Debug::LogWarning("Message#OnNetworkFinished JSON Fail idnt=[", Name(), "]");
        return Code::WrongJson;
    }

    Code code = ReadServerTime(reply);
    if (code == Code::Success) code = ReadResultCode(reply);
    if (code == Code::Success) code = FillReceiveData(reply);
    if (code == Code::Success) {
        if (IsDebugLogTextOutput && requestInfo->receiveType)
            DebugLogWriter::LogWrite(body, "api_" + Name() + "+MessageReceiveData", false);
        return code;
    }

    if (Debug::isOutputLog)
        Debug::LogWarning("Message#OnNetworkFinished req fail resultCode idnt=[", Name(),
                          "] resultCode=", EnumName(code), " html=[",
                          JsonUtility::ToLogText(reply).substr(0, maxLoggedReplyLength), "]");
    if (auto* text = reply.get_object().if_contains("error_message"); text && text->is_string())
        errorMessage = text->get_string();
    return code;
}

// Sets ServerTime and synchronizes the game's clock with it.
MessageResultCode Message::ReadServerTime(const boost::json::value& reply) {
    Text time;
    if (!JsonUtility::JsonToObject(reply, "time", time) || !time.HasValue()) return Code::NothingServerTime;
    ServerTime = DateTime::Parse(time).value_or(DateTime());

    // The clock can't be synchronized before the master tables are loaded, because they contain the server's
    // time zone.
    if (GameManager::Instance()->IsGetMasterDataEnd && !ConfigDatabase::GetAll().empty())
        MenuUtility::SyncServerTime(time, NetworkManager::LastDurationSeconds(),
                                    NetworkManager::LastServerDate());
    return Code::Success;
}

MessageResultCode Message::ReadResultCode(const boost::json::value& reply) {
    int number = 0;
    if (!reply.get_object().contains("result_code") ||
        !JsonUtility::JsonToObject(reply, "result_code", number))
        return Code::NothingResultCode;

    Code code = MessageResultCodeUtility::Change(number);
    if (code == Code::Non) code = Code::UndefinedResultCode;
    if (IsServerErrorForced()) {
        code = NetworkManager::Instance()->DebugForceErrorServer;
        Debug::Log("DEBUG FORCE ERROR - CHANGE CODE=", EnumName(code));
    }
    return code;
}

// Reads the reply's record, if the request class declares one.
MessageResultCode Message::FillReceiveData(const boost::json::value& reply) {
    if (!requestInfo->receiveType) return Code::Success;

    std::shared_ptr<void> record = requestInfo->receiveType->New();
    const JsonReadContext context{.isLenient = IsLenientReceive, .source = requestInfo->name};
    if (!requestInfo->receiveType->Read(record.get(), reply, context)) return Code::JsonDecodeError;

    ReceiveDataValue = record;
    if (Debug::isOutputLog)
        Debug::Log(requestInfo->name, ":receiveValue=",
                   Utility::ToDefaultString(*requestInfo->receiveType, record.get())
                       .substr(0, maxLoggedRecordLength));
    return Code::Success;
}

bool Message::AcceptExpectedCodes(bool& success, MessageResultCode resultCode,
                                  std::initializer_list<std::pair<MessageResultCode, bool*>> expected) {
    if (success) return true;
    for (auto [code, flag] : expected) {
        if (code != resultCode) continue;
        if (flag) *flag = true;
        success = true;
    }
    return true;
}

void Message::EndAsFailure() {
    loadingMask = nullptr;
    IsSuccess = false;
    IsDone = true;
}

// Opens an error dialog, unless the error can be ignored, for example because the caller expects it. Send
// doesn't return while the dialog is open.
void Message::ShowError(const std::string& errorMessage) {
    IsSuccess = false;
    // Set this even if no dialog opens, because the server reports outdated tables only once.
    if (ErrorType == MessageErrorType::Master) GameManager::Instance()->IsDifferenceMasterHash = true;
    if (IsErrorIgnored()) return;

    IsDone = false;
    // Hides the loading mask, which would block the dialog.
    Loading::Instance()->ForcedTermination(LoadType::Normal);
    if (!JoinOpenErrorDialog()) OpenErrorDialog(errorMessage);
}

bool Message::IsErrorIgnored() const {
    // Unlike IsScreenBeingReplaced, this is also true if the screen has already been destroyed.
    const bool isReturningToTitle = screen.Raw() && screen.Raw() == returnToTitle.screen.Raw();
    if (IsAbandoned() || isReturningToTitle) return true;
    return IsRefused() && (IsRefusalExpected || isInBackground);
}

bool Message::CanRetry() const {
    return ErrorType == MessageErrorType::Connect && IsRetryWithConnectionError;
}

// If the error dialog of another request is open and also fits this error, waits for that dialog.
bool Message::JoinOpenErrorDialog() {
    if (returnToTitle.dialog) {
        errorDialog = returnToTitle.dialog;
        return true;
    }
    if (CanRetry() && lostConnection.dialog) {
        errorDialog = lostConnection.dialog;
        lostConnection.requests->push_back(shared_from_this());
        return true;
    }
    return false;
}

void Message::OpenErrorDialog(const std::string& errorMessage) {
    const bool canRetry = CanRetry();
    const auto requests = std::make_shared<Requests>(1, shared_from_this());
    const ErrorDialog::Button close{"COMMON_BUTTON_CLOSE",
                                    ActionForAll(requests, &Message::ErrorDialogCallbackReturnLogin)};
    ErrorDialog dialog;
    dialog.text = ErrorText(errorMessage);
    if (canRetry) {
        dialog.first = {"COMMON_BUTTON_RETRY", ActionForAll(requests, &Message::ErrorDialogCallbackRetry)};
        dialog.cancel = close;
    } else if (ErrorType == MessageErrorType::Ban) {
        dialog.size = ErrorDialog::Size::Medium;
        dialog.title = BanText(ResultCode, "CAPTION");
        dialog.cancel = close;
    } else {
        dialog.first = close;
        if (ErrorType == MessageErrorType::Master) dialog.first.textID = "COMMON_BUTTON_OK";
    }

    Debug::LogError(dialog.text);
    errorDialog = dialog.Show();
    if (canRetry)
        lostConnection = {errorDialog, requests};
    else if (!OnErrorDialog)  // the callback may handle the error without returning to the title screen
        returnToTitle.dialog = errorDialog;
}

// Returns the text of the error dialog. `errorMessage` is the server's description of the error, which only
// debug builds display.
std::string Message::ErrorText(const std::string& errorMessage) const {
    switch (ErrorType) {
        case MessageErrorType::Connect: {
            std::string text =
                IsRetryWithConnectionError ? ConnectionErrorText() : TextOf("NETWORK_ERROR_MAY_HAVE_COUNTED");
            if (Debug::isDebugBuild)
                text += "\n\nrequest=" + Name() + "\nerror=" + NetworkManager::LastError();
            return text;
        }
        case MessageErrorType::Maintenance:
            return TextOf("NETWORK_ERROR_MAINTENANCE");
        case MessageErrorType::Session:
            return TextOf("NETWORK_ERROR_CONNECT");
        case MessageErrorType::Master:
            return TextOf("NETWORK_ERROR_MASTER_VERSION_OLD");
        case MessageErrorType::Ban:
            return BanText(ResultCode, "MESSAGE0") + BanText(ResultCode, "MESSAGE1");
        default:
            return OtherErrorText(errorMessage);
    }
}

// If the server refuses a retry, the text begins with a warning that an earlier attempt may have succeeded.
std::string Message::OtherErrorText(const std::string& errorMessage) const {
    const std::string details =
        MessageResultCodeUtility::MakeEtcErrorMessage(ResultCode, Name(), errorMessage);
    const bool mayHaveSucceeded = IsRefused() && IsRetry && !IsReadOnly(requestInfo->path);
    return mayHaveSucceeded ? TextOf("NETWORK_ERROR_MAY_HAVE_COUNTED") + "\n\n" + details : details;
}

bool Message::CallErrorDialogCallback() {
    IsDone = true;
    try {
        return OnErrorDialog && OnErrorDialog(*this, ErrorType, ResultCode);
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Dialog, "type=" + Name(), &error);
        return false;
    }
}

void Message::ErrorDialogCallbackRetry() {
    if (CallErrorDialogCallback()) return;
    Debug::Log("retry send message=", Name());
    IsRetry = true;
    Loading::Instance()->Resume();  // restores the loading indicators that ShowError has hidden
    StartSend();
}

void Message::ErrorDialogCallbackReturnLogin() {
    if (CallErrorDialogCallback()) return;
    const auto& scenes = GameSceneManager::Instance();
    if (scenes->IsLoading()) return;
    returnToTitle.screen = CurrentScreen();
    scenes->ChangeScene(GameSceneName::Title, nullptr, {.fadeOn = true, .updateHeader = false});
}

}  // namespace game
