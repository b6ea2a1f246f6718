#pragma once
#include "game/cards/EmblemView.h"
#include "game/cards/lists/GridListSet.h"
#include "game/social/ClubProfileSettingFootballerController.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Base class of the dialogs for selecting the club's emblem or kit from the player's items. The OK button is
// enabled if the selection differs from the current emblem or kit. A long press on an item displays its
// description.
class ChangeClubItemDialog : public ButtonDialog {
protected:
    // Opens the dialog. Returns the ID of the selected item, or 0 if the player cancels.
    engine::Task<int> Choose(ItemDatabase::ItemType type);
    virtual void ShowPreview(int itemID) = 0;
    virtual bool IsPreviewChanging() const { return false; }
    virtual bool IsEquipped(int itemID) const = 0;  // true if the club already uses this emblem or kit

private:
    void ShowItems(ItemDatabase::ItemType type);
    void Select(int itemID);
    engine::Routine WaitForPreview();
    void DisplayItemInformation(int itemID);

    engine::Ptr<GridListSet> Items;
    List<UserItem> ownedItems;
    int selectedItemID = 0;  // the item in the preview; 0 until the player taps one

    BOOST_DESCRIBE_CLASS(ChangeClubItemDialog, (ButtonDialog), (), (), (Items))
};

class ChangeClubProfileEmblemDialog : public ChangeClubItemDialog {
public:
    static engine::Task<int> ChooseEmblem();  // returns the new emblem's item ID, or 0 if cancelled

private:
    void ShowPreview(int itemID) override;
    bool IsEquipped(int itemID) const override;  // also true for another item with the same emblem

    engine::Ptr<EmblemView> OldEmblem, NewEmblem;
    engine::Ptr<engine::SceneObject> NonSelectMessage;

    BOOST_DESCRIBE_CLASS(ChangeClubProfileEmblemDialog, (ChangeClubItemDialog), (), (),
                         (OldEmblem, NewEmblem, NonSelectMessage))
};

class ChangeClubProfileUniformDialog : public ChangeClubItemDialog {
public:
    using FootballerPair = ClubProfileSettingFootballerController::FootballerPair;

    // `footballers` wear the selected kit in the preview. Returns the item ID of the new kit, or 0 if the
    // player cancels.
    static engine::Task<int> ChooseUniform(FootballerPair footballers);

private:
    void ShowPreview(int itemID) override { UniformFootballerImage->SetUp(footballers, itemID); }
    bool IsPreviewChanging() const override { return UniformFootballerImage->IsChanging(); }
    bool IsEquipped(int itemID) const override { return itemID == currentKit; }

    engine::Ptr<ClubProfileSettingFootballerController> UniformFootballerImage;
    FootballerPair footballers;
    int currentKit = 0;  // item ID

    BOOST_DESCRIBE_CLASS(ChangeClubProfileUniformDialog, (ChangeClubItemDialog), (), (),
                         (UniformFootballerImage))
};

}  // namespace game
