#include "game/match/hud/MatchTutorialNaviView.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/TextManager.h"

namespace game {
namespace {

// Restores the time scale when the routine ends or is cancelled.
struct TimeStop {
    TimeStop() = default;
    TimeStop(const TimeStop&) = delete;
    ~TimeStop() { engine::Time::SetScale(1); }
};

}  // namespace

engine::Routine MatchTutorialNaviView::Play(float wait, int tutorialTextGroupID) {
    if (wait > 0) co_await engine::Seconds(wait);
    TextPages = TutorialTextDatabase::OfGroup(tutorialTextGroupID);
    if (TextPages.empty()) co_return;
    PageNumber = 0;
    ShowPage();
    WindowImageObject->SetActive(true);
    co_await engine::NextFrame();
    TimeStop stop;
    while (WindowImageObject->ActiveSelf()) {
        engine::Time::SetScale(0);  // every frame, because the start of a scene resets it
        co_await engine::NextFrame();
    }
}

void MatchTutorialNaviView::ShowPage() {
    NaviMessageText->SetText(TextOf(TextPages[PageNumber].TextKey));
    turnDelay.Begin();
}

void MatchTutorialNaviView::OnClickWindow() {
    if (!turnDelay.IsOver()) return;
    if (++PageNumber < TextPages.size())
        ShowPage();
    else
        WindowImageObject->SetActive(false);
}

REGISTER_COMPONENT(MatchTutorialNaviView)

}  // namespace game
