#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/cards/ItemIcon.h"
#include "game/cards/lists/GridListSet.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// A piece of equipment with what it does and how long it can be had.
class EquipmentChangeNodeController : public engine::Component {
public:
    void Setup(int itemID, bool isVanishing);  // 0: nothing chosen

private:
    engine::Ptr<engine::SceneObject> WholeConteinerParent, NotSelectLabelObject, EquipmentVanishLabelObject;
    engine::Ptr<ItemIcon> IconImage;
    engine::Ptr<engine::Text> NameText, DescriptionText, ValidityText;

    BOOST_DESCRIBE_CLASS(EquipmentChangeNodeController, (engine::Component), (), (),
                         (WholeConteinerParent, NotSelectLabelObject, EquipmentVanishLabelObject, IconImage,
                          NameText, DescriptionText, ValidityText))
};

// Gives a footballer other boots, or a keeper other gloves, the best for his place first.
class EquipmentChangeDialog : public ButtonDialog {
public:
    static engine::Answer<bool> Open(int userFootballerID);  // whether he wears something else now

    // What he could wear, best first; the usual equipment stands for taking off what he wears.
    static std::vector<std::shared_ptr<UserItem>> Candidates(const UserFootballer& footballer);

private:
    engine::Routine Change();
    void Choose(int itemID);

    engine::Ptr<EquipmentChangeNodeController> EquippedNodeController, ChangeNodeController;
    engine::Ptr<GridListSet> Grid;

    std::shared_ptr<UserFootballer> footballer;
    int SelectedItemID = -1;
    bool isChanged = false;

    BOOST_DESCRIBE_CLASS(EquipmentChangeDialog, (ButtonDialog), (), (),
                         (EquippedNodeController, ChangeNodeController, Grid))
};

// What a piece of equipment is.
class EquipmentInfomationDialog : public ButtonDialog {
public:
    static void Open(int equipmentID);

private:
    engine::Ptr<EquipmentChangeNodeController> Equipment;

    BOOST_DESCRIBE_CLASS(EquipmentInfomationDialog, (ButtonDialog), (), (), (Equipment))
};

}  // namespace game
