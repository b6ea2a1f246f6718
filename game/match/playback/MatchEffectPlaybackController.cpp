#include "game/match/playback/MatchEffectPlaybackController.h"

#include "engine/core/Time.h"
#include "game/core/SoundManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/playback/ParticleActiveController.h"
#include "game/match/tracks/MatchBallManager.h"

namespace game {

using engine::ParticleEffect;
using engine::Ptr;
using engine::SceneObject;
using Kind = MatchSkillEffectType;

namespace {

void Show(const Ptr<SceneObject>& effect) {
    effect->SetActive(true);
    if (auto particles = effect->Get<ParticleEffect>()) particles->Play();
}

}  // namespace

void MatchEffectPlaybackController::SkillMaster::EffectNameSetUp(const SkillNormalMaster* normal,
                                                                 const MasterSkillSpecialMaster* special) {
    auto copyNames = [this](const auto& row) {
        AuraEffect = row.AuraEffect;
        PositionEffect = row.PositionEffect;
        HitEffect = row.HitEffect;
        AreaEffect = row.AreaEffect;
        TailEffect = row.TailEffect;
        IsUseMasterEffectName = true;
    };
    if (normal)
        copyNames(*normal);
    else if (special)
        copyNames(*special);
}

std::string MatchEffectPlaybackController::SkillMaster::PathOf(Kind kind) const {
    const std::string* name = kind == Kind::Hit     ? &HitEffect
                              : kind == Kind::Trail ? &TailEffect
                              : kind == Kind::Burst ? &PositionEffect
                              : kind == Kind::Aura  ? &AuraEffect
                              : kind == Kind::Area  ? &AreaEffect
                                                    : nullptr;
    return IsUseMasterEffectName && name ? GetResourcesPath(kind) + *name : "";
}

void MatchEffectPlaybackController::Initialze(const std::vector<MatchPatternEffectData>& effectDatas,
                                              const Ptr<MatchFootballerController>& footballer,
                                              const std::string& name, const SkillMaster& skill) {
    EffectDatas = effectDatas;
    FootballerController = footballer;
    for (MatchPatternEffectData& data : EffectDatas) SetUp(data, name, skill);
}

void MatchEffectPlaybackController::SetUp(MatchPatternEffectData& data, const std::string& name,
                                          const SkillMaster& skill) {
    auto& manager = MatchManager();
    Kind kind = KindOf(data.EffectName);
    data.IsEnabled = true;
    std::string path = skill.PathOf(kind), defaultPath = GetResourcesPath(data.EffectName);
    if (kind == Kind::Trail) {
        data.IsSkill = manager.IsToolMode || !path.empty();
        data.BallTrail = manager.IsToolMode ? defaultPath : path;
        return;
    }
    std::string key = std::to_string(static_cast<int>(kind)) + name +
                      std::to_string(manager.BallManager() ? manager.BallManager()->CurrentNumber : 0);
    if (auto found = manager.EffectPrefabObjects.find(key); found != manager.EffectPrefabObjects.end()) {
        data.EffectObject = found->second;
        // Attach the effect again, because it is reused from an earlier scene, and may still be attached to
        // another footballer.
        if (data.EffectObject && !data.EffectObject->ActiveSelf()) SetLinkTransform(data);
        return;
    }
    bool isAlwaysShown = kind == Kind::Smoke || kind == Kind::GachaTrail || kind == Kind::GachaFlash;
    if (path.empty() && !isAlwaysShown && !manager.IsToolMode) {
        data.IsEnabled = false;
        return;
    }
    if (Ptr<SceneObject> effect = manager.CreateEffect(path.empty() ? defaultPath : path)) {
        data.EffectObject = effect;
        SetLinkTransform(data);
        effect->SetActive(false);
        manager.EffectPrefabObjects[key] = effect;
    }
    if (kind == Kind::Aura) SoundManager::Instance()->PlaySound(SoundResourceID::OXU_inGameSE_08);
}

void MatchEffectPlaybackController::SetLinkTransform(MatchPatternEffectData& data) {
    auto& manager = MatchManager();
    Ptr<SceneObject> link;
    if (data.TargetType != DirectionTargetType::DefaultObject)
        link = manager.GetTargetTransform(data.TargetType, data.BodyTarget);
    else if (FootballerController)
        link = FootballerController->BodyTransforms[data.BodyTarget];
    else
        link = manager.GetTargetTransform(DirectionTargetType::Ball, data.BodyTarget);
    data.LinkTransform = link;
    if (!link || !data.EffectObject) return;
    data.EffectObject->SetParent(link);
    if (link->Parent() && link->Parent()->name == "player") manager.GachaFlashEffectObject = link;
    data.EffectObject->transform.SetLocalScale(1);
    data.EffectObject->transform.SetLocalPosition(data.PositionOffset);
    data.EffectObject->transform.SetRotation({1, 0, 0, 0});
}

void MatchEffectPlaybackController::Update() {
    for (MatchPatternEffectData& data : EffectDatas) {
        if (!data.IsEnabled) continue;
        data.ElapsedTime += engine::Time::Delta();
        if (FootballerController && !FootballerController->IsModelVisible()) {
            Stop(data);
            data.IsPlay = true;
            continue;
        }
        if (data.ElapsedTime < data.DelayTime) continue;
        // Effects move with the footballer but don't rotate with him.
        if (data.EffectObject) data.EffectObject->transform.SetRotation({1, 0, 0, 0});
        if (!data.IsPlay) Start(data);
        if (KindOf(data.EffectName) == Kind::GachaFlash && data.IsEnabled) {
            MatchManager().BallManager()->ChangeTrailEffect(
                GetResourcesPath(MatchEffectType::GachaTrailEffectLoopLv1));
            MatchManager().BallController->EffectController(true);
        }
        if (data.Time > 0 && data.IsEnabled && data.ElapsedTime >= data.Time + data.DelayTime) Stop(data);
    }
}

void MatchEffectPlaybackController::Start(MatchPatternEffectData& data) {
    data.IsPlay = true;
    if (data.IsStop) return Stop(data);
    auto& balls = *MatchManager().BallManager();
    switch (KindOf(data.EffectName)) {
        case Kind::GachaTrail:
            return StartGachaTrail(data);
        case Kind::Trail:
            if (data.IsSkill) balls.ChangeTrailEffect(data.BallTrail);
            return;
        case Kind::GachaFlash:
            balls.ChangeTrailEffect(GetResourcesPath(MatchEffectType::GachaFlashEffect_01));
            [[fallthrough]];
        default:
            if (data.EffectObject) Show(data.EffectObject);
    }
}

// Shows the ball's trail when the gacha animation reveals a goalkeeper or an item. For outfield players, the
// trail is already visible.
void MatchEffectPlaybackController::StartGachaTrail(MatchPatternEffectData& data) {
    auto& manager = MatchManager();
    auto& balls = *manager.BallManager();
    auto trail = [&](MatchEffectType type) { balls.ChangeTrailEffect(GetResourcesPath(type)); };
    const auto& result = manager.CurrentHighLightData->GachaResultDatas;
    if (manager.BallEffectAlwaysOn) {
        if (result.ObjType != 2) {
            trail(MatchEffectType::GachaTrailEffectLoopLv1);
        } else if (auto footballer = FootballerDatabase::Get(result.ID);
                   FootballerDatabaseExtension::GetBasePosition(footballer) == FootballerPositionType::Gk) {
            trail(footballer.RarityId <= ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV1_MAX")
                      ? MatchEffectType::GachaTrailEffectLoopLv1
                  : footballer.RarityId <= ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV2_MAX")
                      ? MatchEffectType::GachaTrailEffectLoopLv2
                      : MatchEffectType::GachaTrailEffectLoopLv3);
        }
        manager.BallController->EffectController(true);
    }
    if (manager.IsToolMode) {
        trail(MatchEffectType::GachaTrailEffectLoopLv1);
        manager.BallController->EffectController(true);
    }
    if (data.EffectObject && (manager.IsToolMode || result.ID == 0)) Show(data.EffectObject);
}

void MatchEffectPlaybackController::Stop(MatchPatternEffectData& data) {
    if (KindOf(data.EffectName) == Kind::Trail) {
        MatchManager().BallManager()->ChangeTrailEffect();
    } else if (data.EffectObject) {
        if (auto particles = data.EffectObject->Get<ParticleEffect>()) particles->Stop();
        if (auto fadeOut = data.EffectObject->Get<ParticleActiveController>())
            fadeOut->DestroyRequest();
        else
            data.EffectObject->SetActive(false);
    }
    data.IsEnabled = false;
    data.ElapsedTime = 0;
}

}  // namespace game
