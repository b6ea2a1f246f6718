/*
 * Loads a footballer, waits for the others, builds the model and skips ahead by Time. From then on
 * OnFrame moves through Motions, both during the skip and in normal play.
 */
#include "tests/tour/screens/StagedFootballer.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/models/FootballerAssets.h"
#include "tests/tour/screens/SampleData.h"

void StagedFootballer::OnFirstFrame() {
    LoadSampleData();
    StartRoutine(Start());
}

engine::Routine StagedFootballer::Start() {
    game::FootballerAppearance look;
    look.footballerID = Card;
    look.bodyType = Body;
    look.uniformID = Kit;
    look.equipmentID = Boots;

    static int loadingCount = 0;  // number of footballers in the scene that aren't loaded yet
    // With three footballers, the first one loaded lowers the count to 2 and waits until it
    // reaches 0.
    ++loadingCount;
    co_await game::FootballerAssets::Load(this, look);
    --loadingCount;
    co_await engine::Until([] { return loadingCount == 0; });

    auto model = Object()->AddComponent<game::SimpleFootballerModelController>();
    model->Build(look);
    model->Renderer()->Alpha = Alpha;
    animator = model->SelfAnimator();
    animator->Mirror = IsMirrored;
    // Motions must not be empty. Since this plays the first entry, next starts at 1.
    animator->Play(Motions.front());
    constexpr float step = 0.01f;
    // OnFrame runs before each small step so that motion changes also happen within the skipped
    // time. A Time of 0.025 advances by 0.01, 0.01 and about 0.005.
    for (float remaining = Time; remaining > 0; remaining -= step) {
        OnFrame();
        animator->Advance(std::min(remaining, step));
    }
    // Enable root motion after the fast-forward, so the footballer starts at his original position.
    animator->HasRootMotion = true;
    if (IsStill) animator->TimeScale = 0;
}

void StagedFootballer::OnFrame() {
    // The animator is null until Start has built the model. After the last entry, that motion
    // simply stays.
    if (!animator || next >= Motions.size()) return;
    const auto motion = animator->Motions->model->FindMotion(animator->PlayingMotion());
    const int repetitions = motion->isLooped ? 2 : 1;
    if (animator->PlayedTime() < motion->length * repetitions) return;
    // Waits for a matching phase, at most 1/30 second away, before switching.
    if (animator->SecondsUntilInPhase(Motions[next]) <= 1 / 30.0f) animator->Play(Motions[next++]);
}

REGISTER_COMPONENT(StagedFootballer)
