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
    // Returns the ID of the selected item, or 0 if the player cancels.
    engine::Task<int> Choose(ItemDatabase::ItemType type, int currentItemID);
    virtual void OnChosen(int itemID) = 0;  // displays a preview of the selected item

private:
    void ShowItems(ItemDatabase::ItemType type);
    void OnTouched(int itemID);
    void DisplayItemInformation(int itemID);

    engine::Ptr<GridListSet> Items;
    List<UserItem> owned;
    int current = 0, chosen = 0;

    BOOST_DESCRIBE_CLASS(ChangeClubItemDialog, (ButtonDialog), (), (), (Items))
};

class ChangeClubProfileEmblemDialog : public ChangeClubItemDialog {
public:
    static engine::Task<int> ChangeEmblem();  // returns the new emblem's item ID, or 0 if cancelled

private:
    void OnChosen(int itemID) override;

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
    static engine::Task<int> ChangeUniform(FootballerPair footballers);

private:
    void OnChosen(int itemID) override { UniformFootballerImage->SetUp(footballers, itemID); }

    engine::Ptr<ClubProfileSettingFootballerController> UniformFootballerImage;
    FootballerPair footballers;

    BOOST_DESCRIBE_CLASS(ChangeClubProfileUniformDialog, (ChangeClubItemDialog), (), (),
                         (UniformFootballerImage))
};

}  // namespace game
