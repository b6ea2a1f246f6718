#pragma once
#include "engine/ui/Text.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks for a second confirmation before valuable footballers leave the club, and explains why they are
// valuable.
class WarningConfirmDialog : public ButtonDialog {
public:
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    // Returns why the footballers are valuable: localized reasons, one per line. Returns an empty string if
    // none of them is. Footballers are valuable if they have a high rarity, a level above 1, or at least
    // `fromLimitBreak` limit breaks, or if they are cards of the person with the ID `personID`. If
    // `personID` is 0, the last criterion doesn't apply.
    static std::string CheckMaterialWarning(const Footballers& leaving, int fromLimitBreak, int personID = 0);
    static engine::Task<bool> Confirm(std::string titleKey, std::string warnings, std::string questionKey);

private:
    engine::Ptr<engine::Text> TitleText, WarningText, ConfirmText;

    BOOST_DESCRIBE_CLASS(WarningConfirmDialog, (ButtonDialog), (), (), (TitleText, WarningText, ConfirmText))
};

}  // namespace game
