/*
 * Shows the shared header over sample data and lets a script change its language or scene. OnStart
 * needs its order: the tables come first, then the player's points, then the side menu and the
 * header, and the base class last. The same component code handles both Information and
 * ClubProfileSquad, and looks up the active scene whenever the two must differ. Entrance and exit
 * share one routine, told apart by a flag.
 */
#include "tests/tour/screens/HeaderScreen.h"

#include "engine/core/Register.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/MenuDirection.h"
#include "sample/server/Clock.h"
#include "tests/tour/screens/SampleData.h"

using game::CommonHeaderController, game::GameSceneManager, game::GameSceneName, game::UserDataManager;

namespace {

// Fills the header with sample values for the player's currency and vitality.
void SetUpPoints() {
    auto player = UserDataManager::Instance();
    // Points that already exist are kept, and the header update at the end is then skipped as
    // well.
    if (player->UserPoint) return;
    player->UserPoint = std::make_shared<game::UserPoint>();
    player->UserPoint->cash_point_free = 350;
    player->UserPoint->game_point = 128400;
    player->UserPoint->vitality = 84;
    player->UserPoint->vitality_max = 100;
    // Lies 80 * 60 = 4800 ahead of the sample clock, so recovery is still pending, in keeping with
    // a vitality of 84 out of 100.
    player->UserPoint->vitality_recovered_dt = sample::FormatDate(sample::Now() + 80 * 60);
    CommonHeaderController::Instance()->UpdateHeaderDate();
}

}  // namespace

engine::Routine HeaderScreen::OnStart() {
    LoadSampleData();
    SetUpPoints();
    CommonHeaderController::Instance()->CreateSideMenuButtons();
    ShowHeader();
    co_await SceneBase::OnStart();
}

void HeaderScreen::ShowHeader() {
    bool isFirst = GameSceneManager::Instance()->GetActiveScene() == GameSceneName::Information;
    auto header = CommonHeaderController::Instance();
    header->SetupHeaderVisibleAndBackground(true, nullptr, true, !isFirst);
    auto& texts = game::TextManager::Instance();
    header->SetupFooterMessage({texts.GetString("DIALOG_EXIT_GAME"), texts.GetString("COMMON_BUTTON_OK")});
}

void HeaderScreen::OnLanguage(int languageID) {
    // The strings must be loaded before the refreshes below; ShowHeader, for one, reads its footer
    // message from the TextManager.
    LoadTexts(languageID);
    auto header = CommonHeaderController::Instance();
    header->UpdateSideMenuTexts();
    for (const auto& text : engine::World::FindAll<game::TextSetter>()) text->Setup();
    ShowHeader();
}

void HeaderScreen::OnNext() {
    auto scenes = GameSceneManager::Instance();
    bool isFirst = scenes->GetActiveScene() == GameSceneName::Information;
    scenes->ChangeScene(isFirst ? GameSceneName::ClubProfileSquad : GameSceneName::Information, nullptr,
                        {.updateHeader = false});
}

engine::Routine HeaderScreen::OnEntranceDirection() { return Move(true); }
engine::Routine HeaderScreen::OnExitDirection() { return Move(false); }

// Plays the entrance or exit animation of the screen: its parts move in or out one after another.
engine::Routine HeaderScreen::Move(bool isEnter) {
    using game::MenuDirection;
    // Each group consists of a single object that is looked up by name, so renaming one of these
    // four in the scene cuts it off from the animation.
    auto block = [](const char* name) { return MenuDirection::Blocks{engine::World::Find(name)}; };
    MenuDirection::Blocks upper = block("Upper"), left = block("Left"), right = block("Right"),
                          center = block("Center");
    co_await MenuDirection::EnterScreenByMoving(
        this, {.uppers = upper, .lefts = left, .rights = right, .centers = center}, isEnter);
}

REGISTER_COMPONENT(HeaderScreen)
