/*
 * Displays a count and controls the button for buying roster slots. Both versions of SetCount
 * store the real count and limit just the displayed one. SetupPlusButton stores the click handler
 * and then decides whether the button is visible.
 */
#include "game/cards/lists/TotalViewSet.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/config/ConfigNumber.h"
#include "game/net/club/UserDataManager.h"

namespace game {
namespace {

// For example, 1200 is displayed as 999 and -1 as 0, while GetCount still returns the real number.
int ClampForDisplay(int count) { return std::clamp(count, 0, TotalViewSet::ViewMaxCount); }

int MaxExtensions() {
    if (auto limit = ParseConfigInt(ConfigDatabase::GetConfig<std::string>("MAX_INVENTORY_COUNT")))
        return *limit;
    Debug::LogError("m_Config取得失敗");
    // With a limit of 0, a player with 0 or more added slots can't buy any, so the button is
    // hidden.
    return 0;
}

// Returns true if the player can still buy roster slots.
bool CanBuyRosterSlots() {
    const auto& user = UserDataManager::Instance()->UserData;
    if (!user) Debug::LogError("User Data null");
    return user && user->add_inventory_count < MaxExtensions();
}

}  // namespace

void TotalViewSet::SetCount(int count) {
    Total = count;
    TotalText->SetText(std::to_string(ClampForDisplay(count)));
}

void TotalViewSet::SetCount(int haveCount, int maxCount, engine::Action<> buttonAction) {
    Total = haveCount;
    TotalText->SetText(Format(HaveAndMaXTextFormat, ClampForDisplay(haveCount), maxCount));
    SetupPlusButton(std::move(buttonAction));
}

void TotalViewSet::UpdateAction(engine::Action<> buttonAction) {
    if (ClickAction) SetupPlusButton(std::move(buttonAction));
}

void TotalViewSet::SetupPlusButton(engine::Action<> buttonAction) {
    ClickAction = std::move(buttonAction);
    // OnClick calls the handler unchecked, so the button stays hidden without one.
    SetPlusButtonActive(ClickAction && CanBuyRosterSlots());
}

REGISTER_COMPONENT(TotalViewSet)

}  // namespace game
