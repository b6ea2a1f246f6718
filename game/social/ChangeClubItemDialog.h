#pragma once
#include "game/cards/EmblemView.h"
#include "game/cards/lists/GridListSet.h"
#include "game/social/ClubProfileSettingFootballerController.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Lets the player select the club's emblem or kit from their items. The OK button is enabled when the
// selection differs from the current item. A long press displays a description of the item.
class ChangeClubItemDialog : public ButtonDialog {
protected:
    engine::Task<int> Choose(ItemDatabase::ItemType type, int currentItemID);  // item ID, or 0 if cancelled
    virtual void OnChosen(int itemID) = 0;

private:
    void OnTouched(int itemID);
    void DisplayItemInformation(int itemID);

    engine::Ptr<GridListSet> Items;
    List<UserItem> owned;
    int current = 0, chosen = 0;

    BOOST_DESCRIBE_CLASS(ChangeClubItemDialog, (ButtonDialog), (), (), (Items))
};

class ChangeClubProfileEmblemDialog : public ChangeClubItemDialog {
public:
    static engine::Task<int> ChangeEmblem();  // for the player's club

private:
    void OnChosen(int itemID) override;

    engine::Ptr<EmblemView> OldEmblem, NewEmblem;
    engine::Ptr<engine::SceneObject> NonSelectMessage;

    BOOST_DESCRIBE_CLASS(ChangeClubProfileEmblemDialog, (ChangeClubItemDialog), (), (),
                         (OldEmblem, NewEmblem, NonSelectMessage))
};

class ChangeClubProfileUniformDialog : public ChangeClubItemDialog {
public:
    using Wearers = ClubProfileSettingFootballerController::Wearers;

    static engine::Task<int> ChangeUniform(Wearers wearers);  // for the player's club

private:
    void OnChosen(int itemID) override { UniformFootballerImage->SetUp(wearers, itemID); }

    engine::Ptr<ClubProfileSettingFootballerController> UniformFootballerImage;
    Wearers wearers;

    BOOST_DESCRIBE_CLASS(ChangeClubProfileUniformDialog, (ChangeClubItemDialog), (), (),
                         (UniformFootballerImage))
};

}  // namespace game
