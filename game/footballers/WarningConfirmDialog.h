#pragma once
#include "engine/ui/Text.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks for another confirmation before valuable footballers leave the club. Lists the reasons why they are
// valuable.
class WarningConfirmDialog : public ButtonDialog {
public:
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    // Returns the reasons as localized texts, one per line, or an empty string if no footballer is valuable.
    // Footballers are valuable if they have a high rarity, a level above 1, or at least `fromLimitBreak`
    // limit breaks, or if they could be used for a limit break of the person `personID` (0 to ignore).
    static std::string CheckMaterialWarning(const Footballers& leaving, int fromLimitBreak, int personID = 0);
    static engine::Task<bool> Confirm(std::string titleKey, std::string warnings, std::string questionKey);

private:
    engine::Ptr<engine::Text> TitleText, WarningText, ConfirmText;

    BOOST_DESCRIBE_CLASS(WarningConfirmDialog, (ButtonDialog), (), (), (TitleText, WarningText, ConfirmText))
};

}  // namespace game
