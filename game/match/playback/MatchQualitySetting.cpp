#include "game/match/playback/MatchQualitySetting.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"

namespace game {

void MatchQualitySetting::OnCreated() {
    if (TonemappingObject) TonemappingObject->SetEnabled(ImageEffectEnabled);
    bool isHigh = SaveDataUtility::GetInt(SaveDataUtility::KeyResolution) == ResolutionHigh;
    ResolutionController->Initialize(isHigh ? ResolutionHigh : ResolutionLow);

    // Short shadows fit the simple ones that lie directly below the footballers.
    constexpr float shortShadows = 0.4f;
    const bool usesSimpleShadows = SaveDataUtility::GetInt(SaveDataUtility::KeyShadow) == 0;
    if (usesSimpleShadows) Sun->ShadowLength = shortShadows;
}

REGISTER_COMPONENT(MatchQualitySetting)

}  // namespace game
