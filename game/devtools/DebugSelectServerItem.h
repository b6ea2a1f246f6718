/*
 * Connects one row's button to one server. The dialog sets the server, colour and callback after
 * creating the row; a click then hands the stored server to the callback.
 */
#pragma once
#include "engine/core/Action.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/net/NetworkDefinition.h"

namespace game {

// A row with the name of a game server in DebugSelectServerDialog.
class DebugSelectServerItem : public engine::Component {
public:
    void SetServerInformation(Server server);
    void ChangeButtonColor(bool isCurrent);
    void SetOnClickButtonCallback(engine::Action<Server> action) {
        OnClickButtonCallback = std::move(action);
    }
    // Both values must be set before the first click: until SetServerInformation runs,
    // SelectServer is Non.
    void OnClickButton() { OnClickButtonCallback(SelectServer); }

private:
    engine::Ptr<engine::Image> ServerButton;
    engine::Ptr<engine::Text> ServerName;
    engine::Action<Server> OnClickButtonCallback;
    Server SelectServer = Server::Non;

    BOOST_DESCRIBE_CLASS(DebugSelectServerItem, (engine::Component), (OnClickButton), (),
                         (ServerButton, ServerName, OnClickButtonCallback))
};

}  // namespace game
