#pragma once
#include "engine/ui/Text.h"
#include "game/net/NetworkDefinition.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Lists the game servers, with the current one in red. Passes the selected server to a callback, which must
// switch to it.
class DebugSelectServerDialog : public ButtonDialog {
public:
    static constexpr const char* PrefabPath = "UI/Debug/Prefabs/DebugSelectServerDialog";

    static engine::Ptr<DebugSelectServerDialog> GenerateForSelectServer(
        engine::Action<Server> selected, EndedDelegate onEnded = nullptr,
        SelectedDelegate onSelected = nullptr);

private:
    void ShowServers(const engine::Action<Server>& selected);

    engine::Ptr<engine::Text> DialogTitleText;
    ObjectPtr BaseList;  // contains a row for each server

    BOOST_DESCRIBE_CLASS(DebugSelectServerDialog, (ButtonDialog), (), (), (DialogTitleText, BaseList))
};

}  // namespace game
