/*
 * Holds the footballers, balls, goals and effect prefabs that the tracks of a scene share, and
 * answers lookups on them. Initialze has to run first, because the footballer lookups search the
 * list it stores. A track names its target by type: balls and goals resolve directly, while a
 * footballer's role goes through OrderModelIndexs to a model index and from there to a joint.
 * Failed lookups give null, so callers must check the result.
 */
#include "game/match/playback/MatchScenePlaybackManager.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Debug.h"
#include "game/core/DebugLogWriter.h"
#include "game/match/playback/MatchPanels.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/tracks/MatchArmController.h"
#include "game/match/tracks/MatchBallManager.h"
#include "game/match/tracks/MatchFootballerController.h"

namespace game {

using engine::Ptr;
using engine::SceneObject;

void MatchScenePlaybackManager::Initialze(std::vector<Ptr<MatchFootballerController>> footballers,
                                          Ptr<MatchBallController> ballController,
                                          Ptr<MatchBallManager> ballManager) {
    FootballerControllers = std::move(footballers);
    BallController = std::move(ballController);
    MulitpleBallManager = std::move(ballManager);
    SetColliderActive(false);
    if (IsDebugLogOutput) DebugLogWriter::LogWrite("", "MatchLog", false);
}

void MatchScenePlaybackManager::DebugLog(const std::string& log) const {
    if (!IsDebugLogOutput) return;
    Debug::LogError(log);
    DebugLogWriter::LogWrite(log, "MatchLog", true);
}

// An ID of 0 matches nobody, even if a footballer's info contains it. If several footballers share
// an ID, the first in model order is returned.
Ptr<MatchFootballerController> MatchScenePlaybackManager::GetFootballerDataByID(int footballerID) const {
    for (const auto& footballer : FootballerControllers)
        if (footballerID != 0 && HasID(footballer->Info, footballerID)) return footballer;
    Debug::LogError("footballerID", footballerID);
    return nullptr;
}

Ptr<MatchFootballerController> MatchScenePlaybackManager::GetTargetFootballer(
    DirectionTargetType targetType) const {
    // Roles count from OffensFootballer1, so that value gives role 0 and the value two above it
    // gives role 2. Targets that come before it in the enum become negative and are rejected
    // below.
    const int role = static_cast<int>(targetType) - static_cast<int>(DirectionTargetType::OffensFootballer1);
    if (role < 0 || role >= static_cast<int>(OrderModelIndexs.size())) return nullptr;
    const int model = OrderModelIndexs[role];
    // A role's entry may lie outside the footballer list, for example -1, and then yields null
    // instead of an invalid access.
    if (model < 0 || model >= static_cast<int>(FootballerControllers.size())) return nullptr;
    return FootballerControllers[model];
}

// Returns the object that a track refers to. For footballers, `bodyType` selects a joint.
Ptr<SceneObject> MatchScenePlaybackManager::GetTargetTransform(DirectionTargetType targetType,
                                                               BodyTargetType bodyType) const {
    switch (targetType) {
        // DefaultObject yields null without the warning that an unresolved footballer causes.
        case DirectionTargetType::DefaultObject:
            return nullptr;
        case DirectionTargetType::Ball:
            return MulitpleBallManager ? MulitpleBallManager->GetCurrentTransform() : nullptr;
        case DirectionTargetType::Goal1:
            return StadiumGoal1;
        case DirectionTargetType::Goal2:
            return StadiumGoal2;
        default:
            break;
    }
    auto footballer = GetTargetFootballer(targetType);
    if (footballer) return footballer->BodyTransforms[bodyType];
    Debug::LogWarning("target key none", EnumName(targetType));
    return nullptr;
}

void MatchScenePlaybackManager::FootballerVisibleClear() {
    for (const auto& footballer : FootballerControllers) {
        footballer->SetIsModelVisible(false);
        footballer->SimpleShadowOff();
    }
}

void MatchScenePlaybackManager::SetColliderActive(bool value) {
    if (ColliderObject) ColliderObject->SetActive(value);
}

engine::Ease MatchScenePlaybackManager::GetEasingType(EasingType easingType, bool isExpo) {
    using engine::Ease;
    switch (easingType) {
        case EasingType::Easeout:
            return isExpo ? Ease::ExpoOut : Ease::QuadOut;
        case EasingType::Easein:
            return isExpo ? Ease::ExpoIn : Ease::QuadIn;
        case EasingType::Easeinout:
            return isExpo ? Ease::ExpoInOut : Ease::QuadInOut;
        default:
            return Ease::Linear;
    }
}

// The two flags are compared, so the opponent counts as home when both are false. The home side
// keeps its first kit; the away side's goalkeeper and outfield players are switched independently.
bool MatchScenePlaybackManager::UseSecondUniform(bool isMyTeam, bool isGoalKeeper) const {
    const bool isHome = isMyTeam == IsMyTeamHome;
    if (isHome) return false;
    return isGoalKeeper ? IsGoalKeeperSecondUniform : IsFieldPlayerSecondUniform;
}

// The new instance is not entered in EffectPrefabObjects here, so DestroyEffect reaches it only if
// the caller adds it. An unknown key and a null prefab are both logged and give null.
Ptr<SceneObject> MatchScenePlaybackManager::CreateEffect(const std::string& effectKey) {
    auto found = EffectrPrefabResources.find(effectKey);
    if (found != EffectrPrefabResources.end() && found->second) return engine::Instantiate(found->second);
    Debug::LogError("effectKey None = ", effectKey);
    return nullptr;
}

void MatchScenePlaybackManager::DestroyEffect() {
    for (const auto& [key, effect] : EffectPrefabObjects) engine::Destroy(effect);
    // Emptying the map keeps a second call from destroying the same objects again. The prefabs in
    // EffectrPrefabResources stay available for CreateEffect.
    EffectPrefabObjects.clear();
}

REGISTER_COMPONENT(MatchScenePlaybackManager)
REGISTER_COMPONENT(MatchPanels)

}  // namespace game
