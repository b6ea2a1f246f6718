#include "game/ui/screens/Loading.h"

#include <algorithm>
#include <utility>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/TipsLoadUIController.h"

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
    ++LoadingCount.begun;
    ++LimitCount.begun;
    Show();
}

void Loading::BeginOperatingLimit(LoadType type) {
    if (type == LoadType::Tips) OpenTips();
    if (type != LoadType::Normal || TipsLoadingObject) return;
    ++LimitCount.begun;
    Show();
}

void Loading::End(LoadType type) {
    if (type == LoadType::Normal) LoadingCount.End();
    EndOperatingLimit(type);
}

void Loading::EndOperatingLimit(LoadType type) {
    if (type == LoadType::Tips) CloseTips();
    if (type == LoadType::Normal) LimitCount.End();
    Show();
}

void Loading::ForcedTermination(LoadType type) {
    if (type == LoadType::Tips) CloseTips();
    if (type != LoadType::Normal) return;
    for (Count* count : {&LoadingCount, &LimitCount}) *count = {0, count->begun};
    for (const auto& hold : holds) hold->isTerminated = true;
    Show();
    GameSceneManager::Instance()->FadeRelease();
}

void Loading::Resume() {
    for (Count* count : {&LoadingCount, &LimitCount}) *count = {count->begun + count->terminated, 0};
    for (const auto& hold : holds) hold->isTerminated = false;
    Show();
}

void Loading::EndOfScene() {
    LoadingCount = LimitCount = {};
    Show();
}

bool Loading::IsLoading() const {
    return LoadingCount.begun > 0 || std::any_of(holds.begin(), holds.end(), [](const auto& hold) {
               return hold->isMarked && !hold->isTerminated;
           });
}

bool Loading::IsLimit() const {
    return LimitCount.begun > 0 ||
           std::any_of(holds.begin(), holds.end(), [](const auto& hold) { return !hold->isTerminated; });
}

void Loading::Show() {
    if (MaskPanel) MaskPanel->SetActive(IsLimit());
    if (LoadingMark) LoadingMark->SetActive(IsLoading());
}

// Quick answers pass unseen, and a row of slow ones is one wait: the picture comes after a moment and
// outlasts the gaps between them.
void Loading::OnFrame() {
    constexpr float comesAfter = 0.3f, goesAfter = 0.1f, fadeTime = 0.2f;
    const bool isBusy = IsLoading();
    if (std::exchange(wasBusy, isBusy) != isBusy) unchangedFor = 0;
    const float seconds = engine::Time::UnscaledDelta(), alpha = MarkPicture->GetAlpha();
    unchangedFor += seconds;
    if (unchangedFor < (!isBusy ? goesAfter : alpha > 0 ? 0 : comesAfter)) return;
    MarkPicture->SetAlpha(std::clamp(alpha + (isBusy ? seconds : -seconds) / fadeTime, 0.0f, 1.0f));
    MarkPicture->Object()->SetActive(MarkPicture->GetAlpha() > 0);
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

LoadingHold::LoadingHold(Kind kind) {
    auto loading = Loading::Instance();
    if (loading->TipsLoadingObject) return;
    hold = std::make_shared<Loading::Hold>(Loading::Hold{kind == Kind::LockAndMark});
    loading->holds.push_back(hold);
    loading->Show();
}

void LoadingHold::Release() {
    if (!hold || !Loading::IsExists()) return;
    std::erase(Loading::Instance()->holds, std::exchange(hold, nullptr));
    Loading::Instance()->Show();
}

REGISTER_COMPONENT(Loading)

}  // namespace game
