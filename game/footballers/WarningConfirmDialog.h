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

    // Returns the localized reasons why any of the footballers are valuable, one per line. A footballer is
    // valuable if he has a high rarity, a level above 1 or at least `minLimitBreaks` limit breaks, or if his
    // person ID is `personID`.
    static std::string CheckMaterialWarning(const Footballers& footballers, int minLimitBreaks,
                                            int personID = 0);
    static engine::Task<bool> Confirm(std::string titleKey, std::string warnings, std::string questionKey);

private:
    engine::Ptr<engine::Text> TitleText, WarningText, ConfirmText;

    BOOST_DESCRIBE_CLASS(WarningConfirmDialog, (ButtonDialog), (), (), (TitleText, WarningText, ConfirmText))
};

}  // namespace game
