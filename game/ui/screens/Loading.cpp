/*
 * Combines overlapping requests into one touch mask and one busy icon. Requests are either counted
 * Begin calls or the states that LoadingScope objects register in `scopes`, and one of either kind
 * is enough to keep the mask active. Code that changes them calls ShowOrHideMask afterwards,
 * whereas OnFrame polls IsLoading to fade the icon. The page of tips is separate: it isn't
 * counted, and new normal requests are ignored while it exists.
 */
#include "game/ui/screens/Loading.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/TipsLoadUIController.h"

namespace game {

// Draws the loading indicator with the same camera as the fades, so a fade can appear either behind it or in
// front of it.
void Loading::OnCreated() {
    auto canvas = Get<engine::Canvas>();
    const auto& camera = GameSceneManager::Instance()->MaskCamera;
    if (canvas && camera) {
        canvas->SetMode(engine::Canvas::Kind::Camera);
        canvas->SetCamera(camera);
    }
    ShowOrHideMask();
}

void Loading::Begin(LoadType type) {
    // Counted before BeginOperatingLimit, because that call updates the mask and the mark from
    // both counts.
    if (type == LoadType::Normal && !TipsLoadingObject) ++LoadingCount.beginCount;
    BeginOperatingLimit(type);
}

void Loading::BeginOperatingLimit(LoadType type) {
    if (type == LoadType::Tips) OpenTips();
    if (type != LoadType::Normal || TipsLoadingObject) return;
    ++LimitCount.beginCount;
    ShowOrHideMask();
}

void Loading::End(LoadType type) {
    if (type == LoadType::Normal) LoadingCount.End();
    EndOperatingLimit(type);
}

void Loading::EndOperatingLimit(LoadType type) {
    if (type == LoadType::Tips) CloseTips();
    if (type == LoadType::Normal) LimitCount.End();
    ShowOrHideMask();
}

void Loading::ForcedTermination(LoadType type) {
    if (type == LoadType::Tips) CloseTips();
    if (type != LoadType::Normal) return;
    // The counts are set aside, not lost. After two Begin calls, beginCount drops from 2 to 0 and
    // terminatedCount becomes 2. An End in the meantime lowers it to 1, so Resume restores 1.
    LoadingCount.Terminate();
    LimitCount.Terminate();
    for (const auto& scope : scopes) scope->isTerminated = true;
    ShowOrHideMask();
    GameSceneManager::Instance()->FadeRelease();
}

void Loading::Resume() {
    LoadingCount.Resume();
    LimitCount.Resume();
    for (const auto& scope : scopes) scope->isTerminated = false;
    ShowOrHideMask();
}

void Loading::OnSceneEnd() {
    // Also drops the counts set aside by ForcedTermination, so a later Resume can't revive them.
    // Scopes stay registered and keep blocking touches.
    LoadingCount = LimitCount = {};
    ShowOrHideMask();
}

bool Loading::IsLoading() const {
    const bool hasScope = std::ranges::any_of(
        scopes, [](const auto& scope) { return scope->showsIcon && !scope->isTerminated; });
    return hasScope || LoadingCount.beginCount > 0;
}

bool Loading::IsLimit() const {
    const bool hasScope = std::ranges::any_of(scopes, [](const auto& scope) { return !scope->isTerminated; });
    return hasScope || LimitCount.beginCount > 0;
}

void Loading::ShowOrHideMask() {
    if (MaskPanel) MaskPanel->SetActive(IsLimit());
    if (LoadingMark) LoadingMark->SetActive(IsLoading());
}

// Fades the busy icon in and out. The delays prevent flickering if a reply is fast or another request follows
// immediately.
void Loading::OnFrame() {
    constexpr float appearDelay = 0.3f, disappearDelay = 0.1f, fadeTime = 0.2f;
    const float deltaTime = engine::Time::UnscaledDelta();
    const bool isBusy = IsLoading();
    if (isBusy != wasBusy) secondsSinceChange = 0;
    wasBusy = isBusy;
    secondsSinceChange += deltaTime;

    const float alpha = IconGroup->GetAlpha();
    float delay = disappearDelay;
    // With alpha 0, a request shorter than 0.3 s never shows the icon. A longer one shows it fully
    // after about 0.5 s: 0.3 s of delay and 0.2 s of fading.
    if (isBusy) delay = alpha > 0 ? 0 : appearDelay;  // an icon that is fading out reappears immediately
    if (secondsSinceChange < delay) return;

    const float alphaChange = (isBusy ? deltaTime : -deltaTime) / fadeTime;
    IconGroup->SetAlpha(std::clamp(alpha + alphaChange, 0.0f, 1.0f));
    IconGroup->Object()->SetActive(IconGroup->GetAlpha() > 0);
}

void Loading::OpenTips() {
    if (TipsLoadingObject) return;
    constexpr const char* path = "UI/Loading/Prefabs/TipsLoading";
    TipsLoadingObject = engine::Instantiate(path);
    if (!TipsLoadingObject) {
        Debug::LogError("The template could not be loaded: ", path);
        return;
    }
    Regist(TipsLoadingObject);
    TipsLoadingObject->Get<TipsLoadUIController>()->StartTipsAnimation(TitleTipsTextList, BodyTipsTextList);
}

void Loading::CloseTips() {
    if (!TipsLoadingObject) return;
    auto tips = TipsLoadingObject->Get<TipsLoadUIController>();
    tips->StopRoutines();  // the page of tips may still be fading in
    StartRoutine(tips->FadeAnimation(false));
}

void Loading::Regist(const engine::Ptr<engine::SceneObject>& object) {
    object->SetParent(LoadingCanvasParent);
}

LoadingScope::LoadingScope(Kind kind) {
    auto loading = Loading::Instance();
    // `state` stays null here, so Release has nothing to remove later.
    if (loading->TipsLoadingObject) return;  // the page of tips already blocks touches
    state = std::make_shared<Loading::ScopeState>();
    state->showsIcon = kind == Kind::LockAndIcon;
    loading->scopes.push_back(state);
    loading->ShowOrHideMask();
}

void LoadingScope::Release() {
    // Makes repeated calls harmless, such as the destructor after an explicit Release or on a
    // scope that has been moved from.
    if (!state || !Loading::IsExists()) return;
    const auto& loading = Loading::Instance();
    // Compares pointers, so only the entry of this scope is removed, even if others have equal
    // values.
    std::erase(loading->scopes, state);
    state = nullptr;
    loading->ShowOrHideMask();
}

REGISTER_COMPONENT(Loading)

}  // namespace game
