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

// The server was reached but failed itself.
bool IsServerFailure(std::string error) {
    std::transform(error.begin(), error.end(), error.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    return error.find("500") != error.npos || error.find("internal") != error.npos;
}

// The message that leads to the title, while it can be read, and the screen that was left by it last. One is
// enough, whatever else fails on the way.
struct {
    engine::Ptr<engine::Referenced> dialog, screen;
} wayToTitle;

// The question whether to try again, and all that it is about: without a line, several requests fail at once.
using Requests = std::vector<std::shared_ptr<Message>>;
struct {
    engine::Ptr<engine::Referenced> dialog;
    std::shared_ptr<Requests> requests;
} lostConnection;

engine::Ptr<engine::Referenced> ScreenOnShow() {
    return GameSceneManager::Instance()->GetMainScene<SceneBase>();
}

// Also of a world on this machine that can't be kept.
std::string ConnectionText() {
    if (NetworkManager::LastError().starts_with("507"))
        return TextManager::Instance().GetString("ERROR_STORAGE_FULL");
    std::string language = engine::TheDevice().language->Code();
    const char* key = language.starts_with("zh")   ? "NETWORK_ERROR_RETRY_CN"
                      : language.starts_with("ja") ? "NETWORK_ERROR_RETRY_JP"
                                                   : "NETWORK_ERROR_RETRY";
    return TextManager::Instance().GetString(key);
}

}  // namespace

Message::Message() = default;
Message::~Message() = default;

std::string Message::GetServerName() {
    return PackageAttributeExtensions::GetHostName(NetworkDefinition::CurrentServer(), GameRegion::ja);
}

void Message::BeQuiet() {
    IsInBackground = true;
    OnMessageFinished = [](Message& finished) {
        finished.IsSuccess = finished.IsSuccessConvertJsonToObject;
        return true;
    };
}

// The sending belongs to the root manager, so it goes on when the screen that waits for it is left.
engine::Routine Message::Send() { return WaitFor(shared_from_this()); }

engine::Routine Message::WaitFor(std::shared_ptr<Message> message) {
    auto asker = std::make_shared<bool>();
    message->asker = asker;
    message->IsRepeated = false;
    engine::RoutineHandle sending = GameManager::Instance()->StartRoutine(SendProcess(message));
    co_await sending;
}

engine::Routine Message::SendProcess(std::shared_ptr<Message> message) {
    co_await engine::Settled(message->StartSend());  // goes on in the frame of the reply
    co_await engine::Until([message = message.get()] {
        return (message->IsDone || message->IsErrorUnanswered()) && !message->IsScreenLeft();
    });
    message->IsDone = true;
}

// A change of scene has ended the error dialog: what waits for this request must not wait for ever.
bool Message::IsErrorUnanswered() const { return errorDialog.Raw() && !errorDialog; }

// For the title. It learns nothing any more: it would go on, and tell there of what it thinks has happened.
bool Message::IsScreenLeft() const { return screen && screen.Raw() == wayToTitle.screen.Raw(); }

bool Message::IsRefused() const {
    return ErrorType == MessageErrorType::Etc && ResultCode < Code::StartDefine;
}

void Message::ClearState() {
    IsSuccess = true;
    IsSuccessConvertJsonToObject = IsDone = false;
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

std::string Message::Name() const { return info ? std::string(info->name) : typeid(*this).name(); }

engine::RoutineHandle Message::StartSend() {
    if (!info) info = FindRequest(*this);
    ClearState();
    screen = ScreenOnShow();
    if (!info) {
        FatalError::Report(GameErrorCode::Message_Unknown, "not found URL type=" + Name());
        EndAsFailure();
        return {};
    }
    if (!IsInBackground) busy = std::make_shared<LoadingHold>();
    SetUrl();
    boost::json::object data;
    if (SendDataValue) data = info->send->Write(SendDataValue.get());
    try {
        if (!OnSendContent(Url, data)) {
            Debug::LogWarning("Message#Send not prepared");
            EndAsFailure();
            return {};
        }
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Send, "type=" + Name(), &error);
    }

    NetworkManager::ReqWork exchange;
    exchange.idnt = Name();
    exchange.url = Url;
    exchange.postData = boost::json::serialize(data);
    exchange.contentType = "application/json";
    exchange.isBinaryReceive = IsBinaryReceive;
    exchange.mayRepeat = OnlyAsks(info->path);
    exchange.isInBackground = IsInBackground;
    if (const auto& session = GameManager::Instance()->SessionID)
        exchange.headers.emplace_back("X-Oxu-SessionId", *session);
    exchange.headers.emplace_back("X-Oxu-RequestHash", RequestHash(*exchange.postData));
    exchange.headers.emplace_back("X-Oxu-MASTERDATAVERSIONHASH",
                                  SaveDataUtility::GetString(SaveDataUtility::KeyMasterHash));
    exchange.onFinish = [message = shared_from_this()](const std::string&, bool success,
                                                       const std::optional<std::string>& html) {
        message->OnNetworkFinished(success, html.value_or(""));
        return true;
    };
    return NetworkManager::StartSend(std::move(exchange));
}

// The server's information names the host for everything after it.
void Message::SetUrl() {
    const std::string& named = GameManager::Instance()->HostName;
    std::string host = NetworkDefinition::WithScheme(named.empty() ? GetServerName() : named);
    hostEnd = host.size();
    std::string path(info->url);
    Url = Format(path.substr(path.find("{0}")), host, NetworkDefinition::ApiVersionUrl) +
          Format("?client_type={0}&client_version={1}", static_cast<int>(NetworkDefinition::ClientType),
                 NetworkDefinition::ClientVersion) +
          "&time_stamp=" + std::to_string(DateTime::Now().Ticks());
    if (const auto& user = UserDataManager::Instance()->UserData)
        Url += "&user_id=" + std::to_string(user->id);
}

// Proves to the server that the request comes from this client and arrived as it was sent.
std::string Message::RequestHash(const std::string& body) const {
    std::string text = Url.substr(hostEnd) + " " + body;
    if (const auto& session = GameManager::Instance()->SessionID) text += " " + *session;
    text += " " + DeploymentSettings::GetString("requestKey");
    if (IsServerErrorForced()) {
        Debug::Log("DEBUG FORCE ERROR - SERVER");
        text = "";
    }
    return Utility::BytesToHexString(EncryptUtility::CalcSha256(AsBytes(text)));
}

bool Message::IsServerErrorForced() const {
    const auto& network = NetworkManager::Instance();
    return network->DebugForceErrorServer != Code::Non && network->IsForced(Name());
}

void Message::OnNetworkFinished(bool isReceived, const std::string& html) {
    bool success = isReceived;
    std::string errorMessage;
    Code code = isReceived ? Judge(html, success, errorMessage) : Code::Non;
    if (success && !IsUsableReply()) {
        isReceived = success = false;
        code = Code::Non;
    }

    bool isAccepted = false;
    ResultCode = code;
    try {
        isAccepted = OnNetworkFinishedContent(success, ResultCode);
    } catch (const std::exception& error) {
        Debug::LogWarning("Message#OnNetworkFinished call fail OnNetworkFinishedContent e=", error.what());
    }
    success = success && isAccepted;
    IsSuccessConvertJsonToObject = success;
    IsDone = true;
    if (!success) {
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
    busy = nullptr;
    if (OnMessageFinished) {
        if (CallFinished()) return;
        if (success) ErrorType = MessageErrorType::Etc;
        success = false;
    }
    if (!success) ShowError(errorMessage);
}

bool Message::CallFinished() {
    try {
        return OnMessageFinished(*this);
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::Message_Callback_Finish, "type=" + Name(), &error);
        return false;
    }
}

// The first thing wrong with the reply decides.
MessageResultCode Message::Judge(const std::string& html, bool& success, std::string& errorMessage) {
    success = false;
    if (IsDebugLogTextOutput) DebugLogWriter::LogWrite(html, "json_" + Name(), false);
    if (html.empty()) {
        Debug::LogWarning("Message#OnNetworkFinished nothing html idnt=[", Name(), "]");
        return Code::NothingHtml;
    }
    boost::json::error_code error;
    boost::json::value reply = boost::json::parse(html, error);
    if (error || !reply.is_object()) {
        Debug::LogWarning("Message#OnNetworkFinished JSON Fail idnt=[", Name(), "]");
        return Code::WrongJson;
    }
    Code code = ReadResultCode(reply);
    if (code == Code::Success) code = FillReceiveData(reply);
    success = code == Code::Success;
    if (success && IsDebugLogTextOutput && info->receive)
        DebugLogWriter::LogWrite(html, "api_" + Name() + "+MessageReceiveData", false);
    if (success) return code;
    if (Debug::isOutputLog)
        Debug::LogWarning("Message#OnNetworkFinished req fail resultCode idnt=[", Name(),
                          "] resultCode=", EnumName(code), " html=[",
                          JsonUtility::ToLogText(reply).substr(0, 1000), "]");
    if (auto* text = reply.get_object().if_contains("error_message"); text && text->is_string())
        errorMessage = text->get_string();
    return code;
}

MessageResultCode Message::ReadResultCode(const boost::json::value& reply) {
    Text time;
    if (!JsonUtility::JsonToObject(reply, "time", time) || !time.HasValue()) return Code::NothingServerTime;
    ServerTime = DateTime::Parse(time).value_or(DateTime());
    // Its zone is known once there are tables.
    if (GameManager::Instance()->IsGetMasterDataEnd && !ConfigDatabase::GetAll().empty())
        MenuUtility::FollowServer(time, NetworkManager::LastSeconds(), NetworkManager::LastDate());
    int value = 0;
    if (!reply.get_object().contains("result_code") ||
        !JsonUtility::JsonToObject(reply, "result_code", value))
        return Code::NothingResultCode;
    Code code = MessageResultCodeUtility::Change(value);
    if (code == Code::Non) code = Code::UndefinedResultCode;
    if (!IsServerErrorForced()) return code;
    code = NetworkManager::Instance()->DebugForceErrorServer;
    Debug::Log("DEBUG FORCE ERROR - CHANGE CODE=", EnumName(code));
    return code;
}

MessageResultCode Message::FillReceiveData(const boost::json::value& reply) {
    if (!info->receive) return Code::Success;
    std::shared_ptr<void> record = info->receive->New();
    if (!info->receive->Read(record.get(), reply, JsonReader{IsLenientReceive, info->name}))
        return Code::JsonDecodeError;
    ReceiveDataValue = record;
    if (Debug::isOutputLog)
        Debug::Log(info->name,
                   ":receiveValue=", Utility::ToDefaultString(*info->receive, record.get()).substr(0, 10240));
    return Code::Success;
}

bool Message::Absorb(bool& success, MessageResultCode resultCode,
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
    busy = nullptr;
    IsSuccess = false;
    IsDone = true;
}

// The caller waits until the dialog has been closed, and on while the request is sent again.
void Message::ShowError(const std::string& errorMessage) {
    IsSuccess = false;
    const bool isTitleNext = screen.Raw() && screen.Raw() == wayToTitle.screen.Raw();
    if (IsForgotten() || isTitleNext) return;
    if (IsRefused() && (MayBeRefused || IsInBackground)) return;
    IsDone = false;
    Loading::Instance()->ForcedTermination(LoadType::Normal);  // the player has to reach the message
    if (wayToTitle.dialog) {
        errorDialog = wayToTitle.dialog;
        return;
    }
    const bool isWayBack = ErrorType == MessageErrorType::Connect && IsRetryWithConnectionError;
    if (isWayBack && lostConnection.dialog) {
        errorDialog = lostConnection.dialog;
        lostConnection.requests->push_back(shared_from_this());
        return;
    }
    auto requests = std::make_shared<Requests>(1, shared_from_this());
    auto forAll = [&requests](void (Message::*action)()) {
        return [requests, action] {
            const auto [all, answer] = std::pair(*requests, action);  // the dialog may end before the last
            if (lostConnection.requests == requests) lostConnection = {};
            for (const auto& each : all) (each.get()->*answer)();
        };
    };
    const TextManager& texts = TextManager::Instance();
    ErrorDialog dialog;
    dialog.first = {"COMMON_BUTTON_CLOSE", forAll(&Message::ErrorDialogCallbackReturnLogin)};
    switch (ErrorType) {
        case MessageErrorType::Connect:
            dialog.text =
                IsRetryWithConnectionError ? ConnectionText() : TextOf("NETWORK_ERROR_MAY_HAVE_COUNTED");
            if (Debug::isDebugBuild)
                dialog.text += "\n\nrequest=" + Name() + "\nerror=" + NetworkManager::LastError();
            if (isWayBack)
                dialog.cancel = std::exchange(
                    dialog.first, {"COMMON_BUTTON_RETRY", forAll(&Message::ErrorDialogCallbackRetry)});
            break;
        case MessageErrorType::Maintenance:
            dialog.text = texts.GetString("NETWORK_ERROR_MAINTENANCE");
            break;
        case MessageErrorType::Session:
            dialog.text = texts.GetString("NETWORK_ERROR_CONNECT");
            break;
        case MessageErrorType::Master:
            dialog.text = texts.GetString("NETWORK_ERROR_MASTER_VERSION_OLD");
            dialog.first.textID = "COMMON_BUTTON_OK";
            GameManager::Instance()->IsDifferenceMasterHash = true;
            break;
        case MessageErrorType::Ban: {
            std::string key = Format("NETWORK_ERROR_USER_BANNED_LV{0}_",
                                     ResultCode == Code::USER_BAN_ACCOUNT_SUSPENSION ? 4 : 3);
            dialog.shape = ErrorDialog::Shape::Medium;
            dialog.title = texts.GetString(key + "CAPTION");
            dialog.text = texts.GetString(key + "MESSAGE0") + texts.GetString(key + "MESSAGE1");
            dialog.cancel = std::exchange(dialog.first, {});
            break;
        }
        default: {
            dialog.text = MessageResultCodeUtility::MakeEtcErrorMessage(ResultCode, Name(), errorMessage);
            // The server refuses what the screen still offers: the club isn't as this device knows it,
            // perhaps since the first try has counted. Before the login nothing is about a club.
            const bool mayHaveCounted = IsRepeated && !OnlyAsks(info->path);
            if (IsRefused() && (mayHaveCounted || GameManager::Instance()->SessionID))
                dialog.text =
                    TextOf(mayHaveCounted ? "NETWORK_ERROR_MAY_HAVE_COUNTED" : "NETWORK_ERROR_REFUSED") +
                    "\n\n" + dialog.text;
        }
    }
    Debug::LogError(dialog.text);
    errorDialog = dialog.Show();
    if (isWayBack)
        lostConnection = {errorDialog, requests};
    else if (!OnErrorDialog)
        wayToTitle.dialog = errorDialog;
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
    IsRepeated = true;
    Loading::Instance()->Resume();  // whoever waits for this request keeps the player waiting
    StartSend();
}

void Message::ErrorDialogCallbackReturnLogin() {
    if (CallErrorDialogCallback()) return;
    const auto& scenes = GameSceneManager::Instance();
    if (scenes->IsLoading()) return;
    wayToTitle.screen = ScreenOnShow();
    scenes->ChangeScene(GameSceneName::Title, nullptr, true, false, false);
}

}  // namespace game
