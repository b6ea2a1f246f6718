/*
 * Builds the server selection dialog: GenerateForSelectServer creates it from its prefab and sets
 * up the base dialog, then ShowServers fills in the title and adds a row for each server. A click
 * on a row goes straight to the `selected` callback, separately from the two delegates of the base
 * dialog.
 */
#include "game/devtools/DebugSelectServerDialog.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/devtools/DebugSelectServerItem.h"
#include "game/net/Message.h"

namespace game {

engine::Ptr<DebugSelectServerDialog> DebugSelectServerDialog::GenerateForSelectServer(
    engine::Action<Server> selected, EndedDelegate onEnded, SelectedDelegate onSelected) {
    auto dialog = Dialog::Generate<DebugSelectServerDialog>(PrefabPath);
    if (!dialog) return nullptr;
    dialog->System = true;
    dialog->SetupBase(std::nullopt, std::move(onEnded), std::move(onSelected));
    dialog->SetupButtonSelection();
    dialog->ShowServers(selected);
    return dialog;
}

void DebugSelectServerDialog::ShowServers(const engine::Action<Server>& selected) {
    DialogTitleText->SetText(Join("Select Server(", GetName(NetworkDefinition::CurrentServer()), ") - (",
                                  Message::GetServerName(), ")"));
    // The highlighted row comes from the saved selection, while the title shows the server in use.
    // With Non saved, the Development row is red.
    auto current = static_cast<Server>(SaveDataUtility::GetInt(SaveDataUtility::DebugKeySelectServer));
    if (current == Server::Non) current = Server::Development;

    for (const auto& attached : GetAttachedValues(Server())) {
        const Server server = attached.member;
        auto row =
            engine::Instantiate<DebugSelectServerItem>("UI/Debug/Prefabs/DebugSelectServerItem", BaseList);
        row->SetServerInformation(server);
        row->ChangeButtonColor(server == current);
        // Every row stores its own copy of the callback.
        row->SetOnClickButtonCallback(selected);
    }
}

REGISTER_COMPONENT(DebugSelectServerDialog)

}  // namespace game
