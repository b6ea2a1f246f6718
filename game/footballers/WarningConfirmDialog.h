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

    // Returns the localized reasons why any of the footballers are valuable, one per line, or an empty string
    // if there are none. Possible reasons are a high rarity, a level above 1, at least `minLimitBreaks` limit
    // breaks and, unless `personID` is 0, being a card of that person.
    static std::string CheckMaterialWarning(const Footballers& footballers, int minLimitBreaks,
                                            int personID = 0);
    static engine::Task<bool> Confirm(std::string titleKey, std::string warnings, std::string questionKey);

private:
    engine::Ptr<engine::Text> TitleText, WarningText, ConfirmText;

    BOOST_DESCRIBE_CLASS(WarningConfirmDialog, (ButtonDialog), (), (), (TitleText, WarningText, ConfirmText))
};

}  // namespace game
