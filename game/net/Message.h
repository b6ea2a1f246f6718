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

namespace game {

class LoadingHold;
struct RequestInfo;

// One request to the game server, from its record to the judged reply. Waiting for Send is all that a caller
// does; a failure shows its own error dialog, which may send again, and otherwise leads to the title. After
// the wait the caller looks at IsSuccess, at the request's own flags, then takes the reply's record.
class Message : public std::enable_shared_from_this<Message> {
public:
    // Both may say by true that they have dealt with the outcome.
    using FinishedCallback = std::function<bool(Message&)>;
    using ErrorDialogCallback = std::function<bool(Message&, MessageErrorType, MessageResultCode)>;

    Message();
    Message(const Message&) = delete;
    virtual ~Message();

    engine::Routine Send();

    // Set before Send.
    FinishedCallback OnMessageFinished;  // the reply has been judged
    ErrorDialogCallback OnErrorDialog;   // an error dialog has been closed
    bool IsRetryWithConnectionError =
        true;                       // false: nobody may ask twice, since the first time may have counted
    bool IsInBackground = false;    // the player goes on meanwhile, and no error follows him to other screens
    bool MayBeRefused = false;      // only the caller learns of it: the title would lead to the same refusal
    bool IsBinaryReceive = false;   // the reply is master data, kept by GameManager::MasterBinaryData
    bool IsLenientReceive = false;  // values that don't fit are left at their defaults

    // For a request that nobody has asked for: only its caller learns of a failure. An error would hold the
    // player up, or even lead to the title.
    void BeQuiet();

    // For developers who follow its replies.
    bool IsDebugLogTextOutput = false;

    // Read after Send.
    bool IsSuccess = true;
    bool IsSuccessConvertJsonToObject = false;  // false as well when nothing was judged
    bool IsRepeated = false;                    // an earlier try may have counted, its reply was lost
    bool IsDone = false;
    bool IsRefused() const;  // the server has answered, but doesn't do it, for a reason without a flag
    MessageErrorType ErrorType = MessageErrorType::Non;
    MessageResultCode ResultCode = MessageResultCode::Non;
    DateTime ServerTime;

    // The API host of this build's server.
    static std::string GetServerName();

protected:
    // For request classes: the last chance to change what is sent (false: don't send), and the first look at
    // the judged reply. Codes that the class expects become its flags and a success.
    virtual bool OnSendContent(std::string& /*url*/, boost::json::object& /*data*/) { return true; }
    virtual bool OnNetworkFinishedContent(bool& /*success*/, MessageResultCode& /*resultCode*/) {
        return true;
    }
    virtual void OnClearState() {}

    // False: whatever came counts as no reply at all.
    virtual bool IsUsableReply() { return true; }

    // The usual way to do so.
    static bool Absorb(bool& success, MessageResultCode resultCode,
                       std::initializer_list<std::pair<MessageResultCode, bool*>> expected);

    std::shared_ptr<void> SendDataValue, ReceiveDataValue;  // of the types that the catalogue names

private:
    static engine::Routine WaitFor(std::shared_ptr<Message> message);
    static engine::Routine SendProcess(std::shared_ptr<Message> message);
    engine::RoutineHandle StartSend();
    void ClearState();
    void SetUrl();
    std::string RequestHash(const std::string& body) const;
    bool IsServerErrorForced() const;

    void OnNetworkFinished(bool isReceived, const std::string& html);
    MessageResultCode Judge(const std::string& html, bool& success, std::string& errorMessage);
    MessageResultCode ReadResultCode(const boost::json::value& reply);
    MessageResultCode FillReceiveData(const boost::json::value& reply);
    bool CallFinished();
    void EndAsFailure();
    bool IsErrorUnanswered() const;
    bool IsScreenLeft() const;
    bool IsForgotten() const { return IsInBackground && asker.expired(); }

    void ShowError(const std::string& errorMessage);
    bool CallErrorDialogCallback();
    void ErrorDialogCallbackRetry();
    void ErrorDialogCallbackReturnLogin();

    std::string Name() const;  // of the request class

    const RequestInfo* info = nullptr;
    std::string Url;
    std::size_t hostEnd = 0;            // the hash covers what follows the host
    std::shared_ptr<LoadingHold> busy;  // from the sending to the judged reply
    std::weak_ptr<void> asker;          // lives as long as somebody waits
    engine::Ptr<engine::Referenced> errorDialog;
    engine::Ptr<engine::Referenced> screen;  // that was there at the sending
};

// Base of a request class, which names its path and its records and little else. It also stands in a list of
// net/*Requests.cpp, which describes its records:
//
//   struct MessageUserGetUser : Request<MessageUserGetUser> {
//       static constexpr const char* URL = "//{0}/{1}/user/get_user";
//       struct MessageSendData : DataBasis {…};       // without one "{}" is sent
//       struct MessageReceiveData : DataBasis {…};    // without one the result code is all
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

    // A copy of the reply's record; null without a reply of result code 0.
    template <class M = Derived>
    std::shared_ptr<typename M::MessageReceiveData> ReceiveData() const {
        if (!ReceiveDataValue) return nullptr;
        return Clone(*static_cast<const typename M::MessageReceiveData*>(ReceiveDataValue.get()));
    }
};

}  // namespace game
