#include "game/match/playback/MatchSceneData.h"

#include "engine/core/Register.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

std::vector<std::string> MatchSceneData::HighlightSetData::GetSceneList() const {
    std::vector<std::string> names;
    for (const auto& data : Datas) names.push_back(data.SceneName);
    return names;
}

void MatchSceneData::OnCreated() {
    SceneTotalTime = 0;
    if (!CameraPlayback) return;
    CameraPlayback->transform().SetPosition(glm::vec3(0));
    for (const auto& pattern : CameraPlayback->ThisCameraPatternControllers)
        SceneTotalTime += pattern.TotalTime();
}

void MatchSceneData::Initialize(const engine::Ptr<engine::Camera>& camera) {
    CameraPlayback->ThisCamera = camera;
    PrevMirror = false;
}

void MatchSceneData::MirrorInitialize(bool mirror) {
    if (PrevMirror == mirror) return;
    PrevMirror = mirror;
    MatchManager().CurrentSceneData = this;  // determines how the tracks below are mirrored
    for (const auto& footballer : FootballerPlayback) footballer->MirrorSetting();
    BallPlayback->MirrorSetting();
    CameraPlayback->MirrorSetting();
}

const MatchSceneData::HighlightSceneData* MatchSceneData::HighlightEntry() const {
    const bool isInHighlight =
        HighlightData && HighlightIndex < static_cast<int>(HighlightData->Datas.size());
    return isInHighlight ? &HighlightData->Datas[HighlightIndex] : nullptr;
}

REGISTER_COMPONENT(MatchSceneData)

}  // namespace game
