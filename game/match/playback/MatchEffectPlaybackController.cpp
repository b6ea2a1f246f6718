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

// Returns the trail that the ball leaves when the gacha animation reveals a footballer of this rarity.
MatchEffectType TrailOfRarity(int rarityID) {
    if (rarityID <= ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV1_MAX"))
        return MatchEffectType::GachaTrailEffectLoopLv1;
    if (rarityID <= ConfigDatabase::GetConfigKeyInt("GACHA_EFFECT_RARITY_LV2_MAX"))
        return MatchEffectType::GachaTrailEffectLoopLv2;
    return MatchEffectType::GachaTrailEffectLoopLv3;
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
    if (!IsUseMasterEffectName) return "";
    switch (kind) {
        case Kind::Hit:
            return GetResourcesPath(kind) + HitEffect;
        case Kind::Trail:
            return GetResourcesPath(kind) + TailEffect;
        case Kind::Burst:
            return GetResourcesPath(kind) + PositionEffect;
        case Kind::Aura:
            return GetResourcesPath(kind) + AuraEffect;
        case Kind::Area:
            return GetResourcesPath(kind) + AreaEffect;
        default:
            return "";
    }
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
    const Kind kind = KindOf(data.EffectName);
    const std::string skillPath = skill.PathOf(kind);
    const std::string defaultPath = GetResourcesPath(data.EffectName);
    data.IsEnabled = true;
    if (kind == Kind::Trail) {
        data.IsSkill = manager.IsToolMode || !skillPath.empty();
        data.BallTrail = manager.IsToolMode ? defaultPath : skillPath;
        return;
    }

    const int ballNumber = manager.BallManager() ? manager.BallManager()->CurrentNumber : 0;
    const std::string key = std::to_string(static_cast<int>(kind)) + name + std::to_string(ballNumber);
    const auto existing = manager.EffectPrefabObjects.find(key);
    if (existing != manager.EffectPrefabObjects.end()) {
        data.EffectObject = existing->second;
        // Attach the effect again, because it is reused from an earlier scene, and may still be attached to
        // another footballer.
        if (data.EffectObject && !data.EffectObject->ActiveSelf()) SetLinkTransform(data);
        return;
    }

    const bool isAlwaysShown = kind == Kind::Smoke || kind == Kind::GachaTrail || kind == Kind::GachaFlash;
    data.IsEnabled = !skillPath.empty() || isAlwaysShown || manager.IsToolMode;
    if (!data.IsEnabled) return;

    CreateObject(data, key, skillPath.empty() ? defaultPath : skillPath);
    if (kind == Kind::Aura) SoundManager::Instance()->PlaySound(SoundResourceID::OXU_inGameSE_08);
}

// Creates the effect from its prefab. Later scenes reuse it under the same key.
void MatchEffectPlaybackController::CreateObject(MatchPatternEffectData& data, const std::string& key,
                                                 const std::string& path) {
    const Ptr<SceneObject> effect = MatchManager().CreateEffect(path);
    if (!effect) return;
    data.EffectObject = effect;
    SetLinkTransform(data);
    effect->SetActive(false);
    MatchManager().EffectPrefabObjects[key] = effect;
}

// Returns the object that the effect is attached to.
Ptr<SceneObject> MatchEffectPlaybackController::LinkOf(const MatchPatternEffectData& data) const {
    if (data.TargetType != DirectionTargetType::DefaultObject)
        return MatchManager().GetTargetTransform(data.TargetType, data.BodyTarget);
    if (FootballerController) return FootballerController->BodyTransforms[data.BodyTarget];
    return MatchManager().GetTargetTransform(DirectionTargetType::Ball, data.BodyTarget);
}

void MatchEffectPlaybackController::SetLinkTransform(MatchPatternEffectData& data) {
    const Ptr<SceneObject> link = LinkOf(data);
    data.LinkTransform = link;
    if (!link || !data.EffectObject) return;

    data.EffectObject->SetParent(link);
    if (link->Parent() && link->Parent()->name == "player") MatchManager().GachaFlashEffectObject = link;
    data.EffectObject->transform.SetLocalScale(1);
    data.EffectObject->transform.SetLocalPosition(data.PositionOffset);
    data.EffectObject->transform.SetRotation({1, 0, 0, 0});
}

void MatchEffectPlaybackController::Update() {
    for (MatchPatternEffectData& data : EffectDatas)
        if (data.IsEnabled) UpdateEffect(data);
}

void MatchEffectPlaybackController::UpdateEffect(MatchPatternEffectData& data) {
    data.ElapsedTime += engine::Time::Delta();
    if (FootballerController && !FootballerController->IsModelVisible()) {
        Stop(data);
        data.IsPlay = true;
        return;
    }
    if (data.ElapsedTime < data.DelayTime) return;

    // Effects move with the footballer but don't rotate with him.
    if (data.EffectObject) data.EffectObject->transform.SetRotation({1, 0, 0, 0});
    if (!data.IsPlay) Start(data);
    if (!data.IsEnabled) return;  // the effect was stopped instead of started, see IsStop

    if (KindOf(data.EffectName) == Kind::GachaFlash) {
        MatchManager().BallManager()->ChangeTrailEffect(
            GetResourcesPath(MatchEffectType::GachaTrailEffectLoopLv1));
        MatchManager().BallController->EffectController(true);
    }
    const bool isOver = data.Time > 0 && data.ElapsedTime >= data.Time + data.DelayTime;
    if (isOver) Stop(data);
}

void MatchEffectPlaybackController::Start(MatchPatternEffectData& data) {
    data.IsPlay = true;
    if (data.IsStop) {
        Stop(data);
        return;
    }

    const auto& balls = MatchManager().BallManager();
    const Kind kind = KindOf(data.EffectName);
    if (kind == Kind::GachaTrail) {
        StartGachaTrail(data);
    } else if (kind == Kind::Trail) {
        if (data.IsSkill) balls->ChangeTrailEffect(data.BallTrail);
    } else {
        if (kind == Kind::GachaFlash)
            balls->ChangeTrailEffect(GetResourcesPath(MatchEffectType::GachaFlashEffect_01));
        if (data.EffectObject) Show(data.EffectObject);
    }
}

// Shows the ball's trail when the gacha animation reveals a goalkeeper or an item. For outfield players, the
// trail is already visible.
void MatchEffectPlaybackController::StartGachaTrail(MatchPatternEffectData& data) {
    auto& manager = MatchManager();
    auto changeTrail = [&manager](MatchEffectType trail) {
        manager.BallManager()->ChangeTrailEffect(GetResourcesPath(trail));
    };
    const auto& result = manager.CurrentHighLightData->GachaResultDatas;
    if (manager.BallEffectAlwaysOn) {
        if (result.IsFootballer()) {
            const auto footballer = FootballerDatabase::Get(result.ID);
            const auto position = FootballerDatabaseExtension::GetBasePosition(footballer);
            if (position == FootballerPositionType::Gk) changeTrail(TrailOfRarity(footballer.RarityId));
        } else {
            changeTrail(MatchEffectType::GachaTrailEffectLoopLv1);
        }
        manager.BallController->EffectController(true);
    }
    if (manager.IsToolMode) {
        changeTrail(MatchEffectType::GachaTrailEffectLoopLv1);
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
