#include "game/match/playback/MatchQualitySetting.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"

namespace game {

void MatchQualitySetting::OnCreated() {
    if (TonemappingObject) TonemappingObject->SetEnabled(ImageEffectEnabled);
    bool isHigh = SaveDataUtility::GetInt(SaveDataUtility::KeyResolution) == ResolutionHigh;
    ResolutionController->Initialize(isHigh ? ResolutionHigh : ResolutionLow);
}

REGISTER_COMPONENT(MatchQualitySetting)

}  // namespace game
