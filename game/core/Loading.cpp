/*
 * Counts the reasons to show the mask panel and the loading mark, and switches both from these
 * counts. Begin and End calls change the begun counts, LoadingHold objects change the held counts,
 * and Show applies the result.
 */
#include "game/core/Loading.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/GameSceneManager.h"

namespace game {

void Loading::Begin(LoadType type) {
    if (type == LoadType::Tips) OpenTips();
    if (type != LoadType::Normal || TipsLoadingObject) return;
    ++marks.begun;
    ++locks.begun;
    Show();
}

void Loading::BeginOperatingLimit(LoadType type) {
    if (type == LoadType::Tips) OpenTips();
    if (type != LoadType::Normal || TipsLoadingObject) return;
    ++locks.begun;
    Show();
}

void Loading::End(LoadType type) {
    // Stops at 0, so a surplus End doesn't cancel out a later Begin.
    if (type == LoadType::Normal) marks.begun = std::max(marks.begun - 1, 0);
    EndOperatingLimit(type);
}

void Loading::EndOperatingLimit(LoadType type) {
    if (type == LoadType::Tips) CloseTips();
    if (type == LoadType::Normal) locks.begun = std::max(locks.begun - 1, 0);
    Show();
}

void Loading::ForcedTermination(LoadType type) {
    if (type == LoadType::Tips) CloseTips();
    if (type != LoadType::Normal) return;
    marks = locks = {};
    // Older holds have stored the previous number. Their Release sees the difference and doesn't
    // subtract from counts that were already reset.
    ++termination;
    Show();
    GameSceneManager::Instance()->FadeRelease();
}

void Loading::EndOfScene() {
    // The held counts stay, because each hold still subtracts its own share when it is released.
    marks.begun = locks.begun = 0;
    Show();
}

void Loading::Show() {
    if (MaskPanel) MaskPanel->SetActive(IsLimit());
    if (LoadingMark) LoadingMark->SetActive(IsLoading());
}

void Loading::OpenTips() {}
void Loading::CloseTips() {}

void Loading::Regist(const engine::Ptr<engine::SceneObject>& object) {
    object->SetParent(LoadingCanvasParent);
}

LoadingHold::LoadingHold(Kind kind) : kind(kind) {
    auto loading = Loading::Instance();
    if (loading->TipsLoadingObject) return;
    termination = loading->termination;
    ++loading->locks.held;
    if (kind == Kind::LockAndMark) ++loading->marks.held;
    loading->Show();
}

void LoadingHold::Release() {
    // Leaves -1 behind, so a second Release does nothing.
    int made = std::exchange(termination, -1);
    if (made < 0 || !Loading::IsExists()) return;
    auto loading = Loading::Instance();
    if (loading->termination != made) return;
    --loading->locks.held;
    if (kind == Kind::LockAndMark) --loading->marks.held;
    loading->Show();
}

REGISTER_COMPONENT(Loading)

}  // namespace game
