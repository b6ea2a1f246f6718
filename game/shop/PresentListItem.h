#pragma once
#include "engine/core/Action.h"
#include "engine/ui/CanvasGroup.h"
#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/net/PlayerRecords.h"
#include "game/shop/ExpirationViewSet.h"

namespace game {

// A row in the present box or in the history of opened presents. Displays the present, the reason it was
// sent, and its dates.
class PresentListItem : public engine::Component {
public:
    void SetupNotReceived(const UserPresent& present, engine::Action<int> onTouched);
    void SetupReceived(const UserPresent& present);
    int GetID() const { return id; }

    void OnClick() { onTouched(id); }

private:
    void SetPresent(const UserPresent& present);

    engine::Ptr<engine::CanvasGroup> Visual;  // fades the whole row
    engine::Ptr<engine::Text> Title, Description, Count, Date;
    engine::Ptr<ItemIcon> Item;
    engine::Ptr<FootballerIcon> Footballer;
    engine::Ptr<ExpirationViewSet> ExpirationView;

    int id = 0;  // ID of the present
    engine::Action<int> onTouched;

    BOOST_DESCRIBE_CLASS(PresentListItem, (engine::Component), (OnClick), (),
                         (Visual, Title, Description, Count, Date, Item, Footballer, ExpirationView,
                          onTouched))
};

}  // namespace game
