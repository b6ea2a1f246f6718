#pragma once
#include "engine/ui/Text.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// A second look at footballers who are about to leave the club and are worth something, with every reason
// why.
class WarningConfirmDialog : public ButtonDialog {
public:
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    // The reasons as texts, a line each; empty when nobody is missed. Limit breaks count from that number on;
    // a card of that person could break a limit instead (0: it doesn't matter).
    static std::string CheckMaterialWarning(const Footballers& leaving, int fromLimitBreak, int personID = 0);
    static engine::Answer<bool> Confirm(std::string titleKey, std::string warnings, std::string questionKey);

private:
    engine::Ptr<engine::Text> TitleText, WarningText, ConfirmText;

    BOOST_DESCRIBE_CLASS(WarningConfirmDialog, (ButtonDialog), (), (), (TitleText, WarningText, ConfirmText))
};

}  // namespace game
