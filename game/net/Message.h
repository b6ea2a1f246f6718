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

// A request to the game server and its reply. To send it, co_await Send(). If the request fails, an error
// dialog offers a retry or returns to the title. After Send, check IsSuccess and the flags of the request
// class, then get the reply's record from ReceiveData().
class Message : public std::enable_shared_from_this<Message> {
public:
    // Both return true if they have handled the outcome. If a FinishedCallback returns false, the request
    // fails. If an ErrorDialogCallback returns false, the default action of the dialog follows: a retry or
    // the return to the title.
    using FinishedCallback = std::function<bool(Message&)>;
    using ErrorDialogCallback = std::function<bool(Message&, MessageErrorType, MessageResultCode)>;

    Message();
    Message(const Message&) = delete;
    virtual ~Message();

    engine::Routine Send();

    // Set these before Send.
    FinishedCallback OnMessageFinished;  // called after the reply has been evaluated
    ErrorDialogCallback OnErrorDialog;   // called after an error dialog has been closed
    // Set to false if the request must not be repeated, because the first attempt may have succeeded even
    // though its reply was lost.
    bool IsRetryWithConnectionError = true;
    // If true, a refusal is only reported to the caller. A dialog would return to the title, which leads to
    // the same refusal.
    bool IsRefusalExpected = false;
    bool IsBinaryReceive = false;   // the reply is master data, stored in GameManager::MasterBinaryData
    bool IsLenientReceive = false;  // tolerates values of the wrong type, see JsonReader

    // Use Silent for requests that the player hasn't triggered, so that they aren't interrupted by an error
    // dialog or returned to the title.
    void SetMode(RequestMode mode);

    // Debug option: passes the replies to DebugLogWriter.
    bool IsDebugLogTextOutput = false;

    // Results, valid after Send.
    bool IsSuccess = true;
    bool IsSuccessConvertJsonToObject = false;  // also false if no reply was evaluated
    bool IsRetry = false;                       // this is a retry, so the first attempt may have succeeded
    bool IsDone = false;
    // Returns true if the server refused the request for a reason for which its class has no flag.
    bool IsRefused() const;
    MessageErrorType ErrorType = MessageErrorType::Non;
    MessageResultCode ResultCode = MessageResultCode::Non;
    DateTime ServerTime;

    // The API host of the current server.
    static std::string GetServerName();

protected:
    // Hooks for request classes. OnSendContent can modify the request, or cancel it by returning false.
    // OnNetworkFinishedContent is called before all other callbacks when the reply has been evaluated. It
    // turns expected error codes into flags of the class and treats them as a success.
    virtual bool OnSendContent(std::string& /*url*/, boost::json::object& /*data*/) { return true; }
    virtual bool OnNetworkFinishedContent(bool& /*success*/, MessageResultCode& /*resultCode*/) {
        return true;
    }
    virtual void OnClearState() {}

    // Returns false if the reply is unusable, which is treated like a lost connection.
    virtual bool IsUsableReply() { return true; }

    // Helper to implement OnNetworkFinishedContent: an expected code sets its flag (if any) and is
    // treated as a success.
    static bool AcceptExpectedCodes(bool& success, MessageResultCode resultCode,
                                    std::initializer_list<std::pair<MessageResultCode, bool*>> expected);

    std::shared_ptr<void> SendDataValue, ReceiveDataValue;  // their types are in the request catalogue

private:
    bool IsInBackground = false;
    static engine::Routine WaitFor(std::shared_ptr<Message> message);
    static engine::Routine SendProcess(std::shared_ptr<Message> message);
    engine::RoutineHandle StartSend();
    void ClearState();
    void SetUrl();
    std::string RequestHash(const std::string& body) const;
    bool IsServerErrorForced() const;

    void OnNetworkFinished(bool isReceived, const std::string& html);
    MessageResultCode EvaluateReply(const std::string& html, bool& success, std::string& errorMessage);
    MessageResultCode ReadResultCode(const boost::json::value& reply);
    MessageResultCode FillReceiveData(const boost::json::value& reply);
    bool CallFinished();
    void EndAsFailure();
    bool IsErrorUnanswered() const;
    bool IsScreenLeft() const;
    bool IsAbandoned() const { return IsInBackground && waiter.expired(); }

    void ShowError(const std::string& errorMessage);
    bool CallErrorDialogCallback();
    void ErrorDialogCallbackRetry();
    void ErrorDialogCallbackReturnLogin();

    std::string Name() const;  // name of the request class

    const RequestInfo* info = nullptr;
    std::string Url;
    std::size_t hostLength = 0;  // length of scheme and host in Url; not covered by the request hash
    std::shared_ptr<LoadingScope> loadingMask;  // exists from sending until the reply has been evaluated
    std::weak_ptr<void> waiter;                 // expires when no routine waits for this request any more
    engine::Ptr<engine::RefCounted> errorDialog;
    engine::Ptr<engine::RefCounted> screen;  // the screen that was open when the request was sent
};

// Base class of all requests. A derived class declares its path, its records, and flags for expected errors.
// Add it to a list in net/*Requests.cpp as well, which instantiates the descriptions of its records:
//
//   struct MessageUserGetUser : Request<MessageUserGetUser> {
//       static constexpr const char* URL = "//{0}/{1}/user/get_user";
//       struct MessageSendData : DataBasis {…};       // optional: default "{}"
//       struct MessageReceiveData : DataBasis {…};    // optional: default only a result code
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

    // Returns a copy of the reply's record, or null if there was no reply with result code 0.
    template <class M = Derived>
    std::shared_ptr<typename M::MessageReceiveData> ReceiveData() const {
        if (!ReceiveDataValue) return nullptr;
        return Clone(*static_cast<const typename M::MessageReceiveData*>(ReceiveDataValue.get()));
    }
};

}  // namespace game
