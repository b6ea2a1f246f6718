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
    static int loadingCount = 0;
    game::FootballerAppearance look;
    look.footballerID = Card;
    look.bodyType = Body;
    look.uniformID = Kit;
    look.equipmentID = Boots;
    ++loadingCount;
    co_await game::FootballerAssets::Load(this, look);
    --loadingCount;
    co_await engine::Until([] { return loadingCount == 0; });
    auto model = Object()->AddComponent<game::SimpleFootballerModelController>();
    model->Build(look);
    model->Renderer()->Alpha = Alpha;
    animator = model->SelfAnimator();
    animator->Mirror = IsMirrored;
    animator->Play(Motions.front());
    for (float left = Time; left > 0; left -= 0.01f) {
        OnFrame();
        animator->Advance(std::min(left, 0.01f));
    }
    // Enable root motion after the fast-forward, so the footballer starts at his original position.
    animator->HasRootMotion = true;
    if (IsStill) animator->TimeScale = 0;
}

void StagedFootballer::OnFrame() {
    if (!animator || next >= Motions.size()) return;
    auto motion = animator->Motions->model->FindMotion(animator->PlayingMotion());
    if (animator->PlayedTime() < motion->length * (motion->isLooped ? 2 : 1)) return;
    if (animator->SecondsUntilInPhase(Motions[next]) <= 1 / 30.0f) animator->Play(Motions[next++]);
}

REGISTER_COMPONENT(StagedFootballer)
