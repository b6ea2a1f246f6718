/*
 * Fills in a server row: its label, the server that a click will report, and its red or white
 * button.
 */
#include "game/devtools/DebugSelectServerItem.h"

#include "engine/core/Register.h"

namespace game {

void DebugSelectServerItem::SetServerInformation(Server server) {
    SelectServer = server;
    ServerName->SetText(GetName(server));
}

void DebugSelectServerItem::ChangeButtonColor(bool isCurrent) {
    ServerButton->SetColor(isCurrent ? engine::Color(1, 0, 0) : engine::Color(1, 1, 1));
}

REGISTER_COMPONENT(DebugSelectServerItem)

}  // namespace game
