/*
 * Counts who needs the mask and the busy mark, and shows both from these counts. Every change of a
 * count ends in Show, which turns the mask on while locks has a total above 0, and the mark while
 * marks has. The tips page stands apart: it isn't counted, and while it is open, new begins and
 * holds count nothing.
 */
#include "game/core/flow/Loading.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/ui/Canvas.h"
#include "game/core/flow/GameSceneManager.h"
#include "game/core/flow/TipsLoadUIController.h"

namespace game {

// Between the two places of the fades, and under the dialogs while one is open.
void Loading::OnCreated() {
    auto canvas = Get<engine::Canvas>();
    const auto& camera = GameSceneManager::Instance()->MaskCamera;
    if (canvas && camera) {
        canvas->SetMode(engine::Canvas::Kind::Camera);
        canvas->SetCamera(camera);
    }
    Show();
}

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
    // An End may come without a counted Begin, such as one made while the tips were open. If the
    // count fell to -1, the next Begin would only raise it to 0 and show nothing.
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
    // This clears the counts of running holds too. The new termination number tells those holds
    // that they have nothing left to give back.
    marks = locks = {};
    ++termination;
    Show();
    GameSceneManager::Instance()->FadeRelease();
}

void Loading::EndOfScene() {
    // Only the begun counts are cleared. Holds keep theirs and continue into the next scene.
    marks.begun = locks.begun = 0;
    Show();
}

void Loading::Show() {
    if (MaskPanel) MaskPanel->SetActive(IsLimit());
    if (LoadingMark) LoadingMark->SetActive(IsLoading());
}

void Loading::OpenTips() {
    if (TipsLoadingObject) return;
    TipsLoadingObject = engine::Instantiate("UI/Loading/Prefabs/TipsLoading");
    if (!TipsLoadingObject) {
        Debug::LogError("The template could not be loaded: UI/Loading/Prefabs/TipsLoading");
        return;
    }
    Regist(TipsLoadingObject);
    TipsLoadingObject->Get<TipsLoadUIController>()->StartTipsAnimation(TitleTipsTextList, BodyTipsTextList);
}

void Loading::CloseTips() {
    if (!TipsLoadingObject) return;
    auto tips = TipsLoadingObject->Get<TipsLoadUIController>();
    tips->StopRoutines();  // it may still be appearing
    StartRoutine(tips->FadeAnimation(false));
}

void Loading::Regist(const engine::Ptr<engine::SceneObject>& object) {
    object->SetParent(LoadingCanvasParent);
}

LoadingHold::LoadingHold(Kind kind) : kind(kind) {
    auto loading = Loading::Instance();
    // The hold keeps termination at -1, so its Release does nothing, even if the tips have closed
    // by then.
    if (loading->TipsLoadingObject) return;
    termination = loading->termination;
    ++loading->locks.held;
    if (kind == Kind::LockAndMark) ++loading->marks.held;
    loading->Show();
}

void LoadingHold::Release() {
    // The exchange makes a second call harmless, such as the destructor's after an explicit
    // Release.
    int made = std::exchange(termination, -1);
    if (made < 0 || !Loading::IsExists()) return;
    auto loading = Loading::Instance();
    // A hold made at termination 0 and released after a forced end, at 1, must not lower the
    // counts, which were already reset.
    if (loading->termination != made) return;
    --loading->locks.held;
    if (kind == Kind::LockAndMark) --loading->marks.held;
    loading->Show();
}

REGISTER_COMPONENT(Loading)

}  // namespace game
