#pragma once
#include "game/cards/FootballerIcon.h"
#include "game/cards/FootballerSkillIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/net/PlayerRecords.h"
#include "game/shop/ExpirationViewSet.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Displays an item or a footballer's card. Used to describe an item that the player owns, to ask whether to
// receive a present, and to report that a present was received. The dialog opens once the image has loaded.
class ItemConfirmDialog : public ButtonDialog {
public:
    using DialogPtr = engine::Ptr<ItemConfirmDialog>;

    static DialogPtr GenerateForItemDetailsInItems(int itemID, int count);
    static DialogPtr GenerateForReceiveConfirmInPresentList(const UserPresent& present);
    static DialogPtr GenerateForReceiveSuccessInPresentList(const UserPresent& present);

protected:
    engine::Routine OnRegisted() override;

private:
    // Display a present, an item or a footballer's card. The text key of a present's description consists of
    // `textKeyPrefix` and the type of the present.
    void SetPresent(const UserPresent& present, const std::string& textKeyPrefix);
    void SetItem(int itemID, int count);
    void SetFootballer(int footballerID);

    engine::Ptr<engine::Text> Name, Count, Description;
    engine::Ptr<engine::SceneObject> FootballerSkillIconParent;
    std::vector<engine::Ptr<FootballerSkillIcon>> FootballerSkillIcons;
    engine::Ptr<ItemIcon> Item;
    engine::Ptr<FootballerIcon> Footballer;
    engine::Ptr<ExpirationViewSet> ExpirationView;

    BOOST_DESCRIBE_CLASS(ItemConfirmDialog, (ButtonDialog), (), (),
                         (Name, Count, Description, FootballerSkillIconParent, FootballerSkillIcons, Item,
                          Footballer, ExpirationView))
};

}  // namespace game
