#pragma once
#include <boost/json/fwd.hpp>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>

#include "engine/core/Routine.h"
#include "game/core/DateTime.h"
#include "game/net/DataBasis.h"
#include "game/net/MessageResultCode.h"
#include "game/net/RequestMode.h"

namespace game {

class LoadingScope;
struct RequestInfo;

// A request to the game server and its reply. To send the request, co_await Send(). If it fails, an error
// dialog offers a retry or returns to the title screen. After Send, check IsSuccess and the flags of the
// request class, then get the reply's record from ReceiveData().
class Message : public std::enable_shared_from_this<Message> {
public:
    // A callback for the result of a request. Must return true if it has handled the result, even if this is
    // an error. If it returns false, the request fails and an error dialog opens.
    using FinishedCallback = std::function<bool(Message&)>;
    // A callback for errors. Must return true if it has handled the error. If it returns false, the game
    // retries the request or returns to the title screen, as chosen by the player in the error dialog.
    using ErrorDialogCallback = std::function<bool(Message&, MessageErrorType, MessageResultCode)>;

    Message();
    Message(const Message&) = delete;
    virtual ~Message();

    engine::Routine Send();

    // Callbacks and options, to be set before Send.
    FinishedCallback OnMessageFinished;  // called after the reply has been parsed and checked
    ErrorDialogCallback OnErrorDialog;   // called after an error dialog has been closed
    // If true, the player can retry the request after a lost connection. Set this to false if the request
    // must not be processed twice, because the first attempt may have reached the server.
    bool IsRetryWithConnectionError = true;
    // If true, no error dialog is shown when the server refuses the request. Set this for requests that are
    // sent at startup: the dialog would return to the title screen, where the same request would fail again.
    bool IsRefusalExpected = false;
    bool IsBinaryReceive = false;   // stores a binary reply in GameManager::MasterBinaryData
    bool IsLenientReceive = false;  // accepts values of the wrong type in the reply; see JsonReadContext

    // Use Silent for requests that the player hasn't triggered, so no error dialog interrupts the player.
    void SetMode(RequestMode mode);

    // Debug option: passes the text of the reply to DebugLogWriter.
    bool IsDebugLogTextOutput = false;

    // The outcome of the request, valid after Send.
    bool IsSuccess = true;
    // True if the reply is valid and reports either success or an error code that the request class handles.
    bool IsSuccessConvertJsonToObject = false;
    // True if this is a retry. An earlier attempt may have succeeded, even though its reply was lost.
    bool IsRetry = false;
    bool IsDone = false;
    // Returns true if the server rejected the request with an error code that the request class doesn't
    // handle, or if it failed to handle the request (HTTP status 500). General errors, such as maintenance or
    // an expired session, don't count.
    bool IsRefused() const;
    MessageErrorType ErrorType = MessageErrorType::Non;
    MessageResultCode ResultCode = MessageResultCode::Non;
    DateTime ServerTime;

    // Returns the API host of the current server from the deployment settings.
    static std::string GetServerName();

protected:
    // Hooks for derived classes. OnSendContent can modify the request, or cancel it by returning false.
    // OnNetworkFinishedContent is called before all other callbacks and can accept expected error codes.
    virtual bool OnSendContent(std::string& /*url*/, boost::json::object& /*data*/) { return true; }
    virtual bool OnNetworkFinishedContent(bool& /*success*/, MessageResultCode& /*resultCode*/) {
        return true;
    }
    virtual void OnClearState() {}

    // Called after a reply that reports success. Returns false if the reply is unusable, which is treated
    // like a lost connection.
    virtual bool ProcessReply() { return true; }

    // Treats expected error codes as success. `expected` contains pairs of an error code and a flag, which is
    // set to true if the server has returned this code. The flag can be null. Always returns true, which is
    // also the result that OnNetworkFinishedContent needs.
    static bool AcceptExpectedCodes(bool& success, MessageResultCode resultCode,
                                    std::initializer_list<std::pair<MessageResultCode, bool*>> expected);

    // The records of the request (null if it has none) and of the reply (null until it is received).
    // `requestInfo` describes their types.
    std::shared_ptr<void> SendDataValue, ReceiveDataValue;

private:
    static engine::Routine SendAndWait(std::shared_ptr<Message> message);
    static engine::Routine SendProcess(std::shared_ptr<Message> message);
    engine::RoutineHandle StartSend();
    engine::RoutineHandle SendToServer(const std::string& body);
    void ClearState();
    void SetUrl();
    bool CallSendContent(boost::json::object& data);
    std::string RequestHash(const std::string& body) const;
    bool IsServerErrorForced() const;

    void OnNetworkFinished(bool isReceived, const std::string& body);
    MessageResultCode EvaluateReply(const std::string& body, std::string& errorMessage);
    MessageResultCode ReadServerTime(const boost::json::value& reply);
    MessageResultCode ReadResultCode(const boost::json::value& reply);
    MessageResultCode FillReceiveData(const boost::json::value& reply);
    bool CallNetworkFinishedContent(bool success);
    void ClassifyError(bool isReceived);
    bool CallFinishedCallback();
    void EndAsFailure();
    bool IsErrorDialogUnanswered() const;
    bool IsScreenBeingReplaced() const;
    bool IsAbandoned() const { return isInBackground && waiter.expired(); }

    void ShowError(const std::string& errorMessage);
    bool IsErrorIgnored() const;
    bool CanRetry() const;
    bool JoinOpenErrorDialog();
    void OpenErrorDialog(const std::string& errorMessage);
    std::string ErrorText(const std::string& errorMessage) const;
    std::string OtherErrorText(const std::string& errorMessage) const;
    bool CallErrorDialogCallback();
    void ErrorDialogCallbackRetry();
    void ErrorDialogCallbackReturnLogin();

    std::string Name() const;  // name of the request class

    const RequestInfo* requestInfo = nullptr;  // null until the request is sent for the first time
    bool isInBackground = false;
    std::string Url;
    std::size_t hostLength = 0;  // length of scheme and host in Url; the request hash excludes them
    std::shared_ptr<LoadingScope> loadingMask;  // blocks input while a foreground request is running
    std::weak_ptr<void> waiter;                 // expires when no coroutine awaits this request any more
    engine::Ptr<engine::RefCounted> errorDialog;
    engine::Ptr<engine::RefCounted> screen;  // the screen that was open when the request was sent
};

// Base class of all requests. A derived class declares its URL, its records, and flags for expected errors.
// It must also be listed in one of the files net/*Requests.cpp. Example:
//
//   struct MessageUserGetUser : Request<MessageUserGetUser> {
//       static constexpr const char* URL = "//{0}/{1}/user/get_user";
//       struct MessageSendData : DataBasis {…};       // optional; without it, the body is "{}"
//       struct MessageReceiveData : DataBasis {…};    // optional; without it, only the result code is read
//       bool IsUserIdEmpty = false;                   // set by OnNetworkFinishedContent
//   };
//
//   auto message = MessageUserGetUser::New({.user_id = 5});
//   co_await message->Send();
template <class Derived>
class Request : public Message {
public:
    static std::shared_ptr<Derived> New() { return std::make_shared<Derived>(); }

    template <class M = Derived>
    static std::shared_ptr<M> New(typename M::MessageSendData sendData) {
        auto message = std::make_shared<M>();
        message->SendDataValue = std::make_shared<typename M::MessageSendData>(std::move(sendData));
        return message;
    }

    // Returns a copy of the reply's record. Returns null unless the server has sent result code 0 (success).
    template <class M = Derived>
    std::shared_ptr<typename M::MessageReceiveData> ReceiveData() const {
        if (!ReceiveDataValue) return nullptr;
        return Clone(*static_cast<const typename M::MessageReceiveData*>(ReceiveDataValue.get()));
    }
};

}  // namespace game
