#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/cards/ItemIcon.h"
#include "game/cards/lists/GridListSet.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// A panel with the name, effect and expiry date of a piece of equipment.
class EquipmentChangeNodeController : public engine::Component {
public:
    // Describes a piece of equipment, or displays a placeholder if `itemID` is 0. If `isWornItemExpiring` is
    // true, also warns that the item that the footballer wears expires.
    void Setup(int itemID, bool isWornItemExpiring = false);

private:
    engine::Ptr<engine::SceneObject> WholeConteinerParent, NotSelectLabelObject, EquipmentVanishLabelObject;
    engine::Ptr<ItemIcon> IconImage;
    engine::Ptr<engine::Text> NameText, DescriptionText, ValidityText;
    bool HasLargeImage = false;  // if true, displays the large version of the item's image, without its name

    BOOST_DESCRIBE_CLASS(EquipmentChangeNodeController, (engine::Component), (), (),
                         (WholeConteinerParent, NotSelectLabelObject, EquipmentVanishLabelObject, IconImage,
                          NameText, DescriptionText, ValidityText, HasLargeImage))
};

// Changes a footballer's boots or a goalkeeper's gloves. The items that are most suitable for his position
// are listed first.
class EquipmentChangeDialog : public ButtonDialog {
public:
    static engine::Task<bool> Open(int userFootballerID);  // returns true if the equipment was changed

    // Returns the equipment that the footballer can wear, most suitable first. If he isn't wearing the
    // default equipment, it comes before all other items.
    static std::vector<std::shared_ptr<UserItem>> Candidates(const UserFootballer& footballer);

private:
    void ShowItems(std::vector<std::shared_ptr<UserItem>> items, int equippedID);
    void Select(int itemID);
    engine::Routine Change();
    engine::Task<bool> ConfirmChange();
    engine::Task<bool> SendChange();

    engine::Ptr<EquipmentChangeNodeController> EquippedNodeController, ChangeNodeController;
    engine::Ptr<GridListSet> Grid;

    std::shared_ptr<UserFootballer> footballer;
    int SelectedItemID = -1;
    bool isChanged = false;

    BOOST_DESCRIBE_CLASS(EquipmentChangeDialog, (ButtonDialog), (), (),
                         (EquippedNodeController, ChangeNodeController, Grid))
};

// Displays a description of a piece of equipment.
class EquipmentInfomationDialog : public ButtonDialog {
public:
    static void Open(int equipmentID);

private:
    engine::Ptr<EquipmentChangeNodeController> Equipment;

    BOOST_DESCRIBE_CLASS(EquipmentInfomationDialog, (ButtonDialog), (), (), (Equipment))
};

}  // namespace game
