#pragma once
#include "engine/ui/TextInput.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks for the transfer ID and password that another device shows. They are never logged.
class DataMigrationInputDialog : public ButtonDialog {
public:
    static constexpr const char* PrefabPath = "UI/Dialog/Prefabs/DataMigrationInputDialog";
    static engine::Ptr<DataMigrationInputDialog> Generate(EndedDelegate onEnded);

    // As typed. To be read while the dialog is there: its end callback is the last chance.
    const std::string& ChangeID() const { return IDInputField->GetValue(); }
    const std::string& ChangePassward() const { return PasswardInputField->GetValue(); }

private:
    engine::Ptr<engine::TextInput> IDInputField, PasswardInputField;

    BOOST_DESCRIBE_CLASS(DataMigrationInputDialog, (ButtonDialog), (), (), (IDInputField, PasswardInputField))
};

}  // namespace game
