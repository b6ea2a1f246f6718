/*
 * Replaces the displayed pair of 3D models in one routine: fade out, delete the old models, load
 * both new ones in their kits, then fade in. SetUp starts this routine and keeps its handle in
 * `transition`, which IsChanging reads to tell callers when the swap has ended. Successive swaps
 * share the opacity of ModelImage.
 */
#include "game/social/ClubProfileSettingFootballerController.h"

#include <cmath>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/net/club/ItemDatabaseExtention.h"

namespace game {

void ClubProfileSettingFootballerController::SetUp(FootballerPair footballers, int uniformItemID) {
    // Stop a swap that is still running, or two routines would load models and move the same
    // opacity at once. The new fade continues from the opacity that the stopped one had reached.
    transition.Stop();
    transition = StartRoutine(ReplaceFootballers(footballers, uniformItemID));
}

engine::Routine ClubProfileSettingFootballerController::ReplaceFootballers(FootballerPair footballers,
                                                                           int uniformItemID) {
    // Read this before AllDeleteIfExist, which empties the list.
    const bool isFirstPair = FootballerModelController->ModelControllerList().empty();
    co_await FadeTo(0);
    FootballerModelController->AllDeleteIfExist();
    const auto kit = ItemDatabaseExtention::GetUniformMaster(uniformItemID, uniformItemID);
    // With an unknown kit the swap ends here, with the old models deleted and the image still
    // transparent.
    if (!kit) co_return;

    using Kit = FootballerAppearance::Kit;
    const auto home =
        FootballerAppearance::InFieldKit(footballers.first, *kit, Kit::Home, footballers.isCaptain);
    const auto away = FootballerAppearance::InFieldKit(footballers.second, *kit, Kit::Away);
    FootballerModelController->PreloadAssets({home, away});
    co_await FootballerModelController->Load(
        home, {.position = {-0.27f, 0, -0.3f}, .rotation = {0, 168, 0}, .animation = "uniform_home_wait"});
    co_await FootballerModelController->Load(
        away, {.position = {0.29f, 0, 0}, .rotation = {0, 190, 0}, .animation = "uniform_away_wait"});
    if (isFirstPair) ModelImage->SetAlpha(1);  // the screen or dialog around them fades in
    co_await FadeTo(1);
}

engine::Routine ClubProfileSettingFootballerController::FadeTo(float opacity) {
    constexpr float speed = 1 / 0.3f;  // a complete fade takes 0.3 seconds
    // The exact comparison of floats ends the loop because the last step assigns `opacity` itself.
    // For example, at alpha 0.95 with target 1 and a frame of 0.03 seconds, maxStep is 0.1, which
    // exceeds the remaining 0.05, so alpha becomes exactly 1.
    while (ModelImage->GetAlpha() != opacity) {
        const float alpha = ModelImage->GetAlpha();
        const float difference = opacity - alpha;
        const float maxStep = speed * engine::Time::UnscaledDelta();
        const bool isLastStep = std::abs(difference) <= maxStep;
        ModelImage->SetAlpha(isLastStep ? opacity : alpha + std::copysign(maxStep, difference));
        co_await engine::NextFrame();
    }
}

REGISTER_COMPONENT(ClubProfileSettingFootballerController)

}  // namespace game
