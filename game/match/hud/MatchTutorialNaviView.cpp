#include "game/match/hud/MatchTutorialNaviView.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/TextManager.h"

namespace game {
namespace {

// Resumes the game at the end of the scope, even if the coroutine that paused it is cancelled.
struct TimeScaleReset {
    TimeScaleReset() = default;
    TimeScaleReset(const TimeScaleReset&) = delete;
    ~TimeScaleReset() { engine::Time::SetScale(1); }
};

}  // namespace

engine::Routine MatchTutorialNaviView::Play(float wait, int tutorialTextGroupID) {
    if (wait > 0) co_await engine::Seconds(wait);
    TextPages = TutorialTextDatabase::GetGroup(tutorialTextGroupID);
    if (TextPages.empty()) co_return;

    PageNumber = 0;
    ShowPage();
    WindowImageObject->SetActive(true);
    co_await engine::NextFrame();

    TimeScaleReset resetAtEnd;
    while (WindowImageObject->ActiveSelf()) {
        engine::Time::SetScale(0);  // repeated every frame, because a new scene resets the time scale
        co_await engine::NextFrame();
    }
}

void MatchTutorialNaviView::ShowPage() { NaviMessageText->SetText(TextOf(TextPages[PageNumber].TextKey)); }

void MatchTutorialNaviView::OnClickWindow() {
    ++PageNumber;
    if (PageNumber < TextPages.size())
        ShowPage();
    else
        WindowImageObject->SetActive(false);
}

REGISTER_COMPONENT(MatchTutorialNaviView)

}  // namespace game
